// Recovery, and cures.
#include "framework/QNMasterDataManager.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/skill/ActiveSkill.h"

#include <algorithm>

static bool isHurt(const ActiveSkill& skill)
{
    return skill.team().isAbleRecover();
}

static bool isExtendable(const ActiveSkill& skill)
{
    return skill.team().isAbleIncreaseRecover();
}

// How strong the recovery looks
static int look(const ActiveSkill& skill)
{
    return skill.variation == 3 ? 0 : skill.variation == 4 ? 1 : 2;
}

static void recover(const ActiveSkill& skill, int value)
{
    skill.hpBar().skillRecover(value, look(skill), true);
}

static void recoverBeyond(const ActiveSkill& skill, int value)
{
    skill.hpBar().skillIncreaseRecover(value, look(skill), -1);
}

static int ofMaximum(const ActiveSkill& skill)
{
    return rateOf(skill.team().getHpMax(), skill.data.magnification_1);
}

static void recoverEveryTurn(const ActiveSkill& skill)
{
    skill.user.setIsUseRecoverEveryTurn(true);
    skill.team().setRestTurnRecoverEveryTurn(skill.data.turn);
}

// A cure brings a second skill with it. The cure works when either of them can act.
struct SecondSkill {
    explicit SecondSkill(const ActiveSkill& first)
    {
        const QNMasterDataManager* master = QNMasterDataManager::sharedMasterDataManager();
        MasterProductionData production;
        if (master->getSkillData(first.data.skill_id, &data))
            master->getProductionData(data.production_id, &production);
        skill = std::make_unique<ActiveSkill>(
            ActiveSkill{first.user, data, first.data.skill_id, production.type, production.variation});
    }
    // Not another cure, which might name the first one again.
    bool isAble() const { return data.kind != ActiveSkillKind::CURE_AND_MORE && ActiveSkillKind::isAbleNow(*skill); }

    MasterSkillData data;
    std::unique_ptr<ActiveSkill> skill;
};

static std::vector<int> curedStates(const ActiveSkill& skill)
{
    return {skill.data.value, skill.data.value_2, skill.data.value_3};
}

static bool isCurable(const ActiveSkill& skill)
{
    return SecondSkill(skill).isAble() || skill.team().isExtistRecoverableStatusAbnormity(curedStates(skill));
}

static void cure(const ActiveSkill& skill)
{
    const SecondSkill second(skill);
    if (second.isAble())
        ActiveSkillKind::find(second.data.kind)->act(*second.skill);
    skill.team().recoverStatusAbnormity(curedStates(skill), skill.data.turn);
}

std::span<const ActiveSkillKind> recoverSkills()
{
    using Skill = const ActiveSkill&;
    static constexpr ActiveSkillKind KINDS[] = {
        {14, isHurt, [](Skill skill) { recover(skill, skill.heal(skill.data.magnification_1)); }},
        {15, isExtendable, [](Skill skill) { recoverBeyond(skill, skill.heal(skill.data.magnification_1)); }},
        {16, isHurt, [](Skill skill) { recover(skill, skill.data.value); }},
        {17, isExtendable, [](Skill skill) { recoverBeyond(skill, skill.data.value); }},
        {18, isHurt,
            [](Skill skill) {
                recover(skill, std::max(rateOf(skill.team().getHeal(), skill.data.magnification_1), 0));
            }},
        {60, isHurt, [](Skill skill) { recover(skill, ofMaximum(skill)); }},
        {61, isExtendable, [](Skill skill) { recoverBeyond(skill, ofMaximum(skill)); }},
        {ActiveSkillKind::RECOVER_EVERY_TURN, [](Skill skill) { return !skill.team().getIsUsetRecoverEveryTurn(); },
            recoverEveryTurn},
        {ActiveSkillKind::CURE_AND_MORE, isCurable, cure},
    };
    return KINDS;
}
