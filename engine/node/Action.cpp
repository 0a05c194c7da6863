/*
 * Runs the actions of all nodes and takes them out when they end or are stopped. run() puts an
 * entry at the end of its phase's list, and tick() walks both lists once a frame, timelines last.
 * An entry with a null node is dead: stop() and a finished step only mark it so, and sweep()
 * erases it once no walk is under way. Places in a list therefore hold during a walk, though the
 * entries themselves may move when a step runs something new.
 */
#include "engine/node/Action.h"

#include "engine/core/Log.h"
#include "engine/core/Threads.h"

#include <algorithm>

namespace engine {

// Never destroyed: nodes that go at the end of the program still take their actions out.
ActionList& ActionList::shared()
{
    static ActionList& list = *new ActionList;
    return list;
}

void ActionList::run(Node* node, Action* action, Phase phase)
{
    checkGlThread();
    if (!action) {
        log(LogLevel::warning, "action", "no action to run");
        return;
    }
    node->m_hasActions = true;
    // The entry goes in before begin(), so a stop() from inside begin() finds it, and what begin()
    // itself runs in this phase comes after it.
    m_entries[static_cast<int>(phase)].push_back({node, action});
    action->begin(node);
}

void ActionList::tick(float seconds)
{
    // What begins on the way, in either phase, waits for the next frame.
    const size_t actions = m_entries[0].size(), timelines = m_entries[1].size();
    // Held until both phases are through, so that a stop() from inside a step only marks entries
    // and the index of the walk stays right.
    ++m_walking;
    tick(Phase::actions, actions, seconds);
    tick(Phase::timelines, timelines, seconds);
    --m_walking;
    sweep();
}

void ActionList::tick(Phase phase, size_t count, float seconds)
{
    std::vector<Entry>& entries = m_entries[static_cast<int>(phase)];
    for (size_t i = 0; i < count; ++i) {
        Entry& entry = entries[i];
        // A paused or off-stage entry keeps its place and loses no time: the seconds of this frame
        // are never given to it later.
        if (!entry.node || entry.paused || !entry.node->isOnStage())
            continue;
        // The step may let go of the node or stop the action, so both are held until it returns.
        const Ref<Node> node(entry.node);
        const Ref<Action> action(entry.action);
        const float passed = entry.stepped ? seconds : 0;
        entry.stepped = true;
        if (action->step(passed) != Action::RUNNING)
            entries[i].node = nullptr; // The step may have moved the entries.
    }
}

template <class Which>
void ActionList::stopAll(Which which)
{
    for (std::vector<Entry>& entries : m_entries) {
        for (Entry& entry : entries) {
            if (!entry.node || !which(entry))
                continue;
            // Marked before stop() is called: if that call stops the same node again, this entry
            // no longer matches.
            entry.node = nullptr;
            entry.action->stop();
        }
    }
    sweep();
}

void ActionList::stop(Node* node)
{
    stopAll([=](const Entry& entry) { return entry.node == node; });
}

void ActionList::stop(Node* node, Action* action)
{
    stopAll([=](const Entry& entry) { return entry.node == node && entry.action == action; });
}

void ActionList::stop(Node* node, int tag)
{
    stopAll([=](const Entry& entry) { return entry.node == node && entry.action->tag() == tag; });
}

void ActionList::sweep()
{
    // tick() comes back here when its walk is over.
    if (m_walking)
        return;
    // An action may hold the last reference to a node, whose end comes back here. So they go when the lists are whole.
    std::vector<Ref<Action>> gone;
    for (std::vector<Entry>& entries : m_entries) {
        for (Entry& entry : entries) {
            if (!entry.node)
                gone.push_back(std::move(entry.action));
        }
        std::erase_if(entries, [](const Entry& entry) { return !entry.node; });
    }
}

Action* ActionList::find(const Node* node, int tag) const
{
    for (const std::vector<Entry>& entries : m_entries) {
        for (const Entry& entry : entries) {
            if (entry.node == node && entry.action->tag() == tag)
                return entry.action;
        }
    }
    return nullptr;
}

int ActionList::count(const Node* node) const
{
    int count = 0;
    for (const std::vector<Entry>& entries : m_entries)
        count += std::count_if(entries.begin(), entries.end(), [=](const Entry& entry) { return entry.node == node; });
    return count;
}

// Marks only the entries there now; an action run on the node later starts unpaused.
void ActionList::pause(Node* node)
{
    for (std::vector<Entry>& entries : m_entries) {
        for (Entry& entry : entries)
            entry.paused |= entry.node == node;
    }
}

void ActionList::resume(Node* node)
{
    for (std::vector<Entry>& entries : m_entries) {
        for (Entry& entry : entries)
            entry.paused &= entry.node != node;
    }
}

}
