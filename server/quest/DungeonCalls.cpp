/*
 * Carries a quest from setting out to its end, with one record in the user's state as the thread
 * between the calls. Start checks the request, takes the price and stores the rolled battles;
 * finish works out the spoils from that stored roll and keeps its reply in the record; resetkey
 * then removes it. Escape removes an unfinished record without paying out its spoils, and retry
 * charges gems for going on in it. The session key and the area tie a finish to the record it
 * belongs to. Ticket quests and unlock animations are handled apart from that record.
 */
#include "protocol/Campaigns.h"
#include "protocol/Gems.h"
#include "protocol/Quests.h"
#include "protocol/ResultCodes.h"
#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Envelope.h"
#include "server/Player.h"
#include "server/event/Events.h"
#include "server/event/ThreeTeams.h"
#include "server/friend/Friends.h"
#include "server/quest/Dungeon.h"

#include <cmath>
#include <set>

namespace server {

// The running quest stands in the user's state: its session key, area and battles, and what the game wants back should
// it lose its own save. A finished one stays with its reply until the game has said that it arrived.
static constexpr char DUNGEON[] = "dungeon", FINISHED[] = "finished";
static constexpr char SAVED_STATE[] = "state", SAVED[] = "temporarysave"; // as "load" returns them
// Copied from the record with at(), which throws on a missing key, so newDungeon has to set each
// of them.
static constexpr const char* TOLD_OF_START[] = {"session_key", "campaign_type", "server_enemy"};
// Kept under SAVED_STATE: a quest begins as SET_OUT and becomes IN_BATTLE with its first accepted
// retry.
enum { SET_OUT = 1, IN_BATTLE = 2 };

// ---- The start

static bool isOpen(const Call& call, Player& player, const std::string& areaId)
{
    // Ordinary areas are open once they stand in the player's own list, which the finish of other
    // areas extends.
    if (familyOf(areaId) != "special_")
        return player.block(AREAS).contains(areaId);
    // An event quest goes on once the area before is cleared.
    for (const auto& [id, row] : call.world.table("special_area_data")) {
        // The first row that names this area as its successor decides. An area that no row names
        // has nothing to wait for and is open.
        if (member<std::string>(row, "release_area_id") == areaId)
            return player.isCleared(id);
    }
    return true;
}

// Settles everything about the quest in memory and leaves the user's state alone, so a start that
// is refused afterwards stores no quest. The campaign is fixed here as well: the finish reads it
// from the record, even if it has ended by then.
static JsonObject newDungeon(const User& user, const Call& call, const std::string& areaId, const std::string& questId)
{
    const std::string key = digest("SHA1", user.id + areaId + std::to_string(call.now));
    const int64_t campaign = campaignOf(call.world.table("quest_campaign"), call.now, questId);
    return {{"session_key", Json(key)}, {"area", Json(areaId)}, {"quest", Json(questId)},
        {"campaign_type", json(campaign)},
        {"server_enemy", Json(rollBattles(call.world, areaId, campaign, call.random))}, {SAVED_STATE, json(SET_OUT)}};
}

namespace {
    // A team that sets out, and its helper as the request names him.
    struct Party {
        // References into the request and the player's teams, not copies, so a party must not
        // outlive either of them.
        const JsonObject &team, &helper;
    };
}

static std::vector<Party> partiesOf(Player& player, const Call& call, int64_t questType)
{
    // An ordinary quest names one of the stored teams by its slot. A quest for three teams brings
    // the teams themselves in the request, each with a helper under the same number.
    if (questType != QUEST_FOR_THREE_TEAMS) {
        const std::string slot = boxKey(number(call.body, "select_party"));
        return {{member<JsonObject>(player.block(TEAMS), slot), member<JsonObject>(call.body, "help")}};
    }
    const JsonObject& all = member<JsonObject>(call.body, "pluralparty");
    const JsonObject &teams = member<JsonObject>(all, "party"), &helpers = member<JsonObject>(all, "partyhelp");
    std::vector<Party> parties;
    for (const int64_t n : THREE_TEAM_NUMBERS)
        parties.push_back({member<JsonObject>(teams, boxKey(n)), member<JsonObject>(helpers, boxKey(n))});
    return parties;
}

// Some areas ask for so many different attributes. Another player may have changed his leader since the game has listed
// him, so he counts as one that the team lacks.
static bool meetsConditions(const Party& party, const JsonObject& area, Player& player, const Call& call)
{
    // Differs from the attributes in the set, so it adds one to the count.
    static constexpr int64_t ANY = -1;

    const size_t needed = attributesNeeded(number(area, "area_conditions"));
    if (needed == 0)
        return true;
    const auto attributeOf = [&](const JsonObject& card) { return number(call.world.kindOf(card), "region_1"); };
    // A set, so cards of the same attribute count once. A team of 1, 1 and 2 has two attributes; a
    // helper who is another player adds ANY and makes it three, enough for an area that asks for
    // three.
    std::set<int64_t> attributes;
    for (const char* place : TEAM_PLACES)
        attributes.insert(attributeOf(player.cardIn(party.team, place)));
    if (const std::optional<Person> helper = findPerson(call, member<std::string>(party.helper, "usrId")))
        attributes.insert(helper->user ? ANY : attributeOf(helper->leader));
    attributes.erase(0); // of empty places
    return attributes.size() >= needed;
}

// Whoever lists players reads their whole accounts, and the game sends a few kilobytes at most.
static bool isTooLarge(const Json& saved)
{
    static constexpr size_t LARGEST = 100'000;
    return saved.serialize().size() > LARGEST;
}

// Refusals that need no payment come first, then the price, then the teams and their helpers. The
// record is stored last, and it replaces whatever quest stood there before.
static JsonObject start(User& user, const Call& call)
{
    const JsonObject& wanted = member<JsonObject>(call.body, "dungeon");
    const std::string &areaId = member<std::string>(wanted, "floor_id"),
                      &questId = member<std::string>(wanted, "quest_id");
    const JsonObject& area = call.world.area(areaId);
    // Copied out of the request, so that the size check and the record use the same value.
    const Json saved(member<JsonObject>(call.body, SAVED));
    Player player(user, call);
    if (area.empty() || member<std::string>(area, "quest_id") != questId || !isOpen(call, player, areaId)
        || isTooLarge(saved))
        return refusal(RESULT_BAD_REQUEST);
    if (!isQuestOpen(call.world, user, questId, call.now))
        return refusal(RESULT_QUEST_OVER);

    // Built before the price is taken, because its campaign decides whether the stamina is halved.
    JsonObject dungeon = newDungeon(user, call, areaId, questId);
    double stamina = member<double>(area, "stamina_cost");
    // Adding 0.9 before the floor rounds halves up and leaves whole numbers alone: 15 gives 7.5,
    // then 8.4 and so 8, while 10 gives 5.9 and so 5.
    if (number(dungeon, "campaign_type") == CAMPAIGN_HALF_STAMINA) // in double precision; the map counts it in single
        stamina = std::floor(stamina * 0.5 + 0.9);
    const int64_t type = number(call.world.quest(questId), "type");
    // Contests and towers cost one orb on top of the stamina.
    const bool costsOrb = type == CONTEST || type == TOWER;
    if (costsOrb && !player.spend(Points::orb, 1))
        return refusal(RESULT_NO_ORB);
    if (!player.spend(Points::stamina, static_cast<int64_t>(stamina)))
        return refusal(RESULT_NO_STAMINA);

    if (type == QUEST_FOR_THREE_TEAMS && !setOutWithThreeTeams(user, call))
        return refusal(RESULT_BAD_REQUEST);
    for (const Party& party : partiesOf(player, call, type)) {
        if (!meetsConditions(party, area, player, call))
            return refusal(RESULT_BAD_REQUEST);
        takeHelper(user, call, member<std::string>(party.helper, "usrId"), number(party.helper, "friend") != 0);
    }
    // Takes the mark of a new entry off all cards and items that the player holds at this moment,
    // so later drops are not touched by it.
    if (number(call.body, "boxnew_clear")) {
        for (const char* box : {CARDS, ITEMS}) {
            for (auto& [key, entry] : player.block(box))
                entry.get<JsonObject>()["getnew"] = json(0);
        }
    }
    player.advanceTutorial(tutorialStepIn(call));
    dungeon[SAVED] = saved;
    JsonObject reply = withAssets(call);
    // Has to read the record before it is moved into the user's state below.
    for (const char* key : TOLD_OF_START)
        reply[key] = dungeon.at(key);
    user.state[DUNGEON] = Json(std::move(dungeon));
    return reply;
}

// What the game asks for when its own save is gone.
JsonObject interruptedDungeon(const User& user)
{
    const JsonObject& dungeon = member<JsonObject>(user.state, DUNGEON);
    // A finished quest counts as none, since there is nothing left to go on with.
    if (dungeon.empty() || dungeon.contains(FINISHED))
        return {};
    // The key, campaign and battles of the record are written over the game's saved state, so the
    // values settled at the start win over those in the save.
    JsonObject saved = member<JsonObject>(dungeon, SAVED);
    for (const char* key : TOLD_OF_START)
        saved[key] = dungeon.at(key);
    return {{SAVED_STATE, dungeon.at(SAVED_STATE)}, {SAVED, Json(saved)}};
}

void forgetDungeon(User& user)
{
    user.state.erase(DUNGEON);
}

// ---- The end

static JsonObject encounters(const std::vector<std::string>& cards, const Json::array& items)
{
    return {{"character", Json(Json::array(cards.begin(), cards.end()))}, {"item", Json(items)}};
}

// Whether this is the last area that the quest lacked.
static bool completesQuest(const Call& call, Player& player, const std::string& areaId, const JsonObject& area)
{
    // Has to be asked before the area is marked as cleared; afterwards it would be false for the
    // very clear that completes the quest.
    if (player.isCleared(areaId))
        return false;
    // In ordinary quests a flag marks the goal, and clearing that area is enough. The areas of an
    // event quest must all be cleared, the present one being left out of the check as it is not
    // yet marked.
    if (familyOf(areaId) != "special_")
        return number(area, "goal_flag") > 0;
    for (const auto& [id, other] : call.world.table("special_area_data")) {
        if (id != areaId && other.at("quest_id") == area.at("quest_id") && !player.isCleared(id))
            return false;
    }
    return true;
}

// Areas that wait for several others. The game announces one at a time.
static void releaseAreas(const Call& call, Player& player, JsonObject& result)
{
    // Runs after the area has been marked as cleared, so that it can meet a condition itself.
    // Conditions without a name do not count.
    for (const auto& [id, release] : call.world.table("quest_release_area")) {
        const std::string& areaId = member<std::string>(release, "area_id");
        const auto isMissing = [&](const char* condition) {
            const std::string& other = member<std::string>(release, condition);
            return isNamed(other) && !player.isCleared(other);
        };
        if (isMissing("conditions_1") || isMissing("conditions_2") || isMissing("conditions_3"))
            continue;
        // An area that the player cannot newly open is passed over, so its reward is not given
        // again and the search goes on. After one release the method returns, and further ones
        // wait for the next finish.
        if (!player.open(areaId))
            continue;
        const Player::ReleaseReward reward = player.gainReleaseReward(release);
        result["release_area_data"] = Json(JsonObject{{"dataid", Json(id)}, {"unlock_type", release.at("unlock_type")},
            {"areas", Json(Json::array{Json(areaId)})},
            {"reward", Json(numbers({{"stone", reward.stones}, {"friendpt", reward.friendPoints}}))}});
        return;
    }
}

static void addDrops(Player& player, const Spoils& spoils, JsonObject& result)
{
    // Two drops of one new item show how these differ: items keeps the entry after the first drop,
    // marked as new, item_save holds the one after the second with its final count, and item_index
    // lists the key twice.
    JsonObject cards, items, savedItems;
    Json::array itemOrder, lost, itemIds;
    for (const Spoils::Drop& drop : spoils.drops) {
        // Asked before the drop is added, so that the drop itself cannot make its kind a known
        // one.
        const bool isNew = player.isNew(drop.isCard ? CARD_LIBRARY : ITEM_LIBRARY, drop.serialId);
        if (drop.isCard) {
            const std::string key = player.addCard(drop.serialId, drop.level);
            JsonObject card = member<JsonObject>(player.block(CARDS), key);
            card["new_effect_flag"] = json(isNew);
            cards[key] = Json(card);
            continue;
        }
        // The last of a full stack is shown as lost.
        const bool isLost = player.addItem(drop.serialId).empty();
        // Looked up by kind, because addItem gives no key for a full stack and the reply needs one
        // all the same.
        const std::string key = player.stackOf(drop.serialId);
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

// Changes the player and describes the change in one go, so it must run once for each quest;
// finish sees to that by keeping the reply. What depends on the state before the quest, such as
// the rank, the lesson and the first clear, is read before the gains and the clear change it.
static JsonObject finishReply(User& user, const Call& call, const JsonObject& dungeon)
{
    const std::string& areaId = member<std::string>(dungeon, "area");
    const JsonObject& area = call.world.area(areaId);
    const JsonObject& battles = member<JsonObject>(dungeon, "server_enemy");
    const Spoils spoils =
        spoilsOf(call.world, areaId, battles, number(dungeon, "campaign_type"), number(battles, "battle_count"));

    Player player(user, call);
    JsonObject result;
    const int64_t rankBefore = player.get("rank");
    const bool endsLessons = player.get("tutorial") == LESSON_SECOND_BATTLE;
    // The two rewards are independent and add up when the last lesson also completes its quest.
    const int64_t stones =
        (completesQuest(call, player, areaId, area) ? FIRST_CLEAR_GEMS : 0) + (endsLessons ? LAST_LESSON_GEMS : 0);
    player.gain("coin", spoils.coins);
    player.gain("stone", stones);
    player.gainExperience(spoils.experience);
    for (const std::string& card : spoils.met)
        player.meet(CARD_LIBRARY, card);
    JsonObject gains = numbers({{"coin", spoils.coins}, {"exp", spoils.experience}, {"stone", stones}});
    addEventGains(gains, user, player, call, areaId); // before the drops, whose stacks the game stores last
    addDrops(player, spoils, result);
    // The clear comes first, then the direct successor, then the areas that wait for several;
    // releaseAreas relies on the clear being in place.
    player.clear(areaId);
    player.open(member<std::string>(area, "release_area_id"));
    releaseAreas(call, player, result);
    // Whatever the request says: the first lesson is free and the second pays gems, so each is won once.
    if (endsLessons || player.get("tutorial") == LESSON_FIRST_BATTLE)
        player.advanceTutorial(endsLessons ? LESSON_GACHA : LESSON_NAME);
    player.advanceTutorial(tutorialStepIn(call));

    // These are the totals after all gains and releases, while getinfo holds the gains of the
    // quest itself. Taken any earlier, they would lack the stones of a released area.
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
    // The battles are rolled when the finish arrives, and finish then treats the record like that
    // of any other quest.
    const JsonObject& area = call.world.area(FIRST_AREA);
    JsonObject dungeon = newDungeon(user, call, FIRST_AREA, member<std::string>(area, "quest_id"));
    dungeon["session_key"] = Json("");
    user.state[DUNGEON] = Json(std::move(dungeon));
}

static JsonObject finish(User& user, const Call& call)
{
    // A record that is already there is kept, as replacing it would roll new spoils and lose a
    // finished reply.
    if (Player(user, call).get("tutorial") == LESSON_FIRST_BATTLE && !user.state.contains(DUNGEON))
        beginFirstBattle(user, call);
    JsonObject& dungeon = part(user.state, DUNGEON);
    // The key alone is not enough: the area that the request reports as cleared must also be the
    // one that the player set out for.
    if (dungeon.empty() || member<std::string>(dungeon, "session_key") != member<std::string>(call.body, "session_key")
        || member<std::string>(dungeon, "area") != member<std::string>(call.body, "clear")) {
        return refusal(RESULT_NO_SUCH_DUNGEON);
    }
    // A reply that was lost on the way is sent again, not earned again.
    if (!dungeon.contains(FINISHED))
        dungeon[FINISHED] = Json(finishReply(user, call, dungeon));
    // The kept reply holds the outcome alone; withAssets is applied anew each time it is sent.
    return withAssets(call, member<JsonObject>(dungeon, FINISHED));
}

static JsonObject resetKey(User& user, const Call&)
{
    // Drops the record only when its reply exists. For a quest still running, or for none, the
    // call changes nothing.
    if (member<JsonObject>(user.state, DUNGEON).contains(FINISHED))
        forgetDungeon(user);
    return {};
}

static JsonObject escape(User& user, const Call& call)
{
    // A copy, because forgetDungeon erases the original while the area's id still refers into this
    // one.
    const JsonObject dungeon = member<JsonObject>(user.state, DUNGEON);
    if (dungeon.contains(FINISHED))
        return refusal(RESULT_NO_SUCH_DUNGEON);
    JsonObject reply = withAssets(call);
    if (dungeon.empty())
        return reply; // the player escaped already
    Player player(user, call);
    const std::string& areaId = member<std::string>(dungeon, "area");
    // The request says how many waves were fought, and spoilsOf caps that at the waves rolled.
    // Only the cards met are used; coins, experience and drops are given up.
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
        return refusal(RESULT_NO_SUCH_DUNGEON);
    Player player(user, call);
    const Json saved(member<JsonObject>(call.body, SAVED));
    if (isTooLarge(saved))
        return refusal(RESULT_BAD_REQUEST);
    // The same battle once more: the reply was lost, and the player has paid.
    const bool isPaid = number(dungeon, SAVED_STATE) == IN_BATTLE && dungeon[SAVED] == saved;
    if (!isPaid && !player.pay("stone", CONTINUE_PRICE))
        return refusal(RESULT_NO_STONE);
    // Stored after the payment, so a refused continue leaves the old save and state in place and
    // cannot pass for a paid one.
    dungeon[SAVED] = saved;
    dungeon[SAVED_STATE] = json(IN_BATTLE);
    return {{"now_stone", json(player.get("stone"))}};
}

// ---- On the way there

// The unlock animations that the player has seen.
static JsonObject stepAnime(User& user, const Call& call)
{
    Player player(user, call);
    for (const Json& area : member<Json::array>(call.body, "stepanime")) {
        // Entries that are not text, or that name an area the player does not have, are skipped,
        // so a request cannot add areas to his list.
        if (area.is<std::string>() && player.block(AREAS).contains(area.get<std::string>()))
            part(player.block(AREAS), area.get<std::string>())["stepAnime"] = json(1);
    }
    return {};
}

static JsonObject openTicketQuest(User& user, const Call& call)
{
    static constexpr int64_t OPEN_SECONDS = HOUR;

    Player player(user, call);
    const std::string& questId = member<std::string>(call.body, "serialid");
    JsonObject& opened = part(user.state, OPENED_QUESTS);
    // The stored number is the second at which the quest closes, and a quest never opened counts
    // as 0. Opened at 1000, it stays open up to and including 1000 + OPEN_SECONDS, and a repeated
    // call in that time costs no key and returns the same dates.
    if (number(opened, questId) < call.now) {
        if (player.keys(questId) < 1)
            return refusal(RESULT_NO_TICKET);
        player.gainKeys(questId, -1);
        opened[questId] = json(call.now + OPEN_SECONDS);
    }
    // The start is worked out back from the stored end, so changing OPEN_SECONDS also shifts the
    // start told for quests that are already open.
    const int64_t end = number(opened, questId);
    return {{"serialid", Json(questId)}, {"commence_date", json(end - OPEN_SECONDS)}, {"complete_date", json(end)},
        {"after_ticket", player.describeKeys(questId)}};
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
