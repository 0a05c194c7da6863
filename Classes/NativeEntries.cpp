// What the platform's side of the app calls, by its classes. The view has its own entries in engine/ui.
#include "AppDelegate.h"
#include "MailView/android/QNMailView.h"
#include "ccb/scene/boot/CCBSceneTitle.h"
#include "common/QNCommon.h"
#include "engine/core/Log.h"
#include "engine/java/Java.h"
#include "framework/MyStoreHandler.h"
#include "framework/QNLocationManager.h"
#include "framework/SocketIO.h"

using namespace engine;
using java::native;

// ---- The opening movie

static void movieEnded()
{
    // Set before the title is looked up, so the end of the movie is remembered even when no title
    // screen exists.
    g_playedMovieFinish = true;
    if (CCBSceneTitle* const title = CCBSceneTitle::sharedScene())
        title->jniCallViewTitle();
}

static void playMovieMusic(const std::string& name)
{
    // Without a title screen the request is dropped.
    if (CCBSceneTitle* const title = CCBSceneTitle::sharedScene())
        title->jniCallPlayBgm(name);
}

// ---- The mail form

static void mailSent(int64_t listener, const std::string& text)
{
    QNMailView::sent(listener, text);
}

static void mailCancelled(int64_t listener)
{
    // Cancelling and failing take the same way into the mail view; only this reason tells them
    // apart.
    QNMailView::cancelled(listener, QNMailViewDelegater::CANCELLED);
}

static void mailFailed(int64_t listener)
{
    QNMailView::cancelled(listener, QNMailViewDelegater::FAILED);
}

static void mailResult(int result)
{
    // Only logged. The mail view learns the outcome from the three entries above.
    log(LogLevel::debug, "mail", "the form ended with %d", result);
}

// ---- The store

static void storeAnswered(int code)
{
    // The same values as Android's RESULT_OK and RESULT_CANCELED. Any other code, such as 1, is
    // reported as a failed purchase.
    static constexpr int BOUGHT = -1, LEFT = 0;
    const int result = code == BOUGHT ? PURCHASED : code == LEFT ? CANCELLED_BY_PLAYER : PURCHASE_FAILED;
    MyStoreHandler_android::getInstance()->callbackFunc(result);
}

// ---- The event socket and the device's place

static void socketOpened()
{
    SocketIO::sharedManager()->opened();
}

static void socketReceived(const std::string& text)
{
    // A plain message has no event name. The last value, false here and true for events, tells the
    // two kinds apart.
    SocketIO::sharedManager()->received({"", text, false});
}

static void socketReceivedEvent(const std::string& event, const std::string& data)
{
    SocketIO::sharedManager()->received({event, data, true});
}

static void socketClosed()
{
    SocketIO::sharedManager()->closed();
}

static void socketFailed()
{
    // The platform passes no details, so every failure is reported with this one code.
    static constexpr int CONNECTION_ERROR = 2;
    SocketIO::sharedManager()->failed(CONNECTION_ERROR);
}

static void locationChanged()
{
    // The call brings no coordinates, so the place is read here, at the moment of the notice.
    QNLocationManagerDelegateDispatcher::sharedDispatcher()->didUpdateToLocation(QNLocationManager::readLocation());
}

static void locationFailed()
{
    QNLocationManagerDelegateDispatcher::sharedDispatcher()->didFailWithError();
}

// ---- The library

// The platform takes the device's UUID for the user's id.
static jstring getUserId(JNIEnv* environment, jclass)
{
    return java::text(environment, QNCommon::copyUUID());
}

// A bare JNI function like getUserId(), so its signature is written out by hand in the table
// below, while native<> wraps the other entries.
static void editTextClose(JNIEnv*, jclass)
{
    QNMailView::m_touchEnabledMail = true;
}

// The virtual machine calls this when it loads the library and takes the result as the JNI version
// needed. The tables go by Java class, and their names must match the native methods declared
// there. They and the factory are all handed over before java::load() runs.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*)
{
    java::addNatives(
        {"CallLocal", {{"GetUserId", "()S", reinterpret_cast<void*>(getUserId)}, native<storeAnswered>("StoreCallback"),
                          native<socketOpened>("SocketIOonOpen"), native<socketReceived>("SocketIOonMessage"),
                          native<socketReceivedEvent>("SocketIOonEventMessage"),
                          native<socketClosed>("SocketIOonClose"), native<socketFailed>("SocketIOonError"),
                          native<locationChanged>("didUpdateToLocation"), native<locationFailed>("didFailWithError")}});
    java::addNatives(
        {"MyMoviePlayer", {native<movieEnded>("jniCallNextView"), native<playMovieMusic>("jniCallPlayBgm")}});
    java::addNatives({"MyNativeListener",
        {native<mailSent>("pressedSend"), native<mailCancelled>("pressedCancel"), native<mailFailed>("pressedError")}});
    java::addNatives({"MyEditBoxDialog",
        {native<mailResult>("resultSendMailJni"), {"editTextClose", "()V", reinterpret_cast<void*>(editTextClose)}}});
    // Only stores how to make the application; the object is created when the factory is called.
    Application::setFactory([]() -> Application* { return new AppDelegate; });
    return java::load(machine);
}
