#pragma once

#include "save/SaveData.h"

#include <picojson.h>

// Teams as requests carry them.
picojson::object describeTeam(const SaveTeamData& team);
picojson::object describeStoredTeams(int slotInUse); // the body of "box/changeparty"
