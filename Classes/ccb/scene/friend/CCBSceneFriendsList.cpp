/*
 * Shows the player's friends and, over the list, a pop-up for the one that was chosen. choose()
 * keeps him in m_friend and opens one of two pop-ups, picked by whether he is a favourite; its
 * buttons arrive in the pressedButton methods. Input is held from popIn() until the pop-out
 * timeline has ended. Switching a favourite or ending a friendship is asked of the server first;
 * the local lists change when the reply comes, and showFriends() follows.
 */
#include "ccb/scene/friend/CCBSceneFriendsList.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "records/BadgeData.h"
#include "records/FriendList.h"
#include "save/CharacterParameter.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneFriendsList);

// askAbout() hands these names to the dialog and answerButton() compares against them, so both
// must use the same constants.
static constexpr char DELETE_YES[] = "_deleteQuestionYes", DELETE_NO[] = "_deleteQuestionNo";

void CCBSceneFriendsList::bindLayout(LayoutBindings& layout)
{
    FriendListScreen::bindLayout(layout);
    layout.member("_ccbScenePartsPopStatus", m_ccbScenePartsPopStatus);
    layout.member("_ccbScenePartsPopOkiniStatus", m_ccbScenePartsPopOkiniStatus);
}

void CCBSceneFriendsList::onEntry()
{
    const auto prepare = [this](StatusPopUp* popUp, const char* topButton) {
        popUp->setDelegate(this);
        popUp->setEnabled(false);
        popUp->setTopButtonText(topButton);
    };
    prepare(m_ccbScenePartsPopStatus, "お気に入り登録");
    prepare(m_ccbScenePartsPopOkiniStatus, "お気に入り解除");
    FriendListScreen::onEntry();
}

// ---- The pop-up

void CCBSceneFriendsList::choose(Dictionary* player)
{
    // He stays set after the pop-up has closed, because deleteFriend() needs him once the second
    // question is answered.
    m_friend = player;
    SaveCharacterData card = QNCommon::leaderCard(*player->dictionary("leader"));
    // The flag is read from the player, not from his leader, and has to be on the card before it
    // picks the pop-up below.
    card.favorite = player->integer("favorite") != 0;
    CharacterParameter leader = cardOf(card);
    m_openPopUp = card.favorite ? m_ccbScenePartsPopOkiniStatus.get() : m_ccbScenePartsPopStatus.get();
    m_openPopUp->setParameter(&leader, player->text("name"), player->text("userId"));
    m_openPopUp->popIn();
    holdInput(true);
}

void CCBSceneFriendsList::closePopUp()
{
    // m_openPopUp is emptied before the pop-out starts, so pressedBack() does not press the button
    // of a pop-up that is already going.
    if (StatusPopUp* const popUp = std::exchange(m_openPopUp, nullptr))
        popUp->popOut();
}

void CCBSceneFriendsList::completedPopStatusAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline == CCB_TIMELINE_SCENEPOPOUT)
        holdInput(false);
}

void CCBSceneFriendsList::pressedButtonTop(Object*, unsigned)
{
    static constexpr char FULL[] = "フレンド数が上限に達しているため、\n承認することができません。";

    const bool isFavourite = m_friend->integer("favorite") != 0;
    const std::string id = m_friend->text("userId");
    // The id is copied, so the reply does not depend on whom m_friend holds by then. Both lists
    // are switched to keep them in agreement.
    const auto switched = [this, id](QNHttpResponseData&) {
        FriendList::switchFavoriteUserId(id);
        FriendHelpList::switchFavoriteUserId(id);
        showFriends();
    };
    const auto refused = [this](const char* text) {
        return [this, text](QNHttpResponseData&) { tell({"エラー", {text}, ScreenNotice::ok("_message_dialog_ok")}); };
    };
    playSe(isFavourite ? SE_BACK : SE_TAP);
    closePopUp();
    // The value sent is the new state: a friend whose favorite is 1 is sent as "0", one with 0 as
    // "1".
    request({.api = "friend/favorite",
        .body = {{"friend", picojson::value(picojson::object{{id, json::value(isFavourite ? "0" : "1")}})}},
        .done = switched,
        .ownCodes = {{RESULT_OWN_FRIENDS_FULL, refused(FULL)}, {RESULT_OTHERS_FRIENDS_FULL, refused(FULL)},
            {RESULT_ALREADY_ASKED, refused("既にフレンド登録されています。")}},
        .failed = FriendListManager::timerClear, // he may be a friend no more
        .givesUp = ScreenRequest::whenRefused});
}

void CCBSceneFriendsList::pressedButtonMiddle(Object*, unsigned)
{
    // The pop-up is not closed here: m_openPopUp stays set, and onReturn() finds it there and
    // enables it again.
    showLeaderOf(*m_friend);
}

void CCBSceneFriendsList::onReturn()
{
    if (m_openPopUp)
        m_openPopUp->setEnabled(true);
}

void CCBSceneFriendsList::pressedButtonThird(Object*, unsigned)
{
    playSe(SE_TAP);
    closePopUp();
    askAbout(*m_friend, {"フレンド削除", {"リストからこのフレンドを削除します。\n本当によろしいですか？"},
                            ScreenNotice::yesOrNo(DELETE_YES, DELETE_NO)});
}

void CCBSceneFriendsList::pressedButtonBottom(Object*, unsigned)
{
    playSe(SE_BACK);
    closePopUp();
}

// ---- Ending a friendship

void CCBSceneFriendsList::answerButton(const std::string& name)
{
    // A No is settled here and never reaches the base. Every other name goes to the base first,
    // and a Yes then deletes.
    if (name == DELETE_NO) {
        playSe(SE_BACK);
        closeOwnDialog();
        return;
    }
    FriendListScreen::answerButton(name);
    if (name == DELETE_YES)
        deleteFriend();
}

void CCBSceneFriendsList::deleteFriend()
{
    // Copied for the reply, which takes the friend out of the local list only after the server has
    // done so.
    const std::string id = m_friend->text("userId");
    const auto deleted = [this, id](QNHttpResponseData&) {
        FriendListManager::deleteFriendFromUserID(id);
        showFriends();
    };
    request({.api = "friend/delete", .body = bodyAbout(id), .done = deleted, .givesUp = ScreenRequest::whenRefused});
}

// ---- Leaving

void CCBSceneFriendsList::pressedBack(Object* sender, unsigned event)
{
    // With a pop-up open, back means its bottom button and the scene stays.
    if (m_openPopUp)
        pressedButtonBottom(sender, event);
    else
        FriendListScreen::pressedBack(sender, event);
}

void CCBSceneFriendsList::onLeaving()
{
    FriendListScreen::onLeaving();
    const bool hasSeenNewFriends = !FriendListManager::isUpdate(); // Else their list has not arrived.
    // The marks of new friends survive a visit to SCENE_STATUS, and also a visit in which the list
    // never came, since the player has not seen them then.
    if (m_nextSceneFile == SCENE_STATUS || !hasSeenNewFriends)
        return;
    FriendList::offAllNewFlag();
    BadgeData::setNewFriendsCount(0);
    // New friends were just set to zero, so the mails alone are left: with 3 new mails and 2 new
    // friends the footer goes from 5 to 3.
    m_ccbFooter->setMailCount(BadgeData::getNewMailCount());
}
