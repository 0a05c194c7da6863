#include "engine/core/Scheduler.h"

#include "engine/core/Threads.h"

#include <algorithm>

namespace engine {

// Frame times do not add up to an interval exactly.
static constexpr double ROUNDING = 1e-6;

// Never destroyed: objects that go at the end of the program still take their entries out.
Scheduler& Scheduler::shared()
{
    static Scheduler& scheduler = *new Scheduler;
    return scheduler;
}

void Scheduler::beginFrame()
{
    checkGlThread();
    m_inFrame = true;
}

void Scheduler::tick(float seconds)
{
    beginFrame();

    // By index: a call may add entries, which begin in the next frame, and remove others.
    for (size_t i = 0; i < m_updates.size(); ++i) {
        const Entry& entry = m_updates[i];
        if (!entry.target || entry.paused || entry.fresh || !entry.target->isLive())
            continue;
        const Ref<Object> target(entry.target);
        target->update(seconds);
    }

    for (size_t i = 0; i < m_timers.size(); ++i) {
        Entry& entry = m_timers[i];
        if (!entry.target || entry.paused || entry.fresh || !entry.target->isLive())
            continue;
        entry.due -= seconds;
        entry.elapsed += seconds;
        if (entry.due > ROUNDING)
            continue;
        const Selector<float> call = entry.call;
        const auto passed = static_cast<float>(entry.elapsed);
        // Long intervals keep their rhythm; ones shorter than a frame do not pile up calls.
        entry.due = std::max(entry.due + entry.interval, 0.0);
        entry.elapsed = 0;
        if (!entry.repeats)
            entry.target = nullptr; // Before the call, which may schedule it again.
        call(passed);
    }

    for (auto* list : {&m_updates, &m_timers}) {
        for (Entry& entry : *list)
            entry.fresh = false;
    }
    m_inFrame = false;
    sweep();
}

void Scheduler::pause(Object* target)
{
    for (auto* list : {&m_updates, &m_timers}) {
        for (Entry& entry : *list)
            entry.paused |= entry.target == target;
    }
}

void Scheduler::resume(Object* target)
{
    for (auto* list : {&m_updates, &m_timers}) {
        for (Entry& entry : *list)
            entry.paused &= entry.target != target;
    }
}

void Scheduler::add(Object* target)
{
    checkGlThread();
    for (const Entry& entry : m_updates) {
        if (entry.target == target)
            return;
    }
    target->m_scheduled = true;
    Entry entry;
    entry.target = target;
    entry.fresh = m_inFrame;
    m_updates.push_back(std::move(entry));
}

void Scheduler::add(const Selector<float>& call, float interval, bool repeats)
{
    checkGlThread();
    if (!call)
        return;
    for (const Entry& entry : m_timers) {
        if (entry.target && entry.call == call)
            return;
    }
    call.target()->m_scheduled = true;
    Entry entry;
    entry.target = call.target();
    entry.call = call;
    entry.interval = interval;
    entry.due = interval;
    entry.repeats = repeats;
    entry.fresh = m_inFrame;
    m_timers.push_back(std::move(entry));
}

void Scheduler::remove(Object* target)
{
    for (Entry& entry : m_updates) {
        if (entry.target == target)
            entry.target = nullptr;
    }
    sweep();
}

void Scheduler::remove(const Selector<float>& call)
{
    for (Entry& entry : m_timers) {
        if (entry.target && entry.call == call)
            entry.target = nullptr;
    }
    sweep();
}

void Scheduler::removeAll(Object* target)
{
    checkGlThread();
    target->m_scheduled = false;
    for (auto* list : {&m_updates, &m_timers}) {
        for (Entry& entry : *list) {
            if (entry.target == target)
                entry.target = nullptr;
        }
    }
    sweep();
}

void Scheduler::sweep()
{
    if (m_inFrame)
        return; // The walk would lose its place.
    for (auto* list : {&m_updates, &m_timers})
        std::erase_if(*list, [](const Entry& entry) { return !entry.target; });
}

}
