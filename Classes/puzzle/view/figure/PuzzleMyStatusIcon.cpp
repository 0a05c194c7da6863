/*
 * Turns the states of the player's team into one column of icons. It asks for all of them in each
 * update, so an icon leaves in the first update after its state has ended, and those after it
 * close up.
 */
#include "puzzle/view/figure/PuzzleMyStatusIcon.h"

#include "puzzle/team/PuzzleMyTeam.h"

using Icons = StatusIcons;

static constexpr engine::Point FIRST{290, 437};
static constexpr float STEP = -20; // points

void PuzzleMyStatusIcon::update()
{
    // One bit for each attribute: a region of 5 has bits 0 and 2 set and shows icons 90 and 92.
    // Zero takes all five away.
    const int damageUp = m_team.isSkillRegionDamageUp() ? m_team.getSkillRegionDamageUpRegion() : 0;
    for (int attribute = 0; attribute < 5; ++attribute) {
        m_icons.show(Icons::TEAM_SKILL, 90 + attribute, damageUp & 1 << attribute, m_team.getSkillRegionDamageUpTurn());
    }
    // The variation counts only while turns are left; 10 then shows icon 100 and 11 shows icon
    // 110.
    const int damageDown = m_team.getSkillDamageDownTurn() > 0 ? m_team.getSkillDamageDownVariation() : 0;
    m_icons.show(Icons::TEAM_SKILL, 100, damageDown == 10, m_team.getSkillDamageDownTurn());
    m_icons.show(Icons::TEAM_SKILL, 110, damageDown == 11, m_team.getSkillDamageDownTurn());
    m_icons.show(Icons::ENEMY_SKILL, 150, m_team.getBannedTrun() > 0, m_team.getBannedTrun());

    const int invalid = m_team.getSkillInvalidDamageTurn(), addUnits = m_team.getSkillSpecificAddUnitTurn();
    const int recover = m_team.getRestTurnRecoverEveryTurn();
    m_icons.show(Icons::TEAM_SKILL, 220, invalid > 0, invalid);
    m_icons.show(Icons::TEAM_SKILL, 230, addUnits > 0, addUnits);
    m_icons.show(Icons::TEAM_SKILL, 240, recover > 0, recover);
    m_icons.place(FIRST, STEP);
}
