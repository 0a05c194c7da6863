/*
 * Lets an enemy skill reach the battle through its user, and looks a kind up across three tables:
 * the first match wins, an unlisted kind gives null.
 */
#include "puzzle/enemyskill/EnemySkill.h"

#include "puzzle/PuzzleManager.h"

PuzzleManager& EnemySkill::battle() const
{
    return user.battle();
}

PuzzleMyTeam& EnemySkill::team() const
{
    return *battle().getMyTeam();
}

void EnemySkill::hit(int damage) const
{
    battle().addEnemyMonsToMyHpBarEffectWithParam(user.getMonsIndex(), damage);
}

const EnemySkillKind* EnemySkillKind::find(int kind)
{
    // The spans view static tables, so the returned pointer outlives this list.
    for (const auto& family : {hittingEnemySkills(), strengtheningEnemySkills(), hinderingEnemySkills()}) {
        for (const EnemySkillKind& entry : family) {
            if (entry.kind == kind)
                return &entry;
        }
    }
    return nullptr;
}
