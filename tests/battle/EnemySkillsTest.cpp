/*
 * Checks enemy skills by what one enemy turn changes in a battle's numbers. EnemySkillBattle sets
 * up a skilled enemy beside a plain one; wait() reads the numbers, lets the enemies act on a turn
 * without groups, and gives the differences as text. Other tests watch HP turn by turn, after
 * altering skill slots or counters directly. The last one uses FlightView, whose soldiers need a
 * set time to arrive, so that counters land at different moments.
 */
#include "tests/battle/Battle.h"
#include "tests/battle/Changes.h"

#include <gmock/gmock.h>

namespace {

// Two enemies with 300 attack, of which the first uses its skill in each attack turn. The player's members have skills.
class EnemySkillBattle : public Battle {
public:
    static BattleWorld world(int kind, const std::string& fields)
    {
        BattleWorld world;
        for (const char* enemy : {"EN0001", "EN0002"})
            world.row("enemy_data", enemy, R"({"hp": 1000, "def": 0, "attack_turn": 3})");
        // A second row for the same id adds fields or replaces single ones: EN0001 keeps its 1000
        // HP but now attacks each turn.
        world.row("enemy_data", "EN0001", R"({"attack_turn": 1, "def": 100, "skill_id_01": "ES1"})");
        world.row("enemy_skill_data", "ES1",
            R"({"conditions": 100000, "use_turn": -1, "type_1": -1, "kind": )" + std::to_string(kind) + "}");
        // Comes after the defaults, so the test's fields win. Without fields it is {} and changes
        // nothing.
        world.row("enemy_skill_data", "ES1", "{" + fields + "}");
        world.row("skill_data", "SK1", R"({"kind": 4, "value": 1, "use_turn": 8})");
        for (int i = 0; i < 5; ++i)
            world.row("character_data", BattleWorld::cardId(i), R"({"skill_id": "SK1"})");
        return world;
    }

    EnemySkillBattle(int kind, const std::string& fields) : Battle(world(kind, fields))
    {
        toPlayer();
        // Half of the 1000 HP, so that a recovery has room to show.
        enemy(0).setHp(500);
        enemy(0).setRestAttackTurn(1);
        // Far enough off that this enemy only counts down.
        enemy(1).setRestAttackTurn(9);
    }

    Readings state() const
    {
        Readings state{
            {"HP", team().getHp()}, {"bound", 0}, {"recovery forbidden", team().getIsBannedRecoverByRecoverUnit()}};
        for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i)
            state["bound"] += member(i).getIsBind();
        state["other waits"] = enemy(1).getRestAttackTurn();
        state["enemy waits"] = enemy(0).getRestAttackTurn();
        state["enemy HP"] = enemy(0).getHp();
        state["enemy attack"] = enemy(0).calcAttack();
        state["enemy shields"] = enemies().getUseCoverUpEnemyIndex() == 0;
        // A probe blow: 1000 less 100 defence is 900, against which shields and defence changes
        // show.
        state["enemy takes"] = enemy(0).calcDamage({.attack = 1000});
        return state;
    }

    // What a turn in which the player matches nothing changes
    std::string wait()
    {
        const auto before = state();
        // Skips the drag. The dealt board has no groups, so the enemies are next.
        steps.setStep(PuzzleSteps::BEGIN_GROUPS);
        if (!toPlayer())
            return "hangs";
        return changesBetween(before, state());
    }
};

}

TEST(EnemySkills, DoWhatTheirKindSays)
{
    // 100000 stands for 100 %. Kind 3 deals 300 x 200 % = 600. Kind 6 fills up to 80 %, from 500
    // to 800, where kind 5 adds 20 % of 1000. Kind 12 takes half of 5000. The unknown kind 99 does
    // nothing, not even a plain attack. The readings are a map, so changes come in byte order of
    // their names, HP first.
    static const struct {
        int kind;
        const char* fields;
        const char* changes;
    } SKILLS[] = {
        {2, R"("value": 700)", "HP -700, other waits -1"},
        {3, R"("magnification_1": 200000)", "HP -600, other waits -1"},
        {5, R"("magnification_1": 20000)", "enemy HP +200, other waits -1"},
        {6, R"("magnification_1": 80000)", "enemy HP +300, other waits -1"},
        {7, R"("value": 700, "value_2": 3)", "HP -2100, other waits -1"},
        {8, R"("magnification_1": 200000, "value_2": 3)", "HP -1800, other waits -1"},
        {9, R"("value": 700, "value_2": 2)", "HP -700, enemy waits +2, other waits -1"},
        {10, R"("magnification_1": 200000, "value_2": 2)", "HP -600, enemy waits +2, other waits -1"},
        {11, R"("value": 2, "turn": 3)", "bound +2, other waits -1"},
        {12, R"("magnification_1": 50000)", "HP -2500, other waits -1"},
        {13, R"("magnification_1": 150000, "turn": 2)", "enemy attack +150, other waits -1"},
        {14, R"("magnification_1": 150000)", "enemy attack +150, other waits -1"},
        {16, R"("magnification_1": 150000, "turn": 2)", "other waits -1"},
        {17, R"("magnification_1": 50000, "turn": 2)", "enemy shields +1, enemy takes -450, other waits -1"},
        {18, "", "other waits -8"},
        {19, R"("turn": 2)", "other waits -1, recovery forbidden +1"},
        {20, R"("magnification_1": 150000, "turn": 2)", "enemy takes -50, other waits -1"},
        {99, "", "other waits -1"},
    };
    for (const auto& skill : SKILLS)
        EXPECT_EQ(skill.changes, EnemySkillBattle(skill.kind, skill.fields).wait()) << "kind " << skill.kind;
}

// Who stands before its user attacks first. The user then acts alone, and those behind it follow.
TEST(EnemySkills, ComeInTheEnemiesOrder)
{
    Battle battle(EnemySkillBattle::world(2, R"("value": 700)")
                      .row("battle_pattern", "BP0001", R"({"enemy_01": "EN0002", "enemy_02": "EN0001",
                          "enemy_03": "EN0002"})"));
    ASSERT_TRUE(battle.toPlayer());
    for (int i = 0; i < 3; ++i)
        battle.enemy(i).setRestAttackTurn(1);
    std::vector<int> hits;
    int hp = battle.team().getHp();
    battle.steps.setStep(PuzzleSteps::BEGIN_GROUPS);
    // The condition also records each loss as it sees it. Hits that land in one frame would count
    // as a single loss.
    ASSERT_TRUE(battle.runUntil([&] {
        if (const int lost = hp - battle.team().getHp(); lost != 0)
            hits.push_back(lost);
        hp = battle.team().getHp();
        return battle.isPlayersTurn();
    }));
    EXPECT_THAT(hits, testing::ElementsAre(300, 700, 300));
}

TEST(EnemySkills, ChangeDrops)
{
    EnemySkillBattle battle(4, R"("region_1": 2, "region_2": 6)"); // attributes count from 1, 6 is recovery
    UnitColours expected = battle.board().colours();
    // Less one, the skill's 2 and 6 are the board's colours 1 and 5.
    std::ranges::replace(expected, 1, 5);
    battle.wait();
    EXPECT_EQ(expected, battle.board().colours());
}

TEST(EnemySkills, ChargeABlow)
{
    EnemySkillBattle battle(16, R"("magnification_1": 200000, "turn": 2)");
    battle.wait();
    battle.enemy(0).skillSlots[0].id = "null"; // from now on it only charges
    std::vector<int> hits;
    for (int turn = 0; turn < 4; ++turn) {
        const int before = battle.team().getHp();
        battle.wait();
        hits.push_back(before - battle.team().getHp());
    }
    // The plain attack goes on while it charges. In the second turn the blow of 300 x 200 % comes
    // on top, once.
    EXPECT_THAT(hits, testing::ElementsAre(300, 300 + 600, 300, 300));
}

TEST(EnemySkills, ChargeOnWhileCallingTheOthers)
{
    EnemySkillBattle battle(18, "");
    // The charge must count from 3 to 2 although the enemy spends the turn on another skill.
    battle.enemy(0).setAddedAttackRestTrun(3);
    battle.enemy(0).setIsAddedAttack(true);
    battle.enemy(0).setAfterAttackSkillState(PuzzleEnemyChr::AFTER_CHARGING);
    battle.wait();
    EXPECT_EQ(2, battle.enemy(0).getAddedAttackRestTrun());
}

TEST(EnemySkills, AShieldRoundsUpFromTheExactDamage)
{
    EnemySkillBattle battle(17, R"("magnification_1": 3000, "turn": 2)");
    battle.wait();
    // 3 % of 570 is 17.1, which must become 18. Defence is left out so that nothing else changes
    // the number.
    EXPECT_EQ(18, battle.enemy(0).calcDamage({.attack = 570, .ignoreDefence = true})) << "17.1";
}

TEST(EnemySkills, ForbidRecoveryFromTheNextTurnOn)
{
    EnemySkillBattle battle(19, R"("turn": 2)");
    std::vector<bool> forbidden;
    for (int turn = 0; turn < 4; ++turn) {
        battle.wait();
        // Without its skill the enemy cannot renew the ban, so it is seen to run out after two
        // turns, that of the cast included.
        battle.enemy(0).skillSlots[0].id = "null";
        forbidden.push_back(battle.team().getIsBannedRecoverByRecoverUnit());
    }
    EXPECT_THAT(forbidden, testing::ElementsAre(true, true, false, false));
}

TEST(EnemySkills, ComeWhenTheirConditionHolds)
{
    // Condition 1 holds at or below the rate of full HP, so at 500 of 1000 but not at 501;
    // condition 2 holds at or above it. For 4 the rate is the chance, tried at 0 and 100 %. The
    // skill leaves 5000 - 700 = 4300 HP, the plain attack in its place 4700.
    static const struct {
        int condition, rate, hp;
        bool comes;
    } SLOTS[] = {{1, 50000, 500, true}, {1, 50000, 501, false}, {2, 50000, 500, true}, {2, 50000, 499, false},
        {4, 0, 500, false}, {4, 100000, 500, true}};
    for (const auto& slot : SLOTS) {
        EnemySkillBattle battle(2, R"("value": 700)");
        battle.enemy(0).setHp(slot.hp);
        battle.enemy(0).skillSlots[0].condition = slot.condition;
        battle.enemy(0).skillSlots[0].rate = slot.rate;
        battle.wait();
        EXPECT_EQ(slot.comes ? 4300 : 4700, battle.team().getHp()) << "condition " << slot.condition << " " << slot.hp;
    }
}

TEST(EnemySkills, TakeTheFirstSlotThatIsDueAndWouldAct)
{
    // The last field is the turn interval: with 3 the skill comes on the third turn, with plain
    // attacks before. A slot for the appearance is passed over in these turns.
    static const struct {
        const char* what;
        EnemySkillSlot first;
        std::vector<int> hits;
    } SLOTS[] = {
        {"each turn", {"ES1", EnemySkillSlot::ALWAYS, 0, 100000, EnemySkillSlot::ANY_TURN}, {700, 700, 700}},
        {"each third turn", {"ES1", EnemySkillSlot::ALWAYS, 0, 100000, 3}, {300, 300, 700}},
        {"only as it appears", {"ES1", EnemySkillSlot::APPEARANCE, 0, 100000, EnemySkillSlot::ANY_TURN},
            {300, 300, 300}},
    };
    for (const auto& slot : SLOTS) {
        EnemySkillBattle battle(2, R"("value": 700)");
        battle.enemy(0).skillSlots[0] = slot.first;
        std::vector<int> hits;
        for (int turn = 0; turn < 3; ++turn) {
            const int before = battle.team().getHp();
            battle.wait();
            hits.push_back(before - battle.team().getHp());
        }
        EXPECT_EQ(slot.hits, hits) << slot.what;
    }

    EnemySkillBattle banning(19, R"("turn": 5)");
    banning.wait();
    EXPECT_THAT(banning.wait(), testing::StartsWith("HP -300")) << "a ban that lasts is not cast again";

    BattleWorld world = EnemySkillBattle::world(2, R"("value": 700)");
    // With this condition the skill comes before the player's first turn.
    Battle ambushed(world.row("enemy_data", "EN0001", R"({"skill_conditions_01": 3})"));
    ASSERT_TRUE(ambushed.toPlayer());
    EXPECT_EQ(4300, ambushed.team().getHp());
}

namespace {

// Its soldiers are on their way for a while.
class FlightView : public PuzzleView {
public:
    explicit FlightView(float seconds) : m_seconds(seconds) {}
    engine::Ref<PuzzleObj> attackSoldier(const PuzzleAttackOrder&) override
    {
        return engine::create<Flight>(m_seconds);
    }

private:
    struct Flight : PuzzleObj {
        explicit Flight(float seconds) : PuzzleObj(SOLDIER), rest(seconds) {}
        void update(float seconds) override
        {
            // Checked after the subtraction, so a flight of 0 seconds ends with its first update.
            if ((rest -= seconds) <= 0)
                finish();
        }
        float rest;
    };
    float m_seconds;
};

}

TEST(EnemySkills, EndWithAnEnemyThatACounterFells)
{
    BattleWorld world = EnemySkillBattle::world(16, R"("magnification_1": 200000, "turn": 1)");
    world.row("leader_skill_data", "LS1", R"({"kind": 5, "conditions": 100000, "magnification_1": 100000})");
    world.row("character_data", BattleWorld::cardId(0), R"({"leader_skill_id": "LS1"})");
    // The counter to its plain attack takes 200 HP, that to its blow 500.
    for (const auto& [enemyHp, lost] : {std::pair(200, 300), {500, 300 + 600}}) {
        // With 200 HP the enemy falls to the counter of its plain attack, and the blow must not
        // follow. With 500 it has 300 left, its blow lands, and the counter to that fells it. The
        // result must not depend on how long the counter is under way.
        for (const float flight : {0.0f, 0.3f, 0.7f, 3.0f}) {
            Battle battle(world, 1, std::make_unique<FlightView>(flight));
            // The first turn casts the charge. In the second the slot is empty, so the plain
            // attack and the blow come together. The HP is set anew before both.
            for (int turn = 0; turn < 2; ++turn) {
                ASSERT_TRUE(battle.toPlayer());
                battle.enemy(0).setHp(enemyHp);
                battle.enemy(0).setRestAttackTurn(1);
                battle.enemy(1).setRestAttackTurn(9);
                if (turn == 1)
                    battle.enemy(0).skillSlots[0].id = "null";
                battle.steps.setStep(PuzzleSteps::BEGIN_GROUPS);
            }
            ASSERT_TRUE(battle.toPlayer()) << enemyHp << " HP, " << flight << " s: step " << battle.steps.getStep();
            EXPECT_EQ(5000 - lost, battle.team().getHp()) << flight;
            EXPECT_FALSE(battle.enemy(0).getIsFlag());
        }
    }
}
