#include "engine/core/Scheduler.h"

#include <gtest/gtest.h>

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
        EXPECT_FLOAT_EQ(1.0f / 60, counter->passed);
    }
}
