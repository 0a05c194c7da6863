// Enemy skills that hurt the player's team.
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/enemyskill/EnemySkill.h"

static constexpr float NEXT_HIT = 0.1f, GRAVITY_TIME = 0.5f; // seconds

static int fixedDamage(const EnemySkill& skill)
{
    return skill.data.value;
}

static int attackDamage(const EnemySkill& skill)
{
    return rateOf(skill.user.calcAttack(), skill.data.magnification_1);
}

// The damage rule is a template argument, so each instance is a plain function whose address fits
// the table's `act` field.
template <int damage(const EnemySkill&)>
static void hitOnce(const EnemySkill& skill)
{
    skill.hit(damage(skill));
}

// One hit of a chain, which the team takes as one blow
template <int damage(const EnemySkill&)>
static void hitAgain(const EnemySkill& skill)
{
    // The count is taken as the hits already done. With a value_2 of 3, counts 0 and 1 ask for a
    // repeat and count 2 is the last; a value_2 of 1 or less gives a single hit.
    const bool isLast = skill.user.getSkillRefrainCount() + 1 >= skill.data.value_2;
    if (!isLast)
        skill.user.repeatSkill(NEXT_HIT);
    // Set before the hit, so that the hit already finds it: true within the chain, false for the
    // blow that closes it.
    skill.user.team().setIsCatenaAttack(!isLast);
    skill.hit(damage(skill));
}

template <int damage(const EnemySkill&)>
static void hitAndHurry(const EnemySkill& skill)
{
    skill.hit(damage(skill));
    skill.user.shiftCountdown(skill.data.value_2);
}

static void gravity(const EnemySkill& skill)
{
    // The effect receives the ratio itself and not a finished amount, so this kind does not go
    // through hit().
    skill.user.setWaitTime(-GRAVITY_TIME);
    skill.battle().skillEffect().setRatioDamageSkillEffectToMyTeam(
        skill.data.magnification_1, skill.user.getMonsIndex());
}

std::span<const EnemySkillKind> hittingEnemySkills()
{
    static constexpr EnemySkillKind KINDS[] = {
        {2, nullptr, hitOnce<fixedDamage>},
        {3, nullptr, hitOnce<attackDamage>},
        {7, nullptr, hitAgain<fixedDamage>},
        {8, nullptr, hitAgain<attackDamage>},
        {9, nullptr, hitAndHurry<fixedDamage>},
        {10, nullptr, hitAndHurry<attackDamage>},
        {12, nullptr, gravity},
    };
    return KINDS;
}
