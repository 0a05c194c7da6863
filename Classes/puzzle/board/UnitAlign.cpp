/*
 * Searches a board of colours for one group. findFirst tries the tiles as starts, and search walks
 * the line through a tile and recurses into the lines that cross it, marking those that are long
 * enough. The marks are not cleared between calls, so an object serves for one successful search.
 */
#include "puzzle/board/UnitAlign.h"

#include <algorithm>

bool UnitAlign::findFirst()
{
    for (int y = 0; y < UnitTile::ROWS; ++y) {
        for (int x = 0; x < UnitTile::COLUMNS; ++x) {
            m_colour = m_board[unitIndex({x, y})];
            if (m_colour == UNIT_NONE)
                continue;
            for (auto& searched : m_searched)
                searched.fill(false);
            // The search across does not follow the start tile's own column, so both directions
            // have to run.
            const bool across = search({x, y}, ACROSS);
            if (search({x, y}, UP) || across)
                return true;
        }
    }
    return false;
}

// Follows the line of the colour through this tile, and from its other tiles the lines that cross it.
bool UnitAlign::search(UnitTile from, Direction direction)
{
    if (m_searched[direction][unitIndex(from)])
        return false;

    const UnitTile step = direction == ACROSS ? UnitTile{1, 0} : UnitTile{0, 1};
    UnitTile first = from, last = from;
    while (isColour(first - step))
        first = first - step;
    while (isColour(last + step))
        last = last + step;
    // One difference is 0: from x 1 to 3 it is 2 + 0 + 1 = 3.
    const bool isLine = last.x - first.x + last.y - first.y + 1 >= 3;
    const UnitTile end = last + step;

    bool found = isLine;
    for (UnitTile tile = first; tile != end; tile = tile + step) {
        // Noted before the recursion, which stops at lines already seen.
        m_searched[direction][unitIndex(tile)] = true;
        m_matched[unitIndex(tile)] |= isLine;
    }
    for (UnitTile tile = first; tile != end; tile = tile + step) {
        if (tile != from && search(tile, direction == ACROSS ? UP : ACROSS))
            found = true;
    }
    return found;
}

int UnitAlign::longestLine(UnitTile direction) const
{
    int longest = 0;
    for (int i = 0; i < static_cast<int>(m_matched.size()); ++i) {
        int length = 0;
        UnitTile tile{i % UnitTile::COLUMNS, i / UnitTile::COLUMNS};
        while (tile.isOnBoard() && m_matched[unitIndex(tile)]) {
            ++length;
            tile = tile + direction;
        }
        longest = std::max(longest, length);
    }
    return longest;
}
