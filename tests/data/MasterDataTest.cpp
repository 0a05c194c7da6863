/*
 * Loads small documents into the shared master data manager and reads the rows back through its
 * getters. A getter fills the caller's record and returns whether it found a row; on the way it
 * derives values such as attribute bits and puts defaults in place of missing fields. Each test
 * loads its own sections first, because the manager keeps the rows of the last good document.
 */
#include "common/Json.h"
#include "engine/java/Java.h"
#include "framework/QNMasterDataManager.h"
#include "util/QNRandom.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static QNMasterDataManager* load(const std::string& sections)
{
    QNMasterDataManager* master = QNMasterDataManager::sharedMasterDataManager();
    // An empty argument becomes "{}", which still counts as a valid document.
    EXPECT_TRUE(master->loadMasterData("{" + sections + "}"));
    return master;
}

TEST(MasterData, ReadsCardsWithTheirDerivedAttributesAndDefaults)
{
    QNMasterDataManager* master = load(R"("character": {"character_data": {
        "CH1": {"no": 12, "name": "水の騎士", "region_1": 3, "region_2": 5, "max_level": 40.9, "exp": "many"},
        "CH2": {"region_1": 0, "group": "g", "state_type": 4}}})");
    MasterCharacterData card;
    ASSERT_TRUE(master->getCharacterData("CH1", &card));
    EXPECT_EQ("水の騎士", card.name);
    // Attributes count from 1, and the second one sits five bits higher: 3 sets bit 2, which is
    // 0x004, and 5 sets bit 4, which moved up by five is 0x200.
    EXPECT_EQ(0x204, card.region);
    // A fraction is cut off, text in place of a number gives 0, and a missing state_type gives -1.
    EXPECT_EQ(40, card.max_level);
    EXPECT_EQ(0, card.exp);
    EXPECT_EQ(-1, card.state_type);

    EXPECT_FALSE(master->getCharacterData("CH3", &card));
    EXPECT_EQ(12, card.no) << "a miss leaves the record as it is";
    ASSERT_TRUE(master->getCharacterData("CH2", &card));
    EXPECT_EQ(0, card.region);
    EXPECT_EQ(4, card.state_type);
}

TEST(MasterData, SumsUpTheAttributesAndTypesOfSkills)
{
    QNMasterDataManager* master = load(R"("character": {
        "skill_data": {"SK1": {"region_1": 2, "region_2": 1}},
        "leader_skill_data": {"LS1": {"region_1": 1, "region_2": 1, "region_3": -1, "region_4": 5, "region_5": 0,
            "type_1": 0, "type_2": 7, "type_6": 3}}})");
    MasterSkillData skill;
    ASSERT_TRUE(master->getSkillDataFromIndex(0, &skill));
    EXPECT_EQ(2 | 0x20, skill.region);
    // region_set puts the attributes into the same low bits without the shift, so 2 and 1 give 2 |
    // 1.
    EXPECT_EQ(3, skill.region_set);
    EXPECT_EQ("null", skill.skill_id);
    EXPECT_FALSE(master->getSkillDataFromIndex(-1, &skill));
    EXPECT_FALSE(master->getSkillDataFromIndex(1, &skill));

    MasterLeaderSkillData leader;
    ASSERT_TRUE(master->getLeaderSkillData("LS1", &leader));
    // region takes the first two attributes. region_set merges the bits 1, 1 and 16 into 0x11,
    // while region_sum adds them and so counts the repeated one twice. The attributes -1 and 0 add
    // nothing.
    EXPECT_EQ(1 | 0x20, leader.region);
    EXPECT_EQ(0x11, leader.region_set);
    EXPECT_EQ(1 + 1 + 16, leader.region_sum);
    // Types count from 0, unlike attributes: 0 gives 1, 3 gives 8, and 7 sets no bit.
    EXPECT_EQ(1 | 8, leader.type_set);
    EXPECT_EQ(1, leader.value_2);
}

TEST(MasterData, OrdersCardsByTheirNumber)
{
    QNMasterDataManager* master = load(R"("character": {"character_data": {
        "A": {"no": 30}, "B": {"no": 0}, "C": {"no": 7}, "D": {"no": 30}, "E": {}}})");
    // Index 1 is the lowest number above 0, C with 7, and then comes A with 30. Index 4 still
    // gives A, and 5, the number of rows, finds nothing.
    const struct {
        int index;
        std::string id;
    } cases[] = {{-1, ""}, {0, ""}, {1, "C"}, {2, "A"}, {4, "A"}, {5, ""}};
    for (const auto& c : cases) {
        MasterCharacterData card;
        std::string id;
        EXPECT_EQ(!c.id.empty(), master->getCharacterDataFromIndex(c.index, &card, id)) << c.index;
        EXPECT_EQ(c.id, id) << c.index;
    }
}

TEST(MasterData, FindsWhatReplacesASkill)
{
    // One section serves two lookups. LS1 is matched by its id and by the quest in value_1, while
    // the rows of SK1 together form one table, whose ratios add up to 100 here.
    QNMasterDataManager* master = load(R"("character": {"strange_data": {
        "1": {"id": "LS1", "value_1": "SQ1", "value_2": "LS9"},
        "2": {"id": "SK1", "no": 1, "value_1": "SK5", "ratio": 30},
        "3": {"id": "SK1", "no": 2, "value_1": "SK6", "ratio": 70}}})");
    MasterLeaderDataForSpecificQuest other;
    EXPECT_TRUE(master->getLeaderSkillForSpecificQuest("LS1", "SQ1", &other));
    EXPECT_EQ("LS9", other.value_2);
    EXPECT_FALSE(master->getLeaderSkillForSpecificQuest("LS1", "SQ2", &other));
    EXPECT_EQ("null", other.leader_skill_id);

    MasterRandomSkillTable table;
    EXPECT_TRUE(master->getRandomSkillData("SK1", &table));
    ASSERT_EQ(2, table.elements.size());
    EXPECT_EQ("SK5", table.elements[0].value_1);
    EXPECT_EQ(70, table.elements[1].ratio);
}

TEST(MasterData, KnowsTheFamilyOfAQuest)
{
    QNMasterDataManager* master = load(R"("scenario": {
        "quest_data": {"QS1": {"name": "森", "sort_priority": 3}},
        "advanced_quest_data": {"AQ1": {"sort_priority": 3}},
        "special_quest_data": {"SQ1": {"type": 2, "event_id": "E1"}, "SQ2": {"type": 5}},
        "special_area_data": {"SA1": {"quest_id": "SQ1", "group_01": 11, "group_10": 20}},
        "rank_release_area": {"RR000001": {"release_rank": 5}, "RR000002": {"release_rank": 10, "area_id": "AR2"}}})");
    MasterQuestData quest;
    // A special quest returns its own type, so SQ1 gives 2 and SQ2 gives 5. SQ1 has to stay the
    // last case with an event, since the check after the loop reads what it left in the shared
    // record.
    const std::pair<std::string, int> cases[] = {
        {"QS1", 0}, {"AQ1", 1}, {"SQ1", 2}, {"SQ2", 5}, {"QS2", -1}, {"SQ3", -1}, {"", -1}};
    for (const auto& [id, family] : cases)
        EXPECT_EQ(family, QNMasterDataManager::getQuestCommonData(id, &quest)) << id;
    EXPECT_EQ("E1", quest.event_id) << "a quest without an event leaves the caller's value";

    EXPECT_TRUE(master->getQuestData("QS1", &quest));
    // A normal quest reads 0 although its row says 3.
    EXPECT_EQ(0, quest.sort_priority);
    EXPECT_TRUE(master->getAdvancedQuestData("AQ1", &quest));
    EXPECT_EQ(3, quest.sort_priority);

    MasterAreaData area;
    ASSERT_TRUE(master->getAreaCommonData("SA1", &area));
    EXPECT_EQ(11, area.group[0]);
    EXPECT_EQ(20, area.group[9]);

    MasterRankReleaseAreaData release;
    EXPECT_TRUE(master->getRankReleaseAreaData(1, &release));
    // Next means strictly above the given rank: 5 leads to the row for 10, and 10 leads to none.
    EXPECT_TRUE(master->getNextRankReleaseAreaData(5, &release));
    EXPECT_EQ("AR2", release.area_id);
    EXPECT_FALSE(master->getNextRankReleaseAreaData(10, &release));
}

TEST(MasterData, DrawsBattlePatternsByWeight)
{
    QNMasterDataManager* master = load(R"("scenario": {"enemy_data": {"EN1": {"name": "蛇", "skill_id_05": "ES1"}},
        "battle_pattern": {
        "A": {"group": 3, "probability": 30000, "enemy_01": "EN1", "enemy_02": "null", "treasure_drop_05": 2},
        "B": {"group": 3, "probability": 20000}, "C": {"group": 4, "probability": 100000}}})");
    for (int seed = 0; seed < 200; ++seed) {
        QNRandom::setSeed(seed);
        const int draw = QNRandom::after(seed) % 100000;
        std::string id = "old";
        EXPECT_TRUE(master->randSelectBattlePatternData(3, &id));
        // The weights work as running sums out of 100000: A takes draws up to 30000 and B those up
        // to 30000 + 20000, so 45000 gives B. A draw of 70000 is above both: the call still
        // returns true but leaves the id untouched.
        EXPECT_EQ(draw <= 30000 ? "A" : draw <= 50000 ? "B" : "old", id) << draw;
    }

    MasterBattlePattenData pattern;
    ASSERT_TRUE(master->getBattlePatternData("A", &pattern));
    EXPECT_EQ("EN1", pattern.enemy[0].id);
    EXPECT_EQ(2, pattern.enemy[4].treasure_drop);
    // The "null" enemy is left out, the name comes from enemy_data, and C belongs to another
    // group.
    EXPECT_EQ(R"({"A":{"enemy_01":{"enemy_id":"EN1","name":"蛇"}},"B":{}})",
        picojson::value(master->getBattlePatternDataFromGroupId(3)).serialize());

    MasterEnemyData enemy;
    ASSERT_TRUE(master->getEnemyData("EN1", &enemy));
    EXPECT_EQ("ES1", enemy.skill[4].id);
    EXPECT_EQ("null", enemy.attack_voice);
}

TEST(MasterData, FindsTheMusicOfABattle)
{
    QNMasterDataManager* master = load(R"("scenario": {"bgm_set_data": {
        "1": {"id": "AR1", "battle_count": "2", "bgm": "none"}, "2": {"id": "AR1", "battle_count": "3-5", "bgm": "a"},
        "3": {"id": "AR1", "battle_count": "5-6", "bgm": "b"}}})");
    // Ranges include both ends, and 5 lies in two of them, where the earlier row wins. Battle 2
    // has a row, but its "none" is reported as no music.
    const std::pair<int, std::string> cases[] = {{2, ""}, {3, "a"}, {5, "a"}, {6, "b"}, {7, ""}};
    for (const auto& [battle, music] : cases) {
        MasterBgmSetData bgm;
        EXPECT_EQ(!music.empty(), master->getBgmSetData("AR1", battle, &bgm)) << battle;
        EXPECT_EQ(music, bgm.bgm) << battle;
    }
}

TEST(MasterData, ShowsMissingRowsThatMustBeThere)
{
    QNMasterDataManager* master = load("");
    engine::java::replaceMethod("AlertBox", "show", [](const auto&) { return engine::java::Value(); });
    // Empties the record of calls, so that the count below starts from zero.
    engine::java::takeCalls();
    MasterProductData product;
    MasterEnemySkillData skill;
    // The id "null" fails silently, so the one recorded call comes from ES9.
    EXPECT_FALSE(master->getProductData("null", &product));
    EXPECT_FALSE(master->getEnemySkillData("ES9", &skill));
    const auto calls = engine::java::takeCalls();
    // Has to come before the ASSERT, which leaves the test on failure and would keep the
    // replacement for later tests.
    engine::java::clearReplacements();
    ASSERT_EQ(1, calls.size());
    EXPECT_EQ("not found id : ES9", std::get<std::string>(calls[0].arguments[0]));
    EXPECT_EQ("getQuestEnemySkillData", std::get<std::string>(calls[0].arguments[1]));
}

TEST(MasterData, ADamagedDocumentLeavesTheOldOne)
{
    QNMasterDataManager* master = load(R"("user": {"user_rank_exp": {"UR000001": {"accumulate_exp": 5}},
        "product_data_android": {"P1": {"price": 120}, "P2": {}}}, "metadata": {"version": "1.2"})");
    // A cut-off object, a value that is no object and an empty text are each refused without
    // touching the loaded rows.
    for (const char* text : {"{\"user\": {", "7", ""})
        EXPECT_FALSE(master->loadMasterDataFromJsonString(text));
    EXPECT_EQ(1, master->getUserRankExpDataNum());
    std::vector<MasterProductData> products(2);
    // getProducts() appends to the vector and returns its new size: 2 + 2 = 4, so P1 is at index
    // 2.
    EXPECT_EQ(4, master->getProducts(products));
    EXPECT_EQ(120, products[2].price);
    MasterMetaData meta;
    EXPECT_TRUE(master->getMetaData(&meta));
    EXPECT_EQ("1.2", meta.version);
}
