#pragma once

#include "server/Accounts.h"
#include "server/World.h"

#include <random>

namespace server {

// What a player meets in an area is settled when he sets out, so that nobody can choose his spoils.
//
// Battles are what the game reads as "server_enemy": who stands in each wave, and who drops what.
JsonObject rollBattles(const World& world, const std::string& areaId, int64_t campaign, std::mt19937& random);

// What beating the first so many waves brings.
struct Spoils {
    struct Drop {
        bool isCard;
        std::string serialId;
        int64_t level; // of a card
    };

    int64_t coins = 0, experience = 0;
    std::vector<Drop> drops;
    std::vector<std::string> met; // cards
};
Spoils spoilsOf(
    const World& world, const std::string& areaId, const JsonObject& battles, int64_t campaign, int64_t waves);

// The quest that the user has not come back from, with what the game needs to go on; empty without one.
JsonObject interruptedDungeon(const User& user);
void forgetDungeon(User& user);

}
