// What leaders add to an attack once everybody has struck: a recovery, or a blow at all enemies.
#include "CharacterParameter.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/leaderskill/LeaderSkill.h"

#include <algorithm>

using Skill = const LeaderSkill&;
using After = const AttackAfter&;

static int strongestCompanion(Skill skill)
{
    int attack = 0;
    for (const PuzzleMyChr* member : skill.companions())
        attack = std::max(attack, member->getAtk());
    return attack;
}

static bool recover(Skill skill, After after, int value)
{
    if (value <= 0 || skill.battle().getComboCnt() < 1 || !after.hpBelowMax)
        return false;
    skill.leader.actionSkillJump();
    skill.hpBar().skillRecover(rateOf(value, skill.data.magnification_1), 1, true);
    return true;
}

static bool strikeAll(Skill skill, int value)
{
    if (value <= 0 || skill.battle().getEnemyTeam()->checkAllHpZero())
        return false;
    skill.leader.skillAllAttack({.region = skill.leader.getMainAttri(),
        .attack = rateOf(value, skill.data.magnification_1),
        .skillId = skill.leader.getLeaderSkillId(),
        .zeroAllowed = true});
    return true;
}

std::span<const LeaderSkillKind<AttackAfter>> leaderSkills(const AttackAfter&)
{
    static constexpr LeaderSkillKind<AttackAfter> KINDS[] = {
        {3, [](Skill skill,
                After) { return skill.battle().getComboCnt() >= 1 && strikeAll(skill, skill.leader.getAtk()); }},
        {4, [](Skill skill, After after) { return recover(skill, after, skill.leader.getCharaParam()->getHeal()); }},
        {28, [](Skill skill, After after) { return strikeAll(skill, after.recoverRemain); }},
        {39, [](Skill skill, After after) { return recover(skill, after, strongestCompanion(skill)); }},
        {40, [](Skill skill,
                 After) { return skill.battle().getComboCnt() >= 1 && strikeAll(skill, strongestCompanion(skill)); }},
    };
    return KINDS;
}
