#pragma once

#include "engine/core/Object.h"
#include "engine/math/Geometry.h"

#include <vector>

namespace engine {

// One finger from began to end: the same object all the way. A copy keeps the values it had.
class Touch : public Object {
public:
    int finger() const { return m_finger; }
    // Design points.
    Point start() const { return m_start; }
    Point previous() const { return m_previous; }
    Point point() const { return m_point; }

private:
    friend class TouchDispatcher;

    int m_finger = 0;
    Point m_start, m_previous, m_point;
};

using Touches = std::vector<Ref<Touch>>;

// Hears single touches: it is asked for each new one and hears the rest of those it claimed.
struct TouchHandler {
    virtual ~TouchHandler() = default;
    virtual bool touchBegan(Touch*) { return false; }
    virtual void touchMoved(Touch*) {}
    virtual void touchEnded(Touch*) {}
    virtual void touchCancelled(Touch* touch) { touchEnded(touch); }
};

// Hears all touches that nobody swallowed, after the single-touch handlers.
struct TouchesHandler {
    virtual ~TouchesHandler() = default;
    virtual void touchesBegan(const Touches&) {}
    virtual void touchesMoved(const Touches&) {}
    virtual void touchesEnded(const Touches&) {}
    virtual void touchesCancelled(const Touches& touches) { touchesEnded(touches); }
};

// The device's back key.
struct KeyHandler {
    virtual ~KeyHandler() = default;
    virtual void keyBack() {}
};

}
