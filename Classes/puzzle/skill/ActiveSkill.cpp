#include "puzzle/skill/ActiveSkill.h"

#include "CharacterParameter.h"
#include "puzzle/PuzzleManager.h"

PuzzleManager& ActiveSkill::battle() const
{
    return user.battle();
}

PuzzleMyTeam& ActiveSkill::team() const
{
    return user.team();
}

PuzzleMyHpBar& ActiveSkill::hpBar() const
{
    return *team().getMyHpBar();
}

PuzzleEnemyTeam& ActiveSkill::enemies() const
{
    return *battle().getEnemyTeam();
}

PuzzleSkillEffect& ActiveSkill::effect() const
{
    return battle().skillEffect();
}

int ActiveSkill::attribute() const
{
    return data.region ? data.region : user.getMainAttri();
}

int ActiveSkill::atk(int rate) const
{
    return rateOf(user.getAtk(), rate);
}

int ActiveSkill::heal(int rate) const
{
    return rateOf(user.getCharaParam()->getHeal(), rate);
}

const ActiveSkillKind* ActiveSkillKind::find(int kind)
{
    for (const auto& family : {oneEnemySkills(), allEnemiesSkills(), dropChangeSkills(), boardSkills(), recoverSkills(),
             teamStateSkills(), enemyStateSkills()}) {
        for (const ActiveSkillKind& entry : family) {
            if (entry.kind == kind)
                return &entry;
        }
    }
    return nullptr;
}

bool ActiveSkillKind::isAbleNow(const ActiveSkill& skill)
{
    const ActiveSkillKind* kind = find(skill.data.kind);
    return skill.id != "null" && kind && kind->isAble(skill);
}
