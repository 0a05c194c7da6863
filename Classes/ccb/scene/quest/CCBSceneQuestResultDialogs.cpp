/*
 * Tells in dialogs what remains once the drops have been shown: a distance reward, lost items,
 * helpers, the friends' gift, opened areas and fever time. A step with nothing to tell calls its
 * follower directly; the others fill m_dialog and leave the follower in m_afterDialog. A button
 * does not start that step itself: answerButton may exchange it and closes the dialog, and
 * completeDialogClose then hands it to then. The steps for ranks, first clear and coins use the
 * same dialog functions and the same m_dialog.
 */
#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/DialogShade.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/navi/TutorialGuide.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "ccb/scene/quest/CCBSceneQuestResult.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "protocol/Limits.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "records/EventQuestInfo.h"
#include "records/FriendList.h"
#include "records/PuzzleReward.h"
#include "save/CharacterParameter.h"
#include "util/CCTime_t.h"

using namespace engine;
using Result = CCBSceneQuestResult;
using Gains = DungeonClearInfo;

static constexpr char FRIEND_YES[] = "friend_entry_yes", FRIEND_NO[] = "friend_entry_no";
static constexpr char DISTANCE_OK[] = "TowerDistance_OK";

// ---- One dialog at a time

DialogObj* Result::beginDialog(float y)
{
    static constexpr int Z = Z_TOP / 2;

    // The last dialog may still be here, for instance when a rank-up follows before the previous
    // message has finished closing.
    if (m_dialog)
        m_dialog->removeFromParent();
    // Half of the word would peek out from under the dialog.
    m_ccbGetCharacterNone->setVisible(false);
    m_ccbGetItemNone->setVisible(false);
    m_dialog = createBaseDialog(false);
    if (y > 0)
        m_dialog->setY(y); // under a presentation, which stays bright
    else
        shadeScreenBehind(*m_dialog);
    getEtoENode()->addChild(m_dialog, Z);
    return m_dialog;
}

// Needs a dialog that beginDialog has made and the caller has filled. The step stored here is also
// what makes answerButton react to the button.
void Result::openDialog(const char* okButton, Step whenItHasClosed)
{
    m_dialog->addItemButtonGroupSetings(ScreenNotice::ok(okButton), "button");
    m_dialog->open();
    m_afterDialog = whenItHasClosed;
}

// Has no button and stores no step: beginNewRank, closeFirstClear and closeFever call closeDialog
// for it, and the chain goes on by other means.
void Result::openMessageDialog(const std::string& text, float y)
{
    beginDialog(y)->addItemString(text, "info_1");
    m_dialog->open();
}

void Result::closeDialog()
{
    if (m_dialog)
        m_dialog->close();
}

void Result::completeDialogClose(Object* dialog)
{
    FooterScreen::completeDialogClose(dialog);
    // A dialog that beginDialog has replaced, or one of the base screen, must not use up the step
    // that waits for the current dialog.
    if (dialog != m_dialog)
        return;
    std::exchange(m_dialog, nullptr)->removeFromParent();
    // Emptied as it is taken, so that a message dialog closing later does not run the same step
    // again.
    if (m_afterDialog)
        then(std::exchange(m_afterDialog, nullptr));
}

void Result::answerButton(const std::string& name)
{
    playSe(name == FRIEND_NO ? SE_BACK : SE_TAP);
    // Answered before the check below, because m_afterDialog is empty while she speaks after a
    // first clear.
    if (name == TutorialGuide::BUTTON && m_navigator) {
        std::exchange(m_navigator, nullptr)->close();
        return;
    }
    if (!m_afterDialog || ownerOfButton(name) != DigType::none)
        return;
    // Yes replaces the step that showHelper has stored; the other buttons keep theirs. The
    // distance reward moves out without a follower, since its dialog already leads to
    // offerNotices.
    if (name == FRIEND_YES)
        m_afterDialog = &Result::requestFriendship;
    else if (name == DISTANCE_OK)
        play(m_ccbEventClearObj, "MissionObjOut", nullptr);
    closeDialog();
}

static void addParagraph(DialogObj* dialog, const std::string& text)
{
    dialog->addItemString(text, Align::left, DialogItemAlignment::left, WHITE, "info_1");
}

void Result::setTutorialDialog()
{
    // Can be null, and then the presentation goes on without her. Otherwise m_navigator stays set
    // until answerButton closes her.
    m_navigator = CCBNaviCharaControler::tutorialNaviWithFrameNode(getEtoENode(), this, TutorialGuide::BUTTON);
    if (!m_navigator)
        return;
    m_navigator->setZ(Z_TOP);
    m_navigator->setMessage("ダイヤを獲得しました！\nダイヤにはAPの回復や、\n敗北時のコンティニュー、\nレアガチャなど様"
                            "々な\n使い道があります。",
        CCBNaviCharactor::FACE_NORMAL_OPEN, 0);
}

// ---- After the drops

void Result::showDistanceReward()
{
    m_ccbEventClearObj->startEffect();
    play(m_ccbEventClearObj, "MissionObjIn", nullptr);
    addParagraph(beginDialog(160), format("目標距離達成\n%sを取得しました。", Gains::getTowerText.c_str()));
    openDialog(DISTANCE_OK, &Result::offerNotices);
}

// The player looks at what he has won for as long as he likes.
void Result::offerNotices()
{
    markEmptyRows(); // A dialog has hidden them.
    onTap(&Result::showLostItems);
}

void Result::showLostItems()
{
    static constexpr size_t MOST_SHOWN = 10;

    std::vector<DialogThumbnailImgSeting> lost;
    for (const PuzzleAddItem* item : Gains::getItemData) {
        // Of twelve lost items the first ten get a thumbnail; the text below names no number.
        if (item->getIsLost() && lost.size() < MOST_SHOWN)
            lost.push_back({ICON_ITEM, item->getSerialId()});
    }
    if (lost.empty()) {
        showHelper();
        return;
    }
    beginDialog()->addItemThumbnailImgGroupSetings(lost, "thumbnail", false, "");
    addParagraph(m_dialog, "覚醒精霊の所持数が最大に達しました。\n上限を超えた覚醒精霊は\n獲得することができません。");
    openDialog("get_item_lost_ok", &Result::showHelper);
}

// ---- The helpers

static std::string friendPointsNow(int points)
{
    return format("現在のフレンドpt %d / %d", points, MOST_FRIEND_POINTS);
}

void Result::showHelper()
{
    // Helpers who gave no points get no dialog. The front element is the one being shown until
    // showNextHelper removes it.
    std::erase_if(m_helpers, [](const Dictionary* helper) { return helper->integer("friendpt") < 1; });
    if (m_helpers.empty()) {
        showFriendsGift();
        return;
    }
    const Dictionary& helper = *m_helpers.front();
    const bool isFriend = helper.integer("friend") != 0;
    const int points = helper.integer("friendpt");
    // The total holds the points of all three teams; it rises to that dialog by dialog.
    int total = Gains::totalFriendPt;
    // Example: totalFriendPt is 500, the subtracted sum is 30 and two guests gave 10 and 20. The
    // first dialog shows 500 + 0 + 10 - 30 = 480, the second 500 + 10 + 20 - 30 = 500. Other
    // quests show the final total at once.
    if (chosenQuest::takesThreeTeams())
        total += m_shownFriendPt + points - DungeonSelect::getTotalGetFriendPtFromMatchLessGuest();
    CharacterParameter leader = leaderOf(helper);
    const auto* const lastPlay = helper.get<CCTime_t>("friend_active");

    DialogObj* const dialog = beginDialog();
    dialog->addItemString("フレンドpt獲得!", "info_1");
    dialog->addItemString(isFriend ? "駆けつけてくれたフレンド" : "駆けつけてくれたゲスト", "info_2");
    dialog->addItemUserInfoBar(
        helper.integer("rank"), lastPlay ? lastPlay->value() : 0, helper.text("name"), &leader, this, "info_3");
    dialog->addItemString(format("フレンドpt %d 獲得しました！", points), "info_4");
    dialog->addItemString(friendPointsNow(total), "info_5");
    if (total >= MOST_FRIEND_POINTS)
        dialog->addItemString("フレンドptが上限に達しています", {255, 0, 0}, "info_5.5");
    // A friend needs just an OK. A guest gets two buttons, so openDialog does not fit, and
    // m_afterDialog is set by hand to what follows a no.
    if (isFriend) {
        openDialog("friend_point_ok", &Result::showNextHelper);
        return;
    }
    dialog->addItemString("援軍に駆けつけてくれたゲストに", "info_6");
    dialog->addItemString("フレンド申請を送りますか？", "info_7");
    dialog->addItemButtonGroupSetings(ScreenNotice::yesOrNo(FRIEND_YES, FRIEND_NO), "button");
    dialog->open();
    m_afterDialog = &Result::showNextHelper;
}

void Result::showNextHelper()
{
    // Added before the helper is erased, because the next dialog counts him among those before it.
    // The list is not empty here: showHelper has put its front element on the screen.
    m_shownFriendPt += m_helpers.front()->integer("friendpt");
    m_helpers.erase(m_helpers.begin());
    showHelper();
}

void Result::thumbnailTapEvent(ThumbnailSprite*, Touch*)
{
    if (takesInput() && m_dialog->isOpen(true))
        visitStatus(
            CCBSceneStatus::createParameterFromLeader(*m_helpers.front(), getSceneName()), CCB_TIMELINE_SCENEIDLE);
}

// After a failure the player is asked again, so that he can also go on without.
void Result::requestFriendship()
{
    FriendListManager::timerClear(); // some accept at once
    // A request that had been made before leads on just like a new one. The three refusals are
    // explained in a dialog first, which also goes on to the next helper.
    const auto asked = [this](QNHttpResponseData&) { then(&Result::showNextHelper); };
    const auto refused = [this](QNHttpResponseData& reply) { openFriendRefusal(reply.getResultCode()); };
    const picojson::object helper{{"usrId", json::value(m_helpers.front()->text("userId"))}};
    request({.api = "friend/request",
        .body = {{"friend", picojson::value(helper)}},
        .done = asked,
        .ownCodes = {{RESULT_ALREADY_ASKED, asked}, {RESULT_OWN_FRIENDS_FULL, refused},
            {RESULT_OTHERS_FRIENDS_FULL, refused}, {RESULT_TOO_MANY_REQUESTS, refused}},
        .givesUp = [this](int) {
            // The helper is still at the front and m_shownFriendPt has not grown, so showHelper
            // builds the same dialog with the same total.
            then(&Result::showHelper);
            return true;
        }});
}

void Result::openFriendRefusal(int resultCode)
{
    DialogObj* const dialog = beginDialog();
    dialog->addItemTitleString("エラー", "title");
    if (resultCode == RESULT_TOO_MANY_REQUESTS) {
        dialog->addItemString(
            "相手のフレンド承認待ちの手紙が\n上限に達しているため、\n申請を送ることができませんでした。", "info_2");
    } else {
        dialog->addItemString(resultCode == RESULT_OWN_FRIENDS_FULL ? "フレンド数が上限に達しているため、"
                                                                    : "相手のフレンド数が上限に達しているため、",
            "info_2");
        dialog->addItemString("申請することができませんでした。", "info_3");
    }
    openDialog(resultCode == RESULT_OTHERS_FRIENDS_FULL ? "friends_friend_over_ok" : "my_friend_over_ok",
        &Result::showNextHelper);
}

void Result::showFriendsGift()
{
    int friends = 0;
    // initResult has left the friends of a three-team quest out of m_helpers; their points are
    // told here in one sum. For other quests the 0 skips the dialog.
    const int points = chosenQuest::takesThreeTeams() ? DungeonSelect::getTotalGetFriendPtByFriend(&friends) : 0;
    if (points < 1) {
        showReleaseReward();
        return;
    }
    DialogObj* const dialog = beginDialog();
    dialog->addItemTitleString("フレンドpt獲得", "title");
    dialog->addItemString("駆けつけてくれたフレンドから贈り物!", "info_1");
    dialog->addItemString(format("フレンドpt%d獲得しました!", points), "info_2");
    dialog->addItemString(friendPointsNow(Gains::totalFriendPt), "info_3");
    openDialog("total_get_friend_pt_OK", &Result::showReleaseReward);
}

// ---- Areas that have opened

// The story lines that these areas belong to, "カワセ編、ホムラ編", but for the one that the reward is named after.
static std::string storyLines(const std::vector<std::string>& areas, const std::string& ownArea)
{
    static const std::map<char, std::string> HEROES = {{'0', "カワセ"}, {'1', "ホムラ"}, {'2', "カエデ"}};
    static constexpr int MOST = 2;

    std::string lines;
    int count = 0;
    for (const std::string& area : areas) {
        // The third character of an id chooses the hero. Ids that are too short, unknown or equal
        // to ownArea give end() and, as && stops there, do not use up one of the two places.
        const auto hero = area.size() > 2 && area != ownArea ? HEROES.find(area[2]) : HEROES.end();
        if (hero != HEROES.end() && count++ < MOST)
            lines += (lines.empty() ? "" : "、") + hero->second + "編";
    }
    return lines;
}

// The gift is put into the middle of a sentence, so it must bring its own particle and line break.
// An unlock type other than these three adds neither title nor text.
static void describeRelease(DialogObj* dialog, const PuzzleQuestReleaseReward& reward,
    const MasterQuestReleaseAreaData& release, const char* gift)
{
    enum { OTHER_STORY_LINES = 1, FIRST_STORY_LINE = 4, OTHER_ATTRIBUTES = 5 };

    if (reward.getUnlockType() == FIRST_STORY_LINE) {
        dialog->addItemTitleString(release.release_text, "title");
        addParagraph(
            dialog, format("カワセ編「はじめの一歩」の\nクエストクリアボーナスとして\n%sプレゼントします。", gift));
    } else if (reward.getUnlockType() == OTHER_ATTRIBUTES) {
        dialog->addItemTitleString(release.release_text, "title");
        addParagraph(dialog,
            format("クエストクリアによって、\n他属性編が\n開放されました。\n開放ボーナスとして%sプレゼントします。",
                gift));
    } else if (reward.getUnlockType() == OTHER_STORY_LINES) {
        const std::string lines = storyLines(reward.getReleaseAreas(), release.area_id);
        dialog->addItemTitleString(lines.empty() ? release.release_text : lines + "開放!", "title");
        addParagraph(
            dialog, format("クエストクリアによって、\n%sが開放されました。\n開放ボーナスとして%sプレゼントします。",
                        lines.empty() ? "新しいエリア" : lines.c_str(), gift));
    }
}

void Result::showReleaseReward()
{
    // Each dialog leads back here, and the index moves on before it opens. With two rewards the
    // third call finds 2 >= 2 and goes on to the fever time.
    if (m_releaseReward >= Gains::getQuestReleaseReward.size()) {
        askForFever();
        return;
    }
    const PuzzleQuestReleaseReward& reward = *Gains::getQuestReleaseReward[m_releaseReward++];
    MasterQuestReleaseAreaData release;
    master().getQuestReleaseAreaData(reward.dataId, &release);
    std::string gift;
    DialogGetPresentSeting present;
    if (release.reward == "JE000001") {
        gift = format("ダイヤ%d個を\n", QNCommon::getStoneValueStoryOpenReward());
        present = {"item/S/it_999997_s.png", reward.getStone(), 1};
        addVisualStone(reward.getStone());
    } else if (release.reward == "FP000001") {
        gift = format("フレンドptを\n%dpt", reward.getFriendPt());
        present = {"item/S/it_999998_s.png", reward.getFriendPt(), 0};
    }
    describeRelease(beginDialog(), reward, release, gift.c_str());
    m_dialog->addItemGetPresentGroupSetings(present, "info_2");
    openDialog("quest_release_area_reward_ok", &Result::showReleaseReward);
}

// ---- Fever time

void Result::askForFever()
{
    if (!QNCommon::isEventQuest(DungeonSelect::questId) && !QNCommon::isTowerQuest(DungeonSelect::questId)) {
        leave();
        return;
    }
    // Also takes the reply that says the event is over: the end time is stored in either case, and
    // any is_fever but 1 leads to leave.
    const auto answered = [this](QNHttpResponseData& reply) {
        const bool isTower = QNCommon::isTowerQuest(DungeonSelect::questId);
        (isTower ? TowerQuestInfo::feverEndTime : EventQuestInfo::feverEndTime) = reply.getTimeObject("sp_end_time");
        then(reply.getIntegerObject("is_fever") == 1 ? &Result::showFever : &Result::leave);
    };
    request({"running/is_fever_time",
        {{"quest_id", json::value(DungeonSelect::questId)}, {"area_id", json::value(DungeonSelect::areaId)},
            {"session_key", json::value(DungeonSelect::sessionKey)}},
        answered, {{RESULT_EVENT_OVER, answered}}});
}

void Result::showFever()
{
    m_ccbFeverTimeObj->startEffect();
    play(m_ccbFeverTimeObj, "FeverTime_in", &Result::awaitFeverTap);
    openMessageDialog("今より30分間獲得戦功が2倍になります。\nこの好機にタワークエストに進軍しましょう。", 150);
}

void Result::closeFever()
{
    // No step is stored for this dialog, so leaving waits for the timeline alone.
    closeDialog();
    play(m_ccbFeverTimeObj, "FeverTime_Out", &Result::leave);
}
