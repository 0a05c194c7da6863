// Attacks on all enemies.
#include "common/QNCommon.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/skill/ActiveSkill.h"
#include "save/TeamParameter.h"

#include <algorithm>

using Skill = const ActiveSkill&;

// The damage function is a template argument, so attackAll<byAttack> is an ordinary function whose
// address fits the act column.
template <int damage(Skill)>
static void attackAll(Skill skill)
{
    skill.user.skillAllAttack({.region = skill.attribute(), .attack = damage(skill)});
}

// The hits come from the table and not from master data: kind 5 strikes once, kind 7 three times.
template <int damage(Skill), int HITS>
static void attackAllPastDefence(Skill skill)
{
    skill.user.skillAllAttack(
        {.region = skill.attribute(), .attack = damage(skill), .ignoreDefense = true, .hits = HITS});
}

// Passes the bare rate on; the user's attack plays no part.
static void gravity(Skill skill)
{
    skill.effect().setRatioDamageSkillEffect(skill.data.magnification_1);
}

// With the attacks of all members of one attribute
static void attackTogether(Skill skill)
{
    const TeamParameter& team = *skill.team().getTeamParam();
    // Indexed by region id, so the order of the attributes is fixed. Id 0 finds a total of 0.
    const int totals[] = {0, team.getAtkGi(), team.getAtkGo(), team.getAtkSyoku(), team.getAtkKan(), team.getAtkGun()};
    const int total = totals[QNCommon::getRegionIdFromRegion(skill.data.region)];
    skill.user.skillAllAttack({.region = skill.data.region, .attack = rateOf(total, skill.data.magnification_1)});
}

// Against one attribute with another

static bool isAnyEnemyOf(Skill skill, int attribute)
{
    // Enemies whose flag is off don't count, even if their attribute fits.
    return std::ranges::any_of(skill.enemies().getEnemyMons(), [&](const auto& enemy) {
        return enemy->getIsFlag() && QNCommon::isContainAttribute(enemy->getCharactorRegion(), attribute);
    });
}

static bool isGunThere(Skill skill)
{
    // Attributes are bits, so a colour number has to be shifted before it is compared.
    return isAnyEnemyOf(skill, 1 << UNIT_GUN);
}

// Strikes with kan whatever the skill's own region says.
static void attackAllWithKan(Skill skill)
{
    skill.user.skillAllAttackPastShield({.region = 1 << UNIT_KAN, .attack = byAttack(skill)});
}

static bool isPreyThere(Skill skill)
{
    return isAnyEnemyOf(skill, QNCommon::getMainAttribute(skill.data.region));
}

template <int damage(Skill)>
static void hunt(Skill skill)
{
    // The region names the prey in its main bits and the attack's attribute in its sub bits, five
    // places higher. Shifting makes it a main attribute: 1 << 7 becomes 1 << 2.
    const int attribute = QNCommon::getSubAttribute(skill.data.region) >> 5;
    skill.user.skillAllAttack({.region = attribute, .attack = damage(skill)});
}

std::span<const ActiveSkillKind> allEnemiesSkills()
{
    // Static, because the returned span merely points at the table.
    static constexpr ActiveSkillKind KINDS[] = {
        {1, always, attackAll<byAttack>},
        {3, always, attackAll<byValue>},
        {5, always, attackAllPastDefence<byAttack, 1>},
        {7, always, attackAllPastDefence<byValue, 3>},
        {9, always, gravity},
        {27, always, attackTogether},
        {53, isGunThere, attackAllWithKan},
        {69, isPreyThere, hunt<byAttack>},
        {70, isPreyThere, hunt<byValue>},
    };
    return KINDS;
}
