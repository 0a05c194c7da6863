#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// The entrance of the tower event.
class CCBSceneQuestTowerTop : public CCBSceneLayer {
public:
    static inline bool IsTransitioinFromHome = false; // set before it opens: its way back leads to my page
    static inline bool m_questFirstShowFlag = false;  // the map leads past it to the areas
    static bool getQuestFirstShowFlag() { return m_questFirstShowFlag; }
};
