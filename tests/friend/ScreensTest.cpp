/*
 * Plays through the screens for friends, requests, letters, gifts, searches and invitations with
 * scripted taps, and checks both what the player sees and what the server has stored. Many tests
 * hand survivesTroubles a script, the calls to disturb and the lines that prepare them, to show
 * that a lost or failed reply neither loses nor doubles anything. Others change the server behind
 * the game's back, or watch one call to count how often it is sent. Order matters in these: the
 * server is changed before the screen that fetches from it opens, and troubles are set just before
 * the step they should hit.
 */
#include "ccb/parts/friend/CCBScenePartsListRival.h"
#include "ccb/parts/friend/PlayerPopUps.h"
#include "ccb/scene/friend/CCBSceneFriendsMailbox.h"
#include "ccb/scene/friend/CCBSceneFriendsSearch.h"
#include "common/Json.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/layout/LayoutReader.h"
#include "protocol/Limits.h"
#include "records/BadgeData.h"
#include "records/FriendList.h"
#include "records/InviteData.h"
#include "server/friend/Friends.h"
#include "server/friend/Mail.h"
#include "tests/phone/Playing.h"
#include "tests/support/Find.h"

#include <filesystem>

using namespace engine;

class Friends : public Playing {
protected:
    static constexpr char PONZU[] = "900002713";
    static constexpr char MAILBOX[] = "open CCBSceneFriendsMailbox\n wait 0.5\n";

    // This is static and would otherwise carry over the list that an earlier test opened last.
    Friends() { BadgeData::lastOpenMailListType = 1; }

    static std::string mailboxFile() { return files::writableDirectory() + "002.bin"; }
    // The id must belong to someone the server knows, for the person found is used directly.
    void becomeFriend(const std::string& id) // of which the game knows nothing
    {
        actOnServer(
            [&](server::User& user, const server::Call& call) { server::befriend(user, call, *findPerson(call, id)); });
    }
    // Clearing the timer makes the game load the list again instead of staying with the one it
    // has.
    void befriend(const std::string& id)
    {
        becomeFriend(id);
        FriendListManager::timerClear();
    }
    // The gifts travel together in one mail, so they are also opened together.
    void give(const std::vector<server::Gift>& gifts)
    {
        actOnServer([&](server::User& user, const server::Call& call) { sendNotice(user, call.now, "贈り物", gifts); });
    }
};

TEST_F(Friends, AGiftSurvivesTroubles)
{
    // The fetching of the mails and the taking of the gift are both disturbed. The tap hits the
    // top row, where the newest mail lies.
    survivesTroubles({std::string(MAILBOX) + "tap 160 246\n wait 0.5", {"load/maillist", "friend/readmail"},
        "grant mail ひだまり 1"});
}

TEST_F(Friends, AllGiftsSurviveTroubles)
{
    survivesTroubles({std::string(MAILBOX) + "tap \"一括受け取り\"\n tap agreeAllRecevieYes\n wait 0.5",
        {"friend/readmailall"}, "grant mail ひだまり 1\n grant mail 70"});
}

// Begins and ends with a line break, so that it can stand directly before or after other script
// lines.
static const std::string ACCEPT = R"(
    open CCBSceneFriendsMailbox
    tap pressedRequest:
    wait 0.5
    tap "承認"
    tap _button_request_ok
    wait 1
)";

TEST_F(Friends, AnAnswerSurvivesTroubles)
{
    survivesTroubles({ACCEPT, {"friend/reply"}, "grant request 900002713 1"});
}

TEST_F(Friends, PartingSurvivesTroubles)
{
    // The friendship is made beforehand by accepting a request, so that there is someone to part
    // from.
    survivesTroubles({R"(
        open CCBSceneFriendsList
        wait 0.5
        tap "ぽんず"
        wait 0.5
        tap "フレンド削除"
        tap _deleteQuestionYes
        wait 1)",
        {"friend/delete"}, "grant request 900002713 1" + ACCEPT});
}

TEST_F(Friends, LookingSurvivesTroubles)
{
    survivesTroubles(
        {"open CCBSceneFriendsInvite\n wait 0.5\n" + std::string(MAILBOX) + "tap pressedHistory:\n wait 0.5",
            {"campaign/publish_invite_code", "friend/mail_history"}});
}

TEST_F(Friends, TheHistoryIsAskedForAgainAfterAFailure)
{
    server.fail("friend/mail_history");
    // The history appears once the error is confirmed, without a second press of the button.
    EXPECT_TRUE(play(std::string(MAILBOX)
                     + "tap pressedHistory:\n tap http_errdig_ok\n wait text \"受け取りの履歴はありません。 \""));
}

// Stops with the person found on screen, so that a test can go on to send the request or simply
// wait.
static const std::string SEARCH = R"(
    open CCBSceneFriendsSearch
    wait 0.3
    tap 160 230
    type 900002713
    tap _button_search
)";

TEST_F(Friends, ASearchSurvivesTroubles)
{
    survivesTroubles({SEARCH + "wait 1", {"friend/idsearch"}});
}

TEST_F(Friends, ARequestSurvivesTroubles)
{
    survivesTroubles({SEARCH + "tap _button_request_yes\n wait 0.5", {"friend/request"}});
}

// Who has just accepted a friend loads the list anew.
TEST_F(Friends, TheListSurvivesTroubles)
{
    survivesTroubles({"open CCBSceneFriends\n tap pressedFriendsList:\n wait 1", {"load/userfriendlist"},
        "grant request 900002713 1" + ACCEPT});
}

TEST_F(Friends, TheListHoldsEveryFriendThatTheBadgeCounts)
{
    const std::string openList = "open CCBSceneFriendsList\n wait 0.5\n", goHome = "open CCBSceneHome\n home\n";
    ASSERT_TRUE(play(openList));
    becomeFriend(PONZU);
    // Passing through the home screen lets the badge learn of the friend, while the game's list
    // still lacks him.
    ASSERT_TRUE(play(goHome));
    // A list that failed to load has shown nobody, so the friend still counts as new.
    server.cut("load/userfriendlist");
    ASSERT_TRUE(play("open CCBSceneFriends\n tap pressedFriendsList:\n tap http_errdig_ok\n wait 1"));
    EXPECT_EQ(1, BadgeData::getNewFriendsCount()) << "he has seen none yet";
    ASSERT_TRUE(play(openList));
    EXPECT_TRUE(sees("ぽんず"));

    // One whom another screen has loaded has not been looked at either.
    becomeFriend(addNeighbour());
    // The letter screen loads the list too, but that must not count as having looked at the new
    // friend.
    ASSERT_TRUE(play(goHome + "open CCBSceneFriendsSendMail\n wait 0.5\n"));
    const std::string third = addNeighbour();
    becomeFriend(third);
    ASSERT_TRUE(play(goHome + openList + "wait text \"3 / 30\"\n back\n wait 1"));
    EXPECT_EQ(0, BadgeData::getNewFriendsCount());
}

TEST_F(Friends, AFavouriteSurvivesTroubles)
{
    befriend(PONZU);
    survivesTroubles(
        {"open CCBSceneFriendsList\n wait 0.3\n tap \"ぽんず\"\n wait 0.4\n tap pressedButtonTop:\n wait 0.5",
            {"friend/favorite"}});
}

TEST_F(Friends, ALetterArrivesOnceUnlessItIsRefused)
{
    const std::string other = addNeighbour();
    befriend(other);
    size_t letters = 0;
    for (const Trouble& trouble : TROUBLES) {
        SCOPED_TRACE(trouble.name);
        const bool isRefused = trouble.isRefusal();
        ASSERT_TRUE(play("open CCBSceneFriendsSendMail\n wait 0.3\n tap \"となり\"\n wait 0.2"));
        // Cleared in each round, so that an error from the previous trouble is not counted for
        // this one.
        errors = 0;
        trouble.befall(server, "friend/sendmail");
        // The trouble's name serves as the text, so no letter repeats an earlier one.
        screenAs<SocialScreen>()->mailViewPressedSend(trouble.name);
        playThroughErrors(isRefused ? "wait 1" : "wait text \"手紙を送りました\"", [] { return false; });
        EXPECT_EQ(trouble.isNoticed, errors > 0);
        EXPECT_EQ(!isRefused, sees("手紙を送りました"));
        // Adds one for each letter that was not refused. The neighbour's mailbox must match this
        // exactly, so a repeated sending may not arrive twice.
        letters += !isRefused;
        EXPECT_EQ(letters, json::object(ask("load/maillist", "{'count': 200}", other), "maillist").size());
        ASSERT_TRUE(play("home"));
    }
}

TEST_F(Friends, ALetterWrittenAgainAfterAKillArrivesOnce)
{
    const std::string other = addNeighbour();
    befriend(other);
    const auto write = [&] {
        ASSERT_TRUE(play("open CCBSceneFriendsSendMail\n wait 0.3\n tap \"となり\"\n wait 0.2"));
        screenAs<SocialScreen>()->mailViewPressedSend("やあ");
    };
    const auto letters = [&] { return json::object(ask("load/maillist", "{'count': 200}", other), "maillist").size(); };
    server.hold("friend/sendmail");
    write();
    // Stops as soon as the reply is held back: the server has the letter, but the game does not
    // know it yet.
    playThroughErrors("wait 5", [&] { return server.heldReplies() > 0; });
    ASSERT_EQ(1, server.heldReplies());
    restart();
    server.release("friend/sendmail");
    ASSERT_TRUE(play("home\n expect synced"));
    EXPECT_EQ(1u, letters());

    // The same words to the same friend again: the player is told that the letter was sent, yet
    // the neighbour still has one.
    write();
    EXPECT_TRUE(play("wait text \"手紙を送りました\""));
    EXPECT_EQ(1u, letters());
}

TEST_F(Friends, TwoPlayersHelpEachOtherForFriendPoints)
{
    const std::string me = QNCommon::getUserId(), other = addNeighbour();
    const int mine = player().friendPt;
    const auto his = [&] { return numberAt(ask("load", "{'cmd': ['helpcount']}", other), "helpcount.friendpt"); };
    const int64_t hisAtFirst = his();
    ASSERT_EQ(RESULT_SUCCESS, resultOf("friend/request", "{'friend': {'usrId': '" + me + "'}}", other));
    ASSERT_TRUE(play(ACCEPT + "home"));

    // The neighbour sets out with the player as his helper, directly on the server; the player
    // learns of it after the restart.
    ASSERT_EQ(RESULT_SUCCESS,
        resultOf("dungeon/start",
            "{'dungeon': {'floor_id': 'AR10000011', 'quest_id': 'QS1000001'}, 'help': {'friend': 1, 'usrId': '" + me
                + "'}}",
            other));
    restart();
    ASSERT_TRUE(play("home\n expect synced"));
    EXPECT_EQ(mine + 10, player().friendPt);

    ASSERT_TRUE(play(R"(
        tap pressedQuest:
        tap "家の前の原っぱ"
        tap "はじめの一歩"
        reach CCBSceneQuestFriendHelp
        wait timeline SceneIdle
        tap "となり"
        wait 0.3
        tap pressedButtonTop:
        tap pressedChallenge:
        reach CCBScenePuzzle)"));
    // Ten points for having helped and ten for choosing a friend as helper make 20. The neighbour
    // gets the same for the two quests.
    EXPECT_EQ(mine + 20, player().friendPt);
    EXPECT_EQ(hisAtFirst + 20, his());
}

TEST_F(Friends, AFullListIsNamedAndTheRequestStays)
{
    const struct {
        const char* path;
        int code;
        const char* words;
    } cases[] = {
        {"friend/request", 25, "申請することができません。"},
        {"friend/request", 45, "申請することができません。"},
        {"friend/request", 47, "相手のフレンド承認待ちの手紙が"},
        {"friend/reply", 25, "承認することができません。"},
        {"friend/reply", 45, "相手のフレンド数が上限に達しているため、"},
    };
    // One request serves both reply cases, because a refused answer leaves it in the mailbox.
    ASSERT_TRUE(play("grant request 900002713 1"));
    for (const auto& c : cases) {
        const bool asks = c.path == std::string("friend/request");
        server.refuse(c.path, c.code);
        // The button waited for at the end shows that the player is back where he can try again.
        ASSERT_TRUE(play((asks ? SEARCH + "tap _button_request_yes\n" : ACCEPT) + "wait words \"" + c.words
                         + "\"\n tap _button_message_ok\n wait text " + (asks ? "\"検索\"" : "\"承認\"")))
            << c.path << " " << c.code;
    }
}

TEST_F(Friends, AGiftThatExpiresInTheOpenMailboxIsNotAskedFor)
{
    const auto asked = watch("friend/readmail");
    give({{REWARD_COINS, 70}});
    ASSERT_TRUE(play(MAILBOX));
    // Only the game's clock moves, after the list has been fetched, so the mail runs out while it
    // is on screen.
    QNCommon::setServerClock(QNCommon::getServerClock() + MAIL_KEPT);
    EXPECT_TRUE(play(R"(
        tap "贈り物"
        wait words "贈り物を受け取ることができませんでした。"
        tap _button_expiration_ok)"));
    EXPECT_FALSE(sees("贈り物"));
    EXPECT_TRUE(asked->empty());
}

TEST_F(Friends, AGiftTakenBeforeLeavesTheStaminaThatHasGrown)
{
    give({{REWARD_COINS, 70}});
    ASSERT_TRUE(play("grant stamina 1"));
    server.setTime((QNCommon::getServerClock() + 700) * 1000);
    // The gift is taken on the server but the reply is lost, so the second try hears that it has
    // been received already.
    server.cut("friend/readmail");
    ASSERT_TRUE(
        play(std::string(MAILBOX) + "tap \"贈り物\"\n tap http_errdig_ok\n wait text \"※すでに受け取り済みです。\""));
    // One granted and two grown in the 700 seconds. The answer to the second try must not bring
    // back an older value.
    EXPECT_EQ(3, save().getStamina());
}

TEST_F(Friends, TheReviewIsRewardedOnce)
{
    const auto asked = watch("review/review_present");
    ASSERT_TRUE(play("grant experience 20000"));
    const int gems = player().stone;
    InviteData::setIsInvite(false);
    ASSERT_TRUE(play("open CCBSceneFriendsSearch\n tap pressedReview:\n wait 0.5\n tap pressedReview:\n wait 0.5\n"
                     "expect synced"));
    // The button is pressed twice, but the server is asked once.
    EXPECT_EQ(1u, asked->size());
    EXPECT_EQ(gems + 1, player().stone);
}

// Whatever became of the first try, the player has exactly one gem more after the second.
TEST_F(Friends, TheReviewPresentSurvivesTroubles)
{
    const std::string path = "review/review_present", press = "tap pressedReview:\n wait 0.5\n";
    const auto openSearch = [&] {
        InviteData::setIsInvite(false);
        ASSERT_TRUE(play("open CCBSceneFriendsSearch"));
    };
    ASSERT_TRUE(play("grant experience 20000"));
    for (const Trouble& trouble : troublesAndKill()) {
        SCOPED_TRACE(trouble.name);
        // Both the server and the game forget the earlier reward, so that each round starts
        // unrewarded.
        setOnServer("review", 0);
        changePlayer(&SavePlayerData::review, 0);
        const int gems = player().stone;

        openSearch();
        ASSERT_TRUE(getsHomeThrough(trouble, path, press));

        openSearch();
        ASSERT_TRUE(play(press + "expect synced"));
        EXPECT_EQ(gems + 1, player().stone);
    }
}

// No app takes the text on this phone.
TEST_F(Friends, AMissingMessagingAppIsNamedEachTime)
{
    const std::string share = R"(
        tap _button_inviteCodeLine
        wait text "招待エラー"
        tap _friendInviteLineError_ok
        wait 0.5
    )";
    // The lines are played twice, since the message must come again after it was closed. The other
    // button leads to no such message.
    ASSERT_TRUE(play("open CCBSceneFriendsInvite" + share + share + "tap _button_inviteCodeTwitter\n wait 0.5"));
    EXPECT_FALSE(sees("招待エラー"));
}

TEST_F(Friends, AFullMailboxSaysThatMoreWaits)
{
    actOnServer([](server::User& user, const server::Call& call) {
        // One letter more than the 200 that a mailbox asks for.
        for (int count = 0; count < 201; ++count)
            sendLetter(user, call.now, PONZU, "やあ");
    });
    EXPECT_TRUE(play(std::string(MAILBOX) + R"(
        wait words "新しい手紙が届いています。"
        tap _button_message_max_ok
        tap pressedMail:
        wait text "やあ")"));
    EXPECT_EQ(200, BadgeData::getNewMailCount());
}

TEST_F(Friends, ADamagedMailboxIsFetchedAgainAndGivesNothingTwice)
{
    give({{REWARD_COINS, 70}});
    ASSERT_TRUE(play("grant request 900002713 1" + ACCEPT
                     + "tap pressedOfficial:\n wait 0.5\n tap \"贈り物\"\n tap _button_mail_ok\n home"));
    // Written from the home screen, when the gift has been taken and the request answered. The
    // game starts again from an empty mailbox, and the gift comes back looking untaken, but the
    // server does not give it twice.
    files::write(mailboxFile(), "damaged");
    EXPECT_TRUE(play(std::string(MAILBOX) + R"(
        tap _button_savebreak_ok
        wait 1
        tap "贈り物"
        wait text "※すでに受け取り済みです。"
        expect synced)"));
    EXPECT_EQ(1u, CCBSceneFriendsMailbox::m_MailList.size()) << "the request has been answered";
}

TEST_F(Friends, ALetterDoesNotOpenWhenTheFileCannotBeWritten)
{
    ASSERT_TRUE(play("grant letter 900002713 1\n" + std::string(MAILBOX) + "tap pressedMail:\n wait 0.5"));
    // The file has to go first, since a directory cannot be made where it stands. A directory with
    // something in it then blocks the writing.
    std::filesystem::remove(mailboxFile());
    std::filesystem::create_directories(mailboxFile() + "/in the way");
    EXPECT_TRUE(play("tap \"こんにちは！\"\n tap _button_saveerror_ok\n wait screen CCBSceneFriends"));
    // The letter also stays unread in memory, in step with what could be saved.
    EXPECT_EQ(1, CCBSceneFriendsMailbox::m_MailList.front().newMail);
}

TEST_F(Friends, TheReceiptNamesWhatCameAndWhatStayed)
{
    // So many points do not fit and stay in their mail, while the coins and gems of the other mail
    // arrive. The first message lists what came, the second what stayed.
    give({{REWARD_FRIEND_POINTS, 100'000}});
    give({{REWARD_COINS, 70}, {REWARD_GEMS, 3}});
    EXPECT_TRUE(play(std::string(MAILBOX) + R"(
        tap "一括受け取り"
        tap agreeAllRecevieYes
        wait words "ダイヤ 3個"
        wait words "G 70G"
        tap allRecevieCompleted
        wait text "フレンドpt"
        tap allNotRecevieExist
        expect synced)"));
}

TEST_F(Friends, AGiftWaitsInItsMailUntilTheBoxHasRoom)
{
    const auto leaveRoom = [&](int64_t places) {
        // Makes the free room exactly the number wanted: with a limit of 50 and 42 places free,
        // leaveRoom(2) sets 50 - 42 + 2 = 10.
        changeOnServer(
            [&](server::Player& owner) { owner.set("boxMax", owner.get("boxMax") - owner.roomInBox() + places); });
        // The game takes over the new limit when it starts anew.
        restart();
        ASSERT_TRUE(play("home\n" + std::string(MAILBOX)));
    };
    const auto used = [] { return save().getInventoryTotalNum(); };
    const std::string takeAll = "tap \"一括受け取り\"\n tap agreeAllRecevieYes\n";
    ASSERT_TRUE(play("grant mail ひだまり 2\n grant mail 火の大精霊 3\n grant mail 火の子精霊 1"));
    const int atFirst = used();

    leaveRoom(0);
    // The rows lie 60 points apart with the newest on top, so these taps hit the two units and
    // then the three great spirits. Neither fits into a full box.
    ASSERT_TRUE(play(R"(
        tap 160 126
        wait text "ユニット"
        tap allNotRecevieExist
        wait 0.5
        tap 160 186
        wait text "受け取れない精霊があります。"
        tap http_errdig_item_max_over_ok
    )" + takeAll + R"(
        wait text "覚醒精霊 1体"
        tap allRecevieCompleted
        wait words "ユニット"
        wait words "覚醒精霊"
        tap allNotRecevieExist
        expect synced)"));
    EXPECT_EQ(atFirst, used()) << "a stack that he has takes no new place";
    EXPECT_EQ(2, BadgeData::getNewMailCount());

    // Two places are just enough for the units, so the spirits wait once more.
    leaveRoom(2);
    ASSERT_TRUE(play(takeAll + "wait text \"ユニット 2体\"\n tap allRecevieCompleted\n wait text \"覚醒精霊\""));
    leaveRoom(1);
    ASSERT_TRUE(play(takeAll + "wait text \"覚醒精霊 3体\"\n expect synced"));
    // Two places for the units and one for the three spirits, which share a stack.
    EXPECT_EQ(atFirst + 3, used());
    EXPECT_EQ(0, BadgeData::getNewMailCount());
}

TEST_F(Friends, EveryLimitOfACounterIsNamedAndTheGiftStays)
{
    // Amounts so large that they pass the limit together with what the player already has.
    const server::Gift allCoins{REWARD_COINS, 999'999'999}, allPoints{REWARD_FRIEND_POINTS, 100'000};
    const std::pair<std::vector<server::Gift>, std::string> cases[] = {
        {{allCoins}, "Gが上限を超えてしまうため"},
        {{allPoints}, "フレンドptが上限を超えてしまうため"},
        {{allCoins, allPoints}, "受け取れないGとフレンドPtがあります。"},
        {{{REWARD_GACHA_TICKET, 99, "1"}}, "ガチャチケット"},
        {{{REWARD_QUEST_TICKET, 6, "SQ4110001"}}, "メタルキーの所持上限"},
        {{{REWARD_GEMS, MOST_GEMS}}, "ダイヤ"},
    };
    int unread = 0;
    for (const auto& [gifts, words] : cases) {
        give(gifts);
        const std::string open = "tap 160 246\n wait words \"" + words + "\"\n tap \"OK\"\n wait 0.5\n";
        // Opening the same mail twice shows that the first refusal neither took the gift nor
        // marked the mail as read.
        ASSERT_TRUE(play(MAILBOX + open + open + "expect synced")) << words;
        EXPECT_EQ(++unread, BadgeData::getNewMailCount());
    }
}

// They scroll under the title bar.
TEST_F(Friends, ATapOnTheTitleChoosesNobody)
{
    // Ten friends make the lists long enough to scroll.
    for (const char* id : {"900002713", "900005467", "900008303", "900011221", "900014221", "900017303", "900020467",
             "900023713", "900027041", "900030451"})
        befriend(id);
    QNMailView::m_touchEnabledMail = true; // No form is open.
    for (const std::string way : {"open CCBSceneFriendsList", "open CCBSceneFriendsSendMail",
             "open CCBSceneQuest\n tap 家の前の原っぱ\n tap はじめの一歩\n wait screen CCBSceneQuestFriendHelp"}) {
        SCOPED_TRACE(way);
        // The drag pushes a row up beneath the title bar, and the tap then hits the title at that
        // height. If the row took it, a form would open and the flags checked below would fall.
        ASSERT_TRUE(play(way + "\n wait 1\n drag 160 200 160 260 0.6\n wait 1\n tap 100 403\n wait 0.5"));
        EXPECT_TRUE(screenAs<FooterScreen>()->takesInput() && QNMailView::m_touchEnabledMail);
    }
}

TEST_F(Friends, ALetterIsCheckedBeforeItIsSent)
{
    befriend(PONZU);
    const auto sent = watch("friend/sendmail");
    ASSERT_TRUE(play("open CCBSceneFriendsSendMail"));
    // The limits are tried from both sides: 199 characters are too many and 198 pass, while eleven
    // breaks make the twelfth line that is refused.
    const std::pair<std::string, std::string> cases[] = {{std::string(199, 'x'), "198文字以上"},
        {"a=b", "使用できない語句"}, {"a" + std::string(11, '\n'), "12行以上"},
        {std::string(198, 'x'), "手紙を送りました"}};
    for (const auto& [text, answer] : cases) {
        ASSERT_TRUE(play("wait 0.5\n tap \"ぽんず\"\n wait 0.2"));
        screenAs<SocialScreen>()->mailViewPressedSend(text);
        EXPECT_TRUE(play("wait words \"" + answer + "\"\n tap \"OK\""));
    }
    ASSERT_EQ(1u, sent->size());
    // The text goes out with a line break added at its end.
    EXPECT_EQ(std::string(198, 'x') + "\n", json::text(json::object(sent->front(), "mail"), "message"));
}

TEST_F(Friends, WhoHasEndedTheFriendshipGetsNoLetterAndLeavesTheLists)
{
    const std::string me = QNCommon::getUserId(), other = addNeighbour();
    befriend(other);
    ASSERT_TRUE(play("open CCBSceneFriendsSendMail\n wait 0.5"));
    // The friendship ends after the list was loaded, so the game still offers the neighbour and
    // only the server's answer tells it.
    ASSERT_EQ(RESULT_SUCCESS, resultOf("friend/delete", "{'friend': {'usrId': '" + me + "'}}", other));
    ASSERT_TRUE(play("tap \"となり\"\n wait 0.2"));
    screenAs<SocialScreen>()->mailViewPressedSend("やあ");
    ASSERT_TRUE(play("wait words \"フレンドではありません。\"\n tap _button_message_ok"));
    // After the refusal he must be gone from both lists, not just from the one where the letter
    // was written.
    for (const std::string list : {"CCBSceneFriendsSendMail", "CCBSceneFriendsList"})
        EXPECT_TRUE(play("open " + list + "\n wait text \"フレンドがいません\"")) << list;
}

TEST_F(Friends, AFavouriteChangesOnlyWithSuccess)
{
    befriend(PONZU);
    const std::string mark = "wait 0.5\n tap \"ぽんず\"\n wait 0.5\n tap \"お気に入り登録\"\n";
    server.refuse("friend/favorite", 48);
    ASSERT_TRUE(play("open CCBSceneFriendsList\n" + mark + "tap http_errdig_ok"));
    // The refused change must not show in the game's own list either.
    EXPECT_EQ(0, FriendList::friendlist.front().favorite);
    // The second try is not refused. A favourite can be unmarked but offers no parting, so he must
    // be unmarked first.
    ASSERT_TRUE(play(mark + "wait 1\n tap \"ぽんず\"\n wait text \"お気に入り解除\""));
    EXPECT_FALSE(sees("フレンド削除"));
}

TEST_F(Friends, EverySearchLeadsBackToTheField)
{
    // The order matters for the last two: the request sent in one is what makes the next answer
    // that it was made already.
    const std::pair<std::string, const char*> cases[] = {
        {QNCommon::getUserId(), "wait text \"自分のIDは入力できません。\"\n tap http_errdig_ok"},
        {"7777777", "tap friendsearch_dialog_ok"},
        {"12a", "wait 1"},
        {PONZU, "wait text \"900 002 713\"\n wait 0.5\n back"},
        {PONZU, "tap _button_request_yes\n tap _button_message_ok"},
        {PONZU, "tap _button_request_yes\n wait text \"既にフレンド申請されています。\"\n tap _button_message_ok"},
    };
    ASSERT_TRUE(play("open CCBSceneFriendsSearch"));
    for (const auto& [id, lines] : cases) {
        // The id is handed over as the edit box would do it, without opening a keyboard.
        screenAs<CCBSceneFriendsSearch>()->editBoxItemReturn(id, "_edit_box");
        ASSERT_TRUE(play(std::string("tap _button_search\n") + lines + "\n wait 1.5\n wait text \"検索\"")) << id;
    }
    // Filled with zeros to nine digits and split into threes: 12345 becomes 000012345.
    EXPECT_EQ("000 012 345", CCBSceneFriendsSearch::getUsrIdFormat("12345"));
}

TEST_F(Friends, ThePopUpOfAnOwnedCardMarksItsHighestLevel)
{
    auto* const popUp =
        as<CCBScenePartsPopFriendStatus>(LayoutReader::read("interface/sceneparts/CCBScenePartsPopFriendStatus.ccbi"));
    SaveCharacterData card;
    save().getCharacterDataFromInventoryId(1, &card);
    const int highest = findMasterCard(card.serialid)->max_level;
    // Just below, at and just above the highest level: the mark shows on equality alone, so even a
    // level beyond it is shown as a plain number.
    for (const int level : {highest - 1, highest, highest + 1}) {
        card.lv = level;
        // The card has to be stored first, because the pop-up is given only its inventory id.
        save().setCharacterDataFromInventoryId(1, &card);
        popUp->setParameter(1);
        EXPECT_EQ(findMasterCard(card.serialid)->name, findMember<Label>(popUp, "_ccbLabelName")->text());
        EXPECT_EQ(level == highest, findMember(popUp, "_ccbLabelLvMax")->isVisible()) << level;
        EXPECT_EQ(level != highest, findMember(popUp, "_ccbLabelLv")->isVisible()) << level;
    }
}

TEST_F(Friends, RivalsAreSortedByTheirWins)
{
    befriend(PONZU);
    ASSERT_TRUE(play("open CCBSceneFriendsList"));
    Array* const rivals = Array::create();
    // Both rivals are made from the same friend and differ only in index and wins.
    for (const int wins : {2, 9}) {
        Dictionary* const rival = QNCommon::convertGuestUserData(FriendList::friendlist.front());
        rival->set("index", rivals->count());
        rival->set("winCount", wins);
        rivals->append(rival);
    }
    const Ref<CCBScenePartsListRival> list = CCBScenePartsListRival::create();
    list->reloadContainer(rivals);
    // A greater y is higher up. At first the rival with index 0 and 2 wins is on top; after
    // sorting, the one with 9 wins is.
    EXPECT_GT(list->getButtonTag(0)->y(), list->getButtonTag(1)->y());
    list->sortList(SortTargetButtonList::wins);
    EXPECT_LT(list->getButtonTag(0)->y(), list->getButtonTag(1)->y());
}
