// What lies on the enemies.
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/skill/ActiveSkill.h"

#include <algorithm>
#include <ranges>

using Skill = const ActiveSkill&;

// The view is lazy: isAlive is asked while a caller walks it, not when it is built, so each walk
// sees who lives at that moment.
static auto livingEnemies(Skill skill)
{
    return skill.enemies().getEnemyMons() | std::views::filter([](const auto& enemy) { return enemy->isAlive(); });
}

static void confuse(Skill skill)
{
    skill.effect().setConfusedSkillEffect(skill.data.magnification_1);
}

static bool isNobodyDelayed(Skill skill)
{
    // One delayed enemy is enough to refuse the skill. none_of also holds for an empty range, so
    // with nobody alive the condition is met and delay simply has nothing to do.
    return std::ranges::none_of(livingEnemies(skill), [](const auto& enemy) { return enemy->isSkillTurnDelay(); });
}

static void delay(Skill skill)
{
    for (const auto& enemy : livingEnemies(skill))
        enemy->setSkillTurnDelay(skill.data.value);
}

static bool isDefenceWhole(Skill skill)
{
    return !skill.enemies().isSkillDefenseDown();
}

static void weakenDefence(Skill skill)
{
    skill.battle().setIsEnemyTurnProgress(false);
    skill.enemies().setSkillDefenseDown(
        skill.data.magnification_1, skill.data.turn, skill.production.variation == 8 ? 2 : 1);
}

static bool isNobodyPoisoned(Skill skill)
{
    return std::ranges::none_of(livingEnemies(skill), [](const auto& enemy) { return enemy->isSkillPoison(); });
}

static void poison(Skill skill)
{
    // The amount is worked out anew for each living enemy, inside the loop.
    for (const auto& enemy : livingEnemies(skill))
        enemy->setSkillPoison(byAttack(skill), skill.production.variation == 15 ? 2 : 1);
}

std::span<const ActiveSkillKind> enemyStateSkills()
{
    // A row holds the kind of the skill, the condition under which it can act, and the act itself.
    // The array is static, so the returned span stays valid after the call.
    static constexpr ActiveSkillKind KINDS[] = {
        {10, always, confuse},
        {19, isNobodyDelayed, delay},
        {20, isDefenceWhole, weakenDefence},
        {24, isNobodyPoisoned, poison},
    };
    return KINDS;
}
