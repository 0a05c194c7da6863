#pragma once

#include "engine/core/Text.h"

#include <cstdint>
#include <functional>
#include <jni.h>
#include <string>
#include <string_view>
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
    std::vector<Value> arguments;
};
std::vector<Call> takeCalls(); // since the last time, the last 1000

// The app's package with slashes, a build setting.
const char* packagePath();

// Natives are collected by table before the library is loaded and registered by load().
struct Natives {
    const char* className;
    std::vector<JNINativeMethod> methods;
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

}
