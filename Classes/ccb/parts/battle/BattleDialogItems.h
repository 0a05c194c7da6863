#pragma once

#include "ccb/dialog/DialogSettings.h"
#include "engine/core/Object.h"

#include <string>
#include <vector>

class DialogObj;
class PuzzleAddCharacter;
class PuzzleAddItem;

// What the pause menu and the questions after a defeat both put into their dialogs.

// What a battle has given so far.
class BattleGains {
public:
    BattleGains() = default;
    BattleGains(int coins, int experience, const std::vector<engine::Ref<PuzzleAddCharacter>>& cards,
        const std::vector<engine::Ref<PuzzleAddItem>>& items);

    void addTo(DialogObj& dialog, const std::string& wave = {}) const; // the wave stands below the title

private:
    int m_coins = 0, m_experience = 0;
    std::vector<DialogThumbnailImgSeting> m_drops;
};

// With the names of its two buttons.
void addGiveUpQuestion(DialogObj& dialog, const char* yes, const char* no);
