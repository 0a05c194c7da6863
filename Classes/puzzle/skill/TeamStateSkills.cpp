// What lies on the player's team for some turns.
#include "puzzle/PuzzleManager.h"
#include "puzzle/skill/ActiveSkill.h"

#include <algorithm>

using Skill = const ActiveSkill&;

// Kinds 21 and 85 share this condition, so while one of them lies on the team the other can't be
// used either.
static bool isNoAttributeStronger(Skill skill)
{
    return !skill.team().isSkillRegionDamageUp();
}

// The template argument names the field of the skill's data that holds the attributes, so one
// function serves both region and region_set.
template <int MasterSkillData::*REGIONS>
static void strengthenAttributes(Skill skill)
{
    skill.team().setSkillRegionDamageUp(skill.data.*REGIONS, skill.data.magnification_1, skill.data.turn);
}

static bool isTeamUnprotected(Skill skill)
{
    return !skill.team().isSkillDamageDown();
}

static void protectTeam(Skill skill)
{
    skill.battle().setIsEnemyTurnProgress(false);
    skill.team().setSkillDamageDown(skill.data.magnification_1, skill.data.turn, skill.production.variation);
}

static bool isUserNotStronger(Skill skill)
{
    // Only the user is asked, so a raise on another member doesn't stand in the way.
    return !skill.user.isSkillAttackUp();
}

static void strengthenUser(Skill skill)
{
    // PuzzleMyChr::endTurn counts these turns down. This raise is kept apart from those granted by
    // companions, and addAttackDamage applies both, one on top of the other.
    skill.user.setSkillAttackUp(skill.data.magnification_1, skill.data.turn);
}

static bool isTeamVulnerable(Skill skill)
{
    return !skill.team().isSkillInvalidDamage();
}

static void nullifyDamage(Skill skill)
{
    skill.team().setSkillInvalidDamage(skill.data.magnification_1, skill.data.turn);
}

static bool areAllDropsFalling(Skill skill)
{
    return !skill.team().isSkillSpecificAddUnit();
}

static void limitFallingDrops(Skill skill)
{
    skill.team().setSkillSpecificAddUnit(skill.data.region_set, skill.data.turn);
}

static bool areCompanionsNotStronger(Skill skill)
{
    const auto companions = skill.team().companions(skill.id);
    // all_of holds for an empty range, so the test for companions has to stand first, or the skill
    // could be spent on nobody. A single companion that already has a grant refuses it for all of
    // them.
    return !companions.empty() && std::ranges::all_of(companions, [](const PuzzleMyChr* member) {
        return member->skillAtkUpWithSerialIds.empty();
    });
}

static void strengthenCompanions(Skill skill)
{
    for (PuzzleMyChr* member : skill.team().companions(skill.id)) {
        // The user's place goes with the grant, so that the companion's entry tells who gave it.
        member->setSkillAttackUpSerialIdWithIndex(
            skill.user.getMonsIndex(), skill.data.magnification_1, skill.data.turn);
    }
}

std::span<const ActiveSkillKind> teamStateSkills()
{
    // The conditions keep a skill from being used while its own effect still lies there, so a
    // running effect isn't replaced halfway by the same kind of skill.
    static constexpr ActiveSkillKind KINDS[] = {
        {21, isNoAttributeStronger, strengthenAttributes<&MasterSkillData::region>},
        {22, isTeamUnprotected, protectTeam},
        {25, isUserNotStronger, strengthenUser},
        {67, isTeamVulnerable, nullifyDamage},
        {68, areAllDropsFalling, limitFallingDrops},
        {76, areCompanionsNotStronger, strengthenCompanions},
        {85, isNoAttributeStronger, strengthenAttributes<&MasterSkillData::region_set>},
    };
    return KINDS;
}
