/*
 * Uses each kind of active skill in a small battle and compares the readings of the team and the
 * enemies before and after. A SkillBattle builds its world from a kind and a few fields, charges
 * the skill, and use() plays it to the end and returns the differences as text. The board's
 * colours are no part of those readings and are compared by boards(). The last tests cover
 * refusals, recovery over several turns, charging and the drawing of one skill by another.
 */
#include "puzzle/skill/ActiveSkill.h"
#include "tests/battle/Battle.h"
#include "tests/battle/Changes.h"

#include <gmock/gmock.h>

namespace {

// A team with half of its 5000 HP, whose first member (100 attack, 50 recovery) has the skill and whose second one is
// bound, against two enemies with 10 defence.
class SkillBattle : public Battle {
public:
    static BattleWorld world(
        int kind, const std::string& fields, const std::string& second = R"({"kind": 4, "value": 70})")
    {
        BattleWorld world;
        for (const char* enemy : {"EN0001", "EN0002"})
            world.row("enemy_data", enemy, R"({"hp": 90000, "def": 10, "attack_turn": 3})");
        // A second row for the same key adds to the first, so EN0002 keeps its HP and defence.
        world.row("enemy_data", "EN0002", R"({"base_id": "CH0005"})");
        world.row("skill_data", "SK1", R"({"use_turn": 3, "skill_id": "SK2", "kind": )" + std::to_string(kind) + "}");
        // Comes last so that the caller's fields win: "use_turn": 8 replaces the 3 above.
        world.row("skill_data", "SK1", "{" + fields + "}");
        // The skill that SK1 may bring about. By default it does 70 - 10 = 60 damage, the "enemy 0
        // -60" of kinds 66 and 86.
        world.row("skill_data", "SK2", second);
        // With a ratio of 0 this entry is not drawn, which leaves SK2 as the sure result.
        world.row("strange_data", "1", R"({"id": "SK1", "value_1": "CH0002", "ratio": 0})");
        world.row("strange_data", "2", R"({"id": "SK1", "value_1": "SK2", "ratio": 1})");
        world.row("character_data", BattleWorld::cardId(0), R"({"skill_id": "SK1"})");
        return world;
    }

    template <class... Rows>
    explicit SkillBattle(int kind, const Rows&... rows) : Battle(world(kind, rows...))
    {
        toPlayer();
        // Half of the HP, so that a recovery has room to show and a cost can be paid.
        team().setHp(2500);
        member(1).bind(3);
        member(0).setRestSkillTurn(0);
        // Setting the turns to 0 is not enough; this call makes the skill usable.
        member(0).checkRestSkillTurn();
    }

    // All that skills may change
    Readings state() const
    {
        // An effect that is off reads as 0 whatever percentage it still holds, so that the
        // comparison sees effects that begin or end and not leftovers.
        Readings state{{"HP", team().getHp()},
            {"defence down", enemies().isSkillDefenseDown() ? enemies().getSkillDefenseDownPercent() : 0},
            {"damage down", team().isSkillDamageDown() ? team().getSkillDamageDownPercent() : 0},
            {"attribute up", team().isSkillRegionDamageUp() ? team().getSkillRegionDamageUpPercent() : 0},
            {"immunity", team().isSkillInvalidDamage() ? team().getSkillInvalidDamagePercent() : 0},
            {"only drops of", team().isSkillSpecificAddUnit() ? team().getSkillSpecificAddUnitRegion() : 0},
            {"recovery each turn", team().getRestTurnRecoverEveryTurn()},
            {"attack up", member(0).isSkillAttackUp() ? member(0).getSkillAttackUpPercent() : 0},
            {"friend's attack up", static_cast<int>(member(1).skillAtkUpWithSerialIds.size())},
            {"bound", member(1).getIsBind()}};
        for (int i = 0; i < enemies().count(); ++i) {
            const std::string name = "enemy " + std::to_string(i);
            state[name] = enemy(i).getHp();
            state[name + " poison"] = enemy(i).getSkillPoisonDamage();
            state[name + " waits"] = enemy(i).getRestAttackTurn();
        }
        return state;
    }

    // What the use of the skill changes: "HP +50, enemy 0 -90". "refused" when it cannot act.
    std::string use()
    {
        // Has to be taken before the skill is used, as useSkill() starts to change the battle.
        const auto before = state();
        manager->skillEffect().useSkill(0);
        // An accepted skill begins with its cut-in, so its absence means that the skill was turned
        // down.
        if (!manager->skillEffect().isCutInProgress())
            return "refused";
        // Plays the effects until the player may act again. A skill that never comes to an end
        // gives "hangs", which no expected text matches.
        if (!toPlayer())
            return "hangs";
        return changesBetween(before, state());
    }
};

}

TEST(ActiveSkills, DoWhatTheirKindSays)
{
    // Magnifications count 100000 as 100 %: kind 2 does 300 % of the attack of 100, less 10
    // defence, which is 290, and kind 6 skips the defence. Kind 14 restores 300 % of the recovery
    // of 50, kind 60 10 % of 5000 HP, and kind 9 takes 30 % of 90000. Kind 74 hits three times for
    // 500 - 10, in all 1470. Kind 54 pays half of the 2500 HP and does twice that, less the
    // defence: 2490.
    static const struct {
        int kind;
        const char* fields;
        const char* changes;
    } SKILLS[] = {
        {1, R"("magnification_1": 300000)", "enemy 0 -290, enemy 1 -290"},
        {2, R"("magnification_1": 300000)", "enemy 0 -290"},
        {3, R"("value": 500)", "enemy 0 -490, enemy 1 -490"},
        {4, R"("value": 500)", "enemy 0 -490"},
        {5, R"("magnification_1": 300000)", "enemy 0 -300, enemy 1 -300"},
        {6, R"("magnification_1": 300000)", "enemy 0 -300"},
        {7, R"("value": 500)", "enemy 0 -1500, enemy 1 -1500"},
        {8, R"("value": 500)", "enemy 0 -500"},
        {9, R"("magnification_1": 30000)", "enemy 0 -27000, enemy 1 -27000"},
        {10, R"("magnification_1": 50000)", "enemy 0 -150, enemy 1 -150"},
        {11, "", "enemy 0 -55444"},
        {12, R"("magnification_1": 300000, "magnification_2": 50000, "region_1": 1)", "HP +150, enemy 0 -290"},
        {13, R"("magnification_1": 300000, "magnification_2": 300000, "region_1": 1)", "enemy 0 -290"},
        {14, R"("magnification_1": 300000)", "HP +150"},
        {15, R"("magnification_1": 6000000)", "HP +3000"},
        {16, R"("value": 500)", "HP +500"},
        {17, R"("value": 3000)", "HP +3000"},
        {18, R"("magnification_1": 200000)", "HP +500"},
        {19, R"("value": 2)", "enemy 0 waits +2, enemy 1 waits +2"},
        {20, R"("magnification_1": 50000, "turn": 2)", "defence down +50000"},
        {21, R"("magnification_1": 150000, "turn": 2, "region_1": 1)", "attribute up +150000"},
        {22, R"("magnification_1": 50000, "turn": 2)", "damage down +50000"},
        {23, R"("value": 1)", "enemy 0 waits -1, enemy 1 waits -1"},
        {24, R"("magnification_1": 50000)", "enemy 0 poison +50, enemy 1 poison +50"},
        {25, R"("magnification_1": 150000, "turn": 2)", "attack up +150000"},
        {26, "", ""},
        {27, R"("magnification_1": 200000, "region_1": 1)", "enemy 0 -190, enemy 1 -190"},
        {53, R"("magnification_1": 300000)", "enemy 0 -290, enemy 1 -290"},
        {54, R"("magnification_1": 50000, "magnification_2": 200000)", "HP -1250, enemy 0 -2490"},
        {60, R"("magnification_1": 10000)", "HP +500"},
        {61, R"("magnification_1": 60000)", "HP +3000"},
        {62, "", ""},
        {66, "", "enemy 0 -60"},
        {67, R"("magnification_1": 50000, "turn": 2)", "immunity +50000"},
        {68, R"("region_1": 1, "region_2": 2, "turn": 2)", "only drops of +3"},
        {69, R"("magnification_1": 300000, "region_1": 1, "region_2": 2)", "enemy 0 -290, enemy 1 -290"},
        {70, R"("value": 500, "region_1": 1, "region_2": 2)", "enemy 0 -490, enemy 1 -490"},
        {74, R"("value": 500, "value_2": 3, "value_3": 3)", "enemy 0 -1470"},
        {75, R"("magnification_1": 300000, "value_2": 3, "value_3": 3)", "enemy 0 -870"},
        {76, R"("magnification_1": 150000, "turn": 2)", "friend's attack up +1"},
        {77, R"("magnification_1": 300000, "turn": 2)", "recovery each turn +2"},
        {85, R"("magnification_1": 150000, "turn": 2, "region_1": 1, "region_2": 2)", "attribute up +150000"},
        {86, R"("value": 11, "turn": 3)", "bound -1, enemy 0 -60"},
        {99, "", "refused"},
    };
    for (const auto& skill : SKILLS)
        EXPECT_EQ(skill.changes, SkillBattle(skill.kind, skill.fields).use()) << "kind " << skill.kind;
}

TEST(ActiveSkills, OfOneKindPassShields)
{
    // Unshielded, each enemy loses 100 - 10 = 90, and with kind 53 it stays so. With kind 1 enemy
    // 0 stands in for the other and alone loses 200 - 10 = 190.
    for (const auto& [kind, changes] : {std::pair(1, "enemy 0 -190"), std::pair(53, "enemy 0 -90, enemy 1 -90")}) {
        SkillBattle battle(kind, R"("magnification_1": 100000)");
        battle.enemy(0).setCoverUpTrun(2);
        battle.enemy(0).setCoverUpMagnification(100000);
        battle.manager->setTargetIndex(0);
        EXPECT_EQ(changes, battle.use()) << "kind " << kind;
    }
}

// The board's colours before and after the use of a skill
static std::pair<UnitColours, UnitColours> boards(int kind, const std::string& fields = "")
{
    SkillBattle battle(kind, fields);
    const UnitColours before = battle.board().colours();
    // Empty because these skills touch nothing but the board. Any other text means that HP or an
    // effect changed too, or that the skill was refused.
    EXPECT_EQ("", battle.use()) << "kind " << kind;
    return {before, battle.board().colours()};
}

TEST(ActiveSkills, ChangeOneColourIntoAnother)
{
    // Attributes are the colours 0 to 4 here, and recovery is a unit of its own beside them.
    static constexpr int R = UNIT_RECOVER;
    static constexpr struct {
        int kind, from, to;
    } SKILLS[] = {{28, R, 0}, {29, R, 1}, {30, R, 2}, {31, R, 3}, {32, R, 4}, {33, 0, 1}, {34, 0, 2}, {35, 0, 3},
        {36, 0, 4}, {37, 1, 0}, {38, 1, 2}, {39, 1, 3}, {40, 1, 4}, {41, 2, 0}, {42, 2, 1}, {43, 2, 3}, {44, 2, 4},
        {45, 3, 0}, {46, 3, 1}, {47, 3, 2}, {48, 3, 4}, {49, 4, 0}, {50, 4, 1}, {51, 4, 2}, {52, 4, 3}, {55, 0, R},
        {56, 1, R}, {57, 2, R}, {58, 3, R}, {59, 4, R}};
    for (const auto& skill : SKILLS) {
        const auto [before, after] = boards(skill.kind);
        UnitColours expected = before;
        std::ranges::replace(expected, skill.from, skill.to);
        // Makes sure that the board held the colour at all; otherwise a skill that did nothing
        // would pass.
        EXPECT_NE(before, expected);
        EXPECT_EQ(expected, after) << "kind " << skill.kind;
    }
}

TEST(ActiveSkills, ChangeColoursThatTheirFieldsName)
{
    // Attributes count from 1; a pair with a 0 is left out.
    const auto [before, after] =
        boards(83, R"("region_1": 1, "value": 3, "region_2": 0, "value_2": 4, "region_3": 2, "value_3": 6)");
    // Region 1 with value 3 turns colour 0 into 2, and region 2 with value 6 turns 1 into 5. The
    // value 4 has region 0 beside it and has no effect. Neither new colour is the source of the
    // other pair, so the order of the two replacements does not matter.
    UnitColours expected = before;
    std::ranges::replace(expected, 0, 2);
    std::ranges::replace(expected, 1, 5);
    EXPECT_EQ(expected, after);

    // The values 1 and 3 stand for the colours 0 and 2, and the 0 adds none. Every unit must have
    // become one of the two.
    EXPECT_THAT(boards(84, R"("value": 1, "value_2": 3, "value_3": 0)").second, testing::Each(testing::AnyOf(0, 2)));
}

TEST(ActiveSkills, DealANewBoard)
{
    for (const int kind : {26, 62}) {
        const auto [before, after] = boards(kind);
        EXPECT_NE(before, after);
        EXPECT_THAT(after, testing::Each(testing::Ge(0)));
    }
}

TEST(ActiveSkills, AreRefusedWhenTheyWouldDoNothing)
{
    // Twice in a row
    for (const int kind : {19, 20, 21, 22, 24, 25, 67, 68, 76, 77, 85}) {
        // One set of fields serves all the kinds, each of which takes from it what it needs.
        SkillBattle battle(kind, R"("magnification_1": 50000, "turn": 2, "value": 2, "region_1": 1)");
        EXPECT_NE("refused", battle.use()) << "kind " << kind;
        // Charged again, so that the second refusal comes from the effect still in force and not
        // from missing turns.
        battle.member(0).setRestSkillTurn(0);
        battle.member(0).checkRestSkillTurn();
        EXPECT_EQ("refused", battle.use()) << "kind " << kind;
        EXPECT_TRUE(battle.member(0).getUseAbleSkill()) << "it stays charged";
    }
    // At full HP
    for (const int kind : {14, 16, 18, 60}) {
        SkillBattle battle(kind, R"("magnification_1": 50000, "value": 2)");
        battle.team().setHp(battle.team().getHpMax());
        EXPECT_EQ("refused", battle.use()) << "kind " << kind;
    }
    // A cost of 100 % would leave the team with 0 HP.
    EXPECT_EQ("refused", SkillBattle(54, R"("magnification_1": 100000)").use()) << "it would take the last HP";
    EXPECT_EQ("refused", SkillBattle(70, R"("region_1": 4, "region_2": 1)").use()) << "no such enemy is there";
}

TEST(ActiveSkills, RecoverEachTurnAlsoWhenDrawnOrBroughtByACure)
{
    for (const int kind : {66, 86}) {
        // Replaces the default SK2 by a recovery of 200 % of 50, or 100 HP, for two turns: from
        // 2500 to 2600 and then 2700. The third call finds nothing left to do and returns false.
        SkillBattle battle(kind, "", R"({"kind": 77, "magnification_1": 200000, "turn": 2})");
        battle.use();
        for (const int hp : {2600, 2700}) {
            EXPECT_TRUE(battle.team().exeAttackAfterSkill(false)) << "kind " << kind;
            EXPECT_EQ(hp, battle.team().getHp()) << "kind " << kind;
        }
        EXPECT_FALSE(battle.team().exeAttackAfterSkill(false)) << "kind " << kind;
    }
}

TEST(ActiveSkills, ChargeByTurnsAndLevels)
{
    BattleWorld world = SkillBattle::world(4, R"("value": 1, "use_turn": 8)");
    // A plain Battle, because SkillBattle would begin with the skill already charged.
    Battle battle(world);
    PuzzleMyChr& member = battle.member(0);
    EXPECT_EQ(8, member.getRestSkillTurn());
    battle.toPlayer();
    // The argument is the number of combos of the turn, and 0 must leave the count alone.
    battle.team().calcSkillTurn(0);
    EXPECT_EQ(8, member.getRestSkillTurn()) << "a turn without a combo charges nothing";
    for (int turn = 0; turn < 8; ++turn) {
        // Checked before each charge, so the skill may become usable with the eighth turn and not
        // earlier.
        EXPECT_FALSE(member.getUseAbleSkill());
        battle.team().calcSkillTurn(1);
    }
    EXPECT_TRUE(member.getUseAbleSkill());
    battle.manager->skillEffect().useSkill(0);
    battle.toPlayer();
    EXPECT_FALSE(member.getUseAbleSkill());
    // The use starts the count again from the full 8.
    EXPECT_EQ(8, member.getRestSkillTurn());
}

TEST(ActiveSkills, ADrawnRecoveryKeepsItsOwnRate)
{
    BattleWorld world;
    world.row("character_data", BattleWorld::cardId(0), R"({"skill_id": "SK1"})")
        .row("skill_data", "SK1", R"({"kind": 66})")
        .row("skill_data", "SK2", R"({"kind": 77, "turn": 3, "magnification_1": 100000})")
        .row("skill_data", "SK3", R"({"kind": 77, "turn": 3, "magnification_1": 1000000})")
        .row("strange_data", "1", R"({"id": "SK1", "no": 1, "value_1": "SK2", "ratio": 0})")
        .row("strange_data", "2", R"({"id": "SK1", "no": 2, "value_1": "SK3", "ratio": 100000})");
    Battle battle(world);
    ASSERT_TRUE(battle.toPlayer());
    battle.team().setHp(1000);
    // The two calls belong together and run in this order, as && evaluates its left side first.
    ASSERT_TRUE(battle.member(0).exeSkill(true) && battle.member(0).exeSkill(false));
    battle.team().exeAttackAfterSkill(false);
    // The 1000 % of SK3 make 500 out of a recovery of 50. With the rate of SK2, which is 100 %,
    // the team would stand at 1050.
    EXPECT_EQ(1500, battle.team().getHp());
}
