#pragma once

#include "ccb/scene/base/ScreenRequest.h"
#include "records/MatchlessTeamsData.h"

// How the teams of MatchlessTeamsData travel between the game and the server.
namespace threeTeams {

inline constexpr int COUNT = MatchlessTeamsData::TEAMS;

// Fills the store with the teams and their cost limit, and then calls `done`.
ScreenRequest fetch(const std::string& questId, const std::string& areaId, ScreenRequest::Answer done);
ScreenRequest save(ScreenRequest::Answer done);
void addToStart(picojson::object& body); // the teams and their helpers

}
