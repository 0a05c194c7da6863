/*
 * Runs one active skill at a time, from the tap through an optional question and a cut-in to the
 * end of its effect. update moves the stage from asking to cutIn to none, and startSkillEffect
 * then opens the acting stage. It has to run before a starter: it clears the end condition, the
 * closing action and the remaining time, and until ignores calls outside the acting stage.
 * PuzzleSteps calls updateSkillEffect while the effect runs, and its result decides whether the
 * groups on the board are deleted next.
 */
#include "puzzle/PuzzleSkillEffect.h"

#include "common/QNCommon.h"
#include "common/SoundNames.h"
#include "framework/QNSaveDataManager.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "puzzle/tutorial/PuzzleTutorial.h"

#include <utility>

static constexpr float GRAVITY_SECONDS = 2, GRAVITY_INTERVAL = 0.3f;
static constexpr int GRAVITY_HITS = 3;
static constexpr int HALF_TIME_STOP = 5;

// The board that a guiding skill deals: from the lowest row up
static constexpr int GUIDE_BOARD[UnitTile::ROWS][UnitTile::COLUMNS] = {
    {5, 4, 5, 4, 5, 4}, {4, 5, 4, 5, 4, 5}, {0, 1, 2, 3, 2, 1}, {0, 1, 2, 3, 2, 1}, {1, 0, 1, 2, 3, 2}};
// Carries the first unit of the last dealt row, the top one, to the other end. The row 1 0 1 2 3 2
// then reads 0 1 2 3 2 1 like the two rows below it, which makes six columns of three.
static constexpr GuidedDrag GUIDE{{0, 4}, {5, 4}, PuzzleView::ARROW_RIGHT};

// From the tap to the cut-in

void PuzzleSkillEffect::useSkill(int member)
{
    PuzzleMyChr& user = *m_battle.getMyTeam()->getMyChr(member);
    if (m_stage != Stage::none || !user.getUseAbleSkill() || user.getIsBind()
        || m_battle.getEnemyTeam()->checkAllHpZero())
        return;
    // A refusal here leaves the stage and the touch as they were. The skill itself acts on the
    // same call with false, after the cut-in.
    if (!user.exeSkill(true)) {
        m_battle.view().playSe(SE_REFUSED);
        return;
    }
    m_member = member;
    m_battle.disEnableTouch();
    if (QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData()->skillConfirmOn) {
        m_battle.view().playSe(SE_TAP);
        m_battle.view().askSkillUse(member);
        m_stage = Stage::asking;
    } else {
        startSkillCutIn();
    }
}

void PuzzleSkillEffect::update(float)
{
    // Tested before the answer, so a cut-in that starts further down is first checked for its end
    // in the next call.
    if (m_stage == Stage::cutIn && !m_battle.view().isBusy())
        cutinActionEnd();
    if (m_stage != Stage::asking)
        return;
    switch (m_battle.view().skillUseAnswer()) {
    case PuzzleView::Answer::pending:
        return;
    case PuzzleView::Answer::yes:
        m_battle.view().playSe(SE_TAP);
        return startSkillCutIn();
    case PuzzleView::Answer::no:
        m_battle.view().playSe(SE_BACK);
        m_battle.ableTouch();
        m_stage = Stage::none;
        return;
    }
}

void PuzzleSkillEffect::startSkillCutIn()
{
    PuzzleMyTeam& team = *m_battle.getMyTeam();
    PuzzleMyChr& user = *team.getMyChr(m_member);
    m_battle.view().removeArrows();
    m_battle.setLastSkill(user.getSkillId());
    m_battle.pauseScene();
    team.setAllChrFade(true);
    user.figure().setFaded(false);
    user.setMyIconAnim("skill");
    m_battle.view().playCutIn(m_member, user.skillInUse());
    m_stage = Stage::cutIn;
}

void PuzzleSkillEffect::cutinActionEnd()
{
    // The stage and the touch are put back before the skill acts. An effect that takes time sets
    // both again through startSkillEffect, and doing this afterwards would undo that and end the
    // wait at once.
    m_stage = Stage::none;
    m_battle.pauseResumeScene();
    m_battle.ableTouch();
    m_battle.getMyTeam()->setAllChrFade(false);
    m_battle.getMyTeam()->getMyChr(m_member)->exeSkill(false);
}

// The effect

void PuzzleSkillEffect::startSkillEffect()
{
    m_battle.disEnableTouch();
    m_stage = Stage::acting;
    m_isDone = nullptr;
    m_atEnd = nullptr;
    m_rest = 0;
    m_toNextState = false;
}

bool PuzzleSkillEffect::updateSkillEffect(float seconds)
{
    // Both the time and the condition must be over, and the condition is not called while time
    // remains. An effect with neither ends at the first update.
    m_rest -= seconds;
    if (m_rest > 0 || (m_isDone && !m_isDone()))
        return false;
    // Runs before the save, so that the save is made after the closing changes to the board or the
    // enemies.
    if (m_atEnd)
        m_atEnd();
    m_stage = Stage::none;
    m_battle.localSave(PuzzleSaveManager::SKILL_ENDED);
    m_battle.ableTouch();
    return m_toNextState;
}

// Leader skills attack as well, but the steps wait for those by themselves.
void PuzzleSkillEffect::until(std::function<bool()> done, std::function<void()> atEnd)
{
    if (m_stage != Stage::acting)
        return;
    m_isDone = std::move(done);
    m_atEnd = std::move(atEnd);
}

void PuzzleSkillEffect::setAttackSkillEffect()
{
    until([this] { return !m_battle.isPuzzleObjsFromType(PuzzleObj::SOLDIER); });
}

void PuzzleSkillEffect::setConfusedSkillEffect(int rate)
{
    m_battle.getEnemyTeam()->setOnceConfusedAttack(rate);
    until([this] {
        return m_battle.getEnemyTeam()->isAllState(PuzzleEnemyChr::IDLE)
               && !m_battle.isEffectFromType(PuzzleEffect::ENEMY_ATTACK);
    });
}

void PuzzleSkillEffect::untilBoardRests(std::function<void()> atEnd)
{
    until([this] { return m_battle.getUnitManager()->isAllUnitState(Unit::IDLE); }, std::move(atEnd));
}

void PuzzleSkillEffect::setDropRefreshSkillEffect()
{
    UnitManager& board = *m_battle.getUnitManager();
    board.screenOut();
    board.fallUnit(true, 1);
    board.setNotAlign(true);
    untilBoardRests();
}

void PuzzleSkillEffect::changeDropFromSkill(const std::vector<PuzzleChangeAttri>& changes)
{
    m_battle.getUnitManager()->changeUnitFromSkill(changes);
    untilBoardRests([this] { m_battle.getUnitManager()->checkSkillRegionDamageUpUnit(true); });
}

void PuzzleSkillEffect::changeDropForAssignedRegion(const std::vector<int>& colours)
{
    m_battle.getUnitManager()->changeUnitFromUnitPatternArray(colours);
    untilBoardRests([this] { m_battle.getUnitManager()->checkSkillRegionDamageUpUnit(true); });
}

void PuzzleSkillEffect::setGuideDropRefreshSkillEffect()
{
    UnitManager& board = *m_battle.getUnitManager();
    // Units left in the table would mix with the prepared ones. Each column is filled from the
    // bottom up: column 0 gets 5, 4, 0, 0, 1.
    board.removeFallUnitTable();
    for (const auto& row : GUIDE_BOARD) {
        for (int x = 0; x < UnitTile::COLUMNS; ++x)
            board.addFallUnitTable(x, row[x]);
    }
    board.screenOut();
    board.fallUnit(true, 1);
    untilBoardRests([this] {
        if (m_battle.getTutorialNo() == 2) // where there is no other way
            m_battle.tutorial().guideDrag(GUIDE);
        else
            m_battle.view().showMoveArrow(GUIDE.arrow, GUIDE.from);
    });
}

void PuzzleSkillEffect::setTimeStopSkillEffect(int kind)
{
    // startSkillEffect has locked the touch, but this effect consists of dragging.
    Unit::setTouchAbleFlag(true);
    Unit::setTouchFree(true);
    m_toNextState = true;
    m_battle.view().playTimeStop(kind == HALF_TIME_STOP);
    until([this] {
        if (m_battle.view().isBusy())
            return false;
        // Once the time is up this repeats every frame until the last moved units have come to
        // rest.
        Unit::setTouchFree(false);
        m_battle.getUnitManager()->clearTouchUnit();
        return m_battle.getUnitManager()->isAllUnitState(Unit::IDLE);
    });
}

// Gravity takes a part of the HP in three hits.

void PuzzleSkillEffect::hitInTurn(std::function<void(int hit)> act)
{
    // Hits 1, 2 and 3 are due after 0, 0.3 and 0.6 seconds, well within the two seconds that the
    // effect on the enemies lasts.
    for (int hit = 1; hit <= GRAVITY_HITS; ++hit)
        m_battle.after(static_cast<float>(hit - 1) * GRAVITY_INTERVAL, [act, hit] { act(hit); });
}

void PuzzleSkillEffect::setRatioDamageSkillEffect(int percent)
{
    PuzzleEnemyTeam& enemies = *m_battle.getEnemyTeam();
    // Keeps each enemy's HP from before the first hit. It goes back to 0 only when the effect
    // ends, after the last hit.
    for (const auto& enemy : enemies.getEnemyMons())
        enemy->setMyTeamGravitySkillEffectValue(enemy->getHp());
    m_battle.view().shake(GRAVITY_SECONDS, {6, 18}, {0.3f, 0.1f});
    hitInTurn([&enemies, percent](int hit) { enemies.actionSkillRatioDamage(percent, hit); });
    m_rest = GRAVITY_SECONDS;
    until(nullptr, [&enemies] {
        for (const auto& enemy : enemies.getEnemyMons())
            enemy->setMyTeamGravitySkillEffectValue(0);
    });
}

void PuzzleSkillEffect::setRatioDamageSkillEffectToMyTeam(int percent, int enemy)
{
    PuzzleMyTeam& team = *m_battle.getMyTeam();
    // base is read once, here, so all three hits get the HP from before the first one. No end
    // condition is set, as the player's skill stage has no part in this.
    hitInTurn([&team, percent, enemy, base = team.getHp()](
                  int hit) { team.actionSkillRatioDamage(percent, hit, base, enemy); });
}
