// Attacks on one enemy.
#include "common/QNCommon.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/skill/ActiveSkill.h"

#include <algorithm>

static void attack(const ActiveSkill& skill, int damage, bool ignoreDefence = false, int hits = 1)
{
    skill.user.skillAttack({skill.attribute(), damage, ignoreDefence, skill.id, hits});
}

static int drawHits(const ActiveSkill& skill)
{
    return QNCommon::getRandom(skill.data.value_2, skill.data.value_3);
}

// 10000 at full HP, ten times as much at 1 % and below
static int desperateDamage(const ActiveSkill& skill)
{
    const int64_t rate = std::clamp(skill.team().getHpRate(), 1000, 100000);
    return static_cast<int>((9'000'000'000 - 90'000 * rate) / 99'000 + 10'000);
}

static void drain(const ActiveSkill& skill)
{
    const int damage = skill.atk(skill.data.magnification_1);
    skill.user.skillAttack({skill.data.region, damage, false, skill.id});
    skill.hpBar().skillRecover(rateOf(damage, skill.data.magnification_2), 1, false);
}

static void gamble(const ActiveSkill& skill)
{
    const int damage =
        QNCommon::getRandValue(skill.atk(skill.data.magnification_1), skill.atk(skill.data.magnification_2));
    skill.user.skillAttack({skill.data.region, damage, false, skill.id});
}

static int sacrifice(const ActiveSkill& skill)
{
    return std::max(rateOf(skill.team().getHp(), skill.data.magnification_1), 1);
}

static bool survivesSacrifice(const ActiveSkill& skill)
{
    return skill.team().getHp() > sacrifice(skill);
}

static void attackBySacrifice(const ActiveSkill& skill)
{
    const int lost = sacrifice(skill);
    skill.team().addDamageFromMyChrSkill(lost);
    const int region = skill.user.getMainAttri() | skill.user.getSubAttri();
    skill.user.skillAttack({region, rateOf(lost, skill.data.magnification_2), false, skill.id});
}

std::span<const ActiveSkillKind> oneEnemySkills()
{
    using Skill = const ActiveSkill&;
    static constexpr ActiveSkillKind KINDS[] = {
        {2, always, [](Skill skill) { attack(skill, skill.atk(skill.data.magnification_1)); }},
        {4, always, [](Skill skill) { attack(skill, skill.data.value); }},
        {6, always, [](Skill skill) { attack(skill, skill.atk(skill.data.magnification_1), true); }},
        {8, always, [](Skill skill) { attack(skill, skill.data.value, true); }},
        {11, always, [](Skill skill) { attack(skill, desperateDamage(skill)); }},
        {12, always, drain},
        {13, always, gamble},
        {54, survivesSacrifice, attackBySacrifice},
        {74, always, [](Skill skill) { attack(skill, skill.data.value, false, drawHits(skill)); }},
        {75, always, [](Skill skill) { attack(skill, skill.atk(skill.data.magnification_1), false, drawHits(skill)); }},
    };
    return KINDS;
}
