#pragma once

#include "save/StoredPlayer.h"

#include <vector>

// The lowest inventory numbers that are free, which requests name for what they will bring.

inline std::vector<int> freeCardPlaces(int count)
{
    std::vector<int> places(count);
    saveStore().getEmptyCharacterInventoryIds(places.data(), count);
    return places;
}

inline std::vector<int> freeItemPlaces(int count)
{
    std::vector<int> places(count);
    saveStore().getEmptyItemInventoryIds(places.data(), count);
    return places;
}
