/*
 * Checks how the save document is read into plain records and written back: players, cards, items,
 * teams and areas. All tests work on one shared manager, so each begins by loading its own JSON.
 * Records are copies: a change reaches the document only through a setter, and a getter's return
 * value tells whether the entry was found.
 */
#include "common/Json.h"
#include "framework/QNSaveDataManager.h"
#include "tests/support/Errors.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static QNSaveDataManager* load(const std::string& json)
{
    QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
    save->loadSaveDataFromJsonString(json);
    return save;
}

TEST(SaveData, FindsTheLowestFreeInventoryNumbers)
{
    QNSaveDataManager* save = load(R"({"character": {"0000": {}, "0001": {}, "0003": {}}, "item": {}})");
    int ids[3];
    // Numbers 0, 1 and 3 are taken, so the gaps are filled from below: 2, then 4 and 5.
    save->getEmptyCharacterInventoryIds(ids, 3);
    EXPECT_THAT(ids, ElementsAre(2, 4, 5));
    EXPECT_EQ(0, save->getEmptyItemInventoryId());
}

TEST(SaveData, ASetterReplacesTheWholeEntry)
{
    QNSaveDataManager* save = load(R"({"player": {"name": "赤い狐", "rank": 12, "secret": 1, "orb": 3}})");
    SavePlayerData player;
    ASSERT_TRUE(save->getPlayerData(&player));
    EXPECT_EQ("赤い狐", player.name);
    EXPECT_EQ(3, player.orb);
    EXPECT_EQ(0, player.ring);

    // A setter writes the complete record, so a caller changing one field must read the entry
    // first; rank 12 survives only because the record carried it.
    player.coin = 500;
    save->setPlayerData(&player);
    ASSERT_TRUE(save->getPlayerData(&player));
    EXPECT_EQ(500, player.coin);
    EXPECT_EQ(12, player.rank);

    load(R"({"character": {"0001": {"serialid": "CH1", "secret": 1}}})");
    // This record was not read first, so the key it knows nothing of disappears from the entry.
    const SaveCharacterData card{"CH2"};
    save->setCharacterData("0001", &card);
    EXPECT_FALSE(save->getCharacterDatas().at("0001").contains("secret"));
}

TEST(SaveData, CardsComeBackAsTheyWereStored)
{
    // Inventory number 12 is the key "0012". A fractional level is cut, not rounded: 7.9 gives 7.
    QNSaveDataManager* save = load(R"({"character": {"0012": {"serialid": "CH1", "lv": 7.9, "favorite": 2}}})");
    SaveCharacterData card;
    ASSERT_TRUE(save->getCharacterDataFromInventoryId(12, &card));
    EXPECT_EQ("CH1", card.serialid);
    EXPECT_EQ(7, card.lv);
    EXPECT_FALSE(card.favorite) << "only 1 is a set flag";

    card.getnew = card.favorite = true;
    card.limit_break = 3;
    save->setCharacterDataFromInventoryId(13, &card);
    // Clears getnew on the stored cards but must leave their other fields, such as favorite, as
    // they were.
    save->clearNewFlagCharacterData();
    SaveCharacterData copy;
    ASSERT_TRUE(save->getCharacterData("0013", &copy));
    EXPECT_TRUE(copy.favorite);
    EXPECT_FALSE(copy.getnew);
    EXPECT_EQ(3, copy.limit_break);

    EXPECT_TRUE(save->removeCharacterDataFromInventoryId(13));
    EXPECT_FALSE(save->removeCharacterDataFromInventoryId(13));
    EXPECT_FALSE(save->getCharacterData("0013", &copy));
    EXPECT_EQ("null", copy.serialid) << "nothing of the earlier card is left";
}

TEST(SaveData, AStackHoldsAtMost99)
{
    QNSaveDataManager* save = load("{}");
    SaveItemData item{.serialid = "IT000001", .count = 150};
    save->setItemData("0000", &item);
    item.count = 60;
    save->setItemData("0001", &item);
    item.count = 30;
    // Adding sums with what is there, 60 + 30 = 90, and starts a new stack at 30 where the number
    // is free. Setting 150 is capped at 99.
    save->addItemData("0001", &item);
    save->addItemData("0002", &item);

    const int expected[] = {99, 90, 30};
    for (int id = 0; id < 3; ++id) {
        save->getItemDataFromInventoryId(id, &item);
        EXPECT_EQ(expected[id], item.count) << id;
    }
    EXPECT_EQ(3, save->getInventoryTotalNum());
}

TEST(SaveData, TeamsAndAreasKnowTheirEmptyPlaces)
{
    QNSaveDataManager* save = load(R"({"team": {"0001": {"leader": 4, "member1": 7}}})");
    SaveTeamData team;
    EXPECT_TRUE(save->getTeamDataFromSlotId(1, &team));
    EXPECT_EQ(4, team.leader);
    EXPECT_EQ(-1, team.member2) << "a place that the server leaves out is empty, not card 0";
    // A failed lookup still resets the record, so the places read before are back at -1.
    EXPECT_FALSE(save->getTeamData(&team));
    for (const auto place : TEAM_PLACES)
        EXPECT_EQ(-1, team.*place);

    // Missions are packed to the front, so the gap before MS2 closes.
    SaveAreaData area{.state = 2, .stepAnime = 1, .cnt = 5, .mission = {"", "MS2", ""}};
    save->setAreaData("AR10000011", &area);
    ASSERT_TRUE(save->getAreaData("AR10000011", &area));
    EXPECT_THAT(area.mission, ElementsAre("MS2", "", ""));
    EXPECT_EQ(5, area.cnt);
    EXPECT_FALSE(save->getAreaData("AR10000012", &area));
    EXPECT_EQ(2, area.state) << "an unknown area leaves the record as it is";
}

TEST(SaveData, ADamagedReplyLeavesTheDocumentAlone)
{
    QNSaveDataManager* save = load(R"({"player": {"team_cnt": 4}, "character": "nonsense"})");
    // A cut-off object, an array and an empty text each log one error, yet the call returns true
    // and the earlier document stays. Callers cannot detect a bad reply by the return value.
    for (const char* text : {"{\"player\": ", "[]", ""})
        EXPECT_TRUE(save->loadSaveDataFromJsonString(text));
    EXPECT_EQ(3, engine::takeErrors().size());
    EXPECT_EQ(4, save->getTeamCount());
    // A character entry that is not an object counts as no cards.
    EXPECT_EQ(0, save->getCharacterDataNum());
    EXPECT_TRUE(save->isLoaded());
}
