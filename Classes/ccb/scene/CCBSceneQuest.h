#pragma once

#include "ccb/scene/CCBSceneLayer.h"

// The quest map. Screens that lead to it say here how it opens.
class CCBSceneQuest : public CCBSceneLayer {
public:
    static inline int m_nStartViewMode = 0; // 0 the world map, 1 the areas of the chosen quest, 2 the map with a list
    static inline int m_nPhaseType = 0;     // the list over the map: 0 none, 1 special quests, 2 character quests
};
