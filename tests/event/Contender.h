#pragma once

#include "tests/phone/Playing.h"

// A player on my page on a Wednesday morning: the contest's last day, and the one before the tower's first.
class Contender : public Playing {
public:
    static constexpr char CONTEST_AREA[] = "SA43100100", TOWER_AREA[] = "SA45100100", LONGEST_CLIMB[] = "SA45100300";
    static constexpr double HOUR = 3600, DAY = 24 * HOUR;

    // The server's answer to the player, a refusal too.
    server::JsonObject ask(const std::string& path, const std::string& body = "{}");
    // The server counts a win as after a battle, and answers what it has brought.
    server::JsonObject win(const std::string& areaId, int turns = 99);
    int64_t onServer(const std::string& value); // of the player
    void comeBackAfter(double seconds);         // to my page, by a new launch

    // "player.hero_rank"; -1 when the reply lacks it.
    static int64_t at(const server::JsonObject& reply, const std::string& path);

protected:
    int m_wins = 0; // the last one's session key
};
