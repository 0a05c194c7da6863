#pragma once

#include "engine/core/Text.h"
#include "engine/core/Threads.h"

#include <cstdint>
#include <functional>
#include <jni.h>
#include <string>
#include <string_view>
#include <tuple>
#include <variant>
#include <vector>

namespace engine::java {

inline constexpr jint NATIVE_INTERFACE = 0x10004;

using Value = std::variant<std::monostate, bool, int32_t, int64_t, float, double, std::string, std::vector<uint8_t>>;

// Calls a static method of the platform's side. A missing class or method does nothing and answers an empty value; an
// exception is cleared, logged and answered the same way. Any thread. Texts are UTF-8 here and UTF-16 on the way.
Value callMethod(
    std::string_view className, const char* method, const char* signature, const std::vector<Value>& arguments);

template <class R>
R answerAs(const Value& value)
{
    const R* answer = std::get_if<R>(&value);
    return answer ? *answer : R{};
}

template <class T>
Value toValue(T&& value)
{
    if constexpr (std::is_convertible_v<T, std::string_view>)
        return std::string(std::string_view(value));
    else
        return std::forward<T>(value);
}

// callJava<bool>("CallLocal", "isWebViewNative", "(S)Z", url): S in a signature stands for a text. A class name without
// a package lies in the app's package.
template <class R = void, class... A>
R callJava(std::string_view className, const char* method, const char* signature, A&&... arguments)
{
    const Value answer = callMethod(className, method, signature, {toValue(std::forward<A>(arguments))...});
    if constexpr (!std::is_void_v<R>)
        return answerAs<R>(answer);
}

// Tests answer for a method, or take it away by giving an empty function; clearReplacements() undoes it all.
// Without a virtual machine only replaced methods answer.
void replaceMethod(
    std::string_view className, std::string_view method, std::function<Value(const std::vector<Value>&)> answer);
void clearReplacements();
struct Call {
    std::string className, method;
    std::vector<Value> arguments; // byte arrays are left out: they can be large
};
std::vector<Call> takeCalls(); // since the last time, the last 1000

// The app's package with slashes, a build setting.
const char* packagePath();

// Natives are collected by table before the library is loaded and registered by load().
struct Native {
    std::string name, signature; // S stands for a text here too
    void* function;              // takes JNIEnv*, jclass and the arguments
};
struct Natives {
    std::string className;
    std::vector<Native> methods;
};
void addNatives(Natives natives);
jint load(JavaVM* machine); // from JNI_OnLoad

// The machine and the calling thread's environment, attached on demand; null without a machine.
JavaVM* machine();
JNIEnv* environment();
std::string text(JNIEnv* environment, jstring text);
jstring text(JNIEnv* environment, std::string_view text);

// A native box with a message. Boxes show one after the other; at most ten wait.
void alert(std::string_view message, std::string_view title);

// How a C++ argument of a native arrives from Java.
template <class T>
struct Arriving;
template <>
struct Arriving<bool> {
    using Type = jboolean;
    static constexpr char LETTER = 'Z';
    static bool take(JNIEnv*, jboolean value) { return value != JNI_FALSE; }
};
template <>
struct Arriving<int> {
    using Type = jint;
    static constexpr char LETTER = 'I';
    static int take(JNIEnv*, jint value) { return value; }
};
template <>
struct Arriving<int64_t> {
    using Type = jlong;
    static constexpr char LETTER = 'J';
    static int64_t take(JNIEnv*, jlong value) { return value; }
};
template <>
struct Arriving<float> {
    using Type = jfloat;
    static constexpr char LETTER = 'F';
    static float take(JNIEnv*, jfloat value) { return value; }
};
template <>
struct Arriving<std::string> {
    using Type = jstring;
    static constexpr char LETTER = 'S';
    static std::string take(JNIEnv* environment, jstring value) { return text(environment, value); }
};

template <auto call, class... A>
void arrive([[maybe_unused]] JNIEnv* environment, jclass, typename Arriving<A>::Type... arguments)
{
    std::tuple<A...> taken{Arriving<A>::take(environment, arguments)...};
    if (isGlThread())
        std::apply(call, taken);
    else
        post([taken = std::move(taken)] { std::apply(call, taken); });
}

template <auto call, class... A>
Native nativeOf(const char* name, void (*)(A...))
{
    return {name, std::string("(") + std::string{Arriving<std::decay_t<A>>::LETTER...} + ")V",
        reinterpret_cast<void*>(&arrive<call, std::decay_t<A>...>)};
}

// The table entry of a plain function that Java calls: native<storeAnswered>("StoreCallback"). A call on another thread
// copies its arguments and runs in the next frame.
template <auto call>
Native native(const char* name)
{
    return nativeOf<call>(name, call);
}

}
