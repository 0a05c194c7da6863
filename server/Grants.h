#pragma once

#include "server/Calls.h"

namespace server {

// Gives a player what he would have to earn, for play files and tests; no path leads here. Kinds: coins, gems,
// friend-points, rings, experience, stamina (sets it, to its maximum at most), serial-draws, goods, card, item and area
// (opens it; a count above 0 clears it too). Cards and items are called by serial id or by name. It refuses what it
// does not know. By mail: mail (with that card or item, else with coins), and request and letter (from the person of
// that id).
Handler granting(std::string kind, std::string id, int64_t count);

}
