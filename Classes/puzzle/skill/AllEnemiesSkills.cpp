// Attacks on all enemies.
#include "TeamParameter.h"
#include "common/QNCommon.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/skill/ActiveSkill.h"

#include <algorithm>

static constexpr int DARK = 8, HOLY = 16;

static void attack(const ActiveSkill& skill, int damage, bool ignoreDefence = false, int hits = 1)
{
    skill.user.skillAllAttack({skill.attribute(), damage, ignoreDefence, skill.id, hits});
}

static void attackTogether(const ActiveSkill& skill)
{
    const TeamParameter& team = *skill.team().getTeamParam();
    const int totals[] = {0, team.getAtkGi(), team.getAtkGo(), team.getAtkSyoku(), team.getAtkKan(), team.getAtkGun()};
    const int total = totals[QNCommon::getRegionIdFromRegion(skill.data.region)];
    skill.user.skillAllAttack({skill.data.region, rateOf(total, skill.data.magnification_1), false, skill.id});
}

static bool isAnyEnemyOf(const ActiveSkill& skill, int attribute)
{
    return std::ranges::any_of(skill.enemies().getEnemyMons(), [&](const auto& enemy) {
        return enemy->getIsFlag() && QNCommon::isContainAttribute(enemy->getCharactorRegion(), attribute);
    });
}

// Against one attribute with another: the second attribute of the skill is that of the attack.
static bool isPreyThere(const ActiveSkill& skill)
{
    return isAnyEnemyOf(skill, QNCommon::getMainAttribute(skill.data.region));
}

static void hunt(const ActiveSkill& skill, int damage)
{
    skill.user.skillAllAttack({QNCommon::getSubAttribute(skill.data.region) >> 5, damage, false, skill.id});
}

std::span<const ActiveSkillKind> allEnemiesSkills()
{
    using Skill = const ActiveSkill&;
    static constexpr ActiveSkillKind KINDS[] = {
        {1, always, [](Skill skill) { attack(skill, skill.atk(skill.data.magnification_1)); }},
        {3, always, [](Skill skill) { attack(skill, skill.data.value); }},
        {5, always, [](Skill skill) { attack(skill, skill.atk(skill.data.magnification_1), true); }},
        {7, always, [](Skill skill) { attack(skill, skill.data.value, true, 3); }},
        {9, always, [](Skill skill) { skill.effect().setRatioDamageSkillEffect(skill.data.magnification_1); }},
        {27, always, attackTogether},
        {53, [](Skill skill) { return isAnyEnemyOf(skill, HOLY); },
            [](Skill skill) {
                skill.user.skillAllAttackPastShield({DARK, skill.atk(skill.data.magnification_1), false, skill.id});
            }},
        {69, isPreyThere, [](Skill skill) { hunt(skill, skill.atk(skill.data.magnification_1)); }},
        {70, isPreyThere, [](Skill skill) { hunt(skill, skill.data.value); }},
    };
    return KINDS;
}
