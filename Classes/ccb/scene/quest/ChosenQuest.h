#pragma once

#include "master/MasterQuestData.h"

#include <picojson.h>
#include <string>
#include <vector>

namespace engine {
class Dictionary;
class Sprite;
}

// What the screens between the map and the battle ask about the quest and the area of DungeonSelect.
namespace chosenQuest {

MasterAreaData area();
std::string name();
std::string areaName(); // with its grade, where it has one
bool takesThreeTeams();
std::vector<engine::Dictionary*> helpers(); // of all its teams

// Shows the country of a normal quest in the first picture, or the ground of any other in the second.
void showBackground(engine::Sprite* country, engine::Sprite* ground);

// Has the map open with the areas of this quest.
void returnToItsAreas();

}

picojson::object describeHelper(const engine::Dictionary& helper); // as the start of a quest names him
