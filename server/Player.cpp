/*
 * Reads and changes a user's save document: his totals, points, rank, box, bag and areas. A Player
 * holds references into the user's state, so what it sets stands there at once. Points do not
 * tick: countOf works them out from the stored number and its moment when they are asked for, and
 * writes the result back. Areas that a card or a new rank opens gather in m_openedStories, from
 * which tellStories fills the reply.
 */
#include "server/Player.h"

#include "engine/core/Text.h"
#include "protocol/Growth.h"
#include "protocol/Limits.h"
#include "protocol/Points.h"

namespace server {

// In the user's state: the moment at which each kind of points was last set, and his goods by id.
static constexpr char COUNTED[] = "counted", GOODS[] = "goods";

const JsonObject& documentOf(const User& user)
{
    return member<JsonObject>(user.state, "savedata");
}

// Pads to four digits, so 7 gives "0007". NOBODY gives "-001", which no entry of the box has,
// since addTo counts from 0.
std::string boxKey(int64_t number)
{
    return engine::format("%04lld", static_cast<long long>(number));
}

// m_player lies inside m_document, so the class has to declare m_document first. Both refer into
// the user's state, whose "savedata" must not be replaced while the Player lives.
Player::Player(User& user, const Call& call)
    : m_user(user),
      m_world(call.world),
      m_now(call.now),
      m_document(part(user.state, "savedata")),
      m_player(part(m_document, "player"))
{}

// ---- Values

void Player::gain(const std::string& currency, int64_t amount)
{
    set(currency, get(currency) + std::min(amount, roomFor(currency)));
}

// Throws for a currency that is not in the table. It is below 0 for a total above its limit, and
// gain then brings that total down to the limit.
int64_t Player::roomFor(const std::string& currency)
{
    static const std::map<std::string, int64_t> MOST = {
        {"coin", MOST_COINS}, {"stone", MOST_GEMS}, {"friendPt", MOST_FRIEND_POINTS}};
    return MOST.at(currency) - get(currency);
}

bool Player::pay(const std::string& currency, int64_t amount)
{
    if (get(currency) < amount)
        return false;
    set(currency, get(currency) - amount);
    // There can be no more bought gems than gems: of 10 gems with 4 bought, paying 7 leaves 3, and
    // the bought ones fall to 3.
    if (number(m_user.state, BOUGHT_GEMS) > get("stone"))
        m_user.state[BOUGHT_GEMS] = json(get("stone"));
    return true;
}

JsonObject Player::totals()
{
    // Replies write "friendpt" where the save has "friendPt".
    return numbers({{"coin", get("coin")}, {"stone", get("stone")}, {"friendpt", get("friendPt")}});
}

// ---- Points

// In the order of Points. The first two are names in the "player" block, the others in every reply.
static constexpr struct Counter {
    // The first name serves twice: for the number in the "player" block and for its moment in
    // COUNTED.
    const char *points, *maximum, *repliedPoints, *repliedTime;
    int64_t interval; // seconds a point
} COUNTERS[] = {
    {"stamina", "staminaMax", "apiexecutedstamina", "staminaheal_time", STAMINA_INTERVAL},
    {"battle_point", "battle_pointMax", "apiexecuted_battle_point", "battle_point_heal_time", BATTLE_POINT_INTERVAL},
    {"orb", "orbMax", "apiexecuted_orb", "orb_heal_time", ORB_INTERVAL},
};

static const Counter& counterOf(Points kind)
{
    return COUNTERS[static_cast<int>(kind)];
}

namespace {
    struct Count {
        int64_t points, since; // since when the next one grows
    };
}

// Keeps what has grown until now: when the clock goes back, no points are lost and the next ones grow from there.
static Count countOf(const Counter& counter, User& user, int64_t now)
{
    JsonObject &player = part(part(user.state, "savedata"), "player"), &counted = part(user.state, COUNTED);
    const int64_t stored = number(player, counter.points), maximum = number(player, counter.maximum);
    const int64_t since = std::min(number(counted, counter.points), now);
    // Only whole intervals count. If a point took 300 seconds, 700 seconds would add 2 points and
    // move the moment on by 600, so that the other 100 still count for the next one.
    const int64_t grown = (now - since) / counter.interval;
    // Points and moment move together, so asking twice at the same time adds nothing the second
    // time.
    Count count{stored + grown, since + grown * counter.interval};
    // At the maximum growth stops: 19 of 20 with 3 grown gives 20, while 25 of 20 stays 25. The
    // moment is not stored then; spend stores it, so that growth begins with the spending.
    if (count.points < maximum)
        counted[counter.points] = json(count.since);
    else
        count = {std::max(stored, maximum), now};
    player[counter.points] = json(count.points);
    return count;
}

// This changes the user's state as well as the reply, since countOf writes back what has grown.
void tellCounters(JsonObject& reply, User& user, int64_t now)
{
    for (const Counter& counter : COUNTERS) {
        const Count count = countOf(counter, user, now);
        reply[counter.repliedPoints] = json(count.points);
        reply[counter.repliedTime] = json(count.since);
    }
}

int64_t Player::points(Points kind)
{
    return countOf(counterOf(kind), m_user, m_now).points;
}

// A negative amount adds points, and no maximum is applied here.
bool Player::spend(Points kind, int64_t amount)
{
    const Counter& names = counterOf(kind);
    const Count count = countOf(names, m_user, m_now);
    if (count.points < amount)
        return false;
    set(names.points, count.points - amount);
    // Storing the present time instead would lose the part of an interval that has passed already.
    part(m_user.state, COUNTED)[names.points] = json(count.since); // the next point goes on growing
    return true;
}

// Points above the maximum are kept: 25 of 20 stay 25.
void Player::refill(Points kind)
{
    const Counter& names = counterOf(kind);
    set(names.points, std::max(points(kind), get(names.maximum)));
}

// ---- Progress

void Player::gainExperience(int64_t amount)
{
    set("exp", get("exp") + amount);
    bool risen = false;
    // Experience is a running total that no rank uses up, and one gain can pass several ranks. If
    // ranks 2 and 3 asked for 100 and 250, a total of 260 would lead from rank 1 to 3. The loop
    // ends at the first rank that asks for more or has no row; leaving by break does not set
    // risen.
    for (; !m_world.rank(get("rank") + 1).empty(); risen = true) {
        if (get("exp") < number(m_world.rank(get("rank") + 1), "accumulate_exp"))
            break;
        set("rank", get("rank") + 1);
    }
    if (!risen)
        return;

    // The new limits have to be set before the refills, which fill up to the maximum they find.
    const JsonObject& rank = m_world.rank(get("rank"));
    set("staminaMax", number(rank, "max_stamina_num"));
    set("totalCost", number(rank, "max_teamcost_num"));
    set("friendMax", number(rank, "max_friend_num"));
    refill(Points::stamina);
    refill(Points::battle);
    for (const auto& [id, release] : m_world.table("rank_release_area")) {
        const std::string& area = member<std::string>(release, "area_id");
        // The rank is tested first because open changes the state. As open is false for an area
        // that is there already, each reward is given once, and areas of ranks passed in one leap
        // are not left out.
        if (number(release, "release_rank") > get("rank") || !open(area))
            continue;
        m_openedStories.push_back(area); // the game hears of it as of a card's story
        gainReleaseReward(release);
    }
}

// Every reward but the one code counts as friend points. The answer gives the row's volume, even
// where gain had room for less.
Player::ReleaseReward Player::gainReleaseReward(const JsonObject& release)
{
    const int64_t volume = number(release, "reward_volume");
    const bool isStone = member<std::string>(release, "reward") == "JE000001";
    gain(isStone ? "stone" : "friendPt", volume);
    return {isStone ? volume : 0, isStone ? 0 : volume};
}

int64_t tutorialStepIn(const Call& call)
{
    // The step may stand in the body itself or in its "player" block; the body goes first.
    return number(call.body.contains("tutorial") ? call.body : member<JsonObject>(call.body, "player"), "tutorial");
}

void Player::advanceTutorial(int64_t step)
{
    static constexpr int64_t STEPS[] = {0, LESSON_FIRST_BATTLE, LESSON_NAME, LESSON_SECOND_BATTLE, LESSON_GACHA,
        LESSON_DRAWN, LESSON_TEAM_SAVED, LESSON_FEED, LESSON_AWAKEN, LESSON_AWAKENED, LESSONS_DONE};

    // Places in STEPS are compared, not the numbers. A step that is not in the list changes
    // nothing, and a stored one that is not in it counts as the end, beyond which no step leads.
    const auto* const wanted = std::ranges::find(STEPS, step);
    if (wanted != std::end(STEPS) && wanted > std::ranges::find(STEPS, get("tutorial")))
        set("tutorial", step);
}

// ---- The box

// Under the lowest free number.
std::string Player::addTo(const char* blockName, JsonObject entry)
{
    JsonObject& entries = block(blockName);
    // Gaps are filled first: with 0000, 0001 and 0003 taken, the entry becomes 0002. So a number
    // can come to name another card after its first one has gone.
    int64_t number = 0;
    while (entries.contains(boxKey(number)))
        ++number;
    entry["getnew"] = json(1);
    entry["favorite"] = json(0);
    entry["gettime"] = json(m_now);
    entries[boxKey(number)] = Json(std::move(entry));
    return boxKey(number);
}

int64_t plusOf(const JsonObject& card)
{
    return number(card, "hpPlus") + number(card, "atkPlus") + number(card, "healPlus");
}

JsonObject cardAt(const World& world, const std::string& serialId, int64_t level, int64_t skillLevel)
{
    // Worked out from the level and the kind's growth type, so that level and experience agree
    // from the start.
    const int64_t experience = experienceAtLevel(level, number(world.row("character_data", serialId), "grow_type"));
    JsonObject card = numbers({{"lv", level}, {"exp", experience}, {"skill_lv", skillLevel}, {"skill_exp", 0},
        {"hpPlus", 0}, {"atkPlus", 0}, {"healPlus", 0}, {"limit_break", 0}});
    card["serialid"] = Json(serialId);
    return card;
}

// Does not ask whether the box has room; a caller who minds must look at roomInBox first.
std::string Player::addCard(const std::string& serialId, int64_t level, int64_t skillLevel)
{
    JsonObject card = cardAt(m_world, serialId, level, skillLevel);
    ownCard(serialId);
    return addTo(CARDS, std::move(card));
}

void Player::ownCard(const std::string& serialId)
{
    own(CARD_LIBRARY, serialId);
    // open is true only the first time, so a second card of the kind does not tell the story
    // again.
    const std::string& story = member<std::string>(m_world.row("character_data", serialId), "area_id");
    if (open(story))
        m_openedStories.push_back(story);
}

// Items of one kind share a stack.
std::string Player::addItem(const std::string& serialId, int64_t count)
{
    // The library counts the item as owned even when none fits on the stack.
    own(ITEM_LIBRARY, serialId);
    // With room for 3, a count of 5 adds 3 and answers the stack's number. A count of 0 or below
    // adds nothing.
    const int64_t fitting = std::min(count, roomForItem(serialId));
    if (fitting <= 0)
        return {};
    const std::string key = stackOf(serialId);
    if (key.empty())
        return addTo(ITEMS, {{"serialid", Json(serialId)}, {"count", json(fitting)}});
    add(part(block(ITEMS), key), "count", fitting);
    return key;
}

std::string Player::stackOf(const std::string& serialId)
{
    for (const auto& [key, stack] : block(ITEMS)) {
        if (stack.get("serialid") == Json(serialId))
            return key;
    }
    return {};
}

int64_t Player::roomForItem(const std::string& serialId)
{
    // Without a stack there is nothing to subtract, so the room is a whole LARGEST_STACK.
    return LARGEST_STACK - number(member<JsonObject>(block(ITEMS), stackOf(serialId)), "count");
}

int64_t Player::roomInBox()
{
    // std::ssize is signed, so an overfilled box gives 60 - 58 - 4 = -2 and does not wrap round to
    // a huge number.
    return get("boxMax") - std::ssize(block(CARDS)) - std::ssize(block(ITEMS));
}

bool Player::isInTeam(const std::string& cardKey)
{
    for (const auto& [slot, team] : block(TEAMS)) {
        for (const char* place : TEAM_PLACES) {
            // A place that is missing would read as 0 and so name the card 0000, hence the test
            // with contains.
            if (team.contains(place) && boxKey(number(team.get<JsonObject>(), place)) == cardKey)
                return true;
        }
    }
    return false;
}

const JsonObject& Player::cardIn(const JsonObject& team, const char* place)
{
    return member<JsonObject>(block(CARDS), boxKey(number(team, place)));
}

int64_t Player::costOf(const JsonObject& team)
{
    int64_t cost = 0;
    for (const char* place : TEAM_PLACES)
        cost += number(m_world.kindOf(cardIn(team, place)), "cost");
    return cost;
}

bool Player::isNew(const char* library, const std::string& serialId)
{
    // Ask before addCard or addItem, since both mark the kind as owned.
    return number(member<JsonObject>(block(library), serialId), "state") < LIBRARY_OWNED;
}

void Player::meet(const char* library, const std::string& serialId)
{
    // Only a kind without an entry is marked, so one that he owns never falls back to having been
    // seen.
    if (!block(library).contains(serialId))
        part(block(library), serialId)["state"] = json(LIBRARY_MET);
}

void Player::own(const char* library, const std::string& serialId)
{
    part(block(library), serialId)["state"] = json(LIBRARY_OWNED);
}

// ---- The bag

// Until he has used or got one, he has what the table says.
int64_t Player::goods(const std::string& goodsId)
{
    const JsonObject& owned = member<JsonObject>(m_user.state, GOODS);
    // The entry decides, not its number: who has used up his tickets has an entry of 0 and does
    // not get the table's count again.
    return owned.contains(goodsId) ? number(owned, goodsId) : number(m_world.row("goods", goodsId), "count");
}

void Player::gainGoods(const std::string& goodsId, int64_t count)
{
    // The first change takes the table's count over into the user's state: from 3 in the table, a
    // count of -1 stores 2. From then on the table no longer matters to him.
    const int64_t total = goods(goodsId) + count;
    part(m_user.state, GOODS)[goodsId] = json(total);
}

int64_t Player::keys(const std::string& questId)
{
    return number(member<JsonObject>(m_user.state, QUEST_KEYS), questId);
}

void Player::gainKeys(const std::string& questId, int64_t count)
{
    add(part(m_user.state, QUEST_KEYS), questId, count);
}

Json Player::describeKeys(const std::string& questId)
{
    return Json(JsonObject{{"serialid", Json(questId)}, {"count", json(keys(questId))}});
}

JsonObject Player::describeKeys()
{
    JsonObject all;
    for (const auto& [questId, count] : member<JsonObject>(m_user.state, QUEST_KEYS))
        all[questId] = describeKeys(questId);
    return all;
}

// ---- Areas

bool Player::isCleared(const std::string& areaId)
{
    return number(member<JsonObject>(block(AREAS), areaId), "state") == AREA_CLEARED;
}

bool Player::open(const std::string& areaId)
{
    // An area that is there keeps its state and its count; callers use the false to give a reward
    // or tell a story only once.
    if (!isNamed(areaId) || block(AREAS).contains(areaId))
        return false;
    JsonObject area = numbers({{"state", AREA_NEW}, {"stepAnime", 0}, {"cnt", 0}});
    area["mission"] = Json(Json::array());
    block(AREAS)[areaId] = Json(std::move(area));
    return true;
}

void Player::enter(const std::string& areaId)
{
    open(areaId);
    JsonObject& area = part(block(AREAS), areaId);
    // The larger state stays, so entering never lowers it.
    area["state"] = json(std::max<int64_t>(number(area, "state"), AREA_ENTERED));
    area["stepAnime"] = json(1);
}

void Player::clear(const std::string& areaId)
{
    // Entering first makes sure that the area has its fields before it is marked and its clearing
    // counted.
    enter(areaId);
    JsonObject& area = part(block(AREAS), areaId);
    area["state"] = json(AREA_CLEARED);
    add(area, "cnt", 1);
}

void tellStories(JsonObject& reply, const Player& player)
{
    Json::array areas;
    for (const std::string& area : player.openedStories())
        areas.emplace_back(JsonObject{{"area", Json(area)}});
    // The reply gets no "areas" when nothing opened; otherwise this replaces any that it had.
    if (!areas.empty())
        reply["areas"] = Json(areas);
}

}
