// What leaders give for one turn, whatever the player does in it.
#include "puzzle/PuzzleManager.h"
#include "puzzle/leaderskill/LeaderSkill.h"

// Calls on the members present without looking at their attribute: the skill's region goes along,
// and atkUpPercentageRegionMatch does the matching. Four kinds in the table share this function.
static bool raiseAttribute(const LeaderSkill& skill, const TurnBegin&)
{
    skill.leader.showLeaderSkillAct();
    for (PuzzleMyChr* member : skill.team().present())
        member->atkUpPercentageRegionMatch(skill.data.region, factorOf(skill.data.magnification_1), skill.flag());
    return true;
}

static bool raiseWeapon(const LeaderSkill& skill, const TurnBegin&)
{
    skill.leader.showLeaderSkillAct();
    for (PuzzleMyChr* member : skill.team().present()) {
        member->atkUpPercentageTypeMatch(
            skill.data.type_1, skill.data.type_2, factorOf(skill.data.magnification_1), skill.flag());
    }
    return true;
}

static bool raisePartners(const LeaderSkill& skill, const TurnBegin&)
{
    // Unlike the other raises here, this one does not call showLeaderSkillAct.
    for (PuzzleMyChr* member : skill.team().present())
        member->addSpecialAtkUpPercentage(factorOf(skill.data.magnification_1), skill.flag());
    return true;
}

// Both attributes of the skill, wherever a member has them
static bool raiseBothAttributes(const LeaderSkill& skill, const TurnBegin&)
{
    skill.leader.showLeaderSkillAct();
    for (PuzzleMyChr* member : skill.team().present())
        member->atkUpPercentageMultiRegionMatch(skill.data.region, factorOf(skill.data.magnification_1), skill.flag());
    return true;
}

// Raises the chosen members by the same factor. The leader shows itself inside the loop, so with
// an empty list nothing shows and the result is false.
static bool raise(const LeaderSkill& skill, const std::vector<PuzzleMyChr*>& members)
{
    for (PuzzleMyChr* member : members) {
        member->addAtkUpPercentage(factorOf(skill.data.magnification_1), skill.flag());
        skill.leader.showLeaderSkillAct();
    }
    return !members.empty();
}

static bool raiseCompanions(const LeaderSkill& skill, const TurnBegin&)
{
    return raise(skill, skill.companions());
}

static bool raiseCategory(const LeaderSkill& skill, const TurnBegin&)
{
    // The category is tested here, since addAtkUpPercentage gets no condition to match against.
    std::vector<PuzzleMyChr*> members;
    for (PuzzleMyChr* member : skill.team().present()) {
        if (member->getCategory() == skill.data.category)
            members.push_back(member);
    }
    return raise(skill, members);
}

// The three callers differ only in the attributes they hand over: the skill's region, its
// region_set, or 0x1F for protectFromAll.
static bool protectFrom(const LeaderSkill& skill, int attributes)
{
    skill.leader.showLeaderSkillAct();
    skill.team().setDamageReduce({attributes, factorOf(skill.data.magnification_1), skill.flag()});
    return true;
}

static bool protectFromOne(const LeaderSkill& skill, const TurnBegin&)
{
    return protectFrom(skill, skill.data.region);
}

static bool protectFromSome(const LeaderSkill& skill, const TurnBegin&)
{
    return protectFrom(skill, skill.data.region_set);
}

static bool protectFromAll(const LeaderSkill& skill, const TurnBegin&)
{
    return protectFrom(skill, 0x1F);
}

// At the start of the battle all skills are charged.
static bool chargeSkills(const LeaderSkill& skill, const TurnBegin& turn)
{
    // Both counts start at 0, so this passes only in the first turn of the first wave, and there
    // only at its start. Without it, members would be charged again in later turns.
    if (skill.battle().getBattleCnt() != 0 || turn.turn != 0 || !turn.atWaveStart)
        return false;
    for (PuzzleMyChr* member : skill.team().present()) {
        // Left out are members who cannot use a skill, whose use_turn is negative, or whose skill
        // is ready already.
        if (member->isAbleExeSkill() && member->getSkillData().use_turn >= 0 && !member->getUseAbleSkill()) {
            member->setRestSkillTurn(0);
            // Has to follow setRestSkillTurn, as it checks the count just set.
            member->checkRestSkillTurn();
        }
    }
    return true;
}

// Pairs the number of a skill kind with its function. The table is static, so the returned span
// stays valid after the call.
std::span<const LeaderSkillKind<TurnBegin>> leaderSkills(const TurnBegin&)
{
    static constexpr LeaderSkillKind<TurnBegin> KINDS[] = {
        {0, raiseAttribute},
        {1, protectFromOne},
        {2, protectFromAll},
        {11, raiseAttribute},
        {13, raiseAttribute},
        {15, raiseAttribute},
        {16, raiseWeapon},
        {19, raiseWeapon},
        {21, raiseWeapon},
        {22, raiseWeapon},
        {25, raisePartners},
        {LeaderSkill::RAISE_ATTACK_BY_AREA, raiseBothAttributes},
        {41, raiseCompanions},
        {42, raiseCategory},
        {56, chargeSkills},
        {59, protectFromSome},
    };
    return KINDS;
}
