#pragma once

#include "ccb/scene/base/ScreenNotice.h"

// What several screens of cards warn of.

inline constexpr char SOME_TEAM_COSTS_TOO_MUCH[] = "総コストの上限を超えている部隊があります。";

inline ScreenNotice askToMendTeam(const char* finding = SOME_TEAM_COSTS_TOO_MUCH)
{
    return {"", {finding, "再度部隊編成をしてください。"}, ScreenNotice::ok("ok")};
}
