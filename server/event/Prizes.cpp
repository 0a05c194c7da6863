#include "server/event/Prizes.h"

#include "protocol/Ids.h"

namespace server {

std::string prizeName(const World& world, const JsonObject& row)
{
    using enum GiftKind;
    static const std::map<GiftKind, std::string> NAMES = {{coins, "資金"}, {friendPoints, "フレンドpt"},
        {gems, "ダイヤ"}, {gachaTicket, "召喚券"}, {questTicket, "メタルキー"}};

    const Gift gift = giftOf(row);
    if (gift.kind == card)
        return titleOf(world.row("character_data", gift.id));
    return (gift.kind == item ? titleOf(world.row("item_data", gift.id)) : NAMES.at(gift.kind)) + "×"
           + std::to_string(gift.count);
}

JsonObject describePrize(const World& world, const JsonObject& row)
{
    const Json name(prizeName(world, row));
    return {{"type", row.at("kind")}, {"id", row.at("prize")}, {"icon", Json(NO_ID)}, {"name", name}, {"text", name}};
}

Gift giftOf(const JsonObject& row)
{
    static constexpr char TICKET_FOR_ONE_CARD[] = "1"; // of the table "goods"

    const GiftKind kind =
        number(row, "kind") == LISTED_GEMS ? GiftKind::gems : static_cast<GiftKind>(number(row, "kind"));
    return {kind, number(row, "count"),
        kind == GiftKind::gachaTicket ? TICKET_FOR_ONE_CARD : member<std::string>(row, "prize")};
}

std::string givePrize(User& user, Player& player, const Call& call, const JsonObject& row)
{
    const Gift gift = giftOf(row);
    if (gift.kind != GiftKind::card && !limitsPassedBy({gift}, player).empty()) {
        sendNotice(user, call.now, "イベント報酬のお届け\n持ちきれない報酬をお預かりしました。", {gift});
        return "";
    }
    const std::vector<std::string> boxKeys = give(gift, player);
    return boxKeys.empty() ? "" : boxKeys.front();
}

void tellPrize(JsonObject& reward, Player& player, const JsonObject& row, const std::string& boxKey, const char* items)
{
    const Gift gift = giftOf(row);
    const bool isCard = gift.kind == GiftKind::card;
    if (gift.kind == GiftKind::questTicket)
        part(reward, "after_ticket")[gift.id] = player.describeKeys(gift.id);
    else if (const JsonObject& box = player.block(isCard ? CARDS : ITEMS); box.contains(boxKey))
        part(reward, isCard ? CARDS : items)[boxKey] = box.at(boxKey);
}

JsonObject prizeReply(
    Player& player, const Call& call, const JsonObject& row, const std::string& boxKey, const char* items)
{
    JsonObject reply = withAssets(call, {{"player", Json(player.totals())}});
    tellPrize(part(reply, "reward"), player, row, boxKey, items);
    tellStories(reply, player);
    return reply;
}

}
