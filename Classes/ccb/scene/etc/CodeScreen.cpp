/*
 * Loads the present word into the form and keeps it as the baseline by which pressedBack judges
 * whether there is something to lose. The form takes input only while the screen does and the form
 * is on show, so each change of either state ends in updateForm. A word that was sent successfully
 * leads to completed(), which by default plays OUT_SETUP; the end of that timeline opens the
 * completion, and its button leaves the screen.
 */
#include "ccb/scene/etc/CodeScreen.h"

#include "ccb/CCBSoundNames.h"
#include "common/Json.h"
#include "framework/QNHttpResponseData.h"

using namespace engine;

CodeScreen::CodeScreen(Style style, Kind kind) : PageScreen(std::move(style)), m_kind(kind) {}

void CodeScreen::bindLayout(LayoutBindings& layout)
{
    PageScreen::bindLayout(layout);
    layout.member("_ccbEditNode", m_ccbEditNode);
    layout.member("_ccbSetUpButton", m_ccbSetUpButton);
    layout.control("pressedSetup:", &CodeScreen::pressedSetup);
    layout.timeline(OUT_SETUP);
}

void CodeScreen::onEntry()
{
    const auto done = [this](QNHttpResponseData& reply) {
        m_baseline = json::text(reply.getBody(), m_kind.key);
        m_form.setTexts(m_baseline);
        // An override of received finds the baseline and the form's texts already set. The form's
        // state is refreshed after it, so it may change what updateForm depends on.
        received(reply.getBody());
        updateForm();
    };
    lockFooter(true);
    request({.api = m_kind.getApi, .done = done, .givesUp = thenLeaveFor(m_style.backTo), .checksAssets = true});
}

void CodeScreen::completedAnimationSequenceNamed(std::string_view timeline)
{
    PageScreen::completedAnimationSequenceNamed(timeline);

    if (timeline == CCB_TIMELINE_SCENEIN) {
        m_isFormShown = true;
        updateForm();
    } else if (timeline == OUT_SETUP) {
        openCompletion();
    }
}

void CodeScreen::setInputEnabled(bool on)
{
    // The base class comes first, because updateForm asks takesInput() and has to see the new
    // state.
    PageScreen::setInputEnabled(on);
    updateForm();
}

// ---- Sending

void CodeScreen::pressedSetup(Object*, unsigned)
{
    playSe(m_kind.setUpSound);
    setUp({});
}

void CodeScreen::setUp(picojson::object body)
{
    static constexpr int BAD_FORMATS[] = {RESULT_WRONG_PASSWORD_FORM, RESULT_WRONG_FORM_68, RESULT_WRONG_FORM_69,
        RESULT_WRONG_FORM_70, RESULT_WRONG_FORM_71};

    if (!CodeForm::isSendable(m_form.text(0))) {
        openError(m_kind.formatError);
        return;
    }
    // Written last, so the form's word replaces an entry of the same key that the caller may have
    // put into the body.
    body[m_kind.key] = json::value(m_form.text(0));
    ScreenRequest setting{.api = m_kind.setApi, .body = std::move(body), .checksAssets = true};
    setting.done = [this](QNHttpResponseData& reply) {
        // The baseline keeps the old word here, so the text still counts as changed; this flag is
        // what lets pressedBack leave without a question.
        m_isSaved = true;
        m_isFormShown = false;
        updateForm();
        completed();
    };
    // These five results open the same message as the check before sending, so a badly formed word
    // reads alike wherever it is found.
    for (const int code : BAD_FORMATS)
        setting.ownCodes[code] = [this](QNHttpResponseData&) { openError(m_kind.formatError); };
    setting.givesUp = [this](int) {
        const ScreenNotice caution{
            "設定確認", {{m_kind.setUpCaution}}, ScreenNotice::ok(button("setupcaution_ok")), m_kind.top};
        openOwnDialog(caution.leftAligned());
        return true;
    };
    request(std::move(setting));
}

// ---- Dialogs

void CodeScreen::openError(const char* text)
{
    openOwnDialog(
        ScreenNotice{"エラー", {{text}}, ScreenNotice::ok(button("setuperror_ok")), m_kind.top}.leftAligned());
}

void CodeScreen::openCompletion()
{
    ScreenNotice notice = completion();
    notice.buttons = ScreenNotice::ok(button("setup_ok"));
    openOwnDialog(notice.leftAligned().sliding());
}

void CodeScreen::answerButton(const std::string& name)
{
    if (!name.starts_with(m_kind.buttonPrefix))
        return;
    playSe(SE_TAP);
    // The other buttons with the prefix, such as exit_no or setuperror_ok, only close their
    // dialog, and the typed text stays in the form.
    if (name == button("exit_yes") || name == button("setup_ok"))
        setSceneOut(m_style.backTo);
    else
        closeOwnDialog();
}

void CodeScreen::pressedBack(Object*, unsigned)
{
    playSe(SE_BACK);
    if (m_isSaved || !isChanged()) {
        setSceneOut(m_style.backTo);
        return;
    }
    const ScreenNotice question{
        "入力確認", {{m_kind.exitCaution}}, ScreenNotice::yesOrNo(button("exit_yes"), button("exit_no"))};
    openOwnDialog(question.leftAligned());
}
