#include "desktop/Activity.h"

#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/java/Java.h"

#include <SDL.h>
#include <cstdarg>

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
    return reinterpret_cast<jlong>(new BackgroundJob);
}

static void workEnds(JNIEnv*, jclass, jlong work)
{
    delete reinterpret_cast<BackgroundJob*>(work);
}

[[maybe_unused]] static const bool registered = [] {
    java::addNatives({"Program",
        {java::native<keepScreenOn>("keepScreenOn"), {"workBegins", "()J", reinterpret_cast<void*>(workBegins)},
            {"workEnds", "(J)V", reinterpret_cast<void*>(workEnds)}}});
    return true;
}();

// ---- The machine

static JavaVM* startMachine(const std::string& classes)
{
    std::string classPath = "-Djava.class.path=" + classes;
    char leaveSignals[] = "-Xrs", quickStart[] = "-XX:TieredStopAtLevel=1", smallCollector[] = "-XX:+UseSerialGC";
    JavaVMOption options[] = {
        {classPath.data(), nullptr}, {leaveSignals, nullptr}, {quickStart, nullptr}, {smallCollector, nullptr}};
    JavaVMInitArgs arguments{java::NATIVE_INTERFACE, std::size(options), options, JNI_FALSE};
    JavaVM* machine = nullptr;
    void* environment = nullptr;
    return JNI_CreateJavaVM(&machine, &environment, &arguments) == JNI_OK ? machine : nullptr;
}

static jclass findClass(JNIEnv* environment, const char* name)
{
    return environment->FindClass((std::string(java::packagePath()) + "/" + name).c_str());
}

// An exception goes to standard error with its whole stack.
static bool failed(JNIEnv* environment, const char* what)
{
    if (!environment->ExceptionCheck())
        return false;
    environment->ExceptionDescribe();
    environment->ExceptionClear();
    log(LogLevel::error, "activity", "%s failed", what);
    return true;
}

bool Activity::create(
    const std::string& programFolder, const std::string& assets, const std::string& privateDirectory, long seed) const
{
    JavaVM* const machine = startMachine(programFolder + "activity.jar");
    if (!machine) {
        log(LogLevel::error, "activity", "no Java virtual machine");
        return false;
    }
    void* found = nullptr;
    machine->GetEnv(&found, java::NATIVE_INTERFACE);
    auto* const environment = static_cast<JNIEnv*>(found);
    const jclass activity = findClass(environment, "quorvelline");
    const jmethodID create = activity ? environment->GetStaticMethodID(
                                 activity, "create", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;J)V")
                                      : nullptr;
    if (create)
        environment->CallStaticVoidMethod(activity, create,
            java::text(environment, programFolder + "libquorvelline.so"), java::text(environment, assets),
            java::text(environment, privateDirectory), static_cast<jlong>(seed));
    return !failed(environment, "the activity's start");
}

void Activity::view(const char* method, const char* signature, ...) const
{
    JNIEnv* const environment = java::environment();
    environment->PushLocalFrame(8);
    const jclass view = findClass(environment, "GameView");
    va_list arguments;
    va_start(arguments, signature);
    environment->CallStaticVoidMethodV(view, environment->GetStaticMethodID(view, method, signature), arguments);
    va_end(arguments);
    failed(environment, method);
    environment->PopLocalFrame(nullptr);
}
