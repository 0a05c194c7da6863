/*
 * Checks the team's shared HP: recovery, damage and what softens it, skills and bans that run out
 * by turns, and the rewards it carries. The fixture takes a battle to the player's turn, and the
 * tests then call the team directly, often with the maximum of 1000 HP that setHp() sets. Integer
 * rates are in hundred-thousandths, so 50000 is a half.
 */
#include "records/PuzzleReward.h"
#include "tests/battle/Battle.h"

#include <gmock/gmock.h>

// The team with its one pool of HP, at the beginning of the first turn.
class Team : public testing::Test {
protected:
    Team() { battle.toPlayer(); }

    void setHp(int hp, int max = 1000)
    {
        team.setHpMax(max);
        team.setHp(hp);
    }
    void endTurn() { team.endTurn(0, true, true); }

    Battle battle{BattleWorld()};
    PuzzleMyTeam& team = battle.team();
};

TEST_F(Team, SharesTheHpAndTheRecoveryOfItsMembers)
{
    EXPECT_EQ(5000, team.getHp());
    EXPECT_EQ(5000, team.getHpMax());
    EXPECT_EQ(250, team.getHeal());
}

TEST_F(Team, RecoversUpToItsMaximum)
{
    // What would pass the maximum of 1000 is the remainder: 900 + 500 leaves 400. HP already above
    // it isn't cut, so 1200 + 100 stays 1200 with 300 over, and a negative amount changes nothing.
    const struct {
        int hp, amount, expected, remain;
    } cases[] = {{900, 50, 950, 0}, {900, 500, 1000, 400}, {1200, 100, 1200, 300}, {900, -50, 900, 0}};
    for (const auto& c : cases) {
        setHp(c.hp);
        team.addRecover(c.amount, true);
        EXPECT_EQ(c.expected, team.getHp()) << c.hp << " + " << c.amount;
        EXPECT_EQ(c.remain, team.getHpRecoverRemain()) << c.hp << " + " << c.amount;
    }
}

TEST_F(Team, ShowsARecoveryByItsSize)
{
    setHp(1);
    EXPECT_EQ(0, team.getHealEffectKind(299));
    EXPECT_EQ(1, team.getHealEffectKind(499));
    EXPECT_EQ(2, team.getHealEffectKind(500));
}

TEST_F(Team, RecoversBeyondItsMaximumOnceBySkillAndAlwaysByLeader)
{
    setHp(900);
    EXPECT_EQ(300, team.addIncreaseRecover(500, 1200));
    EXPECT_EQ(1200, team.getHp());
    EXPECT_FALSE(team.isAbleIncreaseRecover());
    // With -1 for the cap the pool isn't raised but falls from 1200 to the normal maximum.
    team.addIncreaseRecover(100, -1);
    EXPECT_EQ(1000, team.getHp());

    EXPECT_EQ(150, team.addIncreaseRecoverForLeaderSkill(150, 1200));
    EXPECT_EQ(50, team.addIncreaseRecoverForLeaderSkill(150, 1200));
    EXPECT_EQ(1200, team.getHp());
    EXPECT_FALSE(team.isAbleIncreaseRecover());

    team.addDamage(1, 300, 0);
    EXPECT_TRUE(team.isAbleIncreaseRecover());

    // A cap below the maximum takes nothing away.
    team.addIncreaseRecoverForLeaderSkill(400, 500);
    EXPECT_EQ(1000, team.getHp());
}

TEST_F(Team, SurvivesADeadlyHitWhenASkillHoldsIt)
{
    // The skill needs at least half of the maximum: from 500 the blow leaves 7 HP and isn't
    // recorded as fatal, from 499 it kills.
    team.setLeaderSkillNature(50000, 7, 1);
    setHp(500);
    team.addDamage(1, 9999, 0);
    EXPECT_EQ(7, team.getHp());
    EXPECT_FALSE(team.damageHistory.isHistory);
    setHp(499);
    team.addDamage(1, 9999, 0);
    EXPECT_EQ(0, team.getHp());
}

TEST_F(Team, TakesLessDamageFromSomeAttributesAndDuringSkills)
{
    const auto taken = [&](int attribute, int damage) {
        setHp(1000);
        team.addDamage(attribute, damage, 0);
        return 1000 - team.getHp();
    };
    team.setDamageReduce({.regionMask = 2 | 16, .factor = 0.5f});
    team.setDamageReduce({.regionMask = 0x1F, .factor = 0.9f});
    EXPECT_EQ(45, taken(2, 101)); // 50.5, then 45
    EXPECT_EQ(90, taken(1, 101));
    EXPECT_EQ(90, taken(1 | 16, 101)); // the lowest attribute counts
    EXPECT_EQ(45, taken(2 | 32, 101)); // its main one

    team.setSkillDamageDown(50000, 1, 10);
    EXPECT_EQ(22, taken(2, 101));
    team.setSkillInvalidDamage(0, 1);
    EXPECT_EQ(22, taken(2, 101));
    team.setSkillInvalidDamage(100000, 1);
    EXPECT_EQ(0, taken(2, 101));
    // Both skills were set for one turn and run out here, while the two reductions stay until
    // initTurnBegin().
    endTurn();
    EXPECT_EQ(45, taken(2, 101));
    team.initTurnBegin(1, false);
    EXPECT_EQ(101, taken(2, 101));
}

TEST_F(Team, KeepsTheFirstFatalBlow)
{
    setHp(300);
    team.setSkillDamageDown(50000, 1, 10);
    team.addDamage(1, 400, 0);
    EXPECT_FALSE(team.damageHistory.isHistory);
    // Halved to 450, it kills from the 100 HP left. The record keeps the attack before the halving
    // and the damage after it, and the later blow of 5000, fatal as well, doesn't replace it.
    team.addDamage(1, 900, 0);
    setHp(1000);
    team.addDamage(1, 5000, 0);
    EXPECT_TRUE(team.damageHistory.isHistory);
    EXPECT_EQ(100, team.damageHistory.lostBeforeHp);
    EXPECT_EQ(900, team.damageHistory.enemyAttack);
    EXPECT_EQ(450, team.damageHistory.damage);
}

// An enemy's skill hits three times in a row.
static void hitThreeTimes(const Battle& battle, int damage)
{
    // Noted before the first hit, so that a fatal chain is recorded with the HP it began with. The
    // flag is true while another hit follows; the last one closes the chain.
    battle.team().setEnemySkillBeforeHp(battle.team().getHp());
    for (const bool again : {true, true, false}) {
        battle.enemies().setIsCatenaAttack(again);
        battle.manager->addEnemyMonsToMyHpBarEffectWithParam(0, damage);
    }
}

TEST_F(Team, TakesAChainAsOneBlow)
{
    setHp(250);
    hitThreeTimes(battle, 100);
    EXPECT_EQ(0, team.getHp());
    EXPECT_EQ(250, team.damageHistory.lostBeforeHp);
    EXPECT_EQ(300, team.damageHistory.enemyAttack);

    setHp(1000);
    hitThreeTimes(battle, 100);
    EXPECT_EQ(700, team.getHp());
    EXPECT_EQ(0, battle.enemies().getCatenaDamage());
}

TEST(Chain, IsNullifiedAsAWholeAndByChance)
{
    int nullified = 0;
    for (int seed = 1; seed <= 40; ++seed) {
        Battle battle(BattleWorld(), seed);
        ASSERT_TRUE(battle.toPlayer());
        battle.team().setSkillInvalidDamage(50000, 1);
        hitThreeTimes(battle, 100);
        const int taken = battle.team().getHpMax() - battle.team().getHp();
        // 100 or 200 would mean that the hits were nullified one by one. At a chance of one half,
        // about 20 of the 40 seeds nullify, and the limits leave wide room around that.
        EXPECT_TRUE(taken == 0 || taken == 300) << taken;
        nullified += taken == 0;
    }
    EXPECT_GT(nullified, 8);
    EXPECT_LT(nullified, 32);
}

TEST_F(Team, GravityTakesItsPartInThreeHits)
{
    // Half of 1001 is 500 in whole points. Three equal thirds rounded down would take 166 each,
    // 498 in all, so the split has to make up for the rest.
    setHp(1001, 2000);
    for (const int hit : {1, 2, 3})
        team.actionSkillRatioDamage(50000, hit, 1001, 0);
    EXPECT_EQ(501, team.getHp());
}

TEST_F(Team, SkillsLastSomeTurns)
{
    team.setSkillDamageDown(50000, 2, 10);
    team.setSkillInvalidDamage(50000, 1);
    team.setSkillRegionDamageUp(1 | 2, 150000, 2);
    team.setSkillSpecificAddUnit(1, 1);
    EXPECT_EQ(151, team.getDamageFromSkillRegionDamageUp(2, 101));
    EXPECT_EQ(101, team.getDamageFromSkillRegionDamageUp(4, 101));
    EXPECT_FALSE(battle.board().isAbleUseUnit(UNIT_GO));

    // The skills run on separate clocks: the second argument lets the damage reduction count down,
    // the third the nullifying. Each call here moves just one of these two.
    team.endTurn(0, true, false); // without a drag
    EXPECT_EQ(1, team.getSkillDamageDownTurn());
    EXPECT_TRUE(team.isSkillInvalidDamage());
    team.endTurn(0, false, true); // the enemies did nothing
    EXPECT_TRUE(team.isSkillDamageDown());
    EXPECT_FALSE(team.isSkillInvalidDamage());
    EXPECT_TRUE(team.isSkillRegionDamageUp());

    EXPECT_FALSE(battle.board().isAbleUseUnit(UNIT_GO));
    team.initTurnBegin(1, false);
    EXPECT_TRUE(battle.board().isAbleUseUnit(UNIT_GO));
}

TEST_F(Team, ForbiddenRecoveryCountsFromTheNextTurn)
{
    team.setIsPreBannedRecoverByRecoverUnitedTrun(true);
    team.setBannedTrun(1);
    endTurn();
    EXPECT_TRUE(team.getIsBannedRecoverByRecoverUnit());
    endTurn();
    EXPECT_FALSE(team.getIsBannedRecoverByRecoverUnit());
    EXPECT_FALSE(team.getIsPreBannedRecoverByRecoverUnitedTrun());

    // The end of the turn costs none of the three, or the first recovery of 2 would already lift
    // the ban. It leaves 1, and the second clears it.
    team.setBannedTrun(3);
    endTurn();
    EXPECT_TRUE(team.isExtistRecoverableStatusAbnormity({11, 19}));
    team.recoverStatusAbnormity({19}, 2);
    EXPECT_TRUE(team.getIsBannedRecoverByRecoverUnit());
    team.recoverStatusAbnormity({19}, 2);
    EXPECT_FALSE(team.isExtistRecoverableStatusAbnormity({11, 19}));
}

TEST_F(Team, BoundMembersAreFreedByTurnsOrSkills)
{
    battle.member(1).bind(1);
    battle.member(2).bind(3);
    EXPECT_TRUE(team.isExtistRecoverableStatusAbnormity({11}));
    team.recoverStatusAbnormity({11}, 1);
    EXPECT_FALSE(battle.member(1).getIsBind());
    EXPECT_EQ(2, battle.member(2).getBindTurn());
    EXPECT_EQ(0, battle.member(3).getBindTurn());

    for (const bool isBound : {true, false}) {
        // Going back to this step lets toPlayer() run another enemies' turn without a drag. The
        // member has two turns left, so it is still bound after the first and free after the
        // second.
        battle.steps.setStep(PuzzleSteps::BEGIN_ENEMIES);
        ASSERT_TRUE(battle.toPlayer());
        EXPECT_EQ(isBound, battle.member(2).getIsBind());
    }
}

TEST_F(Team, CarriesTenRewards)
{
    // Six of each kind are offered and five kept. The second copy of a card no longer counts as
    // new.
    for (int i = 0; i < 6; ++i) {
        team.addGetItem("IT0001");
        team.addGetCharacter("CH0002", 3, 0);
    }
    const auto& cards = DungeonClearInfo::getCharacterData;
    ASSERT_EQ(5u, cards.size());
    EXPECT_EQ(5u, DungeonClearInfo::getItemData.size());
    EXPECT_TRUE(cards[0]->getGetNew());
    EXPECT_FALSE(cards[1]->getGetNew());
    EXPECT_EQ(3, cards[0]->getLevel());
}

TEST_F(Team, WithoutMembersHasNoHp)
{
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i)
        battle.member(i).setCharParam(nullptr);
    // The skill that holds at half the HP mustn't lift an empty team to 7, although 0 is no less
    // than half of 0.
    team.setLeaderSkillNature(50000, 7, 1);
    team.setTeamParameter(team.getTeamParam(), true);
    EXPECT_EQ(0, team.getHpMax());
    EXPECT_EQ(0, team.getHpRate());
    team.addDamage(1, 10, 0);
    EXPECT_EQ(0, team.getHp());
}
