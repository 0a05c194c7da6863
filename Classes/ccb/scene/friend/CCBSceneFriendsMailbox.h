#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// The player's mails and presents.
class CCBSceneFriendsMailbox : public CCBSceneLayer {
public:
    static inline bool m_IsTransitionFromHome = false; // set before it opens: its way back leads to my page
};
