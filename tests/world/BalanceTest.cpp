/*
 * Plays whole battles without a screen to check that the shipped areas are as hard as they should
 * be. A DropFinder picks each drag from the colours on the board, and the result is read from the
 * step at which the battle stops. Battles and players are seeded, so a party meets the same
 * conditions in every run.
 */
#include "common/Json.h"
#include "desktop/game/DropFinder.h"
#include "tests/battle/Battle.h"
#include "tests/phone/Shipped.h"

#include <gmock/gmock.h>
#include <set>

// At how many ways a player looks before he drags.
enum Care { HASTY = 20, CAREFUL = 400 };

// Three battles with seeds 1 to 3, of which at least two must be won, since 3 / 2 is 1. A battle
// still undecided after 150 turns counts as not won.
static bool winsMostly(const Party& party, Care care = HASTY)
{
    static constexpr int BATTLES = 3, TURNS = 150;
    int won = 0;
    for (int seed = 1; seed <= BATTLES; ++seed) {
        Battle battle(party, seed);
        DropFinder player(static_cast<unsigned>(seed), care);
        for (int turn = 0; turn < TURNS && battle.toPlayer() && !battle.isOver(); ++turn)
            battle.drag(player.way(battle.board().colours()));
        won += battle.steps.getStep() == PuzzleSteps::WON;
    }
    return won > BATTLES / 2;
}

TEST(Balance, NewPlayersWinTheFirstAreasAndLaterOnesNeedGrowth)
{
    static constexpr int EASY = 7, HARD = 13; // levels of areas
    loadShippedWorld();

    Party fresh{{{"CH21200000", 5}, {"CH11200001", 5}, {"CH31300009", 5}, {"CH51400005", 5}}, {"CH41200009", 10}};
    Party grown{{{"CH23200003", 40}, {"CH13200003", 40}, {"CH33200003", 40}, {"CH53200003", 40}}, {"CH43200003", 45}};
    std::set<bool> tried;
    for (const auto& [id, row] : QNMasterDataManager::sharedMasterDataManager()->getAreaDatas()) {
        // Areas between the two levels, 8 to 12, may go either way for new players and are left
        // out.
        const int level = json::integer(json::object(row), "area_difficulty");
        if (level > EASY && level < HARD)
            continue;
        fresh.areaId = grown.areaId = id;
        fresh.questId = grown.questId = json::text(json::object(row), "quest_id");
        // One check for both sides: up to level 7 the fresh party must win, and from 13 on it must
        // not.
        EXPECT_EQ(level <= EASY, winsMostly(fresh)) << id;
        EXPECT_TRUE(winsMostly(grown)) << id;
        tried.insert(level <= EASY);
    }
    // Both an easy and a hard area must have come up, or the loop would have proved only half.
    EXPECT_EQ(2, tried.size());
}

// Each card that the tutorial's draw can bring, and a guest as players of that rank meet them.
TEST(Balance, TheLastBossFallsOnlyToATeamThatHasGrown)
{
    loadShippedWorld();
    for (const char* drawn : {"CH13500019", "CH23200003", "CH33200017", "CH33200003", "CH43200003", "CH53200003"}) {
        Party party{{{"CH21200000", 1}, {"CH31000101", 1}, {"CH14000017", 1}, {drawn, 1}}, {"CH42500040", 20},
            "QS1050001", "AR10500300"};
        EXPECT_FALSE(winsMostly(party, CAREFUL)) << "as the tutorial leaves it, with " << drawn;
        // Only the cards change; guest, quest and area stay as they were.
        party.cards = {{drawn, 30}, {"CH14000017", 30}, {"CH32200016", 30}, {"CH12100020", 30}};
        EXPECT_TRUE(winsMostly(party, CAREFUL)) << "after two more draws and a large dumpling each, with " << drawn;
    }
}

TEST(Balance, DragsThatMatchNothingLoseTheEasiestArea)
{
    loadShippedWorld();
    Battle battle(Party{{{"CH21200000", 1}, {"CH31000101", 1}, {"CH14000017", 1}, {"CH23200003", 1}},
        {"CH41200009", 10}, "QS1010001", "AR10100100"});
    // The drag goes one field aside and back, which leaves the board as it was. The enemies have
    // to win within 300 turns, while the party is still in its first battle.
    for (int turn = 0; turn < 300 && battle.toPlayer() && !battle.isOver(); ++turn)
        battle.drag({{0, 0}, {1, 0}, {0, 0}});
    EXPECT_EQ(PuzzleSteps::LOST, battle.steps.getStep());
    EXPECT_EQ(0, battle.manager->getBattleCnt());
}
