// Enemy skills that heal or strengthen the enemy itself or its wave.
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/enemyskill/EnemySkill.h"

#include <algorithm>

// Both heals share this part of the maximum HP: heal() adds it as an amount, healToGoal() takes it
// as the level to reach.
static int healGoal(const EnemySkill& skill)
{
    return rateOf(skill.user.getHpMax(), skill.data.magnification_1);
}

static bool isHurt(const EnemySkill& skill)
{
    return skill.user.getHp() != skill.user.getHpMax();
}

static void heal(const EnemySkill& skill)
{
    // Capped at what is missing. With 900 of 1000 HP and a heal of 300, only 100 is added.
    skill.user.addHeal(std::min(healGoal(skill), skill.user.getHpMax() - skill.user.getHp()));
}

static bool isBelowGoal(const EnemySkill& skill)
{
    return skill.user.getHp() < healGoal(skill);
}

static void healToGoal(const EnemySkill& skill)
{
    // Never negative: with a goal of 500 and 700 HP the difference of -200 becomes 0, so a heal
    // cannot take HP away.
    skill.user.addHeal(std::max(healGoal(skill) - skill.user.getHp(), 0));
}

static bool isNotStronger(const EnemySkill& skill)
{
    return !skill.user.getIsAtkUp();
}

static void attackUp(const EnemySkill& skill)
{
    skill.user.setAtkUpTurn(skill.data.turn);
    skill.user.setAtkUpPercent(skill.data.magnification_1);
    skill.user.setIsAtkUp(true);
}

static void stackAttackUp(const EnemySkill& skill)
{
    PuzzleEnemyChr& user = skill.user;
    // The flag is read here and in the next step before it is set below. Setting it earlier would
    // skip the variation and the start at one turn.
    if (!user.getIsAtkUp())
        user.setSkillEffectAtkUpVariation(user.production().variation);
    // A first use starts at 1 turn, while an enemy with 2 turns left goes to 3. The rate is
    // replaced and not added up.
    user.setAtkUpTurn(user.getIsAtkUp() ? user.getAtkUpTurn() + 1 : 1);
    user.setAtkUpPercent(skill.data.magnification_1);
    user.setIsAtkUp(true);
}

// Asks the whole wave, the user included. Dead enemies do not count, so one that fell while
// charging or shielding does not block the others.
template <class Test>
static bool isNobody(const EnemySkill& skill, Test test)
{
    return std::ranges::none_of(
        skill.user.team().getEnemyMons(), [&](const auto& enemy) { return enemy->isAlive() && test(*enemy); });
}

static bool isNobodyCharging(const EnemySkill& skill)
{
    return isNobody(skill, [](const PuzzleEnemyChr& enemy) { return enemy.getAddedAttackRestTrun() > 0; });
}

static void chargeAttack(const EnemySkill& skill)
{
    // No damage is dealt here. The rate, the turns and the skill's id are stored on the user, and
    // the turns are what isNobodyCharging() looks for in the wave.
    skill.user.setAddedAttackMagnification(skill.data.magnification_1);
    skill.user.setAddedAttackRestTrun(skill.data.turn);
    skill.user.setAfterAttackSkillState(PuzzleEnemyChr::AFTER_CHARGING);
    skill.user.setSkillIDAfterAttckSkillSkillAddedAttack(skill.user.getUseSkillID());
}

static bool isNobodyShielding(const EnemySkill& skill)
{
    return isNobody(skill, [](const PuzzleEnemyChr& enemy) { return enemy.getCoverUpTrun() > 0; });
}

static void shield(const EnemySkill& skill)
{
    skill.user.setCoverUpTrun(skill.data.turn);
    skill.user.setCoverUpMagnification(skill.data.magnification_1);
    // The team is asked for the index only after the user's cover is in place, so that the answer
    // can take it into account.
    skill.battle().setTargetIndex(skill.user.team().getUseCoverUpEnemyIndex());
}

static void concertAttack(const EnemySkill& skill)
{
    skill.user.team().exeConcertedSkillEffect(skill.user);
}

static bool isNotHarder(const EnemySkill& skill)
{
    return skill.user.getDefenceUpTurn() < 1;
}

static void defenceUp(const EnemySkill& skill)
{
    // A second guard beside isNotHarder(), on the flag instead of the turns. A defence that is
    // already up keeps its turns and rate.
    if (skill.user.getIsDefenceUp())
        return;
    skill.user.setDefenceUpTurn(skill.data.turn);
    skill.user.setDefenceUpPercent(skill.data.magnification_1);
}

std::span<const EnemySkillKind> strengtheningEnemySkills()
{
    static constexpr EnemySkillKind KINDS[] = {
        {5, isHurt, heal},
        {6, isBelowGoal, healToGoal},
        {13, isNotStronger, attackUp},
        {14, isNotStronger, stackAttackUp},
        {EnemySkillKind::CHARGED_ATTACK, isNobodyCharging, chargeAttack},
        {17, isNobodyShielding, shield},
        {EnemySkillKind::CONCERTED_ATTACK, nullptr, concertAttack},
        {20, isNotHarder, defenceUp},
    };
    return KINDS;
}
