/*
 * Runs the mailbox screen: it loads the mails kept on the device, merges in those of the server,
 * and shows them by tab. onEntry() leads through loadMails() and takeMails() to save(), and
 * followStore() then rebuilds m_MailList and the badges from m_store. Until that has happened
 * m_MailLoadFlag is false and the tabs do not react. Dialogs report back by button name to
 * answerButton(), which closes them and starts the next step. showTab() refills the rows and has
 * to follow any change in what the current tab holds.
 */
#include "ccb/scene/friend/CCBSceneFriendsMailbox.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemThumbnailImgGroupObj.h"
#include "ccb/obj/quest/CCBQuestObjs.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/base/CountBadge.h"
#include "ccb/scene/home/CCBSceneLoginBonus.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "records/BadgeData.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneFriendsMailbox);

static constexpr int HISTORY = CCBScenePartsListFriendsMailbox::HISTORY;

// One row for each tab. The member part completes the layout's names, so "Mail" gives
// m_ccbQuestButtonMail, m_ccbButtonMail and m_ccbBatchMail.
static constexpr struct TabRow {
    int type;
    int remembered; // as BadgeData numbers it
    const char *member, *title, *whenEmpty;
} TABS[] = {
    {MAIL_NOTICE, 1, "Official", "運営通知", "運営通知はありません。"},
    {MAIL_LETTER, 3, "Mail", "手紙", "手紙はありません。"},
    {MAIL_REQUEST, 2, "Request", "フレンド申請", "フレンド申請はありません。"},
    {HISTORY, 4, "History", "受け取り履歴", "受け取りの履歴はありません。 "},
};

// The type must be one of TABS: the result of the search is dereferenced without a test for the
// end.
static const TabRow& tabOf(int type)
{
    return *std::ranges::find(TABS, type, &TabRow::type);
}

CCBSceneFriendsMailbox::CCBSceneFriendsMailbox() : SocialScreen("MQ002311") {}

CCBSceneFriendsMailbox::~CCBSceneFriendsMailbox() = default;

// A press on the tab that is already open does nothing, so the history is not asked for twice in a
// row.
template <int type>
void CCBSceneFriendsMailbox::pressedTab(Object*, unsigned)
{
    if (!takesInput() || !m_MailLoadFlag || type == m_tab)
        return;
    playSe(SE_TAP);
    setMailButtonType(type);
    // loadHistory() appends to this list, so the entries of an earlier visit have to go first.
    // showTab() below then shows the history empty until the reply calls it again.
    m_mailHistoryDataList.clear();
    if (type == HISTORY)
        loadHistory();
    showTab();
}

void CCBSceneFriendsMailbox::bindLayout(LayoutBindings& layout)
{
    SocialScreen::bindLayout(layout);
    bindList(layout);
    layout.member("_ccbAllDeleteButton", m_ccbAllDeleteButton);
    layout.member("m_ccbPanelSizeNode", m_ccbPanelSizeNode);
    for (const TabRow& row : TABS) {
        // This creates the map's entry, on which the later m_tabs.at() calls rely. A std::map does
        // not move its entries, so the references bound here stay valid while further tabs are
        // added.
        Tab& tab = m_tabs[row.type];
        layout.member(format("m_ccbQuestButton%s", row.member), tab.light);
        layout.member(format("m_ccbButton%s", row.member), tab.button);
        if (row.type != HISTORY)
            layout.member(format("m_ccbBatch%s", row.member), tab.badge);
    }
    layout.control("pressedOfficial:", &CCBSceneFriendsMailbox::pressedTab<MAIL_NOTICE>);
    layout.control("pressedMail:", &CCBSceneFriendsMailbox::pressedTab<MAIL_LETTER>);
    layout.control("pressedRequest:", &CCBSceneFriendsMailbox::pressedTab<MAIL_REQUEST>);
    layout.control("pressedHistory:", &CCBSceneFriendsMailbox::pressedTab<HISTORY>);
    layout.control("pressedAllDelete:", &CCBSceneFriendsMailbox::pressedAllDelete);
}

void CCBSceneFriendsMailbox::onEntry()
{
    m_list = as<CCBScenePartsListFriendsMailbox>(m_ccbScrollView->container());
    m_list->setDelegate(this);
    // A remembered 2 reopens the requests. A 4, the history, or an unknown number falls back to
    // the notices, because the history is fetched only by pressedTab().
    const TabRow* const last = std::ranges::find(TABS, BadgeData::lastOpenMailListType, &TabRow::remembered);
    setMailButtonType(last == std::end(TABS) || last->type == HISTORY ? MAIL_NOTICE : last->type);

    // The flag is static and may still be true from an earlier visit, whose m_MailList is not yet
    // replaced.
    m_MailLoadFlag = false;
    // With a damaged file, loading waits for the player: the OK button of the notice calls
    // loadMails() through answerButton().
    if (m_store.loadLocalMailData()) {
        loadMails();
        return;
    }
    tell({"手紙のデータが破損しています",
        {"手紙を読み込むことができませんでした。\n14日以内に受信した手紙を再取得します。",
            "※配信してから14日経過した手紙は\n再取得することができません。"},
        ScreenNotice::ok("_button_savebreak_ok")});
}

// Needs m_list, which onEntry() sets before anything else.
void CCBSceneFriendsMailbox::setInputEnabled(bool on)
{
    SocialScreen::setInputEnabled(on);
    m_list->setButtonsTouchEnabled(on);
    m_ccbAllDeleteButton->setTouchEnabled(on);
    for (const auto& [type, tab] : m_tabs)
        tab.button->setTouchEnabled(on);
}

// Every button closes its dialog; some go on from there.
void CCBSceneFriendsMailbox::answerButton(const std::string& name)
{
    using Self = CCBSceneFriendsMailbox;
    // declines selects the sound, goOn the step after closing. A name that is not listed, such as
    // "_button_mail_ok", gets the tap sound and merely closes its dialog.
    static constexpr struct Button {
        const char* name;
        bool declines;
        void (Self::*goOn)() = nullptr;
    } BUTTONS[] = {
        {"_button_savebreak_ok", true, &Self::loadMails},
        {"_button_saveerror_ok", true, &Self::leaveAfterWriteError},
        {"_button_expiration_ok", true},
        {"_button_mail_replay", false, &Self::replyToLetter},
        {"_button_mail_delete", false, &Self::askToDelete},
        {"_button_delete_check_ok", false, &Self::deleteOpenMail},
        {"_button_delete_check_no", true},
        {"_button_request_ok", false, &Self::answerRequest},
        {"_button_request_no", true},
        {"_button_alldelete_yes", false, &Self::deleteAllRead},
        {"_button_alldelete_no", true},
        {"agreeAllRecevieYes", false, &Self::receiveAll},
        {"agreeAllRecevieNo", true},
        {"canNotAllRecevieNo", true},
        {"allRecevieCompleted", false, &Self::tellNotReceived},
    };

    // While m_isProtecting is set the letter's dialog must stay open, because endProtecting() will
    // still use its buttons.
    if (!hasOwnDialog() || m_isProtecting)
        return;
    const Button* const button = std::ranges::find(BUTTONS, name, &Button::name);
    const bool isListed = button != std::end(BUTTONS);
    playSe(isListed && button->declines ? SE_BACK : SE_TAP);
    // The dialog is closed before goOn runs, since many of those steps open a dialog of their own.
    closeOwnDialog();
    if (isListed && button->goOn)
        (this->*button->goOn)();
    // Comes last, when it is settled whether the step opened another dialog or sent a request;
    // either one keeps the empty notice away.
    minxMailCountCheck();
}

// ---- The store

// Without the server the player still has what the device keeps.
void CCBSceneFriendsMailbox::loadMails()
{
    const auto workOffline = [this](int) {
        followStore();
        setSceneStart();
        return true;
    };
    // Expired mails go before createPostData() describes the store to the server.
    m_store.deleteExpirationTarmLocalMailData(QNCommon::getServerClock());
    request({.api = "load/maillist",
        .body = m_store.createPostData(),
        .done = [this](QNHttpResponseData& reply) { takeMails(reply); },
        .givesUp = workOffline});
}

void CCBSceneFriendsMailbox::takeMails(QNHttpResponseData& reply)
{
    m_store.receiptLocalMailData(json::object(reply.getBody(), "maillist"));
    // Repeated after the merge, so that mails which came with the reply are held to the same
    // limit.
    m_store.deleteExpirationTarmLocalMailData(QNCommon::getServerClock());
    m_moreMailWaits = reply.getIntegerObject("count") != 0;
    // If the write fails the list is not started: save() has put up its error, and the button
    // there leaves the scene.
    if (save())
        setSceneStart();
}

bool CCBSceneFriendsMailbox::save()
{
    // The screen follows the store only after a successful write, so it does not show a state that
    // the device failed to keep. Callers must stop on false, as the error dialog is already open.
    if (m_store.flushLocalMailData()) {
        followStore();
        return true;
    }
    tell({"更新エラー",
        {"手紙を更新することができませんでした。\n下記の内容をご確認ください。",
            "・通信環境の良い所で通信を行っているか\n・端末の空き容量が足りているか",
            "上記確認後も、手紙を更新できない場合は\n[メニュー]⇒[サポート]⇒[お問い合わせ]から\n"
            "お問い合わせをお願いいたします。"},
        ScreenNotice::ok("_button_saveerror_ok")});
    return false;
}

void CCBSceneFriendsMailbox::followStore()
{
    m_MailList.clear();
    QNCommon::parseMailData(m_MailList, m_store.mails());
    m_MailLoadFlag = true;

    for (const auto& [type, tab] : m_tabs)
        showCountBadge(tab.badge, m_store.unreadCount(type));
    BadgeData::setNewMailCount(m_store.unreadCount());
    // The footer has one number for both: 3 unread mails and 2 new friends show as 5. The scene of
    // the friends takes its share off again.
    m_ccbFooter->setMailCount(BadgeData::getNewMailCount() + BadgeData::getNewFriendsCount());
}

// ---- The list

void CCBSceneFriendsMailbox::setSceneStart()
{
    // A full mailbox takes precedence over the news of the login bonus, so at most one of the two
    // dialogs opens.
    if (m_store.getLocalMailDataMailCount() >= MOST_MAILS) {
        ScreenNotice full{"これ以上受け取れません",
            {"手紙が一杯になりました。\n新しい手紙を受けとるには、\n古い手紙を削除する必要があります。"},
            ScreenNotice::ok("_button_message_max_ok")};
        if (m_moreMailWaits)
            full.texts.emplace_back(
                "サーバーには　　　　　　\n新しい手紙が届いています。\n　　　　　　　　　　　　　　　　　");
        tell(full);
    } else if (CCBSceneLoginBonus::isLoginBonusQuestTicketWeek()) {
        DialogObj* const dialog =
            ScreenNotice{"メタルキー", {format("%s曜日配布分メタルキー×%d個\nが手紙に届いています。",
                                           CCBSceneLoginBonus::getLoginBonusQuestTicketWeek().c_str(),
                                           CCBSceneLoginBonus::getLoginBonusQuestTicketCount())}}
                .build(this);
        dialog->addItemThumbnailImgGroupSetings({{ICON_QUEST_TICKET, ""}}, "thumbnail", false, "")->setWidthCount(1);
        dialog->addItemButtonGroupSetings(ScreenNotice::ok("_button_loginBoou_ok"), "button");
        openOwnDialog(dialog, "_button_loginBoou_ok");
    }
    // Cleared in either case, so a bonus that gave way to the notice of a full mailbox is not
    // announced later.
    CCBSceneLoginBonus::cleanLoginBonusQuestTicketWeek();
    showTab();
}

void CCBSceneFriendsMailbox::setMailButtonType(int type)
{
    // 0 means that no tab has been lit yet, which is so on the first call from onEntry().
    if (m_tab != 0)
        m_tabs.at(m_tab).light->offLight();
    m_tab = type;
    m_tabs.at(m_tab).light->onLight();
    BadgeData::lastOpenMailListType = tabOf(type).remembered;
}

void CCBSceneFriendsMailbox::showTab()
{
    m_list->reloadContainer(m_tab);
    m_list->callMenuSceneIn(CCBScenePartslListContainer::AT_ONCE);
    m_list->setButtonsTouchEnabled(takesInput());
    m_ccbScrollBar->follow(m_ccbScrollView);
    // Deleting in bulk is offered for notices and letters alone, and only when there are rows.
    m_ccbAllDeleteButton->setEnabled((m_tab == MAIL_NOTICE || m_tab == MAIL_LETTER) && m_list->getContentCount() > 0);
    minxMailCountCheck();
}

// The notice of an empty tab waits until nothing else is asked or told.
void CCBSceneFriendsMailbox::minxMailCountCheck()
{
    // Hidden first in every case, so the text of the previous tab cannot remain when the new one
    // has rows.
    hideEmptyNotice();
    if (m_MailLoadFlag && m_list->getContentCount() == 0 && !hasOwnDialog() && !isWaiting() && !isLeaving())
        showEmptyNotice(tabOf(m_tab).title, tabOf(m_tab).whenEmpty, INK_WARNING);
}

// ---- Touches on it

// Rows scroll under the panel of the tabs.
float CCBSceneFriendsMailbox::panelEdge() const
{
    return m_ccbPanelSizeNode->toWorld({0, 0}).y;
}

void CCBSceneFriendsMailbox::pressedListButton(CCBScenePartsListButton* row)
{
    // A row counts as covered when the point half a row height above its origin lies over the
    // edge: with the edge at 400, a point at 410 is ignored and one at 400 still accepted.
    if (!takesInput() || m_ccbScrollView->getMoveFlag() || row->toWorld({0, RowList::ROW_HEIGHT / 2}).y > panelEdge())
        return;
    // The cast gives null for a row that is no mail; such a row is the one that asks for all
    // gifts.
    if (auto* const mail = as<CCBScenePartsButtonMail>(row))
        openMail(*mail);
    else
        askToReceiveAll();
}

// Unlike pressedListButton(), this measures the finger and not the row: a thumbnail half under the
// panel can still be touched on its visible part.
CCBScenePartsButtonMail* CCBSceneFriendsMailbox::touchedRow(const ThumbnailSprite* thumbnail, const Touch* touch) const
{
    if (!takesInput() || m_ccbScrollView->getMoveFlag() || touch->point().y > panelEdge())
        return nullptr;
    return m_list->getButtonTag(thumbnail->userData());
}

void CCBSceneFriendsMailbox::thumbnailTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    if (CCBScenePartsButtonMail* const row = touchedRow(sender, touch)) {
        // The row may remember an earlier press on one of its buttons. Without this, openMail()
        // could take a tap on the picture of a request for an answer to it.
        row->m_pressedType = CCBScenePartsButtonMail::ROW;
        pressedListButton(row);
    }
}

void CCBSceneFriendsMailbox::thumbnailLongTapEvent(ThumbnailSprite* sender, Touch* touch)
{
    const CCBScenePartsButtonMail* const row = touchedRow(sender, touch);
    // A mail without a "user" has no leader to show, and the long tap is ignored.
    if (const Dictionary* const player = row ? row->getUserInfo()->dictionary("user") : nullptr)
        showLeaderOf(*player);
}

// ---- Leaving

const char* CCBSceneFriendsMailbox::backScene()
{
    // The flag is used up by this call: the first gives SCENE_MYPAGE, a second would give
    // menuScene().
    return std::exchange(m_IsTransitionFromHome, false) ? SCENE_MYPAGE : menuScene();
}

void CCBSceneFriendsMailbox::leaveAfterWriteError()
{
    setSceneOut(menuScene());
}

void CCBSceneFriendsMailbox::onLeaving()
{
    // On the way to SCENE_STATUS the rows and the notice are left as they are.
    if (m_nextSceneFile == SCENE_STATUS)
        return;
    hideEmptyNotice();
    m_list->callMenuSceneOut(CCBScenePartslListContainer::AT_ONCE);
}
