#include "ccb/scene/gacha/CCBSceneGetWarriorDirection.h"

#include "engine/core/Values.h"

using namespace engine;

Dictionary* CCBSceneGetWarriorDirection::createParameterFromInventoryId(
    int inventoryId, const char* backScene, const char* timeline, bool sceneStatusPush)
{
    Dictionary* const parameter = Dictionary::create();
    parameter->set("timeline", timeline);
    parameter->set("backScene", backScene);
    parameter->set("inventoryId", inventoryId);
    parameter->set("sceneStatusPush", sceneStatusPush);
    return parameter;
}
