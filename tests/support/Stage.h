#pragma once

#include "engine/core/Clock.h"
#include "engine/node/Scene.h"

#include <functional>

namespace engine {

// A running scene to hang nodes on. Time passes only when the test says so, in frames of 1/60 s. Nobody watches them:
// a test that reads the surface itself tells the director.
class Stage {
public:
    Stage();
    ~Stage();

    void add(Node* node) { scene()->addChild(node); }
    Node* scene() const; // the running one
    SteppedClock& clock() { return m_clock; }

    // The background has done its work before each frame and at the end, as in a headless run.
    void frames(int count = 1);
    void seconds(double time);
    // False when the condition still does not hold after so many seconds.
    bool runUntil(const std::function<bool()>& condition, double limit = 30);

    // Counts the jobs that wait for a frame themselves, such as replies that a server holds.
    void setHeld(std::function<int()> held) { m_held = std::move(held); }

private:
    void settle() const;

    SteppedClock m_clock;
    std::function<int()> m_held = [] { return 0; };
};

}
