/*
 * Answers the requests that draw from a gacha, redeem a draw ticket or ask for the rates. A paid
 * draw finds the gacha that the request means, then its terms, then takes the price; handOut()
 * does the drawing and builds the reply, and the gacha's counters follow last. Tickets take a
 * shorter way to handOut(), with terms of their own. The tutorial keeps its finished reply in the
 * user's state, and the rates are read from the same Pool that draws use.
 */
#include "protocol/Limits.h"
#include "protocol/ResultCodes.h"
#include "server/Player.h"
#include "server/gacha/Gacha.h"
#include "server/gacha/Pool.h"

namespace server {

// ---- Handing out

// Only what the player has never had is named in the reply's libraries: the game shows it as new.
static void tellIfNew(JsonObject& reply, Player& player, const char* library, const std::string& serialId)
{
    if (player.isNew(library, serialId))
        part(part(reply, library), serialId)["state"] = json(LIBRARY_OWNED);
}

static void giveCard(JsonObject& reply, Player& player, const std::string& serialId)
{
    // Must come before addCard(): once the card is in, it would no longer be new to the player.
    tellIfNew(reply, player, CARD_LIBRARY, serialId);
    const std::string key = player.addCard(serialId);
    part(reply, CARDS)[key] = player.block(CARDS).at(key);
}

static void giveItem(JsonObject& reply, Player& player, const std::string& serialId)
{
    tellIfNew(reply, player, ITEM_LIBRARY, serialId);
    // An empty return means that the item was not taken in. The stack is looked up separately, so
    // that the reply can name one even then.
    const bool isLost = player.addItem(serialId).empty();
    const std::string key = player.stackOf(serialId);
    part(reply, ITEMS)[key] = part(reply, "item_save")[key] = player.block(ITEMS).at(key);
    append(reply, "item_index", key);
    if (isLost)
        append(reply, "item_lost_inventory", key);
}

// Draws, gives and builds the reply, but neither charges nor counts: the price is settled by the
// caller before, and draw() calls Gacha::count() after.
static JsonObject handOut(Player& player, const Call& call, const Gacha& gacha, const Gacha::Terms& terms)
{
    // Stages lie one below the best rarity and are held between 0 and 4: rarity 3 shows stage 2,
    // rarity 0 stage 0, rarity 6 stage 4.
    static constexpr int64_t LAST_STAGE = 4;

    const Pool pool(call.world, gacha.text("pool"));
    const Pool lastPool = terms.lastPool.empty() ? pool : Pool(call.world, terms.lastPool);
    // Both are checked before the first card is given, since Pool::draw() needs at least one
    // prize.
    if (pool.prizes().empty() || lastPool.prizes().empty())
        return refusal(RESULT_GACHA_OVER);
    JsonObject reply = withAssets(call);
    int64_t rarest = 0;
    for (int64_t drawn = 1; drawn <= terms.cards; ++drawn) {
        // Only the last card comes from lastPool: of ten, cards 1 to 9 use pool and the tenth
        // lastPool. A single draw is its own last card.
        const Pool::Prize& prize = (drawn < terms.cards ? pool : lastPool).draw(call.random);
        (prize.isItem ? giveItem : giveCard)(reply, player, prize.serialId);
        rarest = std::max(rarest, prize.rarity);
    }
    // The gift comes on top of the drawn cards and in its own part of the reply; it doesn't change
    // rarest.
    if (terms.cards >= MOST_DRAWN && isNamed(gacha.text("gift")))
        giveCard(part(reply, "gachaBonus"), player, gacha.text("gift"));

    // The rarer the best card, the grander the shrine's show.
    reply["info"] = Json(numbers({{"stage", std::clamp<int64_t>(rarest - 1, 0, LAST_STAGE)}}));
    // The callers have paid by now, so these are the balances that are left.
    reply["player"] = Json(numbers({{"stone", player.get("stone")}, {"friendpt", player.get("friendPt")}}));
    tellStories(reply, player);
    return reply;
}

// ---- Drawing

// The gacha that a request means: "rare_n" is "rare", and of that kind it names one.
static Gacha requested(User& user, const Call& call)
{
    const std::string& name = member<std::string>(call.body, "gacha");
    const std::string kind = name.ends_with("_n") ? name.substr(0, name.size() - 2) : name;
    const std::string& named = member<std::string>(call.body, "gacha_id");
    // An id of another kind doesn't fit. For "rare" and "step" it is then replaced by the empty
    // id, not by some other gacha of that kind.
    const bool fits = member<std::string>(call.world.row("gacha", named), "kind") == kind;
    if (kind == "rare" || kind == "step")
        return {user, call, fits ? named : ""};
    // Tickets and rings get no gacha here; useTicket() finds the one for a ticket by itself. The
    // other kinds ignore the id in the request.
    return {user, call, kind == "ticket" || kind == "ring" ? "" : Gacha::firstOfKind(call.world, kind)};
}

static JsonObject draw(User& user, const Call& call)
{
    Gacha gacha = requested(user, call);
    if (!gacha.isOpen())
        return refusal(RESULT_GACHA_OVER);
    Player player(user, call);
    const auto terms = gacha.termsFor(number(call.body, "count"));
    // pay() runs only once there are terms, so a count that can't be drawn costs nothing.
    if (!terms || !player.pay(gacha.kind() == "friend" ? "friendPt" : "stone", terms->price))
        return refusal(RESULT_BAD_REQUEST);
    JsonObject reply = handOut(player, call, gacha, *terms);
    // Counted before tellCounters(), so that the reply shows the counters as they stand after this
    // draw.
    gacha.count(terms->cards);
    gacha.tellCounters(reply);
    return reply;
}

// The tutorial loads nothing after a lost reply: it comes to its draw again, and is told the same card.
static JsonObject drawInTutorial(User& user, const Call& call)
{
    static constexpr char TOLD[] = "tutorialdraw";

    Player player(user, call);
    if (player.get("tutorial") >= LESSONS_DONE)
        return refusal(RESULT_BAD_REQUEST);
    // The stored reply marks the draw as done: later calls skip both the draw and the step in the
    // lessons, so neither happens twice.
    if (!user.state.contains(TOLD)) {
        user.state[TOLD] = Json(draw(user, call));
        player.advanceTutorial(LESSON_DRAWN);
    }
    return withAssets(call, member<JsonObject>(user.state, TOLD));
}

static JsonObject exec(User& user, const Call& call)
{
    const bool isLesson = member<std::string>(call.body, "gacha").starts_with("tutorial");
    return isLesson ? drawInTutorial(user, call) : draw(user, call);
}

// The lessons count on the places of their cards in the box, so that no other card may come before their end.
static JsonObject useTicket(User& user, const Call& call)
{
    Player player(user, call);
    if (player.get("tutorial") < LESSONS_DONE)
        return refusal(RESULT_BAD_REQUEST);
    const std::string goods = std::to_string(number(call.body, "goods_id"));
    // The first gacha in the table that takes this ticket is used, provided the player holds at
    // least one.
    for (const auto& [id, row] : call.world.table("gacha")) {
        if (member<std::string>(row, "ticket") != goods || player.goods(goods) < 1)
            continue;
        player.gainGoods(goods, -1);
        // The price is 0, as the ticket has paid, and with lastPool left empty every card comes
        // from the gacha's own pool. The goods row says how many cards one ticket draws.
        return handOut(player, call, {user, call, id}, {0, number(call.world.row("goods", goods), "per_draw_count")});
    }
    return refusal(RESULT_NO_TICKET);
}

// ---- The rates

static JsonObject rateData(User& user, const Call& call)
{
    const Gacha gacha = requested(user, call);
    if (gacha.kind().empty())
        return refusal(RESULT_GACHA_OVER);
    const Pool pool(call.world, gacha.text("pool"));
    JsonObject data{{"add_text", Json("小数点以下は切り捨てています。\n1%未満のレアリティは割合に表示されません。")},
        {"rate_color", Json(JsonObject())}};
    for (const Pool::Prize& prize : pool.prizes()) {
        const std::string rarity = std::to_string(prize.rarity);
        // Rounded to two decimals: 3.14159 becomes 314.159, then 314, then 3.14. Further prizes of
        // the same rarity just write the same value again.
        part(data, "rate")[rarity] = Json(std::round(pool.percentOf(prize.rarity) * 100) / 100);
        // Names are grouped by rarity, then by attribute; items, whose attribute is 0, go under
        // "0".
        append(part(data, "character_" + rarity), std::to_string(prize.attribute), prize.name);
    }
    return {{"ratedata", Json(data)}};
}

static const CallFamily gachaCalls{
    {"gacha/exec", once(exec)},
    {"goods/usegoods", useTicket},
    {"gacha/ratedata", rateData},
};

}
