#pragma once

#include "server/Calls.h"
#include "server/Player.h"
#include "server/friend/Mail.h"

namespace server {

// What the events give stands in the columns "kind", "prize" and "count" of their tables' rows.

// The rows of a table whose keys are numbers, in that order.
std::map<int64_t, const JsonObject*> numberedRows(const World& world, const std::string& table);

std::string prizeName(const World& world, const JsonObject& row);    // "ダイヤ×3"
JsonObject describePrize(const World& world, const JsonObject& row); // as the game's lists show it

Gift giftOf(const JsonObject& row); // for a mail

// Answers its number in the box, empty for what does not lie there. But for a card, what does not fit goes by mail.
std::string givePrize(User& user, Player& player, const Call& call, const JsonObject& row);
// Adds to a reply's "reward" what the player now has of it. The roads differ in what they call the items.
void tellPrize(JsonObject& reward, const User& user, Player& player, const JsonObject& row, const std::string& boxKey,
    const char* items = "item_save");
// The answer to a claim or a purchase, also to one that is repeated.
JsonObject prizeReply(const User& user, Player& player, const Call& call, const JsonObject& row,
    const std::string& boxKey, const char* items = "item_save");

}
