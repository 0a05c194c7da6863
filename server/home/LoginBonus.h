#pragma once

#include "server/Calls.h"

namespace server {

// What the first visit of a game day brings. The roulette, from the second day on, comes back until it is finished.
// The presents are given once, but told until the player must have seen them: he has come past his roulette, and on the
// first day past my page.
void loginBonus(JsonObject& reply, User& user, const Call& call);
void roulette(JsonObject& reply, User& user, const Call& call);
void endLoginNews(User& user, const Call& call); // after every call, which shows how far he has come

}
