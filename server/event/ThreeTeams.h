#pragma once

#include "server/Calls.h"

namespace server {

inline constexpr int64_t THREE_TEAM_NUMBERS[] = {1, 2, 3};

// Keeps the teams that a start of a quest for three names: a battle that is taken up again asks for them. False when
// they may not set out.
bool setOutWithThreeTeams(User& user, const Call& call);

}
