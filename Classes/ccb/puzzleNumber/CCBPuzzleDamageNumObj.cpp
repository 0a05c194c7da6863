/*
 * Shows a number and counts it to a new value in even steps over a given time, with frame updates
 * running only during a count. The animated variant passes its calls on to such a number and makes
 * the count last as long as its "add" timeline.
 */
#include "ccb/puzzleNumber/CCBPuzzleDamageNumObj.h"

#include "ccb/LayoutClass.h"
#include "common/QNCommon.h"

LAYOUT_LOADER(CCBPuzzleDamageNumObj);
LAYOUT_LOADER(CCBPuzzleDamageAnimObj);

using namespace engine;

void CCBPuzzleDamageNumObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbNumberLabel", m_label);
}

void CCBPuzzleDamageNumObj::setNumber(int number)
{
    m_label->setText((m_plus ? "+" : "") + m_first + std::to_string(number) + m_last);
}

void CCBPuzzleDamageNumObj::setActionNumber(int number)
{
    clear();
    m_target = number;
    setNumber(number);
    setVisible(true);
}

void CCBPuzzleDamageNumObj::setActionAddNumber(int added, float seconds)
{
    // Starts from the old target even when a count is under way: adding 30 while 100 runs to 150
    // jumps to 150 and goes on to 180.
    m_start = m_target;
    m_target += added;
    m_elapsed = 0;
    m_seconds = seconds;
    setNumber(m_start);
    setVisible(true);
    scheduleUpdate();
}

void CCBPuzzleDamageNumObj::clear()
{
    unscheduleUpdate();
    m_start = m_target = 0;
    setNumber(0);
}

void CCBPuzzleDamageNumObj::update(float seconds)
{
    m_elapsed += seconds;
    if (m_elapsed < m_seconds) {
        // From 100 to 150 in 0.5 seconds, 0.25 seconds give 125. m_seconds is above 0 here, since
        // m_elapsed is below it.
        setNumber(m_start + static_cast<int>(static_cast<float>(m_target - m_start) / m_seconds * m_elapsed));
        return;
    }
    // Stopped before the delegate hears of it, so that a count started from the callback keeps its
    // updates.
    unscheduleUpdate();
    setNumber(m_target);
    if (m_delegate)
        m_delegate->CCBPazuleDamageNumObjCountUpEnd(this);
}

void CCBPuzzleDamageAnimObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbNumberObj", m_number);
}

void CCBPuzzleDamageAnimObj::setAttribute(int region)
{
    setColor(QNCommon::getPuzzleFontColorFromRegion(region));
    setScale(QNCommon::getSubAttribute(region) ? 0.7f : 1);
}

void CCBPuzzleDamageAnimObj::setActionAddNumber(int added)
{
    Timelines* const timelines = Timelines::of(this);
    timelines->run("add");
    // Asked after run(), so that the duration is that of "add".
    m_number->setActionAddNumber(added, timelines->runningDuration());
    setVisible(true);
}

void CCBPuzzleDamageAnimObj::setOut()
{
    setVisible(false);
    clear();
}
