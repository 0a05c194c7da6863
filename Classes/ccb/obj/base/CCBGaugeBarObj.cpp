/*
 * Shows a percentage by stretching the sprite sideways. As in the counting label, a timer advances
 * a CountRun, draws its value and reports the arrival to the delegate.
 */
#include "ccb/obj/base/CCBGaugeBarObj.h"

#include "ccb/LayoutClass.h"

#include <algorithm>

LAYOUT_CLASS(CCBGaugeBarObj);

static constexpr float STEP = 0.01f; // seconds
static constexpr int FULL = 100;

void CCBGaugeBarObj::enter()
{
    Sprite::enter();
    scheduleEvery({this, &CCBGaugeBarObj::countUp}, STEP);
}

void CCBGaugeBarObj::setActionToPercent(int target, float seconds)
{
    // Cut before the run starts: adding 30 to a target of 90 runs to 100, not 120.
    m_count.runTo(std::min(target, FULL), seconds);
    setVisible(true);
}

void CCBGaugeBarObj::setActionPercent(int percent)
{
    m_count.rest(std::min(percent, FULL));
    setVisible(true);
    setPercent(percent);
}

void CCBGaugeBarObj::setPercent(int percent)
{
    m_count.shown = std::min(percent, FULL);
    // The cast keeps the fraction: 25 gives 0.25, where whole numbers would give 0 for everything
    // below 100.
    setScaleX(static_cast<float>(m_count.shown) / FULL);
}

void CCBGaugeBarObj::clear()
{
    m_count.rest(0);
    setPercent(0);
}

void CCBGaugeBarObj::countUp(float seconds)
{
    const bool hasArrived = m_count.step(seconds);
    setPercent(m_count.shown);
    if (hasArrived && m_delegate)
        m_delegate->CCBGaugeBarObjCountUpEnd(this);
}
