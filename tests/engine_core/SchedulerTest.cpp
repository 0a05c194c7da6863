/*
 * Tests when scheduled calls come and what time they are told. Tests schedule a Counter's call and
 * then drive the shared Scheduler with tick(), which stands for one frame of the given length. The
 * Counter keeps the number of calls and the seconds passed to the last one. Receivers end with
 * their test, so that none of their entries remains for the next.
 */
#include "engine/core/Scheduler.h"

#include <gtest/gtest.h>

#include <utility>

using namespace engine;

namespace {

struct Counter : Object {
    int calls = 0;
    float passed = 0;

    void call(float seconds)
    {
        ++calls;
        passed = seconds;
    }
};

const Ref<Counter> makeCounter()
{
    return Ref<Counter>::adopt(new Counter);
}

}

TEST(Scheduler, SchedulingAgainLeavesThePendingCallAsItIs)
{
    const auto counter = makeCounter();
    const Selector<float> call(counter.get(), &Counter::call);
    counter->scheduleOnce(call, 0.05f);
    Scheduler::shared().tick(0.02f);
    counter->scheduleOnce(call, 0.05f);
    Scheduler::shared().tick(0.02f);
    // 0.04 seconds have passed by now. If scheduling again restarted the wait, the call would come
    // at 0.09 instead of 0.05.
    counter->scheduleOnce(call, 0.05f);
    EXPECT_EQ(0, counter->calls);
    Scheduler::shared().tick(0.01f);
    EXPECT_EQ(1, counter->calls);
    Scheduler::shared().tick(0.1f);
    EXPECT_EQ(1, counter->calls);
}

TEST(Scheduler, AnIntervalShorterThanAFrameFiresOnceAFrameWithTheWholeTime)
{
    const auto counter = makeCounter();
    counter->scheduleEvery({counter.get(), &Counter::call}, 0.01f);
    for (int frame = 1; frame <= 3; ++frame) {
        Scheduler::shared().tick(1.0f / 60);
        EXPECT_EQ(frame, counter->calls);
        // The call is told the length of the frame, not the interval of 0.01, so no time is lost
        // to the receiver.
        EXPECT_FLOAT_EQ(1.0f / 60, counter->passed);
    }
}

TEST(Scheduler, TimeCountsFromTheNextFrameOn)
{
    Scheduler& scheduler = Scheduler::shared();
    const auto counter = makeCounter();
    scheduler.beginFrame();
    // Even a delay of 0 waits for the next frame, because the time of the running frame passed
    // before the entry existed.
    counter->scheduleOnce({counter.get(), &Counter::call}, 0); // A touch, say.
    scheduler.tick(0.1f);
    EXPECT_EQ(0, counter->calls);
    scheduler.beginFrame();
    scheduler.tick(0.1f);
    EXPECT_EQ(1, counter->calls);
    EXPECT_FLOAT_EQ(0.1f, counter->passed);
}

TEST(Scheduler, ALongIntervalKeepsItsRhythmAndTellsTheTimeSinceTheLastCall)
{
    const auto counter = makeCounter();
    counter->scheduleEvery({counter.get(), &Counter::call}, 0.25f);
    std::vector<int> frames;
    float passed = 0;
    for (int frame = 1; frame <= 10; ++frame) {
        Scheduler::shared().tick(0.1f);
        // Taking the count and clearing it in one step shows in which frames a call came.
        if (std::exchange(counter->calls, 0)) {
            frames.push_back(frame);
            passed += counter->passed;
        }
    }
    // Calls are due at 0.25, 0.5, 0.75 and 1, which fall into frames 3, 5, 8 and 10. Counting anew
    // from each call would give 3, 6 and 9. The times told are 0.3, 0.2, 0.3 and 0.2, together 1.
    EXPECT_EQ((std::vector{3, 5, 8, 10}), frames);
    EXPECT_FLOAT_EQ(1, passed);
}

TEST(Scheduler, TheWalkSurvivesWhatItsCallsDo)
{
    // Removes itself and the next one, schedules a newcomer, and begins again at its second call.
    struct Meddler : Object {
        Ref<Counter> victim = makeCounter(), newcomer = makeCounter();
        int updates = 0, calls = 0;

        void update(float) override
        {
            ++updates;
            // The entry being walked is taken out, and the next line destroys the receiver of
            // others still ahead. The walk must neither skip nor reach into freed entries.
            unscheduleUpdate();
            victim = nullptr;
            for (int i = 0; i < 100; ++i)
                newcomer->scheduleEvery({newcomer.get(), &Counter::call}, 0);
        }
        void again(float)
        {
            if (++calls < 3)
                scheduleOnce({this, &Meddler::again}, 0);
        }
    };
    const auto meddler = Ref<Meddler>::adopt(new Meddler);
    meddler->scheduleUpdate();
    meddler->scheduleOnce({meddler.get(), &Meddler::again}, 0);
    meddler->victim->scheduleUpdate();
    meddler->victim->scheduleEvery({meddler->victim.get(), &Counter::call}, 0);

    for (int frame = 1; frame <= 5; ++frame) {
        Scheduler::shared().tick(0.1f);
        EXPECT_EQ(1, meddler->updates);
        EXPECT_EQ(std::min(frame, 3), meddler->calls);
        // The newcomer is added during the first frame and first called in the second. Its hundred
        // identical requests count as one entry.
        EXPECT_EQ(frame - 1, meddler->newcomer->calls);
    }
}

TEST(Scheduler, APauseHoldsWhatIsThereAndLaterEntriesRun)
{
    const auto counter = makeCounter();
    counter->scheduleOnce({counter.get(), &Counter::call}, 0.2f);
    Scheduler::shared().tick(0.1f);
    Scheduler::shared().pause(counter);
    // An entry made during the pause must not set the held call free. Counter does not count
    // updates, so calls stays 0.
    counter->scheduleUpdate();
    Scheduler::shared().tick(1);
    EXPECT_EQ(0, counter->calls);
    Scheduler::shared().resume(counter);
    // The long tick during the pause did not count: 0.1 before it and 0.05 now make 0.15, and the
    // next 0.05 completes the 0.2.
    Scheduler::shared().tick(0.05f);
    EXPECT_EQ(0, counter->calls);
    Scheduler::shared().tick(0.05f);
    EXPECT_EQ(1, counter->calls);
}
