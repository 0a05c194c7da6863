#pragma once

#include "puzzle/board/UnitTile.h"

// Finds drops that vanish together: lines of three and more of one colour, as far as they hang together by lines or
// pairs of that colour. The other drops of such a pair stay.
class UnitAlign {
public:
    explicit UnitAlign(const UnitColours& board) : m_board(board) {}

    // The first group: the lowest, then the leftmost. False when there is none.
    bool findFirst();
    bool isMatched(int index) const { return m_matched[index]; } // of a tile, see unitIndex()
    int longestLine(UnitTile direction) const;                   // of matched drops
    int colour() const { return m_colour; }

private:
    enum Direction { ACROSS = 0, UP = 1 };

    bool isColour(UnitTile tile) const { return tile.isOnBoard() && m_board[unitIndex(tile)] == m_colour; }
    bool search(UnitTile from, Direction direction);

    const UnitColours& m_board;
    int m_colour = UNIT_NONE;
    PerTile<bool> m_matched{};
    PerTile<bool> m_searched[2]{}; // by direction
};
