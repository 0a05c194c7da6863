#pragma once

#include "server/Calls.h"

namespace server {

// A player's invite code is his id. Who enters one gets his reward by mail at once; who gave it gets his when the
// newcomer has finished the tutorial, for a limited number of them.
void payInvitations(User& host, const Call& call);

}
