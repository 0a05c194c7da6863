/*
 * Shows the result of a battle as a chain of steps and then picks the screen that follows. A step
 * names its follower through then(), either directly or when a timeline or counter ends, and
 * update() runs it once its delay is over and the screen is free. Taps go through m_onTap, which
 * holds at most one action. The battle is saved on entry and dropped in leave(), so the screen can
 * be resumed in between.
 */
#include "ccb/scene/quest/CCBSceneQuestResult.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/PictureCaches.h"
#include "ccb/parts/base/CCBScenePartsHeader.h"
#include "ccb/scene/boot/CCBSceneConnection.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "common/QNCommon.h"
#include "framework/ActivityIndicator.h"
#include "framework/QNResourceManager.h"
#include "master/QuestData.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "records/EventQuestInfo.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneQuestResult);

CCBSceneQuestResult::CCBSceneQuestResult()
    : FooterScreen({.readyAfter = {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST, "SceneFromPazzle"}})
{}

// Also when an error has led away from a screen that covered it.
CCBSceneQuestResult::~CCBSceneQuestResult()
{
    // While this flag is false, update() keeps calling updateHeader(). It has to be true again
    // however the screen ends, which is why leave() and onExit() set it too.
    CCBScenePartsHeader::setNowPlayerUpdate(true);
}

void CCBSceneQuestResult::bindLayout(LayoutBindings& layout)
{
    // The strings must match the names in the layout, including the mixed prefixes and spellings
    // such as "SceneFromPazzle". Code that uses the two optional labels has to allow for their
    // absence.
    FooterScreen::bindLayout(layout);
    layout.member("m_ccbLabelScenarioName", m_ccbLabelScenarioName);
    layout.member("m_ccbLabelAreaName", m_ccbLabelAreaName);
    layout.member("m_ccbLabelGetCoin", m_ccbLabelGetCoin);
    layout.member("m_ccbLabelGetExp", m_ccbLabelGetExp);
    layout.member("m_ccbLabelNextExp", m_ccbLabelNextExp);
    layout.member("m_ccbLabelGetEventPt", m_ccbLabelGetEventPt);
    layout.member("m_ccbLabelGetEnemyPt", m_ccbLabelGetEnemyPt);
    layout.member("m_ccbLabelGetTurnPt", m_ccbLabelGetTurnPt);
    layout.optional("m_ccbLabelGetTotalPt", m_ccbLabelGetTotalPt);
    layout.member("m_ccbLabelGetTower", m_ccbLabelGetTower);
    layout.optional("m_ccbLabelGetDistance", m_ccbLabelGetDistance);
    layout.member("m_ccbSpriteGaugeGetExp", m_ccbSpriteGaugeGetExp);
    layout.member("_ccbGetCharacterNone", m_ccbGetCharacterNone);
    layout.member("_ccbGetItemNone", m_ccbGetItemNone);
    layout.member("_ccbGetWarriorNode", m_ccbGetWarriorNode);
    layout.member("_ccbGetItemNode", m_ccbGetItemNode);
    layout.member("_ccbGetCharacterIcon", m_ccbGetCharacterIcon);
    layout.member("_ccbGetItemIcon", m_ccbGetItemIcon);
    layout.member("_ccbGetItemTitle", m_ccbGetItemTitle);
    layout.member("m_ccbAreaBg", m_ccbAreaBg);
    layout.member("_ccbMenuItemBG", m_ccbMenuItemBG);
    layout.member("m_ccbRunkUpObj", m_ccbRunkUpObj);
    layout.member("m_ccbResultFirstClearObj", m_ccbResultFirstClearObj);
    layout.member("m_ccbEventClearObj", m_ccbEventClearObj);
    layout.member("m_ccbFeverTimeObj", m_ccbFeverTimeObj);
    layout.member("m_ccbMissionClearObj", m_ccbMissionClearObj);
    layout.member("_ccbTapSign", m_ccbTapSign);
    layout.control("pressedNext:", &CCBSceneQuestResult::pressedNext);
    for (const char* timeline : {CCB_TIMELINE_SCENEIN, CCB_TIMELINE_SCENEINQUEST, "SceneFromPazzle", "SceneGetEXP",
             "SceneGetEventPt", "SceneGetTowerPt", "SceneGetMonsters", "SceneGetEventPtToMonsters",
             "SceneGetTowerPtToMonsters", "SceneOutNewWarrior", CCB_TIMELINE_SCENEIDLE, CCB_TIMELINE_SCENETOSTATUS,
             CCB_TIMELINE_SCENEOUT, CCB_TIMELINE_SCENEOUTQUEST})
        layout.timeline(timeline);
}

// ---- Coming

// A game that was ended on this screen begins here again.
static void resumeOrSave()
{
    // Both loads must come before deleteLoadParam(), which ends the resume. Without a resume the
    // fresh result is saved, except in the tutorial.
    if (PuzzleSaveManager::isLoadData()) {
        PuzzleSaveManager::loadForPuzzleIn();
        PuzzleSaveManager::loadForPuzzleResult();
        PuzzleSaveManager::deleteLoadParam();
        DungeonSelect::reflectCampaignParam();
    } else if (!DungeonSelect::isTutorial()) {
        PuzzleSaveManager::save(PuzzleSaveManager::RESULT);
    }
}

void CCBSceneQuestResult::enter()
{
    // The header comes on the stage with the values from before the battle.
    if (!m_ccbHeader->getReEnterFlag()) {
        // Skipped on re-entry, so that coming back from a visit does not load, save or set up the
        // result a second time. A resumed battle has to be loaded before initResult() works on it.
        resumeOrSave();
        initResult();
    }
    FooterScreen::enter();
}

void CCBSceneQuestResult::onEntry()
{
    dropUnusedPictures();
    QNResourceManager* const sounds = QNResourceManager::sharedSoundManager();
    sounds->preloadPuzzleResultEffect();
    if (!sounds->isPlayingSoundBgm())
        sounds->playSoundBgm(BGM_TITLE, true, false);
    ActivityIndicator::stopAnimating();
    // The whole chain of steps hangs on update(); a step queued with then() would otherwise never
    // run.
    scheduleUpdate();
}

void CCBSceneQuestResult::entered()
{
    FooterScreen::entered();
    QNResourceManager::sharedSoundManager()->unloadPuzzleResultEffect();
}

// Also comes after each visit, where the step that left has named its follower.
void CCBSceneQuestResult::onReady(std::string_view timeline)
{
    // Queuing countCoins after a visit would replace the follower in m_next and start the result
    // again from the coins.
    if (timeline != CCB_TIMELINE_SCENEIDLE)
        then(&CCBSceneQuestResult::countCoins);
}

// ---- From step to step

void CCBSceneQuestResult::then(Step step, float delay)
{
    m_next = step;
    m_delay = delay;
}

void CCBSceneQuestResult::update(float seconds)
{
    // With a delay of 0.5 and frames of 0.2 seconds, the rest goes 0.3, 0.1, -0.1 and the step
    // runs in the third frame. The delay also runs down while input is held or the navigator is
    // up, so a step that waited for them starts as soon as they are gone.
    m_delay -= seconds;
    // The slot is emptied before the call, not after it, because the step itself may queue its
    // follower there.
    if (m_next && m_delay <= 0 && takesInput() && !m_navigator)
        (this->*std::exchange(m_next, nullptr))();
    // The sign shows when a tap would do something. hurryGauge is left out: the tap works, but
    // nothing invites it.
    m_ccbTapSign->setVisible(m_onTap && m_onTap != &CCBSceneQuestResult::hurryGauge);
    if (!CCBScenePartsHeader::getNowPlayerUpdate())
        updateHeader();
}

void CCBSceneQuestResult::pressedNext(Object*, unsigned)
{
    if (m_navigator)
        return;
    // Must be checked before the tap action runs, since that action may change m_next.
    if (m_next == &CCBSceneQuestResult::openNextCard)
        playSe("se/se_00003");
    // Each action is good for one tap. It is taken out first so that it can set the action for the
    // next one.
    if (m_onTap)
        (this->*std::exchange(m_onTap, nullptr))();
}

// Remembers the timeline and its follower before running it, so that even an immediate end finds
// them. Just one timeline is awaited at a time: a second call before the first has ended drops the
// first follower.
void CCBSceneQuestResult::play(Node* root, const char* timeline, Step atItsEnd)
{
    m_awaitedTimeline = timeline;
    m_afterTimeline = atItsEnd;
    root->setVisible(true);
    Timelines::of(root)->setListener(this);
    Timelines::of(root)->run(timeline);
}

void CCBSceneQuestResult::completedAnimationSequenceNamed(std::string_view timeline)
{
    FooterScreen::completedAnimationSequenceNamed(timeline);
    // Matched by name alone, whichever node played it. The follower is queued and not called here,
    // so it still waits until update() finds the screen free.
    if (timeline == m_awaitedTimeline && m_afterTimeline)
        then(std::exchange(m_afterTimeline, nullptr));
}

void CCBSceneQuestResult::CCBCountUpNumObjCountUpEnd(CCBCountNumObj* counter)
{
    // Other counters may finish too; only the awaited one moves the chain on.
    if (counter == m_awaitedCounter && m_afterCount)
        then(std::exchange(m_afterCount, nullptr));
}

// ---- Leaving

static bool hasFinishedQuest()
{
    // A repeated clear gives false, and so does a first clear in an area without a positive
    // goal_flag. The map then returns to the areas of this quest.
    return DungeonClearInfo::isFirstComplete && chosenQuest::area().goal_flag > 0;
}

// How the map opens: it shows the next quest open, or the areas of this one.
static std::string prepareMap()
{
    if (DungeonSelect::isSpecial())
        return {};
    if (!hasFinishedQuest()) {
        chosenQuest::returnToItsAreas();
        return "SceneInArea";
    }
    // Progress is worked out again only until everything is clear; after that the stored answer is
    // enough.
    if (!CCBSceneQuest::m_isAllClear)
        QuestData::getNormalQuestProgress(CCBSceneQuest::m_nStoryType, CCBSceneQuest::m_isAllClear);
    // An empty name asks for no special opening. It is used when no next quest is to be revealed:
    // after everything is clear, or for an advanced quest.
    return CCBSceneQuest::m_isAllClear || DungeonSelect::isAdvanced() ? "" : "SceneReleaseInQuest";
}

void CCBSceneQuestResult::leave()
{
    for (const auto* icons : {&m_cardIcons, &m_itemIcons}) {
        for (CCBGetCardIconObj* const icon : *icons)
            icon->endOutAction();
    }
    CCBScenePartsHeader::setNowPlayerUpdate(true);
    // Dropped on leaving and not on entry, so a game that ends while the result is showing can
    // still come back to it.
    PuzzleSaveManager::deleteLocalStrage();

    const std::string& quest = DungeonSelect::questId;
    // Tested before the tutorial and the kinds of quest, so it wins over all of them. The exchange
    // also clears the flag, and the next result chooses by its quest again.
    if (std::exchange(DungeonSelect::bootLocalSave, false)) {
        setSceneOut(SCENE_HOME);
    } else if (DungeonSelect::tutorialNo == 1) {
        // If setScenario() finds no story to tell, the name screen opens directly; otherwise it is
        // handed over as the screen after the story.
        const bool tellsStory = CCBSceneScenario::setScenario("prologue02", true, SCENE_FIRST_USER_NAME);
        CCBSceneManager::sharedCCBSceneManager()->openScene(tellsStory ? SCENE_SCENARIO : SCENE_FIRST_USER_NAME);
    } else if (DungeonSelect::tutorialNo == 2) {
        setSceneOut(SCENE_CONNECTION, {.parameter = CCBSceneConnection::createParameterFromType(
                                           CCBSceneConnection::FIRST_QUEST, CCB_TIMELINE_SCENEINQUEST)});
    } else if (QNCommon::isEventQuest(quest)) {
        // The target screen's parameters are set before the change of screen begins, here and for
        // the tower.
        EventQuestInfo::setEventTopParam(FROM_RESULT, quest);
        setSceneOut(SCENE_QUEST_EVENT_TOP, {.in = CCB_TIMELINE_SCENEINQUEST});
    } else if (QNCommon::isTowerQuest(quest)) {
        TowerQuestInfo::setTowerTopParam(FROM_RESULT, quest);
        setSceneOut(SCENE_QUEST_TOWER_TOP, {.in = CCB_TIMELINE_SCENEINQUEST});
    } else {
        CCBSceneQuest::m_removeNoUseResource = true;
        setSceneOut(SCENE_QUEST, {.in = prepareMap()});
    }
}

void CCBSceneQuestResult::onExit()
{
    // play() makes this screen the listener of the effects it starts. Clearing it keeps a late end
    // of a timeline from calling a screen that has left.
    for (Node* const effect :
        std::initializer_list<Node*>{m_ccbRunkUpObj, m_ccbResultFirstClearObj, m_ccbEventClearObj, m_ccbFeverTimeObj})
        Timelines::of(effect)->setListener(nullptr);
    CCBScenePartsHeader::setNowPlayerUpdate(true);
    dropPicture(m_ccbAreaBg);
    QNResourceManager::sharedSoundManager()->playSoundBgm(BGM_TITLE, true, false);
}
