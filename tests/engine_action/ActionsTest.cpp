/*
 * Tests when actions run, in which frame their calls come, and where they leave their node. The
 * fixture puts a node on a stage that is advanced frame by frame, and a Diary notes the frame of
 * each call, counted from 0 for the first action phase after the set-up. Most timing tests mix
 * delays with note() and compare the list of frames. Two rules lie behind the numbers: the first
 * step of an action counts no time, and time that one part leaves over goes to the next.
 */
#include "engine/action/Actions.h"

#include "engine/action/Easing.h"
#include "engine/node/Sprite.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

constexpr float FRAME = 1.0f / 60;

// Notes in which frame it was called.
struct Diary : Object {
    Stage* stage = nullptr;
    std::vector<int> frames;
    int start = 0;

    void note() { frames.push_back(now() - start); }
    // Rounding is needed because the clock adds up fractions of a second; cutting off could give
    // the frame before.
    int now() const { return static_cast<int>(std::lround(stage->clock().now() / FRAME)); }
};

struct ActionTest : testing::Test {
    Stage stage;
    Ref<Node> node = Node::create();
    Ref<Diary> diary = create<Diary>();

    ActionTest()
    {
        stage.add(node);
        diary->stage = &stage;
        diary->start = diary->now() + 1; // the first action phase from now on
    }

    Action* note() { return call(diary.get(), &Diary::note); }
};

}

TEST_F(ActionTest, TheFirstStepShowsTheFirstPoseAndTimeCountsFromThere)
{
    node->setPosition(10, 0);
    node->run(moveTo(2 * FRAME, {30, 0}));
    // The node is moved after run(), yet the way begins at 20: the start is read at the first
    // step. From there two frames lead to 30 by way of 25.
    node->setPosition(20, 0);
    std::vector<float> places;
    for (int i = 0; i < 4; ++i) {
        stage.frames();
        places.push_back(node->x());
    }
    EXPECT_THAT(places, ElementsAre(20, 25, 30, 30));
    EXPECT_EQ(0, node->actionCount());
}

TEST_F(ActionTest, ASequenceHandsOverTheTimeThatIsLeft)
{
    std::vector<Action*> calls;
    for (int i = 0; i < 11; ++i) {
        if (i > 0)
            calls.push_back(delay(0.03f));
        calls.push_back(note());
    }
    node->run(sequence(calls));
    stage.seconds(1);
    // A delay of 0.03 seconds is 1.8 frames. The calls are due at 0, 1.8, 3.6, 5.4, 7.2, 9 and so
    // on, and each comes in the next whole frame. If the rest of a frame were lost, each delay
    // would take two frames and the last call would come in frame 20.
    EXPECT_THAT(diary->frames, ElementsAre(0, 2, 4, 6, 8, 9, 11, 13, 15, 17, 18));
}

TEST_F(ActionTest, LeftTimePassesThroughNestedPartsAndRepetitions)
{
    const float third = FRAME / 3;
    node->run(
        repeatForever(sequence({together({delay(third), delay(2 * third)}), sequence({delay(third * 2)}), note()})));
    stage.frames(5);
    // A turn takes four thirds of a frame.
    EXPECT_THAT(diary->frames, ElementsAre(2, 3, 4));
}

TEST_F(ActionTest, ARepeatedTurnWithoutLengthComesOnceAFrame)
{
    // A turn that uses up no time would repeat without end within one frame if the repetition did
    // not wait for the next.
    node->run(repeatForever(sequence({note(), delay(0)})));
    stage.frames(3);
    EXPECT_THAT(diary->frames, ElementsAre(0, 1, 2));
}

TEST_F(ActionTest, NothingHappensAfterAStopFromInside)
{
    const auto stopAll = [&] { return call(Selector<>(node.get(), &Node::stopActions)); };
    // Each entry builds its action anew when its turn comes. The stop stands in a sequence, in a
    // nested one, beside another part and inside a repetition.
    const std::vector<std::function<Action*()>> cases = {
        [&] {
            return sequence({stopAll(), note()});
        },
        [&] {
            return sequence({sequence({stopAll()}), note()});
        },
        [&] {
            return together({stopAll(), note()});
        },
        [&] {
            return repeatForever(sequence({stopAll(), note()}));
        },
    };
    for (const auto& make : cases) {
        node->run(make());
        // This second action is started after the one that stops everything, so it must be gone
        // before its own turn.
        node->run(note());
        stage.frames(3);
        EXPECT_THAT(diary->frames, ElementsAre());
        EXPECT_EQ(0, node->actionCount());
    }
}

TEST_F(ActionTest, ACallMayRemoveItsNodeWithParentAndTarget)
{
    struct Dialog : Node {
        bool* gone;
        ~Dialog() override { *gone = true; }
        void close() { removeFromParent(); }
    };
    bool gone = false;
    {
        // The dialog is adopted rather than made with create(), so no pool holds it. When the
        // block ends, the stage is its last owner, and close() destroys the dialog and the button
        // whose sequence is still running.
        const auto dialog = Ref<Dialog>::adopt(new Dialog);
        dialog->gone = &gone;
        stage.add(dialog);
        Node* button = Node::create();
        dialog->addChild(button);
        button->run(sequence({call(dialog.get(), &Dialog::close), note()}));
    }
    stage.frames();
    EXPECT_TRUE(gone);
    EXPECT_THAT(diary->frames, ElementsAre());
}

TEST_F(ActionTest, APausedNodeRunsWhatIsStartedAfterwards)
{
    node->run(sequence({delay(FRAME), note()}));
    node->pause();
    stage.frames(2);
    node->run(note());
    stage.frames(2);
    // The pause covers what was there before it, so the later note comes in frame 2. After
    // resume() the waiting sequence takes its first step in frame 4 and its delay ends in frame 5.
    EXPECT_THAT(diary->frames, ElementsAre(2));
    node->resume();
    stage.frames(2);
    EXPECT_THAT(diary->frames, ElementsAre(2, 5));
}

TEST_F(ActionTest, OffTheStageActionsWaitOrEnd)
{
    node->run(sequence({delay(FRAME), note()}));
    // With false the node keeps its actions, which stand still off the stage. Back on it, they
    // begin in frame 3 and note in frame 4. The plain removal further down ends them for good.
    node->removeFromParent(false);
    stage.frames(3);
    stage.add(node);
    stage.frames(2);
    EXPECT_THAT(diary->frames, ElementsAre(4));

    node->run(note());
    node->removeFromParent();
    stage.add(node);
    stage.frames(2);
    EXPECT_THAT(diary->frames, ElementsAre(4));
}

TEST_F(ActionTest, ABlinkIsStartedInPhaseByHand)
{
    auto* first = repeatForever(sequence({delay(1), delay(1)}));
    node->run(first);
    stage.seconds(1.5);
    auto* second = repeatForever(sequence({delay(1), delay(1)}));
    node->run(second);
    // The first step counts no time, so it is spent on 0; otherwise the phase passed in the next
    // line would be lost.
    second->step(0);
    second->step(first->inner()->elapsed());
    stage.frames();
    EXPECT_NEAR(first->inner()->elapsed(), second->inner()->elapsed(), FRAME * 1.01);
    stage.seconds(1);
    // About 1.5 + 1 = 2.5 seconds in turns of 2 leave roughly 0.5. Without the steps by hand it
    // would be about 1.
    EXPECT_LT(second->inner()->elapsed(), 1);
}

TEST_F(ActionTest, WaysAddUp)
{
    node->run(jumpTo(0.2f, {100, 0}, 30, 2));
    node->run(moveBy(0.2f, {0, 50}));
    stage.seconds(0.3);
    // Both actions change the position at the same time. Each adds its own part of the way, so
    // neither overwrites the other.
    EXPECT_EQ((Point{100, 50}), node->position());
}

TEST(Actions, EndWhereTheySay)
{
    Stage stage;
    Ref<Sprite> sprite = Sprite::create();
    sprite->setRotation(350);
    sprite->setOpacity(100);
    stage.add(sprite);
    sprite->run(together({rotateTo(0.1f, 10), scaleBy(0.1f, 2, 3), bezierTo(0.1f, {9, 9}, {5, 5}, {7, 8}),
        easeOut(fadeTo(0.1f, 50), 0.2f), blink(0.1f, 3)}));
    stage.seconds(0.05);
    // From 350 to 10 the short way goes up through 360 and ends at 370. The tolerance of 4 covers
    // one frame, which turns 20 / 6 = 3.3 degrees.
    EXPECT_NEAR(360, sprite->rotation(), 4);
    EXPECT_GT(sprite->getOpacity(), 90); // "out" with a rate below 1 begins slowly
    stage.seconds(0.1);
    EXPECT_EQ(370, sprite->rotation());
    EXPECT_EQ(2, sprite->scaleX());
    EXPECT_EQ(3, sprite->scaleY());
    EXPECT_EQ((Point{7, 8}), sprite->position());
    EXPECT_EQ(50, sprite->getOpacity());
    EXPECT_TRUE(sprite->isVisible());
}

TEST(Easing, BendsProgress)
{
    // "in" raises the progress to the power of the rate and "out" to its inverse: 0.25 with rate 2
    // gives 0.5, and 0.5 with rate 0.2 gives 0.5^5 = 0.03125. "none" stays at 0 until the end,
    // "linear" ignores the rate, and "backOut" overshoots 1 on its way.
    const struct {
        Easing easing;
        float progress, rate, bent;
    } cases[] = {
        {Easing::none, 0.99f, 1, 0},
        {Easing::none, 1, 1, 1},
        {Easing::linear, 0.3f, 5, 0.3f},
        {Easing::in, 0.5f, 2, 0.25f},
        {Easing::out, 0.25f, 2, 0.5f},
        {Easing::out, 0.5f, 0.2f, 0.03125f},
        {Easing::inOut, 0.25f, 2, 0.125f},
        {Easing::inOut, 0.75f, 2, 0.875f},
        {Easing::backOut, 0, 1, 0},
        {Easing::backOut, 0.5f, 1, 1.0876975f},
        {Easing::bounceOut, 0.2f, 1, 0.3025f},
        {Easing::bounceOut, 0.5f, 1, 0.765625f},
        {Easing::bounceOut, 0.8f, 1, 0.94f},
        {Easing::bounceOut, 1, 1, 1},
    };
    for (const auto& c : cases)
        EXPECT_NEAR(c.bent, ease(c.easing, c.progress, c.rate), 1e-5) << int(c.easing) << " at " << c.progress;
}
