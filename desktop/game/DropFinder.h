/*
 * Searches for a good drag by trial. way() walks over a copy of the board at random and swaps
 * tiles as a drag would, countMatched() scores the outcome, and the best path is kept. All chance
 * comes from one generator seeded at construction, so the same seed, boards and order of calls
 * give the same paths.
 */
#pragma once

#include "puzzle/board/UnitAlign.h"

#include <random>
#include <vector>

// Drags as a player who looks for a while: of some random ways over the board it takes the one that matches most drops.
class DropFinder {
public:
    explicit DropFinder(unsigned seed, int looks = 20) : m_random(seed), m_looks(looks) {}

    // end must be above 0; the result lies between 0 and end - 1.
    int below(int end) { return static_cast<int>(m_random() % static_cast<unsigned>(end)); }

    std::vector<UnitTile> way(const UnitColours& board)
    {
        std::vector<UnitTile> best;
        int most = -1;
        for (int look = 0; look < m_looks; ++look) {
            std::vector<UnitTile> way{{below(UnitTile::COLUMNS), below(UnitTile::ROWS)}};
            UnitColours moved = board;
            // Up to 20 tries; one that leaves the board or stays on its tile is used up without
            // lengthening the way.
            for (int steps = 1 + below(20); steps > 0; --steps) {
                const UnitTile last = way.back(), next = last + UnitTile{below(3) - 1, below(3) - 1};
                if (!next.isOnBoard() || next == last)
                    continue;
                std::swap(moved[unitIndex(last)], moved[unitIndex(next)]);
                way.push_back(next);
            }
            if (const int matched = countMatched(moved); way.size() > 1 && matched > most) {
                most = matched;
                best = way;
            }
        }
        return best;
    }

private:
    static int countMatched(UnitColours board)
    {
        int count = 0;
        for (bool found = true; found;) {
            // The board is cleared while align is still being asked, so align gets a copy that
            // stays as it was.
            const UnitColours before = board;
            UnitAlign align(before);
            found = align.findFirst();
            for (size_t i = 0; found && i < board.size(); ++i) {
                if (align.isMatched(static_cast<int>(i))) {
                    board[i] = UNIT_NONE;
                    ++count;
                }
            }
        }
        return count;
    }

    std::mt19937 m_random;
    int m_looks;
};
