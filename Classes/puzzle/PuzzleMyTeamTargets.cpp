// Who attacks whom. All targets are chosen before the first member sets out, as if the hits had landed already.
#include "common/QNCommon.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleMyTeam.h"
#include "puzzle/PuzzleSaveManager.h"
#include "puzzle/PuzzleTutorial.h"

#include <tuple>

int PuzzleMyTeam::getEnemyChrNoForAttackOneTarget(
    int attri, int attack, bool simulation, const PuzzleEnemyTeam& enemies) const
{
    const auto isAlive = [&](const PuzzleEnemyChr& enemy) {
        return simulation ? enemy.isAliveSimulation() : enemy.isAlive();
    };
    const int chosen = m_battle.getTargetIndex();
    const PuzzleEnemyChr* target = enemies.getEnemyMonsFromIndex(chosen);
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
        const double share = static_cast<double>(damage) / hp;
        const bool kills = damage >= hp;
        const bool strong = kills && m_battle.isAffinityRegion(attri, enemy->getMainAttri()) == 1;
        const Rank rank{!kills, strong ? -strength : 0, kills ? share : -share, enemy->getRestAttackTurn()};
        if (found < 0 || rank < best) {
            best = rank;
            found = enemy->getMonsIndex();
        }
    }
    return found;
}

void PuzzleMyTeam::initTypeAttack()
{
    for (PuzzleMyChr* member : present())
        member->initAttackNum();
}

// False when nobody attacks.
bool PuzzleMyTeam::chooseTargets(PuzzleEnemyTeam& enemies)
{
    int next = 0;
    for (PuzzleMyChr* member : present())
        next = member->setMainAttackNum(next);
    for (PuzzleMyChr* member : present())
        next = member->setSubAttackNum(next);

    // An enemy that shields the others takes an attack on all of them alone, as often as there are enemies.
    const bool isShielded = enemies.getUseCoverUpEnemyIndex() != -1;
    const int alive = enemies.getAliveMonsCnt();
    for (const auto& enemy : enemies.getEnemyMons())
        enemy->resetSimulationParam();

    int target = 0;
    for (const bool sub : {false, true}) {
        for (PuzzleMyChr* member : present()) {
            PuzzleMyChrParam& param = sub ? member->subParam : member->mainParam;
            if (param.attackNum < 0)
                continue;
            if (isShielded && std::exchange(param.allAttack, false))
                param.addAttackDamage *= alive;
            const int attri = sub ? member->getSubAttri() : member->getMainAttri();
            const int free = getEnemyChrNoForAttackOneTarget(attri, param.addAttackDamage, true, enemies);
            if (free >= 0) // otherwise all are dead, and it follows the one before
                target = free;
            param.attackEnemyNo = target;
            PuzzleEnemyChr& enemy = *enemies.getEnemyMonsFromIndex(target);
            const int strength = m_battle.getAffinityAttack(attri, enemy.getMainAttri(), param.addAttackDamage);
            enemy.addSimulationDamage(enemy.calcDamageWithDefense({.attack = strength}));
        }
    }
    return next > 0;
}

bool PuzzleMyTeam::setTypeAttack()
{
    PuzzleEnemyTeam& enemies = *m_battle.getEnemyTeam();
    if (enemies.checkAllHpZero()) {
        for (PuzzleMyChr* member : present()) {
            member->resetMainAttack();
            member->resetSubAttack();
            member->actionOutDamageNum();
        }
        return false;
    }
    if (!chooseTargets(enemies))
        return false;
    for (PuzzleMyChr* member : present()) {
        if (member->isAbleMainAttack() || member->isAbleSubAttack())
            member->setState(PuzzleMyChr::LAUNCH);
    }
    return true;
}

void PuzzleMyTeam::calcAttackBeforeAttackResult()
{
    const std::unique_ptr<PuzzleEnemyTeam> copy = m_battle.getEnemyTeam()->copyTeamForSimulation();
    if (!copy->checkAllHpZero() && chooseTargets(*copy)) {
        for (PuzzleMyChr* member : present())
            member->startMainAttack(*copy, true);
        for (PuzzleMyChr* member : present())
            member->startSubAttack(*copy, true);
    }
    m_battle.setCalcEnemyTeam(copy.get());
    m_battle.localSave(PuzzleSaveManager::ATTACK_CALCULATED);
    m_battle.setCalcEnemyTeam(nullptr);
}
