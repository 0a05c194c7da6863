#pragma once

#include "save/SaveData.h"

#include <picojson.h>
#include <vector>

// What the debug menu's tools would give a test account, and one in the tutorial. No tool of this build does.
extern const std::vector<SaveCharacterData> g_addCharaData, g_addTutorialCharaData;
extern const std::vector<SaveItemData> g_addItemData, g_addTutorialItemData;

picojson::object getApiCharacterData(const std::string& serialId); // a fresh card, as such a tool sends it
