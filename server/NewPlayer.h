#pragma once

#include "server/Accounts.h"

namespace server {

// What an account begins with.
JsonObject newPlayer(const std::string& id, int64_t now);

}
