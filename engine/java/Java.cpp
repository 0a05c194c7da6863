#include "engine/java/Java.h"

#include "BuildSettings.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <atomic>
#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <utility>

namespace engine::java {

static constexpr char TEXT_TYPE[] = "Ljava/lang/String;";
static constexpr size_t KEPT_CALLS = 1000;

using Answer = std::function<Value(const std::vector<Value>&)>;
using MethodName = std::pair<std::string, std::string>;

// Never destroyed: Java threads may still call while the program ends.
struct Bridge {
    std::atomic<JavaVM*> machine{nullptr};
    jobject classLoader = nullptr; // knows the app's classes on every thread
    std::vector<Natives> natives;

    std::mutex mutex; // guards what follows
    std::map<MethodName, Answer> replaced;
    std::deque<Call> calls;

    static Bridge& get()
    {
        static Bridge& bridge = *new Bridge;
        return bridge;
    }
};

// What is made inside the scope is released at its end, however long the thread goes on.
class LocalReferences {
public:
    explicit LocalReferences(JNIEnv* environment) : m_environment(environment) { environment->PushLocalFrame(16); }
    ~LocalReferences() { m_environment->PopLocalFrame(nullptr); }
    LocalReferences(const LocalReferences&) = delete;
    LocalReferences& operator=(const LocalReferences&) = delete;

private:
    JNIEnv* m_environment;
};

const char* packagePath()
{
    return settings::APP_PACKAGE;
}

static std::string fullClassName(std::string_view name)
{
    if (name.find('/') != name.npos)
        return std::string(name);
    return std::string(packagePath()) + "/" + std::string(name);
}

static std::string fullSignature(std::string_view shortened)
{
    std::string full;
    bool inClassName = false;
    for (const char letter : shortened) {
        if (letter == 'S' && !inClassName)
            full += TEXT_TYPE;
        else
            full += letter;
        inClassName = letter == 'L' || (inClassName && letter != ';');
    }
    return full;
}

// ---- Texts

std::string text(JNIEnv* environment, jstring text)
{
    if (!text)
        return {};
    std::u16string units(environment->GetStringLength(text), u'\0');
    environment->GetStringRegion(text, 0, static_cast<jsize>(units.size()), reinterpret_cast<jchar*>(units.data()));

    const auto isHigh = [](char32_t unit) { return unit >= 0xD800 && unit < 0xDC00; };
    const auto isLow = [](char32_t unit) { return unit >= 0xDC00 && unit < 0xE000; };
    std::u32string characters;
    for (size_t i = 0; i < units.size(); ++i) {
        const char32_t unit = units[i];
        if (isHigh(unit) && i + 1 < units.size() && isLow(units[i + 1]))
            characters += 0x10000 + ((unit - 0xD800) << 10) + (units[++i] - 0xDC00);
        else
            characters += isHigh(unit) || isLow(unit) ? U'\xFFFD' : unit;
    }
    return utf8::encode(characters);
}

jstring text(JNIEnv* environment, std::string_view text)
{
    std::u16string units;
    for (const char32_t character : utf8::decode(text)) {
        if (character >= 0x10000) {
            units += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
            units += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        } else {
            units += static_cast<char16_t>(character);
        }
    }
    return environment->NewString(reinterpret_cast<const jchar*>(units.data()), static_cast<jsize>(units.size()));
}

// ---- The machine and its threads

JavaVM* machine()
{
    return Bridge::get().machine;
}

// A thread that was attached on demand leaves the machine when it ends.
struct Attachment {
    JavaVM* machine = nullptr;

    ~Attachment()
    {
        if (machine && machine == java::machine())
            machine->DetachCurrentThread();
    }
};

JNIEnv* environment()
{
    JavaVM* const machine = java::machine();
    if (!machine)
        return nullptr;
    void* environment = nullptr;
    if (machine->GetEnv(&environment, NATIVE_INTERFACE) == JNI_OK)
        return static_cast<JNIEnv*>(environment);
    // As a daemon, so that the machine can end before the thread does.
    if (machine->AttachCurrentThreadAsDaemon(&environment, nullptr) != JNI_OK)
        return nullptr;
    thread_local Attachment attachment;
    attachment.machine = machine;
    return static_cast<JNIEnv*>(environment);
}

// Only the exception's class goes to the log: its message may hold what the call was given.
static bool clearException(JNIEnv* environment, const std::string& place)
{
    const jthrowable exception = environment->ExceptionOccurred();
    if (!exception)
        return false;
    environment->ExceptionClear();
    const jclass type = environment->GetObjectClass(exception);
    const jmethodID getName =
        environment->GetMethodID(environment->GetObjectClass(type), "getName", "()Ljava/lang/String;");
    const auto name = static_cast<jstring>(environment->CallObjectMethod(type, getName));
    log(LogLevel::error, "java", "%s in %s", text(environment, name).c_str(), place.c_str());
    return true;
}

// Null when it is missing, without a message.
static jclass findClass(JNIEnv* environment, const std::string& name)
{
    jclass found = nullptr;
    const jobject loader = Bridge::get().classLoader;
    if (!loader) {
        found = environment->FindClass(name.c_str());
    } else {
        std::string dotted = name;
        std::replace(dotted.begin(), dotted.end(), '/', '.');
        const jmethodID loadClass = environment->GetMethodID(
            environment->GetObjectClass(loader), "loadClass", "(Ljava/lang/String;)Ljava/lang/Class;");
        found = static_cast<jclass>(environment->CallObjectMethod(loader, loadClass, text(environment, dotted)));
    }
    if (environment->ExceptionCheck()) {
        environment->ExceptionClear();
        return nullptr;
    }
    return found;
}

static void keepClassLoader(JNIEnv* environment, jclass appClass)
{
    const jmethodID getClassLoader =
        environment->GetMethodID(environment->GetObjectClass(appClass), "getClassLoader", "()Ljava/lang/ClassLoader;");
    Bridge::get().classLoader = environment->NewGlobalRef(environment->CallObjectMethod(appClass, getClassLoader));
}

void addNatives(Natives natives)
{
    Bridge::get().natives.push_back(std::move(natives));
}

static void registerNatives(JNIEnv* environment, Natives& natives)
{
    const LocalReferences references(environment);
    const std::string className = fullClassName(natives.className);
    const jclass owner = findClass(environment, className);
    if (!owner) {
        log(LogLevel::error, "java", "class %s is missing, its natives are not registered", className.c_str());
        return;
    }
    if (!Bridge::get().classLoader)
        keepClassLoader(environment, owner);
    for (Native& method : natives.methods) {
        std::string signature = fullSignature(method.signature);
        const JNINativeMethod entry{method.name.data(), signature.data(), method.function};
        environment->RegisterNatives(owner, &entry, 1);
        clearException(environment, className + "." + method.name);
    }
}

jint load(JavaVM* machine)
{
    Bridge& bridge = Bridge::get();
    bridge.machine = machine;
    if (JNIEnv* const environment = java::environment()) {
        for (Natives& natives : bridge.natives)
            registerNatives(environment, natives);
    }
    return NATIVE_INTERFACE;
}

// ---- Calls

// Numbers stand in for each other, so that an int may be given where a method takes a long.
template <class N>
static N number(const Value& value)
{
    return std::visit(
        [](const auto& held) -> N {
            if constexpr (std::is_arithmetic_v<std::decay_t<decltype(held)>>)
                return static_cast<N>(held);
            else
                return 0;
        },
        value);
}

static jbyteArray byteArray(JNIEnv* environment, const Value& value)
{
    std::string_view bytes;
    if (const auto* text = std::get_if<std::string>(&value))
        bytes = *text;
    else if (const auto* list = std::get_if<std::vector<uint8_t>>(&value))
        bytes = {reinterpret_cast<const char*>(list->data()), list->size()};
    const auto length = static_cast<jsize>(bytes.size());
    const jbyteArray array = environment->NewByteArray(length);
    if (array)
        environment->SetByteArrayRegion(array, 0, length, reinterpret_cast<const jbyte*>(bytes.data()));
    return array;
}

static jvalue argument(JNIEnv* environment, char type, const Value& value)
{
    jvalue argument{};
    switch (type) {
    case 'Z':
        argument.z = number<bool>(value);
        break;
    case 'I':
        argument.i = number<jint>(value);
        break;
    case 'J':
        argument.j = number<jlong>(value);
        break;
    case 'F':
        argument.f = number<jfloat>(value);
        break;
    case 'D':
        argument.d = number<jdouble>(value);
        break;
    case 'L':
        argument.l = text(environment, answerAs<std::string>(value));
        break;
    case '[':
        argument.l = byteArray(environment, value);
        break;
    }
    return argument;
}

// The first letter of each parameter's type and, last, of the result's.
static std::string typeLetters(std::string_view signature)
{
    std::string letters;
    for (size_t at = 1; at < signature.size(); ++at) {
        if (signature[at] == ')')
            continue;
        letters += signature[at];
        if (signature[at] == '[')
            ++at;
        if (signature[at] == 'L')
            at = signature.find(';', at);
    }
    return letters;
}

static Value objectAnswer(JNIEnv* environment, char type, jobject answer)
{
    if (!answer)
        return {};
    if (type == 'L')
        return text(environment, static_cast<jstring>(answer));
    const auto array = static_cast<jbyteArray>(answer);
    std::vector<uint8_t> bytes(environment->GetArrayLength(array));
    environment->GetByteArrayRegion(array, 0, static_cast<jsize>(bytes.size()), reinterpret_cast<jbyte*>(bytes.data()));
    return bytes;
}

static Value invoke(JNIEnv* environment, jclass owner, jmethodID method, char type, const jvalue* arguments)
{
    switch (type) {
    case 'V':
        environment->CallStaticVoidMethodA(owner, method, arguments);
        return {};
    case 'Z':
        return environment->CallStaticBooleanMethodA(owner, method, arguments) != JNI_FALSE;
    case 'I':
        return environment->CallStaticIntMethodA(owner, method, arguments);
    case 'J':
        return int64_t{environment->CallStaticLongMethodA(owner, method, arguments)};
    case 'F':
        return environment->CallStaticFloatMethodA(owner, method, arguments);
    case 'D':
        return environment->CallStaticDoubleMethodA(owner, method, arguments);
    default:
        return objectAnswer(environment, type, environment->CallStaticObjectMethodA(owner, method, arguments));
    }
}

static Value callMachine(JNIEnv* environment, const std::string& className, const char* method,
    const std::string& signature, const std::vector<Value>& arguments)
{
    const LocalReferences references(environment);
    const jclass owner = findClass(environment, className);
    const jmethodID id = owner ? environment->GetStaticMethodID(owner, method, signature.c_str()) : nullptr;
    if (!id) {
        environment->ExceptionClear();
        return {};
    }

    const std::string types = typeLetters(signature);
    std::vector<jvalue> values(types.size());
    for (size_t i = 0; i + 1 < types.size(); ++i)
        values[i] = argument(environment, types[i], i < arguments.size() ? arguments[i] : Value());
    const Value answer = invoke(environment, owner, id, types.back(), values.data());
    return clearException(environment, className + "." + method) ? Value() : answer;
}

static std::vector<Value> withoutBytes(std::vector<Value> arguments)
{
    for (Value& value : arguments) {
        if (std::holds_alternative<std::vector<uint8_t>>(value))
            value = std::vector<uint8_t>();
    }
    return arguments;
}

// Remembers the call and answers what stands in for the method, if anything does.
static std::optional<Answer> noteCall(
    const std::string& className, const char* method, const std::vector<Value>& arguments)
{
    Bridge& bridge = Bridge::get();
    const std::lock_guard lock(bridge.mutex);
    bridge.calls.push_back({className, method, withoutBytes(arguments)});
    if (bridge.calls.size() > KEPT_CALLS)
        bridge.calls.pop_front();
    const auto found = bridge.replaced.find({className, method});
    return found == bridge.replaced.end() ? std::nullopt : std::optional(found->second);
}

Value callMethod(
    std::string_view className, const char* method, const char* signature, const std::vector<Value>& arguments)
{
    if (const std::optional<Answer> replaced = noteCall(std::string(className), method, arguments))
        return *replaced ? (*replaced)(arguments) : Value();
    JNIEnv* const environment = java::environment();
    if (!environment)
        return {};
    return callMachine(environment, fullClassName(className), method, fullSignature(signature), arguments);
}

void replaceMethod(std::string_view className, std::string_view method, Answer answer)
{
    Bridge& bridge = Bridge::get();
    const std::lock_guard lock(bridge.mutex);
    bridge.replaced[{std::string(className), std::string(method)}] = std::move(answer);
}

void clearReplacements()
{
    Bridge& bridge = Bridge::get();
    const std::lock_guard lock(bridge.mutex);
    bridge.replaced.clear();
}

std::vector<Call> takeCalls()
{
    Bridge& bridge = Bridge::get();
    const std::lock_guard lock(bridge.mutex);
    const std::deque<Call> calls = std::exchange(bridge.calls, {});
    return {calls.begin(), calls.end()};
}

void alert(std::string_view message, std::string_view title)
{
    callJava("AlertBox", "show", "(SS)V", message, title);
}

}
