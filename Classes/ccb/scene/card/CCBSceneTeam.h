#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"
#include "ccb/scene/card/LocalTeams.h"

// Pages through the player's teams and saves them when he leaves.
class CCBSceneTeam : public CCBSceneLayer, public LocalTeams {};
