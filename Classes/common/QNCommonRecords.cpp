/*
 * Carries guest players and mails from the server's JSON into records, and from records into the
 * engine's dictionaries. The parse functions append to the caller's list, and readUser does the
 * part that guests and mail senders share. The convert functions build nested dictionaries, with
 * the leader card under "leader" and a mail's sender under "user". leaderCard goes the opposite
 * way and makes a card from such a leader dictionary. The key names are the contract between these
 * steps, so a key renamed on one side must be renamed on the other.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Values.h"
#include "records/MailData.h"
#include "save/SaveDataKeys.h"
#include "util/CCTime_t.h"

using engine::Dictionary;

// The dates of a mail's sender stand in the mail itself.
static GuestUserData readUser(const picojson::object& user, const picojson::object& dates)
{
    GuestUserData result;
    const json::Reader read(user);
    read("usrId", result.userId);
    read("name", result.name);
    read("region", result.region);
    read("friend", result.friendType);
    read("rank", result.rank);
    read("favorite", result.favorite);
    read("friend_active", result.friendActive);

    // A second reader is needed because these three values may stand in another object than the
    // name and rank. For a guest both arguments are the same object; for a mail this one is the
    // mail's row.
    const json::Reader readDate(dates);
    readDate("register_time", result.registerTime);
    readDate("finish_time", result.finishTime);
    readDate("point", result.point);

    SAVE_CARD_KEYS(json::Reader(json::object(user, "leader")), result.leader);
    result.leader.favorite = false; // it is the other player's mark
    return result;
}

void QNCommon::parseGuestUserData(std::vector<GuestUserData>& list, const picojson::object& users)
{
    // The entries come in the order of their keys, and the key itself is not used. Nothing is
    // cleared first, so calling twice with one list adds the guests twice.
    for (const auto& [key, entry] : users) {
        const picojson::object& user = json::object(entry);
        GuestUserData& guest = list.emplace_back(readUser(user, user));
        // These three belong to guests only, so readUser leaves them alone and a mail's sender
        // keeps their defaults.
        guest.friendCount = json::integer(user, "friend_count");
        guest.friendMax = json::integer(user, "friend_max");
        guest.newFriend = json::integer(user, "newfriend");
    }
}

void QNCommon::parseMailData(std::vector<MailData>& list, const picojson::array& mails)
{
    for (const picojson::value& entry : mails) {
        const picojson::object& row = json::object(entry);
        const json::Reader read(row);
        // The reference holds until the list grows again, so it must not be kept beyond this
        // round.
        MailData& mail = list.emplace_back();
        read("type", mail.type);
        read("text", mail.text);
        read("time", mail.time);
        read("mail_id", mail.mailId);
        read("newmail", mail.newMail);
        read("reward", mail.reward);
        read("protect", mail.protect);
        // The type must be read before this test, since hasSender works on the mail filled so far.
        // Without a sender the user keeps its default values.
        if (mail.hasSender() && json::isTrue(row, "user"))
            mail.user = readUser(json::object(row, "user"), row);
    }
}

Dictionary* QNCommon::convertGuestUserData(const GuestUserData& user)
{
    Dictionary* leader = Dictionary::create();
    leader->set("serialid", user.leader.serialid);
    leader->set("lv", user.leader.lv);
    leader->set("skill_lv", user.leader.skill_lv);
    leader->set("exp", user.leader.exp);
    leader->set("skill_exp", user.leader.skill_exp);
    leader->set("hpPlus", user.leader.hpPlus);
    leader->set("atkPlus", user.leader.atkPlus);
    leader->set("healPlus", user.leader.healPlus);
    // Stored as a number, because leaderCard reads it back with integer() and compares it with 0.
    leader->set("favorite", int{user.leader.favorite});
    leader->set("limit_break", user.leader.limit_break);

    Dictionary* result = Dictionary::create();
    result->set("userId", user.userId);
    result->set("name", user.name);
    result->set("region", user.region);
    result->set("friend_type", user.friendType);
    result->set("rank", user.rank);
    result->set("favorite", user.favorite);
    result->set("leader", leader);
    // The dates go in as CCTime_t objects, not as plain numbers, so readers of the dictionary must
    // fetch them as such.
    result->set("friend_active", CCTime_t::create(user.friendActive));
    result->set("register_time", CCTime_t::create(user.registerTime));
    result->set("finish_time", CCTime_t::create(user.finishTime));
    result->set("point", user.point);
    result->set("newfriend", user.newFriend);
    return result;
}

SaveCharacterData QNCommon::leaderCard(const Dictionary& leader)
{
    SaveCharacterData card;
    card.serialid = leader.text("serialid");
    card.lv = leader.integer("lv");
    card.skill_lv = leader.integer("skill_lv");
    card.exp = leader.integer("exp");
    card.hpPlus = leader.integer("hpPlus");
    card.atkPlus = leader.integer("atkPlus");
    card.healPlus = leader.integer("healPlus");
    card.favorite = leader.integer("favorite") != 0;
    card.limit_break = leader.integer("limit_break");
    return card;
}

Dictionary* QNCommon::convertMailData(const MailData& mail)
{
    Dictionary* result = Dictionary::create();
    result->set("type", mail.type);
    result->set("text", mail.text);
    result->set("time", CCTime_t::create(mail.time));
    result->set("mail_id", mail.mailId);
    // Without a sender the key is missing altogether, so a reader has to look for it before using
    // it.
    if (mail.hasSender())
        result->set("user", convertGuestUserData(mail.user));
    result->set("newmail", mail.newMail);
    result->set("reward", mail.reward);
    result->set("protect", mail.protect);
    return result;
}
