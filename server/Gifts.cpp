/*
 * Reads gifts from table rows, finds the limits that they would pass, and hands them to a player.
 * limitsPassedBy() judges a whole list at once, while give() takes one gift and asks for no room
 * here. A caller who wants to refuse gifts has to ask about the list before giving the first of
 * it.
 */
#include "server/Gifts.h"

#include "protocol/ResultCodes.h"

namespace server {

std::vector<Gift> giftsOf(const JsonObject& row)
{
    static constexpr std::pair<const char*, RewardKind> COLUMNS[] = {{"coin", REWARD_COINS},
        {"friendPt", REWARD_FRIEND_POINTS}, {"stone", REWARD_GEMS}, {"character", REWARD_CARD}, {"item", REWARD_ITEM}};

    std::vector<Gift> gifts;
    for (const auto& [column, kind] : COLUMNS) {
        // A column may name a thing, which gives one of it, or hold a number, which gives that
        // many without an id. "null" and numbers of zero or less give nothing.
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
        // How many more fit, and the result code to report when a gift brings more than that.
        int64_t count;
        ResultCode whenPassed;
    };

}

// On the gift's own counter or stack.
static Room roomFor(const Gift& gift, Player& player)
{
    static constexpr int64_t MOST_GACHA_TICKETS = 99, MOST_KEYS = 5;

    switch (gift.kind) {
    case REWARD_COINS:
        return {player.roomFor("coin"), RESULT_COINS_FULL};
    case REWARD_FRIEND_POINTS:
        return {player.roomFor("friendPt"), RESULT_FRIEND_POINTS_FULL};
    case REWARD_GEMS:
        return {player.roomFor("stone"), RESULT_GEMS_FULL};
    case REWARD_ITEM:
        return {player.roomForItem(gift.id), RESULT_ITEMS_FULL};
    case REWARD_GACHA_TICKET:
        return {MOST_GACHA_TICKETS - player.goods(gift.id), RESULT_GACHA_TICKETS_FULL};
    case REWARD_QUEST_TICKET:
        return {MOST_KEYS - player.keys(gift.id), RESULT_KEYS_FULL};
    default:
        // Cards have no counter of their own; limitsPassedBy() counts their places in the box. No
        // count is greater than INT64_MAX, so the code given here is not reported.
        return {INT64_MAX, RESULT_BOX_FULL};
    }
}

std::set<int> limitsPassedBy(const std::vector<Gift>& gifts, Player& player)
{
    // Gifts of one kind and id are summed first: with room for 99, two gifts of 60 would each fit
    // alone, but 120 do not.
    std::map<std::pair<RewardKind, std::string>, Gift> sums;
    for (const Gift& gift : gifts)
        sums.try_emplace({gift.kind, gift.id}, Gift{gift.kind, 0, gift.id}).first->second.count += gift.count;

    std::set<int> limits;
    // Cards and new stacks of items share these places. The map is sorted by kind, so cards take
    // theirs first: with 3 places, two cards leave 1, and the second of two new items brings it to
    // -1 and reports RESULT_ITEMS_FULL.
    int64_t places = player.roomInBox();
    for (const auto& [key, gift] : sums) {
        if (const Room room = roomFor(gift, player); gift.count > room.count)
            limits.insert(room.whenPassed);
        if (gift.kind == REWARD_CARD && (places -= gift.count) < 0)
            limits.insert(RESULT_BOX_FULL);
        // An item that has a stack already takes no further place, and the order of the tests
        // keeps it from being counted.
        if (gift.kind == REWARD_ITEM && player.stackOf(gift.id).empty() && --places < 0)
            limits.insert(RESULT_ITEMS_FULL);
    }
    return limits;
}

// ---- Giving

std::vector<std::string> give(const Gift& gift, Player& player)
{
    std::vector<std::string> boxKeys;
    // The switch names each RewardKind and has no default, so a compiler can warn when a new kind
    // is not handled.
    switch (gift.kind) {
    case REWARD_COINS:
        player.gain("coin", gift.count);
        break;
    case REWARD_FRIEND_POINTS:
        player.gain("friendPt", gift.count);
        break;
    case REWARD_GEMS:
        player.gain("stone", gift.count);
        break;
    case REWARD_CARD:
        // Each card gets a key of its own, so a count of 3 gives three keys.
        while (std::ssize(boxKeys) < gift.count)
            boxKeys.push_back(player.addCard(gift.id));
        break;
    case REWARD_ITEM:
        player.addItem(gift.id, gift.count);
        // Asked after addItem(), since a new item has no stack before.
        boxKeys.push_back(player.stackOf(gift.id));
        break;
    case REWARD_QUEST_TICKET:
        player.gainKeys(gift.id, gift.count);
        break;
    case REWARD_GACHA_TICKET:
    case REWARD_EQUIPMENT_TICKET:
        player.gainGoods(gift.id, gift.count);
        break;
    case REWARD_LISTED_GEMS: // nobody gives these
    case REWARD_NAMED_PICTURE:
    case REWARD_UNSHOWN:
        break;
    }
    return boxKeys;
}

}
