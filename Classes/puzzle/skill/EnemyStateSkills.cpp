// What lies on the enemies.
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/skill/ActiveSkill.h"

#include <algorithm>

template <class Test>
static bool isNoEnemy(const ActiveSkill& skill, Test test)
{
    return std::ranges::none_of(
        skill.enemies().getEnemyMons(), [&](const auto& enemy) { return enemy->isAlive() && test(*enemy); });
}

template <class Act>
static void onEnemies(const ActiveSkill& skill, Act act)
{
    for (const auto& enemy : skill.enemies().getEnemyMons()) {
        if (enemy->isAlive())
            act(*enemy);
    }
}

static void weaken(const ActiveSkill& skill)
{
    skill.battle().setIsEnemyTurnProgress(false);
    skill.enemies().setSkillDefenseDown(skill.data.magnification_1, skill.data.turn, skill.variation == 8 ? 2 : 1);
}

static void poison(const ActiveSkill& skill)
{
    onEnemies(skill, [&](PuzzleEnemyChr& enemy) {
        enemy.setSkillPoison(skill.atk(skill.data.magnification_1), skill.variation == 15 ? 2 : 1);
    });
}

std::span<const ActiveSkillKind> enemyStateSkills()
{
    using Skill = const ActiveSkill&;
    static constexpr ActiveSkillKind KINDS[] = {
        {10, always, [](Skill skill) { skill.effect().setConfusedSkillEffect(skill.data.magnification_1); }},
        {19,
            [](Skill skill) {
                return isNoEnemy(skill, [](const PuzzleEnemyChr& enemy) { return enemy.isSkillTurnDelay(); });
            },
            [](Skill skill) {
                onEnemies(skill, [&](PuzzleEnemyChr& enemy) { enemy.setSkillTurnDelay(skill.data.value); });
            }},
        {20, [](Skill skill) { return !skill.enemies().isSkillDefenseDown(); }, weaken},
        {24,
            [](Skill skill) {
                return isNoEnemy(skill, [](const PuzzleEnemyChr& enemy) { return enemy.isSkillPoison(); });
            },
            poison},
    };
    return KINDS;
}
