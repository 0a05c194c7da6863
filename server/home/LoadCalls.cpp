/*
 * Answers the requests with which the game loads its data. A "load" request lists commands by
 * name; load() checks them all, moves those that give presents to the front and lets each write
 * its part into one reply. The commands share one signature and work on the user's state and the
 * world's tables, and some change the state before they report it. The single questions at the end
 * reuse a few commands through only() or answer by themselves, such as the list of goods.
 */
#include "protocol/ResultCodes.h"
#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Player.h"
#include "server/event/Events.h"
#include "server/friend/Friends.h"
#include "server/friend/Mail.h"
#include "server/gacha/Gacha.h"
#include "server/home/LoginBonus.h"
#include "server/quest/Dungeon.h"
#include "server/shop/Payments.h"

namespace server {

// ---- The parts of a "load" reply. Each command adds what it names.

using Command = void (*)(JsonObject& reply, User& user, const Call& call);

static void saveData(JsonObject& reply, User& user, const Call& call)
{
    // Month and contests are brought up to date before the save document is copied; the other way
    // round, the game would get the document as it was before.
    beginMonth(user, call);
    settleContests(user, call);
    reply["savedata"] = user.state.at("savedata");
}

static void temporarySaveData(JsonObject& reply, User& user, const Call&)
{
    reply["temporarysavedata"] = Json(interruptedDungeon(user));
}

// A timed quest as the game lists it, when it opens today.
static std::optional<JsonObject> timedQuest(const JsonObject& quest, int64_t now)
{
    // An empty result means that the quest has no opening today; timedQuests() then leaves it out.
    const auto open = todaysOpening(quest, now);
    if (!open)
        return std::nullopt;
    return JsonObject{
        {"serialid", quest.at("serialid")}, {"commence_date", json(open->from)}, {"complete_date", json(open->until)}};
}

// Sends two lists: the quests that open by the world's timetable, and those opened for this user,
// which are kept in the state. Both are sent even when empty.
static void timedQuests(JsonObject& reply, User& user, const Call& call)
{
    Json::array quests, opened;
    for (const auto& [id, row] : call.world.table("timed_quest")) {
        if (auto quest = timedQuest(row, call.now))
            quests.emplace_back(std::move(*quest));
    }
    // The state maps a quest's id to its end. No beginning is kept there, so -1 is sent in its
    // place.
    for (const auto& [id, until] : member<JsonObject>(user.state, OPENED_QUESTS))
        opened.emplace_back(JsonObject{{"serialid", Json(id)}, {"commence_date", json(-1)}, {"complete_date", until}});
    reply["guerrilladata"] = Json(quests);
    reply["ticketdata"] = Json(opened);
}

// One template serves both kinds, and each instance is a plain function that fits into COMMANDS.
// When no term is open, the key is left out of the reply.
template <EventKind kind>
static void term(JsonObject& reply, User& user, const Call& call)
{
    if (const JsonObject open = termOf(user, call, kind); !open.empty())
        reply[kind == CONTEST ? "runningterm" : "towerterm"] = Json(open);
}

// The game asks once a game day, which lasts beyond midnight.
static void campaigns(JsonObject& reply, const Call& call, const char* key, const char* table)
{
    Json::array campaigns;
    for (const auto& [id, row] : call.world.table(table)) {
        // Looks at this moment and at one a day later, so that a campaign of the next day is
        // already known. One that matches at both moments is listed twice, each time with its own
        // period.
        for (const int64_t moment : {call.now, call.now + DAY}) {
            const auto period = today(number(row, "day"), moment);
            if (!period)
                continue;
            // A copy, since the dates are for this reply only and the world's row must stay as it
            // is.
            JsonObject campaign = row;
            campaign["commence_date"] = json(period->from);
            campaign["complete_date"] = json(period->until);
            campaigns.emplace_back(std::move(campaign));
        }
    }
    reply[key] = Json(campaigns);
}

static void helpCount(JsonObject& reply, User& user, const Call& call)
{
    markSeen(user, call.now);
    reply["helpcount"] = Json(collectHelperPoints(user, call));
}

// The newest; the game shows it once.
static void attention(JsonObject& reply, User&, const Call& call)
{
    // Each row overwrites the one before, so the last of numberedRows() remains. Without rows an
    // empty object is sent.
    JsonObject newest;
    for (const auto& [id, row] : call.world.numberedRows("attention")) {
        newest = *row;
        newest["announce_id"] = json(id);
    }
    reply["attention"] = Json(newest);
}

static void questTickets(JsonObject& reply, User& user, const Call& call)
{
    reply["questticketlist"] = Json(Player(user, call).describeKeys());
}

static void banners(JsonObject& reply, User&, const Call& call)
{
    JsonObject banners;
    for (const auto& [id, row] : call.world.table("banner")) {
        JsonObject banner = row;
        // The table's ids have to be numbers written as text: std::stoll throws on an id that
        // doesn't begin with one.
        banner["id"] = json(std::stoll(id));
        banner["start"] = banner["end"] = json(-1);
        banners[id] = Json(std::move(banner));
    }
    reply["mypagebanner"] = Json(banners);
}

// Who walks through the loading picture: the player's own cards.
static void questStartCharacters(JsonObject& reply, User& user, const Call& call)
{
    Json::array cards;
    for (const auto& [key, card] : Player(user, call).block(CARDS)) {
        const Json& serialId = card.get("serialid");
        // A card whose kind names no skill counts as food and is left out of the picture.
        const bool isFood = !isNamed(member<std::string>(call.world.kindOf(card.get<JsonObject>()), "skill_id"));
        // Several copies of one card are listed once, at the place of the first.
        if (!isFood && std::ranges::find(cards, serialId) == cards.end())
            cards.push_back(serialId);
    }
    reply["queststartcharacter"] = Json(cards);
}

static void restrictions(JsonObject& reply, User&, const Call&)
{
    reply["getrestriction"] = Json(numbers({{"is_baner_visible", 1}, {"is_serial_visible", 1}}));
}

static void newCount(JsonObject& reply, User& user, const Call& call)
{
    reply["getnewcount"] = Json(newCounts(user, call));
}

// For names that need no part of their own in the reply. They must still stand in COMMANDS, or
// load() would refuse the whole request.
static void empty(JsonObject&, User&, const Call&) {}

// The names that a "load" request may use. A command can write more than the key it is named
// after: "guerrilladata" also brings "ticketdata", and "loginbonus" the login messages.
static const std::map<std::string, Command, std::less<>> COMMANDS = {
    {"savedata", saveData},
    {"temporarysavedata", temporarySaveData},
    {"runningterm", term<CONTEST>},
    {"towerterm", term<TOWER>},
    {"loginbonus", loginBonus},
    {"loginmessagelist", empty}, // come with the login bonus
    {"roulette", roulette},
    {"gachalayout", gachaLayout},
    {"helpcount", helpCount},
    {"attention", attention},
    {"information", [](JsonObject& reply, User&, const Call&) { reply["information"] = Json(JsonObject()); }},
    {"guerrilladata", timedQuests},
    {"friendlist", empty},
    {"laststory", empty},
    {"campaigndata",
        [](JsonObject& reply, User&, const Call& call) { campaigns(reply, call, "campaigndata", "quest_campaign"); }},
    {"powerupcampaigndata",
        [](JsonObject& reply, User&, const Call& call) {
            campaigns(reply, call, "powerupcampaigndata", "power_up_campaign");
        }},
    {"getrestriction", restrictions},
    {"getnewcount", newCount},
    {"questticketlist", questTickets},
    {"mypagebanner", banners},
    {"queststartcharacter", questStartCharacters},
};

static JsonObject load(User& user, const Call& call)
{
    JsonObject reply = withAssets(call);
    std::vector<std::string> wanted;
    for (const Json& name : member<Json::array>(call.body, "cmd")) {
        // Every name is checked before the first command runs, so that a refused request has given
        // no presents and settled nothing.
        if (!name.is<std::string>() || !COMMANDS.contains(name.get<std::string>()))
            return refusal(RESULT_BAD_REQUEST);
        wanted.push_back(name.get<std::string>());
    }
    // Presents first, so that the save document and the counts hold them.
    std::ranges::stable_partition(
        wanted, [](const std::string& name) { return name == "loginbonus" || name == "helpcount"; });
    // With "loginbonus" in front, the roulette finds today's login already counted, which it needs
    // to recognize a first day. A name that is listed twice runs twice.
    for (const std::string& name : wanted)
        COMMANDS.at(name)(reply, user, call);
    return reply;
}

// ---- Single questions

static JsonObject topInfo(User&, const Call& call)
{
    JsonObject info;
    for (const Json& name : member<Json::array>(call.body, "info")) {
        // One entry that isn't text refuses the whole question, and what was gathered so far is
        // dropped.
        if (!name.is<std::string>())
            return refusal(RESULT_BAD_REQUEST);
        info[name.get<std::string>()] =
            Json(member<std::string>(call.world.row("text", name.get<std::string>()), "text"));
    }
    return {{"info", Json(info)}};
}

// Makes a call of its own out of a command of "load". The reply holds just what that command adds,
// without the assets that load() starts from.
template <Command command>
static JsonObject only(User& user, const Call& call)
{
    JsonObject reply;
    command(reply, user, call);
    return reply;
}

static JsonObject deleteTemporary(User& user, const Call&)
{
    forgetDungeon(user);
    return {};
}

// What is in the bag, keyed by its place.
static JsonObject allGoods(User& user, const Call& call)
{
    Player player(user, call);
    // Keys are kept for each quest, but the bag shows only their sum: two for one quest and one
    // for another give 3.
    int64_t keys = 0;
    for (const auto& [questId, described] : player.describeKeys())
        keys += player.keys(questId);
    JsonObject list;
    for (const auto& [id, row] : call.world.table("goods")) {
        JsonObject goods = row;
        goods["goods_id"] = json(std::stoll(id));
        goods["time"] = json(0);
        // Goods of the quest ticket type show that sum, the others what the player holds under
        // their own id.
        const bool areKeys = static_cast<RewardKind>(number(goods, "type")) == REWARD_QUEST_TICKET;
        goods["count"] = json(areKeys ? keys : player.goods(id));
        // Tested after "count" has been set for this player, so goods that the player has none of
        // are left out.
        if (number(goods, "count") > 0)
            list[id] = Json(std::move(goods));
    }
    return {{"goodslist", Json(list)}};
}

// "load/information" answers with an empty object, while the command of that name in "load" adds
// an "information" key.
static const CallFamily loadCalls{
    {"load", load},
    {"load/topinfo", topInfo},
    {"load/information", only<empty>},
    {"load/getrestriction", only<restrictions>},
    {"load/getnewcount", only<newCount>},
    {"load/deletetemporary", deleteTemporary},
    {"goods/getall", allGoods},
};

}
