#pragma once

#include "engine/core/Clock.h"
#include "engine/node/Scene.h"

#include <functional>

namespace engine {

// A running scene to hang nodes on. Time passes only when the test says so, in frames of 1/60 s.
class Stage {
public:
    Stage();
    ~Stage();

    void add(Node* node) { scene()->addChild(node); }
    Node* scene() const; // the running one
    SteppedClock& clock() { return m_clock; }

    void frames(int count = 1);
    void seconds(double time);
    // False when the condition still does not hold after so many seconds.
    bool runUntil(const std::function<bool()>& condition, double limit = 30);

private:
    SteppedClock m_clock;
};

}
