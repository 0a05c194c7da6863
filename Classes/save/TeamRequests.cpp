/*
 * Builds the JSON that tells the server about teams, each under the key of its slot.
 */
#include "save/TeamRequests.h"

#include "common/Json.h"
#include "save/SaveDataKeys.h"
#include "save/StoredPlayer.h"

picojson::object describeTeam(const SaveTeamData& team)
{
    json::Writer writer;
    SAVE_TEAM_KEYS(writer, team);
    return writer.row();
}

picojson::object describeStoredTeams(int slotInUse)
{
    picojson::object teams;
    // Teams are read from the store, so an edited team has to be stored before it can be sent.
    for (int slot = 0; slot < saveStore().getTeamCount(); ++slot)
        teams[QNSaveDataManager::keyOf(slot)] = picojson::value(describeTeam(storedTeam(slot)));
    return {
        {"changeparty", picojson::value(teams)}, {"select_party", json::value(QNSaveDataManager::keyOf(slotInUse))}};
}
