/*
 * Tests the life of counted objects: when the pool lets go of them, what create() and copying do
 * to the count, and how a Selector calls and compares receivers. Tracked objects set a flag while
 * they live, so a test can see the moment of destruction from outside. What create() returns
 * belongs to the innermost pool scope of its thread, whereas Ref::adopt() takes over a new object
 * without the pool.
 */
#include "engine/core/Object.h"

#include <gtest/gtest.h>

#include <thread>

using namespace engine;

namespace {

struct Tracked : Object {
    explicit Tracked(bool& alive) : alive(alive) { alive = true; }
    ~Tracked() override { alive = false; }

    bool& alive;
};

// What the library's loaders do: they are made before main(), on whatever thread loads the library.
bool loaderAlive = false;
// The flag has a constant initial value, so it is in place before this code runs and is not reset
// afterwards.
Tracked* const loader = [] {
    Tracked* made = nullptr;
    std::thread([&] { made = create<Tracked>(loaderAlive); }).join();
    return made;
}();

}

TEST(Pool, KeepsWhatStaticInitialisationMadeOnAnotherThreadUntilItIsFirstDrained)
{
    ASSERT_TRUE(loaderAlive);
    // The reference must be taken before the drain, since until then the pool holds the only one.
    // Afterwards this one is left and the count is 1.
    const Ref<Tracked> registered(loader);
    drainPool();
    EXPECT_TRUE(loaderAlive);
    EXPECT_EQ(1, Counting::count(loader));
}

TEST(Pool, ReleasesInTheSameDrainWhatTheDrainAdds)
{
    struct Parent : Object {
        bool& childAlive;
        explicit Parent(bool& childAlive) : childAlive(childAlive) {}
        // Runs while the pool is being emptied, so the new object joins a pool that is already
        // releasing.
        ~Parent() override { create<Tracked>(childAlive); }
    };
    bool alive = false;
    create<Parent>(alive);
    drainPool();
    EXPECT_FALSE(alive);

    {
        const PoolScope scope;
        create<Parent>(alive);
    }
    EXPECT_FALSE(alive);
}

TEST(Pool, AWorkersScopeIsItsOwn)
{
    bool alive = false, inner = false, outer = false;
    // This object lies in the main thread's pool, so neither of the worker's scopes may release
    // it. The inner scope frees its own object and leaves that of the outer one alone.
    create<Tracked>(alive);
    std::thread([&] {
        const PoolScope job;
        create<Tracked>(outer);
        {
            const PoolScope part;
            create<Tracked>(inner);
        }
        EXPECT_FALSE(inner);
        EXPECT_TRUE(outer);
    }).join();
    EXPECT_FALSE(outer);
    EXPECT_TRUE(alive);
    drainPool();
    EXPECT_FALSE(alive);
}

TEST(Object, CreateGivesNullWhenInitFails)
{
    struct Picture : Object {
        bool init(int size) { return size > 0; }
    };
    const PoolScope pool;
    const int before = liveObjects();
    EXPECT_EQ(nullptr, create<Picture>(0));
    // The failed object is gone at once; it does not wait for the scope to end.
    EXPECT_EQ(before, liveObjects());
    EXPECT_EQ(1, Counting::count(create<Picture>(1)));
}

TEST(Object, ACopyHasACountOfItsOwn)
{
    const Ref<Object> first = Ref<Object>::adopt(new Object), second = first;
    // A copied count would be 2 here, with no owners to give those references back.
    const Object copy(*first);
    EXPECT_EQ(2, Counting::count(first));
    EXPECT_EQ(1, Counting::count(&copy));
}

TEST(Object, IsOutOfItsPlaceWhenItsDestructorRuns)
{
    struct Member : Object {
        Ref<Object>& place;
        explicit Member(Ref<Object>& place) : place(place) {}
        // The assignment must empty the place before it releases the old object; otherwise the
        // destructor would find a pointer to itself.
        ~Member() override { EXPECT_EQ(nullptr, place.get()); }
    };
    Ref<Object> place;
    place = Ref<Object>::adopt(new Member(place));
    place = nullptr;
}

TEST(Selector, AReceiverMayLoseItsLastOwnerInTheCall)
{
    struct Dialog : Object {
        Ref<Object> pressed;
        bool& alive;
        explicit Dialog(bool& alive) : alive(alive) { alive = true; }
        ~Dialog() override { alive = false; }
    };
    struct Button : Object {
        Ref<Dialog>& dialog;
        bool alive = true;
        explicit Button(Ref<Dialog>& dialog) : dialog(dialog) {}
        ~Button() override { alive = false; }
        void press(Object*)
        {
            // The dialog dies here and with it the last owner of this button. The Selector has to
            // hold the button through the call, or the next line would read freed memory.
            dialog = nullptr;
            EXPECT_TRUE(alive);
        }
    };
    bool alive = false;
    auto dialog = Ref<Dialog>::adopt(new Dialog(alive));
    auto* button = new Button(dialog);
    dialog->pressed = Ref<Object>::adopt(button);
    Selector<Object*>(button, &Button::press)(nullptr);
    EXPECT_FALSE(alive);
}

TEST(Selector, ComparesReceiverAndFunctionThroughEveryBase)
{
    struct Delegate {
        virtual ~Delegate() = default;
        int calls = 0;
    };
    struct Screen : Object, Delegate {
        virtual void pressed(int) { ++calls; }
        void other(int) {}
    };
    struct Home : Screen {
        void pressed(int) override { calls += 10; }
    };
    Home home, second;
    const Selector<int> call(&home, &Screen::pressed);
    call(0);
    EXPECT_EQ(10, home.calls);
    // Naming the function through the base or through the derived class gives equal selectors, and
    // the call reaches the override, hence the 10.
    EXPECT_TRUE((call == Selector<int>(&home, &Home::pressed)));
    EXPECT_FALSE((call == Selector<int>(&home, &Screen::other)));
    EXPECT_FALSE((call == Selector<int>(&second, &Screen::pressed)));
    // An empty selector may be called and does nothing; one with a null receiver counts as empty.
    Selector<int>()(0);
    EXPECT_FALSE(Selector<int>(static_cast<Home*>(nullptr), &Home::pressed));
}
