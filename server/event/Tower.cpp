/*
 * Turns won dungeons into tower points and distance, gives the rewards passed on the way, and
 * sells offers for the points. Distance and purchases lie in the standing of the latest round and
 * so begin anew with the next, while points lie in the user's state. climbTower is the way in for
 * wins; the calls at the end list rewards and offers or make a purchase.
 */
#include "protocol/ResultCodes.h"
#include "server/event/Events.h"
#include "server/event/Prizes.h"

namespace server {

// Points stay with the player from round to round. His standing holds how far he has come, and by offer how often he
// has bought it and where the last one went.
static constexpr char POINTS[] = "towerpoints";
static constexpr char DISTANCE[] = "distance", BOUGHT[] = "bought", BOX_KEYS[] = "box_keys";

void climbTower(JsonObject& gains, User& user, Player& player, const Call& call, const JsonObject& course, int64_t rate)
{
    // A fever multiplies the points alone: a course of 100 points and distance 5 brings 200 points
    // and still 5 of distance.
    const int64_t points = number(course, "points") * rate, climbed = number(course, "distance");
    const int64_t distance = add(standingOf(user, call, TOWER), DISTANCE, climbed);
    add(user.state, POINTS, points);
    gains["tower_point"] = json(points);
    gains["tower_distance"] = json(climbed);

    for (const auto& [id, row] : call.world.numberedRows("tower_reward")) {
        const int64_t reaching = number(*row, "reaching");
        // Gives just what this win has passed. Climbing 30 to a distance of 120 gives the rewards
        // at 91 to 120; one at 90 was given by an earlier win.
        if (reaching <= distance - climbed || reaching > distance)
            continue;
        const std::string boxKey = givePrize(user, player, call, *row);
        JsonObject& reward = part(gains, "tower_distance_reward");
        const std::string& before = member<std::string>(reward, "text");
        // One win may pass several rewards, whose names are joined into a single text.
        reward["text"] = Json(before + (before.empty() ? "" : "と\n") + prizeName(call.world, *row));
        tellPrize(reward, player, *row, boxKey);
    }
}

static JsonObject info(User& user, const Call& call)
{
    const int64_t distance = number(standingOf(user, call, TOWER), DISTANCE);
    int64_t toGo = 0;
    for (const auto& [id, row] : call.world.numberedRows("tower_reward")) {
        // The first row still ahead sets the distance to go: at 60, with rewards at 50 and 100, it
        // is 40. A reward reached exactly gives 0 and the search goes on; 0 is left when none lies
        // ahead.
        if (toGo == 0)
            toGo = std::max<int64_t>(number(*row, "reaching") - distance, 0);
    }
    JsonObject reply = describeRound(latestRound(call, TOWER));
    reply["player"] = Json(
        numbers({{"tower_point", number(user.state, POINTS)}, {"tower_distance", distance}, {"next_distance", toGo}}));
    return reply;
}

static JsonObject distanceRewards(User& user, const Call& call)
{
    const int64_t distance = number(standingOf(user, call, TOWER), DISTANCE);
    JsonObject list;
    for (const auto& [id, row] : call.world.numberedRows("tower_reward")) {
        JsonObject entry = describePrize(call.world, *row);
        // A reward counts as received from the exact distance on, the same bound by which
        // climbTower gives it.
        entry.merge(
            numbers({{"reaching", number(*row, "reaching")}, {"received", distance >= number(*row, "reaching")}}));
        list.emplace(std::to_string(list.size() + 1), entry);
    }
    return {{"reward_list", Json(list)}};
}

static JsonObject offers(User& user, const Call& call)
{
    const JsonObject& bought = part(standingOf(user, call, TOWER), BOUGHT);
    JsonObject list;
    for (const auto& [id, row] : call.world.numberedRows("tower_offer")) {
        JsonObject entry = describePrize(call.world, *row);
        // The game sends "reward_id" and "received_num" back to exchange, which tells a repeated
        // purchase by them.
        entry.merge(numbers({{"reward_id", id}, {"num", number(*row, "price")}, {"limit", number(*row, "limit")},
            {"received_num", number(bought, std::to_string(id))}}));
        list.emplace(std::to_string(list.size() + 1), entry);
    }
    return {{"reward_list", Json(list)}};
}

// The game says how often it has had the offer. Once less than is so means that it has missed the last answer.
static JsonObject exchange(User& user, const Call& call)
{
    const std::string id = std::to_string(number(call.body, "reward_id"));
    const JsonObject& offer = call.world.row("tower_offer", id);
    JsonObject& standing = standingOf(user, call, TOWER);
    JsonObject &bought = part(standing, BOUGHT), &boxKeys = part(standing, BOX_KEYS);
    // With 3 bought, a game that says 3 wants a new one, and a game that says 2 has missed the
    // last answer. Any other difference is refused. Without the field the call counts as a new
    // purchase.
    const int64_t missed =
        call.body.contains("received_num") ? number(bought, id) - number(call.body, "received_num") : 0;
    if (offer.empty() || missed < 0 || missed > 1)
        return refusal(RESULT_BAD_REQUEST);

    Player player(user, call);
    if (!missed) {
        // The limit itself may be reached, and the points may fall to exactly 0.
        if (add(bought, id, 1) > number(offer, "limit") || add(user.state, POINTS, -number(offer, "price")) < 0)
            return refusal(RESULT_BAD_REQUEST);
        // Kept so that a repeated answer can show the same box entry without giving or charging
        // again.
        boxKeys[id] = Json(givePrize(user, player, call, offer));
    }
    JsonObject reply = prizeReply(player, call, offer, member<std::string>(boxKeys, id));
    part(reply, "player")["event_point"] = json(number(user.state, POINTS));
    return reply;
}

static const CallFamily towerCalls{
    {"tower/info", info},
    {"tower/distance_reward_list", distanceRewards},
    {"tower/point_exchange_list", offers},
    {"tower/point_exchange", exchange},
};

}
