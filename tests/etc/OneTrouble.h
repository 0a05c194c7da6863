#pragma once

#include "tests/phone/Playing.h"
#include "tests/phone/Troubles.h"

// The table of troubles for requests whose outcome a test wants to check itself, trouble by trouble.

inline constexpr std::string_view KILLED = "killed";

inline std::vector<Trouble> troublesAndKill()
{
    std::vector<Trouble> troubles(std::begin(TROUBLES), std::end(TROUBLES));
    troubles.push_back(
        {KILLED.data(), [](server::Server& server, const std::string& path) { server.hold(path); }, false});
    return troubles;
}

// The lines send the request. The player must be told, must get home, and must agree with the server there.
inline testing::AssertionResult getsHomeThrough(
    Playing& player, const Trouble& trouble, const std::string& path, const std::string& lines)
{
    const bool isKilled = trouble.name == KILLED;
    player.errors = 0;
    trouble.befall(player.server, path);
    player.playThroughErrors(lines, [&] { return isKilled && player.server.heldReplies() > 0; });
    if (isKilled) {
        if (player.server.heldReplies() != 1)
            return testing::AssertionFailure() << "the lines do not send it";
        player.restart();
        player.server.release(path);
    }
    EXPECT_EQ(trouble.isNoticed, player.errors > 0) << "whether the player is told";
    return player.play("home\n expect synced");
}
