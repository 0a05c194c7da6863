/*
 * Answers the calls by which a player opens one mail, opens many at once, or looks at what he has
 * taken. The two calls that open mails share a Receipt, which tests a mail's gifts against the
 * player's limits, hands them over through one Player and gathers what the game is told. limitsOf
 * has to be asked before take, since take itself refuses nothing. A taken mail stays in the
 * mailbox with its "taken" time, so a repeated call is answered with the savedata and pays nothing
 * twice.
 */
#include "protocol/ResultCodes.h"
#include "server/Calendar.h"
#include "server/Player.h"
#include "server/friend/Mail.h"

namespace server {

// In the user's state: the gifts that he has taken, the newest first.
static constexpr char HISTORY[] = "gifthistory";

// ---- Taking

namespace {

    // Takes the gifts of mails, each mail whole or not at all, and tells the game of them.
    class Receipt {
    public:
        Receipt(User& user, const Call& call) : m_user(user), m_call(call), m_player(user, call) {}

        std::set<int> limitsOf(const JsonObject& mail) { return limitsPassedBy(giftsIn(mail), m_player); }
        void take(JsonObject& mail);
        JsonObject reply();
        // When nothing was taken now. The game may have missed the reply that brought it, so it hears all that he has.
        JsonObject replyWithDocument(int resultCode);

    private:
        void take(const Gift& gift);
        void record(const Gift& gift);

        User& m_user;
        const Call& m_call;
        // One Player lasts for the whole receipt, so in a run over many mails the limits are
        // tested with the earlier gifts already counted.
        Player m_player;
        JsonObject m_reward;
    };

}

void Receipt::take(JsonObject& mail)
{
    // The mark goes on the mail in the user's state, not on a copy. Both calls look for it before
    // they pay.
    mail["taken"] = json(m_call.now);
    for (const Gift& gift : giftsIn(mail)) {
        take(gift);
        record(gift);
    }
}

void Receipt::take(const Gift& gift)
{
    static const std::map<RewardKind, const char*> COUNTERS = {{REWARD_COINS, "coin"},
        {REWARD_FRIEND_POINTS, "friendpt"}, {REWARD_GEMS, "stone"}, {REWARD_GACHA_TICKET, "gachaticket_count"},
        {REWARD_QUEST_TICKET, "questticket_count"}, {REWARD_EQUIPMENT_TICKET, "equipticket_count"}};

    // The answered keys name the boxes that the gift went to. The game gets such a box as it now
    // stands, while ITEMS adds up what came: gifts of 3 and 2 for the same item box make a "count"
    // of 5 there, beside one "item_save" entry.
    for (const std::string& key : give(gift, m_player)) {
        if (gift.kind == REWARD_CARD) {
            part(m_reward, CARDS)[key] = m_player.block(CARDS).at(key);
        } else {
            part(m_reward, "item_save")[key] = m_player.block(ITEMS).at(key);
            add(part(part(m_reward, ITEMS), key), "count", gift.count);
        }
    }
    // These are sums over all gifts of the receipt. A kind outside the table, such as a card, is
    // told by its boxes alone.
    if (COUNTERS.contains(gift.kind))
        add(m_reward, COUNTERS.at(gift.kind), gift.count);
}

void Receipt::record(const Gift& gift)
{
    static constexpr size_t LONGEST = 50;

    JsonObject line =
        numbers({{"reward_type", static_cast<int>(gift.kind)}, {"reward_count", gift.count}, {"time", m_call.now}});
    line["reward_id"] = Json(gift.id);
    line["reward_name"] =
        Json(gift.kind == REWARD_QUEST_TICKET ? "メタルキー"
                                              : member<std::string>(m_call.world.row("goods", gift.id), "name"));
    Json::array history = member<Json::array>(m_user.state, HISTORY);
    history.emplace(history.begin(), line);
    // A plain resize could also lengthen the list with empty entries, so the smaller size is
    // taken: 51 lines become 50, and 7 stay 7.
    history.resize(std::min(history.size(), LONGEST));
    m_user.state[HISTORY] = Json(history);
}

JsonObject Receipt::reply()
{
    JsonObject reply = withAssets(m_call, {{"reward", Json(m_reward)}});
    reply["player"] = Json(m_player.totals());
    if (const JsonObject keys = m_player.describeKeys(); !keys.empty())
        reply["after_ticket"] = Json(keys);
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
    // Letters and friend requests are refused here like mails that do not exist. This test reads
    // without making an entry, whereas part would add one for an unknown id.
    if (number(member<JsonObject>(mails, askedMail(call)), "type") != MAIL_NOTICE)
        return refusal(RESULT_NO_SUCH_MAIL);
    JsonObject& mail = part(mails, askedMail(call));
    Receipt receipt(user, call);
    if (mail.contains("taken"))
        return receipt.replyWithDocument(RESULT_ALREADY_TAKEN);
    const std::set<int> limits = receipt.limitsOf(mail);
    // Both limits at once have a code of their own. Otherwise the order of the set decides, and
    // the game hears the lowest code that applies.
    if (limits.contains(RESULT_COINS_FULL) && limits.contains(RESULT_FRIEND_POINTS_FULL))
        return refusal(RESULT_COINS_AND_FRIEND_POINTS_FULL);
    if (!limits.empty())
        return refusal(*limits.begin());
    receipt.take(mail);
    return receipt.reply();
}

// All gifts up to the newest mail that the device has, the oldest first.
static JsonObject readAllMails(User& user, const Call& call)
{
    Receipt receipt(user, call);
    Json::array read;
    std::set<int> limits;
    bool hasTaken = false;
    for (auto& [id, entry] : mailsOf(user, call.now)) {
        JsonObject& mail = entry.get<JsonObject>();
        if (id > askedMail(call) || giftsIn(mail).empty())
            continue;
        if (!mail.contains("taken")) {
            // A mail that does not fit is passed over whole and stays untaken. The walk goes on,
            // so a later and smaller one may still be taken.
            if (std::set<int> passed = receipt.limitsOf(mail); !passed.empty()) {
                limits.merge(passed);
                continue;
            }
            receipt.take(mail);
            hasTaken = true;
        }
        // Mails taken earlier are listed too, so a game that missed the first reply learns that
        // they are settled.
        read.emplace_back(id);
    }
    if (read.empty() && limits.empty())
        return refusal(RESULT_NO_GIFTS);
    // When nothing was paid now, the code tells why. With one mail taken before and two stopped by
    // limits it is RESULT_GIFTS_LEFT, and "mail_id" holds just the first. When something was paid,
    // the limits appear in "error_code_list" alone.
    JsonObject reply = hasTaken ? receipt.reply()
                                : receipt.replyWithDocument(limits.empty() ? RESULT_ALREADY_TAKEN : RESULT_GIFTS_LEFT);
    Json::array codes;
    for (const int limit : limits)
        codes.push_back(json(limit));
    reply["error_code_list"] = Json(codes);
    reply["mail_id"] = Json(read);
    return reply;
}

static JsonObject history(User& user, const Call& call)
{
    Json::array lines;
    for (const Json& entry : member<Json::array>(user.state, HISTORY)) {
        JsonObject line = entry.get<JsonObject>();
        line["receive_time"] = Json(timeInJapan(number(line, "time"), "%Y/%m/%d %H:%M"));
        // Older lines are left out of the answer but stay in the state until newer ones push them
        // off the end.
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
