/*
 * Lets the player type a nine-digit id, asks the server for its owner and offers to send that
 * player a friend request. The search button plays the exit timeline, the end of that timeline
 * starts the server call, and the reply fills m_found, from which the request dialog is built.
 * m_editBox doubles as the state: it is set while the field is open and null from the start of a
 * search until the field returns. Refusals and closed messages lead back to a fresh field through
 * searchAgain().
 */
#include "ccb/scene/friend/CCBSceneFriendsSearch.h"

#include "BuildSettings.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemEditBoxObj.h"
#include "ccb/parts/base/CCBScenePartsHeader.h"
#include "ccb/scene/base/StoreReview.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/BrowserLauncher.h"
#include "framework/QNHttpResponseData.h"
#include "records/FriendList.h"
#include "records/InviteData.h"
#include "save/CharacterParameter.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneFriendsSearch);

static constexpr char SEARCH[] = "_button_search", REQUEST_YES[] = "_button_request_yes",
                      REQUEST_NO[] = "_button_request_no";
static constexpr int ID_LENGTH = 9;

static bool offersInvitations()
{
    return InviteData::getIsInvite() && GetInvitationData::getIsInvitationCode();
}

static bool isReviewPresentDue()
{
    // A player who declined stays due, so the offer is repeated until the stored state becomes
    // something other than these two.
    const SavePlayerData player = storedPlayer();
    return player.rank >= REVIEW_FIRST_RANK && (player.review == REVIEW_NOT_ASKED || player.review == REVIEW_DECLINED);
}

void CCBSceneFriendsSearch::bindLayout(LayoutBindings& layout)
{
    SocialScreen::bindLayout(layout);
    layout.member("_ccbReview", m_ccbReview);
    layout.member("_ccbHead", m_ccbHead);
    layout.member("_ccbButton", m_ccbButton);
    layout.member("_ccbReviewIcon", m_ccbReviewIcon);
    layout.member("_ccb_ReviewText", m_ccbReviewText);
    layout.control("pressedReview:", &CCBSceneFriendsSearch::pressedReview);
}

void CCBSceneFriendsSearch::onEntry()
{
    m_ccbButton->setVisible(offersInvitations());
    m_ccbReviewText->setVisible(offersInvitations());
    m_ccbReviewIcon->setVisible(offersInvitations() && isReviewPresentDue());
    createEditDialog();
}

// Buttons of the field, the request dialog and the messages arrive here by name. A name that is
// neither search nor yes, such as REQUEST_NO or the ok of a message, brings the field back, but
// only when it is closed; a second field would otherwise cover the first.
void CCBSceneFriendsSearch::answerButton(const std::string& name)
{
    playSe(SE_TAP);
    closeOwnDialog();
    if (name == SEARCH)
        beginSearch();
    else if (name == REQUEST_YES)
        sendRequest();
    else if (!m_editBox)
        searchAgain();
}

// ---- The id

std::string CCBSceneFriendsSearch::getUsrIdFormat(std::string id)
{
    // Short ids are padded in front, longer ones cut to their first nine digits: "12345" gets four
    // zeros, becomes "000012345" and is then grouped as "000 012 345".
    if (id.size() < ID_LENGTH)
        id.insert(0, ID_LENGTH - id.size(), '0');
    return QNCommon::stringThousandsSeparatorUserId(id.substr(0, ID_LENGTH));
}

void CCBSceneFriendsSearch::createEditDialog()
{
    // Without this, pressing search on the new, still empty field would look up the id typed
    // before.
    m_typedId.clear();
    DialogObj* const dialog = ScreenNotice{"あなたのIDです " + getUsrIdFormat(QNCommon::getUserId()),
        {"友達から教えてもらったIDを入力することで\nフレンド申請を送ることができます。"}}
                                  .build(this);
    m_editBox =
        dialog->addItemEditBoxWithInputMode({260, 32}, ID_LENGTH, "", "_edit_box", EditBox::InputMode::number, false);
    dialog->addItemButtonGroupSetings({{"検索", SEARCH}}, "button");
    showDialog(m_editDialog, dialog);
    m_ccbReview->setVisible(true);
}

void CCBSceneFriendsSearch::closeEditDialog()
{
    if (!m_editBox)
        return;
    // The pointer is cleared first, so a second call, for instance from onLeaving() during a
    // search, returns at the check above. m_typedId is kept, because search() reads it after the
    // field has gone.
    std::exchange(m_editBox, nullptr)->setString("");
    m_editDialog->close();
    m_ccbReview->setVisible(false);
}

void CCBSceneFriendsSearch::searchAgain()
{
    createEditDialog();
    // Readiness comes back when the SCENEIN timeline ends, as the SocialScreen constructor lists
    // it in readyAfter.
    setReady(false);
    run(CCB_TIMELINE_SCENEIN);
}

ScreenRequest::GivesUp CCBSceneFriendsSearch::backToField()
{
    // The code passed in is ignored: whatever made the request give up, the player lands at an
    // empty field.
    return [this](int) {
        searchAgain();
        return true;
    };
}

// ---- The search

void CCBSceneFriendsSearch::beginSearch()
{
    // An unusable entry leaves the field open and sends nothing. Length is not checked here, so
    // "7" goes to the server as typed, without the padding used for display.
    if (m_typedId.empty() || m_typedId.find_first_not_of("0123456789") != std::string::npos)
        return;
    closeEditDialog();
    setReady(false);
    run(CCB_TIMELINE_SCENEOUT);
}

void CCBSceneFriendsSearch::completedAnimationSequenceNamed(std::string_view timeline)
{
    // SCENEOUT starts the lookup only if the screen is staying. The decision is taken before the
    // base class handles the timeline, so nothing it does there can alter it.
    const bool searches = timeline == CCB_TIMELINE_SCENEOUT && !isLeaving();
    SocialScreen::completedAnimationSequenceNamed(timeline);
    if (searches)
        search();
}

void CCBSceneFriendsSearch::search()
{
    const auto found = [this](QNHttpResponseData& reply) {
        std::vector<GuestUserData> players;
        QNCommon::parseGuestUserData(players, {{"friend", json::find(reply.getBody(), "friend")}});
        // front() needs at least one player. The isWhole check below turns away a reply whose
        // friend object is empty before this runs.
        m_found = players.front();
        setReady(true);
        createRequestDialog();
    };
    request({.api = "friend/idsearch",
        .body = bodyAbout(m_typedId),
        .done = found,
        .isWhole = [](const QNHttpResponseData& reply) { return !json::object(reply.getBody(), "friend").empty(); },
        .givesUp = backToField()});
}

// ---- The request

void CCBSceneFriendsSearch::createRequestDialog()
{
    CharacterParameter leader = cardOf(m_found.leader);
    DialogObj* const dialog = ScreenNotice{"フレンド申請", {getUsrIdFormat(m_found.userId)}}.build(this);
    dialog->addItemUserInfoBarWithFriendCount(m_found.rank, static_cast<int>(m_found.friendActive), m_found.name,
        &leader, this, "info_2", m_found.friendCount, m_found.friendMax);
    dialog->addItemString("このプレイヤーにフレンド申請を送りますか？", "info_3");
    dialog->addItemButtonGroupSetings(ScreenNotice::yesOrNo(REQUEST_YES, REQUEST_NO), "button");
    // REQUEST_NO is named as the answer for the back key, so going back returns to the field like
    // the no button.
    openOwnDialog(dialog, REQUEST_NO);
}

void CCBSceneFriendsSearch::thumbnailTapEvent(ThumbnailSprite*, Touch*)
{
    // m_found describes the player on display only while the request dialog is open, so taps at
    // other times are dropped.
    if (!hasOwnDialog() || isShielded())
        return;
    showLeaderOf(*QNCommon::convertGuestUserData(m_found));
}

void CCBSceneFriendsSearch::sendRequest()
{
    static constexpr char FULL[] = "フレンド数が上限に達しているため、\n申請することができません。";
    static constexpr char TOO_MANY[] =
        "相手のフレンド承認待ちの手紙が\n上限に達しているため、\n申請を送ることができませんでした。";

    const auto says = [this](const char* title, const char* text) {
        // The lambda copies the two pointers, not the text. That holds until the reply arrives
        // because the texts are literals or static arrays.
        return [=, this](QNHttpResponseData&) { tell({title, {text}, ScreenNotice::ok("_button_message_ok")}); };
    };
    // Clearing the timer makes the next friend list screen load from the server, so that a
    // friendship accepted at once appears there.
    FriendListManager::timerClear(); // some accept at once
    request({.api = "friend/request",
        .body = bodyAbout(m_found.userId),
        .done = says("フレンド申請", "フレンド申請を送りました。"),
        .ownCodes = {{RESULT_OWN_FRIENDS_FULL, says("エラー", FULL)},
            {RESULT_OTHERS_FRIENDS_FULL, says("エラー", FULL)},
            {RESULT_ALREADY_ASKED, says("エラー", "既にフレンド申請されています。")},
            {RESULT_TOO_MANY_REQUESTS, says("エラー", TOO_MANY)}},
        .givesUp = backToField()});
}

// ---- The review

void CCBSceneFriendsSearch::pressedReview(Object*, unsigned)
{
    playSe(SE_TAP);
    if (offersInvitations())
        return;
    // With no present due the button just opens the store page, and no request is made.
    if (!isReviewPresentDue()) {
        BrowserLauncher::launchUrl(settings::STORE_PAGE_URL);
        return;
    }
    ScreenRequest review = reviewRequest(REVIEW_WRITES, [this] {
        // The header is refreshed and the icon removed only after the request has succeeded; a
        // failed one leaves for the home screen instead.
        m_ccbHeader->updateStatusHeader();
        m_ccbReviewIcon->setVisible(false);
    });
    review.givesUp = thenLeaveFor(SCENE_HOME);
    request(std::move(review));
}

// ---- Leaving

void CCBSceneFriendsSearch::pressedBack(Object* sender, unsigned event)
{
    // An open field gets the first chance at the back key. The screen handles it only if the field
    // does not take it.
    if (!m_editBox || !m_editBox->takesBackPress())
        SocialScreen::pressedBack(sender, event);
}

void CCBSceneFriendsSearch::onLeaving()
{
    closeEditDialog();
}
