/*
 * Launches the game through gameView on a replaced platform, with two tiny layouts standing for
 * the agreement and the boot scene. Both name the class FirstScreen, which the layout loader
 * creates and which writes its pauses and resumes to a shared journal. The surface call and one
 * frame bring up the first scene, whose name tells which layout was chosen. The tests then look at
 * that choice, the order in which files are found, the journal and the recorded service calls.
 */
#include "AppDelegate.h"
#include "ccb/LayoutClass.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "common/QNCommon.h"
#include "engine/draw/Texture.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/java/Java.h"
#include "engine/java/Services.h"
#include "engine/layout/LayoutFile.h"
#include "engine/node/Director.h"
#include "engine/ui/GameView.h"
#include "tests/phone/Platform.h"
#include "tests/support/GlContext.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// Global because the layout loader creates the screens, so a test has no chance to hand them a
// place to write to. TearDown empties it.
std::vector<std::string> journal;

struct FirstScreen : CCBSceneLayer {
    static FirstScreen* create() { return engine::create<FirstScreen>(); }
    void onApplicationPause() override { journal.push_back("pause " + getSceneName()); }
    void onApplicationResume() override { journal.push_back("resume " + getSceneName()); }
};

// The game on a new phone, whose first screens are test screens.
class Launch : public testing::Test {
protected:
    void SetUp() override
    {
        // The skip leaves SetUp at once and the test body does not run, but TearDown still does.
        if (!context)
            GTEST_SKIP() << "no GL context";
        replacePlatform();
        QNCommon::clearUserId();
        LoaderLibrary::shared().add("FirstScreen", create<LayoutClassLoader<FirstScreen, LayerLoader>>());
        LayoutFile file;
        file.root.className = "FirstScreen";
        for (const char* name : {"Agreement", "Boot"})
            roots.put(roots.assets + "Published-Android/interface/scene/CCBScene" + name + ".ccbi", file.write());
        Application::setFactory([]() -> Application* { return new AppDelegate; });
        // Drops what was recorded up to here, so that a test sees the calls of the launch alone.
        Services::shared().takeCalls();
    }
    void TearDown() override
    {
        // The director, the texture format, the replacements and the journal outlive a fixture, so
        // each is put back for the next test.
        gameView::end();
        Director::shared().startLoop();
        Texture::setDefaultFormat(PixelFormat::rgba8888);
        java::clearReplacements();
        journal.clear();
    }
    static std::string firstScreen()
    {
        // The surface must come before the frame, and the running scene is read only after that
        // frame.
        gameView::surface(640, 1136);
        gameView::frame();
        const auto* const screen = as<CCBSceneLayer>(Director::shared().runningScene());
        return screen ? screen->getSceneName() : "none";
    }

    TemporaryRoots roots;
    GlContext context;
};

}

TEST_F(Launch, BeginsWithTheAgreementUntilThereIsAnAccount)
{
    EXPECT_EQ("CCBSceneAgreement.ccbi", firstScreen());
    EXPECT_THAT(
        Services::shared().takeCalls(), ElementsAre("promotion debugMode off", "measurement conversion quorvelline://",
                                            "measurement appStart", "promotion appStart"));
    // Half of the surface's 1136 pixels.
    EXPECT_EQ(568, View::shared().designSize().height);

    // The id is saved, the game ended and the id cleared from memory, so the boot scene can only
    // follow from the stored account.
    QNCommon::setUserId("123456789");
    QNCommon::saveUserKeyData();
    gameView::end();
    Director::shared().startLoop();
    QNCommon::clearUserId();
    EXPECT_EQ("CCBSceneBoot.ccbi", firstScreen());
}

TEST_F(Launch, DownloadsTakeThePlaceOfWhatTheAppWasShippedWith)
{
    firstScreen();
    roots.put(roots.assets + "Published-Android/data/100/a.txt", "shipped");
    EXPECT_EQ("shipped", files::read("a.txt"));
    roots.put(roots.privateDirectory + "data/300/a.txt", "downloaded");
    // Paths are purged after each new file, so that the same short name is looked up afresh: the
    // download wins over the shipped file, and the html folder over both.
    files::purgePaths();
    EXPECT_EQ("downloaded", files::read("a.txt"));
    roots.put(roots.assets + "html/a.txt", "page");
    files::purgePaths();
    EXPECT_EQ("page", files::read("a.txt"));
}

TEST_F(Launch, DuringAFadeTheNewScreenHearsOfThePause)
{
    firstScreen();
    as<CCBSceneLayer>(Director::shared().runningScene())->layerReplaceScene("CCBSceneBoot.ccbi", true);
    gameView::frame();
    EXPECT_TRUE(Director::shared().isFading());
    gameView::pause();
    // The exact match also shows that the agreement scene, which is fading out, is not told.
    EXPECT_THAT(journal, ElementsAre("pause CCBSceneBoot.ccbi"));
}

TEST_F(Launch, TheFirstScreenHearsOfPauseAndResume)
{
    firstScreen();
    // Removes the launch's calls; what is matched below comes from pause and resume only.
    Services::shared().takeCalls();
    const Application* const game = Application::shared();
    gameView::pause();
    EXPECT_FALSE(Director::shared().isLoopRunning());
    gameView::resume();
    EXPECT_TRUE(Director::shared().isLoopRunning());
    EXPECT_THAT(journal, ElementsAre("pause CCBSceneAgreement.ccbi", "resume CCBSceneAgreement.ccbi"));
    EXPECT_THAT(Services::shared().takeCalls(), ElementsAre("measurement appStart", "promotion appStart"));

    gameView::surface(640, 1136);
    // The same pointer as before means that the second surface call made no new application.
    EXPECT_EQ(game, Application::shared()) << "a rebuilt context launches nothing";
}
