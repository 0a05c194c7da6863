// The teams of quests that take three. They are no part of the save document: the game fetches them for each quest.
#include "server/event/ThreeTeams.h"

#include "protocol/ResultCodes.h"
#include "server/Player.h"

#include <set>

namespace server {

static constexpr char STORED_TEAMS[] = "threeteams"; // in the user's state, from their first saving on

static int64_t costLimit(Player& player)
{
    return std::ssize(THREE_TEAM_NUMBERS) * player.get("totalCost");
}

// The teams without the cards that the player does not have, and without a card's second appearance.
static JsonObject ownedPartOf(Player& player, const JsonObject& teams)
{
    JsonObject owned;
    std::set<int64_t> placed;
    for (const int64_t n : THREE_TEAM_NUMBERS) {
        const JsonObject& team = member<JsonObject>(teams, boxKey(n));
        JsonObject& kept = part(owned, boxKey(n));
        for (const char* place : TEAM_PLACES) {
            const int64_t card = team.contains(place) ? number(team, place) : NOBODY;
            kept[place] =
                json(player.block(CARDS).contains(boxKey(card)) && placed.insert(card).second ? card : NOBODY);
        }
        kept["voice"] = json(std::clamp<int64_t>(number(team, "voice"), 0, std::size(TEAM_PLACES) - 1));
    }
    return owned;
}

static bool store(User& user, Player& player, const JsonObject& teams)
{
    if (ownedPartOf(player, teams) != teams)
        return false;
    user.state[STORED_TEAMS] = Json(teams);
    return true;
}

// Their cards are not kept from being sold or fed to others, and then leave an empty place.
static JsonObject fetchTeams(User& user, const Call& call)
{
    Player player(user, call);
    JsonObject reply = numbers({{"max_cost", costLimit(player)}, {"first_flag", !user.state.contains(STORED_TEAMS)}});
    reply["party"] = Json(ownedPartOf(player, member<JsonObject>(user.state, STORED_TEAMS)));
    return reply;
}

// Until they set out, teams may lack a leader and cost too much.
static JsonObject changeTeams(User& user, const Call& call)
{
    Player player(user, call);
    return store(user, player, member<JsonObject>(call.body, "pluralparty")) ? JsonObject()
                                                                             : refusal(RESULT_BAD_REQUEST);
}

bool setOutWithThreeTeams(User& user, const Call& call)
{
    Player player(user, call);
    const JsonObject& teams = member<JsonObject>(member<JsonObject>(call.body, "pluralparty"), "party");
    int64_t cost = 0;
    for (const int64_t n : THREE_TEAM_NUMBERS) {
        const JsonObject& team = member<JsonObject>(teams, boxKey(n));
        if (number(team, "leader") == NOBODY)
            return false;
        cost += player.costOf(team);
    }
    return cost <= costLimit(player) && store(user, player, teams);
}

static const CallFamily threeTeamCalls{
    {"box/pluralparty", fetchTeams},
    {"box/changepluralparty", changeTeams},
};

}
