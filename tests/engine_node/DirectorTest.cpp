/*
 * Checks the order of things in a frame and at a change of scene. Screens, nodes and callbacks
 * write words into one diary, and the tests compare it with the expected list. Asking the director
 * for a scene only notes the wish; a following frame carries it out, which is why the tests ask,
 * run a frame and then read. The director is shared, so what a test sets on it has to be put back.
 */
#include "engine/node/Director.h"

#include "engine/action/Actions.h"
#include "engine/core/Threads.h"
#include "engine/node/Sprite.h"
#include "tests/support/Errors.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

using Diary = std::vector<std::string>;

// A screen that writes down what happens to it.
struct Screen : Scene {
    Diary& diary;
    std::string name;

    Screen(Diary& diary, std::string name) : diary(diary), name(std::move(name)) {}
    // Written from the destructor, so a test sees the moment at which the last reference to the
    // scene goes.
    ~Screen() override { diary.push_back(name + " gone"); }

    void note(const char* what) { diary.push_back(name + what); }
    void enter() override
    {
        Scene::enter();
        // The director has to name a scene as the running one before it calls enter. A screen that
        // is added to another as a child is not the running scene and notes " enters early".
        note(Director::shared().runningScene() == this ? " enters" : " enters early");
    }
    void entered() override
    {
        Scene::entered();
        note(" entered");
    }
    void exit() override
    {
        // Noted before the base class does its part, while enter and entered note after it.
        note(" exits");
        Scene::exit();
    }
};

// Stands in as the director's input for as long as it lives and takes itself out again, since the
// director would otherwise keep a dangling pointer. Each delivery runs call, and blocked keeps the
// last value the director set.
struct FakeInput : InputSource {
    std::function<void()> call = [] {};
    bool blocked = false;

    FakeInput() { Director::shared().setInput(this); }
    ~FakeInput() override { Director::shared().setInput(nullptr); }
    void deliver() override { call(); }
    void forget() override {}
    void setBlocked(bool on) override { blocked = on; }
    void abandon() override {}
};

struct DirectorTest : testing::Test {
    // Destroyed after stage because it is declared before it: screens write into it from their
    // destructors.
    Diary diary;
    Stage stage;
    Director& director = Director::shared();

    // Kept by nobody but the director.
    Screen* screen(const char* name) { return create<Screen>(diary, name); }
    // Gives only what one more frame writes, because the diary is emptied first.
    Diary afterAFrame()
    {
        diary.clear();
        stage.frames();
        return diary;
    }
};

}

TEST_F(DirectorTest, AFrameRunsItsPhasesInOrder)
{
    struct Worker : Node {
        Diary* diary = nullptr;
        void act() { diary->push_back("action"); }
        void update(float) override { diary->push_back("update"); }
        void later(float) { diary->push_back("timer"); }
        void draw() override { diary->push_back("draw"); }
    };
    FakeInput input;
    auto* worker = create<Worker>();
    worker->diary = &diary;
    stage.add(worker);
    stage.frames();

    diary.clear();
    input.call = [&] { diary.push_back("input"); };
    worker->scheduleOnce({worker, &Worker::later}, 0);
    worker->scheduleUpdate();
    worker->run(call(worker, &Worker::act));
    post([&] {
        diary.push_back("posted");
        // Work that is posted while posted work runs waits for the next frame, so a callback that
        // posts itself again cannot keep a frame from ending.
        post([&] { diary.push_back("posted late"); });
    });
    director.push(screen("new"));
    director.setAfterDraw([&] { diary.push_back("after"); });
    stage.frames();
    // The callback writes into this test's diary, which the director outlives.
    director.setAfterDraw({});
    // There is no "draw": the scene changes after the timers and before the drawing, so the
    // worker's scene is no longer the running one by then.
    EXPECT_THAT(
        diary, ElementsAre("posted", "input", "action", "update", "timer", "new enters", "new entered", "after"));
    EXPECT_THAT(afterAFrame(), ElementsAre("posted late", "input"));
}

TEST_F(DirectorTest, TheOldScreenIsGoneWhenTheNewOneEnters)
{
    const int before = liveObjects();
    director.replace(screen("a"));
    EXPECT_THAT(afterAFrame(), ElementsAre("a enters", "a entered"));
    Sprite* held = Sprite::create();
    stage.add(held);
    // The action holds its target, the same node that runs it, so the two keep each other alive
    // until the action is dropped. Leaving the stage for good has to break that ring.
    held->run(repeatForever(call(held, &Node::resume)));
    held->scheduleUpdate();
    stage.frames();

    director.replace(screen("b"));
    EXPECT_THAT(afterAFrame(), ElementsAre("a exits", "a gone", "b enters", "b entered"));
    // Scene b makes up for the scene that ran at the start. The numbers agree only if a, the
    // sprite and its action are all gone.
    EXPECT_EQ(before, liveObjects());
}

TEST_F(DirectorTest, TheStackKeepsWhatIsPushedOver)
{
    director.replace(screen("list"));
    stage.frames();
    director.push(screen("status"));
    EXPECT_THAT(afterAFrame(), ElementsAre("list exits", "status enters", "status entered"));
    director.replace(screen("story"));
    EXPECT_THAT(afterAFrame(), ElementsAre("status exits", "status gone", "story enters", "story entered"));
    director.push(screen("help"));
    stage.frames();
    // These are list, story and help; the replace before exchanged only the scene on top.
    EXPECT_EQ(3, director.sceneCount());

    director.popToRoot();
    // Story has no second exit, since it left the stage when help was pushed over it. The upper
    // scenes are gone before list enters again.
    EXPECT_THAT(afterAFrame(), ElementsAre("help exits", "help gone", "story gone", "list enters", "list entered"));
    director.pop(); // There is nothing below it.
    director.popToRoot();
    EXPECT_THAT(afterAFrame(), ElementsAre());

    director.push(screen("status"));
    stage.frames();
    director.replaceAll(screen("loading"));
    EXPECT_THAT(
        afterAFrame(), ElementsAre("status exits", "status gone", "list gone", "loading enters", "loading entered"));
    EXPECT_EQ(1, director.sceneCount());
}

TEST_F(DirectorTest, OfTwoChangesInAFrameTheSecondHappens)
{
    Screen* first = screen("first");
    first->run(call(first, &Node::resume)); // Holds its target until it is dropped.
    // The push takes the place of this wish, so first is dropped without ever entering. "first
    // gone" also shows that the drop ends its action, which would otherwise hold it.
    director.replace(first);
    director.push(screen("second"));
    EXPECT_THAT(afterAFrame(), ElementsAre("second enters", "second entered", "first gone"));
}

TEST_F(DirectorTest, AMissingSceneChangesNothing)
{
    Node* scene = director.runningScene();
    director.replace(nullptr);
    stage.frames();
    EXPECT_EQ(scene, director.runningScene());
    // The null scene is reported once, and the running scene stays.
    EXPECT_EQ(1u, takeErrors().size());
}

TEST_F(DirectorTest, InputWaitsForTheEndOfAFade)
{
    FakeInput input;
    director.replace(screen("old"));
    stage.frames();
    Screen* next = screen("new");
    director.replace(next, 0.5f);
    // The old scene leaves at the start of the fade, not at its end. The new one has entered, but
    // its entered has to wait.
    EXPECT_THAT(afterAFrame(), ElementsAre("old exits", "old gone", "new enters"));
    EXPECT_EQ(next, director.runningScene()); // Who pauses the app now pauses this one.
    Screen* part = screen("part");
    next->addChild(part);
    stage.seconds(0.4);
    EXPECT_TRUE(input.blocked);
    EXPECT_THAT(diary, ElementsAre("old exits", "old gone", "new enters", "part enters early"));
    diary.clear();
    stage.seconds(0.2);
    EXPECT_FALSE(input.blocked);
    // The 0.2 seconds lead past the end of the fade of 0.5. Entered reaches children before their
    // parent, and part gets it too although it joined on the way.
    EXPECT_THAT(diary, ElementsAre("part entered", "new entered"));
}

TEST_F(DirectorTest, AChangeDuringAFadeEndsIt)
{
    FakeInput input;
    director.replace(screen("a"), 0.5f);
    stage.frames(3);
    director.replace(screen("b"));
    EXPECT_THAT(afterAFrame(), ElementsAre("a exits", "a gone", "b enters", "b entered"));
    // The second change has no fade, so b is entered in the same frame and the block of the broken
    // fade has to be lifted with it.
    EXPECT_FALSE(input.blocked);
}

TEST_F(DirectorTest, TimeAwayDoesNotCount)
{
    struct Watch : Object {
        std::vector<float> times;
        float rest = 0;
        void update(float seconds) override { times.push_back(seconds); }
        void ring(float) { rest = 1; }
    };
    const auto watch = Ref<Watch>::adopt(new Watch);
    watch->scheduleUpdate();
    watch->scheduleOnce({watch.get(), &Watch::ring}, 2);
    stage.seconds(1);
    director.stopLoop();
    int posted = 0;
    post([&] { ++posted; });
    stage.clock().step(3600);
    // With the loop stopped a frame does nothing, and posted work stays until the loop starts
    // again.
    director.frame();
    EXPECT_EQ(0, posted);
    director.startLoop();
    watch->times.clear();
    director.frame();
    EXPECT_EQ(1, posted);
    stage.clock().step(0.5);
    director.frame();
    director.setTimeScale(0.5f);
    stage.frames();
    director.setTimeScale(1);
    const float frame = 1.0f / 60;
    // The first frame after the pause counts as 1/60 second and not as an hour, the step of 0.5
    // seconds arrives as LONGEST_FRAME, and the half time scale turns 1/60 into 1/120.
    EXPECT_THAT(
        watch->times, ElementsAre(testing::FloatEq(frame), Director::LONGEST_FRAME, testing::FloatEq(frame / 2)));

    // The timer of 2 seconds has seen 1 second and three short frames. Had the hour counted, it
    // would have rung; the next second takes it past 2.
    EXPECT_EQ(0, watch->rest);
    stage.seconds(1);
    EXPECT_EQ(1, watch->rest);
}
