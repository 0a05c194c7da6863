#include "ccb/parts/friend/CCBScenePartsListRival.h"
#include "ccb/scene/friend/CCBSceneFriendsMailbox.h"
#include "ccb/scene/friend/CCBSceneFriendsSearch.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "records/BadgeData.h"
#include "records/FriendList.h"
#include "server/friend/Friends.h"
#include "server/friend/Mail.h"
#include "tests/phone/Playing.h"

#include <filesystem>

using namespace engine;

class Friends : public Playing {
protected:
    static constexpr char PONZU[] = "900002713";
    static constexpr char MAILBOX[] = "open CCBSceneFriendsMailbox\n wait 0.5\n";

    Friends() { BadgeData::lastOpenMailListType = 1; }

    static std::string mailboxFile() { return files::writableDirectory() + "002.bin"; }
    void onServer(const std::function<void(server::User&, const server::Call&)>& work)
    {
        server.act(QNCommon::getUserId(), [&](server::User& user, const server::Call& call) {
            work(user, call);
            return server::JsonObject();
        });
        FriendListManager::timerClear();
    }
    void befriend(const std::string& id)
    {
        onServer(
            [&](server::User& user, const server::Call& call) { server::befriend(user, call, *findPerson(call, id)); });
    }
    void give(const std::vector<server::Gift>& gifts)
    {
        onServer([&](server::User& user, const server::Call& call) { sendNotice(user, call.now, "贈り物", gifts); });
    }
};

TEST_F(Friends, GiftsSurviveTroubles)
{
    survivesTroubles({std::string(MAILBOX) + R"(
        tap 160 246
        tap _button_mail_ok
        tap "一括受け取り"
        tap agreeAllRecevieYes
        wait 1)",
        {"load/maillist", "friend/readmail", "friend/readmailall"}, "grant mail ひだまり 1\n grant mail 70"});
}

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
    survivesTroubles({R"(
        open CCBSceneFriendsList
        wait 0.5
        tap "ぽんず"
        wait 0.5
        tap "フレンド解除"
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

TEST_F(Friends, ALetterWhoseReplyIsCutGoesOutAgain)
{
    befriend(PONZU);
    const auto sent = watch("friend/sendmail");
    server.cut("friend/sendmail");
    ASSERT_TRUE(play("open CCBSceneFriendsSendMail\n wait 0.5\n tap \"ぽんず\"\n wait 0.2"));
    screenAs<SocialScreen>()->mailViewPressedSend("やあ");
    EXPECT_TRUE(play("tap http_errdig_ok\n tap _button_sendmail_ok"));
    EXPECT_THAT(*sent, testing::ElementsAre(sent->front(), sent->front()));
}

TEST_F(Friends, AFullMailboxSaysThatMoreWaits)
{
    onServer([](server::User& user, const server::Call& call) {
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
    give({{server::GiftKind::coins, 70}});
    ASSERT_TRUE(play(std::string(MAILBOX) + "tap \"贈り物\"\n tap _button_mail_ok\n home"));
    files::write(mailboxFile(), "damaged");
    EXPECT_TRUE(play(std::string(MAILBOX) + R"(
        tap _button_savebreak_ok
        wait 1
        tap "贈り物"
        wait text "※すでに受け取り済みです。"
        expect synced)"));
}

TEST_F(Friends, ALetterDoesNotOpenWhenTheFileCannotBeWritten)
{
    ASSERT_TRUE(play("grant letter 900002713 1\n" + std::string(MAILBOX) + "tap pressedMail:\n wait 0.5"));
    std::filesystem::remove(mailboxFile());
    std::filesystem::create_directories(mailboxFile() + "/in the way");
    EXPECT_TRUE(play("tap \"こんにちは！\"\n tap _button_saveerror_ok\n wait screen CCBSceneFriends"));
    EXPECT_EQ(1, CCBSceneFriendsMailbox::m_MailList.front().newMail);
}

TEST_F(Friends, TheReceiptNamesWhatCameAndWhatStayed)
{
    give({{server::GiftKind::friendPoints, 100'000}});
    give({{server::GiftKind::coins, 70}, {server::GiftKind::gems, 3}});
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

TEST_F(Friends, ALetterIsCheckedBeforeItIsSent)
{
    befriend(PONZU);
    const auto sent = watch("friend/sendmail");
    ASSERT_TRUE(play("open CCBSceneFriendsSendMail"));
    const std::pair<std::string, std::string> cases[] = {{std::string(199, 'x'), "198文字以上"},
        {"a=b", "使用できない語句"}, {"a" + std::string(11, '\n'), "12行以上"},
        {std::string(198, 'x'), "手紙を送りました"}};
    for (const auto& [text, answer] : cases) {
        ASSERT_TRUE(play("wait 0.5\n tap \"ぽんず\"\n wait 0.2"));
        screenAs<SocialScreen>()->mailViewPressedSend(text);
        EXPECT_TRUE(play("wait words \"" + answer + "\"\n tap \"OK\""));
    }
    ASSERT_EQ(1u, sent->size());
    EXPECT_EQ(std::string(198, 'x') + "\n", json::text(json::object(sent->front(), "mail"), "message"));
}

TEST_F(Friends, AFavouriteChangesOnlyWithSuccess)
{
    befriend(PONZU);
    const std::string mark = "wait 0.5\n tap \"ぽんず\"\n wait 0.5\n tap \"お気に入り登録\"\n";
    server.refuse("friend/favorite", 48);
    ASSERT_TRUE(play("open CCBSceneFriendsList\n" + mark + "tap http_errdig_ok"));
    EXPECT_EQ(0, FriendList::friendlist.front().favorite);
    ASSERT_TRUE(play(mark + "wait 1\n tap \"ぽんず\"\n wait text \"お気に入り解除\""));
    EXPECT_FALSE(sees("フレンド解除"));
}

TEST_F(Friends, EverySearchLeadsBackToTheField)
{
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
        screenAs<CCBSceneFriendsSearch>()->editBoxItemReturn(id, "_edit_box");
        ASSERT_TRUE(play(std::string("tap _button_search\n") + lines + "\n wait 1.5\n wait text \"検索\"")) << id;
    }
    EXPECT_EQ("000 012 345", CCBSceneFriendsSearch::getUsrIdFormat("12345"));
}

TEST_F(Friends, RivalsAreSortedByTheirWins)
{
    befriend(PONZU);
    ASSERT_TRUE(play("open CCBSceneFriendsList"));
    Array* const rivals = Array::create();
    for (const int wins : {2, 9}) {
        Dictionary* const rival = QNCommon::convertGuestUserData(FriendList::friendlist.front());
        rival->set("index", rivals->count());
        rival->set("winCount", wins);
        rivals->append(rival);
    }
    const Ref<CCBScenePartsListRival> list = CCBScenePartsListRival::create();
    list->reloadContainer(rivals);
    EXPECT_GT(list->getButtonTag(0)->y(), list->getButtonTag(1)->y());
    list->sortList(SortTargetButtonList::wins);
    EXPECT_LT(list->getButtonTag(0)->y(), list->getButtonTag(1)->y());
}
