#include "tests/battle/Player.h"

#include <gmock/gmock.h>

TEST(Dungeon, IsOverAfterEnoughDrags)
{
    Battle battle{BattleWorld()};
    Player player(1);
    ASSERT_TRUE(battle.toPlayer());
    for (int turn = 0; !battle.isOver() && turn < 50; ++turn) {
        battle.drag(player.way(battle.board().colours()));
        ASSERT_TRUE(battle.toPlayer()) << "turn " << turn << " hangs in step " << battle.steps.getStep();
    }
    EXPECT_EQ(PuzzleSteps::WON, battle.steps.getStep());
}
