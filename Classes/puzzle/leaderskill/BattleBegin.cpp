// What leaders give for the whole battle.
#include "puzzle/PuzzleManager.h"
#include "puzzle/leaderskill/LeaderSkill.h"

// Who is meant: the members of an attribute, of several, of two weapons or of several
using Group = bool (*)(const LeaderSkill& skill, const PuzzleMyChr& member);

static bool isOfAttribute(const LeaderSkill& skill, const PuzzleMyChr& member)
{
    // An exact match with one attribute, whereas the set below is tested bit by bit.
    return member.getMainAttri() == skill.data.region;
}

static bool isOfAttributes(const LeaderSkill& skill, const PuzzleMyChr& member)
{
    // A set of 6 takes members of 2 and of 4. An empty set takes nobody.
    return member.getMainAttri() & skill.data.region_set;
}

static bool isOfWeapon(const LeaderSkill& skill, const PuzzleMyChr& member)
{
    return member.isOfType(skill.data.type_1, skill.data.type_2);
}

static bool isOfWeapons(const LeaderSkill& skill, const PuzzleMyChr& member)
{
    return member.isOfTypes(skill.data.type_set);
}

// Which of the skill's rates counts. One below 0 is no gift.
using Rate = int (*)(const LeaderSkill& skill);

static int first(const LeaderSkill& skill)
{
    return skill.data.magnification_1;
}

static int third(const LeaderSkill& skill)
{
    return skill.data.magnification_3;
}

// Refuses only a rate below 0. It still reports that it acted when no member belongs to the group.
template <Group GROUP, Rate RATE>
static bool raiseHp(const LeaderSkill& skill, const BattleBegin&)
{
    if (RATE(skill) < 0)
        return false;
    for (PuzzleMyChr* member : skill.team().present()) {
        // Multiplies what is already there, so gifts build on one another: two leaders with a
        // factor of 1.5 each make 2.25. Assigning the factor alone would lose the first gift.
        if (GROUP(skill, *member))
            member->setHpUpPercent(member->getHpUpPercent() * factorOf(RATE(skill)));
    }
    return true;
}

template <Group GROUP, Rate RATE>
static bool raiseHeal(const LeaderSkill& skill, const BattleBegin&)
{
    if (RATE(skill) < 0)
        return false;
    for (PuzzleMyChr* member : skill.team().present()) {
        if (!GROUP(skill, *member))
            continue;
        member->setHealUpPercent(member->getHealUpPercent() * factorOf(RATE(skill)));
        // Adds this leader's flag to those already noted, so a second leader does not wipe out the
        // first.
        member->setFromHealUpPercent(member->getFromHealUpPercent() | skill.flag());
    }
    return true;
}

static bool giveTime(const LeaderSkill& skill, const BattleBegin&)
{
    // The time goes to the team as a whole and depends on no group or rate, so this kind always
    // counts as having acted.
    skill.team().setLeaderSkillUnitMoveTimeAdd(skill.data.value, skill.flag());
    return true;
}

static bool giveSurvival(const LeaderSkill& skill, const BattleBegin&)
{
    // The rate is handed over raw, without factorOf(), together with the value and the leader's
    // flag.
    skill.team().setLeaderSkillNature(skill.data.magnification_1, skill.data.value, skill.flag());
    return true;
}

std::span<const LeaderSkillKind<BattleBegin>> leaderSkills(const BattleBegin&)
{
    // A kind may have several rows, and actLeaderSkill() runs each one that matches: kind 12
    // raises HP and recovery with the same rate. Kinds 47 and 50 take the third rate for recovery,
    // so either of their gifts can be left out with a negative rate while the other still works.
    static constexpr LeaderSkillKind<BattleBegin> KINDS[] = {
        {6, giveTime},
        {7, giveSurvival},
        {9, raiseHp<isOfAttribute, first>},
        {10, raiseHeal<isOfAttribute, first>},
        {11, raiseHp<isOfAttribute, first>},
        {12, raiseHp<isOfAttribute, first>},
        {12, raiseHeal<isOfAttribute, first>},
        {13, raiseHeal<isOfAttribute, first>},
        {15, raiseHp<isOfAttribute, first>},
        {15, raiseHeal<isOfAttribute, first>},
        {17, raiseHp<isOfWeapon, first>},
        {18, raiseHeal<isOfWeapon, first>},
        {19, raiseHp<isOfWeapon, first>},
        {20, raiseHp<isOfWeapon, first>},
        {20, raiseHeal<isOfWeapon, first>},
        {21, raiseHeal<isOfWeapon, first>},
        {22, raiseHp<isOfWeapon, first>},
        {22, raiseHeal<isOfWeapon, first>},
        {LeaderSkill::RAISE_HP_BY_AREA, raiseHp<isOfAttribute, first>},
        {47, raiseHp<isOfAttributes, first>},
        {47, raiseHeal<isOfAttributes, third>},
        {50, raiseHp<isOfWeapons, first>},
        {50, raiseHeal<isOfWeapons, third>},
    };
    return KINDS;
}
