/*
 * Drives the team's HP bar through a real battle and checks how much recovery drops bring, what a
 * ban on recovery does and when the timer ends a drag. Healing takes a fixed order: groups are
 * stored, combos counted up, then the sum is paid out, with a frame after each step.
 */
#include "tests/battle/Battle.h"

#include <gmock/gmock.h>

class HpBar : public testing::Test {
protected:
    // A maximum of 100000 HP is far above what the cases heal, so no result is cut off.
    HpBar()
    {
        battle.toPlayer();
        battle.team().setHpMax(100000);
    }
    // The option is shared by the whole process, so it is set back for later tests.
    ~HpBar() override { countCombosAfterDrag(true); }

    static void countCombosAfterDrag(bool after)
    {
        QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->comboEffectOn = after;
    }
    void update(float seconds = Battle::FRAME) { battle.manager->update(seconds); }

    // What a drag with these groups of recovery drops brings.
    int recovery(int heal, const std::vector<int>& groups, int combo)
    {
        battle.team().setHeal(heal);
        battle.team().setHp(1);
        battle.manager->setCheckAddAttackRecover(true);
        for (const int drops : groups) {
            bar.setRecover(drops, combo);
            update();
        }
        battle.manager->setCheckAddAttackRecover(false);
        // Shown in full, a combo of 3 is counted as 2 and 3; otherwise just 3 is passed. A combo
        // of 1 skips the loop when shown in full.
        for (int count = PuzzleManager::isComboShownInFull() ? 2 : combo; count <= combo; ++count) {
            bar.setCalcRecoverAction(count);
            update();
            EXPECT_TRUE(bar.isFinCalcRecoverAction());
        }
        bar.setRecoverActionOut();
        update();
        EXPECT_TRUE(bar.isFinishRecoverActionOut());
        return battle.team().getHp() - 1;
    }

    Battle battle{BattleWorld()};
    PuzzleMyHpBar& bar = *battle.team().getMyHpBar();
};

TEST_F(HpBar, RecoversByGroupsSizesAndCombos)
{
    // A group of three brings the heal value, each further drop a quarter more, and each combo
    // after the first a quarter of the sum. So 50 with groups of 3, 3 and 6 gives 50 + 50 + 87.5 =
    // 187.5, rounded up to 188.
    const struct {
        int heal;
        std::vector<int> groups;
        int combo, recovery;
    } cases[] = {
        {500, {3, 4}, 3, 1688}, // 1125, then 1687.5
        {333, {3}, 1, 333},
        {333, {3}, 2, 417}, // 416.25
        {50, {3, 3, 6}, 1, 188},
        {0, {3}, 4, 0},
        {-200, {3}, 4, 0},
    };
    for (const bool after : {true, false}) {
        countCombosAfterDrag(after);
        for (const auto& c : cases)
            EXPECT_EQ(c.recovery, recovery(c.heal, c.groups, c.combo)) << c.heal << ", combo " << c.combo;
    }
}

TEST_F(HpBar, ForbiddenRecoveryHandsOutNothing)
{
    battle.team().setIsBannedRecoverByRecoverUnit(true);
    bar.setRecover(5, 1);
    // The action reports that it pays nothing, yet counts as running until the next update.
    EXPECT_FALSE(bar.setRecoverActionOut());
    EXPECT_TRUE(bar.isRecoverActionOut());
    update();
    EXPECT_FALSE(bar.isRecoverActionOut());
    EXPECT_FALSE(bar.setRecoverActionOut() || bar.isRecoverActionOut());
}

TEST_F(HpBar, EndsADragWhenItsTimeIsUp)
{
    Unit& drop = *battle.board().getTileUnit(0, 0);
    drop.touchBegin(Unit::centreOf({0, 0}));
    update(10);
    EXPECT_EQ(&drop, Unit::getTouchStartUnit()); // it has not left its tile
    // Leaving the tile starts the five seconds: 4.9 are within them, 5.1 are not.
    Unit::touchMove(Unit::centreOf({0, 1}));
    EXPECT_EQ(5, bar.timerTotal());
    update(4.9f);
    EXPECT_FALSE(Unit::getTouchOneActionEnd());
    update(0.2f);
    EXPECT_TRUE(Unit::getTouchOneActionEnd());
    EXPECT_FALSE(bar.isTimerGaugeMove());
}
