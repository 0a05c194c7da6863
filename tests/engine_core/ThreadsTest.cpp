/*
 * Checks posted work, background jobs, the log and the stepped clock, all of which are state of
 * the whole process. Posted work and log lines come from other threads, which are joined before
 * the results are read. A test that replaces the log output or the clock hands it back with
 * nullptr before it ends.
 */
#include "engine/core/Threads.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

#include <gtest/gtest.h>

#include <atomic>
#include <memory>
#include <thread>
#include <vector>

using namespace engine;

TEST(Post, RunsWorkInOrderAndWhatItPostsTheNextTime)
{
    std::vector<int> ran;
    std::thread([&] {
        post([&] {
            ran.push_back(1);
            // Posted from inside running work, so it waits for the next runPosted(): the first
            // call gives 1 and 2, the second adds 3.
            post([&] { ran.push_back(3); });
        });
        post([&] { ran.push_back(2); });
    }).join();
    EXPECT_TRUE(ran.empty());
    runPosted();
    EXPECT_EQ((std::vector{1, 2}), ran);
    runPosted();
    EXPECT_EQ((std::vector{1, 2, 3}), ran);

    post([&] { ran.push_back(4); });
    dropPosted();
    runPosted();
    EXPECT_EQ(3u, ran.size());
}

TEST(BackgroundJob, SettlingWaitsForAllButTheHeldOnes)
{
    EXPECT_TRUE(settleBackground([] { return 0; }));

    std::atomic<bool> done = false;
    auto job = std::make_unique<BackgroundJob>();
    std::thread worker([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        done = true;
        job.reset();
    });
    const BackgroundJob held;
    // The held job counts as one, so allowing one waits just for the worker's. That thread sets
    // done before it resets its job, hence done must be true once this returns.
    EXPECT_TRUE(settleBackground([] { return 1; }));
    EXPECT_TRUE(done);
    // With none allowed the held job blocks the wait, which gives up at its time limit and returns
    // false.
    EXPECT_FALSE(settleBackground([] { return 0; }, 0.01));
    worker.join();
}

TEST(Log, KeepsTheLastThousandLinesOfAllThreads)
{
    clearLog();
    setLogOutput([](const LogLine&) {});
    std::vector<std::thread> threads;
    for (int thread = 0; thread < 4; ++thread) {
        threads.emplace_back([] {
            // Four threads write 1200 lines, more than are kept. Odd i are errors, 150 a thread
            // and 600 in all; the failed binding makes 601, so errors still count after their
            // lines have dropped out.
            for (int i = 0; i < 300; ++i)
                log(i % 2 ? LogLevel::error : LogLevel::info, "test", "line %d", i);
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    logFailedBinding(CodePlace::current());
    setLogOutput(nullptr);

    EXPECT_EQ(1000u, recentLog().size());
    EXPECT_EQ(601, loggedErrors());
    const LogLine last = recentLog().back();
    EXPECT_EQ("assert", last.tag);
    EXPECT_NE(last.text.npos, last.text.find(" function:")) << last.text;
    clearLog();
}

TEST(SteppedClock, AdvancesBothTimesAndKnowsItsZone)
{
    SteppedClock stepped(1'700'000'000'999, 9 * 3600);
    setClock(&stepped);
    for (int frame = 0; frame < 60; ++frame)
        stepped.step(1.0 / 60);
    EXPECT_NEAR(1, engine::clock().now(), 1e-9);
    EXPECT_NEAR(1'700'000'001'999, engine::clock().wallMilliseconds(), 1);

    // Nine hours on it is 07:13:20 on the 15th, a Wednesday, which is 3 when Sunday is 0.
    const LocalTime time = engine::clock().local(1'700'000'000); // 2023-11-14 22:13:20 UTC
    EXPECT_EQ(15, time.day);
    EXPECT_EQ(7, time.hour);
    EXPECT_EQ(3, time.weekday);
    EXPECT_EQ(1'700'000'000, engine::clock().fromLocal(time));
    stepped.setZone("UTC", 0);
    EXPECT_EQ(22, engine::clock().local(1'700'000'000).hour);
    setClock(nullptr);
    EXPECT_EQ(1'700'000'000, engine::clock().fromLocal(engine::clock().local(1'700'000'000)));
}
