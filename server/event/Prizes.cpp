/*
 * Turns a prize row into a gift, a name, a list entry or a reply. The other functions read a row
 * through giftOf, so its adjustments hold for them too, except where describePrize passes on the
 * row's own columns. A claim first runs givePrize, which returns the box key, and then hands that
 * key to tellPrize or prizeReply to show what the player now has.
 */
#include "server/event/Prizes.h"

#include "protocol/Ids.h"

namespace server {

std::string prizeName(const World& world, const JsonObject& row)
{
    // Cards and items take their titles from the world's tables instead. Any further kind needs an
    // entry here, since at() throws for one that is missing.
    static const std::map<RewardKind, std::string> NAMES = {{REWARD_COINS, "資金"},
        {REWARD_FRIEND_POINTS, "フレンドpt"}, {REWARD_GEMS, "ダイヤ"}, {REWARD_GACHA_TICKET, "ガチャチケット"},
        {REWARD_QUEST_TICKET, "メタルキー"}};

    const Gift gift = giftOf(row);
    if (gift.kind == REWARD_CARD)
        return titleOf(world.row("character_data", gift.id));
    return (gift.kind == REWARD_ITEM ? titleOf(world.row("item_data", gift.id)) : NAMES.at(gift.kind)) + "×"
           + std::to_string(gift.count);
}

JsonObject describePrize(const World& world, const JsonObject& row)
{
    const Json name(prizeName(world, row));
    // The type is the row's own kind, so listed gems stay apart here though their name is that of
    // plain gems.
    return {{"type", row.at("kind")}, {"id", row.at("prize")}, {"icon", Json(NO_ID)}, {"name", name}, {"text", name}};
}

Gift giftOf(const JsonObject& row)
{
    static constexpr char TICKET_FOR_ONE_CARD[] = "1"; // of the table "goods"

    const RewardKind kind =
        number(row, "kind") == REWARD_LISTED_GEMS ? REWARD_GEMS : static_cast<RewardKind>(number(row, "kind"));
    return {kind, number(row, "count"),
        kind == REWARD_GACHA_TICKET ? TICKET_FOR_ONE_CARD : member<std::string>(row, "prize")};
}

std::string givePrize(User& user, Player& player, const Call& call, const JsonObject& row)
{
    const Gift gift = giftOf(row);
    // Mailed gifts return an empty key, so tellPrize finds no box entry to show for them.
    if (gift.kind != REWARD_CARD && !limitsPassedBy({gift}, player).empty()) {
        sendNotice(user, call.now, "イベント報酬のお届け\n持ちきれない報酬をお預かりしました。", {gift});
        return "";
    }
    const std::vector<std::string> boxKeys = give(gift, player);
    return boxKeys.empty() ? "" : boxKeys.front();
}

void tellPrize(JsonObject& reward, Player& player, const JsonObject& row, const std::string& boxKey, const char* items)
{
    const Gift gift = giftOf(row);
    const bool isCard = gift.kind == REWARD_CARD;
    // Tickets have no box entry; their count is told whatever the key is.
    if (gift.kind == REWARD_QUEST_TICKET)
        part(reward, "after_ticket")[gift.id] = player.describeKeys(gift.id);
    else if (const JsonObject& box = player.block(isCard ? CARDS : ITEMS); box.contains(boxKey))
        part(reward, isCard ? CARDS : items)[boxKey] = box.at(boxKey);
}

JsonObject prizeReply(
    Player& player, const Call& call, const JsonObject& row, const std::string& boxKey, const char* items)
{
    // Gives nothing itself, so it can answer a repeat; call it after givePrize, as it reads the
    // player's present totals.
    JsonObject reply = withAssets(call, {{"player", Json(player.totals())}});
    tellPrize(part(reply, "reward"), player, row, boxKey, items);
    tellStories(reply, player);
    return reply;
}

}
