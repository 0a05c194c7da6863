/*
 * Shows a board of drops with their real layouts on a stage, without a battle around it, and
 * checks what fingers, marks and refills do to it. Nothing advances by itself: frames() moves the
 * stage, the board and the drops' bodies on, and settles() repeats that until the drops are at
 * rest. Without a screen the fixture stays empty and its tests are skipped.
 */
#include "ccb/CCBCustomClassLoaderLibrary.h"
#include "puzzle/board/UnitManager.h"
#include "puzzle/view/PuzzleView.h"
#include "puzzle/view/figure/CCBUnitFigure.h"
#include "tests/support/Errors.h"
#include "tests/support/Fingers.h"
#include "tests/support/Screen.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

// Drops with their layouts, on a stage of their own.
class BoardView : public PuzzleView {
public:
    explicit BoardView(Node* layer) : bodies(layer) {}

    Ref<UnitFigure> unitFigure(Unit& unit) override { return made<CCBUnitFigure>(unit, bodies); }

    UnitBodies bodies;
};

class BoardOnScreen : public testing::Test {
protected:
    // Returns early without a screen and leaves the board empty, which SetUp() takes as the sign
    // to skip. The class loaders are registered before the board makes its first figures.
    BoardOnScreen()
    {
        if (!screen)
            return;
        CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()->registerCustomClassLoader();
        layer = Node::create();
        screen.stage().add(layer);
        view.emplace(layer);
        board.emplace(*view);
        board->setUnits({true, true, true, true, true, true}, 1);
    }

    void SetUp() override
    {
        if (!board)
            GTEST_SKIP() << "needs a GL context and the packed content";
    }

    void frames(int count)
    {
        for (int i = 0; i < count; ++i) {
            screen.stage().frames();
            board->myUpdate(1.0f / 60);
            view->bodies.update(1.0f / 60);
        }
    }
    // Gives up after 600 frames, ten seconds of game time, so a board that never rests fails the
    // test instead of hanging it.
    bool settles()
    {
        for (int i = 0; i < 600 && !board->isAllUnitState(Unit::IDLE); ++i)
            frames(1);
        return board->isAllUnitState(Unit::IDLE);
    }

    Screen screen;
    Ref<Node> layer;
    std::optional<BoardView> view;
    // Declared after the view it is built on, and so destroyed before it.
    std::optional<UnitManager> board;
};

}

TEST_F(BoardOnScreen, AFingerTakesADropAcrossTheBoard)
{
    Fingers fingers(screen.stage());
    // No battle runs here that would allow touches.
    Unit::setTouchAbleFlag(true);
    const Unit* dragged = board->getTileUnit(1, 1);
    fingers.down(Unit::centreOf({1, 1}));
    frames(2);
    EXPECT_EQ(dragged, Unit::getTouchStartUnit());
    // Goes one neighbouring tile at a time, with 10 frames on each for the swap.
    for (const UnitTile tile : {UnitTile{2, 1}, UnitTile{3, 1}, UnitTile{3, 2}}) {
        fingers.move(Unit::centreOf(tile));
        frames(10);
    }
    screen.shot("board_drag.png");
    fingers.up();
    frames(2);
    EXPECT_EQ((UnitTile{3, 2}), dragged->getTile());
    EXPECT_TRUE(settles());
    EXPECT_THAT(takeErrors(), testing::ElementsAre());
}

// A hidden node counts 0 together with all below it: a visible parent with a hidden child gives 1,
// whatever that child contains.
static int64_t countShown(const Node* node)
{
    int64_t count = node->isVisible();
    for (const Node* const child : node->children())
        count += node->isVisible() ? countShown(child) : 0;
    return count;
}

TEST_F(BoardOnScreen, OnlyStrengthenedDropsCarryAMark)
{
    ASSERT_TRUE(settles());
    const int64_t plain = countShown(layer), strong = std::ranges::count(board->colours(), UNIT_GO);
    // Without a drop of this colour the comparison below would hold even if no mark appeared.
    ASSERT_GT(strong, 0);
    // Takes a set of bits, one for each colour. Every marked drop shows one node more, and 0 takes
    // the marks away again.
    board->changeSkillRegionDamageUpUnit(1 << UNIT_GO);
    frames(2);
    EXPECT_EQ(plain + strong, countShown(layer));
    board->changeSkillRegionDamageUpUnit(0);
    frames(2);
    EXPECT_EQ(plain, countShown(layer));
}

TEST_F(BoardOnScreen, GroupsFlashAndTheBoardFillsUp)
{
    board->changeUnitFromUnitPatternArray({0, 1});
    ASSERT_TRUE(settles());
    // Deletes until a pass finds no group, letting the drops come to rest after each.
    while (board->deleteAlignUnit())
        ASSERT_TRUE(settles());
    EXPECT_TRUE(board->fallUnit(false, 0.3f));
    EXPECT_TRUE(settles());
    board->screenOut();
    EXPECT_TRUE(board->fallUnit(true, 1));
    EXPECT_TRUE(settles());
    frames(60);
    // One figure for each of the 30 drops. A figure left over from a vanished drop would raise the
    // count, and the ban below must not change it either.
    EXPECT_EQ(30, layer->childCount());
    board->banRecover(true);
    frames(120);
    screen.shot("board_banned.png");
    EXPECT_EQ(30, layer->childCount());
    EXPECT_THAT(takeErrors(), testing::ElementsAre());
}
