/*
 * Drives a battle as a state machine that is advanced once a frame by movePazzleAction. A wave
 * loads and enters, the player drags, groups are deleted and refilled until none is left, the
 * members attack, the enemies answer, and rewards and the end of the turn follow. nextTurn then
 * picks another turn, the next wave, the next deck or defeat. Steps share m_step, a timer and a
 * few flags, which an earlier step must have reset. A saved battle enters this chain in the
 * middle, so start makes up for what the skipped steps would have set.
 */
#include "puzzle/PuzzleSteps.h"

#include "common/SoundNames.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "puzzle/tutorial/PuzzleTutorial.h"
#include "records/DungeonClearInfo.h"

// Seconds
static constexpr float FIRST_FALL = 0.4f, REFILL_FALL = 0.3f;
static constexpr float GROUP_PAUSE = 0.2f;
static constexpr float DECK_PAUSE = 0.5f;
static constexpr float DEFEAT_TIME = 5;
// About 0.27 seconds.
static constexpr float FLINCH_DELAY = 4.0f / 15; // from an enemy's attack to the flash

static constexpr int ACHIEVED_COMBO = 5;

PuzzleMyTeam& PuzzleSteps::team() const
{
    return *m_battle.getMyTeam();
}

PuzzleMyHpBar& PuzzleSteps::bar() const
{
    return *team().getMyHpBar();
}

PuzzleEnemyTeam& PuzzleSteps::wave() const
{
    return *m_battle.getEnemyTeam();
}

UnitManager& PuzzleSteps::board() const
{
    return *m_battle.getUnitManager();
}

PuzzleView& PuzzleSteps::view() const
{
    return m_battle.view();
}

// Steps that return AT_ONCE are followed by the next one in the same frame, and WAIT ends the
// frame's chain. A stopped tutorial holds only the steps: the battle and the tutorial are still
// updated, or nothing could end the stop.
void PuzzleSteps::movePazzleAction(float seconds)
{
    PuzzleTutorial& tutorial = m_battle.tutorial();
    if (!tutorial.getTutorialStop()) {
        while (runStep(seconds) == AT_ONCE) {
        }
    }
    m_battle.update(seconds);
    if (m_battle.isTutorial())
        tutorial.updateTutorial(seconds);
}

PuzzleSteps::Pace PuzzleSteps::runStep(float seconds)
{
    switch (m_step) {
    case START:
        return start();

    // A wave
    case LOAD_WAVE:
        return loadWave();
    case WAIT_FOR_WAVE:
        return wave().isLoadedEnemyMonsterTexture() ? next(SHOW_WAVE) : WAIT;
    case SHOW_WAVE:
        return showWave();
    case RUN_TO_WAVE:
        return view().isBusy() ? WAIT : runToWave();
    case ENEMIES_ENTER:
        return enemiesEnter();

    // The player's turn
    case BEGIN_TURN:
        return beginTurn();
    case PLAYER_TURN:
        return playerTurn(seconds);
    case BEGIN_GROUPS:
        return beginGroups();
    case DELETE_GROUP:
        return deleteGroup();
    case CHARGE:
        return board().isStateForAllUnit(Unit::FLASHING) ? WAIT : charge();
    case PAUSE:
        return isPast(GROUP_PAUSE, seconds) ? next(DELETE_GROUP) : WAIT;
    case REFILL:
        // When units fall, the chain goes back to DELETE_GROUP after they land, so new groups add
        // to the same combo count. The attack begins only once a search finds no group and nothing
        // is left to fall.
        return next(board().fallUnit(false, REFILL_FALL) ? FALL : BEGIN_ATTACK);
    case FALL:
        return board().isStateForAllUnit(Unit::FALLING) ? WAIT : next(DELETE_GROUP);

    // The attack
    case BEGIN_ATTACK:
        return beginAttack();
    case COUNT_COMBO:
        return countCombo();
    case COUNTING_COMBO:
        return countingCombo();
    case COUNT_LEADERS:
        return countLeaders();
    case COUNTING_LEADERS:
        return isAttackStill() ? at(PREPARE_ATTACK) : WAIT;
    case PREPARE_ATTACK:
        return prepareAttack();
    case ATTACK:
        return attack();
    case ATTACKING:
        return isAttackStill() ? next(ATTACK) : WAIT;
    case HAND_OUT_RECOVERY:
        return handOutRecovery();
    case AFTER_ATTACK:
        return bar().isRecoverActionOut() ? WAIT : afterAttack();
    case PURSUING:
        return isAttackStill() ? next(POISON) : WAIT;

    // The enemies' answer
    case POISON:
        // Poison acts before the enemies' turn, whether or not the members had after-attack skills
        // to wait for.
        wave().actionSkillPoison();
        return at(BEGIN_ENEMIES);
    case BEGIN_ENEMIES:
        return beginEnemies();
    case ENEMIES:
        return enemies(seconds);
    case AFTER_ENEMIES:
        return m_battle.isEnemyAttackAfterMySkillWait() && board().isAllUnitState(Unit::IDLE) ? at(REWARDS) : WAIT;

    // The end of a turn
    case REWARDS:
        return rewards();
    case TREASURE:
        // Treasure, card and item are waited for one after the other. A wave without one of them
        // passes that step without waiting.
        return m_battle.isTreasureObj() ? WAIT : at(CARD);
    case CARD:
        return m_battle.isGetCard() && !m_battle.isFinGetCardAction() ? WAIT : at(ITEM);
    case ITEM:
        return m_battle.isGetItem() && !m_battle.isFinGetItemAction() ? WAIT : at(END_TURN);
    case END_TURN:
        // Takes the flags that this turn's steps have set. It has to come before BEGIN_TURN, which
        // clears two of them.
        m_battle.endTurn(m_battle.getIsEnemyTurnProgress(), team().getIsActToNextTurn(), m_battle.getIsAddBattleTurn());
        return at(NEXT_TURN);
    case NEXT_TURN:
        return nextTurn();
    case END_WAVE:
        return endWave();

    // The next deck of a three-team quest
    case LOSE_DECK:
        return loseDeck();
    case SWAP_DECK:
        // Both the pause and the animation must be over. The timer keeps counting while the
        // animation is still running.
        return isPast(DECK_PAUSE, seconds) && team().isEndDeleteSkillAnimation() ? swapDeck() : WAIT;
    case NEXT_DECK:
        return team().updateChangeAnimation(seconds) ? next(DECK_BANNER) : WAIT;
    case DECK_BANNER:
        if (view().isBusy())
            return WAIT;
        view().fadeBoard(false);
        return next(BEGIN_TURN);

    // The end
    case WIN:
        m_battle.setMyMonsWinEffect();
        return next(CHEER);
    case CHEER:
        return isAttackStill() ? showVictory() : WAIT;
    case SHOW_VICTORY:
        if (view().isBusy())
            return WAIT;
        m_battle.setClearInfo();
        return next(WON);
    case LOSE:
        return lose();
    case SHOW_DEFEAT:
        return isPast(DEFEAT_TIME, seconds) ? next(LOST) : WAIT;
    case NEW_BOARD:
        return board().isStateForAllUnit(Unit::IDLE) ? next(BEGIN_TURN) : WAIT;

    default:
        // Steps without a case above are left to screenStep, once per frame.
        screenStep(seconds);
        return WAIT;
    }
}

// Adds to the shared timer at each call, so the step before must set m_timer to 0, as charge,
// loseDeck and lose do. With frames of 0.1 seconds the group pause ends at the second call.
bool PuzzleSteps::isPast(float time, float seconds)
{
    m_timer += seconds;
    return m_timer >= time;
}

// No member acts, and no soldier is on its way.
bool PuzzleSteps::isAttackStill() const
{
    return team().isAllState(PuzzleMyChr::REST) && !m_battle.isPuzzleObjsFromType(PuzzleObj::SOLDIER);
}

// Where a battle goes on, by what its save has kept
static constexpr struct {
    int saveState;
    PuzzleSteps::Step step;
} RESUME[] = {
    {PuzzleSaveManager::TURN_ENDED, PuzzleSteps::NEXT_TURN},
    {PuzzleSaveManager::SKILL_ENDED, PuzzleSteps::BEGIN_TURN},
    {PuzzleSaveManager::ATTACK_CALCULATED, PuzzleSteps::PREPARE_ATTACK},
    {PuzzleSaveManager::CONTINUE_PAID, PuzzleSteps::CONTINUED},
    {PuzzleSaveManager::CONTINUE_BY_SERVER, PuzzleSteps::CONTINUED},
    {PuzzleSaveManager::BEFORE_FINISH, PuzzleSteps::WON},
    {PuzzleSaveManager::AFTER_FINISH, PuzzleSteps::FINISHED},
    {PuzzleSaveManager::CONTINUE_CHOSEN, PuzzleSteps::RETRY},
    {PuzzleSaveManager::DRAG_ENDED, PuzzleSteps::BEGIN_ENEMIES},
};

// Looks up the save state in RESUME and jumps to its step. A state that is not in the table starts
// with a falling board and the loading of a wave.
PuzzleSteps::Pace PuzzleSteps::start()
{
    m_battle.disEnableTouch();
    const int saved = m_battle.getSaveState();
    for (const auto& resume : RESUME) {
        if (resume.saveState != saved)
            continue;
        board().initFallForAllUnit(true, 0);
        // PREPARE_ATTACK comes after the groups are counted, so the combos have to come from the
        // save. The other entry points begin with none.
        m_battle.setComboCnt(saved == PuzzleSaveManager::ATTACK_CALCULATED ? m_battle.getComboStockCnt() : 0);
        m_battle.setComboStockCnt(0); // later saves must not count it again
        // These two go on after the drag, past beginTurn and beginGroups, which would have begun
        // the turn and marked it to be counted.
        if (saved == PuzzleSaveManager::ATTACK_CALCULATED || saved == PuzzleSaveManager::DRAG_ENDED) {
            team().initTurnBegin(m_battle.getBattleTurn(), false);
            m_battle.setIsAddBattleTurn(true);
        }
        // showVictory also chooses a step of its own, which the return below replaces.
        if (resume.step == WON || resume.step == FINISHED)
            showVictory();
        else
            m_battle.playPuzzleBgm();
        return next(resume.step);
    }
    board().initFallForAllUnit(false, FIRST_FALL);
    return next(LOAD_WAVE);
}

// Waves

PuzzleSteps::Pace PuzzleSteps::loadWave()
{
    m_battle.createEnemyChr();
    wave().loadEnemyMonsterTexture();
    return at(WAIT_FOR_WAVE);
}

PuzzleSteps::Pace PuzzleSteps::showWave()
{
    wave().setEnemyMonsterTexture();
    team().exeAdvanceLeaderSkill(m_battle.getBattleCnt(), m_battle.isBossWave());
    if (m_battle.isBossWave())
        PuzzleManager::m_TransitionFlag |= PuzzleManager::BOSS_WAVE_BEGUN;
    view().enterWave(m_battle.getBattleCnt(), m_battle.getBattleCntMax(), m_battle.isBossWave());
    return next(RUN_TO_WAVE);
}

PuzzleSteps::Pace PuzzleSteps::runToWave()
{
    board().setWaitAnimation();
    m_battle.tutorial().checkTutorialStep(PuzzleTutorial::WAVE_START);
    // Both flags must be false before ENEMIES_ENTER, which does its setup only while the first one
    // is.
    m_enemiesEntered = m_appearanceSkill = false;
    return next(ENEMIES_ENTER);
}

PuzzleSteps::Pace PuzzleSteps::enemiesEnter()
{
    // The step runs every frame until the enemies stand still, but the setup must happen once per
    // wave.
    if (!m_enemiesEntered) {
        m_enemiesEntered = m_turnBegun = true;
        view().releaseDecorations();
        team().initTurnBegin(m_battle.getBattleTurn(), true);
        markStrongDrops();
        wave().apper();
        m_battle.tutorial().checkTutorialStep(PuzzleTutorial::FIRST_TURN);
        m_appearanceSkill = wave().initAppear();
    }
    if (!wave().isAllState(PuzzleEnemyChr::IDLE))
        return WAIT;
    // Damage from a skill used on appearing reaches the HP bar only now, when all enemies are
    // idle.
    if (m_appearanceSkill)
        bar().setDamageActionOut();
    return next(BEGIN_TURN);
}

// The drops of the attributes that a skill makes stronger
void PuzzleSteps::markStrongDrops()
{
    // Also called with 0 when no such skill is active, so that the marks of one that has ended do
    // not stay.
    board().changeSkillRegionDamageUpUnit(team().isSkillRegionDamageUp() ? team().getSkillRegionDamageUpRegion() : 0);
}

// The player's turn

PuzzleSteps::Pace PuzzleSteps::beginTurn()
{
    // A team without HP gets no turn. With enemies still alive it passes through END_TURN to
    // nextTurn, which decides on defeat or the next deck.
    if (team().getHp() <= 0)
        return next(REWARDS);
    // enemiesEnter has already begun the first turn of a wave. The flag is used up here, so later
    // turns begin normally.
    if (!std::exchange(m_turnBegun, false)) {
        team().initTurnBegin(m_battle.getBattleTurn(), false);
        markStrongDrops();
    }
    Unit::setTouchOneActionEnd(false);
    view().fadeBoard(false);
    m_battle.ableTouch();
    m_battle.initUnitTouch();
    m_battle.setIsEnemyTurnProgress(false);
    m_battle.setIsAddBattleTurn(false);
    m_battle.setComboCnt(0);
    return at(PLAYER_TURN);
}

PuzzleSteps::Pace PuzzleSteps::playerTurn(float seconds)
{
    PuzzleTutorial& tutorial = m_battle.tutorial();
    if (tutorial.checkTutorialStep(PuzzleTutorial::PLAYER_TURN))
        return WAIT;
    // While a skill effect runs, neither the end of a drag nor a beaten wave is looked at. An
    // effect that ended with a drag goes straight to the groups, and the touch that the effect's
    // end has just opened is closed again.
    if (m_battle.skillEffect().getIsSkillEffectWait()) {
        if (!m_battle.skillEffect().updateSkillEffect(seconds))
            return WAIT;
        m_battle.disEnableTouch();
        return next(BEGIN_GROUPS);
    }
    // Reached when a skill has beaten the wave without a drag. beginGroups is skipped then, so the
    // turn is marked to be counted here.
    if (wave().checkAllHpZero()) {
        m_battle.disEnableTouch();
        m_battle.setIsAddBattleTurn(true);
        return next(REWARDS);
    }
    // The finger may be off while the last swap still moves, and groups must be looked for on a
    // settled board.
    if (!Unit::getTouchOneActionEnd() || board().isStateForAllUnit(Unit::SWAPPING))
        return WAIT;
    m_battle.setPuzzleTouchDisable();
    // The tutorial lets the player drag again when the move did not bring it forward.
    const bool isRepeated = tutorial.checkTutorialStep(PuzzleTutorial::DRAG_ENDED) && !tutorial.getTutorialProgress();
    return next(isRepeated ? BEGIN_TURN : BEGIN_GROUPS);
}

PuzzleSteps::Pace PuzzleSteps::beginGroups()
{
    // Resets everything the last drag has counted before the first group is looked for. Refills
    // return to DELETE_GROUP and not here, so the combos of a whole drag add up.
    m_battle.saveTouchEnd();
    team().initPuzzleAlignCheck();
    team().setIsActToNextTurn(false);
    board().initAlignNumber();
    view().clearCombos();
    m_battle.setComboCnt(0);
    m_battle.setLastComboCnt(0);
    m_battle.setCheckAddAttackRecover(!PuzzleManager::isComboShownInFull());
    m_battle.setIsAddBattleTurn(true);
    return next(DELETE_GROUP);
}

PuzzleSteps::Pace PuzzleSteps::deleteGroup()
{
    PuzzleMyChr::setDamageUpSePlayFlag(true);
    const auto group = board().deleteAlignUnit();
    if (!group)
        return next(REFILL);
    m_group = *group;
    DungeonClearInfo::addMaxDrops(group->count);
    // The sound gets the count before this group is added: 0 for the first, 1 for the second.
    m_battle.playSoundForDeleteAlign(m_battle.getComboCnt());
    m_battle.setComboCnt(m_battle.getComboCnt() + 1);
    return next(CHARGE);
}

PuzzleSteps::Pace PuzzleSteps::charge()
{
    const int combo = m_battle.getComboCnt();
    m_battle.addPazToTrgEffectFromDropDeleteForVeskUnit(m_group, combo);
    // A single group is not a combo, so the display starts with the second.
    if (combo > 1)
        view().showCombo(m_group.centre, combo);
    m_timer = 0;
    return at(PAUSE);
}

// The attack

PuzzleSteps::Pace PuzzleSteps::beginAttack()
{
    team().setIsActToNextTurn(true);
    // Whichever soldier came last, all numbers end at the combos of the whole drag. They follow in this frame's update.
    if (m_battle.getLastComboCnt() != m_battle.getComboCnt()) {
        m_battle.setLastComboCnt(m_battle.getComboCnt());
        return WAIT;
    }
    // The counting below works on the numbers of the drag, so these must stand still, with no
    // soldier or recovery drop on its way to change them.
    if (!team().isStopAllDamageNumMove() || m_battle.isEffectFromType(PuzzleEffect::RECOVERY_DROP)
        || m_battle.isPuzzleObjsFromType(PuzzleObj::SOLDIER))
        return WAIT;

    m_battle.setCheckAddAttackRecover(false);
    view().fadeBoard(true);
    m_countedCombo = m_battle.getComboCnt();
    // Shown in full, the bonus is counted up from 2: a drag of 4 combos takes three rounds, 2, 3
    // and 4, and one of a single group takes none. Otherwise one round with the final count does
    // it.
    if (PuzzleManager::isComboShownInFull()) {
        if (m_countedCombo <= 1)
            return next(COUNT_LEADERS);
        m_countedCombo = 2;
    }
    return next(COUNT_COMBO);
}

PuzzleSteps::Pace PuzzleSteps::countCombo()
{
    view().retireCombo();
    DungeonClearInfo::setComboCnt(m_battle.getComboCnt());
    team().setAllCalcAttack(m_countedCombo);
    bar().setCalcRecoverAction(m_countedCombo);
    return at(COUNTING_COMBO);
}

PuzzleSteps::Pace PuzzleSteps::countingCombo()
{
    // The old combo display, the members and the recovery number must all be finished, or the next
    // round would start on top of this one.
    if (!view().isComboRetired() || !team().isAllState(PuzzleMyChr::REST) || !bar().isFinCalcRecoverAction())
        return WAIT;
    return ++m_countedCombo <= m_battle.getComboCnt() ? next(COUNT_COMBO) : at(COUNT_LEADERS);
}

PuzzleSteps::Pace PuzzleSteps::countLeaders()
{
    const int combo = m_battle.getComboCnt();
    if (!m_battle.isTutorial() && combo >= ACHIEVED_COMBO)
        DungeonClearInfo::getAchievementData.push_back("combo_05");
    team().exeAttackBeforeLeaderSkill(combo);
    team().setAllSkillCalcAttack();
    return at(COUNTING_LEADERS);
}

PuzzleSteps::Pace PuzzleSteps::prepareAttack()
{
    // The target is fixed from here on, before the attack results are worked out.
    m_battle.setTargetTouchAbleFlag(false);
    m_attackStarted = false;
    if (m_battle.isSaving())
        team().calcAttackBeforeAttackResult();
    team().initTypeAttack();
    DungeonClearInfo::clearDamage();
    return at(ATTACK);
}

PuzzleSteps::Pace PuzzleSteps::attack()
{
    // Each call starts a further part of the attack and ATTACKING brings the chain back here,
    // until nothing is left to start.
    if (team().setTypeAttack()) {
        m_attackStarted = true;
        return next(ATTACKING);
    }
    // When nobody attacks at all, one frame passes before the attack counts as over.
    if (!m_attackStarted) {
        m_attackStarted = true;
        return WAIT;
    }
    team().checkMyAttackWait();
    return next(HAND_OUT_RECOVERY);
}

PuzzleSteps::Pace PuzzleSteps::handOutRecovery()
{
    m_battle.tutorial().checkTutorialStep(PuzzleTutorial::ATTACKS_OVER);
    bar().setRecoverActionOut();
    return m_battle.isMyAttackWait() ? next(AFTER_ATTACK) : WAIT;
}

PuzzleSteps::Pace PuzzleSteps::afterAttack()
{
    DungeonClearInfo::calcOneTurnDamage();
    // Called on a line of its own so that both kinds of skill run. Inside the condition, a leader
    // skill that acts would keep the other from being called.
    const bool recovered = team().exeAttackAfterSkill(false);
    return at(team().exeAttackAfterLeaderSkill() || recovered ? PURSUING : POISON);
}

// The enemies

PuzzleSteps::Pace PuzzleSteps::beginEnemies()
{
    // A bind gets shorter by one at the start of each enemy turn, and empty places in the team are
    // passed over.
    for (int i = 0; i < PuzzleMyTeam::MEMBERS; ++i) {
        PuzzleMyChr& member = *team().getMyChr(i);
        if (member.getIsFlag() && member.getIsBind())
            member.setBindTurn(member.getBindTurn() - 1);
    }
    m_battle.setIsEnemyTurnProgress(true);
    wave().initAttackTurn();
    m_flinch = 0;
    return next(ENEMIES);
}

PuzzleSteps::Pace PuzzleSteps::enemies(float seconds)
{
    // Fires once for each start of the delay, since m_flinch is no longer above 0 afterwards. With
    // frames of 0.1 seconds the flash comes in the third frame after the attack.
    if (m_flinch > 0 && (m_flinch -= seconds) <= 0) {
        view().flashDamage();
        view().playSe(SE_DAMAGE);
    }
    if (!wave().updateAttackTurn())
        return WAIT;
    if (wave().isAttack()) {
        team().setMyIconAnim("damaged");
        m_flinch = FLINCH_DELAY;
    }
    // The step ends only in a frame in which the enemies are idle, no attack effect or soldier is
    // under way and the skills after the attack are done. Until then it is run again from the top.
    if (!wave().isAllState(PuzzleEnemyChr::IDLE) || m_battle.isEffectFromType(PuzzleEffect::ENEMY_ATTACK))
        return WAIT;
    if (m_battle.isPuzzleObjsFromType(PuzzleObj::SOLDIER)) // a counter may still fell the next one
        return WAIT;
    if (!wave().updateAfterAttackTurn() || wave().isAfterAttackSkillActting())
        return WAIT;
    // The damage is put out to the bar once for the whole enemy turn, before the members' skills
    // that answer an attack are checked.
    bar().setDamageActionOut();
    m_battle.tutorial().checkTutorialStep(PuzzleTutorial::ENEMIES_OVER);
    team().checkEnemyAttackAfterMySkillWait(m_battle.getComboCnt());
    return next(AFTER_ENEMIES);
}

// The end of a turn

PuzzleSteps::Pace PuzzleSteps::rewards()
{
    if (!wave().checkAllHpZero())
        return at(END_TURN);
    // No HP is not enough: rewards wait until the beaten enemies have gone from the screen.
    return wave().checkAllIsNone() ? at(TREASURE) : WAIT;
}

PuzzleSteps::Pace PuzzleSteps::nextTurn()
{
    // Tested before the wave, so a team that falls together with the last enemy has lost. In a
    // three-team quest the battle goes on while a deck is left.
    if (team().getHp() <= 0)
        return next(m_battle.getIsMatchlessQuest() && !m_battle.isMatchLessQuestLastDeck() ? LOSE_DECK : LOSE);
    return next(wave().checkAllHpZero() ? END_WAVE : BEGIN_TURN);
}

PuzzleSteps::Pace PuzzleSteps::endWave()
{
    if (!wave().checkAllIsNone() || !bar().isFinCalcRecoverAction())
        return WAIT;
    // Waves are counted from 0. With three waves, 0 and 1 lead to another one, and after wave 2
    // the following number is 3, which wins. The count then stays at the last wave.
    const int following = m_battle.getBattleCnt() + 1;
    if (following >= m_battle.getBattleCntMax())
        return next(WIN);
    m_battle.setBattleCnt(following);
    // The old enemies have to go before LOAD_WAVE creates the new ones.
    wave().releaseEnemyMonster();
    wave().setIsNewBattleBegin(true);
    return next(LOAD_WAVE);
}

PuzzleSteps::Pace PuzzleSteps::loseDeck()
{
    team().startDeleteSkillAnimation();
    view().fadeBoard(true);
    m_timer = 0;
    return at(SWAP_DECK);
}

PuzzleSteps::Pace PuzzleSteps::swapDeck()
{
    // The battle changes its deck first, as the view and the entry animation below work with the
    // new one. The wave stays: the chain leads on to BEGIN_TURN and not to LOAD_WAVE.
    m_battle.changeDeckForMatchLessQuest(true);
    view().changeDeck(m_battle.getMyTeamDeckIndex());
    team().initChangeInAnimation();
    return at(NEXT_DECK);
}

// The end

PuzzleSteps::Pace PuzzleSteps::showVictory()
{
    // Used at the end of a won battle and by start, when a save is resumed after the victory.
    view().showVictory();
    board().setGameClearAnim(-1);
    return next(SHOW_VICTORY);
}

PuzzleSteps::Pace PuzzleSteps::lose()
{
    view().showDefeat();
    view().fadeScreen(true);
    board().gameOverFallUnit();
    team().setMyIconAnim("lose");
    // isPast counts from here, and a rest from an earlier pause would cut the five seconds short.
    m_timer = 0;
    return at(SHOW_DEFEAT);
}
