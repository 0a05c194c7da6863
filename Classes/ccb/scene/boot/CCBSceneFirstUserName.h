#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// Asks a new player for his name.
class CCBSceneFirstUserName : public CCBSceneLayer {
public:
    static inline std::string m_userName; // what he has typed
};
