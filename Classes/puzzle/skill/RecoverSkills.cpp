// Recovery, and cures.
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/skill/ActiveSkill.h"
#include "save/CharacterParameter.h"

#include <algorithm>

using Skill = const ActiveSkill&;

// How much

static int byHeal(Skill skill)
{
    // This reads the card itself, not the member's getHeal, so the leader skills' raise of the
    // member's recovery is left out.
    return rateOf(skill.user.getCharaParam()->getHeal(), skill.data.magnification_1);
}

static int byTeamHeal(Skill skill)
{
    // A negative sum for the team counts as 0, so the recovery can't turn into a loss.
    return std::max(rateOf(skill.team().getHeal(), skill.data.magnification_1), 0);
}

static int byMaximum(Skill skill)
{
    return rateOf(skill.team().getHpMax(), skill.data.magnification_1);
}

// How strong it looks
static int lookOf(Skill skill)
{
    return skill.production.variation == 3 ? 0 : skill.production.variation == 4 ? 1 : 2;
}

static bool isHurt(Skill skill)
{
    return skill.team().isAbleRecover();
}

// The amount functions are shared with recoverBeyondMaximum. The two differ in the call on the HP
// bar and in the condition that the table sets beside them.
template <int amount(Skill)>
static void recover(Skill skill)
{
    skill.hpBar().skillRecover(amount(skill), lookOf(skill));
}

static bool isExtendable(Skill skill)
{
    return skill.team().isAbleIncreaseRecover();
}

template <int amount(Skill)>
static void recoverBeyondMaximum(Skill skill)
{
    skill.hpBar().skillIncreaseRecover(amount(skill), lookOf(skill), -1);
}

static bool isNobodyRecovering(Skill skill)
{
    return !skill.team().getIsUsetRecoverEveryTurn();
}

static void recoverEveryTurn(Skill skill)
{
    skill.user.startRecoverEveryTurn();
    skill.team().setRestTurnRecoverEveryTurn(skill.data.turn);
}

// A cure brings a second skill with it, and works when either of them can act.

static ActiveSkill secondSkill(Skill skill)
{
    // Built anew at each call, from the same user and the id in this skill's data. The condition
    // and the act therefore each look at the second skill as it stands at that time.
    return {skill.user, skill.data.skill_id};
}

static bool isSecondAble(Skill second)
{
    // Not another cure, which might name the first one again.
    return second.data.kind != ActiveSkillKind::CURE_AND_MORE && second.isAble();
}

static std::vector<int> curedStates(Skill skill)
{
    return {skill.data.value, skill.data.value_2, skill.data.value_3};
}

static bool isCurable(Skill skill)
{
    // The team's states are looked at only when the second skill can't act. With nothing to cure,
    // the skill can still be used for the sake of the second one.
    return isSecondAble(secondSkill(skill)) || skill.team().isExtistRecoverableStatusAbnormity(curedStates(skill));
}

static void cure(Skill skill)
{
    // Asked again, because isCurable may have been true for the states alone. The second skill
    // acts before the cure, and the cure follows in either case.
    if (const ActiveSkill second = secondSkill(skill); isSecondAble(second))
        second.act();
    skill.team().recoverStatusAbnormity(curedStates(skill), skill.data.turn);
}

std::span<const ActiveSkillKind> recoverSkills()
{
    // Kinds 14 and 15, 16 and 17, and 60 and 61 are pairs with the same amount: the first of each
    // needs a hurt team, the second one that can go beyond its maximum. Kind 18 has no such
    // partner.
    static constexpr ActiveSkillKind KINDS[] = {
        {14, isHurt, recover<byHeal>},
        {15, isExtendable, recoverBeyondMaximum<byHeal>},
        {16, isHurt, recover<byValue>},
        {17, isExtendable, recoverBeyondMaximum<byValue>},
        {18, isHurt, recover<byTeamHeal>},
        {60, isHurt, recover<byMaximum>},
        {61, isExtendable, recoverBeyondMaximum<byMaximum>},
        {ActiveSkillKind::RECOVER_EVERY_TURN, isNobodyRecovering, recoverEveryTurn},
        {ActiveSkillKind::CURE_AND_MORE, isCurable, cure},
    };
    return KINDS;
}
