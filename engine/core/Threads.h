#pragma once

#include <functional>

namespace engine {

// Game code, GL and every callback belong to the thread that calls Director::frame(): the GL thread.
// Other threads hand their results over with post().

void post(std::function<void()> work); // from any thread; runs at the begin of the next frame, in order of arrival
void runPosted();                      // what the work posts runs the next time
void dropPosted();                     // at the end of the program

void claimGlThread(); // makes the calling thread the GL thread
bool isGlThread();    // true as long as no thread has claimed it
// In debug builds and in those with a checker, ends the program when called elsewhere.
void checkGlThread();

// Stands for one piece of work in the background: a transfer, a load, an extraction.
class BackgroundJob {
public:
    BackgroundJob();
    ~BackgroundJob();
    BackgroundJob(const BackgroundJob&) = delete;
    BackgroundJob& operator=(const BackgroundJob&) = delete;
};

// Waits until no more than `held()` jobs are left, so that headless runs repeat exactly. `held` counts the jobs that
// wait for something the frames must bring first. False when `limit` real seconds went by.
bool settleBackground(const std::function<int()>& held, double limit = 60);

}
