#pragma once

#include "ccb/parts/base/ScenePart.h"

// The sheet of the login bonus: a place for each of ten days, which are stamped by the timelines "login1" to "login10".
class CCBScenePartsLoginBonus : public ScenePart {
public:
    static CCBScenePartsLoginBonus* create();
};
