/*
 * Checks how recommended teams are built from a player's saved teams, owned cards and cost limit.
 * Each test loads made-up master and save data, runs the recommendation, then reads the outcome
 * from the static side of MatchlessTeamsData, not from the RecommendParty object. That makes load
 * a precondition of recommend.
 */
#include "save/RecommendParty.h"
#include "common/Json.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "records/MatchlessTeamsData.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static std::vector<int> places(int team)
{
    std::vector<int> result;
    // TEAM_PLACES holds member pointers with the leader first, so the list reads leader, then
    // member1 to member4, and -1 marks an empty place.
    for (const auto place : TEAM_PLACES)
        result.push_back(MatchlessTeamsData::getTeamDataPointerBySlot(team)->*place);
    return result;
}

// Cards 0 to 19 at level 1 to 20; those of even number are of attribute 1, the others of attribute 2.
static void load(const std::string& teams, int teamCount, const std::string& moreCards = "")
{
    QNMasterDataManager::sharedMasterDataManager()->loadMasterData(R"({"character": {"character_data": {
        "A": {"region_1": 1, "cost": 10, "max_hp": 980, "max_level": 99}, "B": {"region_1": 2, "cost": 10,
            "max_hp": 980, "max_level": 99}, "MANY": {"cost": 999}, "FOE": {"cost": 1, "enemy_only": 1},
        "FOOD": {"cost": 1, "type_1": 7}}}})");
    std::string cards = moreCards;
    for (int id = 0; id < 20; ++id) {
        // Keys are padded to four digits: id 7 becomes "0007" with serialid B and level 8.
        cards += (cards.empty() ? "\"" : ", \"") + std::string(id < 10 ? "000" : "00") + std::to_string(id)
                 + "\": {\"serialid\": \"" + (id % 2 ? "B" : "A") + "\", \"lv\": " + std::to_string(id + 1) + "}";
    }
    QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(
        "{\"player\": {\"team_cnt\": " + std::to_string(teamCount) + "}, \"team\": {" + teams + "}, \"character\": {"
        + cards + "}}");
    MatchlessTeamsData::initMatchlessTeams();
}

static void recommend(int cost)
{
    MatchlessTeamsData::m_playerTotalCost = cost;
    RecommendParty party;
    party.initialize(RecommendParty::THREE_TEAMS);
    party.setRecommendParty(-1);
}

TEST(RecommendParty, TakesSavedTeamsAndFillsThemUp)
{
    // The three extra cards have level 99 yet must stay out: one costs 999 against a limit of 160,
    // one is enemy_only, one has type_1 7.
    load(R"("0000": {"leader": 0, "member1": 2, "member2": -1, "member3": -1, "member4": -1},
        "0001": {"leader": 1, "member1": 3, "member2": 5, "member3": 7, "member4": 9},
        "0002": {"leader": 4, "member1": 3, "member2": 6, "member3": 8, "member4": -1})",
        3, R"("0030": {"serialid": "MANY", "lv": 99}, "0031": {"serialid": "FOE", "lv": 99},
            "0032": {"serialid": "FOOD", "lv": 99})");
    recommend(160);
    // Levels add up to 30 for saved team 1, 25 for team 2 and 4 for team 0, hence the new order.
    EXPECT_THAT(places(0), ElementsAre(1, 3, 5, 7, 9)) << "the strongest team comes first";
    EXPECT_THAT(places(1), ElementsAre(4, 19, 6, 8, -1)) << "card 3 is taken: the best card of its attribute instead";
    EXPECT_THAT(places(2), ElementsAre(0, 2, 18, 16, -1)) << "empty places follow the leader's attribute";
}

TEST(RecommendParty, StaysWithinTheCost)
{
    load(R"("0000": {"leader": 0, "member1": 2, "member2": -1, "member3": -1, "member4": -1})", 1);
    recommend(35);
    // Three cards cost 30; a fourth would make 40, above the limit of 35.
    EXPECT_THAT(places(0), ElementsAre(0, 2, 18, -1, -1));
    EXPECT_THAT(places(1), ElementsAre(-1, -1, -1, -1, -1));
}
