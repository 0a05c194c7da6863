#pragma once

#include "server/Calls.h"

namespace server {

// What the first visit of a game day brings; both add nothing at the others. The roulette, from the second day
// on, comes back until it is finished.
void loginBonus(JsonObject& reply, User& user, const Call& call);
void roulette(JsonObject& reply, User& user, const Call& call);

}
