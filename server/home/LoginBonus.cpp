/*
 * Gives the presents of a game day's first login and runs the roulette. loginBonus() keeps what
 * was given as news in the user's state and repeats it until endLoginNews() clears it. roulette()
 * begins a game or offers the one still open; drawAgain() and finish() play it on, both reached
 * through onceForEachKey(), which checks the key and remembers the last reply. Beginning, retrying
 * and finishing each put a new key in place of the old one.
 */
#include "server/home/LoginBonus.h"

#include "protocol/ResultCodes.h"
#include "server/Calendar.h"
#include "server/Envelope.h"
#include "server/Player.h"
#include "server/friend/Mail.h"

namespace server {

// ---- The calendar

// In the user's state. The news are what the game has yet to show of the last day's presents.
static constexpr char LOGINS[] = "logins", LAST_DAY[] = "day", IN_A_ROW[] = "row", TOTAL[] = "total", NEWS[] = "news";
// After this many days in a row the sheet starts again at its first day.
static constexpr int SHEET_DAYS = 10;

// Gives one day's presents, and names them for the reply.
static JsonObject givePresents(Player& player, const JsonObject& presents, int64_t day)
{
    // The presents themselves are given here; the rest only describes them for the game.
    for (const Gift& gift : giftsOf(presents))
        give(gift, player);
    JsonObject told = numbers({{"day", day}});
    for (const char* currency : {"coin", "stone", "friendPt"})
        told[currency] = json(number(presents, currency));
    // A block without a named present is left out, whereas the currencies are told even at 0.
    for (const char* block : {CARDS, ITEMS}) {
        if (isNamed(member<std::string>(presents, block)))
            append(told, block, member<std::string>(presents, block));
    }
    told["text"] = Json(member<std::string>(presents, "text"));
    return told;
}

static JsonObject mailQuestTickets(User& user, const Call& call)
{
    // The weekday on which the game day began, not that of this moment: after midnight the game
    // day of the evening before still runs.
    const int today = weekdayInJapan(beginningOfGameDay(gameDay(call.now)));
    JsonObject told;
    for (const auto& [id, ticket] : call.world.table("quest_ticket")) {
        const std::string& quest = member<std::string>(ticket, "serialid");
        if (number(ticket, "day") != today)
            continue;
        // The row's id stands right before the word for weekday in the text, so it has to be the
        // weekday's Japanese sign; the comparison above uses the number in "day".
        sendNotice(user, call.now, id + "曜日のメタルキー\n限定クエストを解放するキーです。",
            {{REWARD_QUEST_TICKET, 1, quest}});
        told[id] = Json(numbers({{"week", number(ticket, "day")}, {"count", 1}}));
    }
    return told;
}

static void beginDay(JsonObject& reply, User& user, const Call& call, int64_t day)
{
    JsonObject& logins = part(user.state, LOGINS);
    // The old values have to be read before logins is replaced as a whole below, which also drops
    // the news of the earlier day.
    const int64_t last = number(logins, LAST_DAY);
    // A login on the very next game day moves one place on: 3 becomes 4, and 10 becomes 10 % 10 +
    // 1 = 1. After a gap it is 1 again.
    const int64_t row = day == last + 1 ? number(logins, IN_A_ROW) % SHEET_DAYS + 1 : 1;
    const int64_t total = number(logins, TOTAL) + 1;
    logins = numbers({{LAST_DAY, day}, {IN_A_ROW, row}, {TOTAL, total}});

    Player player(user, call);
    JsonObject first = givePresents(player, call.world.row("login_bonus", std::to_string(row)), row);
    const JsonObject tickets = mailQuestTickets(user, call);
    if (!tickets.empty())
        first["quest_ticket"] = Json(tickets);
    JsonObject bonus{{"first", Json(first)}};
    // Unlike the row, the total never starts over, and only totals with a row in this table bring
    // something extra.
    const JsonObject& totalPresents = call.world.row("total_bonus", std::to_string(total));
    if (!totalPresents.empty())
        bonus["total"] = Json(Json::array{Json(givePresents(player, totalPresents, total))});
    tellStories(reply, player);

    JsonObject messages;
    for (const auto& [id, message] : call.world.table("login_message"))
        messages[id] = message.at("text");
    // Kept in the state rather than written into the reply: loginBonus() copies it from there, now
    // and on later loads.
    logins[NEWS] = Json(JsonObject{{"loginbonus", Json(bonus)}, {"loginmessagelist", Json(messages)}});
}

void loginBonus(JsonObject& reply, User& user, const Call& call)
{
    JsonObject& logins = part(user.state, LOGINS);
    const int64_t day = gameDay(call.now);
    // A day counts once, when it lies after the last one kept. While the bonus table is empty, the
    // login isn't counted either.
    if (day > keptDay(logins, LAST_DAY, day) && !call.world.table("login_bonus").empty())
        beginDay(reply, user, call, day);
    const JsonObject& news = member<JsonObject>(logins, NEWS);
    reply.insert(news.begin(), news.end());
}

// ---- The roulette

// In the user's state: the day for which the last game was begun, and while it runs its key, what was drawn and what
// has been paid.
static constexpr char ROULETTE[] = "roulette", BEGUN_DAY[] = "begun", KEY[] = "session_key", LAST_CALL[] = "last_call",
                      LAST_REPLY[] = "last_reply", DRAWN[] = "drawn", RETRIED[] = "retried";

// One of the wheel's five places, by the weights in that column.
static const JsonObject& drawPlace(const Call& call, const char* chance)
{
    const World::Table& places = call.world.table("roulette");
    int64_t sum = 0;
    for (const auto& [id, place] : places)
        sum += number(place, chance);
    // The weights have to add up to more than 0, as their sum is the divisor. The result lies
    // between 0 and sum - 1.
    int64_t left = static_cast<int64_t>(call.random() % sum);
    for (const auto& [id, place] : places) {
        // With weights 5, 3 and 2, a 6 goes to 1 and then to -2, so the second place is drawn.
        left -= number(place, chance);
        if (left < 0)
            return place;
    }
    // Not reached as long as no weight is negative, since left begins below the sum.
    return places.begin()->second;
}

static std::string nextKey(const User& user, const JsonObject& game, const Call& call)
{
    // The old key goes in as well, so that keys made one after the other at the same moment still
    // differ.
    return digest("SHA1", user.id + member<std::string>(game, KEY) + std::to_string(call.now));
}

static void addOffers(JsonObject& reply, const JsonObject& game, const Call& call)
{
    const JsonObject& price = call.world.row("roulette_price", "price");
    // RETRIED counts by being there, whatever its value, and allows one retry in each game.
    reply["retry_enable"] = Json(!game.contains(RETRIED));
    reply["retry_cost"] = price.at("retry");
    reply["doubleup_enable"] = Json(true);
    reply["doubleup_cost"] = price.at("doubleup");
    reply[KEY] = game.at(KEY);
}

static JsonObject wheel(const Call& call, const char* column)
{
    JsonObject places;
    // The game is told what stands on the places, but not their weights.
    for (const auto& [id, place] : call.world.table("roulette"))
        places[id] = Json(JsonObject{{column, place.at(column)}});
    return places;
}

void roulette(JsonObject& reply, User& user, const Call& call)
{
    // The first day has enough that is new.
    const bool isFirstDay = number(member<JsonObject>(user.state, LOGINS), TOTAL) <= 1;
    JsonObject& game = part(user.state, ROULETTE);
    if (isFirstDay || call.world.table("roulette").empty())
        return;
    // A game that was left unfinished on an earlier day comes first, and is not today's.
    if (!game.contains(DRAWN)) {
        const int64_t today = gameDay(call.now);
        // Nothing is drawn, yet today's game has been begun: it is already finished, and there is
        // no second one today.
        if (keptDay(game, BEGUN_DAY, today) >= today)
            return;
        game[BEGUN_DAY] = json(today);
        game[KEY] = Json(nextKey(user, game, call));
        // The result is fixed in the state before the game shows the wheel, so loading again
        // brings the same one.
        game[DRAWN] = drawPlace(call, "chance").at("count");
    }
    JsonObject offer{{"appear", Json(JsonObject{{"roulette", Json(wheel(call, "count"))},
                                    {"doubleup", Json(wheel(call, "times"))}})},
        {"roulette_result", Json(JsonObject{{"count", game.at(DRAWN)}})}};
    addOffers(offer, game, call);
    reply[ROULETTE] = Json(offer);
}

void endLoginNews(User& user, const Call& call)
{
    // The news has to outlast the calls by which the game is still loading, and also a roulette
    // that isn't finished. The first other call after that clears it.
    const bool isOnTheWay = call.path.starts_with("tool/") || call.path.starts_with("load");
    if (!isOnTheWay && !member<JsonObject>(user.state, ROULETTE).contains(DRAWN))
        part(user.state, LOGINS).erase(NEWS);
}

// A key counts once; who comes to the same path with the one before has missed the reply and gets it again.
template <JsonObject (*play)(User& user, JsonObject& game, const Call& call)>
static JsonObject onceForEachKey(User& user, const Call& call)
{
    JsonObject& game = part(user.state, ROULETTE);
    const std::string& key = member<std::string>(call.body, KEY);
    // The path is part of the comparison, since a retry and a finish with the same key are
    // different moves. Only the last successful call can be repeated.
    if (call.path + key == member<std::string>(game, LAST_CALL) && !key.empty())
        return member<JsonObject>(game, LAST_REPLY);
    // Any other call needs the current key and a game that is running.
    if (key.empty() || key != member<std::string>(game, KEY) || !game.contains(DRAWN))
        return refusal(RESULT_NOT_POSSIBLE);
    JsonObject reply = play(user, game, call);
    // A refused move isn't remembered and leaves the key as it was, so the same key can be tried
    // again.
    if (resultOf(reply) != RESULT_SUCCESS)
        return reply;
    // By now play() has set a new key; the one just used lives on only here, to recognize a
    // repeated call.
    game[LAST_CALL] = Json(call.path + key);
    game[LAST_REPLY] = Json(reply);
    return reply;
}

static JsonObject playerStones(Player& player)
{
    return numbers({{"stone", player.get("stone")}});
}

static JsonObject drawAgain(User& user, JsonObject& game, const Call& call)
{
    Player player(user, call);
    // RETRIED is asked first, so that a second retry is refused without taking stones.
    if (game.contains(RETRIED) || !player.pay("stone", number(call.world.row("roulette_price", "price"), "retry")))
        return refusal(RESULT_NOT_POSSIBLE);
    game[KEY] = Json(nextKey(user, game, call));
    game[DRAWN] = drawPlace(call, "chance").at("count");
    game[RETRIED] = json(1);
    JsonObject reply{
        {"retry_result", Json(JsonObject{{"count", game.at(DRAWN)}})}, {"player", Json(playerStones(player))}};
    addOffers(reply, game, call);
    return reply;
}

static JsonObject finish(User& user, JsonObject& game, const Call& call)
{
    Player player(user, call);
    int64_t won = number(game, DRAWN);
    JsonObject reply;
    if (member<bool>(call.body, "challenge")) {
        // Doubling up is paid before the second wheel is drawn. If the payment fails, nothing has
        // changed and the game stays open.
        if (!player.pay("stone", number(call.world.row("roulette_price", "price"), "doubleup")))
            return refusal(RESULT_NOT_POSSIBLE);
        const int64_t times = number(drawPlace(call, "times_chance"), "times");
        // The factor applies to the whole count: 5 drawn and times 3 give 15.
        won *= times;
        reply["doubleup_result"] = Json(numbers({{"count", won}, {"times", times}}));
    }
    // What was drawn is credited only here; until then it is merely a number in the game's state.
    player.gain("stone", won);
    reply["player"] = Json(playerStones(player));
    game[KEY] = Json(nextKey(user, game, call));
    // Without DRAWN no game is running: further moves are refused, and endLoginNews() may clear
    // the news. KEY stays, because nextKey() builds the next one on it.
    game.erase(DRAWN);
    game.erase(RETRIED);
    reply[KEY] = game.at(KEY);
    return reply;
}

static const CallFamily rouletteCalls{
    {"roulette/retry", onceForEachKey<drawAgain>},
    {"roulette/finish", onceForEachKey<finish>},
};

}
