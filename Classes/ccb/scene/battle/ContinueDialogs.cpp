/*
 * Leads a beaten player through a chain of questions whose end is one value in the battle's
 * continue flag, which the screen polls. The first question leads to CONTINUE, to the warning
 * about missing stones and then SHOP, or to a second question. That one either returns to the
 * first or goes through the tips to GIVE_UP. Button presses arrive in pressedDialogButtonName(),
 * which tells the dialogs apart by the names of their buttons alone, so those names must stay
 * distinct. One question, one navigator and one list of gains are held at a time.
 */
#include "ccb/scene/battle/ContinueDialogs.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "ccb/parts/base/Labels.h"
#include "ccb/parts/battle/BattleDialogItems.h"
#include "ccb/scene/base/ScreenNotice.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/view/PuzzleStage.h"
#include "puzzle/view/PuzzleZ.h"
#include "puzzle/view/dressing/Journey.h"
#include "records/DungeonClearInfo.h"
#include "save/StoredPlayer.h"

using namespace engine;

ContinueDialogs::ContinueDialogs(PuzzleManager& battle, const PuzzleStage& stage) : m_battle(battle), m_stage(stage) {}

ContinueDialogs::~ContinueDialogs() = default;

// ---- The dialogs

DialogObj* ContinueDialogs::newQuestion(DialogAnimeType animation)
{
    // The former question leaves its parent here, so two never stand on the field together.
    removeNode(m_question);
    m_question = DialogObj::dialogWithFrameNode(m_stage.field, DialogObj::FrameType::sharp, animation);
    m_question->setDelegate(this);
    return m_question;
}

void ContinueDialogs::openByNavigator(int face, bool showBackground)
{
    removeNode(m_navigator);
    // Takes m_question as the dialog to present, so newQuestion() must have been called and the
    // items added before.
    m_navigator = CCBNaviCharaControler::naviWithFrameNode(m_stage.front, m_question, face, showBackground);
    m_navigator->setZ(puzzleZ::NAVIGATOR);
    m_navigator->standAt(PuzzleStage::BOARD_MIDDLE.y);
    m_navigator->open();
}

void ContinueDialogs::openOnField(DialogObj* dialog, Point place)
{
    dialog->setPosition(place);
    m_stage.field->addChild(dialog, puzzleZ::CONTINUE_DIALOGS);
    dialog->open();
}

void ContinueDialogs::openContinueCheckDialog()
{
    DialogObj* const dialog = newQuestion(DialogAnimeType::appear);
    dialog->addItemString(
        format("ダイヤを%d個使用して\nコンティニューしますか？", QNCommon::getStoneValueContinue()), WHITE, "info_1");
    dialog->addItemString(
        format("ダイヤ所持数: %s 個", QNCommon::stringThousandsSeparator(storedPlayer().stone).c_str()), "info_2");
    dialog->addItemButtonGroupSetings(ScreenNotice::yesOrNo("continue_yes", "continue_no"), "button");
    openByNavigator(CCBNaviCharactor::FACE_CRY_OPEN, false);
    // Opened along with the question and closed by the next press, whichever button it is.
    openGains();
}

void ContinueDialogs::openGains()
{
    using Info = DungeonClearInfo;

    removeNode(m_gains);
    m_gains = DialogObj::dialogWithFrameNode(m_stage.field);
    // The count starts at 0: in the third of five battles it is 2, shown as " 3 / 5".
    BattleGains(Info::getCoin, Info::getExp, Info::getCharacterData, Info::getItemData)
        .addTo(*m_gains, format(" %d / %d", m_battle.getBattleCnt() + 1, m_battle.getBattleCntMax()));
    openOnField(m_gains, {160, 340});
}

void ContinueDialogs::openContinueBDialog()
{
    // Here yes means giving up: "continue_yes_B" goes on to the tips, "continue_no_B" back to the
    // first question.
    DialogObj* const dialog = newQuestion();
    addGiveUpQuestion(*dialog, "continue_yes_B", "continue_no_B");
    openOnField(dialog, {160, 120});
}

void ContinueDialogs::openNoneStoneWarningDialog()
{
    DialogObj* const dialog = newQuestion();
    dialog->addItemString("ダイヤが足りません。\nショップへ移動します。", WHITE, "info_2");
    dialog->addItemButtonGroupSetings(ScreenNotice::ok("none_stone_ok"), "button");
    openOnField(dialog, PuzzleStage::OVER_BOARD);
}

void ContinueDialogs::openTutorialContinueDialog()
{
    DialogObj* const dialog = newQuestion(DialogAnimeType::appear);
    dialog->addItemString("敗北してしまいましたね…。\n戦いに負けても最後に\n勝てば大丈夫！HPを\n"
                          "回復させておいたので\n再度敵に挑んでください！",
        "info_1");
    dialog->addItemButtonGroupSetings(ScreenNotice::ok("tutorial_continue_ok"), "button");
    openByNavigator(CCBNaviCharactor::FACE_SAD, true);
}

void ContinueDialogs::openTipsDialog()
{
    // May give null. Then nothing would ever report a close, so the answer is given at once.
    m_tips = Journey::openTipsDialog(m_stage.front, m_battle.getTutorialNo());
    if (m_tips)
        m_tips->setDelegate(this);
    else
        answer(PuzzleContinue::GIVE_UP);
}

// ---- The answers

void ContinueDialogs::answer(PuzzleContinue::Answer answer)
{
    m_battle.continuing().setContinueFlag(answer);
}

void ContinueDialogs::pressedDialogButtonName(std::string name)
{
    const Ref<DialogObj> pressed = m_question; // the next question takes its place
    playSe(SE_TAP);
    pressed->close();
    // Null if only the tutorial's question has been opened, as that one shows no gains.
    if (m_gains)
        m_gains->close();

    if (name == "continue_yes") {
        wantToContinue();
    } else if (name == "continue_no") {
        m_navigator->setFaceType(CCBNaviCharactor::FACE_CRY_OPEN2);
        m_navigator->close();
        openContinueBDialog();
    } else if (name == "continue_yes_B") {
        // Gives no answer yet; that follows when the tips close, or at once if there are none.
        openTipsDialog();
    } else if (name == "continue_no_B") {
        openContinueCheckDialog();
    } else if (name == "none_stone_ok") {
        // The screen opens the shop on this answer and asks anew when it closes.
        answer(PuzzleContinue::SHOP);
    } else if (name == "tutorial_continue_ok") {
        m_navigator->close();
        answer(PuzzleContinue::CONTINUE);
    }
}

void ContinueDialogs::wantToContinue()
{
    static constexpr float JOY = 0.7f; // seconds, of the navigator

    // Having exactly the price is enough: at a price of 5, 5 stones can pay and 4 cannot. Nothing
    // is deducted here; the count changes with the server's reply.
    const bool canPay = storedPlayer().stone >= QNCommon::getStoneValueContinue();
    if (!canPay)
        openNoneStoneWarningDialog();
    m_navigator->setFaceType(CCBNaviCharactor::FACE_HAPPY);
    // The answer waits 0.7 seconds, so that the navigator's joy is seen before the screen goes on.
    // Without enough stones there is no delay and no answer: only the navigator closes, and the
    // warning's button answers later.
    m_battle.after(canPay ? JOY : 0, [this, canPay] {
        m_navigator->close();
        if (canPay)
            answer(PuzzleContinue::CONTINUE);
    });
}

void ContinueDialogs::completeNaviCharaTipsObjClose(CCBNaviCharaTipsOBJ*)
{
    // Tips are opened only on the way to giving up, so their close is the answer.
    answer(PuzzleContinue::GIVE_UP);
}
