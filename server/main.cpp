/*
 * Runs the game server in the foreground: the command line fills the options, the server is built
 * from them, and the main thread then sleeps until SIGINT or SIGTERM. The address is printed once
 * the server has a port. Returning from main destroys the server.
 */
#include "server/Server.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

static constexpr char USAGE[] =
    "quorvelline_server [--port N] [--state DIR] [--files DIR] [--world FILE] [--tutorial on|off]\n"
    "The local game server, until it is interrupted. Without a port it takes a free one, without files and world\n"
    "those of its build. The accounts lie in server-state/ of the current folder, or in the one that --state names.\n";

int main(int count, char** words)
{
    // The program lies one folder below the root of its build, so two steps up from
    // build/bin/program give build, where the default content is.
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    server::Server::Options options{"server-state", build / "content/served", 0, build / "content/world.json", true};
    for (int i = 1; i < count; i += 2) {
        // Options come in pairs, so a name with a missing or empty value leaves this null and ends
        // in the usage text.
        const char* const value = i + 1 < count && *words[i + 1] ? words[i + 1] : nullptr;
        if (value && !std::strcmp(words[i], "--port")) {
            options.port = std::atoi(value);
        } else if (value && !std::strcmp(words[i], "--state")) {
            options.state = value;
        } else if (value && !std::strcmp(words[i], "--files")) {
            options.files = value;
        } else if (value && !std::strcmp(words[i], "--world")) {
            options.world = value;
        } else if (value && !std::strcmp(words[i], "--tutorial")) {
            options.tutorial = !std::strcmp(value, "on");
        } else {
            std::fputs(USAGE, stderr);
            return 1;
        }
    }

    // Blocked before any thread starts, so that only the wait below takes them.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    const server::Server server(options);
    if (!server.port())
        return 1;
    std::printf("%s\n", server.address().c_str());
    // Output to a pipe is held back in a buffer, so whoever waits there for the address would not
    // get it yet.
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
    return 0;
}
