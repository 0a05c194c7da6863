#pragma once

#include <string>

// Plays a story from its script.
class ScenarioPlayer {
public:
    static bool isFileExist(const std::string& name); // both the story's script and its texts
};
