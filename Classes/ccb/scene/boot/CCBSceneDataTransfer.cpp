/*
 * Asks the server how an account transfer stands and leads the player through the choice, the form
 * and the requests that follow. The reply to askFlag() leaves the scene, resumes a clean-up or
 * opens the choice. A transfer runs through transfer(), cleanUpTransfer() and settleFlag() to the
 * completion notice, whose OK returns to the boot scene; a new game needs settleFlag() alone and
 * goes straight on. m_newGame tells these two ends apart, and m_leaving lets only the first
 * departure through.
 */
#include "ccb/scene/boot/CCBSceneDataTransfer.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/boot/CCBSceneAssetsDownload.h"
#include "ccb/scene/etc/CCBSceneEtcChangePhone.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNResourceManager.h"
#include "protocol/AccountStates.h"
#include "save/MailStore.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneDataTransfer);

// ---- Notices

const ScreenNotice CCBSceneDataTransfer::CURRENCY_CAUTION = CCBSceneEtcChangePhone::currencyCaution();
// The name passed to ok() is what answerButton() recognises this notice by.
const ScreenNotice CCBSceneDataTransfer::COMPLETE{"引き継ぎ完了",
    {{"ゲームデータの引き継ぎが完了しました。\n「OK」をタッチしてゲーム再開してください。"}},
    ScreenNotice::ok("_dataTransfer_setupcomp_ok"), 210};
const ScreenNotice CCBSceneDataTransfer::WRONG_ENTRY{"エラー",
    {{"入力された情報が間違っています。\n再度入力してください。"}}, ScreenNotice::ok("_dataTransfer_setuperror_ok"),
    210};

void CCBSceneDataTransfer::openNotice(const ScreenNotice& notice)
{
    showDialog(m_notice, notice.leftAligned().build(this), Z_TOP);
    m_ccbLayerNGBack->setVisible(true);
    // Both the choice and the form are locked under a notice. Closing it removes only the cover;
    // input comes back through answerButton() or at the end of a timeline.
    setTouchConformEnabled(false);
    setTouchTransferEnabled(false);
}

void CCBSceneDataTransfer::completeDialogClose(Object* dialog)
{
    CCBSceneLayer::completeDialogClose(dialog);
    m_ccbLayerNGBack->setVisible(false);
}

// ---- The layout

void CCBSceneDataTransfer::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbButtonOK", m_ccbButtonOK);
    layout.member("_ccbButtonNG", m_ccbButtonNG);
    layout.member("_ccbButtonTranceOK", m_ccbButtonTranceOK);
    layout.member("_ccbButtonTranceNG", m_ccbButtonTranceNG);
    layout.member("_ccbEditNode", m_ccbEditNode);
    layout.member("_ccbEditNode2", m_ccbEditNode2);
    layout.member("_ccbLayerNGBack", m_ccbLayerNGBack);
    layout.control("pressedNewGame:", &CCBSceneDataTransfer::pressedNewGame);
    layout.control("pressedContinue:", &CCBSceneDataTransfer::pressedContinue);
    layout.control("pressedTransOK:", &CCBSceneDataTransfer::pressedTransOK);
    layout.control("pressedTransNG:", &CCBSceneDataTransfer::pressedTransNG);
    for (const char* timeline :
        {"SceneOpenDialog", "SceneChangeToDialog", "SceneChangeToTransfer", "SceneChangeFromTransfer"})
        layout.timeline(timeline);
}

void CCBSceneDataTransfer::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    // The condition wants both texts, so a code without a password does not meet it.
    m_form.build({m_ccbEditNode, m_ccbEditNode2}, m_ccbButtonTranceOK, EditBox::InputMode::email,
        {[this] { return !m_form.text(CODE).empty() && !m_form.text(PASSWORD).empty(); }});
    // Nothing can be pressed until the flag's reply has opened the choice and that timeline has
    // ended.
    setTouchConformEnabled(false);
    setTouchTransferEnabled(false);
    askFlag();
}

void CCBSceneDataTransfer::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    // Input opens at the end of a timeline, so no press falls into a change of view. The way to
    // the form is SceneChangeToDialog, the currency notice, its OK, SceneChangeToTransfer and only
    // then the enabled form.
    if (timeline == "SceneOpenDialog" || timeline == "SceneChangeFromTransfer")
        setTouchConformEnabled(true);
    else if (timeline == "SceneChangeToDialog")
        openNotice(CURRENCY_CAUTION);
    else if (timeline == "SceneChangeToTransfer")
        setTouchTransferEnabled(true);
}

void CCBSceneDataTransfer::setTouchConformEnabled(bool on)
{
    m_ccbButtonOK->setEnabled(on);
    m_ccbButtonNG->setEnabled(on);
}

void CCBSceneDataTransfer::setTouchTransferEnabled(bool on)
{
    // The OK button is not switched here, because build() has handed it to the form.
    m_ccbButtonTranceNG->setEnabled(on);
    m_form.setEnabled(on);
}

// ---- The state of a transfer

void CCBSceneDataTransfer::askFlag()
{
    request({.api = "tool/get_transitionflg",
        .done = std::bind_front(&CCBSceneDataTransfer::onHttpRequestGetCompleted, this)});
}

void CCBSceneDataTransfer::onHttpRequestGetCompleted(QNHttpResponseData& reply)
{
    // CLEAN_UP_PENDING takes up the steps that follow a transfer. m_newGame is still false on that
    // way, so it ends with the notice COMPLETE. A value other than the two named ones opens the
    // choice.
    switch (reply.getIntegerObject("transition_flg")) {
    case NOTHING_PENDING:
        setSceneOut(CCBSceneAssetsDownload::nextSceneFile());
        break;
    case CLEAN_UP_PENDING:
        cleanUpTransfer();
        break;
    default:
        getAnimationManager()->run("SceneOpenDialog");
    }
}

void CCBSceneDataTransfer::cleanUpTransfer()
{
    request({.api = "load/exectransition_delete",
        .done = std::bind_front(&CCBSceneDataTransfer::onHttpRequestDeleteTransCompleted, this)});
}

void CCBSceneDataTransfer::onHttpRequestDeleteTransCompleted(QNHttpResponseData&)
{
    // The flag is reset only after the clean-up has succeeded. If the game ends in between, a
    // later visit can still find the clean-up pending and resume it.
    settleFlag();
}

void CCBSceneDataTransfer::settleFlag()
{
    request({.api = "tool/update_transitionflg",
        .body = {{"transition_flg", json::value(NOTHING_PENDING)}},
        .done = std::bind_front(&CCBSceneDataTransfer::onHttpRequestSetCompleted, this)});
}

void CCBSceneDataTransfer::onHttpRequestSetCompleted(QNHttpResponseData&)
{
    if (m_newGame)
        setSceneOut(CCBSceneAssetsDownload::nextSceneFile());
    else
        openNotice(COMPLETE);
}

// ---- The choice

void CCBSceneDataTransfer::pressedNewGame(Object*, unsigned)
{
    QNResourceManager::sharedSoundManager()->forcePlayEffectSe(SE_TAP);
    setTouchConformEnabled(false);
    // Must be set before settleFlag(), whose reply reads it to skip the completion notice.
    m_newGame = true;
    settleFlag();
}

void CCBSceneDataTransfer::pressedContinue(Object*, unsigned)
{
    QNResourceManager::sharedSoundManager()->forcePlayEffectSe(SE_TAP);
    setTouchConformEnabled(false);
    getAnimationManager()->run("SceneChangeToDialog");
}

// ---- The form

void CCBSceneDataTransfer::pressedTransOK(Object*, unsigned)
{
    QNResourceManager::sharedSoundManager()->forcePlayEffectSe(SE_TAP);
    setTouchTransferEnabled(false);
    // A code that cannot be sent costs no request and gets the same notice as one that the server
    // rejects with RESULT_WRONG_CODE.
    if (CodeForm::isSendable(m_form.text(CODE)))
        transfer();
    else
        openNotice(WRONG_ENTRY);
}

void CCBSceneDataTransfer::transfer()
{
    // A reply without an id would cost the player both accounts.
    const auto namesAccount = [](const QNHttpResponseData& reply) { return !reply.getUserID().empty(); };
    // When the request is given up, the form opens again, and the player decides whether to send
    // it once more.
    const auto letCorrect = [this](int) {
        setTouchTransferEnabled(true);
        return true;
    };
    request({.api = "load/exectransition",
        .body = {{"serial_code", json::value(m_form.text(CODE))}, {"password", json::value(m_form.text(PASSWORD))}},
        .done = std::bind_front(&CCBSceneDataTransfer::onHttpRequestExecTransCompleted, this),
        .ownCodes = {{RESULT_WRONG_CODE, [this](QNHttpResponseData&) { openNotice(WRONG_ENTRY); }}},
        .isWhole = namesAccount,
        .givesUp = letCorrect});
}

void CCBSceneDataTransfer::onHttpRequestExecTransCompleted(QNHttpResponseData& reply)
{
    // Compared before setUserId() overwrites the old id. Moving to the account that is already
    // here keeps the mail store; a different account empties it.
    if (reply.getUserID() != QNCommon::getUserId())
        MailStore::discard();
    QNCommon::setUserId(reply.getUserID());
    // The new id is saved before the clean-up is sent, so a break from here on leaves the device
    // with the moved account.
    QNCommon::saveUserKeyData();
    setTouchTransferEnabled(false);
    getAnimationManager()->run("SceneOutTransfer");
    cleanUpTransfer();
}

void CCBSceneDataTransfer::pressedTransNG(Object*, unsigned)
{
    QNResourceManager::sharedSoundManager()->forcePlayEffectSe(SE_BACK);
    setTouchTransferEnabled(false);
    getAnimationManager()->run("SceneChangeFromTransfer");
}

void CCBSceneDataTransfer::keyBack()
{
    // The back key works only while the form's own back button is enabled and no dialog of either
    // kind is open. The null sender does no harm, as pressedTransNG() reads neither argument.
    if (m_ccbButtonTranceNG->isEnabled() && getDigType() == DigType::none && getResumeConnectDigType() == DigType::none)
        pressedTransNG(nullptr, BACK_KEY);
}

// ---- Going on

void CCBSceneDataTransfer::answerButton(const std::string& name)
{
    playSe(SE_TAP);
    // The button's name tells which notice was answered. After WRONG_ENTRY the form opens again;
    // after COMPLETE the boot scene logs in with the new user id; after CURRENCY_CAUTION the form
    // comes into view.
    if (name == WRONG_ENTRY.buttons[0].name)
        setTouchTransferEnabled(true);
    else if (name == COMPLETE.buttons[0].name)
        setSceneOut(SCENE_BOOT);
    else if (name == CURRENCY_CAUTION.buttons[0].name)
        getAnimationManager()->run("SceneChangeToTransfer");
    if (m_notice)
        m_notice->close();
}

void CCBSceneDataTransfer::setSceneOut(std::string_view file)
{
    if (m_leaving)
        return;
    m_leaving = true;
    CCBSceneManager::sharedCCBSceneManager()->openScene(file);
}
