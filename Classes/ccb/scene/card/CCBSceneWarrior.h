#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// The unit menu, from which the screens of cards and teams are reached.
class CCBSceneWarrior : public CCBSceneLayer {
public:
    static inline bool m_bViewBox = false; // the player has been here since his last quest
};
