#pragma once

#include "save/StoredPlayer.h"

// The card at the place that a team's "voice" names speaks for it in battle.

inline std::string serialIdAt(const SaveTeamData& team, int place) // empty where nobody stands
{
    SaveCharacterData card;
    const bool isFilled =
        place >= 0 && place < TEAM_SIZE && saveStore().getCharacterDataFromInventoryId(team.*TEAM_PLACES[place], &card);
    return isFilled ? card.serialid : "";
}

// Where the speaker has left the team, its leader speaks. Whether that changed anything.
inline bool repairVoice(SaveTeamData& team)
{
    if (team.voice == 0 || !serialIdAt(team, team.voice).empty())
        return false;
    team.voice = 0;
    return true;
}
