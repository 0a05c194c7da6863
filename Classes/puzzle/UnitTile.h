#pragma once

// The colours of drops: the five attributes, and recovery.
enum UnitColour {
    UNIT_NONE = -1,
    UNIT_GI = 0,
    UNIT_GO = 1,
    UNIT_SYOKU = 2,
    UNIT_KAN = 3,
    UNIT_GUN = 4,
    UNIT_RECOVER = 5
};
inline constexpr int UNIT_COLOURS = 6;

// A place on the board: x from the left, y from the bottom.
struct UnitTile {
    static constexpr int COLUMNS = 6, ROWS = 5;
    static constexpr int SIZE = 53; // points

    int x = -1, y = -1;

    bool isOnBoard() const { return x >= 0 && x < COLUMNS && y >= 0 && y < ROWS; }
    friend bool operator==(UnitTile, UnitTile) = default;
};
