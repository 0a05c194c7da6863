#include "scenario/ScenarioPlayer.h"

#include "engine/io/Files.h"

bool ScenarioPlayer::isFileExist(const std::string& name)
{
    const std::string path = "scenario/" + name;
    return engine::files::exists(path + "_scenario.csv") && engine::files::exists(path + "_message.csv");
}
