/*
 * Asks the platform to open its mailer, after a trial lookup of the Java class and method whose
 * only purpose is a clear line in the log.
 */
#include "framework/MailerLauncher.h"

#include "engine/core/Log.h"
#include "engine/java/Java.h"

using namespace engine;

static constexpr char METHOD[] = "launchMailer";

// What keeps the platform from being called; empty when nothing does.
static std::string findObstacle()
{
    if (!java::machine())
        return "Failed to get the environment using GetEnv()";
    JNIEnv* const environment = java::environment();
    if (!environment)
        return "Failed to get the environment using AttachCurrentThread()";

    const std::string className = std::string(java::packagePath()) + "/CallLocal";
    std::string obstacle;
    // The frame releases the class reference when it is popped, whichever branch was taken.
    environment->PushLocalFrame(1);
    const jclass owner = environment->FindClass(className.c_str());
    if (!owner)
        obstacle = "Failed to find class of " + className;
    else if (!environment->GetStaticMethodID(
                 owner, METHOD, "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V"))
        obstacle = std::string("Failed to find static method id of ") + METHOD;
    // A failed lookup leaves a Java exception pending, and it must be gone before further JNI
    // calls.
    environment->ExceptionClear();
    environment->PopLocalFrame(nullptr);
    return obstacle;
}

void MailerLauncher::launchMailer(const std::string& address, const std::string& subject, const std::string& body)
{
    const std::string obstacle = findObstacle();
    // An obstacle is only logged; the call below is made all the same.
    if (!obstacle.empty())
        log(LogLevel::warning, "MailerLauncher", "%s", obstacle.c_str());
    java::callJava("CallLocal", METHOD, "(SSS)V", address, subject, body);
}
