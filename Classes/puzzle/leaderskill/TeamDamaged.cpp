// What leaders do about an enemy's hit: shrink it while the team's HP are high or low, and strike back.
#include "common/QNCommon.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/leaderskill/LeaderSkill.h"

static bool strikeBack(const LeaderSkill& skill, const TeamDamaged& hit)
{
    // The roll ends at FULL_RATE - 1, so with conditions at FULL_RATE the leader strikes back at
    // each hit, and with 0 at none.
    if (QNCommon::getRandValue(0, FULL_RATE - 1) >= skill.data.conditions)
        return false;
    // A covering enemy takes the counter in place of the one that hit; -1 means that no enemy
    // covers.
    const int shield = skill.battle().getEnemyTeam()->getUseCoverUpEnemyIndex();
    skill.leader.attackCounter(rateOf(hit.damage, skill.data.magnification_1), shield != -1 ? shield : hit.enemy);
    return true;
}

// Returns true regardless, so that the two callers can hang it behind their HP test with && and
// report whether they protected.
static bool protect(const LeaderSkill& skill)
{
    skill.team().setDamageReduce({0x1F, factorOf(skill.data.magnification_2), skill.flag(), true});
    return true;
}

static bool protectAtHighHp(const LeaderSkill& skill, const DamageTaken&)
{
    // The bound itself counts, here and in protectAtLowHp.
    return skill.hpPart() >= factorOf(skill.data.magnification_1) && protect(skill);
}

static bool protectAtLowHp(const LeaderSkill& skill, const DamageTaken&)
{
    return skill.hpPart() <= factorOf(skill.data.magnification_1) && protect(skill);
}

std::span<const LeaderSkillKind<TeamDamaged>> leaderSkills(const TeamDamaged&)
{
    static constexpr LeaderSkillKind<TeamDamaged> KINDS[] = {{5, strikeBack}};
    return KINDS;
}

std::span<const LeaderSkillKind<DamageTaken>> leaderSkills(const DamageTaken&)
{
    static constexpr LeaderSkillKind<DamageTaken> KINDS[] = {{35, protectAtHighHp}, {36, protectAtLowHp}};
    return KINDS;
}
