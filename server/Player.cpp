#include "server/Player.h"

#include "engine/core/Text.h"

#include <cmath>

namespace server {

static constexpr int MET = 1, OWNED = 2; // states in the libraries
static constexpr int ENTERED = 1, CLEARED = 2;
static constexpr int STACK_MAX = 99;
static constexpr char NONE[] = "null";

static const Counter& counterOf(Points kind)
{
    return COUNTERS[static_cast<int>(kind)];
}

std::string boxKey(int64_t number)
{
    return engine::format("%04d", static_cast<int>(number));
}

Player::Player(User& user, const World& world, int64_t now)
    : m_user(user),
      m_world(world),
      m_now(now),
      m_document(part(user.state, "savedata")),
      m_player(part(m_document, "player"))
{}

// ---- Values

void Player::gain(const std::string& currency, int64_t amount)
{
    set(currency, get(currency) + std::min(amount, roomFor(currency)));
}

int64_t Player::roomFor(const std::string& currency)
{
    static const std::map<std::string, int64_t> MOST = {
        {"coin", 999'999'999}, {"stone", MOST_GEMS}, {"friendPt", 100'000}};
    return MOST.at(currency) - get(currency);
}

bool Player::pay(const std::string& currency, int64_t amount)
{
    if (get(currency) < amount)
        return false;
    set(currency, get(currency) - amount);
    if (number(m_user.state, BOUGHT_GEMS) > get("stone"))
        m_user.state[BOUGHT_GEMS] = json(get("stone"));
    return true;
}

int64_t Player::points(Points kind)
{
    JsonObject counted;
    addCounters(counted, m_user, m_now);
    return number(counted, counterOf(kind).repliedPoints);
}

bool Player::spend(Points kind, int64_t amount)
{
    const Counter& names = counterOf(kind);
    JsonObject counted;
    addCounters(counted, m_user, m_now);
    const int64_t points = number(counted, names.repliedPoints);
    if (points < amount)
        return false;
    set(names.points, points - amount);
    // The next point goes on growing.
    part(m_user.state, "counted")[names.points] = counted.at(names.repliedTime);
    return true;
}

void Player::refill(Points kind)
{
    const Counter& names = counterOf(kind);
    set(names.points, std::max(points(kind), get(names.maximum)));
}

void Player::gainExperience(int64_t amount)
{
    set("exp", get("exp") + amount);
    const auto rankRow = [&](int64_t rank) -> const JsonObject& {
        return m_world.row("user_rank_exp", engine::format("UR%06d", static_cast<int>(rank)));
    };
    bool risen = false;
    for (; !rankRow(get("rank") + 1).empty(); risen = true) {
        if (get("exp") < number(rankRow(get("rank") + 1), "accumulate_exp"))
            break;
        set("rank", get("rank") + 1);
    }
    if (!risen)
        return;

    const JsonObject& rank = rankRow(get("rank"));
    set("staminaMax", number(rank, "max_stamina_num"));
    set("totalCost", number(rank, "max_teamcost_num"));
    set("friendMax", number(rank, "max_friend_num"));
    refill(Points::stamina);
    refill(Points::battle);
    for (const auto& [id, row] : m_world.table("rank_release_area")) {
        const JsonObject& release = row.get<JsonObject>();
        const std::string& area = member<std::string>(release, "area_id");
        if (number(release, "release_rank") > get("rank") || !open(area))
            continue;
        m_openedStories.push_back(area); // the game hears of it as of a card's story
        gainReleaseReward(release);
    }
}

Player::ReleaseReward Player::gainReleaseReward(const JsonObject& release)
{
    const int64_t volume = number(release, "reward_volume");
    const bool isStone = member<std::string>(release, "reward") == "JE000001";
    gain(isStone ? "stone" : "friendPt", volume);
    return {isStone ? volume : 0, isStone ? 0 : volume};
}

void Player::advanceTutorial(int64_t step)
{
    static constexpr int64_t STEPS[] = {0, TUTORIAL_BEGUN, 20, 50, 70, 80, 25, 30, 38, 40, TUTORIAL_DONE};

    const auto* const wanted = std::ranges::find(STEPS, step);
    if (wanted != std::end(STEPS) && wanted > std::ranges::find(STEPS, get("tutorial")))
        set("tutorial", step);
}

// ---- The box

// Under the lowest free number.
std::string Player::addTo(const char* blockName, JsonObject entry)
{
    JsonObject& entries = block(blockName);
    int64_t number = 0;
    while (entries.contains(boxKey(number)))
        ++number;
    entry["getnew"] = json(1);
    entry["favorite"] = json(0);
    entry["gettime"] = json(m_now);
    entries[boxKey(number)] = Json(std::move(entry));
    return boxKey(number);
}

int64_t experienceAt(int64_t level, int64_t growType)
{
    const double curve = std::pow(static_cast<double>(level - 1) * 0.7851174618551707, 2.6508875739644973);
    return std::llround(curve * static_cast<double>(growType));
}

JsonObject cardAt(const World& world, const std::string& serialId, int64_t level, int64_t skillLevel)
{
    const int64_t experience = experienceAt(level, number(world.row("character_data", serialId), "grow_type"));
    JsonObject card = numbers({{"lv", level}, {"exp", experience}, {"skill_lv", skillLevel}, {"skill_exp", 0},
        {"hpPlus", 0}, {"atkPlus", 0}, {"healPlus", 0}, {"limit_break", 0}});
    card["serialid"] = Json(serialId);
    return card;
}

std::string Player::addCard(const std::string& serialId, int64_t level, int64_t skillLevel)
{
    JsonObject card = cardAt(m_world, serialId, level, skillLevel);
    ownCard(serialId);
    return addTo(CARDS, std::move(card));
}

void Player::ownCard(const std::string& serialId)
{
    own(CARD_LIBRARY, serialId);
    const std::string& story = member<std::string>(m_world.row("character_data", serialId), "area_id");
    if (open(story))
        m_openedStories.push_back(story);
}

// Items of one kind share a stack.
std::string Player::addItem(const std::string& serialId, int64_t count)
{
    own(ITEM_LIBRARY, serialId);
    for (auto& [key, value] : block(ITEMS)) {
        JsonObject& stack = value.get<JsonObject>();
        if (member<std::string>(stack, "serialid") != serialId)
            continue;
        if (number(stack, "count") >= STACK_MAX)
            return {};
        stack["count"] = json(std::min<int64_t>(number(stack, "count") + count, STACK_MAX));
        return key;
    }
    return addTo(ITEMS, {{"serialid", Json(serialId)}, {"count", json(count)}});
}

int64_t Player::countOfItem(const std::string& serialId)
{
    for (const auto& [key, stack] : block(ITEMS)) {
        if (stack.get("serialid") == Json(serialId))
            return number(stack.get<JsonObject>(), "count");
    }
    return 0;
}

int64_t Player::roomForItem(const std::string& serialId)
{
    return STACK_MAX - countOfItem(serialId);
}

int64_t Player::roomInBox()
{
    return get("boxMax") - std::ssize(block(CARDS)) - std::ssize(block(ITEMS));
}

bool Player::isInTeam(const std::string& cardKey)
{
    for (const auto& [slot, team] : block(TEAMS)) {
        for (const char* place : TEAM_PLACES) {
            if (team.contains(place) && boxKey(number(team.get<JsonObject>(), place)) == cardKey)
                return true;
        }
    }
    return false;
}

int64_t Player::costOf(const JsonObject& team)
{
    int64_t cost = 0;
    for (const char* place : TEAM_PLACES) {
        const JsonObject& card = member<JsonObject>(block(CARDS), boxKey(number(team, place)));
        cost += number(m_world.row("character_data", member<std::string>(card, "serialid")), "cost");
    }
    return cost;
}

bool Player::isNew(const char* library, const std::string& serialId)
{
    return number(member<JsonObject>(block(library), serialId), "state") < OWNED;
}

void Player::meet(const char* library, const std::string& serialId)
{
    if (!block(library).contains(serialId))
        part(block(library), serialId)["state"] = json(MET);
}

void Player::own(const char* library, const std::string& serialId)
{
    part(block(library), serialId)["state"] = json(OWNED);
}

// ---- Areas

bool Player::isCleared(const std::string& areaId)
{
    return number(member<JsonObject>(block(AREAS), areaId), "state") == CLEARED;
}

bool Player::open(const std::string& areaId)
{
    if (areaId.empty() || areaId == NONE || block(AREAS).contains(areaId))
        return false;
    JsonObject area = numbers({{"state", 0}, {"stepAnime", 0}, {"cnt", 0}});
    area["mission"] = Json(picojson::array());
    block(AREAS)[areaId] = Json(std::move(area));
    return true;
}

void Player::enter(const std::string& areaId)
{
    open(areaId);
    JsonObject& area = part(block(AREAS), areaId);
    area["state"] = json(std::max<int64_t>(number(area, "state"), ENTERED));
    area["stepAnime"] = json(1);
}

void Player::clear(const std::string& areaId)
{
    enter(areaId);
    JsonObject& area = part(block(AREAS), areaId);
    area["state"] = json(CLEARED);
    area["cnt"] = json(number(area, "cnt") + 1);
}

void tellStories(JsonObject& reply, const Player& player)
{
    picojson::array areas;
    for (const std::string& area : player.openedStories())
        areas.emplace_back(JsonObject{{"area", Json(area)}});
    if (!areas.empty())
        reply["areas"] = Json(areas);
}

}
