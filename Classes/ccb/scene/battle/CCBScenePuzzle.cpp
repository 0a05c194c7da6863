/*
 * Runs the battle screen from its set-up to the choice of the next scene. update() goes through
 * three phases: one set-up step a frame, a second of rest, then the fight, in which the base's
 * steps are moved on and the field is uncovered. Touches reach the battle as points on the field,
 * while the menu and the shop answer by setting a step. The way out begins in fadeOutFadeLayer(),
 * whose timeline ends in sceneOutAnimationAfter(). A screen pushed over the battle must go through
 * m_pushedSceneOpen, or enter() and exit() would treat it as a new start and an end.
 */
#include "ccb/scene/battle/CCBScenePuzzle.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/PictureCaches.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/parts/battle/PuzzleGemShop.h"
#include "ccb/scene/battle/ContinueDialogs.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "ccb/scene/quest/CCBSceneQuestStartAreaStory.h"
#include "ccb/scene/story/CCBSceneScenario.h"
#include "framework/ActivityIndicator.h"
#include "framework/QNResourceManager.h"
#include "framework/VKResourceManager.h"
#include "protocol/TutorialSteps.h"
#include "puzzle/PuzzleCommon.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/tutorial/PuzzleTutorial.h"
#include "puzzle/view/CCBPuzzleView.h"
#include "puzzle/view/PuzzleZ.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "save/StoredPlayer.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePuzzle);

// The manager is made before the delegated constructor runs, because the base PuzzleSteps needs a
// reference to it and bases are built before m_puzzleManager.
CCBScenePuzzle::CCBScenePuzzle() : CCBScenePuzzle(Ref<PuzzleManager>::adopt(new PuzzleManager())) {}

// The base reads *battle before the move empties it: bases are initialised first, whatever the
// order written here.
CCBScenePuzzle::CCBScenePuzzle(Ref<PuzzleManager> battle) : PuzzleSteps(*battle), m_puzzleManager(std::move(battle)) {}

CCBScenePuzzle::~CCBScenePuzzle()
{
    // exit() may have released the instance already, or another battle may have set its own, so
    // only this battle's is released.
    if (PuzzleInstance::getInstance() == m_puzzleManager)
        PuzzleInstance::releaseInstance();
}

void CCBScenePuzzle::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    m_stage.bind(layout);
    layout.member("_ccbSpriteAdv", m_ccbSpriteAdv);
    layout.member("_ccbNodeMenu", m_ccbNodeMenu);
    layout.member("_ccbLayerFaceBlack", m_ccbLayerFaceBlack);
    layout.control("pressedReturn:", &CCBScenePuzzle::pressedReturn);
    layout.callback("play_bgm:", &CCBScenePuzzle::play_bgm);
    layout.timeline(CCB_TIMELINE_SCENEOUT);
}

void CCBScenePuzzle::enter()
{
    // The way back from a pushed screen. The exchange clears the flag, so that the next exit()
    // counts as a real one, and the opening timeline and scheduleUpdate() are not run a second
    // time.
    if (std::exchange(m_pushedSceneOpen, false)) {
        Layer::enter();
        return;
    }
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
    getAnimationManager()->run("ScenePreIn");
    scheduleUpdate();
}

void CCBScenePuzzle::pushOver(std::string_view screen)
{
    // Set before the push, since exit() decides by this flag whether the battle ends.
    m_pushedSceneOpen = true;
    CCBSceneManager::sharedCCBSceneManager()->pushScene(screen);
}

void CCBScenePuzzle::exit()
{
    // Under a pushed screen the battle keeps its instance, pictures and sounds. The flag stays set
    // for enter() to clear.
    if (m_pushedSceneOpen) {
        Layer::exit();
        return;
    }
    if (PuzzleInstance::getInstance() == m_puzzleManager)
        PuzzleInstance::releaseInstance();
    VKResourceManager::getInstance()->freeBattleResource();
    QNResourceManager::sharedSoundManager()->unloadPuzzleEffect();
    QNResourceManager::sharedSoundManager()->settingSound(); // it may be left in a boss's silence
    CCBSceneLayer::exit();
}

void CCBScenePuzzle::update(float seconds)
{
    static constexpr float SETTLE = 1; // seconds

    // The step moves first, so that showField() already sees this frame's step.
    if (m_phase == Phase::fight) {
        movePazzleAction(seconds);
        showField();
        return;
    }
    // These are two separate ifs on purpose: the frame that ends the set-up already counts towards
    // the rest. At 0.25 seconds a frame, the fourth frame from there reaches 1 and the fight
    // starts with the fifth.
    if (m_phase == Phase::setUp && initStep())
        m_phase = Phase::settle;
    if (m_phase == Phase::settle && (m_settled += seconds) >= SETTLE)
        m_phase = Phase::fight;
}

void CCBScenePuzzle::onApplicationResume()
{
    m_battle.resumeApplication();
    CCBSceneLayer::onApplicationResume();
}

// ---- Set-up

bool CCBScenePuzzle::initStep()
{
    // The order is the order of the set-up, and the length moves the later step numbers by itself.
    static constexpr void (PuzzleManager::*STEPS[])() = {&PuzzleManager::initGameMyTeam,
        &PuzzleManager::initGameEnemyTeam, &PuzzleManager::initGameDungeon, &PuzzleManager::initGameNode,
        &PuzzleManager::initGameDrop, &PuzzleManager::initGameNode2};
    // With six entries in STEPS, PREPARE is 0, BATTLE 1, BEGIN 1 + 6 = 7, WAIT_FOR_SOUNDS 8 and
    // READ_AHEAD 9. Steps 1 to 6 fall to the default case, where step 3 runs STEPS[2],
    // initGameDungeon.
    enum : int { PREPARE, BATTLE, BEGIN = BATTLE + std::size(STEPS), WAIT_FOR_SOUNDS, READ_AHEAD };

    VKResourceManager* const loader = VKResourceManager::getInstance();
    switch (m_setupStep) {
    case PREPARE:
        loader->freeResource(ResourceGroup::battleScene, true);
        dropUnusedPictures();
        QNResourceManager::sharedSoundManager()->stopSoundBgm();
        // Must come before initGame(), which is given the tutorialNo chosen here.
        chooseTutorialBattle();
        // The view is built on the stage in the next line, so the front node has to be in place by
        // then.
        m_stage.front = getEtoENode();
        m_battle.initGame(std::make_unique<CCBPuzzleView>(m_battle, m_stage), DungeonSelect::tutorialNo);
        break;
    case BEGIN:
        beginBattle();
        loader->freeBattleResource();
        loader->readBattleSoundResource();
        break;
    case WAIT_FOR_SOUNDS:
        // Returning before the increment keeps the step, so the loader is asked again in the next
        // frame.
        if (!loader->isReadedResource(ResourceGroup::battleAssets))
            return false;
        loader->freeBattleResource();
        break;
    case READ_AHEAD:
        // The step stays here too: readAhead() is called once a frame until it returns true, which
        // ends the set-up.
        return static_cast<CCBPuzzleView&>(m_battle.view()).readAhead();
    default:
        (m_battle.*STEPS[m_setupStep - BATTLE])();
    }
    ++m_setupStep;
    return false;
}

// Which of the tutorial's two battles is fought at this step; 0 for none.
static int tutorialBattleAt(int step)
{
    // Both ends belong to the range: LESSON_FIRST_BATTLE and LESSON_NAME give 1, and a step
    // outside the two ranges gives 0.
    if (step >= LESSON_FIRST_BATTLE && step <= LESSON_NAME)
        return 1;
    return step >= LESSON_SECOND_BATTLE && step <= LESSON_GACHA ? 2 : 0;
}

void CCBScenePuzzle::chooseTutorialBattle()
{
    // Written outside the tutorial as well, so that no number of an earlier battle is left for
    // initGame() and for the story after the victory.
    DungeonSelect::tutorialNo = DungeonSelect::isTutorial() ? tutorialBattleAt(storedPlayer().tutorial) : 0;
    if (DungeonSelect::tutorialNo == 0)
        return;
    chooseTutorialQuest(DungeonSelect::tutorialNo);
    if (DungeonSelect::tutorialNo == 1)
        DungeonSelect::geustData = nullptr;
    // Reached by tutorial battles only; for others the seed is left as it is.
    PuzzleCommon::makePuzzleRandomSeed();
}

void CCBScenePuzzle::beginBattle()
{
    // Runs after the steps in STEPS, so code called by those cannot yet find this battle through
    // PuzzleInstance.
    PuzzleInstance::setInstance(m_puzzleManager);
    static_cast<CCBPuzzleView&>(m_battle.view()).arrive();
    m_continueDialogs = std::make_unique<ContinueDialogs>(m_battle, m_stage);
    m_ccbSpriteAdv->setVisible(saveStore().getSaveOptionData()->advSpriteVisible);
    // The layer starts to receive touches in the next line, but the battle itself does not take
    // them yet.
    m_battle.disEnableTouch();
    setTouchEnabled(true);
    ActivityIndicator::forceStopAnimating();
}

// The screen stays black until the first wave has its pictures.
void CCBScenePuzzle::showField()
{
    // Relies on the order of the step values: the first step above SHOW_WAVE opens the field, and
    // the flag keeps the timeline from running again in later waves.
    if (m_isFieldShown || getStep() <= SHOW_WAVE)
        return;
    m_isFieldShown = true;
    getAnimationManager()->run(CCB_TIMELINE_SCENEIN);
}

// A resumed battle has its music already, and a boss brings its own.
void CCBScenePuzzle::play_bgm(Node*)
{
    if (getStep() == RUN_TO_WAVE && !m_battle.isBossWave())
        m_battle.playAreaBGM();
}

// ---- Touches

Point CCBScenePuzzle::onField(const Touches& touches) const
{
    // Only the first touch counts, so further fingers are ignored. The list must not be empty.
    return m_stage.field->toNode(touches.front()->point());
}

void CCBScenePuzzle::touchesBegan(const Touches& touches)
{
    m_battle.sceneTouchesBegan(onField(touches));
}

void CCBScenePuzzle::touchesMoved(const Touches& touches)
{
    m_battle.sceneTouchesMoved(onField(touches));
}

void CCBScenePuzzle::touchesEnded(const Touches& touches)
{
    m_battle.sceneTouchesEnded(onField(touches));
}

void CCBScenePuzzle::touchesCancelled(const Touches&)
{
    m_battle.sceneTouchesCancelled();
}

// ---- The pause menu and the gem shop

void CCBScenePuzzle::pressedReturn(Object*, unsigned)
{
    // A drag that has moved a drop ends as the turn's move, and the menu would open over its attack.
    if (!m_battle.isPuzzleTouchAble() || Unit::getTouchStartFlag() || Unit::getTouchOneActionEnd())
        return;
    playSe(SE_TAP);
    // Lets go of a drop that is held but not yet moved, as its end would not arrive while the menu
    // has the touches.
    m_battle.getUnitManager()->clearTouchUnit();
    m_battle.disEnableTouch();
    m_ccbNodeMenu->setDelegate(this);
    m_ccbNodeMenu->setVisible(true);
    // The battle count starts at 0, so in the first of five battles the menu gets 1 and 5.
    m_ccbNodeMenu->openMainMenu(m_battle.getBattleCnt() + 1, m_battle.getBattleCntMax(), DungeonClearInfo::getCoin,
        DungeonClearInfo::getExp, DungeonClearInfo::getCharacterData, DungeonClearInfo::getItemData,
        DungeonSelect::areaId, m_ccbSpriteAdv, !m_battle.getIsMatchlessQuest(), m_battle.tutorial().getTutorialStep());
}

// The menu's answer. Going on gives back the touches that pressedReturn() took. Retiring leaves
// them off and sets GIVE_UP, on which screenStep() sends the escape.
void CCBScenePuzzle::closePopUp(CCBScenePartsPopPuzzleMenu* menu, bool retire)
{
    menu->setVisible(false);
    if (retire)
        setStep(GIVE_UP);
    else
        m_battle.ableTouch();
}

void CCBScenePuzzle::openGemShop()
{
    // The shop is built on the first call and used again after. Closing it sets LOST, so the
    // player is asked once more whether to continue. Before it covers the battle with another
    // screen it sets the same flag as pushOver().
    if (!m_gemShop) {
        m_gemShop = engine::create<PuzzleGemShop>(this, PuzzleGemShop::Outcomes{.closed = [this] { setStep(LOST); },
                                                            .covering = [this] { m_pushedSceneOpen = true; }});
        getEtoENode()->addChild(m_gemShop, puzzleZ::GEM_SHOP);
    }
    m_gemShop->open();
}

void CCBScenePuzzle::pressedBack(Object* sender, unsigned event)
{
    // An open menu or dialog has the first right to the button, then the shop. With neither, the
    // press does nothing, as the base is not called and the battle goes on.
    if (m_ccbNodeMenu->isOpenPopMainMenu() || m_ccbNodeMenu->isOpenDialog())
        m_ccbNodeMenu->pressedButtonBack(sender, event);
    else if (m_gemShop)
        m_gemShop->pressedBack();
}

// The shop comes first: the base would leave the battle after a purchase.
void CCBScenePuzzle::pressedDialogButtonName(std::string name)
{
    if (!m_gemShop || !m_gemShop->answerButton(name))
        CCBSceneLayer::pressedDialogButtonName(std::move(name));
}

// ---- The way out

// The story and the result that follow a victory begin from white.
void CCBScenePuzzle::fadeOutFadeLayer(bool won)
{
    // Kept for sceneOutAnimationAfter(), which runs only when the timeline has ended. SUSPENDED
    // stops screenStep() from acting meanwhile.
    m_isWon = won;
    setStep(SUSPENDED);
    m_ccbLayerFaceBlack->setColor(won ? WHITE : BLACK);
    getAnimationManager()->run(CCB_TIMELINE_SCENEOUT);
}

void CCBScenePuzzle::completedAnimationSequenceNamed(std::string_view timeline)
{
    CCBSceneLayer::completedAnimationSequenceNamed(timeline);
    // Other timelines, such as the one that uncovers the field, end here without a change of
    // scene.
    if (timeline == CCB_TIMELINE_SCENEOUT)
        sceneOutAnimationAfter();
}

// The story that follows a victory; empty for none.
static std::string storyAfter(int tutorialNo)
{
    // In the tutorial only the second battle has a story, and the request flag is not looked at.
    // Otherwise clearArea() has set that flag, and an area "a1" gives "a1_second".
    if (tutorialNo > 0)
        return tutorialNo == 2 ? "prologue05" : "";
    return DungeonSelect::requestPlaySecondScenario ? DungeonSelect::areaId + "_second" : "";
}

void CCBScenePuzzle::sceneOutAnimationAfter()
{
    CCBSceneManager* const scenes = CCBSceneManager::sharedCCBSceneManager();
    if (m_isWon) {
        const std::string story = storyAfter(m_battle.getTutorialNo());
        // If the scenario cannot be set, the result opens directly instead.
        if (!story.empty() && CCBSceneScenario::setScenario(story, true, SCENE_QUEST_RESULT))
            scenes->openScene(SCENE_SCENARIO);
        else
            scenes->openScene(SCENE_QUEST_RESULT, "SceneFromPazzle");
    } else if (std::exchange(DungeonSelect::bootLocalSave, false) || m_battle.isTutorial()) {
        // The exchange stands first in the condition, so the flag is cleared in the tutorial too
        // and a later defeat leads back to the quests.
        scenes->openScene(SCENE_HOME);
    } else {
        CCBSceneQuest::m_removeNoUseResource = true;
        scenes->openScene(SCENE_QUEST, "SceneInLoad");
    }
}
