/*
 * Handles the mail that is open: reading, protecting, answering and deleting it. openMail() keeps
 * it in m_mail, and all later steps, which start from dialog buttons, find it there by its id.
 * Each change goes to m_store first, then through save(), and the rows or dialogs follow only if
 * the write succeeded. Letters keep their dialog in m_letterDialog as well, because its buttons
 * change while it is open.
 */
#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemCheckBox.h"
#include "ccb/dialog/item/DialogItemTextInFrameObj.h"
#include "ccb/scene/friend/CCBSceneFriendsMailbox.h"
#include "ccb/scene/friend/MailText.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/ActivityIndicator.h"
#include "records/FriendList.h"

using namespace engine;

// answerButton() has the names for deleting and replying in its own table, so a change here must
// be made there too; otherwise the button would only close the dialog.
static constexpr char MAIL_DELETE[] = "_button_mail_delete", MAIL_REPLY[] = "_button_mail_replay",
                      MAIL_OK[] = "_button_mail_ok", MAIL_PROTECT[] = "_button_mail_protect";

// ---- Opening

void CCBSceneFriendsMailbox::openMail(CCBScenePartsButtonMail& row)
{
    m_mail = row.getUserInfo();
    const CCBScenePartsButtonMail::Pressed pressed = row.m_pressedType;
    const bool isUnread = m_mail->integer("newmail") != 0;
    playSe(SE_TAP);
    // Expiry is tested before the type is looked at, so an expired gift is not asked of the server
    // and an expired request is not answered.
    if (!checkExpirationTarmLocalMailData())
        return;
    switch (m_mail->integer("type")) {
    case MAIL_NOTICE:
        // An unread notice opens only after the reply, through receiveGift(). One read before
        // opens at once and is marked as taken if it had a gift.
        if (isUnread)
            receiveGift();
        else
            openManageLetterDialog(m_mail->integer("reward") != 0);
        break;
    case MAIL_LETTER:
        // An unread letter is shown only once its new state is written; after a failed write the
        // error dialog stands in its place.
        if (!isUnread || markRead())
            openFriendLetterDialog();
        break;
    case MAIL_REQUEST:
        // A request is answered by the buttons on its row. A tap elsewhere on the row gives the
        // sound and nothing more.
        if (pressed != CCBScenePartsButtonMail::ROW)
            openRequestDialog(pressed == CCBScenePartsButtonMail::ACCEPT);
        break;
    }
}

static const char* expiryMessage(const Dictionary& mail)
{
    if (mail.integer("type") == MAIL_REQUEST)
        return "配信されてから14日経過しました。\n \nこのフレンド申請を削除します。";
    // The loss of a gift is mentioned only when there was one and the mail is still unread; a read
    // mail had its gift taken already.
    if (mail.integer("newmail") != 0 && mail.integer("reward") != 0)
        return "配信されてから14日経過したため\n贈り物を受け取ることができませんでした。\n \nこの手紙を削除します。";
    return "配信されてから14日経過しました。\n \nこの手紙を削除します。";
}

bool CCBSceneFriendsMailbox::checkExpirationTarmLocalMailData()
{
    if (!MailStore::hasExpired(m_store.find(openMailId()), QNCommon::getServerClock()))
        return true;
    // The dialog opens before the deletion, because showTab() in deleteOpenMail() would otherwise
    // put up the notice of an empty tab when this was the last mail.
    tell({"保管期間が過ぎました", {expiryMessage(*m_mail)}, ScreenNotice::ok("_button_expiration_ok")});
    deleteOpenMail();
    return false;
}

bool CCBSceneFriendsMailbox::markRead()
{
    m_store.readLocalMailData(openMailId());
    if (!save())
        return false;
    // Only this one row is changed, found by its mail id; the list is not reloaded.
    m_list->readMail(m_list->getMainIndexForMailID(openMailId()));
    return true;
}

DialogObj* CCBSceneFriendsMailbox::createMailDialog(const std::string& title)
{
    static constexpr float WIDTH = 255;

    DialogObj* const dialog = ScreenNotice{title}.build(this);
    DialogItemTextInFrameObj* const text = dialog->addItemFrameString(
        mailText::shown(m_mail->text("text")), Align::left, DialogItemAlignment::centre, WHITE, "info_1");
    // The width is fixed and the height is the one the frame already prefers for its text.
    text->setFrameSize({WIDTH, text->getSpriteFrame()->preferredSize().height});
    return dialog;
}

void CCBSceneFriendsMailbox::openManageLetterDialog(bool wasTakenBefore)
{
    DialogObj* const dialog = createMailDialog("運営より");
    if (wasTakenBefore)
        dialog->addItemString("※すでに受け取り済みです。", "info_2");
    dialog->addItemButtonGroupSetings({{"削除", MAIL_DELETE}, {"OK", MAIL_OK, DIALOG_BUTTON_STRONG}}, "button");
    openOwnDialog(dialog, MAIL_OK);
}

// ---- Letters

void CCBSceneFriendsMailbox::openFriendLetterDialog()
{
    m_letterDialog = createMailDialog(m_mail->dictionary("user")->text("name"));
    m_letterDialog->addItemButtonGroupSetings(
        {{"削除", MAIL_DELETE}, {"返信", MAIL_REPLY}, {"OK", MAIL_OK, DIALOG_BUTTON_STRONG}}, "button");
    m_letterDialog->addItemCheckBoxSetings(
        "チェックで保護する", MAIL_PROTECT, "checkbox", m_store.getProtectLocalMailData(openMailId()));
    // Has to come after the buttons and the check box were added, as it looks them up by name.
    enableLetterButtons(true);
    openOwnDialog(m_letterDialog, MAIL_OK);
}

void CCBSceneFriendsMailbox::enableLetterButtons(bool on)
{
    // Deleting depends on protection as well: with on true and the letter protected, reply and OK
    // work but delete stays off.
    m_letterDialog->setButtonEnable(MAIL_DELETE, on && !m_store.getProtectLocalMailData(openMailId()));
    m_letterDialog->setButtonEnable(MAIL_REPLY, on);
    m_letterDialog->setButtonEnable(MAIL_OK, on);
    as<DialogItemCheckBox>(m_letterDialog->getObjFromitemId("checkbox"))->setEnableButtonName(MAIL_PROTECT, on);
}

void CCBSceneFriendsMailbox::pressedDialogCheckBox(std::string_view name, bool on)
{
    static constexpr float REST = 0.3f; // seconds

    if (name != MAIL_PROTECT)
        return;
    playSe(SE_BACK);
    m_store.setProtectLocalMailData(openMailId(), on);
    // After a failed write the rest is not started, so m_isProtecting stays false and
    // answerButton() accepts the button of the error dialog.
    if (!save())
        return;
    m_list->setProtectMail(m_list->getMainIndexForMailID(openMailId()), on);
    // For 0.3 seconds answerButton() ignores every button. The dialog therefore cannot be closed
    // by one before endProtecting() turns its buttons on again.
    m_isProtecting = true;
    enableLetterButtons(false);
    ActivityIndicator::startAnimating();
    scheduleOnce({this, &CCBSceneFriendsMailbox::endProtecting}, REST);
}

void CCBSceneFriendsMailbox::endProtecting(float)
{
    // Undoes all that pressedDialogCheckBox() started: the flag, the buttons and the indicator.
    // Delete comes back only if the letter is now unprotected.
    m_isProtecting = false;
    enableLetterButtons(true);
    ActivityIndicator::stopAnimating();
}

void CCBSceneFriendsMailbox::replyToLetter()
{
    writeLetter(*m_mail->dictionary("user"));
}

void CCBSceneFriendsMailbox::onLetterSent()
{
    tell({"", {"手紙を送りました"}, ScreenNotice::ok("_button_message_ok")});
}

// ---- Friend requests

void CCBSceneFriendsMailbox::openRequestDialog(bool accepts)
{
    // Kept in a member because the dialog gives back just the name of its button; answerRequest()
    // reads here what the yes was for.
    m_accepts = accepts;
    const ScreenNotice question{accepts ? "フレンド申請の承認" : "フレンド申請の拒否",
        {accepts ? "このプレイヤーのフレンド申請を承認しますか？" : "このプレイヤーのフレンド申請を拒否しますか？"},
        ScreenNotice::yesOrNo("_button_request_ok", "_button_request_no")};
    askAbout(*m_mail->dictionary("user"), question);
}

void CCBSceneFriendsMailbox::answerRequest()
{
    const auto answered = [this](QNHttpResponseData&) {
        // A new friend makes the known list out of date, so it is dropped. A rejection changes no
        // friends and leaves it alone.
        if (m_accepts)
            FriendListManager::clear();
        deleteOpenMail();
    };
    const auto refused = [this](const char* text) {
        // Only the pointer is captured. That is enough here, because the texts are literals, which
        // last as long as the program.
        return [this, text](QNHttpResponseData&) { tell({"エラー", {text}, ScreenNotice::ok("_button_message_ok")}); };
    };
    // The reply is "1" to accept and "2" to reject. The request's mail is deleted after either,
    // but kept when a full list of friends prevents it.
    const picojson::object answer{{"usrId", json::value(m_mail->dictionary("user")->text("userId"))},
        {"reply", json::value(m_accepts ? "1" : "2")}};
    request({.api = "friend/reply",
        .body = {{"friend", picojson::value(answer)}},
        .done = answered,
        .ownCodes = {{RESULT_OWN_FRIENDS_FULL,
                         refused("フレンド数が上限に達しているため、\n承認することができません。")},
            {RESULT_OTHERS_FRIENDS_FULL,
                refused("相手のフレンド数が上限に達しているため、\n承認することができません。")}},
        .givesUp = ScreenRequest::whenRefused});
}

// ---- Deleting

void CCBSceneFriendsMailbox::askToDelete()
{
    tell({"この手紙を削除します", {"本当によろしいですか？"},
        ScreenNotice::yesOrNo("_button_delete_check_ok", "_button_delete_check_no")});
}

void CCBSceneFriendsMailbox::deleteOpenMail()
{
    // Serves the delete button, answered requests and expired mails alike. The rows are rebuilt
    // only after the write, so a mail that could not be removed from the file stays in view.
    m_store.deleteLocalMailData(openMailId());
    if (save())
        showTab();
}

void CCBSceneFriendsMailbox::pressedAllDelete(Object*, unsigned)
{
    if (!takesInput() || !m_MailLoadFlag)
        return;
    playSe(SE_TAP);
    tell({"一括削除",
        {"手紙の一括削除を行います。\n保護されている手紙と\n未読状態の手紙は削除されません。\n \n"
         "削除した手紙はなくなります。\n本当によろしいですか？"},
        ScreenNotice::yesOrNo("_button_alldelete_yes", "_button_alldelete_no")});
}

void CCBSceneFriendsMailbox::deleteAllRead()
{
    // Works on the tab that is open. If nothing was deleted there is nothing to write, so save()
    // is skipped and the player is told that no mail could be deleted.
    const bool hasDeleted = m_store.deleteAllReadLocalMailData(m_tab);
    if (hasDeleted && !save())
        return;
    // Told before showTab(), so a tab that has just become empty shows its notice only after this
    // dialog is closed.
    tell({"一括削除", {hasDeleted ? "手紙を一括削除しました。" : "削除できる手紙がありません。"},
        ScreenNotice::ok("_button_delete_ok")});
    if (hasDeleted)
        showTab();
}
