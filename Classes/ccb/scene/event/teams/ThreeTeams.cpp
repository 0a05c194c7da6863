/*
 * Turns the stored teams into JSON for the server and back. A fetch writes the reply into the
 * store before the caller hears of it, while a save and a quest's start describe the store as it
 * is when they are called. Each of these requests also names the number of teams.
 */
#include "ccb/scene/event/teams/ThreeTeams.h"

#include "ccb/scene/quest/ChosenQuest.h"
#include "common/Json.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNSaveDataManager.h"
#include "records/DungeonSelect.h"
#include "records/MatchlessTeamsData.h"
#include "save/SaveDataKeys.h"
#include "save/TeamRequests.h"

namespace threeTeams {

// Slots count from 0 and keys from 1, so slot 2 is read and written under the key of 3. Teams and
// helpers must share this rule to stay matched.
static std::string keyOf(int team)
{
    return QNSaveDataManager::keyOf(team + 1);
}

static void take(const picojson::object& reply)
{
    // Emptied first, so that nothing of earlier teams outlives the reply.
    MatchlessTeamsData::initMatchlessTeams();
    for (int team = 0; team < COUNT; ++team) {
        json::Reader reader(json::object(json::object(reply, "party"), keyOf(team)));
        SAVE_TEAM_KEYS(reader, *MatchlessTeamsData::getTeamDataPointerBySlot(team));
    }
    MatchlessTeamsData::m_playerTotalCost = json::integer(reply, "max_cost");
}

static picojson::value describe()
{
    picojson::object teams;
    for (int team = 0; team < COUNT; ++team)
        teams[keyOf(team)] = picojson::value(describeTeam(MatchlessTeamsData::getTeamDataBySlot(team)));
    return picojson::value(teams);
}

ScreenRequest fetch(const std::string& questId, const std::string& areaId, ScreenRequest::Answer done)
{
    const picojson::object dungeon{{"floor_id", json::value(areaId)}, {"quest_id", json::value(questId)}};
    const auto fetched = [done](QNHttpResponseData& reply) {
        // The store must be filled before `done`, which at the top copies it as the server's
        // state.
        take(reply.getBody());
        done(reply);
    };
    return {.api = "box/pluralparty",
        .body = {{"needs_party", json::value(COUNT)}, {"dungeon", picojson::value(dungeon)}},
        .done = fetched,
        .isWhole = [](const QNHttpResponseData& reply) { return !json::object(reply.getBody(), "party").empty(); }};
}

ScreenRequest save(ScreenRequest::Answer done)
{
    return {"box/changepluralparty", {{"needs_party", json::value(COUNT)}, {"pluralparty", describe()}}, done};
}

void addToStart(picojson::object& body)
{
    picojson::object helpers;
    for (int team = 0; team < COUNT; ++team) {
        // A team without a helper gets no entry at all, rather than an empty one.
        if (const engine::Dictionary* const helper = DungeonSelect::getMatchLessGuestData(team))
            helpers[keyOf(team)] = picojson::value(describeHelper(*helper));
    }
    body["needs_party"] = json::value(COUNT);
    body["pluralparty"] =
        picojson::value(picojson::object{{"partyhelp", picojson::value(helpers)}, {"party", describe()}});
}

}
