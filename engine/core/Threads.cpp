/*
 * Keeps three things for the whole process: a mailbox of work for the GL thread, the id of that
 * thread, and a count of background jobs. Any thread may fill the mailbox, and runPosted() empties
 * it. Each BackgroundJob raises the count while it lives, and settleBackground() waits for the
 * count to fall.
 */
#include "engine/core/Threads.h"

#include "engine/core/Log.h"
#include "engine/core/Mailbox.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <thread>
#include <utility>

namespace engine {

// Never destroyed: threads may still hand something over while the program ends.
static Mailbox& posted()
{
    static Mailbox& mailbox = *new Mailbox;
    return mailbox;
}

void post(std::function<void()> work)
{
    posted().add(std::move(work));
}

void runPosted()
{
    posted().run();
}

void dropPosted()
{
    posted().clear();
}

static std::atomic<std::thread::id> glThread;

void claimGlThread()
{
    glThread = std::this_thread::get_id();
}

bool isGlThread()
{
    // Read once, so that both comparisons see the same claim.
    const std::thread::id claimed = glThread;
    return claimed == std::thread::id() || claimed == std::this_thread::get_id();
}

void checkGlThread()
{
#ifdef GL_THREAD_CHECKED
    if (isGlThread())
        return;
    log(LogLevel::error, "threads", "game code was called outside the GL thread");
    std::abort();
#endif
}

struct Jobs {
    std::mutex mutex;
    std::condition_variable changed;
    int running = 0;

    static Jobs& get()
    {
        // Never destroyed, like the mailbox, as a job may end on its thread while the program
        // ends.
        static Jobs& jobs = *new Jobs;
        return jobs;
    }

    void count(int change)
    {
        // The count changes under the mutex the waiter holds while it compares, so no change slips
        // in between its check and its wait.
        const std::lock_guard lock(mutex);
        running += change;
        changed.notify_all();
    }
};

BackgroundJob::BackgroundJob()
{
    Jobs::get().count(1);
}

BackgroundJob::~BackgroundJob()
{
    Jobs::get().count(-1);
}

bool settleBackground(const std::function<int()>& held, double limit)
{
    Jobs& jobs = Jobs::get();
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(limit);
    for (;;) {
        // Called before the lock is taken, so `held` may itself start or end a job without a
        // deadlock.
        const int waiting = held();
        std::unique_lock lock(jobs.mutex);
        // Checked before the time, so a limit of 0 still succeeds when nothing is left to wait
        // for.
        if (jobs.running <= waiting)
            return true;
        if (std::chrono::steady_clock::now() >= end)
            return false;
        // What is held can change without a job ending, so the wait looks again soon.
        jobs.changed.wait_for(lock, std::chrono::milliseconds(1));
    }
}

}
