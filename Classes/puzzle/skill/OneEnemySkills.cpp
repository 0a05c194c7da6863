// Attacks on one enemy.
#include "common/QNCommon.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
#include "puzzle/skill/ActiveSkill.h"

#include <algorithm>

using Skill = const ActiveSkill&;

// The damage function is a template argument, so each combination, such as attack<byAttack>, is a
// plain function without captures that fits into the table below.
template <int damage(Skill)>
static void attack(Skill skill)
{
    skill.user.skillAttack({.region = skill.attribute(), .attack = damage(skill)});
}

template <int damage(Skill)>
static void attackPastDefence(Skill skill)
{
    skill.user.skillAttack({.region = skill.attribute(), .attack = damage(skill), .ignoreDefense = true});
}

template <int damage(Skill)>
static void attackSeveralTimes(Skill skill)
{
    // The number of hits is drawn once per use, and each hit carries the full damage: three hits
    // of 500 make the member's number rise by 1500.
    skill.user.skillAttack({.region = skill.attribute(),
        .attack = damage(skill),
        .hits = QNCommon::getRandom(skill.data.value_2, skill.data.value_3)});
}

// 10000 at full HP, ten times as much at 1 % and below
static int byNeed(Skill skill)
{
    // The full rate is 100000, so the clamp keeps the rate between 1000 and 100000. Half HP gives
    // 4500000000 / 99000 + 10000 = 55454. The products pass the range of an int, hence the 64
    // bits.
    const int64_t rate = std::clamp(skill.team().getHpRate(), FULL_RATE / 100, FULL_RATE);
    return static_cast<int>((9'000'000'000 - 90'000 * rate) / 99'000 + 10'000);
}

static void drain(Skill skill)
{
    // The recovery is a share of the damage worked out here, not of what the enemy really loses.
    const int damage = byAttack(skill);
    skill.user.skillAttack({.region = skill.data.region, .attack = damage});
    skill.hpBar().skillRecover(rateOf(damage, skill.data.magnification_2), 1);
}

static void gamble(Skill skill)
{
    const int damage =
        QNCommon::getRandValue(skill.attack(skill.data.magnification_1), skill.attack(skill.data.magnification_2));
    skill.user.skillAttack({.region = skill.data.region, .attack = damage});
}

// The HP that the team gives for the attack
static int sacrificeOf(Skill skill)
{
    // At least 1, so that a small share rounded down to 0 still costs something.
    return std::max(rateOf(skill.team().getHp(), skill.data.magnification_1), 1);
}

static bool survivesSacrifice(Skill skill)
{
    // Strictly more, so the team keeps at least 1 HP. With 1 HP left the sacrifice is 1 as well,
    // and the skill is refused.
    return skill.team().getHp() > sacrificeOf(skill);
}

static void attackBySacrifice(Skill skill)
{
    // Taken once, before the damage: sacrificeOf reads the current HP, and the attack has to be
    // based on what was really given.
    const int sacrifice = sacrificeOf(skill);
    skill.team().addDamageFromMyChrSkill(sacrifice);
    skill.user.skillAttack({.region = skill.user.getMainAttri() | skill.user.getSubAttri(),
        .attack = rateOf(sacrifice, skill.data.magnification_2)});
}

std::span<const ActiveSkillKind> oneEnemySkills()
{
    static constexpr ActiveSkillKind KINDS[] = {
        {2, always, attack<byAttack>},
        {4, always, attack<byValue>},
        {6, always, attackPastDefence<byAttack>},
        {8, always, attackPastDefence<byValue>},
        {11, always, attack<byNeed>},
        {12, always, drain},
        {13, always, gamble},
        {54, survivesSacrifice, attackBySacrifice},
        {74, always, attackSeveralTimes<byValue>},
        {75, always, attackSeveralTimes<byAttack>},
    };
    return KINDS;
}
