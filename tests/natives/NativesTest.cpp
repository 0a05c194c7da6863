/*
 * Runs the activity's Java classes in a real Java machine and checks that their native calls reach
 * the C++ listeners. A test sets a listener, lets Java call a native through call(), and compares
 * what the listener wrote into the shared list of events. Where the platform's side is not wanted,
 * a Java method is replaced, and TearDown takes the replacements away again. The managers and the
 * mail form are shared between tests, so a listener that is set stays until it goes or is unset.
 */
#include "AppDelegate.h"
#include "MailView/android/QNMailView.h"
#include "common/QNCommon.h"
#include "engine/core/Threads.h"
#include "engine/java/Java.h"
#include "engine/ui/GameView.h"
#include "framework/MyStoreHandler.h"
#include "framework/QNLocationManager.h"
#include "framework/SocketIO.h"

#include <gmock/gmock.h>
#include <thread>

using namespace engine;
using testing::ElementsAre;

extern "C" jint JNI_OnLoad(JavaVM* machine, void*);

namespace {

// Holds what the listeners heard, in order. call() empties it as it returns, so each expectation
// sees only its own events; a test that goes round call() has to empty it itself.
std::vector<std::string> events;

// The game as it leaves and comes back.
struct Game : AppDelegate {
    bool launch() override { return true; }
    void foreground() override
    {
        AppDelegate::foreground();
        events.emplace_back("foreground");
    }
};

// Counted as an Object, so that a test can drop the last reference and see that the store handler
// does not keep its listener alive.
struct Shop : Object, MyStoreHandler {
    void callbackFunc(int result) override
    {
        EXPECT_TRUE(isGlThread());
        events.push_back("store " + std::to_string(result));
    }
};
struct Letter : Object, QNMailViewDelegater {
    void mailViewPressedCancel(int reason) override { events.push_back("cancelled " + std::to_string(reason)); }
    void mailViewPressedSend(std::string text) override { events.push_back("sent " + text); }
};
// This one is not counted and lives on the test's stack, so it must be unset as the delegate
// before the test returns.
struct Connection : SocketIO::Delegate {
    void onOpen(SocketIO*) override { events.emplace_back("open"); }
    void onMessage(SocketIO*, const SocketIO::Message& message) override
    {
        // The mark tells events from plain messages: the event news with the text data becomes
        // news!data, while a plain hello stays hello.
        events.push_back(message.event + (message.isEvent ? "!" : "") + message.text);
    }
    void onError(SocketIO*, int error) override { events.push_back("error " + std::to_string(error)); }
};

// The activity's classes call the natives that the library gave them.
class Natives : public testing::Test {
protected:
    static inline JavaVM* machine = nullptr;

    // A process can hold only one Java machine, so it is made once and serves all the tests of the
    // suite.
    static void SetUpTestSuite()
    {
        char classes[] = "-Djava.class.path=" ACTIVITY_JAR;
        JavaVMOption option{classes, nullptr};
        JavaVMInitArgs arguments{java::NATIVE_INTERFACE, 1, &option, JNI_FALSE};
        void* environment = nullptr;
        ASSERT_EQ(JNI_OK, JNI_CreateJavaVM(&machine, &environment, &arguments));
        // Java calls this hook when it loads a library, which does not happen here, so the test
        // calls it. The answer is the JNI version the library asks for: 65540 is 0x00010004,
        // version 1.4.
        EXPECT_EQ(65540, JNI_OnLoad(machine, nullptr));
    }
    void TearDown() override { java::clearReplacements(); }

    template <class... A>
    static std::vector<std::string> call(const char* owner, const char* method, const char* signature, A... arguments)
    {
        java::callJava(owner, method, signature, arguments...);
        return std::exchange(events, {});
    }
};

}

TEST_F(Natives, TheStoresResultReachesTheScreenThatWaits)
{
    const auto answer = [](int code) { return call("CallLocal", "StoreCallback", "(I)V", code); };
    EXPECT_THAT(answer(-1), ElementsAre());
    auto shop = Ref<Shop>::adopt(new Shop);
    MyStoreHandler::setCallback(shop);
    const std::pair<int, const char*> cases[] = {{-1, "store 1"}, {0, "store 3"}, {1, "store 4"}, {-2, "store 4"}};
    for (const auto& [code, result] : cases)
        EXPECT_THAT(answer(code), ElementsAre(result)) << code;
    shop = nullptr;
    EXPECT_THAT(answer(-1), ElementsAre()) << "the screen has gone";
}

TEST_F(Natives, TheStoresResultWaitsUntilThePlayerIsBack)
{
    Application::setFactory([]() -> Application* { return new Game; });
    Application::start();
    const auto shop = Ref<Shop>::adopt(new Shop);
    MyStoreHandler::setCallback(shop);
    gameView::pause();
    // The answer arrives on a thread of its own while the game is paused. After join() it has
    // surely been given, so an empty list after the next frame means that it was held back and not
    // that it was late.
    std::thread([] { java::callJava("CallLocal", "StoreCallback", "(I)V", -1); }).join();
    gameView::frame();
    EXPECT_THAT(events, ElementsAre());
    gameView::resume();
    gameView::frame();
    // The game must be in the foreground again before the waiting result is delivered.
    EXPECT_THAT(std::exchange(events, {}), ElementsAre("foreground", "store 1"));
    Application::end();
}

TEST_F(Natives, TheMailFormReportsToItsListener)
{
    auto letter = Ref<Letter>::adopt(new Letter);
    QNMailView* const form = QNMailView::sharedMailView();
    form->setDelegater(letter);
    // Forgets the calls recorded so far, so that the first one taken below is mailOpen.
    java::takeCalls();
    java::replaceMethod("CallLocal", "mailOpen", {});
    form->open("山田");
    // The form gives Java this handle, and Java has to hand it back with every button so that the
    // native finds the form.
    const int64_t handle = java::answerAs<int64_t>(java::takeCalls().at(0).arguments.at(1));

    EXPECT_THAT(call("MyNativeListener", "pressedSend", "(JS)V", handle, "こんにちは"), ElementsAre("sent こんにちは"));
    std::string text;
    form->getText(text);
    EXPECT_EQ("こんにちは", text);
    EXPECT_THAT(call("MyNativeListener", "pressedCancel", "(J)V", handle), ElementsAre("cancelled 0"));
    EXPECT_THAT(call("MyNativeListener", "pressedError", "(J)V", handle), ElementsAre("cancelled 1"));
    letter = nullptr;
    EXPECT_THAT(call("MyNativeListener", "pressedCancel", "(J)V", handle), ElementsAre()) << "the screen has gone";
}

TEST_F(Natives, AButtonOfTheRealMailFormSendsAndClosesIt)
{
    // Static because the function below must turn into a plain pointer for JNI and therefore
    // cannot capture anything.
    static jint shown = 0;
    const auto show = +[](JNIEnv*, jclass, jint number, jstring, jstring, jstring, jboolean, jfloat, jint, jint, jint,
                           jint) { shown = number; };
    const auto hide = +[](JNIEnv*, jclass, jint) {};
    // S stands for a String in these signatures, where JNI itself would read a short. ISSSZFIIII
    // thus matches the number, three texts, a flag, a float and four integers of show.
    java::addNatives({"Program",
        {{"show", "(ISSSZFIIII)V", reinterpret_cast<void*>(show)}, {"hide", "(I)V", reinterpret_cast<void*>(hide)}}});
    java::load(machine);

    const auto letter = Ref<Letter>::adopt(new Letter);
    QNMailView::sharedMailView()->setDelegater(letter);
    QNMailView::sharedMailView()->open("山田");
    QNMailView::m_touchEnabledMail = false;
    // With mailOpen not replaced, the press takes the whole way: the number that show received
    // leads the panel back to the form.
    EXPECT_THAT(call("Panel", "pressed", "(IIS)V", shown, 0, "こんにちは"), ElementsAre("sent こんにちは"));
    EXPECT_TRUE(QNMailView::m_touchEnabledMail);
}

TEST_F(Natives, SocketAndPlaceReportToTheirDelegates)
{
    call("CallLocal", "SocketIOonOpen", "()V"); // nobody listens
    Connection connection;
    SocketIO::sharedManager()->setDelegate(&connection);
    EXPECT_THAT(call("CallLocal", "SocketIOonOpen", "()V"), ElementsAre("open"));
    EXPECT_THAT(call("CallLocal", "SocketIOonMessage", "(S)V", "hello"), ElementsAre("hello"));
    EXPECT_THAT(call("CallLocal", "SocketIOonEventMessage", "(SS)V", "news", "data"), ElementsAre("news!data"));
    EXPECT_THAT(call("CallLocal", "SocketIOonError", "()V"), ElementsAre("error 2"));
    SocketIO::sharedManager()->setDelegate(nullptr);

    // The notice itself carries no position. The latitude is fetched from Java, so the replacement
    // has to be in place first.
    java::replaceMethod("CallLocal", "getGPSLatitude", [](const auto&) { return 35.5; });
    call("CallLocal", "didUpdateToLocation", "()V");
    EXPECT_EQ(35.5, QNLocationManagerDelegateDispatcher::sharedDispatcher()->getLocation().latitude);
}

TEST_F(Natives, TheMovieAndTheDevicesId)
{
    g_playedMovieFinish = false;
    call("MyMoviePlayer", "jniCallNextView", "()V"); // without a title screen
    call("MyMoviePlayer", "jniCallPlayBgm", "(S)V", "bgm/a");
    EXPECT_TRUE(std::exchange(g_playedMovieFinish, false));
    QNCommon::setUUID("a-uuid");
    EXPECT_EQ("a-uuid", java::callJava<std::string>("CallLocal", "GetUserId", "()S"));
}
