#pragma once

inline constexpr int FRIEND_GACHA_PRICE = 200; // friend points a draw, as in the world's table "gacha"

// How often the friend gacha can be drawn for these friend points.
constexpr int friendGachaDraws(int points)
{
    return points / FRIEND_GACHA_PRICE;
}
