/*
 * Plays the quest map through scripts of taps and waits, then checks the screen, the choice handed
 * to the next scene and what the player has left. Three of the added script commands change the
 * player on the local server, so RELOAD has to follow them before the scene can know of it. Other
 * tests set static fields, the clock or the player's record by hand and then open the scene or let
 * frames pass. The tests about troubles hand over a script, the request to disturb and a script
 * that prepares the player. The last test needs no scene and checks how remaining time is rounded.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/parts/base/RemainingTime.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "common/QNCommon.h"
#include "desktop/play/Finder.h"
#include "records/DungeonSelect.h"
#include "records/GuerrillaQuestList.h"
#include "records/InviteData.h"
#include "server/Calendar.h"
#include "server/Player.h"
#include "tests/quest/SettingOut.h"
#include "tests/support/Find.h"

using namespace engine;

// Lets a script command change the player's state on the local server, behind the back of the
// running game. The callback holds its arguments by reference, so act has to run it before it
// returns.
static Script::Step onServer(Script& script, std::function<void(server::User&, server::Player&)> change)
{
    script.host.localServer()->act(QNCommon::getUserId(), [&](server::User& user, const server::Call& call) {
        server::Player player(user, call);
        change(user, player);
        return server::JsonObject();
    });
    return nullptr;
}

// The key quest is shut, and the player has two keys. Of the last two he has used one at most.
static Script::Step shutWithKeys(Script& script, const Script::Words&)
{
    return onServer(script, [](server::User& user, server::Player&) {
        // After the two keys of the last round, one opening leaves 1 and a second would leave 0.
        // So this check, made before the count is set anew, catches a key that was charged twice.
        server::Json& keys = server::part(user.state, server::QUEST_KEYS)["SQ4110001"];
        EXPECT_NE(server::json(0), keys);
        keys = server::json(2);
        // Drops the whole record of opened quests; otherwise a quest opened in an earlier round
        // would let the player in without a key.
        user.state.erase(server::OPENED_QUESTS);
    });
}

static Script::Step spendOrbs(Script& script, const Script::Words&)
{
    return onServer(script, [](server::User&, server::Player& player) {
        // Spends exactly what the player has, so the count ends at zero whatever it was.
        player.spend(server::Points::orb, player.points(server::Points::orb));
    });
}

static Script::Step forgetReview(Script& script, const Script::Words&)
{
    return onServer(script, [](server::User&, server::Player& player) { player.set("review", 0); });
}

static Script::Step offerOrbs(Script& script, const Script::Words&)
{
    // The dialog opens only when orbs are missing. Failing here names the cause, where the script
    // would otherwise stop at a button that never appears.
    if (!as<CCBSceneQuest>(finder::screenRoot())->checkOrbShortageDialog())
        script.fail("none are missing");
    return nullptr;
}

// The names by which the scripts below call these functions, as in "shut-with-keys" + RELOAD.
static const Script::Commands commands{{"shut-with-keys", 0, 0, shutWithKeys}, {"spend-orbs", 0, 0, spendOrbs},
    {"forget-review", 0, 0, forgetReview}, {"offer-orbs", 0, 0, offerOrbs}};

class Map : public SettingOut {
protected:
    // Takes the player through the loading scene again, so that the game reads what a command has
    // changed on the server. It begins with a line break because it is joined to the end of a
    // command.
    static inline const std::string RELOAD = "\n open CCBSceneLoading\n home\n";
    // Two dialogs stand between the quest and its opening: the question whether to use a key and
    // the message that it is open. The closing line break lets a caller append further lines.
    static inline const std::string USE_KEY = "open CCBSceneQuest\n tap pressedSpecial:\n tap メタウサラッシュ\n"
                                              "tap questTicketCheck_yes\n tap questTicketOpen_ok\n";

    // Moves the clock on from where it stands, so several calls add up. A scene that is already
    // open needs a frame before it can notice.
    static void passTime(int64_t seconds) { QNCommon::setServerClock(QNCommon::getServerClock() + seconds); }
    // The member must exist in the current scene, for the result of the search is used unchecked.
    bool shows(const char* member) { return findMember(stage.scene(), member)->isShown(); }
};

// Three areas are granted, with state 1 for the first and 0 for the others. The first visit must
// play the release timeline, and the second must reach the idle one and take input.
TEST_F(Map, ShowsReachedQuestsOpensNewAreasOnceAndHandsTheChoiceOn)
{
    ASSERT_TRUE(
        play("grant area AR10100100 1\n grant area AR10100200 0\n grant area AR10100300 0\n open CCBSceneQuest"));
    EXPECT_FALSE(sees("けむり横丁"));
    ASSERT_TRUE(play("tap せせらぎの橋\n wait timeline SceneReleaseInArea"));
    EXPECT_TRUE(sees("橋のたもと"));
    EXPECT_FALSE(sees("ぬしの淵")) << "it opens after the one below it";
    ASSERT_TRUE(play("tap pressedBack:\n tap せせらぎの橋\n wait timeline SceneIdleArea\n wait 0.4"));
    EXPECT_TRUE(screenAs<CCBSceneQuest>()->takesInput());

    // The choice travels in static fields of DungeonSelect. The first area chosen asks for both
    // scenarios and the next one does not ask for the first, so the flags must be set afresh at
    // each choice and not merely switched on.
    ASSERT_TRUE(play("tap ぬしの淵\n wait screen CCBSceneQuestFriendHelp"));
    EXPECT_EQ("QS1010001", DungeonSelect::questId);
    EXPECT_EQ("AR10100300", DungeonSelect::areaId);
    EXPECT_TRUE(DungeonSelect::requestPlayFirstScenario && DungeonSelect::requestPlaySecondScenario);
    ASSERT_TRUE(play("tap pressedBack:\n tap 橋のたもと\n wait screen CCBSceneQuestFriendHelp"));
    EXPECT_FALSE(DungeonSelect::requestPlayFirstScenario);
}

TEST_F(Map, HasOneMorePageWhenAllIsCleared)
{
    ASSERT_TRUE(play("open CCBSceneQuest"));
    EXPECT_FALSE(shows("_ccbArrowLeft") || shows("_ccbArrowRight"));
    // Set by hand in place of clearing every quest. The field is static, so the scene opened next
    // finds it.
    CCBSceneQuest::m_isAllClear = true;
    ASSERT_TRUE(play("open CCBSceneQuest\n tap pressedArrowRight:\n wait 1"));
    EXPECT_EQ(2, CCBSceneQuest::m_nStoryType);
    EXPECT_TRUE(shows("_ccbArrowLeft") && !shows("_ccbArrowRight"));
    // Dragging to the right, from x 40 to 300, pulls the earlier page back in, so the type falls
    // from 2 to 1.
    ASSERT_TRUE(play("drag 40 240 300 240 0.2\n wait 1"));
    EXPECT_EQ(1, CCBSceneQuest::m_nStoryType);
    EXPECT_TRUE(play("tap 家の前の原っぱ\n wait text はじめの一歩"));
}

// Goes through the ways a refill can fail. Two are refusals by the server, one is a limit too low
// for the quest, and one is a lack of gems.
TEST_F(Map, OffersARefillOnlyWhereItHelpsAndTellsWhyItWasNotBought)
{
    ASSERT_TRUE(play("grant stamina 0\n open CCBSceneQuest\n tap 家の前の原っぱ"));
    const SavePlayerData before = player();
    // Each code has its own dialog. After 82 the area can be tapped again at once, while after 83
    // the script has to choose the quest anew. Neither may cost a gem, which the comparison of
    // stones below proves.
    server.refuse("update/stamina_heal", 82);
    EXPECT_TRUE(play("tap はじめの一歩\n tap StaminaShortage_Recover\n tap StaminaEnoughQuest_Ok"));
    server.refuse("update/stamina_heal", 83);
    EXPECT_TRUE(play("tap はじめの一歩\n tap StaminaShortage_Recover\n tap StaminaQuestLimit_Ok\n tap 家の前の原っぱ"));
    EXPECT_EQ(before.stone, player().stone);

    // With a limit of 0 even full stamina would not pay for the quest, so the map must say so and
    // not sell a refill.
    changePlayer(&SavePlayerData::staminaMax, 0);
    EXPECT_TRUE(play("tap はじめの一歩\n tap StaminaUpperShortage_Ok"));
    // The limit has to be back before the gems are taken away, or the message about the limit
    // would come again in place of the shop.
    changePlayer(&SavePlayerData::staminaMax, before.staminaMax);
    changePlayer(&SavePlayerData::stone, 0);
    EXPECT_TRUE(
        play("tap はじめの一歩\n tap StaminaShortage_Recover\n tap GemShortage_Ok\n wait screen CCBSceneShopGem"));
}

TEST_F(Map, RefillsTheEventsKeys)
{
    const int gems = player().stone;
    // The orbs are spent on the server, so the reload must come before offer-orbs, which fails
    // when none are missing.
    ASSERT_TRUE(play("spend-orbs" + RELOAD
                     + "open CCBSceneQuest\n offer-orbs\n tap OrbShortage_Recover\n"
                       "tap OrbRecover_Ok\n expect synced"));
    EXPECT_EQ(gems - 1, player().stone);
    // False means that no dialog was needed: the orbs are there again.
    EXPECT_FALSE(screenAs<CCBSceneQuest>()->checkOrbShortageDialog());
}

TEST_F(Map, AKeyOpensItsQuestForAnHour)
{
    ASSERT_TRUE(
        play("shut-with-keys" + RELOAD + "open CCBSceneQuest\n tap pressedSpecial:\n wait text メタルキーで開きます"));
    EXPECT_FALSE(sees(" 0")) << "no minutes are counted before";
    // One of the two keys is used, hence "x 1". The second tap on the quest must then lead
    // straight in, without the question.
    ASSERT_TRUE(play(USE_KEY
                     + "wait text \"x 1\"\n tap メタウサラッシュ\n"
                       "wait text ぴかぴかの巣穴\n tap pressedBack:\n wait timeline SceneSpecial"));
    // One second more than the hour, so the quest is shut and the dialog asks for another key.
    passTime(3601);
    ASSERT_TRUE(play("tap メタウサラッシュ\n wait 1"));
    EXPECT_TRUE(sees("クエスト期間が終了しました。\n \nこの先に進むには\nメタルキー×1個が必要です。\n"
                     "メタルキーを使用しますか？\n有効期間は1時間です。\n \nメタルキー所持数：1"));
    EXPECT_TRUE(play("tap questTicketCheck_no"));
    // Declining must leave the remaining key alone.
    EXPECT_EQ(1, QuestTicketDataList::getQuestTicketCount("SQ4110001"));
}

TEST_F(Map, ATimedQuestComesAndGoesWithItsBanner)
{
    const int64_t now = QNCommon::getServerClock();
    // An entry holds start, end and quest. This one began a second ago and ends in 60, so the 61
    // seconds passed below put the clock one second behind its end.
    GuerrillaQuestList::guerrillaList = {{now - 1, now + 60, "SQ4410001"}};
    ASSERT_TRUE(play("open CCBSceneQuest"));
    EXPECT_TRUE(shows("m_ccbGuerrillaNode"));
    ASSERT_TRUE(play("tap pressedSpecial:\n wait text 三つの道から\n tap pressedExit:\n wait timeline SceneMapIn"));
    passTime(61);
    // The banner is taken away while the map is open, which needs a frame after the clock has
    // moved.
    frames(1);
    EXPECT_FALSE(shows("m_ccbGuerrillaNode"));
    ASSERT_TRUE(play("tap pressedSpecial:\n wait timeline SceneSpecial"));
    EXPECT_FALSE(sees("三つの道から"));
}

// Here the list is already on the screen when the time runs out, so the entry can still be tapped.
// The tap must bring the message and remove the entry, and the rest of the list must go on
// working.
TEST_F(Map, SaysThatAQuestHasClosedUnderItsList)
{
    const int64_t now = QNCommon::getServerClock();
    GuerrillaQuestList::guerrillaList = {{now - 1, now + 60, "SQ4410001"}};
    ASSERT_TRUE(play("open CCBSceneQuest\n tap pressedSpecial:\n wait text 三つの道から\n wait 0.5\n"
                     "drag 160 150 160 350 0.4\n wait 1"));
    passTime(61);
    ASSERT_TRUE(play("tap 三つの道から\n wait text クエストの期間が終了しました。\n tap http_errdig_ok\n wait 0.5"));
    EXPECT_FALSE(sees("三つの道から"));
    EXPECT_TRUE(play("tap どんぐり谷の大騒ぎ\n wait text 谷の入口"));
}

TEST_F(Map, ACharacterQuestComesWithItsCardAndGoesWhenCleared)
{
    static constexpr char LOOK[] = "\n open CCBSceneQuest\n tap pressedCharacter:\n wait timeline SceneCharacter";

    ASSERT_TRUE(play(LOOK));
    EXPECT_FALSE(sees("カワセと大河"));
    ASSERT_TRUE(play(std::string("grant card 大河の守り手カワセ 1") + LOOK));
    EXPECT_TRUE(sees("カワセと大河"));
    // The quest has two areas, and it leaves the list once both are granted with state 1.
    ASSERT_TRUE(play(std::string("grant area AA10100100 1\n grant area AA10100200 1") + LOOK));
    EXPECT_FALSE(sees("カワセと大河"));
}

TEST_F(Map, AsksForAReviewFromRankEightUntilItIsAnswered)
{
    const auto isAsked = [&](int rank) {
        // Set again before each look, so that only the rank and an earlier answer decide whether
        // the dialog comes.
        InviteData::setIsInvite(true);
        changePlayer(&SavePlayerData::rank, rank);
        CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_QUEST);
        frames(60);
        return sees("書かない");
    };
    const int gems = player().stone;
    EXPECT_FALSE(isAsked(7));
    ASSERT_TRUE(isAsked(8));
    changePlayer(&SavePlayerData::rank, 1);
    EXPECT_TRUE(play("tap ok_review\n wait 1\n expect synced"));
    EXPECT_EQ(gems + 1, player().stone);
    // The same rank that brought the question before must no longer do so once it is answered.
    EXPECT_FALSE(isAsked(8));
}

TEST_F(Map, LetsNobodySetOutWithATeamThatCostsTooMuch)
{
    // A limit of 1 is below the cost of the player's team, so a tap on the map must not open the
    // quest's areas, and the dialog's button leads to the team scene.
    changePlayer(&SavePlayerData::totalCost, 1);
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_QUEST);
    ASSERT_TRUE(play("wait 1\n tap 60 110\n wait 1"));
    EXPECT_FALSE(sees("はじめの一歩"));
    standIn(SCENE_TEAM);
    ASSERT_TRUE(play("tap ok"));
    EXPECT_TRUE(reaches(SCENE_TEAM));
}

TEST_F(Map, InTheTutorialTheFingerLeadsToTheQuestAndItsArea)
{
    // Taps wherever the finger points, so the test follows the tutorial itself and not fixed
    // places. A failed assertion leaves only this lambda, not the test.
    const auto tapAtFinger = [&] {
        const Node* const finger = findClass(stage.scene(), "CCBTutorialArrowObj");
        ASSERT_TRUE(finger);
        fingers.tap(finger->toWorld({}));
    };
    ASSERT_TRUE(play("grant area AR10000021 0"));
    changePlayer(&SavePlayerData::tutorial, 40);
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_QUEST);
    // The tap at 39, 26 must not leave the map while the tutorial runs.
    ASSERT_TRUE(play("wait 1\n tap 39 26\n wait 1\n expect screen CCBSceneQuest"));
    tapAtFinger();
    ASSERT_TRUE(play("tap tutorialButton\n wait 1\n tap tutorialButton\n wait 1"));
    tapAtFinger();
    EXPECT_TRUE(reaches(SCENE_QUEST_FRIEND_HELP));
    EXPECT_EQ("AR10000021", DungeonSelect::areaId);
}

TEST_F(Map, ARefillSurvivesTroubles)
{
    // Without stamina the map offers the refill, so the preparation takes it away and grants a gem
    // to pay with.
    survivesTroubles({"open CCBSceneQuest\n tap 家の前の原っぱ\n tap はじめの一歩\n tap StaminaShortage_Recover\n"
                      "tap StaminaRecover_Ok",
        {"update/stamina_heal"}, "grant gems 1\n grant stamina 0"});
}

TEST_F(Map, ARefillOfKeysSurvivesTroubles)
{
    survivesTroubles({"open CCBSceneQuest\n offer-orbs\n tap OrbShortage_Recover\n tap OrbRecover_Ok",
        {"update/orb_heal"}, "grant gems 1\n spend-orbs" + RELOAD});
}

TEST_F(Map, AKeySurvivesTroubles)
{
    survivesTroubles({USE_KEY, {"dungeon/openticketquest"}, "shut-with-keys" + RELOAD});
}

TEST_F(Map, TheReviewSurvivesTroubles)
{
    // The question comes from rank eight on, so the player needs enough experience first. An
    // answered review is not asked for again, hence forget-review in the preparation.
    ASSERT_TRUE(play("grant experience 3000"));
    survivesTroubles({"open CCBSceneQuest\n tap ok_review\n wait 0.5\n tap pressedExit:", {"review/review_present"},
        "forget-review" + RELOAD});
}

TEST_F(Map, AKeyWhoseReplyIsLostHasOpenedItsQuest)
{
    ASSERT_TRUE(play("shut-with-keys" + RELOAD));
    // The server does its work and only the reply is lost. After the way home the quest must be
    // open without a second question, with one of the two keys left.
    server.cut("dungeon/openticketquest");
    ASSERT_TRUE(play("open CCBSceneQuest\n tap pressedSpecial:\n tap メタウサラッシュ\n tap questTicketCheck_yes\n"
                     "tap http_errdig_ok\n wait screen CCBSceneHome\n home\n open CCBSceneQuest\n tap pressedSpecial:\n"
                     "tap メタウサラッシュ\n wait text ぴかぴかの巣穴"));
    EXPECT_EQ(1, QuestTicketDataList::getQuestTicketCount("SQ4110001"));
}

// A full unit counts as the beginning of the next: 3600 seconds are 3600 / 3600 + 1 = 2 hours,
// where plain rounding up would give 1. Zero and negative times show 0 minutes. The last case,
// 4,000,000,000 seconds, does not fit a signed 32-bit number and gives 46296 + 1 days.
TEST(Countdown, CountsAUnitThatHasBegunAsAWholeOne)
{
    const struct {
        int64_t seconds;
        const char* shown;
    } cases[] = {{-5, "0分"}, {0, "0分"}, {59, "1分"}, {3599, "60分"}, {3600, "2時間"}, {86399, "24時間"},
        {86400, "2日"}, {4'000'000'000, "46297日"}};
    for (const auto& c : cases)
        EXPECT_EQ(c.shown, std::to_string(remainingTime(c.seconds).number) + remainingTime(c.seconds).unit);
}
