#include "tests/battle/Battle.h"

#include <gmock/gmock.h>

TEST(Dungeon, IsOverAfterEnoughDrags)
{
    Battle battle{BattleWorld()};
    ASSERT_TRUE(battle.toPlayer());
    for (int turn = 0; !battle.isOver() && turn < 50; ++turn) {
        battle.drag({{turn % 6, 0}, {turn % 6, 1}, {turn % 6, 2}, {turn % 6, 3}});
        ASSERT_TRUE(battle.toPlayer()) << "turn " << turn << " hangs in step " << battle.steps.getStep();
    }
    EXPECT_TRUE(battle.isOver());
}
