/*
 * Draws a number that a CountRun moves towards its target. A timer set on entering advances the
 * run, redraws the text, and tells the delegate when the target is reached.
 */
#include "ccb/obj/base/CCBCountNumObj.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "common/QNCommon.h"

LAYOUT_CLASS(CCBCountNumObj);

static constexpr float STEP = 0.01f; // seconds

void CCBCountNumObj::enter()
{
    BitmapLabel::enter();
    scheduleEvery({this, &CCBCountNumObj::countUp}, STEP);
}

void CCBCountNumObj::exit()
{
    m_delegate = nullptr;
    BitmapLabel::exit();
}

void CCBCountNumObj::setActionAddNumber(int add, float seconds)
{
    // Adds to the target, not to the number shown: with 40 shown on the way to 100, adding 50
    // leads to 150.
    m_count.runTo(m_count.target + add, seconds);
    setVisible(true);
}

void CCBCountNumObj::setActionNumber(int number)
{
    m_count.rest(number);
    setVisible(true);
    setNumber(number);
}

void CCBCountNumObj::setNumber(int number)
{
    // Leaves the target as it is, so a later setActionAddNumber doesn't start from this number.
    m_count.shown = number;
    const std::string digits =
        m_format == FORMAT_THOUSANDS ? QNCommon::stringThousandsSeparator(number) : std::to_string(number);
    setText(m_firstLabel + digits + m_lastLabel);
}

void CCBCountNumObj::clear()
{
    m_count.rest(0);
    setNumber(0);
}

void CCBCountNumObj::setFormatType(CountNumFormatType type)
{
    m_format = type;
    setNumber(m_count.shown);
}

void CCBCountNumObj::countUp(float seconds)
{
    if (m_count.running && m_count.added != 0)
        tick(seconds);
    const bool hasArrived = m_count.step(seconds);
    setNumber(m_count.shown);
    // Reported last, after the final number is drawn, because the delegate may start the next
    // count here.
    if (hasArrived && m_delegate)
        m_delegate->CCBCountUpNumObjCountUpEnd(this);
}

void CCBCountNumObj::tick(float seconds)
{
    static constexpr float INTERVAL = 1.0f / 60;

    if (!m_countSeOn)
        return;
    m_untilTick -= seconds;
    if (m_untilTick >= 0)
        return;
    playSe(m_countSe);
    // With steps of 0.01 seconds the sound comes at every second step: 0.0167 falls to 0.0067,
    // then below zero.
    m_untilTick = INTERVAL;
}
