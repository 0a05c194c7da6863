#include "engine/ui/Control.h"

namespace engine {

Control::Control()
{
    setAnchor({0.5f, 0.5f});
}

void Control::addTarget(const ControlSelector& selector, unsigned events)
{
    for (Target& target : m_targets) {
        if (target.selector == selector) {
            target.events |= events;
            return;
        }
    }
    if (selector)
        m_targets.push_back({selector, events});
}

void Control::removeTarget(const ControlSelector& selector, unsigned events)
{
    for (Target& target : m_targets) {
        if (target.selector == selector)
            target.events &= ~events;
    }
    std::erase_if(m_targets, [](const Target& target) { return target.events == 0; });
}

void Control::sendEvents(unsigned events)
{
    const Ref<Control> hold(this);
    const std::vector<Target> targets = m_targets;
    for (const Target& target : targets) {
        const bool listens = std::any_of(m_targets.begin(), m_targets.end(), [&](const Target& now) {
            return now.selector == target.selector && (now.events & target.events & events);
        });
        if (listens)
            target.selector(this, events);
    }
}

void Control::setEnabled(bool enabled)
{
    if (!enabled)
        dropTouch();
    m_enabled = enabled;
    refresh();
}

void Control::setTouchEnabled(bool on)
{
    if (!on)
        dropTouch();
    m_touchOn = on;
}

void Control::setHighlighted(bool highlighted)
{
    m_highlighted = highlighted;
    refresh();
}

void Control::setSelected(bool selected)
{
    m_selected = selected;
    refresh();
}

ControlState Control::state() const
{
    if (m_highlighted)
        return STATE_HIGHLIGHTED;
    if (!m_enabled)
        return STATE_DISABLED;
    return m_selected ? STATE_SELECTED : STATE_NORMAL;
}

void Control::setTouchPriority(int priority)
{
    m_priority = priority;
    if (isOnStage())
        TouchDispatcher::shared().add(this, this, m_priority, true);
}

void Control::enter()
{
    TouchDispatcher::shared().add(this, this, m_priority, true);
    Node::enter();
}

void Control::exit()
{
    dropTouch();
    TouchDispatcher::shared().remove(this);
    Node::exit();
}

bool Control::contains(const Touch* touch) const
{
    return Rect({}, contentSize()).contains(toNode(touch->point()));
}

bool Control::touchBegan(Touch* touch)
{
    if (!m_enabled || !m_touchOn || !contains(touch))
        return false;
    if (m_touch)
        return true; // A second finger: nothing below the control hears it either.
    m_touch = touch;
    press(true);
    sendEvents(TOUCH_DOWN);
    return true;
}

void Control::touchMoved(Touch* touch)
{
    if (follows(touch))
        press(contains(touch));
}

void Control::touchEnded(Touch* touch)
{
    if (follows(touch))
        release(contains(touch) ? TOUCH_UP_INSIDE : TOUCH_UP_OUTSIDE);
}

void Control::touchCancelled(Touch* touch)
{
    if (follows(touch))
        release(TOUCH_CANCELLED);
}

void Control::release(unsigned event)
{
    m_touch = nullptr;
    press(false);
    sendEvents(event);
}

void Control::dropTouch()
{
    m_touch = nullptr;
    press(false);
}

void Control::press(bool pressed)
{
    if (pressed == m_pressed)
        return;
    m_pressed = pressed;
    setHighlighted(pressed);
    pressChanged(pressed);
}

}
