/*
 * Turns a kind, an id and a count into a handler that changes one player directly. The handler
 * keeps its own copies of the three, and when it runs, grant looks the id up among the cards and
 * the items and takes the first branch that fits both kind and id. Where none fits, nothing is
 * changed and the handler answers a bad request in place of an empty reply.
 */
#include "server/Grants.h"

#include "protocol/ResultCodes.h"
#include "server/Player.h"
#include "server/friend/Friends.h"
#include "server/friend/Mail.h"
#include "server/gacha/Gacha.h"

namespace server {

// Empty when the table has no such row.
static std::string serialIdOf(const World::Table& table, const std::string& idOrName)
{
    // The first row that fits in the table's order wins.
    for (const auto& [id, row] : table) {
        if (idOrName == id || idOrName == member<std::string>(row, "name") || idOrName == titleOf(row))
            return id;
    }
    return {};
}

static bool grant(User& user, const Call& call, const std::string& kind, const std::string& id, int64_t count)
{
    static const std::map<std::string, std::string> TOTALS = {
        {"coins", "coin"}, {"gems", "stone"}, {"friend-points", "friendPt"}, {"rings", "ring"}};

    Player player(user, call);
    const std::string card = serialIdOf(call.world.table("character_data"), id);
    const std::string item = serialIdOf(call.world.table("item_data"), id);
    if (const auto total = TOTALS.find(kind); total != TOTALS.end()) {
        // Set directly and not by gain, whose roomFor throws for rings. So only the floor holds
        // here: 30 coins and a count of -50 leave 0.
        player.set(total->second, std::max<int64_t>(player.get(total->second) + count, 0));
    } else if (kind == "experience") {
        player.gainExperience(count);
    } else if (kind == "stamina") {
        // Spends the difference, which may be negative: with 12 points and a count of 20 it spends
        // -8.
        player.spend(
            Points::stamina, player.points(Points::stamina) - std::clamp<int64_t>(count, 0, player.get("staminaMax")));
    } else if (kind == "card" && !card.empty()) {
        // Each card takes a place of its own, and a count of 0 or below gives none but still
        // succeeds.
        for (int64_t given = 0; given < count; ++given)
            player.addCard(card);
    } else if (kind == "item" && !item.empty()) {
        player.addItem(item, count);
    } else if (kind == "mail") {
        const RewardKind gift = !card.empty() ? REWARD_CARD : !item.empty() ? REWARD_ITEM : REWARD_COINS;
        sendNotice(user, call.now, "旅の応援の贈り物\nいつもありがとうございます。", {{gift, count, card + item}});
    } else if (kind == "request" && findPerson(call, id)) {
        deliverRequest(user, id, call.now);
    } else if (kind == "letter" && findPerson(call, id)) {
        sendLetter(user, call.now, id, "こんにちは！\nきのうは援軍をありがとう。またいっしょに旅をしましょう。\n");
    } else if (kind == "serial-draws") {
        grantSerialDraws(user, count);
    } else if (kind == "goods" && !call.world.row("goods", id).empty()) {
        player.gainGoods(id, count);
    } else if (kind == "area" && !call.world.area(id).empty()) {
        // An area that is open already keeps its progress; a count above 0 then adds one more
        // clearing to it.
        player.open(id);
        if (count > 0)
            player.clear(id);
    } else {
        return false;
    }
    return true;
}

Handler granting(std::string kind, std::string id, int64_t count)
{
    return [=](User& user, const Call& call) {
        return grant(user, call, kind, id, count) ? JsonObject() : refusal(RESULT_BAD_REQUEST);
    };
}

}
