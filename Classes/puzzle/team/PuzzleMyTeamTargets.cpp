// Who attacks whom. All targets are chosen before the first member sets out, as if the hits had landed already.
#include "common/QNCommon.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "puzzle/team/PuzzleMyTeam.h"
#include "puzzle/tutorial/PuzzleTutorial.h"

#include <algorithm>
#include <tuple>
#include <utility>

// Returns the index of the enemy to hit, or -1 when none is alive. With simulation set, life and
// HP are the simulated ones, so hits that chooseTargets() has already planned count as landed.
int PuzzleMyTeam::getEnemyChrNoForAttackOneTarget(
    int attri, int attack, bool simulation, const PuzzleEnemyTeam& enemies) const
{
    const auto isAlive = [&](const PuzzleEnemyChr& enemy) {
        return simulation ? enemy.isAliveSimulation() : enemy.isAlive();
    };
    const int chosen = m_battle.getTargetIndex();
    const PuzzleEnemyChr* target = enemies.getEnemyMonsFromIndex(chosen);
    // The player's choice goes before the ranking as long as that enemy lives. During the
    // tutorial's attack on the boss it holds even when the planned hits have already killed it.
    if (target && (isAlive(*target) || m_battle.tutorial().isTutorial1AttackBoss()))
        return chosen;

    // An enemy that this hit kills comes first: one that the attribute is strong against, then the toughest. Otherwise
    // the one that loses most. Between equals the one that attacks sooner, then the first.
    using Rank = std::tuple<bool, int, double, int>; // the lowest wins
    Rank best;
    int found = -1;
    for (const auto& enemy : enemies.getEnemyMons()) {
        if (!isAlive(*enemy))
            continue;
        const int strength = m_battle.getAffinityAttack(attri, enemy->getMainAttri(), attack);
        const int damage = enemy->calcDamageWithDefense({.attack = strength});
        const int hp = simulation ? enemy->getSimulation_hp() : enemy->getHp();
        // The cast keeps the fraction. A killing hit of 100 gives 2.0 against 50 HP and 1.25
        // against 80; the lower rank wins, so the enemy with 80 is taken. A hit of 30 that kills
        // neither gives -0.3 against 100 HP and -0.75 against 40, so the enemy with 40 is taken.
        const double share = static_cast<double>(damage) / hp;
        const bool kills = damage >= hp;
        const bool strong = kills && m_battle.isAffinityRegion(attri, enemy->getMainAttri()) == 1;
        const Rank rank{!kills, strong ? -strength : 0, kills ? share : -share, enemy->getRestAttackTurn()};
        // The strict comparison keeps the earlier enemy on a full tie.
        if (found < 0 || rank < best) {
            best = rank;
            found = enemy->getMonsIndex();
        }
    }
    return found;
}

// Counts the living enemies while one of them covers the others, and gives 0 when nobody does.
int PuzzleMyTeam::countShielded(const PuzzleEnemyTeam& enemies)
{
    if (enemies.getUseCoverUpEnemyIndex() == -1)
        return 0;
    return static_cast<int>(
        std::ranges::count_if(enemies.getEnemyMons(), [](const auto& enemy) { return enemy->isAlive(); }));
}

void PuzzleMyTeam::chooseTargets(PuzzleEnemyTeam& enemies)
{
    const int shielded = countShielded(enemies);
    for (const auto& enemy : enemies.getEnemyMons())
        enemy->resetSimulationParam();

    int target = 0;
    for (const bool sub : {false, true}) {
        for (PuzzleMyChr* member : present()) {
            PuzzleMyChrParam& param = sub ? member->subParam : member->mainParam;
            if (param.attackNum < 0)
                continue;
            // Under cover an attack on all becomes a single hit with the damage of all: 200
            // against 3 living enemies turns into 600. exchange() clears the flag at once, so
            // choosing again cannot multiply a second time.
            if (shielded > 0 && std::exchange(param.allAttack, false))
                param.addAttackDamage *= shielded;
            const int attri = sub ? member->getSubAttri() : member->getMainAttri();
            const int free = getEnemyChrNoForAttackOneTarget(attri, param.addAttackDamage, true, enemies);
            if (free >= 0) // otherwise all are dead, and it follows the one before
                target = free;
            param.attackEnemyNo = target;
            PuzzleEnemyChr& enemy = *enemies.getEnemyMonsFromIndex(target);
            const int strength = m_battle.getAffinityAttack(attri, enemy.getMainAttri(), param.addAttackDamage);
            // Whoever chooses later sees this damage. Two hits of 100 against enemies with 100 and
            // 80 HP therefore go one to each, not both to the first.
            enemy.addSimulationDamage(enemy.calcDamageWithDefense({.attack = strength}));
        }
    }
}

void PuzzleMyTeam::initTypeAttack()
{
    for (PuzzleMyChr* member : present())
        member->initAttackNum();
    rollFinishers();
}

// The next ones take their places in the order and their targets: all who join no finisher, then one finisher after the
// other. False when nobody is left, or no enemy.
bool PuzzleMyTeam::chooseAttack(PuzzleEnemyTeam& enemies)
{
    if (enemies.checkAllHpZero())
        return false;
    int next = 0;
    for (PuzzleMyChr* member : present()) {
        if (!member->joinsFinisher)
            next = member->setMainAttackNum(next);
    }
    for (PuzzleMyChr* member : present())
        next = member->setSubAttackNum(next);

    // A next that is still 0 means that no main or sub attack took a place. Only then is it a
    // finisher's turn.
    PuzzleMyChr* finisher = next == 0 ? nextFinisher() : nullptr;
    if (next == 0 && !finisher)
        return false;
    chooseTargets(enemies);
    if (!finisher)
        return true;
    // tryAttack() passes a copy of the enemies, and its finishers must not appear on the screen.
    if (&enemies == m_battle.getEnemyTeam())
        showFinisher(*finisher);
    joinAttacks(*finisher, enemies);
    return true;
}

bool PuzzleMyTeam::setTypeAttack()
{
    if (chooseAttack(*m_battle.getEnemyTeam())) {
        for (PuzzleMyChr* member : present())
            member->setOut();
        return true;
    }
    for (PuzzleMyChr* member : present()) { // whoever comes too late
        member->resetMainAttack();
        member->resetSubAttack();
        member->actionOutDamageNum();
    }
    return false;
}

// Plays the whole attack on a copy of the enemies and returns the copy as the attack leaves it.
// The caller owns it.
std::unique_ptr<PuzzleEnemyTeam> PuzzleMyTeam::tryAttack()
{
    std::unique_ptr<PuzzleEnemyTeam> copy = m_battle.getEnemyTeam()->copyTeamForSimulation();
    std::vector<std::pair<PuzzleMyChrParam, PuzzleMyChrParam>> gathered;
    // chooseTargets() changes these values, so they are kept here and put back below; otherwise
    // the real attack would start from used ones. The order of m_members has to match the index of
    // getMyChr().
    for (const auto& member : m_members)
        gathered.emplace_back(member->mainParam, member->subParam);

    initTypeAttack();
    while (chooseAttack(*copy)) {
        for (PuzzleMyChr* member : present())
            member->startMainAttack(*copy, true);
        for (PuzzleMyChr* member : present())
            member->startSubAttack(*copy, true);
    }

    for (int i = 0; i < MEMBERS; ++i)
        std::tie(getMyChr(i)->mainParam, getMyChr(i)->subParam) = gathered[i];
    return copy;
}

void PuzzleMyTeam::calcAttackBeforeAttackResult()
{
    const std::unique_ptr<PuzzleEnemyTeam> result = tryAttack();
    m_battle.setCalcEnemyTeam(result.get());
    m_battle.localSave(PuzzleSaveManager::ATTACK_CALCULATED);
    // The battle was given a bare pointer, and the result dies at the end of this method, so the
    // pointer is taken back after the save.
    m_battle.setCalcEnemyTeam(nullptr);
}
