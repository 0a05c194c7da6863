#pragma once

#include "server/Server.h"

// What can happen to a single reply.
struct Trouble {
    const char* name;
    void (*befall)(server::Server& server, const std::string& path);
    bool isNoticed = true;
    bool kills = false; // the game, while it waits for the reply

    bool isRefusal() const { return std::string_view(name).starts_with("refused"); }
    // The server wants a new device id first. request() sends again without a word, httpRequest() leaves it to the OK.
    bool isRenewal() const { return std::string_view(name) == "renewed"; }
};

inline constexpr Trouble TROUBLES[] = {
    {"lost", [](server::Server& server, const std::string& path) { server.hold(path); }},
    {"cut", [](server::Server& server, const std::string& path) { server.cut(path); }},
    {"late", [](server::Server& server, const std::string& path) { server.delay(path, 5); }, false},
    {"failed", [](server::Server& server, const std::string& path) { server.fail(path); }},
    {"refused", [](server::Server& server, const std::string& path) { server.refuse(path, 5); }},
    {"refused with a restart", [](server::Server& server, const std::string& path) { server.refuse(path, 3); }},
    {"refused without a word", [](server::Server& server, const std::string& path) { server.refuse(path, 62); }},
    {"renewed", [](server::Server& server, const std::string& path) { server.refuse(path, 49); }, false},
};

// For those who can launch the game again.
inline std::vector<Trouble> troublesAndKill()
{
    std::vector<Trouble> troubles(std::begin(TROUBLES), std::end(TROUBLES));
    troubles.push_back(
        {"killed", [](server::Server& server, const std::string& path) { server.hold(path); }, false, true});
    return troubles;
}
