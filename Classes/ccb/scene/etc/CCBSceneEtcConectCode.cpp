/*
 * Shows the player's id and takes one code for inquiries, leaving the exchange with the server to
 * CodeScreen, which INQUIRY supplies with its calls and texts. This class builds the single box,
 * words the completion and decides what the back button does while a dialog is open.
 */
#include "ccb/scene/etc/CCBSceneEtcConectCode.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/scene/friend/CCBSceneFriendsSearch.h"
#include "common/QNCommon.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEtcConectCode);

static constexpr CodeScreen::Kind INQUIRY{
    .getApi = "inquiry/get",
    .setApi = "inquiry/add",
    .key = "code",
    .buttonPrefix = "_conectingCode_",
    .exitCaution = "入力中のお問い合わせコードがあります。\n画面を切り替えてしまうと\n"
                   "入力中のお問い合わせコードは保存されません。\n \n本当によろしいですか？",
    .formatError = "お問い合わせコードの設定は\n半角英数字8～16文字以内で入力してください。",
    .setUpCaution = "お問い合わせコードが正常に\n送信できていない可能性があります。\n再度お問い合わせコードを入力して\n"
                    "送信してください。",
    .setUpSound = SE_BACK,
    .top = 0,
};

// Passes on to the friend search, so an id looks the same on both screens.
std::string CCBSceneEtcConectCode::getUsrIdFormat(std::string id)
{
    return CCBSceneFriendsSearch::getUsrIdFormat(std::move(id));
}

CCBSceneEtcConectCode::CCBSceneEtcConectCode() : CodeScreen({.backTo = SCENE_ETC_SUPPORT}, INQUIRY) {}

void CCBSceneEtcConectCode::bindLayout(LayoutBindings& layout)
{
    CodeScreen::bindLayout(layout);
    layout.member("_ccbIDText", m_ccbIDText);
}

void CCBSceneEtcConectCode::onEntry()
{
    m_ccbIDText->setText(getUsrIdFormat(storedPlayer().usrId));
    // One node makes one box, number 0, which completion() reads. The button's condition is the
    // base class's isChanged().
    m_form.build({m_ccbEditNode}, m_ccbSetUpButton, EditBox::InputMode::anyText, {[this] { return isChanged(); }});
    CodeScreen::onEntry();
}

// Behind the completion there is no form to go back to.
void CCBSceneEtcConectCode::pressedBack(Object* sender, unsigned event)
{
    // Before the code is saved, back closes only the dialog and the player stays on the form. With
    // no dialog, or once the code is saved, the base class handles the press.
    if (hasOwnDialog() && !m_isSaved) {
        playSe(SE_TAP);
        closeOwnDialog();
    } else {
        CodeScreen::pressedBack(sender, event);
    }
}

ScreenNotice CCBSceneEtcConectCode::completion() const
{
    // Takes the id from the label, already in the format that onEntry() gave it.
    return {"設定完了", {{"あなたのID " + m_ccbIDText->text()}, {"お問い合わせコード " + m_form.text(0)},
                            {"お問い合わせコードを設定しました。\n設定したコードはスクリーンショットを撮影するか\n"
                             "メモをとるなどして、必ず控えておいてください。"}}};
}
