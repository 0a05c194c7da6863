#pragma once

#include <string_view>

// The effects that every screen plays for the player's fingers.
inline constexpr char SE_TAP[] = "se/se_00001";
inline constexpr char SE_REFUSED[] = "se/se_00002";
inline constexpr char SE_BACK[] = "se/se_01001";
inline constexpr char SE_PAGE[] = "se/se_01002";

inline constexpr char BGM_TITLE[] = "bgm/bg_00001"; // from the download on

void playSe(std::string_view name); // under the player's sound options
void lowerMusic(bool lower);        // it steps back for a great moment, and returns to what the options say
