#pragma once

#include "ccb/parts/base/ScenePart.h"

// The call to touch the title.
class CCBScenePartsTitleStart : public ScenePart {
public:
    static CCBScenePartsTitleStart* create();
};
