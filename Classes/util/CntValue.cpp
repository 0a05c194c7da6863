#include "util/CntValue.h"

#include "common/QNCommon.h"

#include <algorithm>
#include <cstdlib>

void CntValue::init(const int* watched, float moveTime)
{
    m_watched = watched;
    m_shown = m_target = *watched;
    m_moveTime = moveTime;
    m_elapsed = 0;
}

bool CntValue::update(float seconds)
{
    if (*m_watched != m_target)
        moveTo(*m_watched);
    return step(seconds);
}

void CntValue::moveTo(int target)
{
    m_target = target;
    m_start = m_shown;
    m_elapsed = 0;
}

// The number is placed before the time advances, so the first frame of a move still shows its start.
bool CntValue::step(float seconds)
{
    if (m_shown == m_target)
        return false;
    m_shown = static_cast<int>(QNCommon::getPosToPosMoveNormal(0, m_elapsed, m_moveTime, m_start, m_target));
    if (m_elapsed >= m_moveTime)
        m_shown = m_target;
    m_elapsed += seconds;
    return true;
}

void CntValueScale::init(const int* watched, float moveTime, int scale)
{
    CntValue::init(watched, moveTime);
    m_scale = scale;
    setValueTarget(scale * *watched);
    setValueDraw(getValueTarget());
    m_changes = 0;
    m_hold = 0;
}

bool CntValueScale::update(float seconds)
{
    static constexpr float HOLD_TIME = 0.03f;

    const int target = m_scale * *getValueP();
    if (target != getValueTarget() || m_reread) {
        moveTo(target);
        m_reread = false;
        if (++m_changes > 1)
            m_hold = HOLD_TIME;
    }
    if (m_hold > 0) {
        m_hold = std::max(m_hold - seconds, 0.0f);
        return false;
    }
    const bool arrives = getTime() >= getMoveTime();
    if (!step(seconds))
        return false;
    if (arrives)
        m_changes = 0;
    return true;
}

void CntChangeValue::init(const int* watched, int lowBound, float timeAtLow, int highBound, float timeAtHigh)
{
    CntValue::init(watched, timeAtLow);
    m_lowBound = lowBound;
    m_timeAtLow = timeAtLow;
    m_highBound = highBound;
    m_timeAtHigh = timeAtHigh;
}

bool CntChangeValue::update(float seconds)
{
    const int value = *getValueP();
    if (value != getValueTarget() && (value > 0 || getValueTarget() > 0)) {
        const int change = std::abs(value - getValueDraw());
        if (change <= m_lowBound)
            setMoveTime(m_timeAtLow);
        else
            setMoveTime(m_timeAtLow
                        - (m_timeAtLow - m_timeAtHigh) * (std::min(change, m_highBound) - m_lowBound)
                              / (m_highBound - m_lowBound));
        moveTo(std::max(value, 0));
    }
    return step(seconds);
}
