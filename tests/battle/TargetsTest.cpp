/*
 * Checks which enemy an attack picks and whether the soldiers' hits add up to what the trial
 * foretold. The fixture brings a battle with three enemies to the player's turn; the tests set HP,
 * attributes and target, queue attacks with addAttackDamage() and let soldiers() play them out
 * frame by frame. A test that plays several attacks reuses one battle, so it sets afresh the HP
 * that the attack before has changed.
 */
#include "tests/battle/Battle.h"

#include <gmock/gmock.h>
#include <random>

// Three enemies without defence. The first attribute is strong against the second and weak against the fifth.
class Targets : public testing::Test {
protected:
    static BattleWorld world()
    {
        BattleWorld world;
        world.row("battle_pattern", "BP0001", R"({"enemy_03": "EN0002"})")
            .row("area_data", "AR0001", R"({"gi_bt_balance": "100-200-100-100-50"})")
            .row("leader_skill_data", "LS1", R"({"kind": 31, "value": 3})")
            .row("character_data", BattleWorld::cardId(0), R"({"leader_skill_id": "LS1"})")
            .row("character_data", BattleWorld::cardId(1), R"({"region_2": 3})")
            .row("character_data", BattleWorld::cardId(2), R"({"region_2": 1, "type_1": 1})");
        for (const char* enemy : {"EN0001", "EN0002"})
            world.row("enemy_data", enemy, R"({"def": 0})");
        return world;
    }

    Targets() { battle.toPlayer(); }
    // The flag is static and outlives the battle, so without this the choice of one test would
    // reach the next.
    ~Targets() override { PuzzleMyTeam::setInvokeWazaFlag(PuzzleMyTeam::NEVER); }

    int soldiers() // until all have done what they came for
    {
        int rounds = 0;
        battle.team().initTypeAttack();
        for (; battle.team().setTypeAttack(); ++rounds) {
            // The frame comes before the check: members still at rest when the type is set would
            // otherwise end the loop at once. Soldiers still under way keep it going too.
            do
                battle.manager->update(Battle::FRAME);
            while (!battle.team().isAllState(PuzzleMyChr::REST)
                   || battle.manager->isPuzzleObjsFromType(PuzzleObj::SOLDIER));
        }
        for (int frame = 0; frame < 5; ++frame) // the dead ones leave
            battle.manager->update(Battle::FRAME);
        return rounds;
    }

    Battle battle{world()};
};

TEST_F(Targets, TheOneThatTheHitServesBest)
{
    struct Enemy {
        int hp, region = 1, turns = 2;
    };
    // The attack is 100 with attribute 1, thus 200 against region 2 and 50 against region 16. Loss
    // is a share of the HP: of 500, 300 and 400 the second loses a third, the most. With region 16
    // it loses only 50 of 300, a sixth, and the 100 of 400 win.
    const struct {
        const char* why;
        Enemy enemies[3];
        // -1 stands for no choice of the player and, as a result, for no enemy left.
        int chosen, expected;
    } cases[] = {
        {"the toughest that dies", {{50}, {500}, {60}}, -1, 2},
        {"an advantage comes first", {{90}, {50, 2}, {500}}, -1, 1},
        {"also when only it dies by that", {{190}, {190, 2}, {110}}, -1, 1},
        {"the toughest of two with an advantage", {{90}, {50, 2}, {60, 2}}, -1, 2},
        {"otherwise the greatest loss", {{500}, {300}, {400}}, -1, 1},
        {"which a weakness halves", {{500}, {300, 16}, {400}}, -1, 2},
        {"then the one that attacks sooner", {{500, 1, 3}, {500, 1, 1}, {500, 1, 2}}, -1, 1},
        {"then the first", {{0}, {500}, {500}}, -1, 1},
        {"the player's choice", {{50}, {60, 2}, {500}}, 2, 2},
        {"unless it is dead", {{50}, {60}, {0}}, 2, 1},
        {"nobody is left", {{0}, {0}, {0}}, -1, -1},
    };
    for (const auto& c : cases) {
        for (int i = 0; i < 3; ++i) {
            battle.enemy(i).setHp(c.enemies[i].hp);
            battle.enemy(i).setCharactorRegion(c.enemies[i].region);
            battle.enemy(i).setRestAttackTurn(c.enemies[i].turns);
        }
        battle.manager->setTargetIndex(c.chosen);
        EXPECT_EQ(c.expected, battle.team().getEnemyChrNoForAttackOneTarget(1, 100, false, battle.enemies())) << c.why;
    }
}

TEST_F(Targets, NobodyHitsAnEnemyThatIsDeadByThen)
{
    // One attack for each enemy, with 100, 99 and 98 HP: all three die only if no two members
    // spend their attack on the same one.
    for (const int i : {0, 1, 2}) {
        battle.enemy(i).setHp(100 - i);
        battle.member(i).addAttackDamage(1 << i, 3, 1);
    }
    soldiers();
    EXPECT_TRUE(battle.enemies().checkAllHpZero());
}

// The save tells the outcome before the player sees it.
TEST_F(Targets, AnAttackEndsAsItsTrialDid)
{
    std::mt19937 random(5);
    const auto upTo = [&](int max) { return static_cast<int>(random() % (max + 1)); };
    const PuzzleMyTeam::InvokeWaza flags[] = {PuzzleMyTeam::NEVER, PuzzleMyTeam::BY_CHANCE, PuzzleMyTeam::ALWAYS};
    for (int round = 0; round < 600; ++round) {
        PuzzleMyTeam::setInvokeWazaFlag(flags[round % 3]);
        battle.team().initTurnBegin(round, false);
        // 0 to 2 name the enemy that covers the others, 3 to 9 none, so about three rounds in ten
        // have a shield.
        const int shield = upTo(9); // or nobody
        for (int i = 0; i < 3; ++i) {
            PuzzleEnemyChr& enemy = battle.enemy(i);
            // The round before may have killed it, so flag, state and at least 1 HP bring it back.
            enemy.setIsFlag(true);
            enemy.setState(PuzzleEnemyChr::IDLE);
            enemy.setHp(1 + upTo(900));
            enemy.setCharactorRegion(1 << upTo(4));
            enemy.setCoverUpTrun(i == shield);
            enemy.setCoverUpMagnification(70000);
        }
        battle.manager->setTargetIndex(battle.enemies().getUseCoverUpEnemyIndex());
        for (int groups = upTo(6); groups > 0; --groups) {
            const int attribute = 1 << upTo(4), drops = 3 + upTo(3);
            for (PuzzleMyChr* member : battle.team().present()) {
                member->addAttackDamage(attribute, drops, 1);
                member->addAttackDamage(attribute << 5, drops, 0);
            }
        }

        // Has to come before soldiers(), which uses up the queued attacks.
        const auto trial = battle.team().tryAttack();
        soldiers();
        for (int i = 0; i < 3; ++i)
            ASSERT_EQ(trial->getEnemyMonsFromIndex(i)->getHp(), battle.enemy(i).getHp()) << round << ", enemy " << i;
        for (const PuzzleMyChr* member : battle.team().present())
            ASSERT_FALSE(member->isAbleMainAttack() || member->isAbleSubAttack()) << round;
    }
}

TEST_F(Targets, MembersWithOneWeaponJoinInAFinisher)
{
    const auto attack = [&](int drops) {
        battle.enemy(0).setHp(10000);
        battle.manager->setTargetIndex(0);
        for (const int member : {1, 2}) // with the same weapon
            battle.member(member).addAttackDamage(1 << member, drops, 1);
        battle.member(3).addAttackDamage(8, 3, 1);
        const int rounds = soldiers();
        return std::pair(rounds, 10000 - battle.enemy(0).getHp());
    };
    // Drops beyond three add a quarter each: 8 give 100 + 5 * 25 = 225, 7 give 200. Member 3 adds
    // its 100 just once, while a finisher shows as a second round and doubles the share of the
    // pair.
    EXPECT_EQ(std::pair(1, 2 * 225 + 100), attack(8));
    PuzzleMyTeam::setInvokeWazaFlag(PuzzleMyTeam::BY_CHANCE);
    EXPECT_EQ(std::pair(1, 2 * 100 + 100), attack(3));     // six drops are too few
    EXPECT_EQ(std::pair(2, 2 * 2 * 225 + 100), attack(8)); // sixteen always bring the highest level
    battle.team().exeAttackBeforeLeaderSkill(1);
    EXPECT_EQ(std::pair(2, 2 * 2 * 200 + 100), attack(7)); // the leader adds to fourteen
}
