/*
 * Rolls who stands in each wave of an area and who drops what, and later works out from that
 * record what the beaten waves are worth. The record holds ids and one drop index per wave, not
 * amounts, so spoilsOf looks the amounts up in the world's tables again. Both sides derive the
 * family of tables from the area's id. The campaign raises or lowers the card rate in the roll and
 * the coins in the count, so both should be given the same one.
 */
#include "server/quest/Dungeon.h"

#include "engine/core/Text.h"
#include "protocol/Campaigns.h"
#include "protocol/Limits.h"
#include "protocol/Quests.h"

namespace server {

// Gives 0 to count - 1. The count must be above zero, as a remainder by zero is undefined.
static int64_t draw(std::mt19937& random, int64_t count)
{
    return static_cast<int64_t>(random() % count);
}

// What the enemy can drop of that type; empty when nothing.
static std::string dropOf(const World& world, const JsonObject& enemy, DropType type)
{
    if (type == DROP_CARD)
        return member<std::string>(enemy, "drop_character");
    if (type == DROP_TREASURE)
        return member<std::string>(enemy, "drop_treasure");
    return member<std::string>(world.row("character_data", member<std::string>(enemy, "base_id")), "get_item");
}

// Takes the probabilities of the group, in table order, off the number drawn until it falls below
// zero. With probabilities 20 and 50 and 30 drawn, the first leaves 10 and the second -40, so the
// second is chosen. If the sum is too small to get there, the last pattern of the group stays
// chosen; a group without patterns gives an empty id.
static std::string choosePattern(const World::Table& patterns, int64_t group, std::mt19937& random)
{
    int64_t left = draw(random, FULL_RATE);
    std::string chosen;
    for (const auto& [id, pattern] : patterns) {
        if (number(pattern, "group") != group || left < 0)
            continue;
        chosen = id;
        left -= number(pattern, "probability");
    }
    return chosen;
}

static JsonObject rollWave(
    const World& world, const std::string& family, int64_t group, int64_t campaign, std::mt19937& random)
{
    const std::string id = choosePattern(world.table(family + "battle_pattern"), group, random);
    const JsonObject& pattern = world.row(family + "battle_pattern", id);
    std::vector<std::string> enemies;
    for (int slot = 1; slot <= MOST_ENEMIES; ++slot) {
        const std::string& enemy = member<std::string>(pattern, engine::format("enemy_%02d", slot));
        if (isNamed(enemy))
            enemies.push_back(enemy);
    }
    // Comes before the drop is settled, because drop_enemy_index counts places in the final order.
    if (number(pattern, "placement") == 0)
        std::shuffle(enemies.begin(), enemies.end(), random);

    // The bounds add up: 10 for cards, 20 for items and 5 for treasures give 10, 30 and 35, so 12
    // drawn means an item. When they exceed FULL_RATE the draw widens with them, so that the
    // treasures at the end are not cut off.
    const int64_t card = number(pattern, "character_drop_total") * cardRateIn(campaign) / FULL_RATE;
    const int64_t item = card + number(pattern, "item_drop_total");
    const int64_t treasure = item + number(pattern, "treasure_drop_total");
    const int64_t drawn = draw(random, std::max<int64_t>(FULL_RATE, treasure));
    DropType type = drawn < card       ? DROP_CARD
                    : drawn < item     ? DROP_ITEM
                    : drawn < treasure ? DROP_TREASURE
                                       : DROP_NOTHING;
    std::vector<int64_t> able;
    for (size_t i = 0; i < enemies.size() && type != DROP_NOTHING; ++i) {
        if (isNamed(dropOf(world, world.row(family + "enemy_data", enemies[i]), type)))
            able.push_back(static_cast<int64_t>(i));
    }
    // Without this, the draw for the index would be asked for one out of none.
    if (able.empty())
        type = DROP_NOTHING;

    return {{"battle_pattern", Json(id)}, {"enemy", Json(Json::array(enemies.begin(), enemies.end()))},
        {"drop_type", json(type)},
        {"drop_enemy_index", json(type == DROP_NOTHING ? -1 : able[draw(random, static_cast<int64_t>(able.size()))])}};
}

JsonObject rollBattles(const World& world, const std::string& areaId, int64_t campaign, std::mt19937& random)
{
    const std::string family = familyOf(areaId);
    const JsonObject& area = world.area(areaId);
    const int waves = static_cast<int>(number(area, "battle_count"));
    Json::array seeds;
    JsonObject battles;
    for (int wave = 1; wave <= waves; ++wave) {
        // Halved, the 32 bits of the generator fit a signed number of that size.
        seeds.push_back(json(random() >> 1));
        const int64_t group = number(area, engine::format("group_%02d", wave));
        battles[std::to_string(wave)] = Json(rollWave(world, family, group, campaign, random));
    }
    return {{"battle_random_seed", Json(seeds)}, {"battle_count", json(waves)}, {"battle", Json(battles)}};
}

Spoils spoilsOf(
    const World& world, const std::string& areaId, const JsonObject& battles, int64_t campaign, int64_t waves)
{
    const std::string family = familyOf(areaId);
    Spoils spoils;
    // The number of waves can come from a request, so it is capped at those rolled; zero or less
    // yields empty spoils.
    for (int64_t i = 1; i <= std::min(waves, number(battles, "battle_count")); ++i) {
        const JsonObject& wave = member<JsonObject>(member<JsonObject>(battles, "battle"), std::to_string(i));
        const Json::array& enemies = member<Json::array>(wave, "enemy");
        for (size_t index = 0; index < enemies.size(); ++index) {
            const JsonObject& enemy = world.row(family + "enemy_data", enemies[index].get<std::string>());
            spoils.experience += number(enemy, "exp");
            spoils.coins += number(enemy, "drop_coin") * coinRateIn(campaign) / FULL_RATE;
            spoils.met.push_back(member<std::string>(enemy, "base_id"));
            // A wave without a drop holds -1, which no index equals.
            if (static_cast<int64_t>(index) != number(wave, "drop_enemy_index"))
                continue;
            const auto type = static_cast<DropType>(number(wave, "drop_type"));
            const std::string drop = dropOf(world, enemy, type);
            // A treasure turns into coins here and does not appear among the drops.
            if (type == DROP_TREASURE)
                spoils.coins += number(world.row("treasure_data", drop), "coin") * coinRateIn(campaign) / FULL_RATE;
            else
                spoils.drops.push_back({type == DROP_CARD, drop, number(enemy, "drop_level")});
        }
    }
    return spoils;
}

}
