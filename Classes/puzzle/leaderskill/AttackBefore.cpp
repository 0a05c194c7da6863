// What leaders give for the drag that the player has just done.
#include "framework/QNMasterDataManager.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/leaderskill/LeaderSkill.h"
#include "save/CharacterParameter.h"

#include <algorithm>
#include <bit>

using Skill = const LeaderSkill&;
using Attack = const AttackBefore&;

// Takes any member and reports success, whereas the two below pass on whether the member matched
// the skill's set.
static bool raise(Skill skill, PuzzleMyChr& member, float rate)
{
    member.addAtkUpPercentage(rate, skill.flag());
    return true;
}

static bool raiseAttributes(Skill skill, PuzzleMyChr& member, float rate)
{
    return member.atkUpPercentageMixRegionMatch(skill.data.region_set, rate, skill.flag());
}

static bool raiseWeapons(Skill skill, PuzzleMyChr& member, float rate)
{
    return member.atkUpPercentageTypeMatchMore(skill.data.type_set, rate, skill.flag());
}

// A leader who gets this rate moves with those whom he has raised, also when he has not attacked himself.
static constexpr float UNCHANGED = 1;

using Raise = bool (*)(Skill skill, PuzzleMyChr& member, float rate);

// Members who attacked get the rate. The leader shows it when one did.
static bool raiseAttackers(Skill skill, float rate, Raise raiseMember = raise)
{
    bool acted = false;
    for (PuzzleMyChr* member : skill.team().present())
        acted |= member->hasAttacked() && raiseMember(skill, *member, rate);
    if (acted)
        skill.leader.forceLeaderSkillShow();
    return acted;
}

static bool atHighHp(Skill skill, Attack)
{
    // The team's rate is compared with the raw field, while betweenHp() below turns its fields
    // into factors to compare them with hpPart(). The two scales must not be mixed.
    return skill.team().getHpRate() >= skill.data.magnification_1
           && raiseAttackers(skill, factorOf(skill.data.magnification_2));
}

static bool betweenHp(Skill skill, Attack)
{
    const float hp = skill.hpPart();
    // Both limits are included, so HP exactly at either end still counts.
    return factorOf(skill.data.magnification_1) <= hp && hp <= factorOf(skill.data.magnification_2)
           && raiseAttackers(skill, factorOf(skill.data.magnification_3));
}

template <class Trait>
static bool manyKinds(Skill skill, Trait trait)
{
    // Each attacker adds the bits of his trait, and equal traits fall together. Traits 1, 4 and 4
    // give 5, which has two bits set: enough for a value of 2 but not of 3.
    unsigned seen = 0;
    for (const PuzzleMyChr* member : skill.team().present())
        seen |= member->hasAttacked() ? trait(*member) : 0u;
    if (std::popcount(seen) < skill.data.value)
        return false;
    // raiseAttackers() leaves out a leader who has not attacked, so he gets the rate here. One who
    // has attacked gets it only there, and thus not twice.
    if (!skill.leader.hasAttacked())
        raise(skill, skill.leader, factorOf(skill.data.magnification_1));
    return raiseAttackers(skill, factorOf(skill.data.magnification_1));
}

static bool manyAttributes(Skill skill, Attack)
{
    return manyKinds(skill, [](const PuzzleMyChr& member) { return static_cast<unsigned>(member.getMainAttri()); });
}

static bool manyWeapons(Skill skill, Attack)
{
    return manyKinds(skill, [](const PuzzleMyChr& member) {
        return QNMasterDataManager::getCharacterTypeBit(member.getCharaParam()->getCharType1());
    });
}

static bool allAttributes(Skill skill, Attack)
{
    // Begins with all wanted attributes and strikes out those that attacked. A set of 5 with
    // attackers of 1 and 4 goes from 5 to 4 to 0, and only 0 passes.
    int missing = skill.data.region_set;
    for (const PuzzleMyChr* member : skill.team().present()) {
        if (member->hasAttacked())
            missing &= ~member->getMainAttri();
    }
    if (missing)
        return false;
    // Everybody present is raised, also those who did not attack, so raiseAttackers() would not do
    // here.
    for (PuzzleMyChr* member : skill.team().present())
        raise(skill, *member, factorOf(skill.data.magnification_1));
    skill.leader.forceLeaderSkillShow();
    return true;
}

static bool evenAndOddCombos(Skill skill, Attack attack)
{
    // Odd counts take the second rate and even ones the first. A count of 0 would pass as even,
    // which is why the next step asks for at least 1.
    const int rate = attack.combo % 2 ? skill.data.magnification_2 : skill.data.magnification_1;
    return attack.combo >= 1 && raiseAttackers(skill, factorOf(rate));
}

static bool manyCombos(Skill skill, Attack attack)
{
    return attack.combo >= skill.data.value && raiseAttackers(skill, factorOf(skill.data.magnification_1));
}

static bool laterWaves(Skill skill, Attack)
{
    const int wave = skill.battle().getBattleCnt();
    // At count 0 there is nothing to give yet, and the skill reports that it did not act.
    if (wave < 1)
        return false;
    // Grows by the same step with each wave: a factor of 0.5 gives 1.5 at count 1 and 2 at count
    // 2.
    const float rate = factorOf(skill.data.magnification_1) * static_cast<float>(wave) + 1;
    constexpr int NOBODY = 0; // is named again: the wave's beginning has shown the skill
    const bool acted = raiseAttackers(skill, rate, [](Skill skill, PuzzleMyChr& member, float rate) {
        // A region of 0 sets no condition, so every attacker is raised; otherwise the member's
        // match decides whether the skill acted.
        if (skill.data.region != 0)
            return member.atkUpPercentageMultiRegionMatch(skill.data.region, rate, NOBODY);
        member.addAtkUpPercentage(rate, NOBODY);
        return true;
    });
    if (acted)
        skill.leader.addAtkUpPercentage(UNCHANGED, NOBODY);
    return acted;
}

// Fewer drops are enough for a finisher.
static bool chargeFinishers(Skill skill, Attack)
{
    // Added to what is already there, so the charges of two leaders sum up. Whether a member has
    // attacked plays no part.
    for (PuzzleMyChr* member : skill.team().present())
        member->finisherCharge += skill.data.value;
    skill.leader.forceLeaderSkillShow();
    return true;
}

// The team pays with a part of its HP, but never with the last one.
static bool forHp(Skill skill, Attack attack)
{
    PuzzleMyTeam& team = skill.team();
    // With 1 HP there is nothing left to pay with, so the skill is refused before anybody is
    // raised.
    if (team.getHp() <= 1)
        return false;
    for (PuzzleMyChr* member : team.present())
        raise(skill, *member, factorOf(skill.data.magnification_2));
    skill.leader.forceLeaderSkillShow();
    skill.show();
    // The price is a part of the maximum, capped at one below the present HP: a price of 300 at
    // 100 HP takes 99 and leaves 1.
    team.addDamageFromMyChrSkill(std::min(rateOf(team.getHpMax(), skill.data.magnification_1), team.getHp() - 1));
    skill.speak(attack.voiced);
    return true;
}

template <Raise RAISE>
static bool always(Skill skill, Attack)
{
    // A second rate below 0 means that the skill has no gift for the attack.
    return skill.data.magnification_2 >= 0 && raiseAttackers(skill, factorOf(skill.data.magnification_2), RAISE);
}

// A rate that grows with something counted, from `first` at `from` to `last` at `to`
template <class Real>
static Real growing(int count, int from, int to, Real first, Real last)
{
    // The second test also keeps the division below from a span of 0. Counts under `from` are not
    // held back and would fall below `first`, so callers refuse them beforehand. From 3 to 5 with
    // rates 1.5 to 2.5, a count of 4 gives 2.
    if (count >= to || to <= from)
        return last;
    return first + (last - first) / static_cast<Real>(to - from) * static_cast<Real>(count - from);
}

// A little more with each combo, and all of it from `value` combos on
template <Raise RAISE>
static bool eachCombo(Skill skill, Attack attack)
{
    const MasterLeaderSkillData& data = skill.data;
    if (attack.combo < 1)
        return false;
    // The division comes first and drops its remainder. With 50 above FULL_RATE and a value of 4
    // each combo adds 12, so three give 36 and the fourth jumps to the full 50. The division runs
    // only when `value` exceeds a combo count of at least 1, so it cannot be by 0.
    const int rate = attack.combo < data.value
                         ? attack.combo * ((data.magnification_1 - FULL_RATE) / data.value) + FULL_RATE
                         : data.magnification_1;
    const bool acted = raiseAttackers(skill, factorOf(rate), RAISE);
    if (acted)
        RAISE(skill, skill.leader, UNCHANGED);
    return acted;
}

template <Raise RAISE>
static bool combosFrom(Skill skill, Attack attack)
{
    const MasterLeaderSkillData& data = skill.data;
    if (attack.combo < data.value_2)
        return false;
    // Here value_2 is where the growth begins and `value` where it ends, the other way round than
    // in bySize().
    const float rate =
        growing(attack.combo, data.value_2, data.value, factorOf(data.magnification_2), factorOf(data.magnification_1));
    return raiseAttackers(skill, rate, RAISE);
}

// The longest line or the largest group of the drag
static bool bySize(Skill skill, int size)
{
    const MasterLeaderSkillData& data = skill.data;
    if (size < 1 || size < data.value)
        return false;
    double rate = data.magnification_2;
    // A value of -1 means no smallest size: the rate then climbs from FULL_RATE in proportion to
    // the size. With a value_2 of 5 and 100 above FULL_RATE, a size of 2 adds 40. Otherwise it
    // runs from the first rate at `value` to the second at value_2, and larger sizes keep the
    // second.
    if (data.value != -1)
        rate = growing<double>(size, data.value, data.value_2, data.magnification_1, data.magnification_2);
    else if (size < data.value_2)
        rate = (data.magnification_2 - FULL_RATE) / data.value_2 * size + FULL_RATE;
    // Divided here and not by factorOf(), which takes an int and would cut off the fraction of the
    // rate.
    return raiseAttackers(skill, static_cast<float>(rate / FULL_RATE), raiseAttributes);
}

static bool longRow(Skill skill, Attack)
{
    return bySize(skill, skill.battle().getUnitManager()->getHorizontalAlignMaxNumber());
}

static bool longColumn(Skill skill, Attack)
{
    return bySize(skill, skill.battle().getUnitManager()->getVerticalAlignMaxNumber());
}

static bool largeGroup(Skill skill, Attack)
{
    return bySize(skill, skill.battle().getUnitManager()->getAlignTotalNumber());
}

// Adds the text and the jump to a skill, but only after it has acted, so a refused one stays
// silent.
template <bool act(Skill, Attack)>
static bool announced(Skill skill, Attack attack)
{
    const bool acted = act(skill, attack);
    if (acted)
        skill.show();
    return acted;
}

std::span<const LeaderSkillKind<AttackBefore>> leaderSkills(const AttackBefore&)
{
    // Kinds 47 and 50 stand in the table of BattleBegin too. That one uses their first and third
    // rates for HP and recovery, this one the second for the attack.
    static constexpr LeaderSkillKind<AttackBefore> KINDS[] = {
        {8, atHighHp},
        {23, manyAttributes},
        {24, manyWeapons},
        {27, evenAndOddCombos},
        {30, laterWaves},
        {31, chargeFinishers},
        {32, betweenHp},
        {33, allAttributes},
        {34, manyCombos},
        {45, forHp},
        {47, announced<always<raiseAttributes>>},
        {48, eachCombo<raiseAttributes>},
        {49, combosFrom<raiseAttributes>},
        {50, always<raiseWeapons>},
        {51, eachCombo<raiseWeapons>},
        {52, combosFrom<raiseWeapons>},
        {53, announced<longRow>},
        {54, announced<longColumn>},
        {57, announced<largeGroup>},
    };
    return KINDS;
}
