#include "server/Gifts.h"

#include "server/Refusals.h"

namespace server {

std::vector<Gift> giftsOf(const JsonObject& row)
{
    using enum GiftKind;
    static constexpr std::pair<const char*, GiftKind> COLUMNS[] = {
        {"coin", coins}, {"friendPt", friendPoints}, {"stone", gems}, {"character", card}, {"item", item}};

    std::vector<Gift> gifts;
    for (const auto& [column, kind] : COLUMNS) {
        if (const std::string& id = member<std::string>(row, column); isNamed(id))
            gifts.push_back({kind, 1, id});
        else if (number(row, column) > 0)
            gifts.push_back({kind, number(row, column)});
    }
    return gifts;
}

// ---- Limits

namespace {

    struct Room {
        int64_t count;
        ResultCode whenPassed;
    };

}

// On the gift's own counter or stack.
static Room roomFor(const Gift& gift, Player& player)
{
    static constexpr int64_t MOST_GACHA_TICKETS = 99, MOST_KEYS = 5;

    switch (gift.kind) {
    case GiftKind::coins:
        return {player.roomFor("coin"), COINS_FULL};
    case GiftKind::friendPoints:
        return {player.roomFor("friendPt"), FRIEND_POINTS_FULL};
    case GiftKind::gems:
        return {player.roomFor("stone"), GEMS_FULL};
    case GiftKind::item:
        return {player.roomForItem(gift.id), ITEMS_FULL};
    case GiftKind::gachaTicket:
        return {MOST_GACHA_TICKETS - player.goods(gift.id), GACHA_TICKETS_FULL};
    case GiftKind::questTicket:
        return {MOST_KEYS - player.keys(gift.id), KEYS_FULL};
    default:
        return {INT64_MAX, BOX_FULL};
    }
}

std::set<int> limitsPassedBy(const std::vector<Gift>& gifts, Player& player)
{
    std::map<std::pair<GiftKind, std::string>, Gift> sums;
    for (const Gift& gift : gifts)
        sums.try_emplace({gift.kind, gift.id}, Gift{gift.kind, 0, gift.id}).first->second.count += gift.count;

    std::set<int> limits;
    int64_t places = player.roomInBox();
    for (const auto& [key, gift] : sums) {
        if (const Room room = roomFor(gift, player); gift.count > room.count)
            limits.insert(room.whenPassed);
        if (gift.kind == GiftKind::card && (places -= gift.count) < 0)
            limits.insert(BOX_FULL);
        if (gift.kind == GiftKind::item && player.stackOf(gift.id).empty() && --places < 0)
            limits.insert(ITEMS_FULL);
    }
    return limits;
}

// ---- Giving

std::vector<std::string> give(const Gift& gift, Player& player)
{
    std::vector<std::string> boxKeys;
    switch (gift.kind) {
    case GiftKind::coins:
        player.gain("coin", gift.count);
        break;
    case GiftKind::friendPoints:
        player.gain("friendPt", gift.count);
        break;
    case GiftKind::gems:
        player.gain("stone", gift.count);
        break;
    case GiftKind::card:
        while (std::ssize(boxKeys) < gift.count)
            boxKeys.push_back(player.addCard(gift.id));
        break;
    case GiftKind::item:
        player.addItem(gift.id, gift.count);
        boxKeys.push_back(player.stackOf(gift.id));
        break;
    case GiftKind::questTicket:
        player.gainKeys(gift.id, gift.count);
        break;
    case GiftKind::gachaTicket:
    case GiftKind::equipmentTicket:
        player.gainGoods(gift.id, gift.count);
        break;
    }
    return boxKeys;
}

}
