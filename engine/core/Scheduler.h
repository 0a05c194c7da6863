#pragma once

#include "engine/core/Object.h"

#include <vector>

namespace engine {

// Calls updates and timers of objects once a frame. Game code uses Object::schedule…; the director and nodes use this.
class Scheduler {
public:
    static Scheduler& shared();

    // Time counts from the next frame on: what is scheduled between here and the end of tick() waits for that.
    void beginFrame();
    // Updates in order of scheduling, then the timers that are due.
    void tick(float seconds);

    // Holds the entries the target has now; later ones run. resume() lets all go on.
    void pause(Object* target);
    void resume(Object* target);

    void add(Object* target);
    void add(const Selector<float>& call, float interval, bool repeats);
    void remove(Object* target);
    void remove(const Selector<float>& call);
    void removeAll(Object* target);

private:
    struct Entry {
        Object* target;       // null once removed
        Selector<float> call; // empty for updates
        float interval = 0;
        double due = 0;     // seconds until the next call
        double elapsed = 0; // seconds since the last one
        bool repeats = true, paused = false;
        bool fresh = false; // waits for the next frame
    };

    void sweep();

    std::vector<Entry> m_updates, m_timers;
    bool m_inFrame = false;
};

}
