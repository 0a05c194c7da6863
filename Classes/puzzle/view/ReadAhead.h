#pragma once

#include "engine/draw/Texture.h"

#include <string>
#include <vector>

class PuzzleEnemyTeam;
class PuzzleMyTeam;

// Reads what a wave may show before the wave begins, so that none of its frames waits for a file. Layouts stay with
// their reader once they have been read; pictures stay as long as this object holds them.
class ReadAhead {
public:
    static void layouts();                     // of every battle
    void team(const PuzzleMyTeam& team);       // the cards, for their words and cut-ins
    void wave(const PuzzleEnemyTeam& enemies); // the spirits that they may leave

private:
    std::vector<engine::Ref<engine::Texture>> m_cards, m_spirits;
};
