#pragma once

#include "ccb/scene/CCBSceneLayer.h"

// The title picture. Movies play over it.
class CCBSceneTitle : public CCBSceneLayer {
public:
    static CCBSceneTitle* sharedScene() { return sm_pSharedScene; } // null when the player is elsewhere

    void jniCallViewTitle();                      // the movie has ended
    void jniCallPlayBgm(const std::string& name); // it wants music

private:
    static inline CCBSceneTitle* sm_pSharedScene = nullptr;
};
