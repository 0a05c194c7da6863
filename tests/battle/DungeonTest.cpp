/*
 * Plays a whole quest with DropFinder choosing the drags, until the battle is over or 50 turns
 * have passed, and expects a win.
 */
#include "desktop/game/DropFinder.h"
#include "tests/battle/Battle.h"

#include <gmock/gmock.h>

TEST(Dungeon, IsOverAfterEnoughDrags)
{
    Battle battle{BattleWorld()};
    DropFinder player(1);
    ASSERT_TRUE(battle.toPlayer());
    for (int turn = 0; !battle.isOver() && turn < 50; ++turn) {
        battle.drag(player.way(battle.board().colours()));
        ASSERT_TRUE(battle.toPlayer()) << "turn " << turn << " hangs in step " << battle.steps.getStep();
    }
    EXPECT_EQ(PuzzleSteps::WON, battle.steps.getStep());
}
