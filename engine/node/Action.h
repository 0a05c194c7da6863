#pragma once

#include "engine/core/Object.h"
#include "engine/node/Node.h"

#include <vector>

namespace engine {

// Sums of frame times miss a round length by the last bits of a float.
inline constexpr double TIME_TOLERANCE = 1e-6;

// Something that changes a node over time.
class Action : public Object {
public:
    static constexpr float RUNNING = -1;

    // When it is run, or when its turn comes in a sequence, again at each repetition. The node outlives the action.
    virtual void begin(Node* node) { m_node = node, m_elapsed = 0; }
    // Goes on by so many seconds, the first time by 0. Answers RUNNING, or at its end the seconds left over.
    virtual float step(float seconds) = 0;
    // Before its end, and perhaps from inside its own step: nothing more of it happens.
    virtual void stop() { m_node = nullptr; }

    float elapsed() const { return static_cast<float>(m_elapsed); }
    void setTag(int tag) { m_tag = tag; }
    int tag() const { return m_tag; }
    Node* node() const { return m_node; } // null before begin() and after stop()

protected:
    Node* m_node = nullptr;
    double m_elapsed = 0; // in double, so that long ones keep time

private:
    int m_tag = TAG_NONE;
};

// What runs on the nodes of the stage. Nodes and the director use it.
class ActionList {
public:
    // Timelines take their step after all other actions of a frame.
    enum class Phase { actions, timelines };

    static ActionList& shared();

    void run(Node* node, Action* action, Phase phase = Phase::actions);
    // In order of their start, each phase for itself. An action begun on the way takes its first step, of 0 s, in the
    // next frame.
    void tick(float seconds);

    void stop(Node* node);
    void stop(Node* node, Action* action);
    void stop(Node* node, int tag);
    Action* find(const Node* node, int tag) const;
    int count(const Node* node) const;
    void pause(Node* node);
    void resume(Node* node);

private:
    struct Entry {
        Node* node; // null once stopped; its destructor stops its actions
        Ref<Action> action;
        bool stepped = false, paused = false;
    };

    template <class Which>
    void stopAll(Which which);
    void tick(Phase phase, size_t count, float seconds);
    void sweep();

    std::vector<Entry> m_entries[2]; // by phase
    int m_walking = 0;
};

}
