#pragma once

// What a player may have at most. The server gives no more, and the game says so before it asks.
inline constexpr int MOST_COINS = 999'999'999;
inline constexpr int MOST_FRIEND_POINTS = 100'000;
inline constexpr int MOST_GEMS = 9'999'999;
inline constexpr int MOST_TEAMS = 10;
inline constexpr int LARGEST_BOX = 350, BOX_EXTENSION = 5; // places, and how many the shop adds
inline constexpr int LARGEST_STACK = 99;                   // pieces of one item
inline constexpr int LONGEST_NAME = 9;                     // characters

// How many go together at most: materials of one power-up, cards and items of one sale, enemies of one wave, draws from
// a gacha. So many draws bring its gift.
inline constexpr int MOST_FED = 8, MOST_SOLD = 10, MOST_ENEMIES = 5, MOST_DRAWN = 10;
