/*
 * Sets a battle up, drives its frames and turns touches into targets, member status, skills and
 * timed drags. The set-up steps build on each other: the balances and the board read the area row
 * that initGameDungeon() fetched, and a saved battle is laid over the finished teams at the end.
 * In a frame the board and the skill effect move first, then effects, teams, target, pop-ups,
 * timers and the long press, and the view shows the result. A pause stops the middle of that
 * chain.
 */
#include "puzzle/PuzzleManager.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "common/SoundNames.h"
#include "framework/QNSaveDataManager.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleContinue.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "puzzle/tutorial/PuzzleTutorial.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "save/TeamParameter.h"

#include <algorithm>

static constexpr float LONG_PRESS = 0.5f; // seconds until a member's status opens
static constexpr float DRAG_TIME = 5;     // seconds, without leader skills

PuzzleManager* PuzzleManager::getInstance()
{
    return PuzzleInstance::getInstance();
}

// A default view is there from the start, so view() can be used before initGame() brings the real
// one. The board and both teams are still null here, so the helpers may only keep the reference.
PuzzleManager::PuzzleManager()
    : m_view(std::make_unique<PuzzleView>()),
      m_skillEffect(std::make_unique<PuzzleSkillEffect>(*this)),
      m_tutorial(std::make_unique<PuzzleTutorial>(*this)),
      m_continue(std::make_unique<PuzzleContinue>(*this)),
      m_longPressTime(LONG_PRESS)
{}

PuzzleManager::~PuzzleManager()
{
    PuzzleManager::releaseBefore();
}

// The pop-ups hear of the end first, while the board and the teams that they work with still
// exist. The view and the helpers stay until the battle itself is destroyed.
void PuzzleManager::releaseBefore()
{
    m_TransitionFlag = 0;
    for (PuzzleObj* obj : m_puzzleObjs)
        obj->releaseBefore();
    m_puzzleObjs.clear();
    m_puzzleEffects.clear();
    m_timers.clear();
    m_unitManager.reset();
    m_myTeam.reset();
    m_enemyTeam.reset();
}

bool PuzzleManager::isComboShownInFull()
{
    return QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->comboEffectOn;
}

// Set-up

void PuzzleManager::initGame(std::unique_ptr<PuzzleView> view, int tutorialNo)
{
    m_view = std::move(view);
    m_tutorialNo = tutorialNo;
    if (PuzzleSaveManager::isLoadData()) {
        PuzzleSaveManager::loadForPuzzleIn();
        // A save of this kind is used up here. Otherwise the param must stay, because
        // restoreSavedBattle() reads it in the last set-up step.
        if (PuzzleSaveManager::isPuzzleInSaveData())
            PuzzleSaveManager::deleteLoadParam();
    }
    DungeonClearInfo::clear();
    DungeonSelect::reflectCampaignParam();
}

void PuzzleManager::initGameMyTeam()
{
    m_myTeam = std::make_unique<PuzzleMyTeam>(*this);
    m_myTeam->setMyIconAnim("idle");
}

void PuzzleManager::initGameEnemyTeam()
{
    m_enemyTeam = std::make_unique<PuzzleEnemyTeam>(*this);
}

void PuzzleManager::initGameDungeon()
{
    setIsMatchlessQuest(QNCommon::isMatchLessQuest(DungeonSelect::questId));
    master().getAreaCommonData(DungeonSelect::areaId, &m_area);
}

void PuzzleManager::initGameNode()
{
    // The order is that of the attribute numbers: syo_bt_balance, the third, is attribute 3 and
    // lands at index 2.
    const std::string* texts[] = {&m_area.gi_bt_balance, &m_area.go_bt_balance, &m_area.syo_bt_balance,
        &m_area.ka_bt_balance, &m_area.gu_bt_balance};
    for (int i = 0; i < 5; ++i)
        m_balances[i] = PuzzleBtBalance(i + 1, *texts[i]);
}

void PuzzleManager::initGameDrop()
{
    m_unitManager = std::make_unique<UnitManager>(*m_view);
    m_unitManager->setDelegate(this);
    // Before setUnits(), so that the tutorial's drops are already waiting when it runs.
    m_tutorial->queueFallUnits(*m_unitManager);
    Unit::setLightCCBMode(QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->unitMode == 0);
    m_unitManager->setUnits(QNCommon::getUnitRegionLimitArray(m_area.area_conditions), DungeonSelect::unitRandomSeed);
}

void PuzzleManager::initGameNode2()
{
    setBattleCntMax(m_area.battle_count);
    setMyTeamDeck(true);
    m_myTeam->setInitGameParam(currentTeam().voice);

    if (PuzzleSaveManager::isPuzzleDoingSaveData())
        restoreSavedBattle();
    else
        localSave(PuzzleSaveManager::BATTLE_BEGUN);
    // Comes last, because both the deck and a restored battle may set the HP.
    m_myTeam->getMyHpBar()->figure().takeOverHp();
}

void PuzzleManager::restoreSavedBattle()
{
    const int deck = PuzzleSaveManager::getLoadParam()->myTeamDeckIndex;
    // Deck 0 is the one that initGameNode2() has just set up. A later one must be in place before
    // the saved state is loaded onto its members.
    if (getIsMatchlessQuest() && deck > 0) {
        setMyTeamDeckIndex(deck);
        changeDeckForMatchLessQuest(false);
    }
    PuzzleSaveManager::loadForPuzzleDoing(*this);
    PuzzleSaveManager::loadForPuzzleResult();
    PuzzleSaveManager::deleteLoadParam();
}

void PuzzleManager::createEnemyChr()
{
    m_enemyTeam->releaseEnemyMonster();
    m_enemyTeam->createEnemyMonster(getBattleCnt(), getBattleCntMax(), true, getIsMatchlessQuest());
    for (const auto& enemy : m_enemyTeam->getEnemyMons()) {
        m_myTeam->addEncountCharacter(enemy->data().base_id);
        const std::string& item = enemy->data().drop_item;
        if (isNamed(item))
            m_myTeam->addEncountItem(item);
    }
}

// Frames

void PuzzleManager::update(float seconds)
{
    // The board may be missing before initGameDrop(), but the teams must exist by the first frame.
    if (m_unitManager)
        m_unitManager->myUpdate(seconds);
    m_skillEffect->update(seconds);
    // In a pause the board, the skill effect and the view go on, and the enemies are told of it.
    // Effects, pop-ups, timers and the long press stand still.
    if (m_scenePaused) {
        m_enemyTeam->update(seconds, true);
        m_view->update(*this, seconds);
        return;
    }
    updateEffects();
    m_myTeam->update(seconds);
    m_enemyTeam->update(seconds, false);
    keepTarget();
    updateObjs(seconds);
    updateTimers(seconds);
    // With the option on, the combos are counted after the drag, and the numbers must not run
    // ahead of them.
    if (getCheckAddAttackRecover() && !isComboShownInFull())
        m_myTeam->addAttackRecoverValueForComboCnt(getLastComboCnt());
    updateLongPress(seconds);
    m_view->update(*this, seconds);
}

void PuzzleManager::updateObjs(float seconds)
{
    // By index: soldiers add their projectiles on the way.
    for (size_t i = 0; i < m_puzzleObjs.size(); ++i) {
        // The copy holds the object while update() may make the vector grow and move its elements.
        // What is added is updated in this same frame, as the loop asks for the size again.
        const engine::Ref<PuzzleObj> obj = m_puzzleObjs[i];
        obj->update(seconds);
    }
    // releaseBefore() must not add objects here, since the vector is being rearranged.
    std::erase_if(m_puzzleObjs, [](PuzzleObj* obj) {
        if (obj->isDead())
            obj->releaseBefore();
        return obj->isDead();
    });
}

void PuzzleManager::updateEffects()
{
    for (size_t i = 0; i < m_puzzleEffects.size(); ++i) {
        const PuzzleEffect* effect = m_puzzleEffects[i];
        // The heal is passed on once: the same call then erases the effect.
        if (effect->isEnded() && effect->getType() == PuzzleEffect::RECOVERY_DROP)
            m_myTeam->getMyHpBar()->setRecover(effect->cnt, effect->cnt2);
    }
    std::erase_if(m_puzzleEffects, [](const PuzzleEffect* effect) { return effect->isEnded(); });
}

// A timer started by an object's update loses this frame's seconds at once, as updateTimers()
// follows; one started by a timer's call waits for the next frame. With frames of 0.02, a rest of
// 0.05 goes to 0.03, 0.01 and -0.01, and fires in the third.
void PuzzleManager::after(float seconds, std::function<void()> call)
{
    m_timers.push_back({seconds, std::move(call)});
}

void PuzzleManager::updateTimers(float seconds)
{
    // By index: a call may start other timers, which begin in the next frame.
    const size_t count = m_timers.size();
    for (size_t i = 0; i < count; ++i) {
        m_timers[i].rest -= seconds;
        // The function is moved out before it runs, so it survives when its call adds timers and
        // the vector moves. The empty one left behind marks the entry for erasing.
        if (m_timers[i].rest <= 0)
            std::exchange(m_timers[i].call, nullptr)();
    }
    std::erase_if(m_timers, [](const Timer& timer) { return !timer.call; });
}

// A flag, not a counter: one pauseResumeScene() ends several pauses.
void PuzzleManager::pauseScene()
{
    m_scenePaused = true;
    m_view->pause(true);
}

void PuzzleManager::pauseResumeScene()
{
    m_scenePaused = false;
    m_view->pause(false);
}

void PuzzleManager::resumeApplication()
{
    if (m_unitManager)
        m_unitManager->resumeApplication();
}

// The target. A shield draws all attacks to its enemy.

void PuzzleManager::setTargetIndex(int enemy)
{
    // Clearing the target also forgets the touch history, so the next touch on an enemy counts as
    // a first choice.
    m_targetIndex = enemy;
    if (enemy < 0)
        m_targetIndexAtTouchEnd = m_targetIndexOfTouch = -1;
    m_view->markTarget(enemy);
}

void PuzzleManager::keepTarget()
{
    if (m_targetIndex < 0 || !m_enemyTeam->isDeath(m_targetIndex))
        return;
    // The dead enemy must give up its shield before the search below, or it could be found again.
    // Without another shield the result is -1 and the target is cleared.
    if (PuzzleEnemyChr* dead = m_enemyTeam->getEnemyMonsFromIndex(m_targetIndex))
        dead->endCoverUp();
    setTargetIndex(m_enemyTeam->getUseCoverUpEnemyIndex());
}

// Two marks tell a second tap from a first. Touching enemy 0 with no target selects it, and the
// release keeps it, as m_targetIndexAtTouchEnd is still -1. The next tap finds 0 there and clears
// the target. If the touch goes to enemy 1 instead, m_targetIndexOfTouch becomes 1 and its release
// keeps the new target.
void PuzzleManager::checkSetTargetMakerToEnemyMons(engine::Point point, bool atTouchEnd)
{
    const int touched = m_enemyTeam->checkEndTouchMons(point);
    if (touched < 0 || m_enemyTeam->getAliveMonsCnt() <= 1
        || !m_enemyTeam->getEnemyMonsFromIndex(touched)->getTargetTouchFlag())
        return;
    if (touched != m_targetIndex) {
        m_view->playSe(SE_TARGET);
        if (m_targetIndex >= 0)
            m_targetIndexOfTouch = touched;
        setTargetIndex(touched);
    } else if (atTouchEnd && m_targetIndexAtTouchEnd != -1 && m_targetIndexOfTouch == -1) {
        setTargetIndex(-1); // a second tap
    }
}

// Touches

void PuzzleManager::setPuzzleTouchAble()
{
    // The drops obey a static flag of Unit, the members that of the battle, so both change
    // together. The enemies have a third, which ableTouch() sets as well.
    Unit::setTouchAbleFlag(true);
    m_puzzleTouchAble = true;
}

void PuzzleManager::setPuzzleTouchDisable()
{
    Unit::setTouchAbleFlag(false);
    m_puzzleTouchAble = false;
}

void PuzzleManager::ableTouch()
{
    setPuzzleTouchAble();
    setTargetTouchAbleFlag(true);
}

void PuzzleManager::disEnableTouch()
{
    setPuzzleTouchDisable();
    setTargetTouchAbleFlag(false);
}

bool PuzzleManager::isTargetFree() const
{
    return getTargetTouchAbleFlag() && m_enemyTeam->getUseCoverUpEnemyIndex() == -1;
}

void PuzzleManager::sceneTouchesBegan(engine::Point point)
{
    // Noted before any return, because sceneTouchesEnded() asks for it even when the touch is not
    // followed further here.
    m_touchHoldsDrop = Unit::getTouchStartFlag();
    if (m_touchBegan)
        return;
    if (isTargetFree())
        checkSetTargetMakerToEnemyMons(point, false);
    // Enemies can be chosen above even while drops and members are locked.
    if (!m_puzzleTouchAble || m_touchHoldsDrop)
        return;
    pressMember(point);
    m_touchBegan = true;
}

void PuzzleManager::sceneTouchesMoved(engine::Point point)
{
    if (!m_touchBegan)
        return;
    if (isTargetFree())
        checkSetTargetMakerToEnemyMons(point, false);
    if (m_puzzleTouchAble && !Unit::getTouchStartFlag())
        pressMember(point);
}

// By now the drop that it held has been let go.
void PuzzleManager::sceneTouchesEnded(engine::Point point)
{
    if (isTargetFree() && !m_touchHoldsDrop)
        checkSetTargetMakerToEnemyMons(point, true);
    // Must be worked out before sceneTouchesCancelled(), which resets the press. Time left over
    // means that no status has opened, so the touch can still be a tap.
    const bool isTap = m_touchBegan && !m_touchHoldsDrop && m_longPressTime > 0 && m_puzzleTouchAble
                       && !Unit::getTouchStartFlag() && !Unit::getTouchOneActionEnd();
    sceneTouchesCancelled();
    const int member = isTap ? m_myTeam->checkEndTouchMons(point) : -1;
    if (member >= 0)
        m_skillEffect->useSkill(member);
}

void PuzzleManager::sceneTouchesCancelled()
{
    if (isTargetFree()) {
        // The next touch compares with this to see whether the target stood before it.
        m_targetIndexAtTouchEnd = m_targetIndex;
        m_targetIndexOfTouch = -1;
    }
    m_touchBegan = false;
    m_longPressTime = LONG_PRESS;
    m_statusMemberIndex = -1;
    m_view->closeMemberStatus();
}

// A finger that rests on a member opens its status; once one is open, the finger slides from member to member.
void PuzzleManager::pressMember(engine::Point point)
{
    // Changing members does not restart the time: 0.3 seconds on one and 0.25 on the next open the
    // status of the second. A finger that slides off the members keeps the last one.
    const int member = m_myTeam->checkEndTouchMons(point);
    if (member < 0 || member == m_statusMemberIndex || !m_tutorial->isMemberStatusAble())
        return;
    m_statusMemberIndex = member;
    if (m_longPressTime <= 0)
        m_view->openMemberStatus(member);
}

void PuzzleManager::updateLongPress(float seconds)
{
    // Time that has run out stays at or below 0 until the touch ends, which keeps the status from
    // being opened again in each frame.
    if (m_statusMemberIndex < 0 || m_longPressTime <= 0)
        return;
    m_longPressTime -= seconds;
    if (m_longPressTime <= 0)
        m_view->openMemberStatus(m_statusMemberIndex);
}

// Drags

void PuzzleManager::startUnitMove(Unit*, bool free)
{
    if (!isTutorial())
        m_view->removeArrows();
    PuzzleMyHpBar& bar = *m_myTeam->getMyHpBar();
    // A free drag has no time limit, and a gauge that already runs is not started afresh.
    if (free || bar.isTimerGaugeMove())
        return;
    const int bonus = m_myTeam->getLeaderSkillUnitMoveTimeAddValue();
    if (bonus > 0)
        addLeaderSkillInfoFromChrFlag(m_myTeam->getLeaderSkillUnitMoveTimeAddValueFromChr());
    // A bonus of 2 gives 7 seconds.
    bar.startTimerGauge(DRAG_TIME + static_cast<float>(bonus));
}

void PuzzleManager::cancelUnitMove(Unit*)
{
    m_myTeam->getMyHpBar()->endTimerGauge();
}

void PuzzleManager::endTimerObj()
{
    m_unitManager->clearTouchUnit();
}

void PuzzleManager::initUnitTouch()
{
    // Stocks the drops as they lie before the player moves them.
    if (isSaving())
        PuzzleSaveManager::stockUnitArray(*this);
    m_myTeam->getMyHpBar()->initHpRecoverParam();
}

// Saves

bool PuzzleManager::isSaving() const
{
    return m_isSaving && !DungeonSelect::isTutorial();
}

void PuzzleManager::localSave(int state)
{
    if (!isSaving())
        return;
    PuzzleSaveManager::save(state, this);
    // A skill may have changed the drops, so the stock from initUnitTouch() is renewed.
    if (state == PuzzleSaveManager::SKILL_ENDED)
        PuzzleSaveManager::stockUnitArray(*this);
}

void PuzzleManager::saveTouchEnd()
{
    localSave(PuzzleSaveManager::DRAG_ENDED);
}

// Music

void PuzzleManager::playAreaBGM()
{
    const std::string& name = m_area.area_bgm;
    m_view->playBgm(name == NO_ID ? "bgm/bg_00002" : "bgm/" + name, true);
}

void PuzzleManager::playBossBGM()
{
    if (getIsMatchlessQuest()) {
        // Its waves follow each other in one track.
        MasterBgmSetData set;
        // Waves count from 0 here and from 1 in the table, so the first wave asks for 1. Without a
        // row the area's boss track plays.
        const bool found = master().getBgmSetData(DungeonSelect::areaId, getBattleCnt() + 1, &set);
        m_view->playBgm("bgm/" + (found ? set.bgm : m_area.boss_bgm), false);
        return;
    }
    const std::string& name = m_area.boss_bgm;
    m_view->playBgm(name == NO_ID ? "bgm/bg_00003" : "bgm/" + name, true);
}

void PuzzleManager::playPuzzleBgm()
{
    // isBossWave() holds for every wave of a matchless quest, so the area's track is for the
    // earlier waves of other quests.
    if (isBossWave())
        playBossBGM();
    else
        playAreaBGM();
}
