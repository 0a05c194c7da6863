#pragma once

#include "ccb/scene/base/ScreenNotice.h"

// What several screens of cards warn of.

// Of the line that says what the player is about to lose. A full red can't be read on a dialog's dark ground.
inline constexpr engine::Colour LOSS_WARNING{255, 140, 150};

inline constexpr char SOME_TEAM_COSTS_TOO_MUCH[] = "総コストの上限を超えている部隊があります。";

inline ScreenNotice askToMendTeam(const char* finding = SOME_TEAM_COSTS_TOO_MUCH)
{
    return {"", {finding, "再度部隊編成をしてください。"}, ScreenNotice::ok("ok")};
}
