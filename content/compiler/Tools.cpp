/*
 * Starts other programs and spreads work over threads. Both functions block: `run` returns once
 * the child has ended, `inParallel` once its threads are joined. They share no state with each
 * other.
 */
#include "content/compiler/Tools.h"

#include <atomic>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

extern char** environ;

namespace content {

bool run(const std::vector<std::string>& command, const std::filesystem::path& log)
{
    // The pointers borrow the strings of `command`, which outlive the call, and the null at the
    // end is what marks the end of an argument list.
    std::vector<char*> arguments;
    for (const std::string& argument : command)
        arguments.push_back(const_cast<char*>(argument.c_str()));
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    if (!log.empty()) {
        posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, log.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
        // Has to follow the opening of the log: standard error becomes a copy of standard output
        // as it is by then, so both go to one file in order.
        posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
    }
    pid_t process;
    const bool started = posix_spawnp(&process, arguments[0], &files, nullptr, arguments.data(), environ) == 0;
    posix_spawn_file_actions_destroy(&files);
    int status = 1;
    // The raw status is 0 only for a normal exit with code 0; another exit code or a death by
    // signal gives false.
    return started && waitpid(process, &status, 0) == process && status == 0;
}

void inParallel(size_t count, const std::function<void(size_t)>& job)
{
    // `next++` is atomic, so no two threads get the same number, and a thread that finishes early
    // simply takes the next one.
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t at; (at = next++) < count;)
            job(at);
    };
    // Declared last and so destroyed first: the threads are joined while `next` and `work`, which
    // they use by reference, still exist.
    std::vector<std::jthread> workers;
    while (workers.size() < std::min<size_t>(std::thread::hardware_concurrency(), count))
        workers.emplace_back(work);
}

}
