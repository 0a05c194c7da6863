/*
 * Takes a lost battle up again: the team gets full HP and loses what enemy skills laid on it, and
 * a new board falls.
 */
#include "puzzle/PuzzleContinue.h"

#include "common/QNCommon.h"
#include "common/SoundNames.h"
#include "puzzle/PuzzleManager.h"
#include "records/DungeonSelect.h"

void PuzzleContinue::continueMyTeamRecover()
{
    PuzzleMyTeam& team = *m_battle.getMyTeam();
    team.setHp(team.getHpMax());
    resetMyTeamAbnormalStateFromEnemySkill();
    m_battle.view().playSe(SE_RECOVERY);
}

void PuzzleContinue::resetMyTeamAbnormalStateFromEnemySkill()
{
    PuzzleMyTeam& team = *m_battle.getMyTeam();
    // The ban belongs to the team, the other states to the members present.
    if (team.getIsBannedRecoverByRecoverUnit())
        team.endBannedRecover();
    for (PuzzleMyChr* member : team.present())
        member->continueMyChrRecover();
}

void PuzzleContinue::continueUnitManagerRecover()
{
    m_battle.getUnitManager()->inititalizeSpecialSkillEffected();
}

void PuzzleContinue::successDungeonRetry()
{
    m_battle.getMyTeam()->damageHistory.isHistory = false;
}

void PuzzleContinue::continueGame(bool keepSeed)
{
    m_battle.playPuzzleBgm();
    // Reseeding makes the draws start over from the battle's board seed; with keepSeed the random
    // sequence runs on.
    if (!keepSeed)
        QNCommon::setRandomSeed(DungeonSelect::unitRandomSeed);
    UnitManager& board = *m_battle.getUnitManager();
    board.fallUnit(true, 1);
    board.setVisibleForUnit(true);
    board.setNotAlign(true);
    board.inititalizeSpecialSkillEffected();
}
