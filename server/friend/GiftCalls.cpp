#include "server/Calendar.h"
#include "server/Player.h"
#include "server/Refusals.h"
#include "server/friend/Mail.h"
#include "server/gacha/Gacha.h"

#include <ctime>

namespace server {

// In the user's state: the gifts that he has taken, the newest first.
static constexpr char HISTORY[] = "gifthistory";

static constexpr struct Kind {
    GiftKind kind;
    const char* counter;            // in a reply's "reward"
    const char* currency = nullptr; // of the player
} KINDS[] = {
    {GiftKind::coins, "coin", "coin"},
    {GiftKind::friendPoints, "friendpt", "friendPt"},
    {GiftKind::gems, "stone", "stone"},
    {GiftKind::gachaTicket, "gachaticket_count"},
    {GiftKind::questTicket, "questticket_count"},
    {GiftKind::equipmentTicket, "equipticket_count"},
};

// ---- Limits

namespace {

    struct Room {
        int64_t count;
        ResultCode whenPassed;
    };

}

// On the gift's own counter or stack.
static Room roomFor(const Gift& gift, Player& player, const User& user, const World& world)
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
        return {MOST_GACHA_TICKETS - goodsCount(user, world, gift.id), GACHA_TICKETS_FULL};
    case GiftKind::questTicket:
        return {MOST_KEYS - number(member<JsonObject>(user.state, TICKETS), gift.id), KEYS_FULL};
    default:
        return {INT64_MAX, BOX_FULL};
    }
}

std::set<int> limitsPassedBy(const std::vector<Gift>& gifts, User& user, const Call& call)
{
    Player player(user, call.world, call.now);
    std::map<std::pair<GiftKind, std::string>, Gift> sums;
    for (const Gift& gift : gifts)
        sums.try_emplace({gift.kind, gift.id}, Gift{gift.kind, 0, gift.id}).first->second.count += gift.count;

    std::set<int> limits;
    int64_t places = player.roomInBox();
    for (const auto& [key, gift] : sums) {
        if (const Room room = roomFor(gift, player, user, call.world); gift.count > room.count)
            limits.insert(room.whenPassed);
        if (gift.kind == GiftKind::card && (places -= gift.count) < 0)
            limits.insert(BOX_FULL);
        if (gift.kind == GiftKind::item && player.countOfItem(gift.id) == 0 && --places < 0)
            limits.insert(ITEMS_FULL);
    }
    return limits;
}

// ---- Taking

namespace {

    // Takes the gifts of mails, each mail whole or not at all, and tells the game of them.
    class Receipt {
    public:
        Receipt(User& user, const Call& call) : m_user(user), m_call(call), m_player(user, call.world, call.now) {}

        void take(JsonObject& mail);
        JsonObject reply();
        // When nothing was taken now. The game may have missed the reply that brought it, so it hears all that he has.
        JsonObject replyWithDocument(int resultCode);

    private:
        void take(const Gift& gift);
        void record(const Gift& gift);

        User& m_user;
        const Call& m_call;
        Player m_player;
        JsonObject m_reward;
    };

}

void Receipt::take(JsonObject& mail)
{
    mail["taken"] = json(m_call.now);
    for (const Gift& gift : giftsIn(mail)) {
        take(gift);
        record(gift);
    }
}

void Receipt::take(const Gift& gift)
{
    if (gift.kind == GiftKind::card) {
        for (int64_t given = 0; given < gift.count; ++given) {
            const std::string key = m_player.addCard(gift.id);
            part(m_reward, "character")[key] = m_player.block(CARDS).at(key);
        }
        return;
    }
    if (gift.kind == GiftKind::item) {
        const std::string key = m_player.addItem(gift.id, gift.count);
        part(m_reward, "item_save")[key] = m_player.block(ITEMS).at(key);
        add(part(part(m_reward, "item"), key), "count", gift.count);
        return;
    }
    const Kind* const kind = std::ranges::find(KINDS, gift.kind, &Kind::kind);
    if (kind == std::end(KINDS))
        return;
    add(m_reward, kind->counter, gift.count);
    if (kind->currency)
        m_player.gain(kind->currency, gift.count);
    else if (gift.kind == GiftKind::questTicket)
        add(part(m_user.state, TICKETS), gift.id, gift.count);
    else
        grantGoods(m_user, m_call.world, gift.id, gift.count);
}

void Receipt::record(const Gift& gift)
{
    static constexpr size_t LONGEST = 50;

    JsonObject line =
        numbers({{"reward_type", static_cast<int>(gift.kind)}, {"reward_count", gift.count}, {"time", m_call.now}});
    line["reward_id"] = Json(gift.id);
    line["reward_name"] =
        Json(gift.kind == GiftKind::questTicket ? "メタルキー"
                                                : member<std::string>(m_call.world.row("goods", gift.id), "name"));
    picojson::array history = member<picojson::array>(m_user.state, HISTORY);
    history.emplace(history.begin(), line);
    history.resize(std::min(history.size(), LONGEST));
    m_user.state[HISTORY] = Json(history);
}

JsonObject Receipt::reply()
{
    JsonObject reply{{"reward", Json(m_reward)}, {"assetsList", Json(m_call.assets.list())}};
    reply["player"] = Json(numbers(
        {{"coin", m_player.get("coin")}, {"stone", m_player.get("stone")}, {"friendpt", m_player.get("friendPt")}}));
    for (const auto& [quest, count] : member<JsonObject>(m_user.state, TICKETS))
        part(reply, "after_ticket")[quest] = Json(JsonObject{{"serialid", Json(quest)}, {"count", count}});
    tellStories(reply, m_player);
    return reply;
}

JsonObject Receipt::replyWithDocument(int resultCode)
{
    JsonObject told = reply();
    told["result_code"] = json(resultCode);
    told["savedata"] = m_user.state.at("savedata");
    return told;
}

// ---- The calls

static const std::string& askedMail(const Call& call)
{
    return member<std::string>(member<JsonObject>(call.body, "mail"), "mail_id");
}

static JsonObject readMail(User& user, const Call& call)
{
    JsonObject& mails = mailsOf(user, call.now);
    if (number(member<JsonObject>(mails, askedMail(call)), "type") != NOTICE)
        return refusal(NO_SUCH_MAIL);
    JsonObject& mail = part(mails, askedMail(call));
    Receipt receipt(user, call);
    if (mail.contains("taken"))
        return receipt.replyWithDocument(ALREADY_TAKEN);
    const std::set<int> limits = limitsPassedBy(giftsIn(mail), user, call);
    if (limits.contains(COINS_FULL) && limits.contains(FRIEND_POINTS_FULL))
        return refusal(COINS_AND_FRIEND_POINTS_FULL);
    if (!limits.empty())
        return refusal(*limits.begin());
    receipt.take(mail);
    return receipt.reply();
}

// All gifts up to the newest mail that the device has, the oldest first.
static JsonObject readAllMails(User& user, const Call& call)
{
    Receipt receipt(user, call);
    picojson::array read;
    std::set<int> limits;
    bool hasTaken = false;
    for (auto& [id, entry] : mailsOf(user, call.now)) {
        JsonObject& mail = entry.get<JsonObject>();
        if (id > askedMail(call) || giftsIn(mail).empty())
            continue;
        if (!mail.contains("taken")) {
            if (std::set<int> passed = limitsPassedBy(giftsIn(mail), user, call); !passed.empty()) {
                limits.merge(passed);
                continue;
            }
            receipt.take(mail);
            hasTaken = true;
        }
        read.emplace_back(id);
    }
    if (read.empty() && limits.empty())
        return refusal(NO_GIFTS);
    JsonObject reply =
        hasTaken ? receipt.reply() : receipt.replyWithDocument(limits.empty() ? ALREADY_TAKEN : GIFTS_LEFT);
    picojson::array codes;
    for (const int limit : limits)
        codes.push_back(json(limit));
    reply["error_code_list"] = Json(codes);
    reply["mail_id"] = Json(read);
    return reply;
}

static std::string timeInJapan(int64_t time)
{
    static constexpr int64_t JAPAN = 9 * 3600;

    const time_t shifted = time + JAPAN;
    tm fields;
    char text[32];
    return {text, std::strftime(text, sizeof(text), "%Y/%m/%d %H:%M", gmtime_r(&shifted, &fields))};
}

static JsonObject history(User& user, const Call& call)
{
    picojson::array lines;
    for (const Json& entry : member<picojson::array>(user.state, HISTORY)) {
        JsonObject line = entry.get<JsonObject>();
        line["receive_time"] = Json(timeInJapan(number(line, "time")));
        if (call.now < number(line, "time") + MAIL_KEPT)
            lines.emplace_back(line);
    }
    return {{"history", Json(lines)}};
}

static const CallFamily giftCalls{
    {"friend/readmail", readMail},
    {"friend/readmailall", readAllMails},
    {"friend/mail_history", history},
};

}
