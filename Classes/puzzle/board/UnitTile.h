#pragma once

#include <array>
#include <cstddef>

// The colours of drops: the five attributes, and recovery.
enum UnitColour {
    UNIT_NONE = -1,
    UNIT_GI = 0,    // water
    UNIT_GO = 1,    // fire
    UNIT_SYOKU = 2, // forest
    UNIT_KAN = 3,   // dark
    UNIT_GUN = 4,   // light
    UNIT_RECOVER = 5
};
inline constexpr int UNIT_COLOURS = 6;

// A place on the board: x from the left, y from the bottom.
struct UnitTile {
    static constexpr int COLUMNS = 6, ROWS = 5;
    static constexpr int SIZE = 53; // points

    int x = -1, y = -1;

    bool isOnBoard() const { return x >= 0 && x < COLUMNS && y >= 0 && y < ROWS; }
    friend UnitTile operator+(UnitTile a, UnitTile b) { return {a.x + b.x, a.y + b.y}; }
    friend UnitTile operator-(UnitTile a, UnitTile b) { return {a.x - b.x, a.y - b.y}; }
    friend bool operator==(UnitTile, UnitTile) = default;
};

// Something for each tile, row by row from below: board[unitIndex(tile)].
template <class T>
using PerTile = std::array<T, static_cast<size_t>(UnitTile::COLUMNS) * UnitTile::ROWS>;

constexpr int unitIndex(UnitTile tile)
{
    return tile.y * UnitTile::COLUMNS + tile.x;
}

// The colours of a board; UNIT_NONE where no drop lies.
using UnitColours = PerTile<int>;
