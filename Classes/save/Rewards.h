#pragma once

#include "protocol/ProgressStates.h"
#include "save/SaveData.h"

#include <picojson.h>

// Takes what a reply says the player now has into the save store. Whatever the reply leaves out keeps its stored value.
//
//   "character", "powerup", "limitbreak", "evolution"   cards by inventory number
//   "item", "item_save"                                 stacks by inventory number; an empty one is removed
//   "charLibrary", "itemLibrary"                        states by serial id
//   "areas"                                             [{"area": id}], which have opened
//   "coin" or "money", "stone", "friendpt", "ring", "tutorial"
//   "reward", "player"                                  hold the same keys
//
// What comes into the box is owned in the library too, whether the reply says so or not.
void storeRewards(const picojson::object& reply);

// The player has met or owns this. A higher state in the library stays.
void raiseCardInLibrary(const std::string& serialId, SaveLibraryState state);
void raiseItemInLibrary(const std::string& serialId, SaveLibraryState state);

// Cards that were sold or used up, by their inventory numbers as texts.
void removeCards(const picojson::array& numbers);

// One entry of a reply over a record. Flags count when they are not 0.
SaveCharacterData cardOfReply(const picojson::object& entry, SaveCharacterData card = {});
SaveItemData itemOfReply(const picojson::object& entry, SaveItemData item = {});
