/*
 * Lets three teams fight one quest in turn. world() fills the static team data before Battle is
 * built, and lose() fells the team that fights and runs on to the next one's turn. The test marks
 * the first team and the enemy, then checks which of the marks pass over.
 */
#include "records/MatchlessTeamsData.h"
#include "tests/battle/Battle.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

// A quest for three teams in turn, without guests. The second one has empty places.
class ThreeTeams : public testing::Test {
protected:
    static BattleWorld world()
    {
        MatchlessTeamsData::initMatchlessTeams();
        auto& teams = MatchlessTeamsData::m_localMatchlessTeamsData.teams;
        teams[0] = {.leader = 0, .member1 = 1, .member2 = 2, .member3 = 3, .voice = 0};
        // Skips member1, so the gap lies between two members.
        teams[1] = {.leader = 3, .member2 = 0, .voice = 0};
        teams[2] = {.leader = 2, .member1 = 1, .member2 = 0, .voice = 0};
        BattleWorld world;
        world.row("quest_data", "QS0001", R"({"type": 4})")
            .row("skill_data", "SK1", R"({"kind": 2, "use_turn": 1, "magnification_1": 100000})")
            .row("character_data", BattleWorld::cardId(0), R"({"skill_id": "SK1"})");
        return world;
    }

    bool lose() // the deck that fights
    {
        battle.team().setHp(0);
        battle.steps.setStep(PuzzleSteps::REWARDS);
        return battle.toPlayer();
    }
    std::vector<int> members() const
    {
        std::vector<int> attributes;
        for (const PuzzleMyChr* member : battle.team().present())
            attributes.push_back(member->getMainAttri());
        return attributes;
    }

    Battle battle{world()};
};

TEST_F(ThreeTeams, FightOneAfterTheOther)
{
    ASSERT_TRUE(battle.toPlayer());
    EXPECT_THAT(members(), ElementsAre(1, 2, 4, 8));
    // The marks on the first team must not show on members who later stand in the same places.
    // Place 1 is empty in the second team, so the bind is checked on the third.
    battle.member(0).setRestSkillTurn(0);
    battle.member(0).checkRestSkillTurn();
    battle.member(1).bind(5);
    battle.member(2).setSkillAttackUp(200000, 5);
    battle.enemy(0).setHp(123);

    ASSERT_TRUE(lose());
    ASSERT_EQ(PuzzleSteps::PLAYER_TURN, battle.steps.getStep());
    EXPECT_THAT(members(), ElementsAre(8, 1));
    // Two members with 1000 HP each; the third team has 3000.
    EXPECT_EQ(2000, battle.team().getHp());
    EXPECT_EQ(123, battle.enemy(0).getHp());
    EXPECT_FALSE(battle.member(0).getUseAbleSkill());
    EXPECT_FALSE(battle.member(2).isSkillAttackUp());
    EXPECT_TRUE(battle.team().isAllState(PuzzleMyChr::REST));

    ASSERT_TRUE(lose());
    EXPECT_THAT(members(), ElementsAre(4, 2, 1));
    EXPECT_FALSE(battle.member(1).getIsBind());
    EXPECT_EQ(3000, battle.team().getHp());
    ASSERT_TRUE(lose());
    EXPECT_EQ(PuzzleSteps::LOST, battle.steps.getStep());
}
