#pragma once

#include "server/Calls.h"
#include "server/Player.h"
#include "server/friend/Mail.h"

namespace server {

// What the events give stands in the columns "kind", "prize" and "count" of their tables' rows.

std::string prizeName(const World& world, const JsonObject& row);    // "ダイヤ×3"
JsonObject describePrize(const World& world, const JsonObject& row); // as the game's lists show it

Gift giftOf(const JsonObject& row);

// Answers its number in the box, empty for what does not lie there. But for a card, what does not fit goes by mail.
std::string givePrize(User& user, Player& player, const Call& call, const JsonObject& row);
// Adds to a reply's "reward" what the player now has of it. The roads differ in what they call the items.
void tellPrize(JsonObject& reward, Player& player, const JsonObject& row, const std::string& boxKey,
    const char* items = "item_save");
// The answer to a claim or a purchase, also to one that is repeated.
JsonObject prizeReply(Player& player, const Call& call, const JsonObject& row, const std::string& boxKey,
    const char* items = "item_save");

}
