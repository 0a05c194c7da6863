/*
 * Turns the states of an enemy and its wave into icons, asking for them anew in each update so
 * that an ended state loses its icon. The number of an icon names its layout and also decides its
 * place in the column.
 */
#include "puzzle/view/figure/PuzzleEnemyStatusIcon.h"

#include "puzzle/enemy/PuzzleEnemyChr.h"
#include "puzzle/enemy/PuzzleEnemyTeam.h"

using Icons = StatusIcons;

static constexpr float STEP = 20; // points

void PuzzleEnemyStatusIcon::update(engine::Point first)
{
    // The states may still be set on a dead enemy, so the icons go before any is read.
    if (!m_enemy.isAlive()) {
        m_icons.clear();
        return;
    }
    const PuzzleEnemyTeam& wave = m_enemy.team();
    const int poison = m_enemy.getSkillPoisonFlag(), defenceDown = wave.getSkillDefenseDownFlag();
    const int attackUp = m_enemy.getIsAtkUp() ? m_enemy.getAtkUpTurn() : 0;
    // A variation of -1 shows icon 90 with its turns; any other shows icon 100 without a number.
    const bool stacks = m_enemy.getSkillEffectAtkUpVariation() != -1;
    const int charge = m_enemy.getAddedAttackRestTrun(), shield = m_enemy.getCoverUpTrun();
    const int defenceUp = m_enemy.getDefenceUpTurn();

    m_icons.show(Icons::FINISHER, 0, m_enemy.getAttackDownTurn() > 0);
    m_icons.show(Icons::TEAM_SKILL, 60, m_enemy.isSkillTurnDelay());
    // The flag picks one of two icons: with 2, icon 70 goes and 80 comes.
    m_icons.show(Icons::TEAM_SKILL, 70, defenceDown == 1, wave.getSkillDefenseDownTurn());
    m_icons.show(Icons::TEAM_SKILL, 80, defenceDown == 2, wave.getSkillDefenseDownTurn());
    m_icons.show(Icons::ENEMY_SKILL, 90, attackUp > 0 && !stacks, attackUp);
    m_icons.show(Icons::ENEMY_SKILL, 100, attackUp > 0 && stacks);
    m_icons.show(Icons::ENEMY_SKILL, 120, charge > 0, charge);
    m_icons.show(Icons::ENEMY_SKILL, 130, shield > 0, shield);
    m_icons.show(Icons::TEAM_SKILL, 140, poison == 1);
    m_icons.show(Icons::TEAM_SKILL, 150, poison == 2);
    m_icons.show(Icons::ENEMY_SKILL, 160, defenceUp > 0, defenceUp);
    m_icons.place(first, STEP);
}
