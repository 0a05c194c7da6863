#pragma once

#include "engine/draw/Texture.h"

#include <string>
#include <vector>

class PuzzleEnemyTeam;
class PuzzleManager;

// Reads what a wave may show before the wave begins, so that none of its frames waits for a file. Layouts stay with
// their reader once they have been read; pictures stay as long as this object holds them.
class ReadAhead {
public:
    static void layouts();                     // of every battle
    void decks(const PuzzleManager& battle);   // the cards that fight now, and those that may take their places
    void wave(const PuzzleEnemyTeam& enemies); // the spirits that they may leave, and the icons of all gains

private:
    void card(const std::string& serialId);

    std::vector<engine::Ref<engine::Texture>> m_cards, m_spirits;
};
