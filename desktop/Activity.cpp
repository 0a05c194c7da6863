/*
 * Starts a Java virtual machine inside this process and enters the static methods of the
 * activity's Java classes. create() makes the machine and keeps its environment, which call() uses
 * for whatever goes to Java, so create() has to succeed first. In the other direction, natives are
 * registered while the program's statics are set up, before there is a machine.
 */
#include "desktop/Activity.h"

#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/java/Java.h"

#include <SDL.h>
#include <clocale>
#include <cstdarg>
#include <dlfcn.h>
#include <filesystem>

using namespace engine;

// ---- What the activity asks of the program besides its panels

static void keepScreenOn(bool on)
{
    if (on)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

static jlong workBegins(JNIEnv*, jclass)
{
    // Java holds the job as a plain number and gives it to workEnds, which deletes it; a number
    // may go there just once.
    return reinterpret_cast<jlong>(new BackgroundJob);
}

static void workEnds(JNIEnv*, jclass, jlong work)
{
    delete reinterpret_cast<BackgroundJob*>(work);
}

[[maybe_unused]] static const bool registered = [] {
    // The last two take JNIEnv and jclass themselves, so their signatures are written by hand and
    // must match the functions: "()J" returns the pointer as a long, "(J)V" takes it back.
    java::addNatives({"Program",
        {java::native<keepScreenOn>("keepScreenOn"), {"workBegins", "()J", reinterpret_cast<void*>(workBegins)},
            {"workEnds", "(J)V", reinterpret_cast<void*>(workEnds)}}});
    return true;
}();

// ---- The machine

static JNIEnv* startMachine(const std::string& classes)
{
    std::string classPath = "-Djava.class.path=" + classes;
    // -Xrs keeps the machine from handling signals such as Ctrl+C, which stay with the program.
    char leaveSignals[] = "-Xrs", quickStart[] = "-XX:TieredStopAtLevel=1", smallCollector[] = "-XX:+UseSerialGC";
    JavaVMOption options[] = {
        {classPath.data(), nullptr}, {leaveSignals, nullptr}, {quickStart, nullptr}, {smallCollector, nullptr}};
    JavaVMInitArgs arguments{java::NATIVE_INTERFACE, std::size(options), options, JNI_FALSE};
    JavaVM* machine = nullptr;
    void* environment = nullptr;
    JNI_CreateJavaVM(&machine, &environment, &arguments);
    // The machine has switched the process to the user's language, where "0.5" may be no number.
    std::setlocale(LC_NUMERIC, "C");
    return static_cast<JNIEnv*>(environment);
}

// The one that this program is linked with, so that Java gets no second one.
static std::string libraryFile()
{
    Dl_info info{};
    dladdr(reinterpret_cast<void*>(&java::load), &info);
    return std::filesystem::absolute(info.dli_fname);
}

bool Activity::create(
    const std::string& classes, const std::string& assets, const std::string& privateDirectory, long seed)
{
    m_environment = startMachine(classes);
    if (!m_environment) {
        log(LogLevel::error, "activity", "no Java virtual machine");
        return false;
    }
    const auto text = [this](const std::string& string) { return java::text(m_environment, string); };
    // A variadic call converts nothing to fit the signature, so J needs the cast to jlong.
    return call("quorvelline", "create", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;J)V",
        text(libraryFile()), text(assets), text(privateDirectory), static_cast<jlong>(seed));
}

bool Activity::call(const char* className, const char* method, const char* signature, ...) const
{
    // No Java method returns here to free local references; without this frame those of each call
    // would pile up while the game runs.
    m_environment->PushLocalFrame(8);
    const jclass owner = m_environment->FindClass((std::string(java::packagePath()) + "/" + className).c_str());
    // A class that isn't found leaves an exception pending, with which no method may be looked up.
    // ExceptionCheck below then counts the call as failed.
    const jmethodID id = owner ? m_environment->GetStaticMethodID(owner, method, signature) : nullptr;
    if (id) {
        va_list arguments;
        va_start(arguments, signature);
        m_environment->CallStaticVoidMethodV(owner, id, arguments);
        va_end(arguments);
    }
    const bool failed = m_environment->ExceptionCheck();
    if (failed) {
        m_environment->ExceptionDescribe(); // with its whole stack, to standard error
        m_environment->ExceptionClear();
        log(LogLevel::error, "activity", "%s.%s failed", className, method);
    }
    m_environment->PopLocalFrame(nullptr);
    return !failed;
}
