/*
 * Tests the puzzle board on a plain PuzzleView: finding groups, dealing and refilling, dragging,
 * and colour changes. The group tests read a board from text, run UnitAlign over it and write the
 * marks back in the same layout, so that both can be compared by eye. The fixture's tests lead a
 * UnitManager and call myUpdate themselves, since swaps and falls take frames. The touch flags are
 * static in Unit and outlive a board.
 */
#include "common/QNCommon.h"
#include "puzzle/board/UnitAlign.h"
#include "puzzle/board/UnitManager.h"
#include "puzzle/view/PuzzleView.h"

#include <gmock/gmock.h>
#include <sstream>

using testing::ElementsAre;

static constexpr UnitManager::ColourFlags ALL{true, true, true, true, true, true};
static constexpr float FRAME = 1.0f / 60;

// Five rows from the top, a digit for each drop, "." for none.
static UnitColours board(const std::string& rows)
{
    std::istringstream in(rows);
    std::string row;
    UnitColours colours;
    // The first word becomes y = 4 and the fifth y = 0. A sixth would give y = -1, so a picture
    // needs exactly five words of six characters.
    for (int y = UnitTile::ROWS - 1; in >> row; --y) {
        for (int x = 0; x < UnitTile::COLUMNS; ++x)
            colours[unitIndex({x, y})] = row[x] == '.' ? UNIT_NONE : row[x] - '0';
    }
    return colours;
}

static std::string matched(const std::string& rows)
{
    const UnitColours colours = board(rows);
    UnitAlign align(colours);
    if (!align.findFirst())
        return "";
    std::string text;
    for (int y = UnitTile::ROWS - 1; y >= 0; --y) {
        for (int x = 0; x < UnitTile::COLUMNS; ++x)
            text += align.isMatched(unitIndex({x, y})) ? '#' : '.';
        text += y ? " " : "";
    }
    return text;
}

class Board : public testing::Test {
protected:
    Board() : board(view) { board.setUnits(ALL, 1); }

    // Has no frame limit: a drop that never becomes idle would hang the test.
    void settle()
    {
        while (!board.isAllUnitState(Unit::IDLE))
            board.myUpdate(FRAME);
    }
    // As a finger goes that rests long enough on each tile.
    void drag(const std::vector<UnitTile>& way)
    {
        // An earlier drag that moved its drop has cleared this flag.
        Unit::setTouchAbleFlag(true);
        board.getTileUnit(way[0].x, way[0].y)->touchBegin(Unit::centreOf(way[0]));
        for (size_t i = 1; i < way.size(); ++i) {
            Unit::touchMove(Unit::centreOf(way[i]));
            // A swap takes seven frames, so the drop has arrived before the finger moves on.
            for (int frame = 0; frame < 7; ++frame)
                board.myUpdate(FRAME);
        }
        Unit::touchEnd(Unit::centreOf(way.back()));
        settle();
    }

    PuzzleView view;
    UnitManager board;
};

TEST(Groups, AreLinesOfThreeThatHangTogether)
{
    const struct {
        const char *why, *board, *group;
    } cases[] = {
        {"nothing", "010101 101010 010101 101010 010101", ""},
        {"a square is no line", "010101 101010 220101 221010 010101", ""},
        {"four in a row", "010101 101010 010101 222210 010101", "...... ...... ...... ####.. ......"},
        {"a cross", "012101 102010 222101 101010 010101", "..#... ..#... ###... ...... ......"},
        {"lines that cross lines", "010222 101211 010210 222210 010101", "...### ...#.. ...#.. ####.. ......"},
        {"lines of two colours: the lower one first", "333010 101010 010101 101010 012220",
            "...... ...... ...... ...... ..###."},
        {"holes end a line", "010101 101010 22.201 101010 010101", ""},
    };
    for (const auto& c : cases)
        EXPECT_EQ(c.group, matched(c.board)) << c.why;
}

TEST(Groups, PairsJoinLinesAndStay)
{
    // The pair at x = 2 and 3 in the second row from below touches the lower line at x = 2 and the
    // upper one at x = 3. It makes them one group but is not marked, as two drops are no line.
    EXPECT_EQ("...... ...... ...### ...... ###...", matched("010101 101010 010222 102201 222010"));
}

TEST_F(Board, IsDealtFromItsSeedWithoutGroups)
{
    const UnitColours first = board.colours();
    for (int64_t seed = 0; seed < 200; ++seed) {
        UnitManager other(view);
        other.setUnits(ALL, seed);
        const UnitColours colours = other.colours();
        EXPECT_FALSE(UnitAlign(colours).findFirst()) << seed;
        // The fixture was dealt with seed 1, so only that seed may repeat its board.
        EXPECT_EQ(colours == first, seed == 1) << seed;
    }
}

TEST_F(Board, SettlesWithFewColours)
{
    // Two colours make chance groups likely. The refill must still end and leave nothing for
    // deleteAlignUnit to find.
    for (const int region : {0, 1, 2 | 8}) {
        UnitManager few(view);
        few.setUnits({true, true}, 7);
        few.setUseUnitFromRegion(region);
        few.screenOut();
        EXPECT_TRUE(few.fallUnit(true, 1));
        few.setNotAlign(true);
        EXPECT_FALSE(few.deleteAlignUnit()) << region;
    }
}

TEST_F(Board, TheDraggedDropChangesPlacesWithAllItPasses)
{
    // A jump works along a row or an exact diagonal: {2, 2} to {4, 4} is two across and two up.
    // {4, 3} is two across but one up, so the drop stays. Each case starts from the board that the
    // last one left.
    const struct {
        std::vector<UnitTile> way;
        UnitTile end;
    } cases[] = {
        {{{0, 0}, {1, 0}, {2, 0}, {2, 1}}, {2, 1}},
        {{{2, 2}, {4, 4}}, {4, 4}}, // a diagonal jump
        {{{0, 3}, {5, 3}}, {5, 3}}, // along a row
        {{{2, 2}, {4, 3}}, {2, 2}}, // neither
        {{{1, 1}, {2, 1}, {1, 1}}, {1, 1}},
    };
    for (const auto& c : cases) {
        const Unit* dragged = board.getTileUnit(c.way[0].x, c.way[0].y);
        UnitColours colours = board.colours();
        drag(c.way);
        EXPECT_EQ(c.end, dragged->getTile()) << c.way[0].x << "," << c.way[0].y;
        UnitColours after = board.colours();
        std::sort(colours.begin(), colours.end());
        std::sort(after.begin(), after.end());
        EXPECT_EQ(colours, after);
        for (int i = 0; i < 30; ++i)
            EXPECT_TRUE(board.getTileUnit(i % 6, i / 6)) << "a hole at " << i;
    }
}

TEST_F(Board, LocksAfterADragThatMoved)
{
    drag({{0, 0}});
    EXPECT_TRUE(Unit::getTouchAbleFlag());
    EXPECT_FALSE(Unit::getTouchOneActionEnd());
    drag({{0, 0}, {0, 1}});
    EXPECT_FALSE(Unit::getTouchAbleFlag());
    EXPECT_TRUE(Unit::getTouchOneActionEnd());
    EXPECT_EQ((UnitTile{0, 1}), Unit::getTouchEndTilePos());
}

TEST_F(Board, ASwapTakesSevenFrames)
{
    Unit::setTouchAbleFlag(true);
    board.getTileUnit(0, 0)->touchBegin(Unit::centreOf({0, 0}));
    Unit::touchMove(Unit::centreOf({1, 0}));
    for (int frame = 0; frame < 6; ++frame)
        board.myUpdate(FRAME);
    // Only two drops swap here, yet this holds: it asks for some drop in the state, while
    // isAllUnitState in settle asks for all of them.
    EXPECT_TRUE(board.isStateForAllUnit(Unit::SWAPPING));
    board.myUpdate(FRAME);
    EXPECT_FALSE(board.isStateForAllUnit(Unit::SWAPPING));
}

TEST_F(Board, FreeDragsMayFollowEachOtherAtOnce)
{
    Unit::setTouchAbleFlag(true);
    Unit::setTouchFree(true);
    Unit& drop = *board.getTileUnit(0, 0);
    drop.touchBegin(Unit::centreOf({0, 0}));
    Unit::touchMove(Unit::centreOf({1, 0}));
    Unit::touchEnd(Unit::centreOf({1, 0}));
    EXPECT_TRUE(drop.isSwapping());
    // No frame has passed, so the first swap still runs. A free drag may take the drop up again at
    // its new place.
    drop.touchBegin(Unit::centreOf({1, 0}));
    EXPECT_EQ(&drop, Unit::getTouchStartUnit());
    Unit::touchEnd(Unit::centreOf({1, 0}));
    Unit::setTouchFree(false);
    settle();
    EXPECT_EQ((UnitTile{1, 0}), drop.getTile());
    EXPECT_TRUE(board.getTileUnit(0, 0));
}

// The last battle may have ended during a time stop.
TEST_F(Board, ANewOneHasTimedDrags)
{
    // Left set here: making or dealing the next board must clear it, so that the drag below locks
    // touching again.
    Unit::setTouchFree(true);
    UnitManager next(view);
    next.setUnits(ALL, 1);
    Unit::setTouchAbleFlag(true);
    next.getTileUnit(0, 0)->touchBegin(Unit::centreOf({0, 0}));
    Unit::touchMove(Unit::centreOf({1, 0}));
    Unit::touchEnd(Unit::centreOf({1, 0}));
    EXPECT_FALSE(Unit::getTouchAbleFlag()) << "the drag was free";
}

TEST_F(Board, DeletesOneGroupAfterTheOtherAndRefills)
{
    // The name board is the member here, hence the colons. A 3 at {2, 2} then completes a second
    // line besides the 2s in the bottom row.
    board.restore(::board("010101 101010 332101 141410 012220"));
    board.changeUnitFromPositonColor(2, 2, 3);
    settle();

    board.initAlignNumber();
    const auto first = board.deleteAlignUnit();
    ASSERT_TRUE(first);
    EXPECT_EQ(2, first->colour);
    EXPECT_EQ(3, first->count);
    EXPECT_EQ(Unit::centreOf({3, 0}), first->centre);
    settle();
    const auto second = board.deleteAlignUnit();
    ASSERT_TRUE(second);
    EXPECT_EQ(3, second->colour);
    settle();
    EXPECT_FALSE(board.deleteAlignUnit());
    EXPECT_EQ(3, board.getHorizontalAlignMaxNumber());
    EXPECT_EQ(1, board.getVerticalAlignMaxNumber());

    // Queued colours come first, the lowest hole first.
    board.addFallUnitTable(2, 1);
    board.addFallUnitTable(2, 4);
    EXPECT_TRUE(board.fallUnit(false, 0.3f));
    settle();
    EXPECT_FALSE(board.fallUnit(false, 0.3f));
    // Column 2 lost a drop to each group, at y = 0 and y = 2. The three left fall to y = 0 to 2,
    // and the queued 1 and 4 fill y = 3 and 4.
    EXPECT_EQ(1, board.getTileUnit(2, 3)->getColor());
    EXPECT_EQ(4, board.getTileUnit(2, 4)->getColor());
    for (const int colour : board.colours())
        EXPECT_NE(UNIT_NONE, colour);
}

TEST_F(Board, ASkillTurnsItIntoAFewColours)
{
    // The cases build on each other: {3} works once, then the board is all 3 and a second time
    // would change nothing. Colours may be named twice.
    const struct {
        std::vector<int> colours;
        bool able;
    } cases[] = {{{}, false}, {{0, 5}, true}, {{3}, true}, {{3}, false}, {{0, 1, 2, 3, 4, 5, 0, 1, 2, 3, 4, 5}, true}};
    for (const auto& c : cases) {
        ASSERT_EQ(c.able, board.isAbleChangeUnitFromUnitPatternArray(c.colours));
        if (!c.able)
            continue;
        board.changeUnitFromUnitPatternArray(c.colours);
        settle();
        for (const int colour : board.colours())
            EXPECT_THAT(c.colours, testing::Contains(colour));
    }
}
