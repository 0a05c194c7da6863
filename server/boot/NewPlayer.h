#pragma once

#include "server/Calls.h"

namespace server {

// Gives a new account what it begins with: past the tutorial with a team and a box, or before it with nothing.
void newPlayer(User& user, const Call& call);

}
