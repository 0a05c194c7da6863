/*
 * Checks how a team member turns matched groups into attack, how skills and combos multiply it,
 * and how the soldiers then set out and hit. The Members fixture gives its battle a MusterView,
 * which writes down orders and effects before passing them on, so the battle runs on while it is
 * watched. A test gathers attack on members, calls attack() to let the team send them until nobody
 * is left, and reads lost() or the view. The last test plays whole battles twice and compares the
 * HP after each turn.
 */
#include "tests/battle/Battle.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;

// Attribute 4 becomes 4 << 5 = 128. A member gathers that form in subParam, while the plain 4
// counts only for those whose main attribute it is.
static constexpr int SUB = 5; // bits from a main attribute to its sub form

// Notes when soldiers set out, and the effects of their hits.
class MusterView : public PuzzleView {
public:
    // Adds up the seconds passed in instead of reading a real clock, so the recorded times don't
    // depend on the machine's speed.
    void update(PuzzleManager&, float seconds) override { m_now += seconds; }
    engine::Ref<PuzzleObj> attackSoldier(const PuzzleAttackOrder& order) override
    {
        orders.push_back(order);
        // Rounding to tenths absorbs the error of many added frames: 0.1999 s is stored as 2.
        times.emplace_back(order.member, static_cast<int>(std::lround(m_now * 10)));
        return PuzzleView::attackSoldier(order);
    }
    void showEffect(PuzzleEffect& effect) override
    {
        effects.push_back(effect.getType());
        PuzzleView::showEffect(effect);
    }
    // Setting the clock back to 0 makes the times relative to this attack, and whatever earlier
    // skills sent out is dropped.
    void begin()
    {
        m_now = 0;
        effects.clear();
        times.clear();
        orders.clear();
    }

    std::vector<std::pair<int, int>> times; // member and tenths of a second
    std::vector<PuzzleAttackOrder> orders;
    std::vector<int> effects;

private:
    float m_now = 0;
};

// Five members, the second with the sub-attribute of the third, against two enemies with 10000 HP and no defence.
class Members : public testing::Test {
protected:
    static BattleWorld world()
    {
        BattleWorld world;
        // Sub-attribute 3 is bit 4 (1 << 2) when drops are gathered, hence 4 << SUB in the tests.
        world.row("character_data", BattleWorld::cardId(1), R"({"region_2": 3})");
        // Without defence the HP an enemy loses equals the attack, so lost() can be compared with
        // it directly.
        for (const char* enemy : {"EN0001", "EN0002"})
            world.row("enemy_data", enemy, R"({"hp": 10000, "def": 0})");
        return world;
    }

    // The battle takes over the view, so the reference is fetched back from the manager. The cast
    // holds because a MusterView was handed in.
    Members()
        : battle(world(), 1, std::make_unique<MusterView>()),
          view(static_cast<MusterView&>(battle.manager->view()))
    {
        battle.toPlayer();
    }

    // Until nobody acts any more.
    void settle()
    {
        // One frame runs before the first check, so an order just given gets under way. Both
        // conditions are needed: a member may rest while its soldier is still on the field.
        do
            battle.manager->update(Battle::FRAME);
        while (
            !battle.team().isAllState(PuzzleMyChr::REST) || battle.manager->isPuzzleObjsFromType(PuzzleObj::SOLDIER));
    }
    void attack()
    {
        view.begin();
        battle.team().initTypeAttack();
        // Each round is played out before the team is asked for the next; false means that no
        // gathered attack is left.
        while (battle.team().setTypeAttack())
            settle();
    }
    int lost(int enemy) { return 10000 - battle.enemy(enemy).getHp(); }

    // Must stay declared before view, whose initialiser reads it.
    Battle battle;
    MusterView& view;
};

// A group of three gives the base attack and each further drop a quarter more; groups add up. {3,
// 4, 5} at 100 is 100 + 125 + 150 = 375. A group of five or more turns the attack on all enemies.
TEST(MemberAttack, GrowsWithGroupsAndTheirSizes)
{
    const struct {
        int atk;
        std::vector<int> groups;
        int attack;
        bool all;
    } cases[] = {
        {1000, {3}, 1000, false},
        {1000, {3, 3}, 2000, false},
        {1000, {3, 4}, 2250, false},
        {1000, {6}, 1750, true},
        {100, {3, 4, 5}, 375, true},
        {333, {4}, 417, false}, // 416.25: a decimal makes one more
        {50, {4, 4}, 125, false},
    };
    for (const auto& c : cases) {
        // A new battle for each case, as addAttackDamage adds to what the member already has.
        BattleWorld world;
        world.row("character_data", BattleWorld::cardId(0), R"({"default_atk": )" + std::to_string(c.atk) + "}");
        const Battle battle(world);
        PuzzleMyChr& member = battle.member(0);
        for (const int drops : c.groups)
            member.addAttackDamage(1, drops, 1);
        EXPECT_EQ(c.attack, member.mainParam.addAttackDamage) << c.atk << " with " << c.groups.size() << " groups";
        EXPECT_EQ(c.all, member.mainParam.allAttack) << c.atk << " with " << c.groups.size() << " groups";
    }
}

TEST_F(Members, GatherOnlyTheirOwnAttributes)
{
    PuzzleMyChr& member = battle.member(1);
    member.addAttackDamage(1, 3, 1);
    // 4 is the bit of this member's sub-attribute, but without the shift it counts as a main
    // attribute and is ignored.
    member.addAttackDamage(4, 3, 1);
    EXPECT_FALSE(member.isAbleMainAttack() || member.isAbleSubAttack());
    member.addAttackDamage(2, 3, 1);
    member.addAttackDamage(4 << SUB, 5, 0);
    EXPECT_EQ(100, member.mainParam.addAttackDamage);
    // Five drops are two above three: 100 + 2 * 25.
    EXPECT_EQ(150, member.subParam.addAttackDamage);
}

TEST_F(Members, SkillsMultiplyTheAttack)
{
    const auto attack = [&] {
        // Without the reset the next group would be added to the previous result.
        battle.member(0).resetMainAttack();
        battle.member(0).addAttackDamage(1, 4, 1);
        return battle.member(0).mainParam.addAttackDamage;
    };
    // The middle number is the turns a grant lasts, the last its factor, with 100000 for 1.
    battle.member(0).skillAtkUpWithSerialIds = {{2, 1, 120000}, {3, 2, 120000}};
    EXPECT_EQ(180, attack()); // 125, 150, 180
    battle.member(0).setSkillAttackUpPercent(150000);
    battle.member(0).setSkillAttackUpTurn(1);
    // Fractions are cut after each factor: 187.5 to 187, 224.4 to 224, 268.8 to 268.
    EXPECT_EQ(268, attack()); // 187, 224, 268
    battle.team().setSkillRegionDamageUp(1, 200000, 1);
    // The region's factor comes last, on the cut value: 268 * 2. Doubling 268.8 first would give
    // 537.
    EXPECT_EQ(536, attack());
    // Ends what had one turn to go: the percentage, the region's factor and one of the grants. 125
    // * 1.2 = 150 remains.
    battle.team().endTurn(0, true, true);
    EXPECT_EQ(150, attack()); // one of the grants is left
}

// Each combo after the first adds a quarter of the base: ten give 100 * (1 + 9 * 0.25) = 325.
// Multiplying the previous result instead would make 187.5 of three combos, not 150.
TEST_F(Members, CombosMultiplyTheAttack)
{
    PuzzleMyChr& member = battle.member(0);
    const struct {
        int combo, attack;
    } cases[] = {{0, 100}, {1, 100}, {2, 125}, {3, 150}, {10, 325}};
    for (const auto& c : cases) {
        member.resetMainAttack();
        member.addAttackDamage(1, 3, 1);
        for (int combo = 2; combo <= c.combo; ++combo) { // counted one by one, always from the same base
            member.setCalcAttack(combo);
            settle();
        }
        EXPECT_EQ(c.attack, member.mainParam.addAttackDamage) << c.combo << " combos";
    }

    // Builds on the 325 left by the last case: 325 * 1.5 = 487.5, rounded up.
    member.mainParam.leaderAtkUp = true;
    member.mainParam.leaderAtkUpRate = 1.5f;
    member.setCalcSkillAttack();
    settle();
    EXPECT_EQ(488, member.mainParam.addAttackDamage); // 487.5
}

// Main attacks leave in the order of the members, not in that of gathering, and the sub attack
// follows, each 0.2 s after the one before.
TEST_F(Members, SetOutOneAfterTheOther)
{
    battle.member(3).addAttackDamage(8, 3, 1);
    battle.member(1).addAttackDamage(2, 3, 1);
    battle.member(1).addAttackDamage(4 << SUB, 3, 0);
    attack();
    EXPECT_THAT(view.times, ElementsAre(Pair(1, 0), Pair(3, 2), Pair(1, 4)));
    EXPECT_EQ(300, lost(0));
    EXPECT_FALSE(battle.team().setTypeAttack());
}

TEST_F(Members, AttackWithTheirSubAttributeAlone)
{
    constexpr int SWORD = 1, FOREST = 2;
    battle.member(1).addAttackDamage(4 << SUB, 3, 0);
    attack();
    EXPECT_EQ(100, lost(0));
    // Effects come five to a weapon, one for each colour, so this is HIT + 5 * 1 + 2 = HIT + 7.
    EXPECT_THAT(view.effects, ElementsAre(PuzzleEffect::HIT + 5 * SWORD + FOREST)) << "the hit has its colour";
    EXPECT_FALSE(battle.member(1).isAbleSubAttack());
}

TEST_F(Members, ASkillHitsEveryEnemyAsOftenAsItSays)
{
    battle.member(0).skillAllAttack({.region = 1, .attack = 100, .hits = 3});
    settle();
    EXPECT_EQ(300, lost(0));
    EXPECT_EQ(300, lost(1));
    // Aims at a single enemy: 2 * 50 on top of the 300 already lost.
    EXPECT_TRUE(battle.member(0).skillAttack({.region = 1, .attack = 50, .hits = 2}));
    settle();
    EXPECT_EQ(400, lost(0));
    EXPECT_TRUE(battle.member(0).isStopDamageNum());
}

TEST_F(Members, AShieldTakesAttacksOnAll)
{
    battle.enemy(1).setCoverUpTrun(2);
    battle.enemy(1).setCoverUpMagnification(50000);
    battle.manager->setTargetIndex(1);
    battle.member(0).skillAllAttack({.region = 1, .attack = 100});
    settle();
    EXPECT_EQ(0, lost(0));
    EXPECT_EQ(100, lost(1));
    // Five drops make it an attack on all, which the shield must draw to itself as it did with the
    // skill: 100 + 150 = 250.
    battle.member(0).addAttackDamage(1, 5, 1); // 150
    attack();
    EXPECT_EQ(0, lost(0));
    EXPECT_EQ(250, lost(1));
}

TEST_F(Members, LateAttacksAreForgottenWithTheLastEnemy)
{
    battle.member(1).addAttackDamage(2, 3, 1);
    battle.member(1).addAttackDamage(4 << SUB, 3, 0);
    // The attacks are gathered before the enemies fall, so they are still pending when attack()
    // begins.
    battle.enemy(0).setHp(0);
    battle.enemy(1).setHp(0);
    attack();
    EXPECT_TRUE(view.orders.empty());
    // Clearing them keeps old attack from being added to the next groups.
    EXPECT_FALSE(battle.member(1).isAbleMainAttack() || battle.member(1).isAbleSubAttack());
}

TEST_F(Members, AResumedOneDrawsWhatItWouldHaveDrawn)
{
    // Another seed, so equal draws can only come from the two values copied below.
    Battle resumed(world(), 77);
    PuzzleMyChr &live = battle.member(2), &later = resumed.member(2);
    // Moves the live member on from its starting state before its seeds are taken.
    live.endTurn();
    later.setMyChrTurnSeed(live.getMyChrTurnSeed());
    later.setSeedOfMyChrTurnSeed(live.getSeedOfMyChrTurnSeed());
    for (int turn = 0; turn < 5; ++turn) {
        // Both make the same calls in the same order, since each may draw and so move the seed.
        for (PuzzleMyChr* member : {&live, &later}) {
            member->initTurnBegin();
            member->initForMovePuzzleActionStateAlignCheck();
            member->endTurn();
        }
        EXPECT_EQ(live.getMyChrTurnSeed(), later.getMyChrTurnSeed()) << turn;
    }
}

TEST_F(Members, ALeaderAndAHelperAreNamed)
{
    const int flags[] = {1, 0, 0, 0, 2};
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i) {
        EXPECT_EQ(flags[i], battle.member(i).getChrFlag());
        EXPECT_EQ(i == 0, battle.member(i).isLeader());
    }
}

// The option only changes how combos are counted. The sub-attribute's soldier is the last of each group.
TEST(Combos, CountTheSameInBothPresentations)
{
    // Returns three numbers a turn: the team's HP and that of both enemies. A battle that ends
    // sooner gives a shorter list and so differs too.
    const auto play = [](int seed, bool isShort) {
        BattleWorld world;
        world.row("character_data", BattleWorld::cardId(1), R"({"region_2": 3})")
            .row("character_data", BattleWorld::cardId(2), R"({"region_2": 1, "default_atk": 333})");
        for (const char* enemy : {"EN0001", "EN0002"})
            world.row("enemy_data", enemy, R"({"hp": 20000, "atk": 100})");
        Battle battle(world, seed);
        QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->comboEffectOn = isShort;
        std::vector<int> hp;
        EXPECT_TRUE(battle.toPlayer());
        for (int turn = 0; turn < 12 && !battle.isOver(); ++turn) {
            battle.drag({{turn % 6, 0}, {turn % 6, 1}, {turn % 6, 2}, {(turn + 1) % 6, 2}, {(turn + 1) % 6, 3}});
            if (!battle.toPlayer()) {
                // Not an ASSERT, which would need a lambda returning void and would skip the reset
                // of the option below.
                ADD_FAILURE() << "seed " << seed << " hangs in step " << battle.steps.getStep();
                break;
            }
            hp.insert(hp.end(), {battle.team().getHp(), battle.enemy(0).getHp(), battle.enemy(1).getHp()});
        }
        // The option is shared by the whole process, so it must not stay changed for later tests.
        QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->comboEffectOn = true;
        return hp;
    };
    for (int seed = 1; seed <= 20; ++seed)
        ASSERT_EQ(play(seed, true), play(seed, false)) << "seed " << seed;
}
