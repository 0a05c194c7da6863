/*
 * Plays the two guided battles like a player who does what the navigator says. Pupil is the view
 * and keeps the messages and the current arrow; begin() sets up a battle with it, way() turns the
 * arrow into a drag, and the tests alternate toPlayer() and drag(). The packed content is needed,
 * and without it the tests are skipped. Turn limits keep the two full battles from looping
 * forever.
 */
#include "desktop/game/DropFinder.h"
#include "puzzle/tutorial/PuzzleTutorial.h"
#include "tests/battle/Battle.h"
#include "tests/phone/Shipped.h"
#include "tests/support/Content.h"

#include <gmock/gmock.h>
#include <optional>

namespace {

// Reads what the navigator says at once and notes where the arrow points.
class Pupil : public PuzzleView {
public:
    struct Arrow {
        int number;
        UnitTile from;
    };

    void showTutorialMessage(const std::string& text, int) override { messages.push_back(text); }
    void showMoveArrow(int number, UnitTile from) override { arrow = {number, from}; }
    void removeArrows() override { arrow.reset(); }

    std::vector<std::string> messages;
    std::optional<Arrow> arrow;
};

class Tutorial : public testing::Test {
protected:
    void SetUp() override
    {
        if (!isContentPacked())
            GTEST_SKIP() << "needs the packed content";
        loadShippedWorld();
    }

    void begin(int tutorialNo, int region, const char* leader = "CH21200000")
    {
        auto view = std::make_unique<Pupil>();
        // Taken before the move, which gives the view away. The pointer holds only as long as this
        // battle; the next begin() replaces both.
        pupil = view.get();
        const Party starters{{{leader, 1}, {"CH36000003", 14}, {"CH14000017", 1}}, {},
            engine::format("QS100000%d", tutorialNo), engine::format("AR100000%d1", tutorialNo), region};
        battle.emplace(starters, 1, std::move(view), tutorialNo);
    }

    // Along the arrow: to the right end of the row, one down, or to the bottom
    static std::vector<UnitTile> way(const Pupil::Arrow& arrow)
    {
        // Rows count from the bottom, so down is -1: from {0, 4} arrow 0 runs to {5, 4}, arrow 1
        // to {0, 3} and the others to {0, 0}.
        const int steps = arrow.number == 0 ? 5 : arrow.number == 1 ? 1 : 4;
        std::vector<UnitTile> way{arrow.from};
        for (int i = 0; i < steps; ++i)
            way.push_back(way.back() + (arrow.number == 0 ? UnitTile{1, 0} : UnitTile{0, -1}));
        return way;
    }

    std::optional<Battle> battle;
    Pupil* pupil = nullptr;
};

}

TEST_F(Tutorial, LeadsThroughTheFirstBattle)
{
    for (const int region : {1, 2, 3}) {
        begin(1, region);
        std::vector<int> combos;
        for (int turn = 0; turn < 20 && !battle->isOver(); ++turn) {
            ASSERT_TRUE(battle->toPlayer()) << "step " << battle->steps.getStep();
            if (battle->isOver())
                break;
            // At this step a target is chosen first, and the arrow is awaited after it.
            if (battle->manager->tutorial().getTutorialStep() == 25) {
                battle->manager->setTargetIndex(2);
                battle->runUntil([&] { return pupil->arrow.has_value(); });
            }
            EXPECT_TRUE(battle->manager->getBattleCnt() != 1 || battle->enemy(0).drops().item)
                << "the navigator speaks of it";
            if (!pupil->arrow)
                break;
            battle->drag(way(*pupil->arrow));
            // Waits for the attack to begin, so that the count is read after the combos have been
            // made.
            battle->runUntil([&] { return battle->steps.getStep() >= PuzzleSteps::BEGIN_ATTACK; });
            combos.push_back(battle->manager->getComboCnt());
        }
        // The first three turns must give exact counts, the later ones at least so many. The list
        // also fixes the battle at six turns.
        EXPECT_THAT(combos, testing::ElementsAre(6, 1, 1, testing::Ge(4), testing::Ge(3), testing::Ge(1)));
        EXPECT_EQ(17u, pupil->messages.size());
        EXPECT_EQ(PuzzleSteps::WON, battle->steps.getStep());
    }
}

TEST_F(Tutorial, LeadsThroughTheSecondBattle)
{
    begin(2, 1);
    DropFinder player(1);
    int skills = 0;
    for (int turn = 0; turn < 40 && !battle->isOver(); ++turn) {
        ASSERT_TRUE(battle->toPlayer()) << "step " << battle->steps.getStep();
        if (battle->manager->tutorial().getTutorialStep() == 2) {
            // Only a touch
            battle->drag({{0, 4}});
            battle->runUntil([&] { return pupil->arrow.has_value(); });
        }
        const UnitColours before = battle->board().colours();
        if (!battle->member(0).getUseAbleSkill()) {
            battle->drag(pupil->arrow ? way(*pupil->arrow) : player.way(before));
            continue;
        }
        // Touches are allowed first, so that the unchanged board below shows the tutorial refusing
        // the drag and not a general block.
        battle->manager->ableTouch(); // as the menu does when it closes
        battle->drag(player.way(before));
        EXPECT_EQ(before, battle->board().colours()) << "no drag until the skill is used";
        battle->manager->skillEffect().useSkill(0);
        ++skills;
    }
    EXPECT_EQ(1, skills);
    EXPECT_TRUE(battle->isOver());
    EXPECT_EQ(6u, pupil->messages.size());
}

TEST_F(Tutorial, ASkillThatDealsAGuidedBoardLeavesNoOtherWayInTheSecondBattle)
{
    begin(2, 1, "CH14000017");
    DropFinder player(1);
    battle->toPlayer();
    battle->drag({{0, 4}});
    battle->runUntil([&] { return pupil->arrow.has_value(); });
    while (battle->toPlayer() && !battle->isOver() && pupil->messages.size() < 4)
        battle->drag(pupil->arrow ? way(*pupil->arrow) : player.way(battle->board().colours()));
    battle->runUntil([&] { return battle->member(0).getUseAbleSkill(); });
    battle->manager->skillEffect().useSkill(0);
    ASSERT_TRUE(battle->runUntil([&] { return pupil->arrow && battle->isPlayersTurn() && Unit::getTouchAbleFlag(); }));

    // Only the arrow's way counts on this board: after the short drag it is as dealt by the time
    // the player may act again, while the right one brings the fifth message.
    const UnitColours dealt = battle->board().colours();
    battle->drag({{0, 4}, {1, 4}});
    ASSERT_TRUE(battle->toPlayer());
    EXPECT_EQ(dealt, battle->board().colours());
    battle->drag(way(pupil->arrow.value()));
    EXPECT_TRUE(battle->runUntil([&] { return pupil->messages.size() == 5; }));
}

TEST_F(Tutorial, AWrongDragIsTakenBack)
{
    begin(1, 1);
    ASSERT_TRUE(battle->toPlayer());
    const UnitColours before = battle->board().colours();
    const size_t messages = pupil->messages.size();
    // The drops do move under the finger and are back when the player may act again; the arrow
    // stays and no message is repeated.
    battle->drag({{0, 4}, {1, 4}, {2, 4}});
    EXPECT_NE(before, battle->board().colours());
    ASSERT_TRUE(battle->toPlayer());
    EXPECT_EQ(before, battle->board().colours());
    EXPECT_EQ(messages, pupil->messages.size());
    EXPECT_TRUE(pupil->arrow);
    // Checked without toPlayer() in between: a drop other than the arrow's must not leave the
    // board changed even for a moment after the drag.
    battle->drag({{1, 4}, {2, 4}}); // another drop
    EXPECT_EQ(before, battle->board().colours());
}
