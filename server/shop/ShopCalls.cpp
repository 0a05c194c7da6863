/*
 * Answers the five shop calls that spend stones or rings: a larger box, another team, full stamina
 * or orbs, and a card for rings. The wrapper sold first looks for a repeat of the last sale, then
 * runs the handler that sells, and last compares the balance with what the game expects. The
 * handlers inside check their limits before they pay. What they share is the last sale in
 * user.state, one for each user and not one for each call.
 */
#include "protocol/Gems.h"
#include "protocol/Limits.h"
#include "protocol/ResultCodes.h"
#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Player.h"

namespace server {

// The game says what it will have left. When that is what the player has now, it has missed the answer to his last
// purchase and gets it again; when it is not what the price leaves, it has to load anew.
static Handler sold(const char* goods, const char* currency, Handler sell)
{
    return [=](User& user, const Call& call) {
        static constexpr char LAST_SALE[] = "lastsale";
        // A new Player at each use, because sell pays through a Player of its own and the balance
        // is needed both before and after it.
        const auto balance = [&] { return Player(user, call).get(currency); };
        const int64_t left = number(member<JsonObject>(call.body, "player"), currency);
        // Item "2" of "card" with 30 rings left gives "card2 30".
        const Json wish(goods + member<std::string>(call.body, "item_no") + " " + std::to_string(left));
        const JsonObject& last = member<JsonObject>(user.state, LAST_SALE);
        // With 5 stones and a price of 1 the game sends 4. The first request finds 5 and sells; a
        // repeat finds 4 and the same wish, and gets the stored reply without paying again. The
        // wish is needed too, since another call could expect the same balance.
        if (balance() == left && member<std::string>(last, "wish") == wish.get<std::string>())
            return member<JsonObject>(last, "reply");

        const JsonObject reply = sell(user, call);
        // The handlers here put no result code into a good reply, so a reply without one has to
        // count as success. A refused sale leaves the stored one as it was.
        if (resultOf(reply) != RESULT_SUCCESS)
            return reply;
        if (balance() != left)
            return refusal(RESULT_BAD_REQUEST);
        // Replaces the sale before, so just the latest one can be repeated.
        user.state[LAST_SALE] = Json(JsonObject{{"wish", wish}, {"reply", Json(reply)}});
        return reply;
    };
}

// ---- Room

static JsonObject extendBox(User& user, const Call& call)
{
    Player player(user, call);
    const int64_t size = player.get("boxMax") + BOX_EXTENSION;
    // The limit comes first, so that nothing is paid when there is no room. A size of exactly
    // LARGEST_BOX is still sold.
    if (size > LARGEST_BOX || !player.pay("stone", BOX_EXTENSION_PRICE))
        return refusal(RESULT_BAD_REQUEST);
    player.set("boxMax", size);
    return {{"player", Json(numbers({{"boxMax", size}, {"stone", player.get("stone")}}))}};
}

// The new team begins with the leader of the one in use.
static JsonObject extendTeams(User& user, const Call& call)
{
    Player player(user, call);
    // Teams are keyed from 0, so the count is also the key of the next one: with 3 teams the new
    // one gets key 3 and the count becomes 4.
    const int64_t slot = player.get("team_cnt");
    if (slot >= MOST_TEAMS || !player.pay("stone", TEAM_EXTENSION_PRICE))
        return refusal(RESULT_BAD_REQUEST);
    JsonObject team = numbers({{"voice", 0}});
    for (const char* place : TEAM_PLACES)
        team[place] = json(NOBODY);
    team["leader"] = json(number(member<JsonObject>(player.block(TEAMS), boxKey(player.get("teamSlot"))), "leader"));
    player.block(TEAMS)[boxKey(slot)] = Json(team);
    player.set("team_cnt", slot + 1);

    JsonObject values = numbers({{"teamMAX", slot + 1}, {"stone", player.get("stone")}});
    // The reply holds the new team alone, under the key it has in the player's own block.
    part(part(values, "new_team"), "team")[boxKey(slot)] = Json(team);
    return {{"player", Json(values)}};
}

// ---- Points

// The quest map names the quest that the points are for, and what it costs; the shop names none.
static Handler refill(Points kind, const char* maximum, ResultCode enough, ResultCode questOver)
{
    return [=](User& user, const Call& call) -> JsonObject {
        Player player(user, call);
        const std::string& quest = member<std::string>(call.body, "quest_id");
        if (!quest.empty() && !isQuestOpen(call.world, user, quest, call.now))
            return refusal(questOver);
        const int64_t cost = number(call.body, "stamina_cost");
        // With 12 points of 40, a quest that costs 10 is refused as affordable and one that costs
        // 15 gets the refill. Without a cost, only full points refuse it.
        if (player.points(kind) >= player.get(maximum) || (cost > 0 && player.points(kind) >= cost))
            return refusal(enough);
        if (!player.pay("stone", REFILL_PRICE))
            return refusal(RESULT_BAD_REQUEST);
        player.refill(kind);
        return {};
    };
}

// ---- Cards for rings

static JsonObject exchangeRings(User& user, const Call& call)
{
    Player player(user, call);
    const JsonObject& offer = call.world.row("ring_offer", member<std::string>(call.body, "item_no"));
    // An unknown item has no row, and is refused before a price is read from it.
    if (offer.empty() || !player.pay("ring", number(offer, "ring_num")))
        return refusal(RESULT_BAD_REQUEST);
    const std::string place = player.addCard(member<std::string>(offer, "serialid"));
    JsonObject reply = numbers({{"ring", player.get("ring")}});
    part(reply, CARDS)[place] = player.block(CARDS).at(place);
    tellStories(reply, player);
    return reply;
}

// The first word goes into the wish and must differ between calls with the same currency, or one
// could get the stored reply of another.
static const CallFamily shopCalls{
    {"box/box_extend", sold("box", "stone", extendBox)},
    {"box/team_extend", sold("team", "stone", extendTeams)},
    {"update/stamina_heal",
        sold("stamina", "stone",
            refill(Points::stamina, "staminaMax", RESULT_ENOUGH_STAMINA, RESULT_NO_QUEST_FOR_STAMINA))},
    {"update/orb_heal",
        sold("orb", "stone", refill(Points::orb, "orbMax", RESULT_ENOUGH_ORBS, RESULT_NO_QUEST_FOR_ORBS))},
    {"campaign/exchange_ring", sold("card", "ring", exchangeRings)},
};

}
