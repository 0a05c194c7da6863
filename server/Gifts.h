#pragma once

#include "server/Player.h"

#include <set>
#include <vector>

namespace server {

// What mails, login days and events give.

// As replies number them.
enum class GiftKind {
    coins = 1,
    friendPoints = 2,
    gems = 3,
    card = 4,
    item = 5,
    gachaTicket = 7,
    questTicket = 8,
    equipmentTicket = 19,
};

struct Gift {
    GiftKind kind;
    int64_t count = 1;
    std::string id = {}; // of the card or item, of a key's quest, or of another ticket's row in "goods"
};

inline constexpr int LISTED_GEMS = 6; // the kind of gems in the lists of prizes

// The gifts that a row of the world names as "coin", "stone", "friendPt", "character" and "item".
std::vector<Gift> giftsOf(const JsonObject& row);

// What keeps the player from taking all of these now, as result codes.
std::set<int> limitsPassedBy(const std::vector<Gift>& gifts, Player& player);
// Answers the numbers in the box of its cards or of its stack.
std::vector<std::string> give(const Gift& gift, Player& player);

}
