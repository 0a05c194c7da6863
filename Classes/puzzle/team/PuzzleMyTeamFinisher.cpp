// Finishers: members with the same weapon join one of them, and their attacks arrive with its own.
#include "common/QNCommon.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleNumbers.h"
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

// The fewest charges with which a level is certain
static int certainCharges(int level)
{
    const auto& chances = CHANCES[level - 1];
    return static_cast<int>(std::ranges::find(chances, 100) - chances) + 1;
}

// A weapon whose three finishers all come sooner gets the bonus of the highest level that it reaches with it.
int PuzzleMyTeam::bonusCharges(int weapon, int charges) const
{
    int bonus = 0;
    for (int level = 1; level <= LEVELS; ++level) {
        MasterFinisherData data;
        if (m_battle.isTutorial() || !finisherTable(weapon, level, &data) || data.kind != COMES_SOONER)
            return 0;
        if (charges >= std::min(certainCharges(level) - data.bonus, CHARGES_MAX - 1))
            bonus = data.bonus;
    }
    return bonus;
}

// It rolls the same when the attack is tried and when it is done.
std::optional<MasterFinisherData> PuzzleMyTeam::addedEffect(const PuzzleMyChr& finisher, FinisherKind kind) const
{
    MasterFinisherData data;
    if (!finisherTable(finisher.getCharaParam()->getCharType1(), finisher.finisherLevel, &data) || data.kind != kind)
        return {};
    PuzzleRandom random(int64_t{m_turnAttackSeed} + finisher.getMonsIndex() + 1);
    return random.next() % 100001 <= data.effect_rate ? std::optional(data) : std::nullopt;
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
        charges += bonusCharges(member->getCharaParam()->getCharType1(), charges);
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
        const bool hitsAll = addedEffect(*member, HITS_ALL).has_value();
        int next = 0;
        for (PuzzleMyChr* attacker : attackersLike(*member)) {
            next = attacker->setMainAttackNum(next);
            attacker->mainParam.allAttack |= hitsAll;
        }
        return member;
    }
    return nullptr;
}

void PuzzleMyTeam::showFinisher(PuzzleMyChr& finisher)
{
    finisher.figure().leadFinisher(true);
    for (const PuzzleMyChr* partner : attackersLike(finisher)) {
        if (partner != &finisher)
            m_battle.addPuzzleObj(view().materialPopUp(partner->getMonsIndex(), finisher.getMonsIndex()));
    }
}

void PuzzleMyTeam::joinAttacks(PuzzleMyChr& finisher, const PuzzleEnemyTeam& enemies)
{
    PuzzleMyChrParam& joined = finisher.mainParam;
    for (PuzzleMyChr* attacker : attackersLike(finisher))
        finisher.stockOtherMyChrAttack(*attacker);
    joined.attackNum = 0;

    // A part of the strongest share follows on all enemies.
    const std::optional<MasterFinisherData> added = addedEffect(finisher, ADDS_ATTACK);
    if (!added)
        return;
    int strongest = joined.addAttackDamage;
    for (const PuzzleAttackParam& share : joined.attackParams)
        strongest = std::max(strongest, share.attack);
    const int shielded = countShielded(enemies);
    joined.attackParams.push_back({.attack = rateOf(strongest, added->bonus) * std::max(shielded, 1),
        .region = finisher.getMainAttri(),
        .targetEnemyNo = shielded > 0 ? enemies.getUseCoverUpEnemyIndex() : enemies.count(),
        .chrNo = finisher.getMonsIndex()});
}
