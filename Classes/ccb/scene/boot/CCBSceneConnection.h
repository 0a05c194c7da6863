#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/core/Values.h"

// The tutorial's hub: the navigator says one message and leads on to the next lesson.
class CCBSceneConnection : public CCBSceneLayer {
public:
    enum Message { FIRST_CARDS = 0, FIRST_QUEST = 1, TUTORIAL_END = 2 };

    // The parameter that it is opened with.
    static engine::Dictionary* createParameterFromType(int message, const std::string& timeline)
    {
        engine::Dictionary* const parameter = engine::Dictionary::create();
        parameter->set("scene_type", message);
        parameter->set("scene_timeline", timeline);
        return parameter;
    }
};
