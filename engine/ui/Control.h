#pragma once

#include "engine/input/Layer.h"

#include <vector>

namespace engine {

// What a control reports; a target is registered for a mask of them.
enum ControlEvent : unsigned {
    TOUCH_DOWN = 1,
    TOUCH_UP_INSIDE = 32, // also stands for the device's back key
    TOUCH_UP_OUTSIDE = 64,
    TOUCH_CANCELLED = 128,
    VALUE_CHANGED = 256,
};

enum ControlState : unsigned { STATE_NORMAL = 1, STATE_HIGHLIGHTED = 2, STATE_DISABLED = 4, STATE_SELECTED = 8 };

using ControlSelector = Selector<Object*, unsigned>; // sender, event

// The base of everything that is pressed or dragged. To claim a touch it must be enabled and its touch switched on. It
// follows one finger; switched off in mid-touch, it reports nothing more.
class Control : public Node, public Tinted, public TouchHandler {
public:
    Control();

    // The same selector again adds to its events.
    void addTarget(const ControlSelector& selector, unsigned events);
    void removeTarget(const ControlSelector& selector, unsigned events);
    void sendEvents(unsigned events);

    virtual void setEnabled(bool enabled); // changes the look too
    bool isEnabled() const { return m_enabled; }
    virtual void setTouchEnabled(bool on);
    bool isTouchEnabled() const { return m_touchOn; }
    virtual void setHighlighted(bool highlighted);
    bool isHighlighted() const { return m_highlighted; }
    virtual void setSelected(bool selected);
    // What it looks like. A disabled control may still be shown highlighted, as the choice that stands.
    ControlState state() const;

    void setTouchPriority(int priority);
    int touchPriority() const { return m_priority; }

    void enter() override;
    void exit() override;

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;

protected:
    // Shows the picture, title and colours of the present state.
    virtual void refresh() {}
    // A finger came onto the control, left it or was lifted.
    virtual void pressChanged(bool /*pressed*/) {}
    bool follows(const Touch* touch) const { return touch == m_touch; }

private:
    struct Target {
        ControlSelector selector;
        unsigned events;
    };

    bool contains(const Touch* touch) const;
    void press(bool pressed);
    void release(unsigned event);
    void dropTouch();

    std::vector<Target> m_targets;
    Ref<Touch> m_touch; // the finger it follows
    int m_priority = PRIORITY_CONTROL;
    bool m_enabled = true, m_touchOn = true, m_highlighted = false, m_selected = false, m_pressed = false;
};

}
