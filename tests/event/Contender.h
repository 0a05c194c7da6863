#pragma once

#include "tests/phone/Playing.h"

// A player on my page on a Wednesday morning: the contest's last day, and the one before the tower's first.
class Contender : public Playing {
public:
    static constexpr char CONTEST_AREA[] = "SA43100100", TOWER_AREA[] = "SA45100100", LONGEST_CLIMB[] = "SA45100300";
    static constexpr double DAY = 24 * 3600;

    // The server counts a win as after a battle, and answers what it has brought.
    server::JsonObject win(const std::string& areaId, int turns = 99);
    void comeBackAfter(double seconds); // to my page, by a new launch

protected:
    int m_wins = 0; // the last one's session key
};
