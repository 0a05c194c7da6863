#include "engine/core/NotificationCentre.h"

#include "engine/core/Threads.h"

#include <algorithm>

namespace engine {

// Never destroyed: objects that go at the end of the program still leave it.
NotificationCentre& NotificationCentre::shared()
{
    static NotificationCentre& centre = *new NotificationCentre;
    return centre;
}

void NotificationCentre::add(Selector<Object*> observer, std::string_view name)
{
    checkGlThread();
    if (!observer)
        return;
    for (const Entry& entry : m_entries) {
        if (entry.observer.target() == observer.target() && entry.name == name)
            return;
    }
    observer.target()->m_observing = true;
    m_entries.push_back({std::string(name), observer});
}

void NotificationCentre::remove(Object* target, std::string_view name)
{
    for (Entry& entry : m_entries) {
        if (entry.observer.target() == target && entry.name == name)
            entry.observer = {};
    }
    sweep();
}

void NotificationCentre::removeAll(Object* target)
{
    checkGlThread();
    target->m_observing = false;
    for (Entry& entry : m_entries) {
        if (entry.observer.target() == target)
            entry.observer = {};
    }
    sweep();
}

void NotificationCentre::post(std::string_view name, Object* object)
{
    checkGlThread();
    ++m_posting;
    const Ref<Object> kept(object);
    const std::string called(name);          // The first observer may destroy whoever lent the name.
    const size_t present = m_entries.size(); // Observers that are added on the way hear the next post.
    for (size_t i = 0; i < present; ++i) {
        const Selector<Object*> observer = m_entries[i].observer;
        if (observer && m_entries[i].name == called)
            observer(object);
    }
    --m_posting;
    sweep();
}

void NotificationCentre::sweep()
{
    if (!m_posting)
        std::erase_if(m_entries, [](const Entry& entry) { return !entry.observer; });
}

}
