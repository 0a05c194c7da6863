/*
 * Leads the player through two notices to a form with a transfer code and a password typed twice.
 * onEntry() opens the first notice, its closing opens the second, and the OK of the second plays
 * the timeline that brings the form in. The code arrives in received() and is kept in
 * m_serialCode, which setUp() sends along with the password and completion() shows. CodeScreen
 * calls these overrides, and most of them add to its own step rather than replace it.
 */
#include "ccb/scene/etc/CCBSceneEtcChangePhone.h"

#include "ccb/CCBFontNames.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogObj.h"
#include "common/Json.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEtcChangePhone);

static constexpr char IN_DIALOG[] = "SceneInDialog", CHANGE_TO_DIALOG[] = "SceneChangeToDialog";
static constexpr char CURRENCY_OK[] = "_etcChangePhone_stonecaution_ok";
static constexpr float NOTICES_TOP = 260;

static constexpr CodeScreen::Kind TRANSFER{
    .getApi = "tool/publishserialcode",
    .setApi = "load/savetransitionpassword",
    .key = "password",
    .buttonPrefix = "_etcChangePhone_",
    .exitCaution = "入力中のパスワードがあります。\n画面を切り替えてしまうと\n入力中のパスワードは保存されません。\n \n"
                   "本当によろしいですか？",
    .formatError = "パスワードの設定は\n半角英数字8～16文字以内で入力してください。",
    .setUpCaution =
        "パスワードが正常に\n送信できていない可能性があります。\n再度パスワードを入力して\n送信してください。",
    .setUpSound = SE_TAP,
    .top = 210,
};

// Static, so another screen can open it; that screen then gets CURRENCY_OK as the button's name
// and has to answer it itself.
ScreenNotice CCBSceneEtcChangePhone::currencyCaution()
{
    return {"データ引き継ぎ時の注意",
        {{"Android端末とiOS端末間での\n「データの引き継ぎ」を行った場合、\n有償入手分のダイヤは\n引き継がれません。",
             INK_HIGHLIGHT},
            {"※無償入手分のダイヤは引き継がれます"}},
        ScreenNotice::ok(CURRENCY_OK), NOTICES_TOP};
}

CCBSceneEtcChangePhone::CCBSceneEtcChangePhone()
    : CodeScreen(
        {.marquee = "MQ003711", .readyAfter = {IN_DIALOG, CCB_TIMELINE_SCENEIN}, .backTo = SCENE_ETC}, TRANSFER)
{}

void CCBSceneEtcChangePhone::bindLayout(LayoutBindings& layout)
{
    CodeScreen::bindLayout(layout);
    layout.member("_ccbEditNode2", m_ccbEditNode2);
    layout.member("_ccbSerialCodeSystemText", m_ccbSerialCodeSystemText);
    layout.member("_ccbPasswordLabel", m_ccbPasswordLabel);
    layout.timeline(CHANGE_TO_DIALOG);
}

// ---- The notices before the form

void CCBSceneEtcChangePhone::onEntry()
{
    static constexpr char INFORMATION[] =
        "ゲームデータを引き継ぐために必要な\n引き継ぎコードとパスワードの設定を行います。\n \n"
        "引き継ぎコード、パスワードは\n新しい端末にゲームデータを引き継ぐ時に\n必要となります。\n"
        "データ引き継ぎ時の注意事項に関しては\n公式サイトでご確認できます。\n \n"
        "※引き継ぎコードとパスワードは、\n他人に教えないようにしてください。";

    // The order of the nodes gives the boxes their numbers, so it has to match enum Box: PASSWORD
    // is 0, CONFIRMATION is 1. The first function asks that both texts be filled in and differ
    // from the baseline; whether they agree is checked only in setUp().
    m_form.build({m_ccbEditNode, m_ccbEditNode2}, m_ccbSetUpButton, EditBox::InputMode::email,
        {[this] { return isNew(PASSWORD) && isNew(CONFIRMATION); }, [this] { updateForm(); }});
    CodeScreen::onEntry();
    // Kept in a member so that completeDialogClose() can tell this dialog from the others.
    m_information =
        ScreenNotice{"", {{INFORMATION}}, ScreenNotice::ok(button("setupinfo_ok")), NOTICES_TOP}.leftAligned().build(
            this);
    openOwnDialog(m_information);
}

void CCBSceneEtcChangePhone::completeDialogClose(Object* dialog)
{
    CodeScreen::completeDialogClose(dialog);
    // Other dialogs close here as well, and only the first notice leads on to the second. When the
    // screen is already being left, no new dialog opens.
    if (dialog == m_information && !isLeaving())
        openOwnDialog(currencyCaution().leftAligned());
}

void CCBSceneEtcChangePhone::answerButton(const std::string& name)
{
    CodeScreen::answerButton(name);
    if (name == CURRENCY_OK)
        run(CCB_TIMELINE_SCENEIN);
}

// ---- The form

void CCBSceneEtcChangePhone::received(const picojson::object& reply)
{
    m_serialCode = json::text(reply, "serial_code");
    m_ccbSerialCodeSystemText->setText(m_serialCode);
}

static void dim(Tinted& tinted, bool dimmed)
{
    tinted.setOpacity(dimmed ? 127 : 255);
}

// The confirmation waits for a new password.
void CCBSceneEtcChangePhone::enableForm(bool on)
{
    // With the form on and no new password, the password box is lit and the confirmation stays
    // dimmed. A password equal to the baseline counts as not new.
    const bool asksAgain = on && isNew(PASSWORD);
    m_form.setEnabled(on);
    // Comes after the call for the whole form, as it narrows what that call has set.
    m_form.box(CONFIRMATION).setEnabled(asksAgain);
    dim(m_form.box(PASSWORD), !on);
    dim(m_form.box(CONFIRMATION), !asksAgain);
    dim(*m_ccbPasswordLabel, !asksAgain);
}

bool CCBSceneEtcChangePhone::isChanged() const
{
    // Text in the confirmation alone counts as a change too.
    return CodeScreen::isChanged() || m_form.text(CONFIRMATION) != m_baseline;
}

void CCBSceneEtcChangePhone::setUp(picojson::object body)
{
    // On a mismatch nothing is sent, and the texts stay in their boxes.
    if (m_form.text(PASSWORD) != m_form.text(CONFIRMATION)) {
        openError("入力されたパスワードが一致しませんでした。\n再度入力してください。");
        return;
    }
    // Added here because the body handed in does not depend on the transfer code; the base class
    // then goes on with the complete body.
    body["serial_code"] = json::value(m_serialCode);
    CodeScreen::setUp(std::move(body));
}

void CCBSceneEtcChangePhone::completed()
{
    run(CHANGE_TO_DIALOG);
    openCompletion();
}

// Reads the password from its box, so the form must still hold the text when this is called.
ScreenNotice CCBSceneEtcChangePhone::completion() const
{
    return {"設定完了",
        {{"引き継ぎコード " + m_serialCode}, {"パスワード " + m_form.text(PASSWORD)},
            {"データの引き継ぎ設定が完了しました。\n引き継ぎ先の端末にアプリをダウンロードした後\n"
             "チュートリアル前の「ゲームデータ引き継ぎ」から\n引き継ぎコードとパスワードを入力してください。"},
            {"※一度使用した引き継ぎコードとパスワードは\n再度使用できません。", INK_HIGHLIGHT},
            {"引き継ぎコードとパスワードはスクリーンショット\nを撮影するかメモをとるなどして必ず控えておいて\nください"
             "。"}}};
}
