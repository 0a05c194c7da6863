/*
 * Feeds small JSON texts to the record holders and checks the lists and counters they end up with.
 * The holders keep their data in static members and the save store is shared, so tests parse, load
 * or clear before they look. Some holders also write into the save store: recording an area
 * animation and writing a gacha result both change it. Tests that fix the server clock set it to
 * -1 at their end.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/net/HttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "master/QuestData.h"
#include "records/AreaStepAnime.h"
#include "records/BadgeData.h"
#include "records/CampaignDataList.h"
#include "records/EventQuestInfo.h"
#include "records/FriendList.h"
#include "records/GachaResultData.h"
#include "records/GuerrillaQuestList.h"
#include "records/LoginBonusRouletteData.h"
#include "records/MypageData.h"
#include "tests/support/Documents.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static picojson::array array(const std::string& text)
{
    return json::array(*json::parse(text));
}

static QNSaveDataManager* load(const std::string& save)
{
    QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(save);
    return QNSaveDataManager::sharedSaveDataManager();
}

TEST(Campaigns, TheFirstOneThatHoldsTheTimeWins)
{
    CampaignDataList::parseQuestCampaignData(array(R"([
        {"commence_date": 1000, "complete_date": 2000, "quest_id": "QS1", "type": 2},
        {"commence_date": 1500, "complete_date": 2500, "quest_id": "QS1", "type": 3}])"));
    // Both ends belong to a period. 2000 lies in both periods and gives 2 from the first row, 2001
    // is past that one and gives 3, and 999 and 2501 lie outside both.
    const std::pair<int, int> cases[] = {{999, -1}, {1000, 2}, {2000, 2}, {2001, 3}, {2501, -1}};
    for (const auto& [time, type] : cases)
        EXPECT_EQ(type, CampaignDataList::checkQuestCampaignType("QS1", time)) << time;
    // The optional third argument receives the end of the period that matched; 2100 lies in the
    // second row alone.
    int64_t end = 0;
    CampaignDataList::checkQuestCampaignType("QS1", 2100, &end);
    EXPECT_EQ(2500, end);
    EXPECT_EQ(-1, CampaignDataList::checkQuestCampaignType("QS2", 1500));
}

TEST(Tickets, AreCountedByQuest)
{
    QuestTicketDataList::parseQuestTicketData(parsed(R"({"1": {"serialid": "SQ1", "count": 2}})"));
    // An unknown quest gets a new entry and a known one is overwritten: SQ1 goes from the parsed 2
    // to 1, not to 3.
    QuestTicketDataList::setQuestTicketCount("SQ2", 5);
    QuestTicketDataList::setQuestTicketCount("SQ1", 1);
    EXPECT_EQ(1, QuestTicketDataList::getQuestTicketCount("SQ1"));
    EXPECT_EQ(5, QuestTicketDataList::getQuestTicketCount("SQ2"));
    EXPECT_EQ(0, QuestTicketDataList::getQuestTicketCount("SQ3"));

    GuerrillaTicketQuestList::parseGuerrillaTicketData(array(R"([{"serialid": "SQ1"}])"));
    // The parsed row for SQ1 has no times. The update fills them into that row and appends SQ2, so
    // there are two rows and not three.
    GuerrillaTicketQuestList::updateGuerrillaTicketData("SQ1", 10, 20);
    GuerrillaTicketQuestList::updateGuerrillaTicketData("SQ2", 30, 40);
    ASSERT_EQ(2, GuerrillaTicketQuestList::guerrillaTicketList.size());
    EXPECT_EQ(20, GuerrillaTicketQuestList::guerrillaTicketList[0].end);
}

TEST(Friends, LeaveBothListsTogether)
{
    const std::string users = R"({"1": {"usrId": "a", "friend": 1, "newfriend": 1},
        "2": {"usrId": "b", "friend": 0}, "3": {"usrId": "c", "friend": 1}})";
    FriendList::reload(parsed(users));
    FriendHelpList::reload(parsed(users));
    EXPECT_EQ(1, FriendHelpList::getJointStruggleCount());

    // a is a friend and leaves both lists. b has friend 0, so the help list keeps it beside c.
    FriendListManager::deleteFriendFromUserID("a");
    FriendListManager::deleteFriendFromUserID("b");
    EXPECT_EQ(1, FriendList::friendlist.size());
    EXPECT_FALSE(FriendHelpList::isFrined("a"));
    EXPECT_EQ(2, FriendHelpList::guestList.size()) << "b is no friend and may still help";
    // Drops the remaining friend c, which leaves b at index 0, where the last check looks for it.
    FriendHelpList::deleteFriend();
    ASSERT_EQ(1, FriendHelpList::guestList.size());
    FriendHelpList::switchFavoriteUserId("b");
    EXPECT_EQ(1, FriendHelpList::guestList[0].favorite);
}

TEST(Friends, AreAskedForAgainAfterAnHour)
{
    QNCommon::setServerClock(1'000'000);
    FriendListManager::timerClear();
    EXPECT_TRUE(FriendListManager::isUpdate());
    // The limit is 3600 seconds: a list loaded 3590 seconds ago is still fresh, one loaded 3601
    // seconds ago is stale.
    FriendListManager::lastReloadTime = 1'000'000 - 3590;
    EXPECT_FALSE(FriendListManager::isUpdate());
    FriendListManager::lastReloadTime = 1'000'000 - 3601;
    EXPECT_TRUE(FriendListManager::isUpdate());
    QNCommon::setServerClock(-1);
}

TEST(HomeReply, FillsBannersCardsAndTheRoulette)
{
    // picojson keeps the members of an object sorted by key as text, and "10" comes before "9". An
    // end of 4e9 is too large for a 32-bit int and has to arrive whole.
    MypageBannerList::parseMypageBannerData(parsed(R"({"9": {"id": 9}, "10": {"id": 10, "url": "u", "end": 4e9}})"));
    EXPECT_EQ(10, MypageBannerList::mypageBannerList[0].id) << "in the order of the texts";
    EXPECT_EQ(4'000'000'000, MypageBannerList::mypageBannerList[0].end);
    QuestStartCharacterList::parseQuestStartCharacterData(array(R"(["CH1", 12])"));
    EXPECT_THAT(QuestStartCharacterList::questStartCharacterList, ElementsAre("CH1", "12"));

    // A double-up row is sent, but doubleup_enable is false, so the list has to stay empty.
    LoginBonusRouletteData::parse(parsed(R"({"appear": {"roulette": {"1": {"count": 5}}, "doubleup": {"1": {}}},
        "retry_enable": true, "retry_cost": 1, "doubleup_enable": false, "roulette_result": {"count": 5}})"));
    EXPECT_TRUE(LoginBonusRouletteData::enabled && LoginBonusRouletteData::retryEnabled);
    EXPECT_EQ(5, LoginBonusRouletteData::rewardNum);
    EXPECT_TRUE(LoginBonusRouletteData::doubleUps.empty());
}

TEST(Badges, CountWhatCanEvolve)
{
    // CH1 lists IT1 twice and so needs two of them, besides one IT2; "null" marks an unused slot.
    // CH2 needs two IT2, of which the save holds one.
    QNMasterDataManager::sharedMasterDataManager()->loadMasterData(R"({"character": {
        "character_data": {"CH1": {"max_level": 10}, "CH2": {"max_level": 10}, "CH3": {"max_level": 10}},
        "composition": {"CH1": {"material_1": "IT1", "material_2": "null", "material_3": "IT1", "material_4": "IT2"},
            "CH2": {"material_1": "IT2", "material_2": "IT2"}, "CH3": {"material_1": "null"}}}})");
    load(R"({"player": {"friendPt": 399},
        "character": {"0000": {"serialid": "CH1", "lv": 10, "getnew": 1}, "0001": {"serialid": "CH1", "lv": 9},
            "0002": {"serialid": "CH2", "lv": 12}, "0003": {"serialid": "CH3", "lv": 10}},
        "item": {"0004": {"serialid": "IT1", "count": 2, "getnew": 1}, "0005": {"serialid": "IT2", "count": 1,
            "favorite": 1}}})");
    EXPECT_EQ(1, BadgeData::getEvolutionEnableNumber());
    // Items count as well: the two new entries are card 0000 and item 0004.
    EXPECT_EQ(2, BadgeData::getNewCharacter());
    EXPECT_EQ(1, BadgeData::getFriendGachaCount());

    const auto& materials = EvolveMaterialDataMapClass::m_evolutionMaterialDataMap;
    // The key 0004 is read as the number 4 and listed once per unit, hence twice. The favourite
    // stack 0005 gives no ids, though its unit and its stack are still counted.
    EXPECT_THAT(materials.at("IT1").inventoryIds, ElementsAre(4, 4));
    EXPECT_THAT(materials.at("IT2").inventoryIds, ElementsAre());
    EXPECT_EQ(1, materials.at("IT2").units);
    EXPECT_EQ(1, materials.at("IT2").favouriteStacks);
}

TEST(Events, AreOpenWithinTheirPeriod)
{
    QNCommon::setServerClock(5000);
    // At 5000, a start of -1 keeps the event closed although its end is still ahead, and an end of
    // 4999 has passed by one second.
    const struct {
        int64_t start, end;
        bool open;
    } cases[] = {{0, 0, false}, {-1, 9000, false}, {4000, 4999, false}, {4000, 6000, true}};
    for (const auto& c : cases) {
        EventQuestInfo::startTime = c.start;
        EventQuestInfo::endTime = c.end;
        EXPECT_EQ(c.open, EventQuestInfo::isOpen()) << c.start;
    }
    QNCommon::setServerClock(-1);
}

TEST(AreaAnimations, AreRecordedOnce)
{
    QNSaveDataManager* save = load(R"({"areas": {"AR1": {"state": 2, "cnt": 4}}})");
    AreaStepAnime::clear();
    for (const char* id : {"AR1", "AR1", ""})
        AreaStepAnime::addFinishedStepAnime(id);
    EXPECT_THAT(AreaStepAnime::areaStepAnimeList, ElementsAre("AR1"));
    SaveAreaData area;
    save->getAreaData("AR1", &area);
    // Recording sets stepAnime in the saved area and keeps its other fields, such as cnt.
    EXPECT_EQ(1, area.stepAnime);
    EXPECT_EQ(4, area.cnt);
}

TEST(GachaResult, IsWrittenIntoTheSaveDocumentOnce)
{
    QNSaveDataManager* save = load("{}");
    GachaResultData::initGachaState(1, 2, 0);
    GachaResultData::itemInventry = array(R"(["0003", "0002", "0009"])");
    GachaResultData::parseCharacterData(GachaResultData::characterDataList,
        parsed(R"({"0012": {"serialid": "CH1", "lv": 1, "getnew": 2, "favorite": 2, "limit_break": 3}})"));
    const picojson::object items = parsed(R"({"0002": {"serialid": "IT2"}, "0003": {"serialid": "IT3", "count": 4}})");
    // With true the rows follow itemInventry, so IT3 under 0003 comes first; with false they
    // follow the sorted keys, so IT2 under 0002 does. 0009 matches no item and is skipped.
    GachaResultData::parseItemData(GachaResultData::itemDataList, items, GachaResultData::itemInventry, true);
    GachaResultData::parseItemData(GachaResultData::itemSaveAddDataList, items, GachaResultData::itemInventry, false);
    ASSERT_EQ(2, GachaResultData::itemDataList.size());
    EXPECT_EQ("IT3", GachaResultData::itemDataList[0].serialid);
    EXPECT_EQ("IT2", GachaResultData::itemSaveAddDataList[0].serialid);

    GachaResultData::parseLibraryData(parsed(R"({"CH1": {"state": 2}, "CH9": {"state": 2}})"), true);
    EXPECT_EQ(2, GachaResultData::characterDataList[0].libraryState);
    // The entry is in the save before writeSaveDataManager() has run, so parseLibraryData() puts
    // it there itself.
    EXPECT_EQ(1, save->getCharacterLibraryDataNum()) << "a card that was not drawn changes nothing";

    GachaResultData::writeSaveDataManager();
    // One card and two items make 3: the four units of IT3 count as one entry.
    EXPECT_EQ(3, save->getInventoryTotalNum());
    SaveCharacterData card;
    save->getCharacterDataFromInventoryId(12, &card);
    EXPECT_TRUE(card.getnew && card.favorite) << "flags count when they are not 0";
    EXPECT_EQ(0, card.limit_break);
    // With the card taken out, a second write would bring it back if the first had left its data
    // pending.
    save->removeCharacterDataFromInventoryId(12);
    GachaResultData::writeSaveDataManager();
    EXPECT_EQ(0, save->getCharacterDataNum());
}

TEST(Friends, AReplyReplacesTheListsThatItCarries)
{
    const auto reply = [](const std::string& body) {
        auto* response = engine::create<engine::HttpResponse>();
        response->succeeded = true;
        response->body = body;
        return QNHttpResponseData(response);
    };
    FriendListManager::clear();
    const QNHttpResponseData both =
        reply(R"({"userlist": {"1": {"usrId": "a"}}, "friendlist": {"1": {"usrId": "b"}}, "update_interval": 30})");
    FriendListManager::reload(77, &both);
    const QNHttpResponseData neither = reply("{}");
    // A reply without lists still moves the reload time to 78, while a from userlist and b from
    // friendlist stay. The button time is 0 after it, though the first reply named an interval.
    FriendListManager::reload(78, &neither);
    EXPECT_EQ(78, FriendListManager::lastReloadTime);
    EXPECT_EQ(0, FriendListManager::reloadButtonEnableAtTime);
    ASSERT_EQ(1, FriendHelpList::guestList.size());
    EXPECT_EQ("b", FriendList::friendlist.at(0).userId);

    QNSaveDataManager* save = load("{}");
    // Of the four entries AA1 alone becomes an area: AR1 is passed over, the empty object names no
    // area and 5 is no object.
    const QNHttpResponseData areas = reply(R"({"areas": [{"area": "AA1"}, {"area": "AR1"}, {}, 5]})");
    QuestData::releaseCharacterQuestArea(&areas);
    EXPECT_TRUE(save->isContainsKeyFromAreas("AA1"));
    EXPECT_EQ(1, save->getAreaDataNum());
}
