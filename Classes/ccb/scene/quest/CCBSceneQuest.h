#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// The quest map. Screens that lead to it say here how it opens.
class CCBSceneQuest : public CCBSceneLayer {
public:
    static inline int m_nStartViewMode = 0;  // 0 the world map, 1 the areas of the chosen quest, 2 the map with a list
    static inline int m_nPhaseType = 0;      // the list over the map: 0 none, 1 special quests, 2 character quests
    static inline int m_nStoryType = 1;      // the chapter that it shows
    static inline bool m_isAllClear = false; // every normal area is cleared, so that there is one more page
    // It first drops the pictures that the screens before it have left.
    static inline bool m_removeNoUseResource = false;
};
