#pragma once

#include "engine/core/Selector.h"

#include <atomic>
#include <type_traits>
#include <utility>

namespace engine {

// The first base of every counted class. Nobody outside core counts by hand: `Ref` owns, the pool releases later.
class Object {
public:
    Object() { s_alive.fetch_add(1, std::memory_order_relaxed); }
    Object(const Object&) : Object() {} // A copy is an object of its own: only values are copied, never the count.
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    // Called once a frame after scheduleUpdate().
    virtual void update(float /*seconds*/) {}
    // Schedules stand still while this is false. Nodes answer whether they are on the stage.
    virtual bool isLive() const { return true; }

    // The scheduler does not keep its target alive; the target's destructor takes its entries out.
    // Scheduling what is already scheduled leaves the pending entry as it is.
    void scheduleUpdate();
    void scheduleOnce(Selector<float> call, float delay);
    void scheduleEvery(Selector<float> call, float interval);
    void unscheduleUpdate();
    void unschedule(Selector<float> call);
    void unscheduleAll();

private:
    friend struct Counting;
    friend class Scheduler;
    friend class NotificationCentre;

    friend int liveObjects();

    static inline std::atomic<int> s_alive{0};
    mutable std::atomic<int> m_count{1};
    // Set once the scheduler or the notification centre knows this object, so that others are destroyed without a
    // look-up.
    bool m_scheduled = false;
    bool m_observing = false;
};

// The only door to the counts: for `Ref` and the pools.
struct Counting {
    static void retain(const Object* object);
    static void release(const Object* object);
    static int count(const Object* object);
};

// Releases at the end of the frame; on a thread with a PoolScope, at the end of that scope. Takes over one count.
void autorelease(Object* object);

// Owns one count of T. T may be incomplete where a Ref is declared, copied or destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : m_typed(object), m_counted(object)
    {
        if (m_counted)
            Counting::retain(m_counted);
    }
    Ref(const Ref& other) : m_typed(other.m_typed), m_counted(other.m_counted)
    {
        if (m_counted)
            Counting::retain(m_counted);
    }
    Ref(Ref&& other) noexcept
        : m_typed(std::exchange(other.m_typed, nullptr)),
          m_counted(std::exchange(other.m_counted, nullptr))
    {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.get()))
    {}
    ~Ref()
    {
        if (m_counted)
            Counting::release(m_counted);
    }
    // By value: the old object is released last, when nothing points to it any more.
    Ref& operator=(Ref other) noexcept
    {
        std::swap(m_typed, other.m_typed);
        std::swap(m_counted, other.m_counted);
        return *this;
    }

    // Takes over the count that a new object begins with.
    static Ref adopt(T* object)
    {
        Ref ref;
        ref.m_typed = object;
        ref.m_counted = object;
        return ref;
    }

    T* get() const { return m_typed; }
    T* operator->() const { return m_typed; }
    T& operator*() const { return *m_typed; }
    operator T*() const { return m_typed; }

private:
    T* m_typed = nullptr;
    Object* m_counted = nullptr;
};

template <class T, class... A>
concept Initialisable = requires(T* object, A&&... args)
{
    object->init(std::forward<A>(args)...);
};

// An object that lives to the end of the frame unless somebody keeps it. A class with a public init() that takes the
// arguments is built empty and initialised; when init() answers false the object goes and null comes back.
// Other classes take the arguments in their constructor.
template <class T, class... A>
T* create(A&&... args)
{
    if constexpr (Initialisable<T, A...>) {
        Ref<T> made = Ref<T>::adopt(new T());
        if (!made->init(std::forward<A>(args)...))
            return nullptr;
        Counting::retain(made);
        autorelease(made);
        return made;
    } else {
        T* made = new T(std::forward<A>(args)...);
        autorelease(made);
        return made;
    }
}

// The object as a T, when its run-time type is T or derived from it; otherwise null. Interfaces can be asked for too.
template <class T, class O>
T* as(O* object)
{
    return dynamic_cast<T*>(object);
}
template <class T, class O>
T* as(const Ref<O>& object)
{
    return dynamic_cast<T*>(object.get());
}

// A worker thread opens one for each job: what the job autoreleases goes when the scope ends.
class PoolScope {
public:
    PoolScope();
    ~PoolScope();
    PoolScope(const PoolScope&) = delete;
    PoolScope& operator=(const PoolScope&) = delete;
};

// Releases what was autoreleased outside any PoolScope, also what that adds on the way. The director calls it last in a
// frame.
void drainPool();

// Counted objects alive now, for tests that look for leaks.
int liveObjects();

}
