/*
 * Drives a small game through the gameView functions and checks in which order its callbacks run.
 * A surface and then a frame are needed before the game has launched, and pause() and resume()
 * take effect in a later frame. The journal is global because scene, game and observer write to it
 * from their own callbacks, and heard() empties it.
 */
#include "engine/ui/GameView.h"
#include "engine/core/NotificationCentre.h"
#include "engine/core/Threads.h"
#include "engine/draw/Texture.h"
#include "engine/node/Application.h"
#include "engine/node/Scene.h"
#include "tests/support/GlContext.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>
#include <thread>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> journal;

std::vector<std::string> heard()
{
    return std::exchange(journal, {});
}

struct FirstScene : Scene {
    void exit() override
    {
        Scene::exit();
        journal.push_back("scene exits");
    }
};

struct Game : Application {
    ~Game() override { journal.push_back("game ends"); }
    bool launch() override
    {
        journal.push_back("launch");
        Director::shared().run(create<FirstScene>());
        return true;
    }
    void background() override
    {
        Director::shared().stopLoop();
        journal.push_back("background");
    }
    void foreground() override
    {
        Director::shared().startLoop();
        journal.push_back("foreground");
    }
};

struct Observer : Object {
    Observer() { NotificationCentre::shared().add({this, &Observer::restored}, "event_come_to_foreground"); }
    void restored(Object*) { journal.push_back("restored"); }
};

class GameViews : public testing::Test {
protected:
    void SetUp() override
    {
        if (!context)
            GTEST_SKIP() << "no GL context";
        Application::setFactory([]() -> Application* { return new Game; });
        gameView::surface(640, 960);
        gameView::frame();
        EXPECT_THAT(heard(), ElementsAre("launch"));
    }
    void TearDown() override
    {
        gameView::end();
        Director::shared().startLoop(); // for the tests that come after
        // end() itself adds lines to the journal, and the next SetUp() expects to hear the launch
        // alone.
        journal.clear();
    }

    TemporaryRoots roots;
    GlContext context;
};

}

TEST_F(GameViews, TheFirstSurfaceLaunchesTheGameAndLaterOnesRestoreTheContext)
{
    const Ref<Observer> observer = create<Observer>();
    const Application* game = Application::shared();
    // A later surface keeps the game object and tells the observers at once, without waiting for a
    // frame.
    gameView::surface(640, 960);
    EXPECT_EQ(game, Application::shared());
    EXPECT_THAT(heard(), ElementsAre("restored"));
}

TEST_F(GameViews, PausesAndResumesFromAnyThreadWhileTheLoopStandsAndThenRunsWhatWasPosted)
{
    // The call from another thread only leaves a request; background() runs in the next frame.
    std::thread([] { gameView::pause(); }).join();
    EXPECT_THAT(heard(), IsEmpty());
    gameView::frame();
    EXPECT_THAT(heard(), ElementsAre("background"));

    // Posted work waits while the loop stands, though frames still come. Resuming gets through all
    // the same, and foreground() runs before the waiting work.
    post([] { journal.push_back("store answers"); });
    gameView::frame();
    EXPECT_THAT(heard(), IsEmpty());
    std::thread([] { gameView::resume(); }).join();
    gameView::frame();
    EXPECT_THAT(heard(), ElementsAre("foreground", "store answers"));
}

TEST_F(GameViews, TheEndReleasesScenesThenWorkersThenTheGameThenItsPictures)
{
    const Image* image = Image::create(4, 4);
    TextureCache::shared().add(image, "picture");
    gameView::atEnd([] { journal.push_back("worker ends"); });
    // Not yet run when the game ends, so it is dropped.
    post([] { journal.push_back("too late"); });
    gameView::end();
    EXPECT_THAT(heard(), ElementsAre("scene exits", "worker ends", "game ends"));
    EXPECT_EQ(0, TextureCache::shared().count());

    // After the end, a surface and a frame launch a new game in the same process.
    gameView::surface(640, 960);
    gameView::frame();
    EXPECT_THAT(heard(), ElementsAre("launch"));
}
