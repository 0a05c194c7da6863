// What a player does with his box between battles, but for making cards grow: teams, favourites and sales.
#include "protocol/Growth.h"
#include "protocol/Limits.h"
#include "protocol/ResultCodes.h"
#include "server/Calls.h"
#include "server/Player.h"
#include "server/card/Growth.h"

#include <optional>
#include <set>

namespace server {

// ---- Teams

// Owned cards of different characters, no materials, within the player's cost. A team whose cards have outgrown that
// may stay as dear as it is while the player mends it.
static bool mayReplace(const Call& call, Player& player, const JsonObject& team, const JsonObject& before)
{
    // Only the places are compared, so a change of voice alone counts as unchanged.
    const auto isUnchanged = [&](const char* place) { return number(team, place) == number(before, place); };
    // An unchanged team skips the checks below, so the player can still save it after it has
    // stopped meeting them.
    if (std::ranges::all_of(TEAM_PLACES, isUnchanged))
        return true;
    std::set<std::string> characters;
    for (const char* place : TEAM_PLACES) {
        // Empty places are passed over before the lookup, and so any number of them may stand in
        // one team.
        if (number(team, place) == NOBODY)
            continue;
        const JsonObject& kind = call.world.kindOf(player.cardIn(team, place));
        // insert() reports false for a group that is already in the set, so a second card of the
        // same character turns the team down, as do a card without a known kind and a material.
        if (kind.empty() || number(kind, "type_1") == MATERIAL_CARD
            || !characters.insert(member<std::string>(kind, "group")).second)
            return false;
    }
    // With a limit of 50 and a standing team that costs 56, a new team of 56 passes and one of 57
    // does not. Once the standing team is down to 48, the limit of 50 counts again.
    return player.costOf(team) <= std::max(player.get("totalCost"), player.costOf(before));
}

static JsonObject changeTeams(User& user, const Call& call)
{
    Player player(user, call);
    JsonObject& teams = player.block(TEAMS);
    for (const auto& [slot, value] : member<JsonObject>(call.body, "changeparty")) {
        // Only slots that the player already has can be changed; the request can't add a team.
        if (!teams.contains(slot) || !value.is<JsonObject>())
            return refusal(RESULT_BAD_REQUEST);
        const JsonObject& wanted = value.get<JsonObject>();
        JsonObject& team = part(teams, slot);
        // Must come before the copying below, since it compares the wanted team with the one that
        // is still stored.
        if (!mayReplace(call, player, wanted, team))
            return refusal(RESULT_BAD_REQUEST);
        // Copies the known places one by one, so no other key of the request gets into the
        // player's state.
        for (const char* place : TEAM_PLACES)
            team[place] = json(number(wanted, place));
        // The lowest value is -1 and the highest the index of the last place.
        if (wanted.contains("voice"))
            team["voice"] = json(std::clamp<int64_t>(number(wanted, "voice"), -1, std::size(TEAM_PLACES) - 1));
    }
    const std::string& selected = member<std::string>(call.body, "select_party");
    // Looked at after the changes, so a leader who was set by this same request counts. The slot
    // must be one of the stored keys before stoi() reads it as a number.
    if (!teams.contains(selected) || number(part(teams, selected), "leader") == NOBODY)
        return refusal(RESULT_BAD_REQUEST);
    player.set("teamSlot", std::stoi(selected));
    player.advanceTutorial(tutorialStepIn(call));
    return {};
}

// ---- Favourites

static JsonObject markFavourites(User& user, const Call& call)
{
    Player player(user, call);
    for (const char* block : {CARDS, ITEMS}) {
        for (const auto& [key, flag] : member<JsonObject>(member<JsonObject>(call.body, "favorite"), block)) {
            // The request brings its flags as the texts "0" and "1"; whatever else it holds is
            // refused.
            if (!player.block(block).contains(key) || (flag != Json("0") && flag != Json("1")))
                return refusal(RESULT_BAD_REQUEST);
            part(player.block(block), key)["favorite"] = json(flag == Json("1"));
        }
    }
    return {};
}

// ---- Selling

static bool isForSale(const JsonObject& owned)
{
    // An empty record is refused too, so a caller may pass on what its lookup gave without a check
    // of its own.
    return !owned.empty() && number(owned, "favorite") == 0;
}

static bool sellCard(const Call& call, Player& player, const std::string& key)
{
    const JsonObject& card = member<JsonObject>(player.block(CARDS), key);
    if (!isForSale(card) || key == FIRST_CARD || player.isInTeam(key))
        return false;
    const JsonObject& kind = call.world.kindOf(card);
    // The price depends on the card's level and plus, so the card is erased only after everything
    // has been read from it.
    player.gain("coin", salePrice(number(kind, "price"), number(card, "lv"), plusOf(card)));
    // Materials bring coins but no rings.
    if (number(kind, "type_1") != MATERIAL_CARD)
        player.set("ring", player.get("ring") + ringsForSale(number(kind, "rarity")));
    player.block(CARDS).erase(key);
    return true;
}

// What is left of the stack; nothing when so many can't be sold.
static std::optional<int64_t> sellItems(const Call& call, Player& player, const std::string& key, int64_t count)
{
    const JsonObject& stack = member<JsonObject>(player.block(ITEMS), key);
    const int64_t left = number(stack, "count") - count;
    // Of a stack of 5, selling 3 leaves 2, selling 5 leaves 0 and selling 6 is refused. A count
    // below 1 must fail, for a negative one would enlarge the stack.
    if (!isForSale(stack) || count < 1 || left < 0)
        return std::nullopt;
    player.gain("coin", count * number(call.world.row("item_data", member<std::string>(stack, "serialid")), "price"));
    if (left > 0)
        part(player.block(ITEMS), key)["count"] = json(left);
    else
        player.block(ITEMS).erase(key);
    return left;
}

static JsonObject sell(User& user, const Call& call)
{
    Player player(user, call);
    const JsonObject& sale = member<JsonObject>(call.body, "sell");
    const Json::array& cards = member<Json::array>(sale, "character");
    const JsonObject& items = member<JsonObject>(sale, "stack_item");
    // Counts entries, not pieces: a whole stack weighs as much against the limit as one card.
    if ((cards.empty() && items.empty()) || cards.size() + items.size() > MOST_SOLD)
        return refusal(RESULT_BAD_REQUEST);
    for (const Json& key : cards) {
        if (!key.is<std::string>() || !sellCard(call, player, key.get<std::string>()))
            return refusal(RESULT_BAD_REQUEST);
    }
    JsonObject stacks;
    for (const auto& [key, count] : items) {
        // Zero is a good result here and means that the stack is gone, so the test below asks
        // whether there is a value, not what it is.
        const std::optional<int64_t> left = sellItems(call, player, key, number(items, key));
        if (!left)
            return refusal(RESULT_BAD_REQUEST);
        stacks[key] = Json(numbers({{"count", *left}}));
    }
    // Read after the last sale, so the reply carries the final balances.
    JsonObject reply = numbers({{"coin", player.get("coin")}, {"ring", player.get("ring")}});
    reply["character"] = Json(cards);
    reply["item_save"] = Json(stacks);
    return reply;
}

static const CallFamily boxCalls{
    {"box/changeparty", changeTeams},
    {"box/favorite", markFavourites},
    // Not once(): the game never repeats it, and the same body again is a second sale.
    {"box/sell", sell},
};

}
