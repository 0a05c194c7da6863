/*
 * Answers for stamina, battle points and orbs, each kept by its own counter that works out growth
 * over time. The plain getters and setters first copy the maximum from the player block into the
 * counter. The ForFixing and remaining-time calls go straight to the counter and work with the
 * maximum it already has.
 */
#include "framework/QNSaveDataManager.h"

// A counter reads its maximum from the player block before each use.
template <class Counter>
static Counter& withMaximum(Counter& counter, const QNSaveDataManager& save, int SavePlayerData::*maximum)
{
    // The member pointer picks which maximum is meant. It is fetched anew each time because a
    // server reply can replace the player block between two calls.
    SavePlayerData player;
    save.getPlayerData(&player);
    counter.setMaxPts(player.*maximum);
    return counter;
}

int QNSaveDataManager::getStamina()
{
    return withMaximum(m_staminaPts, *this, &SavePlayerData::staminaMax).getPts();
}

void QNSaveDataManager::setStamina(int points)
{
    // The maximum goes in before the points, here and in the other setters.
    withMaximum(m_staminaPts, *this, &SavePlayerData::staminaMax).setPts(points);
}

int QNSaveDataManager::getStaminaForFixing(int points)
{
    return m_staminaPts.getPtsForFixingPts(points);
}

int QNSaveDataManager::getStaminaUpRemainTime()
{
    return m_staminaPts.getPtsUpRemainTime();
}

int QNSaveDataManager::getBattlePoint()
{
    return withMaximum(m_battlePointPts, *this, &SavePlayerData::battle_pointMax).getPts();
}

void QNSaveDataManager::setBattlePoint(int points)
{
    withMaximum(m_battlePointPts, *this, &SavePlayerData::battle_pointMax).setPts(points);
}

int QNSaveDataManager::getBattlePointForFixing(int points)
{
    return m_battlePointPts.getPtsForFixingPts(points);
}

// Counts from the given heal time instead of the counter's own.
int QNSaveDataManager::getBattlePointForFixing2(int points, int64_t healTime)
{
    return m_battlePointPts.getPtsForFixingPts2(points, healTime);
}

int QNSaveDataManager::getBattlePointUpRemainTime()
{
    return m_battlePointPts.getPtsUpRemainTime();
}

int QNSaveDataManager::getBattlePointUpRemainTime2(int64_t healTime)
{
    return m_battlePointPts.getPtsUpRemainTime2(healTime);
}

int QNSaveDataManager::getOrb()
{
    return withMaximum(m_orbPts, *this, &SavePlayerData::orbMax).getPts();
}

void QNSaveDataManager::setOrb(int points)
{
    withMaximum(m_orbPts, *this, &SavePlayerData::orbMax).setPts(points);
}

int QNSaveDataManager::getOrbForFixing(int points)
{
    return m_orbPts.getPtsForFixingPts(points);
}

int QNSaveDataManager::getOrbForFixing2(int points, int64_t healTime)
{
    return m_orbPts.getPtsForFixingPts2(points, healTime);
}

int QNSaveDataManager::getOrbUpRemainTime()
{
    return m_orbPts.getPtsUpRemainTime();
}

// Likewise for a heal time that the caller supplies.
int QNSaveDataManager::getOrbUpRemainTime2(int64_t healTime)
{
    return m_orbPts.getPtsUpRemainTime2(healTime);
}
