// What lies on the player's team for some turns.
#include "CharacterParameter.h"
#include "framework/QNMasterDataManager.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/skill/ActiveSkill.h"

#include <algorithm>

static bool isNotStronger(const ActiveSkill& skill)
{
    return !skill.team().isSkillRegionDamageUp();
}

static void strengthen(const ActiveSkill& skill, int regions)
{
    skill.team().setSkillRegionDamageUp(regions, skill.data.magnification_1, skill.data.turn);
}

static void protect(const ActiveSkill& skill)
{
    skill.battle().setIsEnemyTurnProgress(false);
    skill.team().setSkillDamageDown(skill.data.magnification_1, skill.data.turn, skill.variation);
}

// The members whose cards the skill names
static std::vector<PuzzleMyChr*> companions(const ActiveSkill& skill)
{
    MasterRandomSkillTable table;
    QNMasterDataManager::sharedMasterDataManager()->getRandomSkillData(skill.id, &table);
    std::vector<PuzzleMyChr*> members;
    for (PuzzleMyChr* member : skill.team().present()) {
        const std::string& card = member->getCharaParam()->getSerialId();
        if (std::ranges::find(table.elements, card, &MasterRandomSkillTableElment::value_1) != table.elements.end())
            members.push_back(member);
    }
    return members;
}

static bool areCompanionsFree(const ActiveSkill& skill)
{
    const auto members = companions(skill);
    return !members.empty() && std::ranges::all_of(members, [](const PuzzleMyChr* member) {
        return member->skillAtkUpWithSerialIds.empty();
    });
}

static void encourage(const ActiveSkill& skill)
{
    for (PuzzleMyChr* member : companions(skill)) {
        member->setSkillAttackUpSerialIdWithIndex(
            skill.user.getMonsIndex(), skill.data.magnification_1, skill.data.turn);
    }
}

std::span<const ActiveSkillKind> teamStateSkills()
{
    using Skill = const ActiveSkill&;
    static constexpr ActiveSkillKind KINDS[] = {
        {21, isNotStronger, [](Skill skill) { strengthen(skill, skill.data.region); }},
        {22, [](Skill skill) { return !skill.team().isSkillDamageDown(); }, protect},
        {25, [](Skill skill) { return !skill.user.isSkillAttackUp(); },
            [](Skill skill) { skill.user.setSkillAttackUp(skill.data.magnification_1, skill.data.turn); }},
        {67, [](Skill skill) { return !skill.team().isSkillInvalidDamage(); },
            [](Skill skill) { skill.team().setSkillInvalidDamage(skill.data.magnification_1, skill.data.turn); }},
        {68, [](Skill skill) { return !skill.team().isSkillSpecificAddUnit(); },
            [](Skill skill) { skill.team().setSkillSpecificAddUnit(skill.data.region_set, skill.data.turn); }},
        {76, areCompanionsFree, encourage},
        {85, isNotStronger, [](Skill skill) { strengthen(skill, skill.data.region_set); }},
    };
    return KINDS;
}
