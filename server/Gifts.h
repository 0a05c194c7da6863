#pragma once

#include "protocol/RewardKinds.h"
#include "server/Player.h"

#include <set>
#include <vector>

namespace server {

// What mails, login days and events give.

struct Gift {
    RewardKind kind;
    int64_t count = 1;
    std::string id = {}; // of the card or item, of a key's quest, or of another ticket's row in "goods"
};

// The gifts that a row of the world names as "coin", "stone", "friendPt", "character" and "item".
std::vector<Gift> giftsOf(const JsonObject& row);

// What keeps the player from taking all of these now, as result codes.
std::set<int> limitsPassedBy(const std::vector<Gift>& gifts, Player& player);
// Answers the numbers in the box of its cards or of its stack.
std::vector<std::string> give(const Gift& gift, Player& player);

}
