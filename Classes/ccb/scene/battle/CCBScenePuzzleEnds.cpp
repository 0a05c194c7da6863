/*
 * Handles the steps that follow a defeat, a retreat or a victory. screenStep() picks the handler
 * by the step; a handler that starts a request or a timer sets SUSPENDED, so that it is not
 * started again in the next frame, and the callback sets the step that follows. A defeat goes from
 * LOST to the player's answer, and from there to the paid retry and a new board, to the shop and
 * back to LOST, or to GIVE_UP. A victory goes from WON to FINISHED and then fades out. Local saves
 * between the stages record how far the exchange with the server has come.
 */
#include "ccb/CCBSoundNames.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/base/ScreenNotice.h"
#include "ccb/scene/battle/CCBScenePuzzle.h"
#include "ccb/scene/battle/ContinueDialogs.h"
#include "ccb/scene/battle/DungeonOutcome.h"
#include "ccb/scene/battle/DungeonReport.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "framework/QNHttpResponseData.h"
#include "puzzle/PuzzleContinue.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "puzzle/view/PuzzleZ.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "util/QNRandom.h"

#include <limits>

using namespace engine;

static constexpr char SEND_ERROR_OK[] = "quest_clear_send_error";

void CCBScenePuzzle::screenStep(float)
{
    switch (getStep()) {
    case LOST:
        return askToContinue();
    case ASK_TO_CONTINUE:
        return takeContinueAnswer();
    case RETRY:
        return connectRetry();
    case CONTINUED:
        return continueGame(false);
    case GIVE_UP:
        return sendEscape();
    case WON:
        return sendFinish();
    case FINISHED:
        return sendResetKey();
    default:
        return;
    }
}

// ---- A defeat

void CCBScenePuzzle::askToContinue()
{
    // Moves the step on first, so that the dialog is opened once and the next frames only wait for
    // its answer.
    setStep(ASK_TO_CONTINUE);
    m_battle.view().fadeScreen(true);
    // Has to precede the dialogs: openTipsDialog() may answer GIVE_UP at once, and a PENDING
    // written after that would wipe out the answer and leave the battle waiting.
    m_battle.continuing().setContinueFlag(PuzzleContinue::PENDING);
    if (m_battle.isTutorial())
        m_continueDialogs->openTutorialContinueDialog();
    else if (QNCommon::isNotContinueQuest(DungeonSelect::questId) || m_battle.getIsMatchlessQuest())
        m_continueDialogs->openTipsDialog();
    else
        m_continueDialogs->openContinueCheckDialog();
}

void CCBScenePuzzle::takeContinueAnswer()
{
    // Polled in each frame of ASK_TO_CONTINUE; nothing changes while the flag is PENDING.
    const PuzzleContinue::Answer answer = m_battle.continuing().getContinueFlag();
    if (answer == PuzzleContinue::PENDING)
        return;
    m_battle.view().fadeScreen(false);
    if (answer == PuzzleContinue::GIVE_UP) {
        setStep(GIVE_UP);
    } else if (answer == PuzzleContinue::SHOP) {
        // A step without a case in screenStep(), so this screen waits until the shop's closing
        // sets LOST.
        setStep(GEM_SHOP);
        openGemShop();
    } else if (m_battle.isTutorial()) { // where it is free
        recover();
        // No new seed was drawn on this path, hence keepSeed is true and no request is sent.
        continueGame(true);
    } else {
        continueSelectSave();
        setStep(RETRY);
    }
}

// The new board's seed is saved with the choice. After a kill the same one goes out again, by which the server knows a
// continue that has been paid.
void CCBScenePuzzle::continueSelectSave()
{
    DungeonSelect::unitRandomSeed = QNCommon::getRandValueArc4(0, std::numeric_limits<int>::max());
    m_battle.setRetryTime(QNCommon::getServerClock());
    // Comes last, after the seed and the time of the retry are set, so that both can go into the
    // save.
    m_battle.localSave(PuzzleSaveManager::CONTINUE_CHOSEN);
}

void CCBScenePuzzle::connectRetry()
{
    // The save follows the recovery, so it is taken from the recovered battle, and CONTINUED comes
    // only when that is done.
    const auto paid = [this](QNHttpResponseData& reply) {
        storeContinue(reply);
        QNRandom::setSeed(DungeonSelect::unitRandomSeed);
        recover();
        m_battle.localSave(PuzzleSaveManager::CONTINUE_PAID);
        setStep(CONTINUED);
    };
    // For a lack of stones or a refused continue, the player is asked again through LOST. Other
    // codes return false and leave the step alone.
    const auto asksAgain = [this](int code) {
        const bool isRefused = code == RESULT_NO_STONE || code == RESULT_NO_CONTINUE;
        if (isRefused)
            setStep(LOST);
        return isRefused;
    };
    // A reply without "now_stone" does not count as whole, since storeContinue() reads that key.
    requestAfterQuest({.api = "dungeon/retry",
        .body = createRetryPostData(m_battle),
        .done = paid,
        .isWhole = [](const QNHttpResponseData& reply) { return reply.isKey("now_stone"); },
        .givesUp = asksAgain});
}

void CCBScenePuzzle::recover()
{
    m_battle.continuing().continueMyTeamRecover();
    m_battle.continuing().continueUnitManagerRecover();
    m_battle.continuing().successDungeonRetry();
}

// The old drops cheer and make way for a new board.
void CCBScenePuzzle::continueGame(bool keepSeed)
{
    static constexpr float CHEER_TIME = 0.75f;
    static constexpr int VOICES = 5;

    // Holds the steps during the cheer; the timer below ends the pause with NEW_BOARD.
    setStep(SUSPENDED);
    // A draw from 1 to 5 fills the two digits: 3 gives "vcur_990001_03".
    m_battle.view().playVoice(
        QNCommon::getVoiceFileName(format("vcur_990001_%02d", QNCommon::getRandValueArc4(1, VOICES))));
    m_battle.getUnitManager()->setGameClearAnim(0);
    m_battle.getMyTeam()->setMyIconAnim("idle");
    m_battle.after(CHEER_TIME, [this, keepSeed] {
        // The seed must be set before continueGame() makes the board, so that the board follows
        // from the saved seed.
        QNCommon::setRandomSeed(DungeonSelect::unitRandomSeed);
        m_battle.getUnitManager()->screenOut();
        m_battle.continuing().continueGame(keepSeed);
        setStep(NEW_BOARD);
    });
}

// ---- The end

// The save goes first: the server may end the quest without the game hearing of it.
void CCBScenePuzzle::sendEscape()
{
    setStep(SUSPENDED);
    PuzzleSaveManager::deleteLocalStrage();
    // When new assets are announced, nothing is stored and the step stays SUSPENDED, so the battle
    // does not move on from here.
    request({"dungeon/escape", createDungeonRetirePostData(m_battle), [this](QNHttpResponseData& reply) {
                 if (noticeNewAssets(reply))
                     return;
                 storeEscape(reply, *m_battle.getMyTeam());
                 fadeOutFadeLayer(false);
             }});
}

// The save moves on only once all is stored. Until then the next start sends the victory again.
void CCBScenePuzzle::sendFinish()
{
    m_battle.localSave(PuzzleSaveManager::BEFORE_FINISH);
    // Storing comes before the AFTER_FINISH save, and that before FINISHED. Were the save moved on
    // first, a kill in between would lose the victory's rewards.
    const auto accepted = [this](QNHttpResponseData& reply) {
        if (noticeNewAssets(reply))
            return;
        storeVictory(reply, m_battle);
        m_battle.localSave(PuzzleSaveManager::AFTER_FINISH);
        DungeonClearInfo::getAchievementData.clear();
        setStep(FINISHED);
    };
    requestAfterQuest({.api = "dungeon/finish",
        .body = createDungeonFinishPostData(m_battle),
        .done = accepted,
        .isWhole = isWholeVictory});
}

void CCBScenePuzzle::sendResetKey()
{
    // An unknown battle is as good as a reset one here, so both replies leave as a victory. The
    // own code given here also keeps requestAfterQuest() from adding its error dialog.
    const auto leave = [this](QNHttpResponseData&) { fadeOutFadeLayer(true); };
    requestAfterQuest({.api = "dungeon/resetkey", .done = leave, .ownCodes = {{RESULT_NO_SUCH_DUNGEON, leave}}});
}

// Unless the request knows better, a battle that the server does not know is over.
void CCBScenePuzzle::requestAfterQuest(ScreenRequest wanted)
{
    setStep(SUSPENDED);
    wanted.mode = CHECK_QUEST;
    // try_emplace adds this handler only if the caller has none for the code, as sendResetKey()
    // does.
    wanted.ownCodes.try_emplace(RESULT_NO_SUCH_DUNGEON, [this](QNHttpResponseData&) {
        PuzzleSaveManager::deleteLocalStrage();
        openQuestClearSendErrorDialog();
    });
    request(std::move(wanted));
}

void CCBScenePuzzle::openQuestClearSendErrorDialog()
{
    m_dialog = DialogObj::dialogWithFrameNode(m_stage.field);
    m_dialog->setDelegate(this);
    m_dialog->setPosition(PuzzleStage::OVER_BOARD);
    m_stage.field->addChild(m_dialog, puzzleZ::OWN_DIALOGS);
    m_dialog->addItemTitleString("エラー", "title");
    m_dialog->addItemString("予期せぬエラーが発生しました。", "info_1");
    // The name given to the button comes back in answerButton(), which must compare with the same
    // constant.
    m_dialog->addItemButtonGroupSetings(ScreenNotice::ok(SEND_ERROR_OK), "button");
    m_dialog->open();
}

void CCBScenePuzzle::answerButton(const std::string& name)
{
    // Names of other dialogs pass by without touching m_dialog, which is null until the error
    // dialog has been opened.
    if (name != SEND_ERROR_OK)
        return;
    playSe(SE_TAP);
    m_dialog->close();
    // Leaves as after a defeat, since no result was stored.
    fadeOutFadeLayer(false);
}
