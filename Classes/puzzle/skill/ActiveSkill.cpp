/*
 * Ties a member's skill to the code that carries it out. The constructor fetches the master rows,
 * and the kind found there picks an entry from the family tables, whose two functions answer
 * isAble() and perform act(). The small accessors give those functions the battle through the
 * user, so a skill must not outlive its user.
 */
#include "puzzle/skill/ActiveSkill.h"

#include "common/MasterRows.h"
#include "protocol/Ids.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"

ActiveSkill::ActiveSkill(PuzzleMyChr& user, const std::string& id) : user(user), id(id)
{
    // The production id comes from the skill's row, so without that row production keeps its
    // initial state.
    if (master().getSkillData(id, &data))
        master().getProductionData(data.production_id, &production);
}

bool ActiveSkill::isAble() const
{
    const ActiveSkillKind* kind = ActiveSkillKind::find(data.kind);
    return id != NO_ID && kind && kind->isAble(*this);
}

void ActiveSkill::act() const
{
    // No test for null here: call isAble() first, which refuses unknown kinds.
    ActiveSkillKind::find(data.kind)->act(*this);
}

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
    // Region 0 means that the skill has no attribute of its own.
    return data.region ? data.region : user.getMainAttri();
}

int ActiveSkill::attack(int rate) const
{
    return rateOf(user.getAtk(), rate);
}

const ActiveSkillKind* ActiveSkillKind::find(int kind)
{
    // The first match wins, so a kind must not appear in two families.
    for (const auto& family : {oneEnemySkills(), allEnemiesSkills(), dropChangeSkills(), boardSkills(), recoverSkills(),
             teamStateSkills(), enemyStateSkills()}) {
        for (const ActiveSkillKind& entry : family) {
            if (entry.kind == kind)
                return &entry;
        }
    }
    return nullptr;
}

bool always(const ActiveSkill&)
{
    return true;
}

int byAttack(const ActiveSkill& skill)
{
    return skill.attack(skill.data.magnification_1);
}

int byValue(const ActiveSkill& skill)
{
    return skill.data.value;
}
