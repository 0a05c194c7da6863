#pragma once

#include "ccb/obj/card/ThumbnailStyle.h"
#include "save/SaveOptionData.h"

#include <array>
#include <cstdint>
#include <vector>

class ThumbnailSprite;

// Which screen a grid serves. It decides what is listed and what the player can sort by.
enum class SortTargetMode {
    none = -1,
    teamMember = 0, // and the base of a power-up
    box = 1,
    powerUpMaterial = 2,
    awakeningBase = 3,
    limitBreakMaterial = 4,
    limitBreakBase = 5,
    selling = 6,
    threeTeams = 7,
    wholeTeam = 8,
};

// The groups of a grid, from its end to its head. They keep their places under every order.
enum class SortPin { freePlace, none, inUse, thirdTeam, secondTeam, firstTeam, removeSlot };

// What one thumbnail is sorted by. Greater keys come first.
struct SortOrderValue {
    int tag = 0; // of the thumbnail
    SortPin pin = SortPin::none;
    std::array<int64_t, 16> keys{};

    int64_t& operator[](SortTarget target) { return keys[static_cast<size_t>(target)]; }
    int64_t operator[](SortTarget target) const { return keys[static_cast<size_t>(target)]; }
};

int weaponWeight(int type); // the key of a card's type, in lists of players too
SortOrderValue calcSortOrder(const ThumbnailSprite& thumbnail, SortPin pin);
// Ties go by the target's chain of other keys, and at last the later thumbnail comes first.
void sortByTarget(std::vector<SortOrderValue>& values, SortTarget target);

ThumbnailStyle getStyleFromTarget(SortTarget target);                 // what thumbnails show under that order
SortTarget nextSortTarget(SortTarget target, SortTargetMode mode);    // at a press of the sort button
SortTarget offeredSortTarget(SortTarget target, SortTargetMode mode); // or what stands in for another screen's
