// Finishers: members with the same weapon join one of them, and their attacks arrive with its own.
#include "common/QNCommon.h"
#include "puzzle/team/PuzzleMyTeam.h"
#include "save/CharacterParameter.h"

#include <algorithm>
#include <array>

static constexpr int LEVELS = 3, CHARGES_MAX = 16;

// Percent for each level, by the charges of the members together: from 1 to CHARGES_MAX
static constexpr int CHANCES[LEVELS][CHARGES_MAX] = {
    {0, 0, 0, 0, 0, 0, 100, 100, 100, 100, 100, 100, 100, 100, 100, 100},
    {0, 0, 0, 0, 0, 0, 10, 20, 30, 40, 100, 100, 100, 100, 100, 100},
    {0, 0, 0, 0, 0, 0, 0, 5, 10, 15, 20, 25, 30, 40, 50, 100},
};

std::vector<PuzzleMyChr*> PuzzleMyTeam::attackersLike(const PuzzleMyChr& member) const
{
    std::vector<PuzzleMyChr*> attackers;
    for (PuzzleMyChr* other : present()) {
        if (other->isAbleMainAttack()
            && other->getCharaParam()->getCharType1() == member.getCharaParam()->getCharType1())
            attackers.push_back(other);
    }
    return attackers;
}

// The first member of the attribute that has gathered most
static PuzzleMyChr* strongestOf(const std::vector<PuzzleMyChr*>& attackers)
{
    std::array<int, 6> charges{}; // by the attribute's number
    const auto charge = [&](const PuzzleMyChr* member) -> int& {
        return charges[QNCommon::getRegionIdFromRegion(member->getMainAttri())];
    };
    for (const PuzzleMyChr* member : attackers)
        charge(member) += member->mainParam.dropCnt;
    return *std::ranges::max_element(
        attackers, {}, [&](const PuzzleMyChr* member) { return std::pair(charge(member), -member->getMainAttri()); });
}

void PuzzleMyTeam::rollFinishers()
{
    for (PuzzleMyChr* member : present()) {
        member->joinsFinisher = false;
        member->finisherLevel = 0;
    }
    if (m_invokeWazaFlag == NEVER)
        return;

    PuzzleRandom random(m_turnAttackSeed); // the attack rolls the same when it is tried and when it is done
    for (PuzzleMyChr* member : present()) {
        const std::vector<PuzzleMyChr*> attackers = attackersLike(*member);
        if (attackers.empty() || attackers.front() != member) // one roll for each weapon
            continue;
        int charges = member->finisherCharge;
        for (const PuzzleMyChr* attacker : attackers)
            charges += attacker->mainParam.dropCnt;
        if (charges <= 1)
            continue;
        const int roll = random.next() % 100;
        int level = LEVELS;
        while (level > 0 && m_invokeWazaFlag == BY_CHANCE
               && roll >= CHANCES[level - 1][std::min(charges, CHARGES_MAX) - 1])
            --level;
        if (level == 0)
            continue;
        strongestOf(attackers)->finisherLevel = level;
        for (PuzzleMyChr* attacker : attackers)
            attacker->joinsFinisher = true;
    }
}

// Its members have their places in the order then. Null when none is left.
PuzzleMyChr* PuzzleMyTeam::nextFinisher()
{
    for (PuzzleMyChr* member : present()) {
        if (member->finisherLevel == 0 || !member->isAbleMainAttack())
            continue;
        int next = 0;
        for (PuzzleMyChr* attacker : attackersLike(*member))
            next = attacker->setMainAttackNum(next);
        return member;
    }
    return nullptr;
}

void PuzzleMyTeam::joinAttacks(PuzzleMyChr& finisher)
{
    for (PuzzleMyChr* attacker : attackersLike(finisher))
        finisher.stockOtherMyChrAttack(*attacker);
    finisher.mainParam.attackNum = 0;
}
