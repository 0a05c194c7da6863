#pragma once

#include "ccb/scene/CCBSceneLayer.h"

// The pages of the web site that are shown inside the game: notices and details of gacha and events.
class CCBSceneInformation : public CCBSceneLayer {
public:
    // The notice that the player has seen last; -1 for none.
    static int getViewTag();
    static void setViewTag(int notice);
    static void clearViewTag() { setViewTag(-1); }
};
