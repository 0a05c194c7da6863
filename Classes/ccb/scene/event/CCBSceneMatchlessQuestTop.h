#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// The hub of a quest for three teams.
class CCBSceneMatchlessQuestTop : public CCBSceneLayer {
public:
    static inline bool m_isRequestTeamsData = true; // it fetches the teams when it next opens
};
