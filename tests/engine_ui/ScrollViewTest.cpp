/*
 * Checks how a scroll view moves its content: by code, under a finger, gliding after a flick and
 * returning from beyond an end. The fixture plays touches through Fingers, lets time pass on the
 * Stage and reads the offset and the listener's counts. The top of a list is at window minus
 * content, here 200 - 1000 = -800, and its bottom at 0; pulling the content up raises the offset.
 */
#include "engine/ui/ScrollView.h"
#include "tests/support/Fingers.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

struct ScrollListener : ScrollViewListener {
    int scrolled = 0, started = 0, stopped = 0;

    void scrollViewDidScroll(ScrollView*) override { ++scrolled; }
    void scrollViewDidStart(ScrollView*) override { ++started; }
    void scrollViewDidStop(ScrollView*) override { ++stopped; }
};

// A list of 1000 points in a window of 300 × 200, at the lower left corner.
class Scrolling : public testing::Test {
protected:
    Scrolling()
    {
        Node* content = Node::create();
        content->setContentSize({300, 1000});
        view = ScrollView::create({300, 200}, content);
        view->setDirection(ScrollView::Direction::vertical);
        view->setListener(&listener);
        stage.add(view);
    }

    // Drags far enough for a flick when it is fast.
    void drag(float way, double seconds) { fingers.drag({150, 100}, {150, 100 + way}, seconds); }
    float y() const { return view->offset().y; }

    Stage stage;
    Fingers fingers{stage};
    ScrollListener listener;
    Ref<ScrollView> view;
};

}

TEST_F(Scrolling, AListStartsAtItsTopAlsoInAWindowThatIsSizedLater)
{
    EXPECT_EQ((Point{0, -800}), view->offset());
    // The list stays at its top, so the new height moves the offset: 300 - 1000 = -700.
    view->setContentSize({300, 300});
    EXPECT_EQ((Point{0, -700}), view->offset());
}

TEST_F(Scrolling, WhatIsAddedStandsInTheContainerAlsoAfterThatWasTakenOut)
{
    Node *row = Node::create(), *next = Node::create();
    view->addChild(row);
    EXPECT_EQ(view->container(), row->parent());
    view->removeAllChildren();
    view->addChild(next);
    // removeAllChildren() took the container out too, so a new one has to stand between the child
    // and the view.
    EXPECT_EQ(view, next->parent()->parent());
}

TEST_F(Scrolling, EveryChangeOfTheOffsetIsReported)
{
    view->setOffset({0, 50});
    EXPECT_EQ((Point{0, 50}), view->offset()) << "code is not clamped";
    EXPECT_EQ(1, listener.scrolled);

    view->setOffset({0, -300}, 0.1f);
    stage.frames(3);
    // Still on its way after three frames. The steps in between are reported as well, while start
    // and stop come once, for the animation; the jump before it counted as neither.
    EXPECT_LT(-300, y());
    stage.seconds(0.1);
    EXPECT_EQ((Point{0, -300}), view->offset());
    EXPECT_LE(5, listener.scrolled);
    EXPECT_EQ(1, listener.started);
    EXPECT_EQ(1, listener.stopped);
}

TEST_F(Scrolling, TheContentFollowsTheFingerInItsDirectionAlone)
{
    fingers.down({150, 100});
    fingers.move({190, 140});
    stage.frames();
    // -800 + 40 = -760; the 40 points to the right are dropped because the direction is vertical.
    EXPECT_EQ((Point{0, -760}), view->offset());
    EXPECT_TRUE(view->isTouchMoving());
    stage.frames(20);
    fingers.up();
    stage.frames();
    EXPECT_FALSE(view->isTouchMoving());
    EXPECT_FALSE(view->isGliding()) << "the finger rested before it was lifted";
}

TEST_F(Scrolling, AFlickGlidesOnUntilATouchStopsIt)
{
    drag(100, 0.1);
    EXPECT_TRUE(view->isGliding());
    const float atRelease = y();
    stage.frames(10);
    EXPECT_LT(atRelease + 50, y());

    fingers.down({150, 100});
    stage.frames();
    const float held = y();
    stage.frames(5);
    EXPECT_EQ(held, y());
    EXPECT_FALSE(view->isGliding());
    fingers.up();
    stage.frames();
    // One stop, for the glide that the finger caught; lifting it without a move adds none.
    EXPECT_EQ(1, listener.stopped);

    drag(100, 0.1);
    EXPECT_TRUE(stage.runUntil([&] { return !view->isGliding(); }, 5));
}

TEST_F(Scrolling, BeyondAnEndTheContentFollowsAtHalfSpeedAndComesBack)
{
    fingers.down({150, 150});
    fingers.move({150, 50});
    stage.frames();
    // 100 points down past the top count half: -800 - 50 = -850. The way back is halved as well,
    // so the same 100 points end at -800.
    EXPECT_EQ(-850, y());
    fingers.move({150, 150});
    stage.frames();
    EXPECT_EQ(-800, y());
    fingers.move({150, 50});
    stage.frames(30);
    fingers.up();
    stage.seconds(0.15);
    // The return is animated: under way after 0.15 s, over after 0.35 s.
    EXPECT_GT(-800, y());
    stage.seconds(0.2);
    EXPECT_EQ(-800, y());

    view->setBouncing(false);
    drag(-50, 0.1);
    EXPECT_EQ(-800, y());
}

TEST_F(Scrolling, ContentSmallerThanItsWindowStaysAtTheTop)
{
    view->container()->setContentSize({300, 80});
    view->showBeginning();
    // 200 - 80 = 120 puts the content's upper edge at the window's, and a drag ends there again.
    EXPECT_EQ(120, y());
    drag(40, 0.1);
    stage.seconds(1);
    EXPECT_EQ(120, y());
}

TEST_F(Scrolling, SwitchedOffUnderAFingerItComesToRestAndTakesTheNextTouch)
{
    fingers.down({150, 150});
    fingers.move({150, 50});
    stage.frames();
    // The finger is lifted only after the view is on again, so the view has to give up the drag by
    // itself and return from -850.
    view->setTouchEnabled(false);
    stage.seconds(0.5);
    EXPECT_EQ(-800, y());
    view->setTouchEnabled(true);
    fingers.up();
    drag(50, 0.5);
    EXPECT_LT(-760, y());
}

TEST_F(Scrolling, AListLeftBeyondItsEndIsBackInPlaceAfterAVisitElsewhere)
{
    fingers.down({150, 150});
    fingers.move({150, 50});
    stage.frames();
    Director::shared().push(Scene::create());
    stage.seconds(1);
    // Off the stage no time passes for the view: it keeps its -850 and makes the return after
    // pop().
    EXPECT_EQ(-850, y());
    Director::shared().pop();
    stage.seconds(0.5);
    EXPECT_EQ(-800, y());
    EXPECT_EQ(1, listener.stopped);
}
