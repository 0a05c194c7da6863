#include "ccb/scene/story/CCBSceneScenario.h"

#include "scenario/ScenarioPlayer.h"

bool CCBSceneScenario::setScenario(
    const std::string& story, bool fromWhite, const std::string& nextScene, engine::Object* parameter)
{
    if (!ScenarioPlayer::isFileExist(story))
        return false;
    m_requests.push_back({story, fromWhite, nextScene, parameter});
    return true;
}
