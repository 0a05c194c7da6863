#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Envelope.h"
#include "server/Player.h"
#include "server/Refusals.h"
#include "server/event/Events.h"
#include "server/event/ThreeTeams.h"
#include "server/friend/Friends.h"
#include "server/quest/Dungeon.h"

#include <cmath>

namespace server {

// The running quest stands in the user's state: its session key, area and battles, and what the game wants back should
// it lose its own save. A finished one stays with its reply until the game has said that it arrived.
static constexpr char DUNGEON[] = "dungeon", FINISHED[] = "finished";
static constexpr char SAVED_STATE[] = "state", SAVED[] = "temporarysave"; // as "load" returns them
enum { SET_OUT = 1, IN_BATTLE = 2 };
static constexpr int64_t CONTINUE_PRICE = 1, FIRST_CLEAR_REWARD = 1, TUTORIAL_REWARD = 4;
static constexpr int64_t SECOND_TUTORIAL_BATTLE = 50; // its step
static constexpr char FIRST_TUTORIAL_AREA[] = "AR10000011";

static bool isOpen(const Call& call, Player& player, const std::string& areaId)
{
    if (familyOf(areaId) != "special_")
        return player.block(AREAS).contains(areaId);
    // An event quest goes on once the area before is cleared.
    for (const auto& [id, row] : call.world.table("special_area_data")) {
        if (member<std::string>(row.get<JsonObject>(), "release_area_id") == areaId)
            return player.isCleared(id);
    }
    return true;
}

static JsonObject newDungeon(const User& user, const Call& call, const std::string& areaId, const std::string& questId)
{
    const std::string key = digest("SHA1", user.id + areaId + std::to_string(call.now));
    const int64_t campaign = campaignOf(call.world, questId, call.now);
    return {{"session_key", Json(key)}, {"area", Json(areaId)}, {"quest", Json(questId)},
        {"campaign_type", json(campaign)}, {"server_enemy", Json(rollBattles(call.world, areaId, campaign, call.random))},
        {SAVED_STATE, json(SET_OUT)}};
}

// One, or one for each of three teams.
static void takeHelpers(User& user, const Call& call)
{
    const auto take = [&](const JsonObject& helper) {
        takeHelper(user, call, member<std::string>(helper, "usrId"), number(helper, "friend") != 0);
    };
    const JsonObject& ofTeams = member<JsonObject>(member<JsonObject>(call.body, "pluralparty"), "partyhelp");
    if (ofTeams.empty())
        take(member<JsonObject>(call.body, "help"));
    for (const int64_t team : {1, 2, 3})
        take(member<JsonObject>(ofTeams, boxKey(team)));
}

static JsonObject start(User& user, const Call& call)
{
    const JsonObject& wanted = member<JsonObject>(call.body, "dungeon");
    const std::string &areaId = member<std::string>(wanted, "floor_id"),
                      &questId = member<std::string>(wanted, "quest_id");
    const JsonObject& area = call.world.row(familyOf(areaId) + "area_data", areaId);
    Player player(user, call.world, call.now);
    if (area.empty() || member<std::string>(area, "quest_id") != questId || !isOpen(call, player, areaId))
        return refusal(BAD_REQUEST);
    if (!isQuestOpen(call.world, user, questId, call.now))
        return refusal(QUEST_OVER);

    JsonObject dungeon = newDungeon(user, call, areaId, questId);
    double stamina = member<double>(area, "stamina_cost");
    if (number(dungeon, "campaign_type") == HALF_STAMINA)
        stamina = std::floor(stamina * 0.5 + 0.9);
    const int64_t type = number(call.world.row(familyOf(questId) + "quest_data", questId), "type");
    const int64_t orbs = type == CONTEST || type == TOWER;
    if (player.points(Points::orb) < orbs)
        return refusal(NO_ORB);
    if (!player.spend(Points::stamina, static_cast<int64_t>(stamina)))
        return refusal(NO_STAMINA);
    player.spend(Points::orb, orbs);

    if (type == THREE_TEAMS && !setOutWithThreeTeams(user, call))
        return refusal(BAD_REQUEST);
    takeHelpers(user, call);
    if (number(call.body, "boxnew_clear")) {
        for (const char* box : {CARDS, ITEMS}) {
            for (auto& [key, entry] : player.block(box))
                entry.get<JsonObject>()["getnew"] = json(0);
        }
    }
    player.advanceTutorial(number(call.body, "tutorial"));
    dungeon[SAVED] = Json(member<JsonObject>(call.body, SAVED));
    JsonObject reply;
    for (const char* key : {"session_key", "campaign_type", "server_enemy"})
        reply[key] = dungeon.at(key);
    reply["assetsList"] = Json(call.assets.list());
    user.state[DUNGEON] = Json(std::move(dungeon));
    return reply;
}

// What the game asks for when its own save is gone.
JsonObject interruptedDungeon(const User& user)
{
    const JsonObject& dungeon = member<JsonObject>(user.state, DUNGEON);
    if (dungeon.empty() || dungeon.contains(FINISHED))
        return {};
    JsonObject saved = member<JsonObject>(dungeon, SAVED);
    for (const char* key : {"session_key", "campaign_type", "server_enemy"})
        saved[key] = dungeon.at(key);
    return {{SAVED_STATE, dungeon.at(SAVED_STATE)}, {SAVED, Json(saved)}};
}

void forgetDungeon(User& user)
{
    user.state.erase(DUNGEON);
}

// ---- The end

static JsonObject encounters(const std::vector<std::string>& cards, const picojson::array& items)
{
    return {{"character", Json(picojson::array(cards.begin(), cards.end()))}, {"item", Json(items)}};
}

// Whether this is the last area that the quest lacked.
static bool completesQuest(const Call& call, Player& player, const std::string& areaId, const JsonObject& area)
{
    if (player.isCleared(areaId))
        return false;
    if (familyOf(areaId) != "special_")
        return number(area, "goal_flag") > 0;
    for (const auto& [id, row] : call.world.table("special_area_data")) {
        const JsonObject& other = row.get<JsonObject>();
        if (id != areaId && other.at("quest_id") == area.at("quest_id") && !player.isCleared(id))
            return false;
    }
    return true;
}

// Areas that wait for several others. The game announces one at a time.
static void releaseAreas(const Call& call, Player& player, JsonObject& result)
{
    for (const auto& [id, row] : call.world.table("quest_release_area")) {
        const JsonObject& release = row.get<JsonObject>();
        const std::string& areaId = member<std::string>(release, "area_id");
        const auto isMissing = [&](const char* condition) {
            const std::string& other = member<std::string>(release, condition);
            return other != "null" && !player.isCleared(other);
        };
        if (isMissing("conditions_1") || isMissing("conditions_2") || isMissing("conditions_3"))
            continue;
        if (!player.open(areaId))
            continue;
        const Player::ReleaseReward reward = player.gainReleaseReward(release);
        result["release_area_data"] = Json(JsonObject{{"dataid", Json(id)}, {"unlock_type", release.at("unlock_type")},
            {"areas", Json(picojson::array{Json(areaId)})},
            {"reward", Json(numbers({{"stone", reward.stones}, {"friendpt", reward.friendPoints}}))}});
        return;
    }
}

static void addDrops(Player& player, const Spoils& spoils, JsonObject& result)
{
    JsonObject cards, items, savedItems;
    picojson::array itemOrder, lost, itemIds;
    for (const Spoils::Drop& drop : spoils.drops) {
        const bool isNew = player.isNew(drop.isCard ? CARD_LIBRARY : ITEM_LIBRARY, drop.serialId);
        if (drop.isCard) {
            const std::string key = player.addCard(drop.serialId, drop.level);
            JsonObject card = member<JsonObject>(player.block(CARDS), key);
            card["new_effect_flag"] = json(isNew);
            cards[key] = Json(card);
            continue;
        }
        // The last of a full stack is shown as lost.
        const auto hasIt = [&](const auto& entry) {
            return entry.second.template get<JsonObject>().at("serialid") == Json(drop.serialId);
        };
        std::string key = player.addItem(drop.serialId);
        const bool isLost = key.empty();
        if (isLost)
            key = std::ranges::find_if(player.block(ITEMS), hasIt)->first;
        JsonObject item = member<JsonObject>(player.block(ITEMS), key);
        savedItems[key] = Json(item);
        item["new_effect_flag"] = json(isNew);
        items.emplace(key, item); // the first of a kind is the new one
        itemOrder.emplace_back(key);
        itemIds.emplace_back(drop.serialId);
        if (isLost)
            lost.emplace_back(key);
    }
    result["character"] = Json(cards);
    result["item"] = Json(items);
    result["item_index"] = Json(itemOrder);
    result["item_save"] = Json(savedItems);
    if (!lost.empty())
        result["item_lost_inventory"] = Json(lost);
    result["encount"] = Json(encounters(spoils.met, itemIds));
}

static JsonObject finishReply(User& user, const Call& call, const JsonObject& dungeon)
{
    const std::string& areaId = member<std::string>(dungeon, "area");
    const JsonObject& area = call.world.row(familyOf(areaId) + "area_data", areaId);
    const JsonObject& battles = member<JsonObject>(dungeon, "server_enemy");
    const Spoils spoils =
        spoilsOf(call.world, areaId, battles, number(dungeon, "campaign_type"), number(battles, "battle_count"));

    Player player(user, call.world, call.now);
    JsonObject result;
    const int64_t rankBefore = player.get("rank");
    const bool endsLessons = player.get("tutorial") == SECOND_TUTORIAL_BATTLE;
    const int64_t stones =
        (completesQuest(call, player, areaId, area) ? FIRST_CLEAR_REWARD : 0) + (endsLessons ? TUTORIAL_REWARD : 0);
    player.gain("coin", spoils.coins);
    player.gain("stone", stones);
    player.gainExperience(spoils.experience);
    for (const std::string& card : spoils.met)
        player.meet(CARD_LIBRARY, card);
    JsonObject gains = numbers({{"coin", spoils.coins}, {"exp", spoils.experience}, {"stone", stones}});
    addEventGains(gains, user, player, call, areaId); // before the drops, whose stacks the game stores last
    addDrops(player, spoils, result);
    player.clear(areaId);
    player.open(member<std::string>(area, "release_area_id"));
    releaseAreas(call, player, result);
    player.advanceTutorial(number(member<JsonObject>(call.body, "player"), "tutorial"));

    JsonObject values = numbers(
        {{"rank_before", rankBefore}, {"rank_after", player.get("rank")}, {"stamina", player.points(Points::stamina)}});
    for (const char* value : {"coin", "exp", "stone", "staminaMax", "friendMax", "totalCost", "friendPt"})
        values[value] = json(player.get(value));
    result["player"] = Json(values);
    result["getinfo"] = Json(gains);
    JsonObject reply{{"server_battle_result", Json(result)}, {"now_stone", json(player.get("stone"))},
        {"clear_count", json(number(member<JsonObject>(player.block(AREAS), areaId), "cnt"))}};
    tellStories(reply, player);
    return reply;
}

// The first battle of the tutorial begins without a word to the server, and so without a key.
static void beginFirstBattle(User& user, const Call& call)
{
    const JsonObject& area = call.world.row("area_data", FIRST_TUTORIAL_AREA);
    JsonObject dungeon = newDungeon(user, call, FIRST_TUTORIAL_AREA, member<std::string>(area, "quest_id"));
    dungeon["session_key"] = Json("");
    user.state[DUNGEON] = Json(std::move(dungeon));
}

static JsonObject finish(User& user, const Call& call)
{
    if (Player(user, call.world, call.now).get("tutorial") == TUTORIAL_BEGUN && !user.state.contains(DUNGEON))
        beginFirstBattle(user, call);
    JsonObject& dungeon = part(user.state, DUNGEON);
    if (dungeon.empty() || member<std::string>(dungeon, "session_key") != member<std::string>(call.body, "session_key")
        || member<std::string>(dungeon, "area") != member<std::string>(call.body, "clear")) {
        return refusal(NO_SUCH_DUNGEON);
    }
    // A reply that was lost on the way is sent again, not earned again.
    if (!dungeon.contains(FINISHED))
        dungeon[FINISHED] = Json(finishReply(user, call, dungeon));
    JsonObject reply = member<JsonObject>(dungeon, FINISHED);
    reply["assetsList"] = Json(call.assets.list());
    return reply;
}

static JsonObject resetKey(User& user, const Call&)
{
    if (member<JsonObject>(user.state, DUNGEON).contains(FINISHED))
        forgetDungeon(user);
    return {};
}

static JsonObject escape(User& user, const Call& call)
{
    const JsonObject dungeon = member<JsonObject>(user.state, DUNGEON);
    if (dungeon.contains(FINISHED))
        return refusal(NO_SUCH_DUNGEON);
    JsonObject reply{{"assetsList", Json(call.assets.list())}};
    if (dungeon.empty())
        return reply; // the player escaped already
    Player player(user, call.world, call.now);
    const std::string& areaId = member<std::string>(dungeon, "area");
    const Spoils spoils = spoilsOf(call.world, areaId, member<JsonObject>(dungeon, "server_enemy"),
        number(dungeon, "campaign_type"), number(call.body, "battle_cnt"));
    for (const std::string& card : spoils.met)
        player.meet(CARD_LIBRARY, card);
    player.enter(areaId);
    reply["encount"] = Json(encounters(spoils.met, {}));
    forgetDungeon(user);
    return reply;
}

// A continue after a defeat.
static JsonObject retry(User& user, const Call& call)
{
    JsonObject& dungeon = part(user.state, DUNGEON);
    if (dungeon.empty() || dungeon.contains(FINISHED))
        return refusal(NO_SUCH_DUNGEON);
    Player player(user, call.world, call.now);
    const Json saved(member<JsonObject>(call.body, SAVED));
    // The same battle once more: the reply was lost, and the player has paid.
    const bool isPaid = number(dungeon, SAVED_STATE) == IN_BATTLE && dungeon[SAVED] == saved;
    if (!isPaid && !player.pay("stone", CONTINUE_PRICE))
        return refusal(NO_STONE);
    dungeon[SAVED] = saved;
    dungeon[SAVED_STATE] = json(IN_BATTLE);
    return {{"now_stone", json(player.get("stone"))}};
}

// ---- On the way there

// The unlock animations that the player has seen.
static JsonObject stepAnime(User& user, const Call& call)
{
    Player player(user, call.world, call.now);
    for (const Json& area : member<picojson::array>(call.body, "stepanime")) {
        if (area.is<std::string>() && player.block(AREAS).contains(area.get<std::string>()))
            part(player.block(AREAS), area.get<std::string>())["stepAnime"] = json(1);
    }
    return {};
}

static JsonObject openTicketQuest(User& user, const Call& call)
{
    static constexpr int64_t OPEN_SECONDS = 3600;
    const std::string& questId = member<std::string>(call.body, "serialid");
    JsonObject &tickets = part(user.state, TICKETS), &opened = part(user.state, OPENED_QUESTS);
    const bool isOpen = number(opened, questId) >= call.now;
    if (!isOpen && number(tickets, questId) < 1)
        return refusal(NO_TICKET);
    if (!isOpen) {
        tickets[questId] = json(number(tickets, questId) - 1);
        opened[questId] = json(call.now + OPEN_SECONDS);
    }
    const int64_t end = number(opened, questId);
    return {{"serialid", Json(questId)}, {"commence_date", json(end - OPEN_SECONDS)}, {"complete_date", json(end)},
        {"after_ticket", Json(JsonObject{{"serialid", Json(questId)}, {"count", json(number(tickets, questId))}})}};
}

static const CallFamily dungeonCalls{
    {"dungeon/stepanime", stepAnime},
    {"dungeon/openticketquest", openTicketQuest},
    {"dungeon/start", start},
    {"dungeon/finish", finish},
    {"dungeon/resetkey", resetKey},
    {"dungeon/escape", escape},
    {"dungeon/retry", retry},
};

}
