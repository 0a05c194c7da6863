#include "engine/core/Threads.h"

#include "engine/core/Log.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

// Never destroyed: threads may still hand something over while the program ends.
struct Mailbox {
    std::mutex mutex;
    std::vector<std::function<void()>> work;

    static Mailbox& get()
    {
        static Mailbox& mailbox = *new Mailbox;
        return mailbox;
    }

    std::vector<std::function<void()>> take()
    {
        const std::lock_guard lock(mutex);
        return std::exchange(work, {});
    }
};

void post(std::function<void()> work)
{
    Mailbox& mailbox = Mailbox::get();
    const std::lock_guard lock(mailbox.mutex);
    mailbox.work.push_back(std::move(work));
}

void runPosted()
{
    for (const auto& work : Mailbox::get().take())
        work();
}

void dropPosted()
{
    Mailbox::get().take();
}

static std::atomic<std::thread::id> glThread;

void claimGlThread()
{
    glThread = std::this_thread::get_id();
}

bool isGlThread()
{
    const std::thread::id claimed = glThread;
    return claimed == std::thread::id() || claimed == std::this_thread::get_id();
}

void checkGlThread()
{
#ifndef NDEBUG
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
        static Jobs& jobs = *new Jobs;
        return jobs;
    }

    void count(int change)
    {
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
        const int waiting = held();
        std::unique_lock lock(jobs.mutex);
        if (jobs.running <= waiting)
            return true;
        if (std::chrono::steady_clock::now() >= end)
            return false;
        // What is held can change without a job ending, so the wait looks again soon.
        jobs.changed.wait_for(lock, std::chrono::milliseconds(1));
    }
}

}
