/*
 * Delivers mails to the game and lets friends write to each other. The badge counts and the mail
 * list both start from newMails, which first lets arrive what is due and then asks the mailbox for
 * the ids after the device's marker. The ids are turned into mails afterwards, by looking them up
 * in the mailbox again. Letters go the other way: sendMail checks friendship and text, drops a
 * repeat, and posts into the addressee's box.
 */
#include "engine/core/Text.h"
#include "protocol/ResultCodes.h"
#include "server/Player.h"
#include "server/friend/Friends.h"
#include "server/friend/Invitations.h"
#include "server/friend/Mail.h"

namespace server {

// ---- Delivery

// What is due without anybody's doing arrives when the user looks.
static std::vector<std::string> newMails(User& user, const Call& call)
{
    // These three may put mails into the box, so they come before undelivered lists it. Otherwise
    // such mails would wait for the next call.
    payInvitations(user, call);
    letResidentAsk(user, call);
    repostMailsAhead(user, call.now);
    std::vector<std::string> ids = undelivered(user, call);
    // A device that fetches its mails again is not asked what has been settled.
    std::erase_if(ids, [&](const std::string& id) {
        const JsonObject& mail = member<JsonObject>(mailsOf(user, call.now), id);
        return number(mail, "type") == MAIL_REQUEST
               && !requestsTo(user, call.now).contains(member<std::string>(mail, "from"));
    });
    return ids;
}

JsonObject newCounts(User& user, const Call& call)
{
    int64_t friends = 0, unread = 0;
    // Letters and requests are not marked as taken, so they count whenever they are listed. A
    // notice that was opened and is now fetched anew does not.
    for (const std::string& id : newMails(user, call))
        unread += !mailsOf(user, call.now).at(id).contains("taken");
    for (const auto& [id, friendship] : friendsOf(user))
        friends += number(friendship.get<JsonObject>(), "new");
    return numbers({{"newfriend_count", friends}, {"newmail_count", unread}});
}

// Nothing when its sender is gone.
static std::optional<JsonObject> shownMail(User& user, const Call& call, const std::string& id)
{
    const JsonObject& mail = member<JsonObject>(mailsOf(user, call.now), id);
    // repostMailsAhead leaves letters and taken mails where they are, even ahead of the clock.
    // Their time is cut to now, as the game would drop them otherwise.
    JsonObject shown = numbers({{"type", number(mail, "type")}, {"time", std::min(number(mail, "time"), call.now)},
        {"newmail", !mail.contains("taken")}, {"reward", !giftsIn(mail).empty()}, {"protect", 0}});
    shown["mail_id"] = Json(id);
    shown["text"] = mail.at("text");
    if (number(mail, "type") == MAIL_NOTICE)
        return shown;
    const std::optional<Person> sender = findPerson(call, member<std::string>(mail, "from"));
    if (!sender)
        return std::nullopt;
    const JsonObject described = describe(*sender, user, call.now);
    for (const char* key : {"register_time", "finish_time", "point"})
        shown[key] = described.at(key);
    shown["user"] = Json(described);
    return shown;
}

// The oldest that the device has room for, so that its marker passes none. It shows the newest first.
static JsonObject mailList(User& user, const Call& call)
{
    std::vector<std::string> ids = newMails(user, call);
    // The bounds also keep a negative count from turning into a huge size.
    const size_t room = std::clamp<int64_t>(number(call.body, "count"), 0, MOST_MAILS);
    // Asked before the cut. With 30 waiting and room for 20, the 20 oldest go out, "count" is 1,
    // and the other 10 are left for a later call.
    const bool moreWait = ids.size() > room;
    ids.resize(std::min(ids.size(), room));
    JsonObject batch;
    for (auto id = ids.rbegin(); id != ids.rend(); ++id) {
        // The key follows the size of the batch, so a mail left out because its sender is gone
        // makes no gap in the numbering.
        if (const std::optional<JsonObject> mail = shownMail(user, call, *id))
            batch.emplace(boxKey(std::ssize(batch)), *mail);
    }
    return {{"maillist", Json(batch)}, {"count", json(moreWait)}};
}

// ---- Letters

static bool isAllowed(const World& world, const std::string& text)
{
    const auto holds = [&](const World::Table::value_type& word) {
        // A word is refused wherever it stands, even inside a longer one. A row with an empty text
        // would be found in every letter.
        return text.find(member<std::string>(word.second, "text")) != std::string::npos;
    };
    return !text.empty() && engine::utf8::length(text) <= LONGEST_LETTER + 1
           && std::ranges::none_of(world.table("forbidden_word"), holds);
}

// Empty when there is none.
static const JsonObject& lastLetter(User& to, const std::string& fromId, int64_t now)
{
    // Static, because the function answers a reference that must outlive it.
    static const JsonObject none;
    const JsonObject& mails = mailsOf(to, now);
    const auto last = std::find_if(mails.rbegin(), mails.rend(), [&](const JsonObject::value_type& entry) {
        const JsonObject& mail = entry.second.get<JsonObject>();
        return number(mail, "type") == MAIL_LETTER && member<std::string>(mail, "from") == fromId;
    });
    return last == mails.rend() ? none : last->second.get<JsonObject>();
}

// A game that has missed the answer sends its letter again. That is then still the last word between the two.
static bool hasJustWritten(User& user, User& to, const std::string& text, int64_t now)
{
    static constexpr int64_t SOON = 600; // seconds

    const JsonObject &sent = lastLetter(to, user.id, now), &answer = lastLetter(user, to.id, now);
    // A letter sent at 1000 that comes again at 1300 is a repeat if there was no answer; after an
    // answer at 1200 it is a new letter that happens to say the same. The distance in time is
    // taken without its sign, as the clock may have gone back.
    return member<std::string>(sent, "text") == text && std::abs(now - number(sent, "time")) < SOON
           && number(answer, "time") < number(sent, "time");
}

static JsonObject sendMail(User& user, const Call& call)
{
    const JsonObject& letter = member<JsonObject>(call.body, "mail");
    const std::string &id = member<std::string>(letter, "usrId"), &text = member<std::string>(letter, "message");
    const std::optional<Person> addressee = findPerson(call, id);
    if (!addressee || !isFriend(user, id))
        return refusal(RESULT_NO_SUCH_FRIEND);
    if (!isAllowed(call.world, text))
        return refusal(RESULT_FORBIDDEN_NAME);
    // A resident has no user and so no mailbox: the letter is accepted and goes nowhere. A repeat
    // is also answered without a refusal, as the first one has arrived.
    if (addressee->user && !hasJustWritten(user, *addressee->user, text, call.now))
        sendLetter(*addressee->user, call.now, user.id, text);
    return {};
}

static const CallFamily mailCalls{
    {"load/maillist", mailList},
    {"friend/sendmail", sendMail},
};

}
