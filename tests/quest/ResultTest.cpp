/*
 * Shows the result scene what a battle is said to have brought and follows it through its pages to
 * the scene that comes after. The gains lie in static fields of DungeonClearInfo, which the
 * fixture clears and fills before each test and a test then adds to. Scripts open the scene and
 * pass each page with TAP, so the number of TAPs has to match the pages and dialogs that the gains
 * call for. Some tests also let the server refuse, fail or lose a reply on the way.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/parts/base/CCBScenePartsHeader.h"
#include "common/QNCommon.h"
#include "desktop/play/Finder.h"
#include "framework/QNMasterDataManager.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "records/DungeonClearInfo.h"
#include "records/EventQuestInfo.h"
#include "records/GuestUserData.h"
#include "records/PuzzleReward.h"
#include "tests/quest/SettingOut.h"

using namespace engine;
using Gains = DungeonClearInfo;

// A battle has ended that gave nothing, until a test says more.
class QuestResult : public SettingOut {
public:
    static constexpr char OPEN[] = "open CCBSceneQuestResult\n";
    // Waits for the invitation to go on before it taps near the left edge. A tap that came earlier
    // would hurry the page instead of leaving it.
    static inline const std::string TAP = "wait text \"タッチして次へ\"\n tap 2 300\n";

    QuestResult()
    {
        // The fields are static and would otherwise carry the gains of one test into the next. The
        // totals are those after the battle, so without gains they equal what the player has.
        Gains::clear();
        Gains::totalCoin = player().coin;
        Gains::totalFriendPt = 700;
        gainExperience(1, 0);
    }
    // Sets the rank before the battle and the experience after it: the amount is added to the
    // experience at which that rank begins.
    static void gainExperience(int fromRank, int amount)
    {
        MasterUserRankExpData rank;
        QNMasterDataManager::sharedMasterDataManager()->getUserRankExpData(
            QNCommon::getRankSerialIdFromRank(fromRank), &rank);
        Gains::nowRank = fromRank;
        Gains::getExp = amount;
        // Widened before the addition, so that a big amount on a high rank is summed in 64 bits.
        Gains::totalExp = int64_t{rank.accumulate_exp} + amount;
    }
    // Makes a helper as the result scene gets him, led by the player's own first card. The
    // friendship and the points are not part of the user record and are set after the conversion.
    static Dictionary* helper(const char* name, bool isFriend, int points)
    {
        GuestUserData user{.userId = name, .name = name, .friendActive = QNCommon::getServerClock()};
        save().getCharacterDataFromInventoryId(0, &user.leader);
        Dictionary* const helper = QNCommon::convertGuestUserData(user);
        helper->set("friend", int{isFriend});
        helper->set("friendpt", points);
        return helper;
    }
};

TEST_F(QuestResult, ShowsEveryRankOrAfterATapOnlyTheLast)
{
    // 180 is past the 174 of rank 4, and the 110 shown as missing put rank 5 at 180 + 110 = 290.
    gainExperience(1, 180); // The fourth begins at 174.
    ASSERT_TRUE(play(std::string(OPEN) + "wait text \"ランク 2\"\n wait 1\n" + TAP + "wait text \"ランク 3\"\n" + TAP
                     + "wait text \"ランク 4\"\n" + TAP + "wait text \"あと110\"\n wait text \"180\""));

    // The same gains once more, but the tap falls while the experience is still being counted. The
    // scene must skip ranks 2 and 3 and show rank 4 at once.
    ASSERT_TRUE(
        play(std::string(OPEN) + "wait timeline SceneGetEXP\n wait 0.1\n tap 2 300\n wait text \"タッチして次へ\""));
    EXPECT_TRUE(sees("ランク 4"));
    EXPECT_TRUE(play(TAP + "wait text \"あと110\"\n wait text \"180\"\n reach CCBSceneQuest"));
    EXPECT_TRUE(CCBScenePartsHeader::getNowPlayerUpdate());
}

TEST_F(QuestResult, BeginsWithTheExperienceFromBeforeTheBattle)
{
    gainExperience(1, 20);
    // The player's record already holds the gain, so the scene has to take it off again: 20 - 20 =
    // 0. The black part of the bar, which stands for what is missing, must therefore have its full
    // width at first.
    changePlayer(&SavePlayerData::exp, 20);
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_QUEST_RESULT);
    frames(1);
    const Node* const missing = finder::named("_ccbSpriteExpBlack");
    EXPECT_EQ(1, missing->scaleX()) << "nothing is counted yet";
    ASSERT_TRUE(play("wait 0.5"));
    EXPECT_EQ(1, missing->scaleX());
}

TEST_F(QuestResult, EndsAtTheHighestRank)
{
    // Far more experience than the last step needs, so the count must stop at the highest rank and
    // still show the whole amount.
    gainExperience(QNCommon::getUserMaxRank() - 1, 900'000'000);
    EXPECT_TRUE(play(
        std::string(OPEN) + "wait text \"ランク 100\"\n" + TAP + "wait text \"900,000,000\"\n reach CCBSceneQuest 20"));
}

TEST_F(QuestResult, TurnsTheCardsOverLetsTheNewOnesEnterAndTellsOfLostItemsAndOpenedAreas)
{
    // The cards are ones the player owns, because the scene can open their status by inventory
    // number. Two of the six are new, which is why the script below holds the entrance twice.
    for (int id = 0; id < 6; ++id) {
        SaveCharacterData owned;
        save().getCharacterDataFromInventoryId(id, &owned);
        PuzzleAddCharacter* const card = PuzzleAddCharacter::create();
        card->setSerialId(owned.serialid);
        card->setInventryID(id);
        card->setGetNew(id == 1 || id == 5);
        Gains::getCharacterData.push_back(card);
    }
    SaveItemData owned;
    save().getItemDataFromInventoryId(0, &owned);
    Gains::getItemData.push_back(PuzzleAddItem::create());
    Gains::getItemData[0]->setSerialId(owned.serialid);
    Gains::getItemData[0]->setIsLost(true);
    PuzzleQuestReleaseReward* const reward = PuzzleQuestReleaseReward::create();
    reward->dataId = "QR000001";
    reward->setUnlockType(1);
    reward->setFriendPt(500);
    Gains::getQuestReleaseReward.push_back(reward);
    // So many coins bring up the dialog about the limit, which the script closes before anything
    // else.
    changePlayer(&SavePlayerData::coin, 999'999'999);

    const std::string entrance = "wait screen CCBSceneGetWarriorDirection\n reach CCBSceneStatus 20\n wait 1\n back\n"
                                 "wait screen CCBSceneQuestResult\n";
    EXPECT_TRUE(play(
        std::string(OPEN) + "tap limitOverCoin_OK\n" + TAP + "wait 1.2\n" + entrance + entrance + "wait 1\n" + TAP
        + "wait 1\n tap get_item_lost_ok\n wait text \"屋根裏の空、開放！\"\n wait words 新しいエリアが開放\n wait 1\n"
          "tap quest_release_area_reward_ok\n wait screen CCBSceneQuest"));
}

// The 700 points already include the 5 + 10 + 5 of this battle, so the count begins at 680. The
// first guest makes it 685 and the third 690. The second is a friend already, so he is not asked,
// and his 10 are told at the end.
TEST_F(QuestResult, OfThreeTeamsOffersEachGuestAndThenTellsTheFriendsGift)
{
    choose("SQ4410001", "SA44100100");
    DungeonSelect::matchlessTeamsGuestsData = {helper("一", false, 5), helper("二", true, 10), helper("三", false, 5)};
    server.refuse("friend/request", 45);
    ASSERT_TRUE(play(
        OPEN + TAP + TAP
        + "wait text \"現在のフレンドpt 685 / 100000\"\n tap friend_entry_yes\n wait 1\n tap friends_friend_over_ok\n"
          "wait text \"現在のフレンドpt 690 / 100000\"\n wait 1\n tap 55 290\n wait screen CCBSceneStatus\n wait 1\n "
          "back"));
    // Unlike the refusal, a failed request leads back to the same guest, with the count still at
    // 690.
    server.fail("friend/request");
    EXPECT_TRUE(
        play("tap friend_entry_yes\n tap http_errdig_ok\n wait text \"現在のフレンドpt 690 / 100000\"\n"
             "tap friend_entry_no\n wait text \"フレンドpt10獲得しました!\"\n wait 1\n tap total_get_friend_pt_OK\n"
             "wait screen CCBSceneQuest"));
}

TEST_F(QuestResult, OfAnEventCountsItsPointsAndAsksForAFeverUntilItIsAnswered)
{
    choose("SQ4310001", "SA43100100");
    // The page shows the sum, 1000 + 200 + 30 = 1,230.
    Gains::getEventPt = 1000;
    Gains::getEventPowerfulEnemyBonusPt = 200;
    Gains::getEventTurnBonusPt = 30;
    answerWith("running/is_fever_time", R"({"is_fever": 1, "sp_end_time": 5000000000})");
    // The first reply is lost, so the scene must ask again after the error is closed and then take
    // the answer prepared above. Its end time is too large for 32 bits.
    server.cut("running/is_fever_time");
    ASSERT_TRUE(play(OPEN + TAP + "wait text \"1,230\"\n" + TAP + TAP + "tap http_errdig_ok\n wait 2"));
    EXPECT_TRUE(finder::named("m_ccbFeverTimeObj"));
    EXPECT_EQ(5'000'000'000, EventQuestInfo::feverEndTime);
    ASSERT_TRUE(play(TAP + "wait 1"));
    EXPECT_EQ(2, EventQuestInfo::type);
}

TEST_F(QuestResult, OfTheTowerTellsTheDistanceRewardAndBearsThatThereIsNoFever)
{
    choose("SQ4510001", "SA45100100");
    Gains::getTowerPt = 120;
    Gains::getTowerDistance = 45;
    Gains::getTowerText = "火の巻物";
    // A refusal here must not stop the scene: no error dialog is closed in the script, and the
    // pages go on.
    server.refuse("running/is_fever_time", 88);
    ASSERT_TRUE(play(OPEN + TAP + "wait text \"45\"\n" + TAP + "wait 2\n tap TowerDistance_OK\n wait 1"));
    EXPECT_TRUE(sees("なし")) << "he can look at what he has won";
    ASSERT_TRUE(play(TAP + "wait 1"));
    EXPECT_EQ(2, TowerQuestInfo::type);
}

TEST_F(QuestResult, ComesAgainAfterAKillAndThenLeadsHome)
{
    ASSERT_TRUE(play(std::string(TO_HELPERS) + CHOOSE_HELPER + "tap pressedChallenge:\n reach CCBSceneQuestResult"));
    // Kept as text before the gains are cleared, to compare with what the scene shows after the
    // restart.
    const std::string coins = QNCommon::stringThousandsSeparator(Gains::getCoin);
    restart();
    // Static fields outlive the restart within one test program. Cleared, they force the scene to
    // get its gains back from the save.
    Gains::clear();
    EXPECT_TRUE(
        play("reach CCBSceneQuestResult\n wait text \"" + coins + "\"\n reach CCBSceneMypage 30\n expect synced"));
    EXPECT_NE(0, PuzzleSaveManager::load()) << "its save is gone";
}

TEST_F(QuestResult, SurvivesTheTroublesOfAFriendRequest)
{
    // Friends come first in the list.
    const char* const CHOOSE_GUEST =
        "wait timeline SceneIdle\n drag 160 100 160 370 0.1\n wait 2\n tap 160 150\n wait 0.3\n"
        "tap pressedButtonTop:\n wait 1\n";
    // The whole battle is part of the preparation, since a request can be sent only from the
    // result of a battle fought with a guest.
    survivesTroubles({.lines = "tap friend_entry_yes\n wait screen CCBSceneQuest 8",
        .paths = {"friend/request"},
        .before = std::string(TO_HELPERS) + CHOOSE_GUEST + OPEN + TAP + TAP});
}
