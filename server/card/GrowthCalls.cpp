// Power-up, limit break and awakening. Each asks what the game's screens ask before they offer it.

#include "protocol/Campaigns.h"
#include "protocol/Growth.h"
#include "protocol/Ids.h"
#include "protocol/Limits.h"
#include "protocol/ResultCodes.h"
#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Player.h"
#include "server/card/Growth.h"

#include <optional>
#include <set>

namespace server {

static int64_t campaign(const Call& call)
{
    return campaignOf(call.world.table("power_up_campaign"), call.now);
}

// The result points at the record in the box and is no copy: what it gains is stored at once, and
// it must not be used after its card has been erased.
static std::optional<GrowingCard> findCard(Player& player, const std::string& key, const Call& call)
{
    if (!player.block(CARDS).contains(key))
        return {};
    return GrowingCard(part(player.block(CARDS), key), call.world);
}

// A value that isn't text gives an empty key, and the lookup that follows has to turn it down.
static std::string textOf(const Json& value)
{
    return value.is<std::string>() ? value.get<std::string>() : "";
}

// ---- Feeding

namespace {
    // A card and those that it takes in.
    struct Meal {
        const char* name; // of the card's key in request and reply
        // Base and materials refer to records in the box, so a Meal is good only until
        // finishMeal() has erased the materials.
        GrowingCard base;
        std::vector<GrowingCard> materials = {};
    };

    struct Luck {
        // The values that stand here are the ordinary result: the first grade, and exactly the
        // amount that was earned.
        int64_t grade = 1, gain = 100; // percent
    };
}

// Nothing unless each material is another card of the box, and one that the player may give away.
static std::optional<Meal> mealOf(Player& player, const Call& call, const char* name)
{
    const std::string& baseKey = member<std::string>(call.body, name);
    const auto base = findCard(player, baseKey, call);
    if (!base)
        return {};
    Meal meal{name, *base};
    // Starting with the base's own key keeps a card from being fed to itself; the same set catches
    // a material that is named twice.
    std::set<std::string> taken{baseKey};
    for (const Json& entry : member<Json::array>(call.body, "material")) {
        const std::string key = textOf(entry);
        const auto material = findCard(player, key, call);
        if (!material || !taken.insert(key).second || key == FIRST_CARD || material->get("favorite")
            || player.isInTeam(key))
            return {};
        meal.materials.push_back(*material);
    }
    // A meal without materials is refused here, so the callers can count on at least one.
    return meal.materials.empty() ? std::nullopt : std::optional(meal);
}

static Luck drawLuck(const Call& call)
{
    // A percentage by which the chance of each better grade is multiplied.
    const int64_t type = campaign(call), often = type == GROWTH_MORE_LUCK ? 150 : type == GROWTH_TWICE_LUCK ? 200 : 100;
    // The roll runs from 0 to 9999, because a chance in percent times a percentage has that scale.
    // With chances of 10 and 5 and no campaign, grade 2 takes the first 1000 values and grade 3
    // the next 500. A roll of 1200 leaves 200 after grade 2 and falls below zero at grade 3; from
    // 1500 on, the ordinary result stands.
    int64_t left = call.random() % (100 * 100);
    for (const int64_t grade : {2, 3}) {
        const JsonObject& luck = call.world.row("growth_luck", std::to_string(grade));
        left -= number(luck, "chance") * often;
        if (left < 0)
            return {grade, number(luck, "gain")};
    }
    return {};
}

static bool sharesAttribute(const GrowingCard& material, const GrowingCard& base)
{
    return material.ofKind("region_1") == base.ofKind("region_1");
}

// A material whose skill differs from the base's gives nothing, and the campaign can't change
// that.
static int64_t sharedSkillExp(const GrowingCard& material, const GrowingCard& base, const Call& call)
{
    const int64_t exp =
        base.sharesSkill(material) ? nourishment(material.ofKind("skill_exp"), sharesAttribute(material, base)) : 0;
    return campaign(call) == GROWTH_TWICE_SKILL_EXP ? 2 * exp : exp;
}

// The materials are gone afterwards.
static JsonObject finishMeal(Player& player, const Call& call, const Meal& meal, const Luck& luck)
{
    // Comes before the reply is built, which reports the tutorial's new step.
    player.advanceTutorial(tutorialStepIn(call));
    JsonObject reply =
        numbers({{"coin", player.get("coin")}, {"tutorial", player.get("tutorial")}, {"success", luck.grade}});
    // Copies the base as it is now, so all its gains must have been made before the call.
    part(reply, meal.name)[member<std::string>(call.body, meal.name)] = Json(meal.base.record());
    reply["material"] = call.body.at("material");
    // Price, experience and luck have to be settled by now: after this loop the materials of the
    // meal point at erased records.
    for (const Json& key : member<Json::array>(call.body, "material"))
        player.block(CARDS).erase(textOf(key));
    return reply;
}

// Each material has to be of use by itself. While the base can still gain levels, whatever isn't
// made for limit breaks will do; at the top level, each must also teach the skill. Once level and
// skill are both at the top, no material passes.
static bool isPowerUp(const Meal& meal)
{
    const GrowingCard& base = meal.base;
    const auto nourishes = [&](const GrowingCard& material) {
        const bool teaches = !base.isAtTopSkillLevel() && (material.raisesSkills() || base.sharesSkill(material));
        return !material.breaksLimits() && (teaches || !base.isAtTopLevel());
    };
    return !base.isMaterial() && meal.materials.size() <= MOST_FED && std::ranges::all_of(meal.materials, nourishes);
}

static int64_t powerUpSkillExp(const Meal& meal, const Call& call)
{
    const GrowingCard& base = meal.base;
    // The level runs ahead of the base, which stays untouched here, so materials that would raise
    // the skill past its top add nothing.
    int64_t sum = 0, level = base.get("skill_lv");
    for (const GrowingCard& material : meal.materials) {
        if (!material.raisesSkills()) {
            sum += sharedSkillExp(material, base, call);
        } else if (level < base.topSkillLevel()) {
            sum += base.skillExpAt(level + 1) - (level == base.get("skill_lv") ? base.get("skill_exp") : 0);
            ++level;
        }
    }
    return sum;
}

static JsonObject powerUp(User& user, const Call& call)
{
    Player player(user, call);
    std::optional<Meal> meal = mealOf(player, call, "powerup");
    if (!meal || !isPowerUp(*meal))
        return refusal(RESULT_BAD_REQUEST);
    GrowingCard& base = meal->base;
    // Paid after the checks and before the growth, since the price depends on the level that the
    // base has now.
    if (!player.pay("coin", powerUpPrice(base.get("lv"), plusOf(base.record()), std::ssize(meal->materials))))
        return refusal(RESULT_BAD_REQUEST);

    int64_t exp = 0;
    // A material is worth its kind's experience times its own level: 100 at level 5 makes 500
    // before the attribute is considered.
    for (const GrowingCard& material : meal->materials)
        exp += nourishment(material.ofKind("exp") * material.get("lv"), sharesAttribute(material, base));
    const Luck luck = drawLuck(call);
    // Luck has no part in the skill's experience here, unlike in limitBreak().
    base.gainSkillExp(powerUpSkillExp(*meal, call));
    // Multiplied before it is divided, and rounded down: 333 at a gain of 150 percent makes 499.
    base.gainExp(exp * luck.gain / 100);
    return finishMeal(player, call, *meal, luck);
}

static JsonObject limitBreak(User& user, const Call& call)
{
    Player player(user, call);
    std::optional<Meal> meal = mealOf(player, call, "limitbreak");
    // Each material stands for one break, so there may be no more of them than the base has breaks
    // left.
    if (!meal || meal->base.breaksLimits() || std::ssize(meal->materials) > meal->base.breaksLeft())
        return refusal(RESULT_BAD_REQUEST);

    GrowingCard& base = meal->base;
    const JsonObject& prices = call.world.row("limit_break_cost_data", std::to_string(base.ofKind("rarity")));
    int64_t skillExp = 0;
    for (const GrowingCard& material : meal->materials) {
        // The break comes before the price, because the stage is the number of the break being
        // made. A base with one break and two materials pays stage 2 and then stage 3.
        base.breakLimit();
        const int64_t price = number(prices, "stage" + std::to_string(base.get("limit_break")) + "_cost");
        // A material must either be made for limit breaks or be of the base's own group.
        if (!(material.breaksLimits() || material.isOfGroup(base)) || !player.pay("coin", price))
            return refusal(RESULT_BAD_REQUEST);
        skillExp += sharedSkillExp(material, base, call);
    }
    const Luck luck = drawLuck(call);
    // Here luck works on the skill's experience; the base gains no experience for its level, only
    // a higher top.
    base.gainSkillExp(skillExp * luck.gain / 100);
    return finishMeal(player, call, *meal, luck);
}

// ---- Awakening

// Takes a piece from each stack that the request names. False unless they are the recipe's, and no favourites.
static bool spendSpirits(Player& player, const Call& call, const JsonObject& recipe, JsonObject& counts)
{
    // Multisets, since a recipe may ask for the same spirit more than once, and the request may
    // name its stacks in any order.
    std::multiset<std::string> needed, spent;
    for (const char* place : {"material_1", "material_2", "material_3", "material_4"})
        needed.insert(member<std::string>(recipe, place));
    // Removes every place that the recipe leaves unused, not just one of them.
    needed.erase(NO_ID);

    JsonObject& items = player.block(ITEMS);
    for (const Json& entry : member<Json::array>(call.body, "material")) {
        const std::string key = textOf(entry);
        const JsonObject& stack = member<JsonObject>(items, key);
        // Each entry takes a single piece. A stack of 3 that is named twice goes to 2 and then to
        // 1, and the reply keeps the last count.
        const int64_t left = number(stack, "count") - 1;
        if (left < 0 || number(stack, "favorite"))
            return false;
        // Read before the stack may be erased below.
        spent.insert(member<std::string>(stack, "serialid"));
        part(counts, key)["count"] = part(items, key)["count"] = json(left);
        if (left == 0)
            items.erase(key);
    }
    // A request that spends nothing fails even if the recipe asks for nothing.
    return !spent.empty() && spent == needed;
}

// Of the request only the card's number and the stacks count: what it becomes and costs is the world's word.
static JsonObject evolution(User& user, const Call& call)
{
    Player player(user, call);
    const JsonObject& wanted = member<JsonObject>(call.body, "evolution");
    // Exactly one card can be awakened at a time; with none or several the key stays empty.
    const std::string key = wanted.size() == 1 ? wanted.begin()->first : "";
    std::optional<GrowingCard> card = findCard(player, key, call);
    // Measured against the kind's own top, so a card with limit breaks needn't climb the extra
    // levels first.
    if (!card || key == FIRST_CARD || card->get("lv") < card->ofKind("max_level"))
        return refusal(RESULT_BAD_REQUEST);

    const JsonObject& recipe = call.world.row("composition", member<std::string>(card->record(), "serialid"));
    const std::string& kind = member<std::string>(recipe, "evo_character_id");
    // Worked out before awaken(), after which the card's top level would be that of the new kind.
    const int64_t price =
        awakeningPrice(std::ssize(member<Json::array>(call.body, "material")), card->ofKind("max_level"));
    JsonObject reply;
    if (call.world.row("character_data", kind).empty() || !spendSpirits(player, call, recipe, part(reply, "item_save"))
        || !player.pay("coin", price))
        return refusal(RESULT_BAD_REQUEST);

    card->awaken(kind);
    // Has to come before the reply, which takes this kind's entry from the library with at() and
    // counts on finding it.
    player.ownCard(kind);
    player.advanceTutorial(tutorialStepIn(call));

    // A copy, so that the two extra keys of the reply don't end up in the box.
    JsonObject told = card->record();
    told["slv"] = json(card->get("skill_lv"));
    told["sexp"] = json(card->get("skill_exp"));
    part(reply, "evolution")[key] = Json(told);
    reply["player"] = Json(numbers({{"money", player.get("coin")}, {"tutorial", player.get("tutorial")}}));
    part(reply, CARD_LIBRARY)[kind] = player.block(CARD_LIBRARY).at(kind);
    tellStories(reply, player);
    return reply;
}

static const CallFamily growthCalls{
    {"box/powerup_ex", once(powerUp)},
    {"box/limitbreak", once(limitBreak)},
    {"box/evolution", once(evolution)},
};

}
