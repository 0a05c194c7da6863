/*
 * Checks leader skills by number of kind in small battles whose data is written row by row. One
 * base world gives the leader a skill of the wanted kind, and a test adds just the fields that
 * this kind reads. Tables of cases then compare attack rates, team HP and recovery, damage taken
 * or HP regained with figures worked out from round base values. A new battle is made for each
 * case, because skills change HP, rates and states that would carry over. The last test also swaps
 * the view, to see which members' frames jump.
 */
#include "engine/core/Text.h"
#include "tests/battle/Battle.h"

#include <gmock/gmock.h>
#include <span>

namespace {

// Five members with the attributes 1 to 5 and the weapons 0 to 4, each with 1000 HP, 100 attack and 50 recovery. The
// first one leads with the skill; all have matched a group.
class LeaderBattle : public Battle {
public:
    // Rates are written with 100000 for one whole, so 50000 halves and 200000 doubles. Regions
    // count attributes from 1 and types count weapons from 0, so region 2 is the second member but
    // type 2 the third.
    static BattleWorld world(int kind, const std::string& fields)
    {
        BattleWorld world;
        for (const char* enemy : {"EN0001", "EN0002"})
            world.row("enemy_data", enemy, R"({"hp": 90000, "def": 0, "attack_turn": 3})");
        // The first row gives the kind and defaults, the second lays the test's own fields over
        // it. This order lets a case name just what differs.
        world.row("leader_skill_data", "LS1",
            R"({"skill_id": "LS2", "type_1": 0, "type_2": 0, "category": 1, "kind": )" + std::to_string(kind) + "}");
        world.row("leader_skill_data", "LS1", "{" + fields + "}");
        // A second skill that halves damage. LS1 names it, and the kinds 46 and 58, tested without
        // fields of their own, are expected to halve damage too.
        world.row("leader_skill_data", "LS2", R"({"kind": 2, "magnification_1": 50000})");
        world.row("strange_data", "1", R"({"id": "LS1", "value_1": "CH0002", "value_2": "null"})");
        world.row("character_data", cardId(0), R"({"leader_skill_id": "LS1"})");
        // The third member shares category 1 with LS1, so that a kind which goes by category picks
        // out this one alone, as the case of kind 42 expects.
        world.row("character_data", cardId(2), R"({"category": 1})");
        return world;
    }
    static std::string cardId(int member) { return BattleWorld::cardId(member); }

    // The battle runs to the player's turn before the groups are set, since the members exist by
    // then and no step after it clears the counts.
    LeaderBattle(int kind, const std::string& fields) : Battle(world(kind, fields))
    {
        toPlayer();
        for (int i = 0; i < 5; ++i)
            member(i).mainParam.groupCnt = 1;
    }

    // By what each member's attack is multiplied
    std::string rates(int combo)
    {
        // Carries the skill out and does not just read the rates, so a kind that costs HP takes
        // them here as well. The text lists the members from the leader on, like "1 2 1 1 1".
        team().exeAttackBeforeLeaderSkill(combo);
        std::string text;
        for (int i = 0; i < 5; ++i)
            text += engine::format(i ? " %g" : "%g", static_cast<double>(member(i).mainParam.leaderAtkUpRate));
        return text;
    }
};

}

TEST(LeaderSkills, RaiseAttacks)
{
    // Kind 48 shows a rate that grows with the combo: 2 is due at 5, so 3 gives 1 + 1 * 3 / 5 =
    // 1.6, and kind 51 stays at 2 with a combo of 6. Kinds 49 and 52 go from 1 at a combo of 3 to
    // 3 at 7, which makes 2 at 5; a combo of 2 leaves 1. Kind 32 needs HP within its first two
    // shares, and a full team is inside 50 to 100 % but not 0 to 50 %.
    static const struct {
        int kind;
        const char* fields;
        int combo;
        const char* rates;
    } SKILLS[] = {
        {0, R"("region_1": 2, "magnification_1": 200000)", 1, "1 2 1 1 1"},
        {11, R"("region_1": 2, "magnification_1": 200000)", 1, "1 2 1 1 1"},
        {13, R"("region_1": 2, "magnification_1": 200000)", 1, "1 2 1 1 1"},
        {15, R"("region_1": 2, "magnification_1": 200000)", 1, "1 2 1 1 1"},
        {19, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)", 1, "1 1 2 2 1"},
        {21, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)", 1, "1 1 2 2 1"},
        {22, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)", 1, "1 1 2 2 1"},
        {52,
            R"("magnification_1": 300000, "magnification_2": 100000, "value": 7, "value_2": 3, "type_1": 1, "type_2": 3)",
            5, "1 2 1 2 1"},
        {16, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)", 1, "1 1 2 2 1"},
        {37, R"("region_1": 2, "region_2": 4, "magnification_1": 200000)", 1, "1 2 1 2 1"},
        {41, R"("magnification_1": 200000)", 1, "1 2 1 1 1"},
        {42, R"("magnification_1": 200000)", 1, "1 1 2 1 1"},
        {8, R"("magnification_1": 100000, "magnification_2": 200000)", 1, "2 2 2 2 2"},
        {23, R"("magnification_1": 200000, "value": 5)", 1, "2 2 2 2 2"},
        {23, R"("magnification_1": 200000, "value": 6)", 1, "1 1 1 1 1"},
        {24, R"("magnification_1": 200000, "value": 5)", 1, "2 2 2 2 2"},
        {27, R"("magnification_1": 200000, "magnification_2": 300000)", 3, "3 3 3 3 3"},
        {27, R"("magnification_1": 200000, "magnification_2": 300000)", 4, "2 2 2 2 2"},
        {30, R"("magnification_1": 200000)", 1, "1 1 1 1 1"}, // in the first wave
        {32, R"("magnification_1": 50000, "magnification_2": 100000, "magnification_3": 200000)", 1, "2 2 2 2 2"},
        {32, R"("magnification_1": 0, "magnification_2": 50000, "magnification_3": 200000)", 1, "1 1 1 1 1"},
        {33, R"("region_1": 1, "region_2": 2, "magnification_1": 200000)", 1, "2 2 2 2 2"},
        {34, R"("magnification_1": 200000, "value": 3)", 3, "2 2 2 2 2"},
        {34, R"("magnification_1": 200000, "value": 3)", 2, "1 1 1 1 1"},
        {45, R"("magnification_1": 10000, "magnification_2": 200000)", 1, "2 2 2 2 2"},
        {47, R"("magnification_2": 200000, "region_1": 1, "region_2": 3)", 1, "2 1 2 1 1"},
        {48, R"("magnification_1": 200000, "value": 5, "region_1": 1, "region_2": 3)", 3, "1.6 1 1.6 1 1"},
        {49, R"("magnification_1": 300000, "magnification_2": 100000, "value": 7, "value_2": 3, "region_1": 1)", 5,
            "2 1 1 1 1"},
        {50, R"("magnification_2": 200000, "type_1": 1, "type_2": 3)", 1, "1 2 1 2 1"},
        {51, R"("magnification_1": 200000, "value": 5, "type_1": 1, "type_2": 3)", 6, "1 2 1 2 1"},
        {52, R"("magnification_1": 300000, "magnification_2": 100000, "value": 7, "value_2": 3, "type_1": 1)", 2,
            "1 1 1 1 1"},
    };
    // The battle is a temporary made for this one comparison, so every row starts with full HP and
    // untouched rates.
    for (const auto& skill : SKILLS)
        EXPECT_EQ(skill.rates, LeaderBattle(skill.kind, skill.fields).rates(skill.combo)) << "kind " << skill.kind;
}

// He moves with those whom he raises.
TEST(LeaderSkills, ShowTheLeaderAlsoWhenOnlyOthersAttack)
{
    // Just the second member attacks, with attribute 2 and weapon 1. In the false case the skill
    // raises that member but not the leader, whose attribute is 1. Where the leader is among the
    // favoured, he moves even without a group.
    static const struct {
        int kind;
        const char* fields;
        bool moves;
    } SKILLS[] = {
        {23, R"("magnification_1": 200000, "value": 1)", true},
        {30, R"("magnification_1": 200000)", true},
        {48, R"("magnification_1": 200000, "value": 5, "region_1": 1, "region_2": 2)", true},
        {48, R"("magnification_1": 200000, "value": 5, "region_1": 2)", false},
        {51, R"("magnification_1": 200000, "value": 5, "type_1": 0, "type_2": 1)", true},
    };
    for (const auto& skill : SKILLS) {
        LeaderBattle battle(skill.kind, skill.fields);
        // Kind 30 raises nothing in the first wave, so the second is taken.
        battle.manager->setBattleCnt(1);
        // Clears the groups that the constructor gave to everybody, except for the member of index
        // 1.
        for (const int resting : {0, 2, 3, 4})
            battle.member(resting).mainParam.groupCnt = 0;
        battle.team().exeAttackBeforeLeaderSkill(3);
        battle.team().setAllSkillCalcAttack();
        EXPECT_EQ(skill.moves, battle.member(0).getState() == PuzzleMyChr::COUNT_LEADER) << "kind " << skill.kind;
    }
}

TEST(LeaderSkills, RaiseAttacksByTheLinesOfADrag)
{
    // Distance between the indices of neighbouring drops on the flat board, so one formula lays
    // the line along a row or down a column.
    static constexpr int ROW = 1, COLUMN = UnitTile::COLUMNS; // from drop to drop
    for (const auto& [kind, line, rate] :
        {std::tuple(53, ROW, "1.5"), {53, COLUMN, "1"}, {54, ROW, "1"}, {54, COLUMN, "1.5"}, {57, ROW, "1.5"}}) {
        // Region 1 favours the leader alone, which is why the other four rates must stay at 1.
        // Three drops meet the first value, and the expected 1.5 is the first magnification.
        LeaderBattle battle(
            kind, R"("magnification_1": 150000, "magnification_2": 300000, "value": 3, "value_2": 6, "region_1": 1)");
        // In rows of six, neighbours side by side differ by 1 and those above each other by 8 % 5
        // = 3, so no two touching drops are alike.
        UnitColours colours{};
        for (size_t i = 0; i < colours.size(); ++i)
            colours[i] = (i + i / 6 * 2) % 5; // no line anywhere
        // Puts the line at 0, 1, 2 for a row or at 0, 6, 12 for a column.
        colours[0] = colours[line] = colours[2 * line] = UNIT_RECOVER;
        battle.board().restore(colours);
        // The line has to be found and removed as after a real drag, because the skill looks at
        // what the drag has cleared, not at the board.
        battle.board().initAlignNumber();
        battle.board().deleteAlignUnit();
        EXPECT_EQ(rate + std::string(" 1 1 1 1"), battle.rates(1)) << "kind " << kind;
    }
}

TEST(LeaderSkills, RaiseTheTeamForTheWholeBattle)
{
    // Without a skill the team has 5 * 1000 HP and 5 * 50 recovery. Doubling one member's HP gives
    // 6000, two members' 7000; doubling one recovery gives 300, two 350. Kind 47 triples the
    // recovery of two members: 3 * 50 + 2 * 150 = 450. In the last row type -1 fits nobody, so one
    // member alone is raised.
    static const struct {
        int kind;
        const char* fields;
        int hp, heal;
    } SKILLS[] = {
        {9, R"("region_1": 2, "magnification_1": 200000)", 6000, 250},
        {10, R"("region_1": 2, "magnification_1": 200000)", 5000, 300},
        {12, R"("region_1": 2, "magnification_1": 200000)", 6000, 300},
        {13, R"("region_1": 2, "magnification_1": 200000)", 5000, 300},
        {15, R"("region_1": 2, "magnification_1": 200000)", 6000, 300},
        {19, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)", 7000, 250},
        {20, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)", 7000, 350},
        {21, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)", 5000, 350},
        {22, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)", 7000, 350},
        {17, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)", 7000, 250},
        {18, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)", 5000, 350},
        {38, R"("region_1": 2, "magnification_1": 200000)", 6000, 250},
        {47, R"("region_1": 2, "region_2": 3, "magnification_1": 200000, "magnification_3": 300000)", 7000, 450},
        {50, R"("type_1": 2, "type_2": -1, "magnification_1": 200000, "magnification_3": 300000)", 6000, 350},
    };
    for (const auto& skill : SKILLS) {
        const LeaderBattle battle(skill.kind, skill.fields);
        EXPECT_EQ(skill.hp, battle.team().getHpMax()) << "kind " << skill.kind;
        EXPECT_EQ(skill.heal, battle.team().getHeal()) << "kind " << skill.kind;
    }
    // Kind 6 touches neither HP nor recovery, so it is checked apart: its value is what gets added
    // to the time for moving a drop.
    EXPECT_EQ(3, LeaderBattle(6, R"("value": 3)").team().getLeaderSkillUnitMoveTimeAddValue());
}

TEST(LeaderSkills, ShrinkDamage)
{
    // For kinds 35 and 36 the first rate is a limit of HP and the second the share of damage that
    // remains. Half of 5000 is 2500, and both include it: 35 works from there upwards, 36 from
    // there downwards, so 2499 and 2501 take the full 1000.
    static const struct {
        int kind;
        const char* fields;
        int hp, damage; // of a hit for 1000 by an enemy of the first attribute
    } SKILLS[] = {
        {1, R"("region_1": 1, "magnification_1": 50000)", 5000, 500},
        {1, R"("region_1": 2, "magnification_1": 50000)", 5000, 1000},
        {2, R"("magnification_1": 50000)", 5000, 500},
        {59, R"("region_1": 3, "region_2": 1, "magnification_1": 50000)", 5000, 500},
        {35, R"("magnification_1": 50000, "magnification_2": 25000)", 2500, 250},
        {35, R"("magnification_1": 50000, "magnification_2": 25000)", 2499, 1000},
        {36, R"("magnification_1": 50000, "magnification_2": 25000)", 2500, 250},
        {36, R"("magnification_1": 50000, "magnification_2": 25000)", 2501, 1000},
        {58, "", 5000, 500}, // it stands for another one
        {46, "", 5000, 500},
    };
    for (const auto& skill : SKILLS) {
        LeaderBattle battle(skill.kind, skill.fields);
        // HP are set before the hit, because the limits compare the HP held when the damage
        // arrives.
        battle.team().setHp(skill.hp);
        battle.team().addDamage(1, 1000, 0);
        EXPECT_EQ(skill.hp - skill.damage, battle.team().getHp()) << "kind " << skill.kind << " at " << skill.hp;
    }
}

TEST(LeaderSkills, FollowAnAttack)
{
    // With a rate of 3, the leader's attack of 100 makes 300 and his recovery of 50 makes 150.
    // Kind 28 goes by the 70 recovered before instead, which makes 210. The enemies have no
    // defence, so the damage arrives whole.
    static const struct {
        int kind;
        const char* fields;
        int recovered, damage;
    } SKILLS[] = {
        {3, R"("magnification_1": 300000)", 0, 300},
        {4, R"("magnification_1": 300000)", 150, 0},
        {28, R"("magnification_1": 300000)", 0, 210},
        {39, R"("magnification_1": 300000)", 300, 0},
        {40, R"("magnification_1": 300000)", 0, 300},
    };
    for (const auto& skill : SKILLS) {
        LeaderBattle battle(skill.kind, skill.fields);
        // Well below the maximum of 5000, so that healing has room.
        battle.team().setHp(1000);
        battle.team().setHpRecoverRemain(70);
        battle.manager->setComboCnt(1);
        EXPECT_TRUE(battle.team().exeAttackAfterLeaderSkill());
        // The call starts the effect, and the HP are read after a frame has carried it out.
        battle.manager->update(Battle::FRAME);
        EXPECT_EQ(1000 + skill.recovered, battle.team().getHp()) << "kind " << skill.kind;
        EXPECT_EQ(90000 - skill.damage, battle.enemy(1).getHp()) << "kind " << skill.kind;
        // Without a combo there was no attack to follow, but kind 28 still has its recovered HP to
        // work with.
        battle.manager->setComboCnt(0);
        EXPECT_EQ(skill.kind == 28, battle.team().exeAttackAfterLeaderSkill()) << "without a combo";
    }
}

TEST(LeaderSkills, StrikeBack)
{
    // A condition of 100000 stands for 100 %, so each hit is answered, here with twice the damage:
    // 400 makes 800 against the enemy of index 1 who struck.
    LeaderBattle battle(5, R"("conditions": 100000, "magnification_1": 200000)");
    battle.team().addDamage(1, 400, 1);
    battle.manager->update(Battle::FRAME);
    EXPECT_EQ(90000 - 800, battle.enemy(1).getHp());
    // Once the first enemy shields the others, the answer meant for the second lands on the first,
    // so the second keeps its HP from before.
    battle.enemy(0).setCoverUpTrun(2);
    battle.team().addDamage(1, 400, 1);
    battle.manager->update(Battle::FRAME);
    EXPECT_EQ(90000 - 800, battle.enemy(1).getHp());
    EXPECT_GT(90000, battle.enemy(0).getHp()) << "the shield takes it";
}

TEST(LeaderSkills, RecoverBetweenWavesAndTurns)
{
    // Twice the whole team's recovery of 250 is 500, not twice the leader's own 50.
    LeaderBattle wave(14, R"("magnification_1": 200000)");
    wave.team().setHp(1000);
    EXPECT_FALSE(wave.team().exeAdvanceLeaderSkill(0, false)) << "not for the first wave";
    EXPECT_TRUE(wave.team().exeAdvanceLeaderSkill(1, false));
    EXPECT_EQ(1000 + 500, wave.team().getHp());

    // Four times the leader's recovery of 50 makes 200. The limit of 22 % is 1100 HP: at 1000 the
    // team recovers to 1200, and then it is above the limit and gets nothing more.
    for (const int kind : {43, 44}) {
        LeaderBattle turn(kind, R"("magnification_1": 400000, "magnification_2": 22000)");
        turn.team().setHp(1000);
        turn.team().exeTurnEndLeaderSkill(0, false);
        EXPECT_EQ(1000, turn.team().getHp()) << "only after a combo";
        // With true as its second argument the call just finds out whether there will be recovery
        // and leaves the HP alone; with false it pays.
        turn.team().exeTurnEndLeaderSkill(1, true);
        EXPECT_TRUE(turn.team().getIsTurnEndRecover());
        EXPECT_EQ(1000, turn.team().getHp());
        turn.team().exeTurnEndLeaderSkill(1, false);
        EXPECT_EQ(1200, turn.team().getHp());
        turn.team().exeTurnEndLeaderSkill(1, false);
        EXPECT_EQ(1200, turn.team().getHp()) << "only below 22 %";
    }
}

TEST(LeaderSkills, PayWithHpButNotTheLast)
{
    // The price is 30 % of the maximum, 1500 HP, far more than the 20 left. It stops at 1, so the
    // skill cannot defeat its own team.
    LeaderBattle battle(45, R"("magnification_1": 30000, "magnification_2": 200000)");
    battle.team().setHp(20);
    battle.team().exeAttackBeforeLeaderSkill(1);
    EXPECT_EQ(1, battle.team().getHp());
    // rates() carries the skill out a second time, now from 1 HP. The rate must remain 2 and not
    // pile up to 4.
    EXPECT_EQ("2 2 2 2 2", battle.rates(1)) << "nothing happens with 1 HP";
}

TEST(LeaderSkills, ChargeAllSkillsAtTheStart)
{
    // The member's skill has to be in the world before the battle reads it, so this builds a plain
    // Battle from the extended world. A skill of eight turns could not be ready on the first turn
    // by itself.
    BattleWorld world = LeaderBattle::world(56, "");
    world.row("skill_data", "SK1", R"({"kind": 4, "value": 1, "use_turn": 8})");
    world.row("character_data", BattleWorld::cardId(3), R"({"skill_id": "SK1"})");
    Battle battle(world);
    battle.toPlayer();
    EXPECT_TRUE(battle.member(3).getUseAbleSkill());
}

TEST(LeaderSkills, GrowWithTheWaves)
{
    // Each wave passed adds half: in the third one, of index 2, that is 1 + 2 * 0.5 = 2.
    LeaderBattle battle(30, R"("magnification_1": 50000)");
    battle.manager->setBattleCnt(2);
    EXPECT_EQ("2 2 2 2 2", battle.rates(1));
}

TEST(LeaderSkills, RaiseTheSharesOfAFinisher)
{
    // The second member hands a damage of 100 over to the leader. The skill's rate is applied as
    // the share is stored, so the leader's list holds 200.
    LeaderBattle battle(25, R"("magnification_1": 200000)");
    battle.member(1).mainParam.addAttackDamage = 100;
    battle.member(0).stockOtherMyChrAttack(battle.member(1));
    EXPECT_EQ(200, battle.member(0).mainParam.attackParams.at(0).attack);
}

TEST(LeaderSkills, LetTheTeamSurviveFromEnoughHp)
{
    // The limit is half of 5000 HP and includes it: from 2500 a deadly hit leaves 1 HP, from 2499
    // it leaves none.
    for (const auto& [hp, left] : {std::pair(2500, 1), {2499, 0}}) {
        LeaderBattle battle(7, R"("magnification_1": 50000, "value": 1)");
        battle.team().setHp(hp);
        battle.team().addDamage(1, 9999, 0);
        EXPECT_EQ(left, battle.team().getHp());
    }
}

// Counts how often each member's frame jumps.
class JumpView : public PuzzleView {
public:
    // Hands the battle a figure that counts and otherwise behaves like the usual one. The figures
    // write into this view's array, so the view has to outlive them.
    engine::Ref<PuzzleMyChrFigure> memberFigure(PuzzleMyChr& member) override { return made<Figure>(member, jumps); }

    std::array<int, PuzzleMyTeam::MEMBERS> jumps{};

private:
    struct Figure : PuzzleMyChrFigure {
        Figure(PuzzleMyChr& member, std::span<int> jumps) : PuzzleMyChrFigure(member), jumps(jumps) {}
        void play(std::string_view timeline) override
        {
            // The comparison gives 1 for the jump and 0 for other timelines. The call is passed on
            // afterwards, so that the battle does not wait for a timeline that never plays.
            jumps[m_member.getMonsIndex()] += timeline == "combo";
            PuzzleMyChrFigure::play(timeline);
        }
        std::span<int> jumps;
    };
};

TEST(LeaderSkills, MakeOnlyThoseJumpWhoseNumberRises)
{
    // It favours the third and the fourth member, of whom only one has an attack.
    Battle battle(LeaderBattle::world(19, R"("type_1": 2, "type_2": 3, "magnification_1": 200000)"), 1,
        std::make_unique<JumpView>());
    ASSERT_TRUE(battle.toPlayer());
    // The second member attacks but is not favoured, the fourth is favoured but does not attack.
    // Just the third is both, so a jump at any other index shows that one condition was missed.
    for (const int attacker : {1, 2})
        battle.member(attacker).mainParam.addAttackDamage = 100;
    // Enters the count of the leaders directly, without a drag, and runs on to the next player's
    // turn so that the jumps are over before they are compared.
    battle.steps.setStep(PuzzleSteps::COUNT_LEADERS);
    ASSERT_TRUE(battle.toPlayer());
    EXPECT_THAT(static_cast<JumpView&>(battle.manager->view()).jumps, testing::ElementsAre(0, 0, 1, 0, 0));
}
