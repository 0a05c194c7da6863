/*
 * Drives the small pieces of the quest map: locks, captions, trail marks and cursors. The widgets
 * start their timelines by name through QuestWidget::play(), which answers the length so that a
 * caller can wait for the end. Points and steps of the trail report that end to a delegate, while
 * the position marker uses it to jump to its new place. The map selecter instead fades its cursor
 * frame by frame in update().
 */
#include "ccb/obj/quest/CCBQuestObjs.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"

using namespace engine;

LAYOUT_CLASS(CCBMapSelecterObj);
LAYOUT_CLASS(CCBQuestAdvanceCaptionObj);
LAYOUT_CLASS(CCBQuestAreaPointObj);
LAYOUT_CLASS(CCBQuestAreaStepObj);
LAYOUT_CLASS(CCBQuestButtonLockObj);
LAYOUT_CLASS(CCBQuestButtonMailHistoryObj);
LAYOUT_CLASS(CCBQuestButtonRegionObj);
LAYOUT_CLASS(CCBQuestLocationNameObj);
LAYOUT_CLASS(CCBQuestPositionObj);

float QuestWidget::play(std::string_view timeline)
{
    Timelines* const timelines = Timelines::of(this);
    // Without timelines nothing plays and the answer is 0, so a caller that waits that long goes
    // on at once.
    if (!timelines)
        return 0;
    timelines->run(timeline);
    return timelines->duration(timeline);
}

// ---- Buttons

void QuestLightButton::bindLayout(LayoutBindings& layout)
{
    layout.property("m_ccbSeriald", m_ccbSeriald);
}

void QuestLightButton::restart(std::string_view timeline)
{
    // Actions still running on the button are stopped first, so that they don't work against the
    // new timeline.
    stopActions();
    play(timeline);
}

void CCBQuestButtonLockObj::lock()
{
    m_isLocked = true;
    play("Lock");
}

float CCBQuestButtonLockObj::unlock()
{
    // The flag changes at once, not when the timeline ends; the answer tells how long the opening
    // still takes.
    m_isLocked = false;
    return play("UnLocked");
}

float CCBQuestButtonLockObj::setStoryRelease()
{
    m_isLocked = false;
    return play("Release");
}

// ---- Captions

void CCBQuestAdvanceCaptionObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbNewIconNode", m_ccbNewIconNode);
    layout.control("pressedChangeMode:", &CCBQuestAdvanceCaptionObj::pressedChangeMode);
}

void CCBQuestAdvanceCaptionObj::showNewIcon(bool shown)
{
    showNode(m_ccbNewIconNode, shown);
}

void CCBQuestAdvanceCaptionObj::sceneInAnimation(bool advanced)
{
    // isAwake() is asked first so that a call while asleep leaves m_isShown alone. A second call
    // while shown finds true and plays nothing.
    if (isAwake() && !std::exchange(m_isShown, true))
        play(advanced ? "SceneInAdvance" : "SceneInNormal");
}

void CCBQuestAdvanceCaptionObj::sceneOutAnimation(bool advanced)
{
    if (isAwake() && std::exchange(m_isShown, false))
        play(advanced ? "SceneOutAdvance" : "SceneOutNormal");
}

void CCBQuestAdvanceCaptionObj::sceneChangeAnimation(bool toAdvanced)
{
    if (isAwake() && m_isShown)
        play(toAdvanced ? "SceneChangeNorToAdv" : "SceneChangeAdvToNor");
}

void CCBQuestAdvanceCaptionObj::pressedChangeMode(Object* sender, unsigned event)
{
    if (isAwake() && m_isShown && m_delegate)
        m_delegate->pressedChangeMode(sender, event);
}

void CCBQuestLocationNameObj::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbNameLabel", m_ccbNameLabel);
}

void CCBQuestLocationNameObj::setNameLabel(std::string_view name)
{
    showText(m_ccbNameLabel, name);
}

// ---- The trail

void CCBQuestAreaPointObj::completedAnimationSequenceNamed(std::string_view timeline)
{
    // The end of the scene-in is kept quiet; that of another timeline is reported.
    if (timeline != CCB_TIMELINE_SCENEIN && m_delegate)
        m_delegate->completedAreaPoint(this);
}

void CCBQuestAreaStepObj::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline != CCB_TIMELINE_SCENEIN && m_delegate)
        m_delegate->completedAreaStep(this);
}

void CCBQuestPositionObj::enter()
{
    QuestWidget::enter();
    // Taken anew on each entry, so a target that was not yet reached is forgotten.
    m_home = m_target = position();
}

void CCBQuestPositionObj::setSelectPostion(Point place)
{
    // The marker moves only when the scene-out has ended. A second call before that replaces the
    // target, and the last place wins.
    m_target = place;
    play(CCB_TIMELINE_SCENEOUT);
}

void CCBQuestPositionObj::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline == CCB_TIMELINE_SCENEOUT)
        setPosition(m_target);
}

void CCBMapSelecterObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbCursorSprite", m_ccbCursorSprite);
}

void CCBMapSelecterObj::enter()
{
    Node::enter();
    // update() needs this to be called each frame; without it a fade with a duration would never
    // advance.
    scheduleUpdate();
}

void CCBMapSelecterObj::setFadeTo(float seconds, int opacity)
{
    m_fadeSeconds = std::max(seconds, 0.0f);
    m_fadeElapsed = 0;
    m_fadeFrom = getOpacity();
    m_fadeTo = opacity;
    // update() returns early when elapsed and duration are both 0, so a fade without duration has
    // to be shown here.
    if (seconds <= 0)
        showCursor(opacity);
}

void CCBMapSelecterObj::update(float seconds)
{
    if (m_fadeElapsed >= m_fadeSeconds)
        return;
    // The cap makes the last step land on m_fadeTo, and the return above keeps the divisor over 0.
    // From 255 to 0 in 0.5 seconds, 0.125 seconds give 255 - 255 * 0.25 = 191.25, cut to 191.
    m_fadeElapsed = std::min(m_fadeElapsed + seconds, m_fadeSeconds);
    showCursor(static_cast<int>(m_fadeFrom + (m_fadeTo - m_fadeFrom) * (m_fadeElapsed / m_fadeSeconds)));
}

void CCBMapSelecterObj::showCursor(int opacity)
{
    if (m_ccbCursorSprite)
        m_ccbCursorSprite->setOpacity(static_cast<uint8_t>(opacity));
}
