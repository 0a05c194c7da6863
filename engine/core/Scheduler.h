#pragma once

#include "engine/core/Object.h"

#include <vector>

namespace engine {

// Calls updates and timers of objects once a frame. Game code uses Object::schedule…; the director and nodes use this.
class Scheduler {
public:
    static Scheduler& shared();

    // Updates in order of scheduling, then the timers that are due. Entries made on the way start in the next frame.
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
        double elapsed = 0;
        bool repeats = true, paused = false, fresh = true;
    };

    void sweep();

    std::vector<Entry> m_updates, m_timers;
    int m_walking = 0;
};

}
