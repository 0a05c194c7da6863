/*
 * Builds quest lists from a small master document and a small save and checks which quests and
 * areas are open. QNCommon decides by date, weekday or ticket whether a quest is open; QuestData
 * combines that with the saved state and clear count of each area and then turns its lists into
 * rows for the screens. The two documents and the static holders are shared, so each test loads
 * both documents and resets the holders it depends on.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Values.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "master/QuestData.h"
#include "records/AreaStepAnime.h"
#include "records/CampaignDataList.h"
#include "records/DungeonSelect.h"
#include "records/GuerrillaQuestList.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

// Adds the outer braces and section names, so callers pass just the rows. A failed ASSERT leaves
// this helper but not the test that called it.
static void load(const std::string& scenario, const std::string& areas, const std::string& cards = "")
{
    ASSERT_TRUE(QNMasterDataManager::sharedMasterDataManager()->loadMasterData(
        "{\"scenario\": {" + scenario + "}, \"character\": {\"character_data\": {" + cards + "}}}"));
    QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString("{\"areas\": {" + areas + "}}");
}

// Works for quests and for areas, since both have an id.
static std::vector<std::string> ids(const auto& rows)
{
    std::vector<std::string> result;
    for (const auto& row : rows)
        result.push_back(row.id);
    return result;
}

TEST(QuestOpening, FollowsJapaneseDatesAndWeekdays)
{
    // "null" leaves that side of the period open. A release_value of 1 stands for Monday and 7 for
    // Sunday, 8 covers Saturday and Sunday, and 9 matches no day.
    load(R"("quest_data": {
        "FROM": {"release": -1, "start_time": "2014/01/01 12:00:00", "end_time": "null"},
        "TO": {"release": 0, "start_time": "null", "end_time": "2014/01/01 12:00:00"},
        "MONDAY": {"release": 0, "release_value": 1}, "SUNDAY": {"release": 0, "release_value": 7},
        "WEEKEND": {"release": 0, "release_value": 8}, "NEVER": {"release": 0, "release_value": 9}})",
        "");
    constexpr int64_t NOON = 1388545200; // 2014-01-01 12:00 in Japan, a Wednesday
    constexpr int64_t DAY = 86400, HOUR = 3600, MIDNIGHT = NOON - 12 * HOUR;
    // Start and end both belong to the period, so FROM opens at NOON itself and TO closes one
    // second after it. Five days after Wednesday's midnight it is Monday in Japan but still Sunday
    // in UTC, so the day has to be taken from Japanese time. The reported end is the last second
    // of the day, or of Sunday for a weekend.
    const struct {
        const char* id;
        int64_t now;
        int open;
        int64_t end;
    } cases[] = {{"FROM", NOON - 1, 0, -1}, {"FROM", NOON, 1, -1}, {"TO", NOON, 1, NOON}, {"TO", NOON + 1, 0, -1},
        {"MONDAY", MIDNIGHT + 5 * DAY, 1, MIDNIGHT + 6 * DAY - 1}, {"MONDAY", MIDNIGHT + 5 * DAY - 1, 0, -1},
        {"SUNDAY", MIDNIGHT + 5 * DAY - 1, 1, MIDNIGHT + 5 * DAY - 1}, {"SUNDAY", MIDNIGHT + 5 * DAY, 0, -1},
        {"WEEKEND", NOON + 2 * DAY, 0, -1}, {"WEEKEND", NOON + 3 * DAY - 2 * HOUR, 1, MIDNIGHT + 5 * DAY - 1},
        {"WEEKEND", NOON + 4 * DAY, 1, MIDNIGHT + 5 * DAY - 1}, {"NEVER", NOON + 6 * DAY, 0, -1},
        {"UNKNOWN", NOON, 0, -1}};
    for (const auto& c : cases) {
        QNCommon::setServerClock(c.now);
        // Starts at -1 for each case, the value expected when a quest is closed or has no end.
        int64_t end = -1;
        EXPECT_EQ(c.open, QNCommon::releaseQuestId(c.id, &end)) << c.id << " " << c.now - NOON;
        EXPECT_EQ(c.end, end) << c.id << " " << c.now - NOON;
    }
    QNCommon::setServerClock(-1);
}

TEST(QuestOpening, TicketsAndLimitedTimesHaveLists)
{
    load(R"("special_quest_data": {"SQ1": {"release": 1}, "SQ2": {"release": 2}})", "");
    QNCommon::setServerClock(5000);
    // SQ1 has release 1 and is looked up here. Its first period has not begun at 5000, so the
    // search has to go on to the second, where -1 means no limit; end then changes from 7 to -1.
    GuerrillaQuestList::guerrillaList = {{6000, 7000, "SQ1"}, {-1, -1, "SQ1"}};
    GuerrillaTicketQuestList::clear();
    int64_t end = 7;
    EXPECT_EQ(QNCommon::QUEST_OPEN, QNCommon::releaseQuestId("SQ1", &end));
    EXPECT_EQ(-1, end);
    EXPECT_EQ(QNCommon::QUEST_NEEDS_TICKET, QNCommon::releaseQuestId("SQ2", &end));
    EXPECT_EQ(0, end);
    // SQ2 has release 2 and needs an entry in the ticket list. Its end of 5000 equals the clock
    // and still counts as open.
    GuerrillaTicketQuestList::updateGuerrillaTicketData("SQ2", 4000, 5000);
    EXPECT_EQ(QNCommon::QUEST_OPEN, QNCommon::releaseQuestId("SQ2", &end));
    EXPECT_EQ(5000, end);
    QNCommon::setServerClock(-1);
}

// story_type is the chapter, so chapter 1 has QS1 and QS3, and QS3 can never open because of its
// release_value 9. A clear_volume of -1 sets no limit, while 3 closes an area after three clears.
static const char NORMAL[] = R"("quest_data": {
        "QS1": {"name": "森の門", "story_type": 1, "release": -1}, "QS2": {"story_type": 2, "release": -1},
        "QS3": {"story_type": 1, "release": 0, "release_value": 9}},
    "area_data": {
        "AR10000111": {"quest_id": "QS1", "goal_flag": 1, "clear_volume": -1, "stamina_cost": 5},
        "AR10000211": {"quest_id": "QS1", "clear_volume": 3, "stamina_cost": 4},
        "AR10000311": {"quest_id": "QS1", "clear_volume": -1},
        "AR20000111": {"quest_id": "QS2", "clear_volume": -1}, "AR30000111": {"quest_id": "QS3"}})";

TEST(NormalQuests, ListTheOpenAreasOfAChapter)
{
    load(NORMAL, R"("AR10000111": {"state": 2, "stepAnime": 1}, "AR10000211": {"state": 2, "cnt": 3},
        "AR10000311": {"state": 1}, "AR20000111": {"state": 1}, "AR30000111": {}, "AR90000111": {}, "AA1": {})");
    QuestData::QuestList list;
    int chapters = 0;
    QuestData::createNormalData(list, 1, &chapters);
    // AR10000211 has been cleared 3 times out of 3 and drops out below. AR90000111 has no master
    // row, and AA1 is no area of a normal quest.
    EXPECT_EQ(2, chapters);
    ASSERT_THAT(ids(list), ElementsAre("QS1"));
    EXPECT_EQ("森の門", list[0].name);
    EXPECT_EQ(2, list[0].state);
    EXPECT_EQ(1, list[0].stepAnime);
    EXPECT_EQ("AR10000111", list[0].stepAnimeAreaId);
    EXPECT_THAT(ids(list[0].areaList), ElementsAre("AR10000111", "AR10000311"));

    int chapter;
    bool cleared;
    QuestData::getNormalQuestProgress(chapter, cleared);
    EXPECT_EQ(1, chapter);
    EXPECT_FALSE(cleared);

    // AR10000311 left the quest at 2 while its own state was 1; with state 0 it pulls the quest
    // down to 0. The list is reused, so creating it has to replace the old rows.
    load(NORMAL, R"("AR10000111": {"state": 2}, "AR10000311": {"state": 0}, "AR20000111": {"state": 2})");
    QuestData::createNormalData(list, 1);
    EXPECT_EQ(0, list[0].state) << "the last area that decides wins";

    load(NORMAL, R"("AR10000111": {"state": 2}, "AR20000111": {"state": 2}, "AR90000111": {"state": 0})");
    QuestData::getNormalQuestProgress(chapter, cleared);
    // With both chapters done the progress moves on to 3, though no quest has that story_type. The
    // unknown AR90000111 with state 0 does not hold it back.
    EXPECT_EQ(3, chapter);
    EXPECT_TRUE(cleared);
}

TEST(NormalQuests, BecomeRowsForTheScreens)
{
    load(NORMAL, R"("AR10000111": {"state": 2}, "AR10000211": {"state": 1})");
    // Type 2 halves the stamina cost: 5 becomes 2.5 and then 3, and 4 becomes 2. The period covers
    // any clock value from 0 on.
    CampaignDataList::questCampaignDataList = {{0, INT64_MAX, "QS1", 2}};
    AreaStepAnime::clear();
    // Selects the quest whose areas become rows.
    DungeonSelect::questId = "QS1";
    QuestData::QuestList list;
    QuestData::createNormalData(list, 1);

    const engine::Array* areas = QuestData::getAreaContentData(list, true);
    ASSERT_EQ(2, areas->count());
    EXPECT_EQ(3, areas->at<engine::Dictionary>(0)->integer("stamina")) << "half, raised to the next whole number";
    EXPECT_EQ(2, areas->at<engine::Dictionary>(1)->integer("stamina"));
    EXPECT_FALSE(areas->at<engine::Dictionary>(0)->boolean("stepAnime"));
    EXPECT_TRUE(areas->at<engine::Dictionary>(1)->boolean("stepAnime"));
    EXPECT_THAT(AreaStepAnime::areaStepAnimeList, ElementsAre("AR10000211"));
    // Building the rows has a side effect: the first call recorded AR10000211 as shown, so the
    // second one no longer asks for its animation.
    EXPECT_FALSE(QuestData::getAreaContentData(list, true)->at<engine::Dictionary>(1)->boolean("stepAnime"));

    // The map row asks for the animation of the quest's goal area, and building it records that
    // area too.
    EXPECT_TRUE(QuestData::getMapContentData(list, true, false)->at<engine::Dictionary>(0)->boolean("stepAnime"));
    EXPECT_THAT(AreaStepAnime::areaStepAnimeList, ElementsAre("AR10000211", "AR10000111"));
    // Both holders are static; the campaign would otherwise go on halving costs in later tests.
    CampaignDataList::clearQuestList();
    DungeonSelect::clear();
}

TEST(EventQuests, ListAreasUpToTheFirstUnclearedOne)
{
    const std::string scenario = R"("special_quest_data": {"SQ1": {"release": -1}, "SQ2": {"release": -1},
            "SQ3": {"release": 2}},
        "special_area_data": {"SA10000111": {"quest_id": "SQ1", "clear_volume": -1},
            "SA10000211": {"quest_id": "SQ1", "clear_volume": -1}, "SA10000311": {"quest_id": "SQ1", "clear_volume": -1},
            "SA30000111": {"quest_id": "SQ3", "clear_volume": -1}, "SA90000111": {"quest_id": "SQ9"}})";
    GuerrillaTicketQuestList::clear();
    QuestData::QuestList list;
    load(scenario, R"("SA10000111": {"state": 2}, "SA10000211": {"state": 1})");
    QuestData::createSpecialData(list);
    // SQ2 has no area and SQ9 has no quest row, so neither is listed. SQ3 is listed without a
    // ticket, and its releaseState tells the screen what is missing.
    ASSERT_THAT(ids(list), ElementsAre("SQ1", "SQ3"));
    // The list ends with the first area that is not cleared, so SA10000311 stays hidden until
    // SA10000211 has state 2, as in the second save.
    EXPECT_THAT(ids(list[0].areaList), ElementsAre("SA10000111", "SA10000211"));
    EXPECT_EQ(0, list[0].state);
    EXPECT_EQ(QNCommon::QUEST_NEEDS_TICKET, list[1].releaseState);

    load(scenario, R"("SA10000111": {"state": 2}, "SA10000211": {"state": 2})");
    QuestData::createSpecialData(list);
    EXPECT_EQ(3, list[0].areaList.size());
}

TEST(CharacterQuests, BelongToACardAndHaveStories)
{
    TemporaryRoots roots;
    // The area gets a second story, made of two files, but no first one.
    for (const char* part : {"_scenario.csv", "_message.csv"})
        engine::files::write(roots.assets + "scenario/AA10000111_second" + part, "x");
    load(R"("advanced_quest_data": {"AQ1": {"release": -1, "sort_priority": 9}, "AQ2": {"release": -1}},
        "advanced_area_data": {"AA10000111": {"quest_id": "AQ1", "clear_volume": 1, "start_text": "null",
            "end_text": "null"}, "AA20000111": {"quest_id": "AQ2", "clear_volume": -1}})",
        R"("AA10000111": {"state": 1, "cnt": 1}, "AA20000111": {})",
        R"("CH1": {"area_id": "AA10000111"}, "CH2": {"area_id": "null"}, "CH3": {})");
    QuestData::QuestList list;
    QuestData::createCharacterData(list, false);
    // AA10000111 may be cleared once and has been, which leaves AQ1 without an open area.
    EXPECT_THAT(ids(list), ElementsAre("AQ2")) << "a used-up area closes";
    // The way leads from the quest to its area and on to the card that names this area in area_id.
    // No card names the area of AQ2.
    EXPECT_EQ("CH1", QuestData::findCharacterIdByQuestId("AQ1"));
    EXPECT_EQ("", QuestData::findCharacterIdByQuestId("AQ2"));

    QuestData::QuestListData quest;
    EXPECT_FALSE(QuestData::getQuestListDataByCharacterId("CH2", quest));
    EXPECT_FALSE(QuestData::getQuestListDataByCharacterId("CH1", quest)) << "its story comes after the battle";
    // The quest is filled in even though the call returned false, so the return value tells
    // whether there is a story to show, not whether a quest was found.
    EXPECT_EQ("AQ1", quest.id);
    // State 2 marks the battle as won, which unlocks the second story.
    SaveAreaData cleared{.state = 2};
    QNSaveDataManager::sharedSaveDataManager()->setAreaData("AA10000111", &cleared);
    EXPECT_TRUE(QuestData::getQuestListDataByCharacterId("CH1", quest));
    EXPECT_FALSE(QuestData::isExistFirstScenarioFile("AA10000111"));

    // Releasing an area that is already saved must not reset it, so its state stays 2. AA30000111
    // is new and is added although it has no master row, which makes 2 + 1 = 3 areas.
    QuestData::releaseCharacterQuestArea("AA10000111");
    QuestData::releaseCharacterQuestArea("AA30000111");
    QNSaveDataManager::sharedSaveDataManager()->getAreaData("AA10000111", &cleared);
    EXPECT_EQ(2, cleared.state);
    EXPECT_EQ(3, QNSaveDataManager::sharedSaveDataManager()->getAreaDataNum());
}
