/*
 * Walks through the event screens by script, then builds some of their lists directly from odd
 * replies, and finally sends their requests through a series of troubles. The scripts are joined
 * from pieces, each of which must begin on the screen where the one before it ended. Points come
 * from wins reported to the server alone, so a test needs no battle. The contest is open at the
 * start, while the tower's tests first let a day pass.
 */
#include "ccb/parts/event/CCBScenePartsListEventRanking.h"
#include "ccb/parts/event/EventRewardLists.h"
#include "common/Json.h"
#include "desktop/play/Finder.h"
#include "engine/layout/LayoutReader.h"
#include "records/DungeonClearInfo.h"
#include "records/RankingListData.h"
#include "server/event/Events.h"
#include "tests/event/Contender.h"
#include "tests/quest/SettingOut.h"

using namespace engine;

namespace {

// TO_CONTEST and TO_TOWER begin on my page, TO_ARRIVAL and TO_KNIGHT on the reward menu. TO_MENU
// is built from TO_CONTEST when the program starts, so it must stay below it.
const std::string TO_CONTEST = "tap pressedRanking:\n wait screen CCBSceneQuestEventTop\n";
const std::string TO_MENU = TO_CONTEST + "tap pressedReward:\n wait screen CCBSceneEventReward\n";
// Opens the menu directly, without the requests that the walk through the contest's entrance
// sends.
const std::string OPEN_MENU = "open CCBSceneEventReward\n";
const std::string TO_TOWER = "tap pressedTower:\n wait screen CCBSceneQuestTowerTop\n";
const std::string TO_ARRIVAL = "tap 初級到達報酬\n wait screen CCBSceneEventRewardArrival\n wait 0.5\n";
const std::string TO_KNIGHT = "tap 騎士ランク報酬\n wait screen CCBSceneEventRewardEiketu\n wait 0.5\n";
const std::string FIRST_ROW = "tap 262 313\n", SECOND_ROW = "tap 262 253\n"; // their get buttons

// "contest-won": as a battle leaves it that has brought one point and nothing else.
Script::Step winContest(Script&, const Script::Words&)
{
    // Fills the static records that the result screen finds after a battle. The old ones are
    // cleared before the new values are set, and the total is the player's present coins, so that
    // the win shows no gain in coins.
    SettingOut::choose("SQ4310001", Contender::CONTEST_AREA);
    DungeonClearInfo::clear();
    DungeonClearInfo::nowRank = 1;
    DungeonClearInfo::totalCoin = SettingOut::player().coin;
    DungeonClearInfo::getEventPt = 1;
    return nullptr;
}
// A global object, so that scripts know the word by the time the tests run.
const Script::Commands commands{{"contest-won", 0, 0, winContest}};

class EventScreens : public Contender {};

TEST_F(EventScreens, SayWhenTheEventHasEndedUnderThem)
{
    // 64800 seconds are 18 hours, which takes the open screen past the end of the contest.
    ASSERT_TRUE(play(TO_CONTEST + "wait 1\n pause 64800\n wait 1"));
    EXPECT_TRUE(play("tap pressedRanking:\n wait text イベント期間が終了しました。\n wait 0.5\n back\n wait 0.5\n"
                     "tap pressedEnter:\n wait words 次回の開催まで\n tap quest_timeover_ok\n wait 0.5\n"
                     "tap pressedBack:\n wait screen CCBSceneMypage"));
}

// Also after a visit that began on my page and ended with a tab.
TEST_F(EventScreens, TheWayBackLeadsToTheMapThatOpenedThem)
{
    // The last line of back has no line break, so nothing can be joined after it.
    const std::string toAreas = "tap pressedEnter:\n wait screen CCBSceneQuest\n",
                      back = "wait 1\n tap pressedBack:\n wait screen CCBSceneQuest\n wait text スペシャルクエスト";
    EXPECT_TRUE(play(TO_CONTEST + toAreas + "wait text 予選\n wait 1\n tap pressedQuest:\n wait timeline SceneIdle\n"
                     + "tap 34 394\n wait screen CCBSceneQuestEventTop\n" + back));
    comeBackAfter(DAY);
    EXPECT_TRUE(play(TO_TOWER + toAreas + "wait text 一階から\n wait 1\n tap pressedShop:\n wait screen CCBSceneShop\n"
                     + "tap pressedQuest:\n tap pressedSpecial:\n wait timeline SceneSpecial\n wait 1\n tap 160 100\n"
                     + "wait screen CCBSceneQuestTowerTop\n" + back));
}

TEST_F(EventScreens, AnOpenTopicOfTheHelpTakesTheListsPlace)
{
    const auto isListShown = [] { return finder::named("m_ccbScrollBar") && finder::withText("フィーバータイム"); };
    ASSERT_TRUE(play(TO_CONTEST + "tap pressedHelp:\n wait screen CCBSceneEventAdvice\n wait 1"));
    EXPECT_TRUE(isListShown());
    ASSERT_TRUE(play("tap フィーバータイム\n wait 0.5"));
    // Only the absence of the bar is checked here, not that of the topic's title.
    EXPECT_FALSE(finder::named("m_ccbScrollBar"));
    ASSERT_TRUE(play("back\n wait 0.5"));
    EXPECT_TRUE(isListShown());
}

TEST_F(EventScreens, AClaimAfterTheEndLeadsToMyPage)
{
    // The reward is earned before the pause, so only the end of the event can stand in the way of
    // the claim.
    win(CONTEST_AREA);
    ASSERT_TRUE(play(TO_MENU + TO_ARRIVAL + "pause 64800\n wait 1"));
    EXPECT_TRUE(play(FIRST_ROW + "tap _EventRewardArrivalEventLimit\n wait screen CCBSceneMypage\n expect synced"));
}

TEST_F(EventScreens, AListKeepsItsClaimsOverACardsStatus)
{
    win(CONTEST_AREA);
    // Records the requests for rewards. The second tap on the same row must send none, hence the
    // single entry expected below.
    const auto claims = watch("running/read_reward");
    ASSERT_TRUE(
        play(TO_MENU + TO_ARRIVAL + FIRST_ROW + "tap _EventRewardArrivalgetReward\n wait 0.5\n tap 42 253\n"
             + "wait screen CCBSceneStatus\n tap pressedBack:\n wait screen CCBSceneEventRewardArrival\n wait 1\n"
             + FIRST_ROW + "wait 1"));
    EXPECT_TRUE(sees("受け取り済み"));
    EXPECT_EQ(1u, claims->size());
    ASSERT_TRUE(play("back\n wait screen CCBSceneEventReward"));
    // The rows live in static data, which must be emptied when the list is left for good.
    EXPECT_TRUE(RankingListData::dataObject.empty());
}

// A row's own button lies under the right end of いいえ.
TEST_F(EventScreens, TheWholeButtonOfAQuestionAnswersATap)
{
    comeBackAfter(DAY);
    for (int i = 0; i < 6; ++i)
        win(LONGEST_CLIMB);
    // The wins went to the server alone; a new launch without any delay lets the game load the
    // points.
    comeBackAfter(0);
    ASSERT_TRUE(play(TO_TOWER + "tap pressedRanking:\n wait text 所持タワーpt\n wait 1\n"
                     + "drag 160 200 160 240 0.6\n wait 1\n tap 262 223\n wait words よろしいですか？\n wait 0.5"));
    ASSERT_TRUE(play("tap 238 228\n wait 0.5"));
    EXPECT_FALSE(sees("いいえ"));
}

TEST_F(EventScreens, TheEntranceGivesUpAfterFourTries)
{
    // Lines up one failure for each try. The first three confirmations ask again, and the fourth
    // leads back to the map.
    for (int time = 0; time < 4; ++time)
        server.fail("running/info");
    ASSERT_TRUE(play(TO_CONTEST));
    for (int time = 0; time < 4; ++time)
        ASSERT_TRUE(play("wait 1\n expect screen CCBSceneQuestEventTop\n tap http_errdig_ok"));
    EXPECT_TRUE(play("wait screen CCBSceneQuest\n wait text スペシャルクエスト"));
}

TEST_F(EventScreens, TheFinalPlacesPrizesAreTakenFromTheMailbox)
{
    // Enough wins for the first place, which the mail names below.
    for (int i = 0; i < 25; ++i)
        win("SA43100300");
    comeBackAfter(DAY);
    // Read after the new launch, so that nothing it brings can be taken for the prize.
    const int64_t gems = onServer("stone"), coins = onServer("coin");
    ASSERT_TRUE(play("tap pressedMail:\n wait screen CCBSceneFriendsMailbox\n wait 1\n tap ランキング報酬のお届け\n"
                     "wait words 最終順位は1位\n tap _button_mail_ok\n home\n expect synced"));
    EXPECT_EQ(gems + 10, onServer("stone"));
    EXPECT_EQ(coins + 50000, onServer("coin"));
}

// ---- What odd replies make of the lists

template <class List>
Ref<List> listOf(const std::string& kind, const std::string& reply)
{
    // createList takes no arguments and reads this static reply, so it has to be set first. The
    // kind completes the name of the layout and must fit the class given as List.
    RankingListData::dataObject = parsed(reply);
    Ref<List> list =
        as<List>(LayoutReader::readOrEmpty("interface/sceneparts/CCBScenePartsListEvent" + kind + ".ccbi"));
    list->createList();
    return list;
}

const auto& rowsOf(Node* list)
{
    // The rows hang below the list's first child, not below the list itself.
    return list->children().front()->children();
}

TEST_F(EventScreens, RewardsSortByTheNumbersOfTheirKeysAndOddEntriesAreLeftOut)
{
    // As text the keys would sort as 1, 10, 2; by number, from the highest down, they are 10, 2,
    // 1. Entry 3 is no object and gets no row, while wrong fields, such as the number given as
    // text in entry 2, do not cost an entry its place.
    const auto list = listOf<CCBScenePartsListEventRewardArrival>("RewardArrival",
        R"({"1": {"reward_id": 1, "type": 4, "id": "C"}, "10": {"reward_id": 10, "type": 7, "icon": "../x.png"},
            "2": {"reward_id": 2, "text": 5}, "3": "none"})");
    // listOf has already created the rows. A second call must replace them: three rows of 60 make
    // the height of 180 expected below.
    list->createList();
    std::vector<std::string> keys;
    for (const Ref<Node>& row : rowsOf(list))
        keys.push_back(as<EventRewardRow>(row)->getRewardData().key);
    EXPECT_EQ((std::vector<std::string>{"10", "2", "1"}), keys);
    EXPECT_EQ(180, list->contentSize().height);
    EXPECT_TRUE(list->getReward(json::value(2)));
    EXPECT_FALSE(list->getReward(json::value(3)));

    // A picture path that leads out of its folder must give the same picture as an empty prize.
    const EventPrize outside{REWARD_GACHA_TICKET, "", "../layout/present.png"};
    EXPECT_EQ(EventPrize().picture()->texture(), outside.picture()->texture());
}

TEST_F(EventScreens, TheRankingFillsItsFirstTenAndAPlaceShowsItsPrizesAroundTheMiddle)
{
    // The reply names a single top place, yet ten are shown; two further rows make twelve.
    const auto ranking = listOf<CCBScenePartsListEventRanking>(
        "Ranking", R"({"toprank": {"1": {"name": "a"}}, "range_rank": {"5": {"rank": 5}, "6": 6}})");
    EXPECT_EQ(1u + 10 + 1, rowsOf(ranking).size());
    ranking->changeList();
    EXPECT_EQ(2u, rowsOf(ranking).size()) << "the caption and the note";

    const auto places = listOf<CCBScenePartsListEventRewardRanking>("RewardRanking",
        R"({"1": {"reward": {"1": {"type": 1}, "2": {"type": 50}, "4": {"type": 6}, "6": {"type": 2}}}})");
    std::vector<float> middles;
    for (const Ref<Node>& row : rowsOf(places)) {
        if (as<Button>(row))
            middles.push_back(row->x());
    }
    // Four rewards leave two buttons, 50 apart and 25 to each side of 160.
    EXPECT_EQ((std::vector<float>{135, 185}), middles);
}

// ---- Troubles

class EventTroubles : public Contender {
protected:
    // Each time that the list is fetched, its rewards can be claimed anew.
    void forgetClaims(const std::string& listPath)
    {
        // The claim is repeated for one trouble after another, and without this the later rounds
        // would find the reward already taken. The path is captured by value because the handler
        // outlives this call. The work is then passed on to the ordinary handler in the table, not
        // to this one.
        server.answer(listPath, [=](server::User& user, const server::Call& call) {
            server::part(user.state, "knight").erase("claimed");
            standingOf(user, call, server::CONTEST).erase("claimed");
            return server::allCalls().at(listPath)(user, call);
        });
    }
};

TEST_F(EventTroubles, OfTheContestsLists)
{
    // The first text sends the requests, the list names those to be disturbed, and a third text,
    // where there is one, leads to the place where the first begins.
    survivesTroubles(
        {TO_CONTEST + "tap pressedRanking:\n wait text 総合ランキング 8", {"running/info", "running/toprank"}});
    survivesTroubles({"tap ランキング報酬\n wait text 1位 8", {"running/ranking_reward_list"}, OPEN_MENU});
    survivesTroubles({"tap 初級到達報酬\n wait text 初級獲得戦功 8", {"running/reward_list"}, OPEN_MENU});
    survivesTroubles({"tap 騎士ランク報酬\n wait text メタルキー×1 8", {"running/hero_reward_list"}, OPEN_MENU});
}

TEST_F(EventTroubles, OfTheContestsClaims)
{
    // Several wins, so that the rewards claimed below have been reached.
    for (int i = 0; i < 4; ++i)
        win(CONTEST_AREA);
    const std::string claimed = "tap _EventRewardArrivalgetReward\n expect synced";
    forgetClaims("running/reward_list");
    survivesTroubles({SECOND_ROW + claimed, {"running/read_reward"}, TO_MENU + TO_ARRIVAL});
    forgetClaims("running/hero_reward_list");
    survivesTroubles({"tap 262 245\n" + claimed, {"running/read_hero_reward"}, TO_MENU + TO_KNIGHT});
}

TEST_F(EventTroubles, OfTheQuestionForAFever)
{
    // Used twice on the way there and once more in the lines under test, as it is the third tap
    // that asks about the fever.
    const std::string next = "wait text タッチして次へ\n tap 2 300\n";
    survivesTroubles({next + "wait screen CCBSceneQuestEventTop 8", {"running/is_fever_time"},
        "contest-won\n open CCBSceneQuestResult\n" + next + next});
}

TEST_F(EventTroubles, OfTheTower)
{
    comeBackAfter(DAY);
    for (int i = 0; i < 2; ++i)
        win(LONGEST_CLIMB);
    // Launches again at the same time, so that the game learns of the points it can spend.
    comeBackAfter(0);
    const std::string toOffers = "tap pressedRanking:\n wait text 所持タワーpt 8\n wait 0.5\n";
    survivesTroubles({TO_TOWER + toOffers, {"tower/info", "tower/point_exchange_list"}});
    survivesTroubles({"tap pressedReward:\n wait text 目標距離 8", {"tower/distance_reward_list"}, TO_TOWER});
    survivesTroubles({"tap 262 303\n tap _dialog_message_yes\n tap _dialog_message_ok\n expect synced",
        {"tower/point_exchange"}, TO_TOWER + toOffers});
}

}
