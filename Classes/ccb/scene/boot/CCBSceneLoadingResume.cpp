#include "ccb/CCBSceneManager.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/scene/boot/CCBSceneLoading.h"
#include "ccb/scene/event/teams/ThreeTeams.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "common/ReadWriteBytes.h"
#include "engine/io/Files.h"
#include "engine/node/Director.h"
#include "framework/ActivityIndicator.h"
#include "framework/MyStoreHandler.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNSaveDataManager.h"
#include "puzzle/enemy/PuzzleEnemyTeam.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "records/DungeonSelect.h"
#include "util/Base64.h"

using namespace engine;

// A quest that the end of the app has interrupted lives on in two copies: the battle's own save, and a coarser one on
// the server. The player goes on from the better one or gives both up.

void CCBSceneLoading::loadStrageSaveData()
{
    // The tutorial's second battle is saved only as begun, and would be fought again after its victory.
    if (getTutorialStep() == LESSON_GACHA)
        PuzzleSaveManager::deleteLocalStrage();
    const int local = PuzzleSaveManager::load();
    m_bLocalSaveBroken = local != sealedFile::READ && local != sealedFile::NO_FILE;
    m_bRestartFromTemporary = local != sealedFile::READ && !m_temporarySaveData.empty();
    if (m_bRestartFromTemporary) {
        DungeonSelect::clear();
        PuzzleSaveManager::readTemporarySaveData(
            json::object(m_temporarySaveData, "temporarysave"), json::integer(m_temporarySaveData, "state"));
    }

    if (local != sealedFile::READ && !m_bRestartFromTemporary) {
        if (m_bLocalSaveBroken)
            openDialog("予期せぬエラーが発生しました。", ScreenNotice::ok("accidental_button_ok"));
        else
            changeScene();
    } else if (QNCommon::isTutorial() && !m_bLocalSaveBroken) {
        resume();
    } else {
        askToResume();
    }
}

// ---- Questions

void CCBSceneLoading::openDialog(const char* text, const std::vector<DialogBtnSeting>& buttons, const char* title)
{
    showDialog(m_pDialog, ScreenNotice{title, {text}, buttons}.build(this), Z_TOP);
}

static std::vector<DialogBtnSeting> yesOrNo(const char* yes, const std::string& question)
{
    return {{yes, question + "_yes", DIALOG_BUTTON_STRONG}, {"いいえ", question + "_no", DIALOG_BUTTON_BLUE}};
}

void CCBSceneLoading::askToResume()
{
    static constexpr int ONLY_STARTED = 1;

    if (!m_bRestartFromTemporary) {
        openDialog("進行中のクエストデータがあります。\n再開しますか？", yesOrNo("はい", "load_confirm"));
        return;
    }
    const bool isUnderWay = json::integer(m_temporarySaveData, "state") != ONLY_STARTED;
    const char* const text = !m_bLocalSaveBroken ? "前回のクエストデータがあります。\n再開しますか？"
                             : isUnderWay ? "データが破損しています。\n前回のクエストの途中から再開しますか？"
                                          : "データが破損しています。\n前回のクエストから再開しますか？";
    openDialog(text, yesOrNo("OK", isUnderWay ? "restart_continue" : "restart"));
}

void CCBSceneLoading::askToDelete()
{
    if (m_bRestartFromTemporary)
        openDialog(
            "前回のクエストデータは消えてしまいます。\n本当によろしいですか？", yesOrNo("はい", "del_restart_confirm"));
    else
        openDialog(
            "進行中のクエストデータは消えてしまいます。\n本当によろしいですか？", yesOrNo("はい", "del_confirm"));
}

void CCBSceneLoading::askToUpload()
{
    openDialog("サーバーにセーブデータの送信を行います。\n通信環境の良いところでOKをタッチしてください。",
        {{"OK", "send_local_save_confirm_ok"}}, "データの送信");
}

void CCBSceneLoading::answerResumeButton(const std::string& name)
{
    static const std::map<std::string, Step> STEPS{
        {"load_confirm_yes", &CCBSceneLoading::resume},
        {"restart_yes", &CCBSceneLoading::resume},
        {"restart_continue_yes", &CCBSceneLoading::resume},
        {"load_confirm_no", &CCBSceneLoading::askToDelete},
        {"restart_no", &CCBSceneLoading::askToDelete},
        {"restart_continue_no", &CCBSceneLoading::askToDelete},
        {"del_confirm_yes", &CCBSceneLoading::connectTemporaryDelete},
        {"del_restart_confirm_yes", &CCBSceneLoading::connectTemporaryDelete},
        {"del_confirm_no", &CCBSceneLoading::askToResume},
        {"del_restart_confirm_no", &CCBSceneLoading::askToResume},
        {"accidental_button_ok", &CCBSceneLoading::changeScene},
        {"send_local_save_confirm_ok", &CCBSceneLoading::uploadLocalSave},
    };
    if (const auto step = STEPS.find(name); step != STEPS.end()) {
        m_afterDialog = step->second;
        m_pDialog->close();
    }
}

void CCBSceneLoading::completeDialogClose(Object* dialog)
{
    CCBSceneLayer::completeDialogClose(dialog);
    if (dialog == m_pDialog && m_afterDialog)
        (this->*std::exchange(m_afterDialog, nullptr))();
}

// ---- Requests

// Support has asked for it.
void CCBSceneLoading::uploadLocalSave()
{
    const std::string file = files::read(files::writableDirectory() + "vks.bin").value_or("");
    request({.api = "tool/uploadlocaldata",
        .body = {{"localdata", json::value(MyStoreHandler::urlEncode(Base64::encode(file)))}},
        .done = [this](QNHttpResponseData&) { loadStrageSaveData(); },
        .delay = 0});
}

// As when a battle is given up, the save goes first. What was read from it stays for a player who goes on after all.
void CCBSceneLoading::connectTemporaryDelete()
{
    PuzzleSaveManager::deleteLocalStrage();
    const auto deleted = [this](QNHttpResponseData&) {
        PuzzleSaveManager::deleteLoadParam();
        changeScene();
    };
    const auto askAgain = [this](int) {
        if (m_bRestartFromTemporary)
            askToResume();
        else
            askToDelete();
        return true;
    };
    request({.api = "load/deletetemporary", .done = deleted, .givesUp = askAgain});
}

// Only the server knows the teams of a three-team quest.
void CCBSceneLoading::resume()
{
    const PuzzleSaveParam* const saved = PuzzleSaveManager::getLoadParam();
    if (!saved || !QNCommon::isMatchLessQuest(saved->session.questId)) {
        openInterruptedScene();
        return;
    }
    request(threeTeams::fetch(
        saved->session.questId, saved->session.areaId, [this](QNHttpResponseData&) { openInterruptedScene(); }));
}

// ---- Back into the quest

void CCBSceneLoading::openInterruptedScene()
{
    static constexpr float FADE = 0.6f;

    if (paymentTransactionCheck()) // Its last dialog begins this screen anew.
        return;
    const PuzzleSaveManager::Scene saved = PuzzleSaveManager::getLoadToSceneNo();
    if (saved == PuzzleSaveManager::NO_SCENE) {
        changeScene();
        return;
    }
    // Whoever damages his save must not meet the enemies' turns that he already knows.
    if (m_bLocalSaveBroken)
        PuzzleEnemyTeam::m_isContinueRetry = true;
    DungeonSelect::bootLocalSave = true;
    ActivityIndicator::startAnimating();
    // A save from the area's closing story goes on with the result, too.
    const bool isOver = !m_bRestartFromTemporary && saved != PuzzleSaveManager::BATTLE_SCENE;
    const std::string path = CCBSceneManager::getSceneFilePath(isOver ? SCENE_QUEST_RESULT : SCENE_PUZZLE);
    if (Scene* const scene = CCBSceneManager::sharedCCBSceneManager()->createScene(path, {}, nullptr))
        Director::shared().replaceAll(scene, FADE);
}
