/*
 * Drives the scrolling lists with simulated fingers on a stage, without a server or a real screen.
 * Rows fakes the contents of a container and logs the steps of its building, while Lists puts it
 * into a view 200 high and fills it before each test begins. A touch takes effect only when the
 * stage runs on, so the tests let frames pass between a movement and what they check. The last
 * tests go without the list and try the sort order, the row buttons and a covering sprite by
 * themselves.
 */
#include "ccb/parts/base/CCBScenePartsButtons.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "ccb/parts/base/CCBScenePartslListContainer.h"
#include "save/CharacterParameter.h"
#include "tests/phone/Device.h"
#include "tests/support/Fingers.h"
#include "util/CCTime_t.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Each override writes its name into steps, and reloadContainer decides the order. Only
// setInitOffset still calls the base, because the tests check the resulting scroll position.
struct Rows : CCBScenePartslListContainer {
    void contentMakeData() override
    {
        steps += "data ";
        // A row's content is its own index, so came later tells which rows arrived and in which
        // order.
        for (int i = 0; i < wanted; ++i)
            m_contentArray->append(Integer::create(i));
    }
    void reloadContentSize() override
    {
        steps += "size ";
        // Uses the container's count, not wanted, so the count must be settled between
        // contentMakeData and this step.
        setContentSize({320, 100.0f * m_contentCount});
    }
    void setInitOffset() override
    {
        steps += "offset ";
        CCBScenePartslListContainer::setInitOffset();
    }
    void createAllCell() override { steps += "cells"; }
    void menuSceneInAnimetion(Node*, Object* element) override { came.push_back(as<Integer>(element)->value()); }

    int wanted = 3;
    std::string steps;
    std::vector<int> came;
};

struct Lists : OnDevice {
    // wanted must be set before reloadContainer, which reads it through contentMakeData. Ten rows
    // of 100 make 1000 in a view of 200, which leaves 800 to scroll.
    Lists()
    {
        view = CCBScenePartsListScrollView::create();
        view->setContentSize({320, 200});
        rows = engine::create<Rows>();
        view->setContainer(rows);
        stage.add(view);
        rows->wanted = 10;
        rows->reloadContainer();
        stage.frames();
    }

    Ref<CCBScenePartsListScrollView> view;
    Ref<Rows> rows;
    Fingers fingers{stage};
};

// Remembers the tag of the last pressed row. It starts at 0, which is neither the -1 of an
// untagged row nor the 5 used below.
struct Receiver : CCBScenePartsListButtonDelegate {
    void pressedListButton(CCBScenePartsListButton* button) override { pressed = button->getUserTag(); }
    int pressed = 0;
};

}

// A touch becomes a drag from 2 points up or down: 1.9 is still a tap, 2 is not, and 50 sideways
// count for nothing.
TEST_F(Lists, TellTapsFromDrags)
{
    const struct {
        Point way;
        bool drags;
    } touches[] = {{{0, 1.9f}, false}, {{50, 0}, false}, {{0, 2}, true}, {{0, -2}, true}, {{0, 0}, false}};
    for (const auto& [way, drags] : touches) {
        const Point before = view->offset();
        fingers.down({100, 100});
        fingers.move(Point{100, 100} + way);
        stage.frames();
        EXPECT_EQ(drags, view->getMoveFlag()) << way.x << " " << way.y;
        EXPECT_EQ(drags, before != view->offset()) << way.x << " " << way.y;
        fingers.up();
        // Lets the list come to rest, or the next touch would catch it moving and count as a drag
        // without any movement.
        stage.seconds(1);
    }
}

TEST_F(Lists, ATouchThatStopsAGlidingListPressesNothing)
{
    // 120 points in a tenth of a second are fast enough to leave the list gliding after the finger
    // is up.
    fingers.drag({100, 40}, {100, 160}, 0.1);
    ASSERT_TRUE(view->isGliding());
    fingers.down({100, 100});
    stage.frames();
    // The move flag is set though the finger never moved, which keeps this touch from pressing a
    // row. The tap after it finds the list at rest and leaves the flag down.
    EXPECT_TRUE(view->getMoveFlag());
    EXPECT_FALSE(view->isGliding());
    fingers.up();
    fingers.tap({100, 100});
    EXPECT_FALSE(view->getMoveFlag());
}

TEST_F(Lists, ALockedListStandsStillAndHearsTheNextTouch)
{
    fingers.down({100, 100});
    fingers.move({100, 130});
    stage.frames();
    // The lock comes in the middle of a drag that has already moved the list, so it has to stop a
    // touch under way and not just refuse new ones.
    view->setTouchLockFlag(true);
    const Point locked = view->offset();
    fingers.move({100, 180});
    stage.frames();
    EXPECT_EQ(locked, view->offset());
    fingers.up();
    stage.seconds(1);
    view->setTouchLockFlag(false);
    fingers.drag({100, 100}, {100, 130}, 0.5);
    EXPECT_NE(locked, view->offset());
}

TEST_F(Lists, AreBuiltInOrderAndComeInOneByOne)
{
    rows->wanted = 3;
    // The fixture has built the list once already and left its steps in the log.
    rows->steps.clear();
    rows->reloadContainer();
    EXPECT_EQ("data size offset cells", rows->steps);
    // The view's 200 less the content's 300 gives -100.
    EXPECT_EQ(-100, view->offset().y) << "the first row at the top";

    rows->callMenuSceneIn(2);
    EXPECT_TRUE(rows->came.empty());
    rows->callMenuSceneIn(CCBScenePartslListContainer::AT_ONCE);
    EXPECT_THAT(rows->came, ElementsAre(0, 1, 2));
    rows->came.clear();
    // The first row comes with the next frames and each further one within 0.04 seconds of the one
    // before.
    rows->callMenuSceneIn(CCBScenePartslListContainer::STAGGERED);
    stage.frames();
    EXPECT_THAT(rows->came, ElementsAre(0));
    stage.seconds(0.04);
    EXPECT_THAT(rows->came, ElementsAre(0, 1));
    stage.seconds(0.04);
    EXPECT_THAT(rows->came, ElementsAre(0, 1, 2));

    // A container that was never reloaded has no rows, and both calls must cope with that.
    const Ref<Rows> unbuilt = engine::create<Rows>();
    unbuilt->callMenuSceneIn(CCBScenePartslListContainer::AT_ONCE);
    unbuilt->callMenuSceneIdle();
    EXPECT_TRUE(unbuilt->came.empty());
}

TEST_F(Lists, SortPlayersByTheChosenKeyThenByTheSameRules)
{
    // The same numbers serve as the chosen sort target and as the index into keys.
    enum { FAVOURITE = 0, REGISTRATION = 2, ATTRIBUTE = 3, HP = 4, LEVEL = 11, FRIEND = 12 };
    // The row with the first value goes before the row with the second. Registration rises, 100
    // before 200, while HP falls, 900 before 100. Where key differs from target, both rows have 0
    // HP, so the tie passes on to the later rule.
    const struct {
        int target, key;
        int64_t first, second;
    } rules[] = {
        {FAVOURITE, FAVOURITE, 1, 0},
        {REGISTRATION, REGISTRATION, 100, 200},
        {HP, HP, 900, 100},
        {HP, FRIEND, 1, 0},
        {HP, ATTRIBUTE, 1, 5},
        {HP, LEVEL, 20, 10},
    };
    for (const auto& [target, key, first, second] : rules) {
        // With all keys equal the higher tag goes first, so a with its tag 1 can win only through
        // the key under trial.
        SortOrderValueButtonList a{1, {}}, b{2, {}};
        a.keys[key] = first;
        b.keys[key] = second;
        CCBScenePartslListContainer::g_SortTargetButtonList = target;
        EXPECT_TRUE(CCBScenePartslListContainer::compare(a, b)) << target << " " << key;
        EXPECT_FALSE(CCBScenePartslListContainer::compare(b, a)) << target << " " << key;
    }
    EXPECT_TRUE(CCBScenePartslListContainer::compare({2, {}}, {1, {}}));

    Dictionary* const row = Dictionary::create();
    row->set("favorite", 1);
    row->set("register_time", CCTime_t::create(1'700'000'000));
    const SortOrderValueButtonList order =
        CCBScenePartslListContainer::calcSortOrder(*row, *engine::create<CharacterParameter>(), 7);
    EXPECT_EQ(7, order.tag);
    EXPECT_EQ(1, order.keys[FAVOURITE]);
    EXPECT_EQ(1'700'000'000, order.keys[REGISTRATION]);
    EXPECT_EQ(0, order.keys[FRIEND]);
}

TEST_F(Lists, RowsReportToWhoeverListens)
{
    // Makes pressedButton callable from here, so that a press needs neither a layout nor a finger.
    struct Row : CCBScenePartsButtonBig {
        using CCBScenePartsButtonBig::pressedButton;
    };
    const Ref<Row> row = engine::create<Row>();
    EXPECT_EQ(-1, row->getUserTag());
    // A press with no delegate set must simply do nothing.
    row->pressedButton(nullptr, 0);
    row->setString("without a layout");
    row->setCapaticyCount(3, true);
    Receiver receiver;
    row->setDelegate(&receiver);
    row->setUserTag(5);
    row->pressedButton(nullptr, 0);
    EXPECT_EQ(5, receiver.pressed);
}

TEST_F(Lists, ASpriteCanKeepTouchesFromWhatLiesBelow)
{
    struct Below : Layer {
        // Counts the touch and claims it, as the raised count is never zero here.
        bool touchBegan(Touch*) override { return ++touches; }
        int touches = 0;
    };
    const Ref<CCBScenePartsTouchThroughSprite> cover = CCBScenePartsTouchThroughSprite::create();
    cover->setContentSize({40, 40});
    cover->setPosition(250, 300);
    stage.add(cover);
    const Ref<Below> below = engine::create<Below>();
    below->setOneTouchMode(true);
    below->setTouchEnabled(true);
    // The layer is added after the cover, and still the cover gets the first tap for itself.
    stage.add(below);
    fingers.tap({250, 300});
    EXPECT_EQ(0, below->touches);
    fingers.tap({250, 340});
    EXPECT_EQ(1, below->touches);
}
