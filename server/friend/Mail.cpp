/*
 * Keeps the mailbox in a user's state: posts mails under growing ids, drops them when their time
 * is over, and finds what a device has not fetched yet. The mails are reached through mailsOf,
 * which clears out old ones before it hands over the rest, so merely reading a mailbox may change
 * it. Ids are padded to one length, so that the order of the keys is the order of posting.
 */
#include "server/friend/Mail.h"

#include "engine/core/Text.h"

namespace server {

static constexpr char MAILBOX[] = "mailbox", MAILS[] = "mails";
static constexpr char LAST_ID[] = "last", DELIVERED[] = "delivered"; // the newest that was sent, and that a device has

JsonObject& mailsOf(User& user, int64_t now)
{
    JsonObject& mailbox = part(user.state, MAILBOX);
    JsonObject& mails = part(mailbox, MAILS);
    std::erase_if(mails, [&](const JsonObject::value_type& entry) {
        const JsonObject& mail = entry.second.get<JsonObject>();
        // A letter newer than the delivered marker outlives its time; notices and requests do not.
        const bool waits = number(mail, "type") == MAIL_LETTER && entry.first > member<std::string>(mailbox, DELIVERED);
        return !waits && now >= number(mail, "time") + MAIL_KEPT;
    });
    return mails;
}

// Ids follow the clock, so that the marker of a device that another account has used hides no new mail.
static JsonObject& post(User& to, int64_t now, MailType type, const std::string& text)
{
    JsonObject& mailbox = part(to.state, MAILBOX);
    // Each second has room for a thousand ids: at 1700000000 the first mail gets 01700000000000
    // and the next 01700000000001. When the clock has gone back, the last id plus one is the
    // larger, so ids still grow.
    const int64_t id = std::max(number(mailbox, LAST_ID) + 1, now * 1000);
    mailbox[LAST_ID] = json(id);
    JsonObject& mail = part(mailsOf(to, now), engine::format("%014lld", static_cast<long long>(id)));
    mail = {{"type", json(type)}, {"time", json(now)}, {"text", Json(text)}};
    return mail;
}

void sendNotice(User& to, int64_t now, const std::string& text, const std::vector<Gift>& gifts)
{
    Json::array packed;
    for (const Gift& gift : gifts) {
        packed.emplace_back(JsonObject{
            {"kind", json(static_cast<int>(gift.kind))}, {"count", json(gift.count)}, {"id", Json(gift.id)}});
    }
    post(to, now, MAIL_NOTICE, text)["gifts"] = Json(packed);
}

void sendLetter(User& to, int64_t now, const std::string& fromId, const std::string& text)
{
    post(to, now, MAIL_LETTER, text)["from"] = Json(fromId);
}

void sendFriendRequest(User& to, int64_t now, const std::string& fromId)
{
    post(to, now, MAIL_REQUEST, "")["from"] = Json(fromId);
}

void repostMailsAhead(User& user, int64_t now)
{
    std::vector<JsonObject> ahead;
    std::erase_if(mailsOf(user, now), [&](const JsonObject::value_type& entry) {
        const JsonObject& mail = entry.second.get<JsonObject>();
        const bool isDropped =
            number(mail, "time") > now && number(mail, "type") != MAIL_LETTER && !mail.contains("taken");
        // Copied out here and posted after the sweep, because posting adds to the very map that is
        // being swept.
        if (isDropped)
            ahead.push_back(mail);
        return isDropped;
    });
    for (JsonObject& mail : ahead) {
        mail["time"] = json(now);
        // post is called for the new id alone; the old mail, with its own type, sender and gifts,
        // replaces what it wrote. With a last id of 5000000 and the clock back at 2000, the mail
        // gets the id 5000001 and the time 2000.
        post(user, now, MAIL_NOTICE, "") = std::move(mail);
    }
}

std::vector<Gift> giftsIn(const JsonObject& mail)
{
    std::vector<Gift> gifts;
    for (const Json& entry : member<Json::array>(mail, "gifts")) {
        const JsonObject& gift = entry.get<JsonObject>();
        gifts.push_back(
            {static_cast<RewardKind>(number(gift, "kind")), number(gift, "count"), member<std::string>(gift, "id")});
    }
    return gifts;
}

std::vector<std::string> undelivered(User& user, const Call& call)
{
    const std::string& marker = member<std::string>(call.body, "mail_id");
    const JsonObject& mails = mailsOf(user, call.now);
    // A marker that names no mail in this box is not noted, but it still serves below to find the
    // later ids.
    if (mails.contains(marker))
        part(user.state, MAILBOX)[DELIVERED] = Json(marker);
    std::vector<std::string> ids;
    for (auto mail = mails.upper_bound(marker); mail != mails.end(); ++mail)
        ids.push_back(mail->first);
    return ids;
}

}
