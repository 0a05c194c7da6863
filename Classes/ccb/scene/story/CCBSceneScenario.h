#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

#include <deque>

// Plays the first of the stories that wait, then opens the screen that was named for its end.
class CCBSceneScenario : public CCBSceneLayer {
public:
    struct RequestScenario {
        std::string story;
        bool fromWhite; // instead of black
        std::string nextScene;
        engine::Ref<engine::Object> parameter; // of the next scene
    };

    // False, and nothing waits, when the story does not exist.
    static bool setScenario(
        const std::string& story, bool fromWhite, const std::string& nextScene, engine::Object* parameter = nullptr);

    static inline std::deque<RequestScenario> m_requests;
};
