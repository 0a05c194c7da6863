/*
 * Works out points on demand from a stored count and the time since the server counted, so no
 * timer has to run. The derived counters override only healTime and healClock and share the
 * arithmetic. setMaxPts has to come before setPts or a read, because counts are clamped to the
 * maximum, which starts at 0.
 */
#include "save/ElapsedTimePts.h"

#include "common/QNCommon.h"

#include <algorithm>

void ElapsedTimePts::initialize(int secondsPerPoint)
{
    // Must not be 0, because the elapsed time is divided by it.
    interval = secondsPerPoint;
    storedPts = 0;
}

void ElapsedTimePts::setMaxPts(int points)
{
    maxPts = points;
}

int ElapsedTimePts::getModifiedMaxPts()
{
    return maxPts;
}

int ElapsedTimePts::chkPts(int points)
{
    return points < 0 ? 0 : std::min(points, maxPts);
}

int ElapsedTimePts::getPts()
{
    return getPtsForFixingPts(storedPts);
}

int ElapsedTimePts::getPtsForFixingPts(int points)
{
    return getPtsForFixingPts2(points, healTime());
}

int ElapsedTimePts::getPtsForFixingPts2(int points, int64_t healTime)
{
    // Only whole intervals count: 5 points, 700 seconds and an interval of 300 give 5 + 2 = 7, if
    // the maximum allows.
    return chkPts(static_cast<int>(points + (QNCommon::getServerClock() - healTime) / interval));
}

int ElapsedTimePts::getPtsUpRemainTime()
{
    return getPtsUpRemainTime2(healTime());
}

int ElapsedTimePts::getPtsUpRemainTime2(int64_t healTime)
{
    // On an exact multiple this is a full interval, not 0: with an interval of 300, 600 seconds
    // give 300 and 700 give 200.
    return static_cast<int>(interval - (QNCommon::getServerClock() - healTime) % interval);
}

void ElapsedTimePts::setPts(int points)
{
    storedPts = chkPts(points);
    setLastModDate(healClock());
}

void ElapsedTimePts::setLastModDate(int64_t time)
{
    lastModDate = time < 0 ? healClock() : time;
}

void ElapsedTimePts::addPts(int points)
{
    setPts(getPts() + points);
}

int64_t ElapsedTimePts::getLastModDate()
{
    return lastModDate;
}

int64_t ElapsedTimePts::getFullRecvMSecLeft()
{
    return std::max<int64_t>(0, lastModDate + int64_t{interval} * (maxPts - storedPts) - healClock());
}

int64_t ElapsedTimePts::getFullRecvDate()
{
    return healClock() + getFullRecvMSecLeft();
}

int64_t ElapsedTimePts::healTime() const
{
    return QNCommon::m_staminaHealClock.time;
}

int64_t ElapsedTimePts::healClock() const
{
    return QNCommon::getStaminaHealClock();
}

int64_t BpElapsedTimePts::healTime() const
{
    return QNCommon::m_battlePointHealClock.time;
}

int64_t BpElapsedTimePts::healClock() const
{
    return QNCommon::getBattlePointHealClock();
}

int64_t OrbElapsedTimePts::healTime() const
{
    return QNCommon::m_orbHealClock.time;
}

int64_t OrbElapsedTimePts::healClock() const
{
    return QNCommon::getOrbHealClock();
}
