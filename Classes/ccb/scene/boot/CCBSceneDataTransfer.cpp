#include "ccb/scene/boot/CCBSceneDataTransfer.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogItemButtonGroupObj.h"
#include "ccb/dialog/DialogItemEditBoxObj.h"
#include "ccb/dialog/DialogItemTextObj.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/boot/CCBSceneAssetsDownload.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNResourceManager.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneDataTransfer);

static constexpr char ASK[] = "tool/get_transitionflg";
static constexpr char TRANSFER[] = "load/exectransition";
static constexpr char CLEAN_UP[] = "load/exectransition_delete";
static constexpr char SETTLE[] = "tool/update_transitionflg";

enum TransitionFlag { CLEAN_UP_PENDING = 1, NOTHING_PENDING = 2 }; // others: the player has to choose

// ---- Notices

struct CCBSceneDataTransfer::Notice {
    struct Text {
        const char* text;
        Colour colour = WHITE;
    };
    float top; // of the screen to the notice's middle
    const char* title;
    std::vector<Text> texts;
    const char* button;
};

const CCBSceneDataTransfer::Notice CCBSceneDataTransfer::CURRENCY_CAUTION{260, "データ引き継ぎ時の注意",
    {{"Android端末とiOS端末間での\n「データの引き継ぎ」を行った場合、\n有償入手分のダイヤは\n引き継がれません。",
         {255, 221, 0}},
        {"※無償入手分のダイヤは引き継がれます"}},
    "_etcChangePhone_stonecaution_ok"};
const CCBSceneDataTransfer::Notice CCBSceneDataTransfer::COMPLETE{210, "引き継ぎ完了",
    {{"ゲームデータの引き継ぎが完了しました。\n「OK」をタッチしてゲーム再開してください。"}},
    "_dataTransfer_setupcomp_ok"};
const CCBSceneDataTransfer::Notice CCBSceneDataTransfer::WRONG_ENTRY{
    210, "エラー", {{"入力された情報が間違っています。\n再度入力してください。"}}, "_dataTransfer_setuperror_ok"};

void CCBSceneDataTransfer::openNotice(const Notice& notice)
{
    if (m_notice)
        m_notice->removeFromParent();
    m_notice = createBaseDialog(false);
    m_notice->setPosition(CCBEdgeToEdge::getEtoEResolutionPostion(1, {m_notice->x(), notice.top}));
    m_notice->addItemTitleString(notice.title, "title");
    int number = 0;
    for (const auto& [text, colour] : notice.texts)
        m_notice->addItemString(text, Align::left, DialogItemAlignment::left, colour, format("info_%d", ++number));
    m_notice->addItemButtonGroupSetings({{"OK", notice.button, DIALOG_BUTTON_STRONG}}, "button");
    getEtoENode()->addChild(m_notice, Z_TOP);
    m_notice->open();
    m_ccbLayerNGBack->setVisible(true);
    setTouchConformEnabled(false);
    setTouchTransferEnabled(false);
}

void CCBSceneDataTransfer::completeDialogClose(Object* dialog)
{
    CCBSceneLayer::completeDialogClose(dialog);
    m_ccbLayerNGBack->setVisible(false);
}

// ---- The layout

CCBSceneDataTransfer* CCBSceneDataTransfer::create()
{
    return engine::create<CCBSceneDataTransfer>();
}

void CCBSceneDataTransfer::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    layout.member("_ccbButtonOK", m_ccbButtonOK);
    layout.member("_ccbButtonNG", m_ccbButtonNG);
    layout.member("_ccbButtonTranceOK", m_ccbButtonTranceOK);
    layout.member("_ccbButtonTranceNG", m_ccbButtonTranceNG);
    layout.member("_ccbEditNode", m_ccbEditNode);
    layout.member("_ccbEditNode2", m_ccbEditNode2);
    layout.member("_ccbDialogNode", m_ccbDialogNode);
    layout.member("_ccbLayerNGBack", m_ccbLayerNGBack);
    layout.member("_NODE_EtoE_Center", m_etoECenter);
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
    m_code = createEditBox(m_ccbEditNode);
    m_password = createEditBox(m_ccbEditNode2);
    setTouchConformEnabled(false);
    setTouchTransferEnabled(false);
    askFlag();
}

EditBox* CCBSceneDataTransfer::createEditBox(const Node* marker)
{
    static constexpr Size SIZE{240, 24};
    static constexpr Insets EDGE{7, 7, 7, 7};
    static constexpr float FONT_SIZE = 12;

    EditBox* const box = EditBox::create(SIZE, SpriteFrame::fromFile("images/layout/editbox.png"), EDGE);
    box->setListener(this);
    box->setInputMode(EditBox::InputMode::email);
    box->setReturnType(EditBox::ReturnType::done);
    box->setFont(FONT_TEXT, FONT_SIZE);
    box->setPosition(m_ccbDialogNode->x() + marker->x(), m_ccbDialogNode->y() + marker->y());
    box->setVisible(false);
    m_etoECenter->addChild(box);
    return box;
}

void CCBSceneDataTransfer::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    if (timeline == "SceneOpenDialog" || timeline == "SceneChangeFromTransfer")
        setTouchConformEnabled(true);
    else if (timeline == "SceneChangeToDialog")
        openNotice(CURRENCY_CAUTION);
    else if (timeline == "SceneChangeToTransfer")
        showForm(true);
}

void CCBSceneDataTransfer::setTouchConformEnabled(bool on)
{
    m_ccbButtonOK->setEnabled(on);
    m_ccbButtonNG->setEnabled(on);
}

void CCBSceneDataTransfer::setTouchTransferEnabled(bool on)
{
    m_ccbButtonTranceNG->setEnabled(on);
    m_ccbButtonTranceOK->setEnabled(on && isFormComplete());
    m_code->setEnabled(on);
    m_password->setEnabled(on);
}

bool CCBSceneDataTransfer::isFormComplete() const
{
    return !m_code->text().empty() && !m_password->text().empty();
}

void CCBSceneDataTransfer::showForm(bool on)
{
    m_code->setVisible(on);
    m_password->setVisible(on);
    setTouchTransferEnabled(on);
}

// ---- The state of a transfer

void CCBSceneDataTransfer::askFlag()
{
    httpRequest(ASK, {}, {this, &CCBSceneDataTransfer::onHttpRequestGetCompleted}, 1);
}

void CCBSceneDataTransfer::onHttpRequestGetCompleted(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    if (isRefused(reply))
        return;
    updateServerData(&reply);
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
    httpRequest(CLEAN_UP, {}, {this, &CCBSceneDataTransfer::onHttpRequestDeleteTransCompleted}, 1);
}

void CCBSceneDataTransfer::onHttpRequestDeleteTransCompleted(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    if (isRefused(reply))
        return;
    updateServerData(&reply);
    settleFlag();
}

void CCBSceneDataTransfer::settleFlag()
{
    httpRequest(SETTLE, {{"transition_flg", json::value(NOTHING_PENDING)}},
        {this, &CCBSceneDataTransfer::onHttpRequestSetCompleted}, 1);
}

void CCBSceneDataTransfer::onHttpRequestSetCompleted(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    if (isRefused(reply))
        return;
    updateServerData(&reply);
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

void CCBSceneDataTransfer::editBoxEditingDidBegin(EditBox*)
{
    m_ccbButtonTranceOK->setEnabled(false);
}

void CCBSceneDataTransfer::editBoxEditingDidEnd(EditBox* box)
{
    static constexpr int LONGEST = 16; // characters

    if (DialogItemEditBoxObj::count(box->text()) > LONGEST)
        box->setText(DialogItemEditBoxObj::subst(box->text(), 0, LONGEST));
    m_ccbButtonTranceOK->setEnabled(isFormComplete());
}

void CCBSceneDataTransfer::pressedTransOK(Object*, unsigned)
{
    QNResourceManager::sharedSoundManager()->forcePlayEffectSe(SE_TAP);
    setTouchTransferEnabled(false);
    if (m_code->text().find('=') == std::string::npos)
        transfer();
    else
        openNotice(WRONG_ENTRY);
}

void CCBSceneDataTransfer::transfer()
{
    httpRequest(TRANSFER, {{"serial_code", json::value(m_code->text())}, {"password", json::value(m_password->text())}},
        {this, &CCBSceneDataTransfer::onHttpRequestExecTransCompleted}, 1);
}

void CCBSceneDataTransfer::onHttpRequestExecTransCompleted(Node*, Object* response)
{
    static constexpr int UNKNOWN_CODE = 62;

    QNHttpResponseData reply(response);
    if (!isResponseConnectError(&reply) && reply.getResultCode() == UNKNOWN_CODE) {
        closeConnectionDialog();
        openNotice(WRONG_ENTRY);
        return;
    }
    if (isRefused(reply))
        return;
    if (reply.getUserID().empty()) { // It would cost the player both accounts.
        openConnectionErrorDialog(reply.getResultCode(), ConnectError::byResultCode);
        return;
    }
    QNCommon::setUserId(reply.getUserID());
    QNCommon::saveUserKeyData();
    showForm(false);
    getAnimationManager()->run("SceneOutTransfer");
    cleanUpTransfer();
}

void CCBSceneDataTransfer::pressedTransNG(Object*, unsigned)
{
    QNResourceManager::sharedSoundManager()->forcePlayEffectSe(SE_BACK);
    showForm(false);
    getAnimationManager()->run("SceneChangeFromTransfer");
}

void CCBSceneDataTransfer::keyBack()
{
    if (m_ccbButtonTranceNG->isEnabled() && getDigType() == DigType::none && getResumeConnectDigType() == DigType::none)
        pressedTransNG(nullptr, BACK_KEY);
}

// ---- Going on

void CCBSceneDataTransfer::pressedDialogButtonName(std::string name)
{
    if (answerDialogButton(name))
        return;
    QNResourceManager::sharedSoundManager()->playEffectSe(SE_TAP);
    if (name == "http_errdig_ok")
        repeatRequest();
    else if (name == WRONG_ENTRY.button)
        setTouchTransferEnabled(true);
    else if (name == COMPLETE.button)
        setSceneOut(SCENE_BOOT);
    else if (name == CURRENCY_CAUTION.button)
        getAnimationManager()->run("SceneChangeToTransfer");
    if (m_notice)
        m_notice->close();
}

void CCBSceneDataTransfer::repeatRequest()
{
    if (m_lastApi == ASK)
        askFlag();
    else if (m_lastApi == TRANSFER)
        setTouchTransferEnabled(true); // The player may correct what he typed.
    else if (m_lastApi == CLEAN_UP)
        cleanUpTransfer();
    else if (m_lastApi == SETTLE)
        settleFlag();
}

void CCBSceneDataTransfer::setSceneOut(std::string_view file)
{
    if (m_leaving)
        return;
    m_leaving = true;
    CCBSceneManager::sharedCCBSceneManager()->openScene(file);
}
