/*
 * Plays two accounts against the server and checks friendship, letters, gifts and their limits by
 * the number each call answers: the tests expect 1 where a call goes through and another number
 * where it is refused. The fixture makes both accounts, and `user` decides who speaks in the calls
 * that follow, so a test changes sides by assigning it. Gifts are put into the current user's
 * mailbox on the server itself, and their mail ids are then read from the list, since the reading
 * calls need them.
 */
#include "server/friend/Mail.h"
#include "tests/server/Visit.h"

// Two players, of whom `user` speaks.
class Mail : public Visit {
protected:
    Mail()
    {
        // signUp() replaces the account in `user`, so the first id must be copied before it. A
        // test therefore starts out speaking as `second`.
        first = user;
        signUp();
        second = user;
    }

    void give(const std::vector<server::Gift>& gifts)
    {
        server->act(user, [&](server::User& to, const server::Call& call) {
            sendNotice(to, call.now, "贈り物", gifts);
            return JsonObject();
        });
    }
    JsonObject mails() { return ask("load/maillist", "{'count': 200}"); }
    // Place 0000 holds the newest mail only while the count leaves room for them all; with a count
    // of 1 it holds the oldest.
    std::string newest() { return at(mails(), "maillist.0000.mail_id").to_str(); }
    static std::string naming(const std::string& mailId) { return "{'mail': {'mail_id': '" + mailId + "'}}"; }
    // A reply of 1 accepts a request and 2 rejects it; calls other than friend/reply are sent the
    // same field.
    static std::string about(const std::string& id, const std::string& reply = "1")
    {
        return "{'friend': {'usrId': '" + id + "', 'reply': '" + reply + "'}}";
    }
    int64_t write(const std::string& to, const std::string& text)
    {
        return resultOf("friend/sendmail", "{'mail': {'usrId': '" + to + "', 'message': '" + text + "'}}");
    }
    bool lists(const std::string& id)
    {
        return numberAt(ask("load/userfriendlist"), "friendlist." + id + ".friend") == 1;
    }

    std::string first, second;
};

TEST_F(Mail, TwoPlayersBecomeFriendsWriteAndPart)
{
    EXPECT_EQ(53, resultOf("friend/idsearch", about(second)));
    EXPECT_EQ(54, resultOf("friend/idsearch", about("7777777")));
    EXPECT_EQ(Json(first), at(ask("friend/idsearch", about(first)), "friend.usrId"));
    EXPECT_EQ(48, write(first, "まだ"));
    EXPECT_EQ(1, resultOf("friend/request", about(first)));
    EXPECT_EQ(48, resultOf("friend/reply", about(first))) << "who asks cannot answer";

    user = first;
    EXPECT_EQ(3, numberAt(mails(), "maillist.0000.type"));
    EXPECT_EQ(1, resultOf("friend/reply", about(second)));
    EXPECT_EQ(1, resultOf("friend/reply", about(second)));
    EXPECT_EQ(42, write(second, "a=b"));
    EXPECT_EQ(42, write(second, std::string(200, 'x')));
    EXPECT_EQ(1, write(second, "こんにちは"));
    EXPECT_EQ(1, write(second, "こんにちは"));

    user = second;
    EXPECT_EQ(1, numberAt(ask("load/getnewcount"), "getnewcount.newfriend_count"));
    // Both equal letters were answered with 1, yet only one counts as new: the repeat is accepted
    // without being stored.
    EXPECT_EQ(1, numberAt(ask("load/getnewcount"), "getnewcount.newmail_count"));
    EXPECT_EQ(Json("こんにちは"), at(mails(), "maillist.0000.text"));
    EXPECT_EQ(Json(first), at(mails(), "maillist.0000.user.usrId"));
    EXPECT_TRUE(lists(first));
    EXPECT_EQ(0, numberAt(ask("load/getnewcount"), "getnewcount.newfriend_count"));
    EXPECT_EQ(1, resultOf("friend/delete", about(first)));
    user = first;
    EXPECT_FALSE(lists(second));
}

TEST_F(Mail, OnlyTheLastLetterBetweenTwoCanBeARepeat)
{
    EXPECT_EQ(1, resultOf("friend/request", about(first)));
    user = first;
    EXPECT_EQ(1, resultOf("friend/reply", about(second)));
    // A letter is a repeat only if the last one between the two has the same sender and text. The
    // second はい is dropped and the count stays 1; after そう？ from the other side the same はい is
    // kept and makes 2, うん makes 3, and はい after it 4.
    const struct {
        const std::string &from, &to;
        const char* text;
        size_t held; // of the receiver's letters
    } letters[] = {{first, second, "はい", 1}, {first, second, "はい", 1}, {second, first, "そう？", 1},
        {first, second, "はい", 2}, {first, second, "うん", 3}, {first, second, "はい", 4}};
    for (const auto& letter : letters) {
        user = letter.from;
        EXPECT_EQ(1, write(letter.to, letter.text));
        user = letter.to;
        const Json received = at(mails(), "maillist");
        size_t held = 0;
        // Letters have type 2; requests, of type 3, come in the same kind of list and must not
        // count.
        for (const auto& [place, mail] : received.get<JsonObject>())
            held += mail.get("type") == Json(2.0);
        EXPECT_EQ(letter.held, held) << letter.text;
    }
}

TEST_F(Mail, ARejectedOrOldRequestCannotBeAccepted)
{
    // The rejection comes first because the other round moves the clock by 14 days. A rejected
    // request does not stop a new one, which is answered with 1.
    for (const bool rejects : {true, false}) {
        user = second;
        EXPECT_EQ(1, resultOf("friend/request", about(first)));
        user = first;
        if (rejects)
            ask("friend/reply", about(second, "2"));
        else
            setTime(MONDAY + 14 * DAY);
        EXPECT_EQ(48, resultOf("friend/reply", about(second)));
    }
}

TEST_F(Mail, AGiftIsTakenOnceAndOnlyByItsOwner)
{
    const int64_t coins = onServer("coin");
    give({{REWARD_COINS, 70}});
    const std::string mail = naming(newest());
    user = first;
    EXPECT_EQ(58, resultOf("friend/readmail", mail));
    EXPECT_EQ(35, resultOf("friend/readmailall", mail));
    user = second;
    EXPECT_EQ(coins + 70, numberAt(ask("friend/readmail", mail), "player.coin"));
    EXPECT_EQ(56, resultOf("friend/readmail", mail));
    EXPECT_EQ(56, resultOf("friend/readmailall", mail));
    EXPECT_EQ(coins + 70, onServer("coin"));
    EXPECT_EQ(0, numberAt(mails(), "maillist.0000.newmail"));
    const picojson::array history = at(ask("friend/mail_history"), "history").get<picojson::array>();
    ASSERT_EQ(1u, history.size());
    EXPECT_EQ(Json("2025/03/31 08:00"), history[0].get("receive_time"));
}

// The game drops mails from the future.
TEST_F(Mail, AGiftComesAgainWhenTheClockHasGoneBack)
{
    const int64_t coins = onServer("coin");
    give({{REWARD_COINS, 70}});
    const std::string marker = newest();
    setTime(MONDAY - DAY);
    // The marker names the newest mail the game has. With the clock a day back the gift is listed
    // under a new id, and the old id no longer pays, so the 70 coins come once.
    const std::string again =
        at(ask("load/maillist", "{'count': 200, 'mail_id': '" + marker + "'}"), "maillist.0000.mail_id").to_str();
    EXPECT_EQ(coins + 70, numberAt(ask("friend/readmail", naming(again)), "player.coin"));
    EXPECT_NE(1, resultOf("friend/readmail", naming(marker)));
    setTime(MONDAY - 2 * DAY);
    EXPECT_EQ(Json(JsonObject()), at(ask("load/maillist", "{'count': 200, 'mail_id': '" + again + "'}"), "maillist"));
}

TEST_F(Mail, WhatPassesALimitStaysInItsMail)
{
    const server::Gift coins{REWARD_COINS, 999'999'999}, points{REWARD_FRIEND_POINTS, 100'000};
    const std::string item = at(ask("load", "{'cmd': ['savedata']}"), "savedata.item")
                                 .get<JsonObject>()
                                 .begin()
                                 ->second.get("serialid")
                                 .to_str();
    // A mail is refused as a whole: the single gem beside six quest tickets is not paid either.
    // Coins and points that are both too many give 79 instead of 51 or 52.
    const std::pair<std::vector<server::Gift>, int> cases[] = {{{coins}, 51}, {{points}, 52}, {{coins, points}, 79},
        {{{REWARD_ITEM, 99, item}}, 92}, {{{REWARD_GEMS, 1}, {REWARD_QUEST_TICKET, 6, "SQ4110001"}}, 94},
        {{{REWARD_GACHA_TICKET, 50, "3"}, {REWARD_GACHA_TICKET, 50, "3"}}, 91}, {{{REWARD_GEMS, 9'999'999}}, 96}};
    for (const auto& [gifts, code] : cases) {
        give(gifts);
        EXPECT_EQ(code, resultOf("friend/readmail", naming(newest())));
    }
    give({{REWARD_GEMS, 2}});
    const std::string held = naming(newest());
    give({{REWARD_GEMS, 50}});
    // The call takes mails up to the one named: the reward is 2 gems, without the 50 of the newer
    // mail. The refused mails remain, and their codes are listed once each in rising order, with
    // 79 split into 51 and 52.
    const JsonObject reply = ask("friend/readmailall", held);
    EXPECT_EQ(2, numberAt(reply, "reward.stone"));
    EXPECT_EQ("[51,52,91,92,94,96]", at(reply, "error_code_list").serialize());
    EXPECT_EQ(93, resultOf("friend/readmailall", held));
}

TEST_F(Mail, TheOldestComeFirstWhenRoomIsShort)
{
    give({});
    const std::string oldest = newest();
    give({});
    const JsonObject reply = ask("load/maillist", "{'count': 1}");
    EXPECT_EQ(Json(oldest), at(reply, "maillist.0000.mail_id"));
    EXPECT_EQ(1, numberAt(reply, "count"));
    EXPECT_EQ(
        1u, at(ask("load/maillist", "{'count': 9, 'mail_id': '" + oldest + "'}"), "maillist").get<JsonObject>().size());
    EXPECT_EQ(Json(JsonObject()), at(ask("load/maillist", "{'count': -1}"), "maillist"));
}

TEST_F(Mail, AnInvitationRewardsBothOnce)
{
    // The code is the inviter's own id. Whoever enters it gets 5 gems by mail, and the inviter
    // gets 3.
    EXPECT_EQ(1, resultOf("campaign/exect_invite_code", "{'invite_code': '" + first + "'}"));
    EXPECT_EQ(5, numberAt(ask("friend/readmail", naming(newest())), "reward.stone"));
    user = first;
    const JsonObject page = ask("campaign/publish_invite_code");
    EXPECT_EQ(Json(first), at(page, "invite_code"));
    EXPECT_EQ(1, numberAt(page, "invite_code_count"));
    EXPECT_EQ(3, numberAt(ask("friend/readmailall", naming(newest())), "reward.stone"));
}

TEST_F(Mail, AResidentAsksAfterSomeDays)
{
    EXPECT_EQ(Json(JsonObject()), at(mails(), "maillist"));
    setTime(MONDAY + 3 * DAY);
    const std::string resident = at(mails(), "maillist.0000.user.usrId").to_str();
    EXPECT_EQ(1, resultOf("friend/reply", about(resident)));
    EXPECT_TRUE(lists(resident));
}
