#pragma once

#include "server/Calls.h"

namespace server {

// The yen that a player has spent count for one month of Japan's calendar. Forgets those of an earlier one.
void beginMonth(User& user, const Call& call);

}
