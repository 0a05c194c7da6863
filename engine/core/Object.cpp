/*
 * Counts references to objects and delays releases through pools. autorelease() hands a count to
 * the innermost PoolScope of the calling thread or, without one, to the shared pool that
 * drainPool() empties. The release that brings a count to zero deletes the object, whose
 * destructor takes it out of the scheduler and the notification centre if it is marked as known
 * there.
 */
#include "engine/core/Object.h"

#include "engine/core/NotificationCentre.h"
#include "engine/core/Scheduler.h"

#include <mutex>
#include <vector>

namespace engine {

Object::~Object()
{
    // The flag is tested first because removeAll() checks the thread and walks the entries;
    // objects that were never scheduled skip both.
    if (m_scheduled)
        Scheduler::shared().removeAll(this);
    if (m_observing)
        NotificationCentre::shared().removeAll(this);
    s_alive.fetch_sub(1, std::memory_order_relaxed);
}

int liveObjects()
{
    return Object::s_alive.load(std::memory_order_relaxed);
}

void Counting::retain(const Object* object)
{
    object->m_count.fetch_add(1, std::memory_order_relaxed);
}

void Counting::release(const Object* object)
{
    // fetch_sub() returns the count from before, so 1 means the last owner. Acquire and release
    // order make the other owners' writes visible to the thread that deletes.
    if (object->m_count.fetch_sub(1, std::memory_order_acq_rel) == 1)
        delete object;
}

int Counting::count(const Object* object)
{
    return object->m_count.load(std::memory_order_relaxed);
}

ReceiverHold::ReceiverHold(Object* receiver) : m_receiver(receiver)
{
    Counting::retain(m_receiver);
}

ReceiverHold::~ReceiverHold()
{
    Counting::release(m_receiver);
}

using Pool = std::vector<Object*>;

// Built on first use, since objects are made while the library loads, and never destroyed, since others are when it
// goes.
struct SharedPool {
    std::mutex mutex;
    Pool objects;

    static SharedPool& get()
    {
        static SharedPool& pool = *new SharedPool;
        return pool;
    }
};

static thread_local std::vector<Pool> openScopes;

void autorelease(Object* object)
{
    if (!openScopes.empty()) {
        openScopes.back().push_back(object);
        return;
    }
    SharedPool& shared = SharedPool::get();
    const std::lock_guard lock(shared.mutex);
    shared.objects.push_back(object);
}

void drainPool()
{
    SharedPool& shared = SharedPool::get();
    for (;;) {
        Pool batch;
        {
            const std::lock_guard lock(shared.mutex);
            // Taken out under the lock but released outside it: a destructor may autorelease into
            // this pool, which locks the same mutex. Such objects go in the next round.
            batch.swap(shared.objects);
        }
        if (batch.empty())
            return;
        for (Object* object : batch)
            Counting::release(object);
    }
}

PoolScope::PoolScope()
{
    openScopes.emplace_back();
}

PoolScope::~PoolScope()
{
    // The scope stays open while it empties, so that what a destructor autoreleases still finds it.
    while (!openScopes.back().empty()) {
        Pool batch;
        // Swapped out first, since a push into the scope during the walk could invalidate the
        // iterators.
        batch.swap(openScopes.back());
        for (Object* object : batch)
            Counting::release(object);
    }
    openScopes.pop_back();
}

void Object::scheduleUpdate()
{
    Scheduler::shared().add(this);
}

void Object::scheduleOnce(Selector<float> call, float delay)
{
    Scheduler::shared().add(call, delay, false);
}

void Object::scheduleEvery(Selector<float> call, float interval)
{
    Scheduler::shared().add(call, interval, true);
}

void Object::unscheduleUpdate()
{
    Scheduler::shared().remove(this);
}

void Object::unschedule(Selector<float> call)
{
    Scheduler::shared().remove(call);
}

void Object::unscheduleAll()
{
    if (m_scheduled)
        Scheduler::shared().removeAll(this);
}

}
