#pragma once

#include "common/SoundNames.h"

#include <string_view>

inline constexpr char BGM_TITLE[] = "bgm/bg_00001"; // from the download on

void playSe(std::string_view name); // under the player's sound options
void lowerMusic(bool lower);        // it steps back for a great moment, and returns to what the options say
