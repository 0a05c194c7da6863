/*
 * Checks which enemies a wave brings, what they drop and what a won battle gives. waveOf() writes
 * a wave as a short text, so whole waves can be compared or counted over many seeds. DungeonSelect
 * and DungeonClearInfo hold state outside the battle: tests set their inputs and read the gains
 * there, and some clear DungeonSelect at the end.
 */
#include "engine/core/Text.h"
#include "tests/battle/Battle.h"

#include <gmock/gmock.h>

// The enemies by their places, each with what it drops: "1 2c" for a card of the second.
static std::string waveOf(const Battle& battle)
{
    std::string text;
    for (const auto& enemy : battle.enemies().getEnemyMons()) {
        const PuzzleEnemyChr::Drops& drops = enemy->drops();
        // The last character of the id names the enemy, EN0002 as 2. Of several drops only one
        // shows: a card before an item before treasure.
        text += engine::format("%s%c%s", text.empty() ? "" : " ", enemy->data().id.back(),
            drops.card       ? "c"
            : drops.item     ? "i"
            : drops.treasure ? "t"
                             : "");
    }
    return text;
}

static BattleWorld dropWorld()
{
    BattleWorld world;
    world.row("character_data", "CH0001", R"({"get_item": "IT0001"})");
    for (const char* enemy : {"EN0001", "EN0002"})
        world.row("enemy_data", enemy, R"({"drop_character": "CH0002"})");
    return world;
}

TEST(Waves, AreDrawnByTheirWeights)
{
    static constexpr int SEEDS = 200;
    // Weights are in hundred-thousandths. In the second pattern a card falls in 25% of the waves,
    // always from the first enemy, and an item in 50%, from the second, which leaves 25% without a
    // drop. In the third a treasure falls each time, split 20 to 80.
    const struct {
        const char* pattern;
        std::map<std::string, int> percent;
    } PATTERNS[] = {
        {R"({"placement": 0})", {{"1 2", 50}, {"2 1", 50}}},
        {R"({"character_drop_total": 25000, "item_drop_total": 50000, "character_drop_01": 100000, "item_drop_02": 100000})",
            {{"1c 2", 25}, {"1 2i", 50}, {"1 2", 25}}},
        {R"({"treasure_drop_total": 100000, "treasure_drop_01": 20000, "treasure_drop_02": 80000})",
            {{"1t 2", 20}, {"1 2t", 80}}},
    };
    for (const auto& c : PATTERNS) {
        const BattleWorld world = dropWorld().row("battle_pattern", "BP0001", c.pattern);
        std::map<std::string, int> seen;
        for (int seed = 1; seed <= SEEDS; ++seed) {
            Battle battle(world, seed * 7919);
            battle.manager->createEnemyChr();
            const std::string wave = waveOf(battle);
            // Creating the wave again in the same battle must not draw a different one.
            battle.manager->createEnemyChr();
            ASSERT_EQ(wave, waveOf(battle)) << "the same seed";
            ++seen[wave];
        }
        // Equal sizes rule out waves that aren't in the list; one that never came counts as 0 and
        // fails below.
        EXPECT_EQ(c.percent.size(), seen.size()) << c.pattern;
        for (const auto& [wave, percent] : c.percent)
            EXPECT_NEAR(percent, 100 * seen[wave] / SEEDS, 10) << wave;
    }
}

TEST(Waves, ComeAsTheServerSays)
{
    Battle battle(dropWorld());
    PuzzleBattleParam* const wave = PuzzleBattleParam::create();
    wave->setBattlePattern("BP0001");
    wave->setEnemyIDs({"EN0002", "EN0002", "EN0001"});
    wave->setDropType(1);
    wave->setDropEnemyIndex(2);
    DungeonSelect::puzzleServerData->setIsFlag(true);
    DungeonSelect::puzzleServerData->setBattleParams({wave});
    battle.manager->createEnemyChr();
    EXPECT_EQ("2 2 1i", waveOf(battle));
    DungeonSelect::clear();
}

TEST(Victory, OverAnEnemyGivesItsExperienceAndTheCampaignsCoins)
{
    Battle battle{BattleWorld()};
    ASSERT_TRUE(battle.toPlayer());
    // Twice the coins: the enemy's 5 become 10, while the 7 experience stay as they are.
    DungeonSelect::getCoinPer = 200000;
    battle.enemy(0).addDamage(500);
    EXPECT_EQ(7, DungeonClearInfo::getExp);
    EXPECT_EQ(2 * 5, DungeonClearInfo::getCoin);
    DungeonSelect::clear();
}

TEST(Victory, AddsUpWhatItGives)
{
    using Info = DungeonClearInfo;
    // 99 experience stay below the 100 of rank 2, and coins stop at 999,999,999. The event SQ0002
    // has two areas, so winning SA0002 alone gives no gem, although its goal_flag is 1; SA0001 is
    // the only one of its event.
    const struct {
        const char *what, *quest, *area;
        int exp, coins, tutorial;
        std::vector<int> expected; // rank, stamina limit, coins, gems
    } CASES[] = {
        {"a plain area", "QS0001", "AR0001", 99, 30, 0, {1, 10, 30, 0}},
        {"a new rank", "QS0001", "AR0001", 100, 0, 0, {2, 12, 0, 0}},
        {"too many coins", "QS0001", "AR0001", 0, 1'500'000'000, 0, {1, 10, 999'999'999, 0}},
        {"a quest's goal", "QS0001", "AR0002", 0, 0, 0, {1, 10, 0, 1}},
        {"the last area of an event", "SQ0001", "SA0001", 0, 0, 0, {1, 10, 0, 1}},
        {"one of two", "SQ0002", "SA0002", 0, 0, 0, {1, 10, 0, 0}},
        {"the second lesson", "QS0001", "AR0001", 0, 0, 2, {1, 10, 0, 4}},
    };
    static constexpr char MASTER[] = R"({
        "user": {"user_rank_exp": {"UR000001": {"accumulate_exp": 0, "max_stamina_num": 10},
            "UR000002": {"accumulate_exp": 100, "max_stamina_num": 12}, "UR000003": {"accumulate_exp": 900}}},
        "scenario": {"area_data": {"AR0001": {"goal_flag": 0}, "AR0002": {"goal_flag": 1}},
            "special_area_data": {"SA0001": {"quest_id": "SQ0001"}, "SA0002": {"quest_id": "SQ0002", "goal_flag": 1},
                "SA0003": {"quest_id": "SQ0002"}}}})";
    for (const auto& c : CASES) {
        Battle battle(BattleWorld(), 1, nullptr, c.tutorial);
        QNMasterDataManager::sharedMasterDataManager()->loadMasterData(MASTER);
        DungeonSelect::questId = c.quest;
        DungeonSelect::areaId = c.area;
        // The gains are set after the dungeon is initialised and before setClearInfo(), which
        // turns them into rank, stamina limit and coins.
        battle.manager->initGameDungeon();
        Info::getExp = c.exp;
        Info::getCoin = c.coins;
        battle.manager->setClearInfo();
        EXPECT_EQ(c.expected, (std::vector<int>{Info::nextRank, Info::nextStaminaMax, Info::totalCoin, Info::getStone}))
            << c.what;
    }
}
