#include "server/event/Prizes.h"

#include "server/Calendar.h"
#include "server/gacha/Gacha.h"

namespace server {

enum PrizeKind { COINS = 1, FRIEND_POINTS = 2, CARD = 4, ITEM = 5, GEMS = 6, GACHA_TICKET = 7, QUEST_KEY = 8 };

std::map<int64_t, const JsonObject*> numberedRows(const World& world, const std::string& table)
{
    std::map<int64_t, const JsonObject*> rows;
    for (const auto& [key, row] : world.table(table))
        rows[std::stoll(key)] = &row.get<JsonObject>();
    return rows;
}

std::string prizeName(const World& world, const JsonObject& row)
{
    static const std::map<int64_t, std::string> NAMES = {{COINS, "資金"}, {FRIEND_POINTS, "フレンドpt"},
        {GEMS, "ダイヤ"}, {GACHA_TICKET, "召喚券"}, {QUEST_KEY, "メタルキー"}};

    const int64_t kind = number(row, "kind");
    const JsonObject& thing =
        world.row(kind == CARD ? "character_data" : "item_data", member<std::string>(row, "prize"));
    const std::string &name = member<std::string>(thing, "name"), &crown = member<std::string>(thing, "crown_word");
    if (kind == CARD)
        return crown == "null" ? name : crown + name;
    return (kind == ITEM ? name : NAMES.at(kind)) + "×" + std::to_string(number(row, "count"));
}

JsonObject describePrize(const World& world, const JsonObject& row)
{
    const Json name(prizeName(world, row));
    return {{"type", row.at("kind")}, {"id", row.at("prize")}, {"icon", Json("null")}, {"name", name}, {"text", name}};
}

Gift giftOf(const JsonObject& row)
{
    const int64_t kind = number(row, "kind");
    return {kind == GEMS ? GiftKind::gems : static_cast<GiftKind>(kind), number(row, "count"),
        kind == GACHA_TICKET ? GACHA_TICKET_GOODS : member<std::string>(row, "prize")};
}

std::string givePrize(User& user, Player& player, const Call& call, const JsonObject& row)
{
    const std::string& id = member<std::string>(row, "prize");
    const int64_t kind = number(row, "kind"), count = number(row, "count");
    if (kind == CARD)
        return player.addCard(id);
    if (!limitsPassedBy({giftOf(row)}, user, call).empty())
        sendNotice(user, call.now, "イベント報酬のお届け\n持ちきれない報酬をお預かりしました。", {giftOf(row)});
    else if (kind == ITEM)
        return player.addItem(id, count);
    else if (kind == GACHA_TICKET)
        grantGoods(user, call.world, GACHA_TICKET_GOODS, count);
    else if (kind == QUEST_KEY)
        part(user.state, TICKETS)[id] = json(number(part(user.state, TICKETS), id) + count);
    else
        player.gain(kind == COINS ? "coin" : kind == GEMS ? "stone" : "friendPt", count);
    return "";
}

void tellPrize(JsonObject& reward, const User& user, Player& player, const JsonObject& row, const std::string& boxKey,
    const char* items)
{
    const std::string& id = member<std::string>(row, "prize");
    const int64_t kind = number(row, "kind");
    if (kind == QUEST_KEY) {
        const int64_t keys = number(member<JsonObject>(user.state, TICKETS), id);
        part(reward, "after_ticket")[id] = Json(JsonObject{{"serialid", Json(id)}, {"count", json(keys)}});
    } else if (const JsonObject& box = player.block(kind == CARD ? CARDS : ITEMS); box.contains(boxKey)) {
        part(reward, kind == CARD ? CARDS : items)[boxKey] = box.at(boxKey);
    }
}

JsonObject prizeReply(const User& user, Player& player, const Call& call, const JsonObject& row,
    const std::string& boxKey, const char* items)
{
    const JsonObject totals =
        numbers({{"coin", player.get("coin")}, {"stone", player.get("stone")}, {"friendpt", player.get("friendPt")}});
    JsonObject reply{{"player", Json(totals)}, {"assetsList", Json(call.assets.list())}};
    tellPrize(part(reply, "reward"), user, player, row, boxKey, items);
    tellStories(reply, player);
    return reply;
}

}
