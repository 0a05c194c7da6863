// What leaders add to an attack once everybody has struck: a recovery, or a blow at all enemies.
#include "puzzle/PuzzleManager.h"
#include "puzzle/leaderskill/LeaderSkill.h"
#include "save/CharacterParameter.h"

#include <algorithm>

using Skill = const LeaderSkill&;
using After = const AttackAfter&;

// What the skill takes a part of

static int ownAttack(Skill skill, After)
{
    return skill.leader.getAtk();
}

static int ownHeal(Skill skill, After)
{
    return skill.leader.getCharaParam()->getHeal();
}

static int spareRecovery(Skill, After after)
{
    return after.recoverRemain;
}

static int strongestCompanion(Skill skill, After)
{
    // Starts at 0, so a team without companions gives 0, which recover() and strikeAll() both
    // refuse.
    int attack = 0;
    for (const PuzzleMyChr* member : skill.companions())
        attack = std::max(attack, member->getAtk());
    return attack;
}

template <int base(Skill, After)>
static bool recover(Skill skill, After after)
{
    const int value = base(skill, after);
    // Refusing comes before the jump, so the leader does not move for a recovery that has nothing
    // to give or meets a full HP bar. The false also tells the caller that the skill did not act.
    if (value <= 0 || !after.hpBelowMax)
        return false;
    skill.leader.actionSkillJump();
    skill.hpBar().skillRecover(rateOf(value, skill.data.magnification_1), 1);
    return true;
}

template <int base(Skill, After)>
static bool strikeAll(Skill skill, After after)
{
    const int value = base(skill, after);
    // A wave that is already down is not struck again.
    if (value <= 0 || skill.battle().getEnemyTeam()->checkAllHpZero())
        return false;
    skill.leader.skillAllAttack({.region = skill.leader.getMainAttri(),
        .attack = rateOf(value, skill.data.magnification_1),
        .zeroAllowed = true});
    return true;
}

// The combo count is tested first, and without a combo `act` does not run at all. As a wrapper it
// fits recoveries and blows alike.
template <bool act(Skill, After)>
static bool afterCombo(Skill skill, After after)
{
    return skill.battle().getComboCnt() >= 1 && act(skill, after);
}

std::span<const LeaderSkillKind<AttackAfter>> leaderSkills(const AttackAfter&)
{
    // Kind 28 stands without afterCombo, so spare recovery can become a blow even when the combo
    // count is 0.
    static constexpr LeaderSkillKind<AttackAfter> KINDS[] = {
        {3, afterCombo<strikeAll<ownAttack>>},
        {LeaderSkill::RECOVER_AFTER_ATTACK, afterCombo<recover<ownHeal>>},
        {28, strikeAll<spareRecovery>},
        {LeaderSkill::RECOVER_BY_COMPANION, afterCombo<recover<strongestCompanion>>},
        {40, afterCombo<strikeAll<strongestCompanion>>},
    };
    return KINDS;
}
