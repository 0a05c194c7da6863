/*
 * Has the server start the chosen dungeon, keeps the answer and leaves for the puzzle. Entering
 * posts the start unless the first lesson battle is due, for which nothing is sent. A good reply
 * ends in completeDungeonStart, which raises m_bWaitBattleResource, and update then polls until
 * the battle's resources are read. A failed reply sets flags, and the OK of the error dialog
 * chooses by them between a load request, the quest list and home. changeNextScene lets the first
 * way out through, and the next scene opens when its timeline has ended.
 */
#include "ccb/scene/quest/CCBSceneQuestStartAreaStory.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/PictureCaches.h"
#include "ccb/scene/card/CCBSceneWarrior.h"
#include "ccb/scene/event/teams/ThreeTeams.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/QNHttpResponseData.h"
#include "framework/VKResourceManager.h"
#include "protocol/Limits.h"
#include "puzzle/PuzzleCommon.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "records/DungeonSelect.h"
#include "records/FriendList.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneQuestStartAreaStory);

const char* const g_TutoriaID[5][4] = {
    {"QS1000001", "AR10000011", "QS1000002", "AR10000021"},
    {"QS1000001", "AR10000011", "QS1000002", "AR10000021"},
    {"QS1000001", "AR10000011", "QS1000002", "AR10000021"},
    {"QS1000001", "AR10000011", "QS1000002", "AR10000021"},
    {"QS1000001", "AR10000011", "QS1000002", "AR10000021"},
};

static constexpr char TO_PUZZLE[] = "SceneToPuzzle";

void CCBSceneQuestStartAreaStory::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    // The three names that completedAnimationSequenceNamed compares with.
    for (const char* timeline : {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEOUT, TO_PUZZLE})
        layout.timeline(timeline);
}

void chooseTutorialQuest(int tutorialNo)
{
    // A region outside the table takes the nearest row: region 3 gives row 2, region 0 gives row 0
    // and region 9 gives row 4. In a row, quest and area alternate, so tutorial 1 reads columns 0
    // and 1 and any other number reads columns 2 and 3.
    const auto& ids = g_TutoriaID[std::clamp<int>(storedPlayer().region - 1, 0, std::size(g_TutoriaID) - 1)];
    DungeonSelect::questId = ids[tutorialNo == 1 ? 0 : 2];
    DungeonSelect::areaId = ids[tutorialNo == 1 ? 1 : 3];
}

void CCBSceneQuestStartAreaStory::enter()
{
    CCBSceneLayer::enter();
    const int step = getTutorialStep();
    // This must come before startDungeon, because createPostData reads the ids and the guest from
    // DungeonSelect. Without a guest the lesson's request names no helper.
    if (step == LESSON_NAME || step == LESSON_SECOND_BATTLE) {
        chooseTutorialQuest(2);
        DungeonSelect::geustData = nullptr;
    }
    setAnimationManager(Timelines::of(this), this);
    scheduleUpdate();
    // In the first battle lesson the end of the scene-in timeline takes the place of the server's
    // reply.
    if (step != LESSON_FIRST_BATTLE)
        startDungeon();
}

// ---- The start

void CCBSceneQuestStartAreaStory::startDungeon()
{
    static constexpr float NO_INDICATOR = -1;

    // A new try from onLoadTemporarySaveConfirmCompleted comes through here as well, so it gets a
    // new seed and a newly built body.
    PuzzleCommon::makePuzzleRandomSeed();
    httpRequest(
        "dungeon/start", createPostData(), {this, &CCBSceneQuestStartAreaStory::onHttpRequestCompleted}, NO_INDICATOR);
}

picojson::object CCBSceneQuestStartAreaStory::createPostData() const
{
    const SavePlayerData player = storedPlayer();
    const picojson::object dungeon{{"stamina_cost", json::value(chosenQuest::area().stamina_cost)},
        {"floor_id", json::value(DungeonSelect::areaId)}, {"quest_id", json::value(DungeonSelect::questId)}};
    // Without a helper both stay empty, and the body still carries them as empty objects.
    picojson::object points, help;
    if (const Dictionary* const helper = DungeonSelect::geustData) {
        points["friendpt"] = json::value(helper->integer("friendpt"));
        help = describeHelper(*helper);
    }

    picojson::object body{{"dungeon", picojson::value(dungeon)},
        {"boxnew_clear", json::value(CCBSceneWarrior::m_bViewBox)}, {"player", picojson::value(points)},
        {"help", picojson::value(help)}, {"select_party", json::value(player.teamSlot)}};
    if (chosenQuest::takesThreeTeams())
        threeTeams::addToStart(body);
    // The body already names the step that follows, while the stored step moves on in
    // completeDungeonStart. A failed start therefore leaves LESSON_NAME in place, and the next try
    // sends the same again.
    if (player.tutorial == LESSON_NAME)
        body["tutorial"] = json::value(LESSON_SECOND_BATTLE);
    picojson::object session;
    PuzzleSaveManager::createTemporarySaveDataForPuzzleIn(session, false, false);
    body["temporarysave"] = picojson::value(session);
    return body;
}

void CCBSceneQuestStartAreaStory::onHttpRequestCompleted(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    const int code = reply.getResultCode();
    if (isRefused(reply)) {
        // After a reply that can't be trusted, nobody knows whether the player has paid.
        m_bRetryByLoad = isResponseConnectError(&reply) || isAuthHashError(&reply, code);
        // These codes lead back to the quest list instead of home. answerButton looks at
        // m_bRetryByLoad first, so this counts only when no load request is due.
        m_bBackToQuest = code == RESULT_NO_STAMINA || code == RESULT_QUEST_OVER || code == RESULT_NO_ORB;
        return;
    }
    updateServerData(&reply);
    // The server has accepted the start by now. Enemies that can't be read therefore lead to the
    // load request and not to a second start.
    if (!setServerEnemyData(reply)) {
        openConnectionErrorDialog(code, ConnectError::notParsed);
        m_bRetryByLoad = true;
        return;
    }
    DungeonSelect::sessionKey = reply.getSessionKey();
    DungeonSelect::setCampaign(reply.getIntegerObject("campaign_type", -1));
    completeDungeonStart(reply);
}

// The old enemies go first, so a reply without "server_enemy" leaves none from an earlier dungeon
// and still counts as good. With the key, the result of parse is both kept as the flag and
// returned.
bool CCBSceneQuestStartAreaStory::setServerEnemyData(const QNHttpResponseData& reply)
{
    PuzzleServerData& battles = *DungeonSelect::puzzleServerData;
    battles.clear();
    if (!reply.isKey("server_enemy"))
        return true;
    picojson::object enemies;
    reply.getObject(enemies, "server_enemy");
    battles.setIsFlag(battles.parse(enemies));
    return battles.getIsFlag();
}

// The helpers bring their friend points, and are not offered again.
static void takeHelpersAlong()
{
    SavePlayerData player = storedPlayer();
    for (const Dictionary* helper : chosenQuest::helpers()) {
        // The sum is made in 64 bits and capped before it goes back to int: 2,000,000,000 and
        // 200,000,000 would overflow an int before std::min could cap them.
        const int64_t points = int64_t{player.friendPt} + helper->integer("friendpt");
        player.friendPt = static_cast<int>(std::min<int64_t>(points, MOST_FRIEND_POINTS));
        FriendHelpList::deleteUserId(helper->text("userId"));
    }
    storePlayer(player);
}

// Both ways to a started dungeon end here: the reply to the start itself, and the temporary save
// fetched after that reply was lost.
void CCBSceneQuestStartAreaStory::completeDungeonStart(const QNHttpResponseData& reply)
{
    takeHelpersAlong();
    // createPostData has sent this flag as "boxnew_clear". It is lowered here, after a start that
    // went through, so a failed start keeps it for the next try.
    if (std::exchange(CCBSceneWarrior::m_bViewBox, false)) {
        saveStore().clearNewFlagCharacterData();
        saveStore().clearNewFlagItemData();
    }
    // The step has to move on before the test below, which reads it again: a player who came with
    // LESSON_NAME then counts as being in the second battle, and the begun quest is saved.
    if (getTutorialStep() == LESSON_NAME)
        setTutorialStep(LESSON_SECOND_BATTLE);
    if (!QNCommon::isTutorial() || getTutorialStep() == LESSON_SECOND_BATTLE)
        PuzzleSaveManager::save(PuzzleSaveManager::QUEST_BEGUN);

    // The battle may need the newer files. It goes on from its save once they are there.
    if (noticeNewAssets(reply))
        return;
    dropUnusedPictures();
    VKResourceManager::getInstance()->readBattleCharacterResource();
    m_bWaitBattleResource = true;
}

// ---- When it fails

void CCBSceneQuestStartAreaStory::answerButton(const std::string& name)
{
    if (name != ERROR_DIALOG_OK)
        return;
    playSe(SE_TAP);
    // The flag is lowered as it is read, so one OK sends one load request. If that reply is lost
    // too, the flag is raised again and the next OK asks once more.
    if (std::exchange(m_bRetryByLoad, false)) {
        httpRequest("load", {{"cmd", picojson::value(picojson::array{json::value("temporarysavedata")})}},
            {this, &CCBSceneQuestStartAreaStory::onLoadTemporarySaveConfirmCompleted}, 1);
    } else {
        const bool toMap = m_bBackToQuest && !QNCommon::isTutorial();
        changeNextScene(toMap ? SCENE_QUEST : SCENE_HOME, CCB_TIMELINE_SCENEOUT);
    }
}

// A lost reply lets OK ask again, and a refused one goes to the loading scene. An empty copy means
// that the start never arrived. A readable copy finishes the start as its own reply would have
// done.
void CCBSceneQuestStartAreaStory::onLoadTemporarySaveConfirmCompleted(Node*, Object* response)
{
    closeConnectionDialog();
    QNHttpResponseData reply(response);
    const int code = reply.getResultCode();
    if (isResponseConnectError(&reply)) {
        openConnectionErrorDialog(code, ConnectError::startUnconfirmed);
        m_bRetryByLoad = true;
        return;
    }
    if (code != RESULT_SUCCESS || isAuthHashError(&reply, code)) {
        changeNextScene(SCENE_LOADING, CCB_TIMELINE_SCENEOUT);
        return;
    }

    updateServerData(&reply);
    picojson::object copy;
    reply.getObject(copy, "temporarysavedata");
    if (copy.empty() && QNCommon::isTutorial()) {
        startDungeon(); // The lessons have no start check.
    } else if (copy.empty()) {
        changeNextScene(chosenQuest::takesThreeTeams() ? SCENE_MATCHLESS_QUEST_START_CHECK : SCENE_QUEST_START_CHECK,
            CCB_TIMELINE_SCENEOUT);
    } else if (loadTemporarySave(copy)) {
        completeDungeonStart(reply);
    } else {
        // m_bRetryByLoad stays false here, so OK leaves the scene instead of asking for the same
        // copy again.
        openConnectionErrorDialog(code, ConnectError::startUnconfirmed);
    }
}

bool CCBSceneQuestStartAreaStory::loadTemporarySave(const picojson::object& copy)
{
    const picojson::object& saved = json::object(copy, "temporarysave");
    // The enemies are parsed into a throwaway object, so damaged ones never reach DungeonSelect. A
    // save without them is not damaged.
    const bool hasBadEnemies = json::has(saved, "server_enemy")
                               && !engine::create<PuzzleServerData>()->parse(json::object(saved, "server_enemy"));
    // picojson holds numbers as double, hence this test for what is read as an integer below.
    if (!json::find(copy, "state").is<double>() || json::text(saved, "session_key").empty() || hasBadEnemies)
        return false;

    // The current choice is wiped only after all checks have passed, so a return of false leaves
    // it as it was.
    DungeonSelect::clear();
    PuzzleSaveManager::readTemporarySaveData(saved, json::integer(copy, "state"));
    if (PuzzleSaveManager::isLoadData()) {
        PuzzleSaveManager::loadForPuzzleIn();
        PuzzleSaveManager::deleteLoadParam();
    }
    return true;
}

// ---- Leaving

void CCBSceneQuestStartAreaStory::update(float)
{
    // Without the test of m_bChangingScene, the pictures would be dropped again in every frame
    // until the out timeline has ended.
    if (!m_bWaitBattleResource || m_bChangingScene
        || !VKResourceManager::getInstance()->isReadedResource(ResourceGroup::battleAssets)) {
        return;
    }
    dropUnusedPictures();
    changeNextScene(SCENE_PUZZLE, TO_PUZZLE);
}

void CCBSceneQuestStartAreaStory::changeNextScene(std::string_view file, std::string_view timeline)
{
    // The first caller wins. A later call can't change m_nextSceneFile while the out timeline is
    // still running towards it.
    if (std::exchange(m_bChangingScene, true))
        return;
    m_nextSceneFile = file;
    getAnimationManager()->run(timeline);
}

void CCBSceneQuestStartAreaStory::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);

    // Raising the flag in enter instead would let update start the way to the puzzle while the
    // scene-in timeline still runs.
    if (timeline == CCB_TIMELINE_SCENEIN && getTutorialStep() == LESSON_FIRST_BATTLE)
        m_bWaitBattleResource = true;
    else if (timeline == CCB_TIMELINE_SCENEOUT || timeline == TO_PUZZLE)
        CCBSceneManager::sharedCCBSceneManager()->openScene(m_nextSceneFile);
}
