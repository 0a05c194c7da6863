#pragma once

#include "protocol/Ids.h"
#include "save/SaveData.h"

#include <array>
#include <string>

// What a card's evolution takes, whether the player can pay it, and what comes of it.
struct EvolutionResultData {
    static constexpr int NO_MATERIAL = -1; // the place is empty
    static constexpr int MISSING = -2;     // the player has too few
    static constexpr int FAVOURITE = -3;   // all that are left are locked as favourites

    // EvolveMaterialDataMapClass::calcMaterialList() comes first.
    static EvolutionResultData of(int cardInventoryId);
    static int ownedUnits(const std::string& serialId); // of an item, locked or not

    SaveCharacterData card, after;
    std::array<std::string, 4> recipe{NO_ID, NO_ID, NO_ID, NO_ID}; // serial ids of items
    std::array<int, 4> materials{-1, -1, -1, -1}; // inventory ids of what would be spent, or one of the above
    int usableCount = 0;                          // units that the player has, locked or not
    int coin = 0;
    bool isUnderMaxLevel = false;
    bool isFavouriteOnly = false;
    bool isMissing = false;
    bool isCoinShort = false;
    bool hasMaterials = false; // the card can evolve at all
};
