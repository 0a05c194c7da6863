#pragma once

#include <picojson.h>

class PuzzleManager;

// What the server is told of a battle: the bodies of the requests at its end.

// "dungeon/finish". It gives what was won the lowest free numbers of the box, and unlocks the achievements.
picojson::object createDungeonFinishPostData(const PuzzleManager& battle);
picojson::object createDungeonRetirePostData(const PuzzleManager& battle); // "dungeon/escape"
picojson::object createRetryPostData(const PuzzleManager& battle);         // "dungeon/retry"

int tutorialStepAfter(int tutorialNo); // a won battle of the tutorial; 0 for any other
