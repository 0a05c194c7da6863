/*
 * Plays the menu screens around a player's account against a test server: moving to another
 * device, renewing the device's id, inquiry code, name, serial codes and gems. Scripts with one
 * command per line drive the screens through play(); typing() and entering() build the parts that
 * fill in edit boxes. The tests then compare what the screen shows, what QNCommon holds for the
 * phone and what the server holds for the user. The walks at the end take requests of these
 * screens through the troubles that Playing knows.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/scene/boot/CCBSceneCodeInterchange.h"
#include "ccb/scene/etc/CCBSceneEtcConectCode.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/ui/EditBox.h"
#include "server/boot/Devices.h"
#include "server/friend/Mail.h"
#include "tests/phone/Playing.h"
#include "tests/support/Find.h"

using namespace engine;

namespace {

// Leads past two notices to the password fields; the wait gives the second notice time to go
// before the next tap.
const std::string TO_PASSWORD = "open CCBSceneEtcChangePhone\n tap _etcChangePhone_setupinfo_ok\n"
                                "tap _etcChangePhone_stonecaution_ok\n wait 0.5\n";

// For screens with edit boxes that have member names. The text ends with a newline, so more
// commands can be added directly.
std::string typing(const std::string& first, const std::string& second)
{
    return "tap _ccbEditNode\n type " + first + "\n tap _ccbEditNode2\n type " + second + "\n";
}

// Here the edit box is reached by its place on the screen, (160, 232). The button can be a title
// such as OK or a member's name.
std::string entering(const std::string& text, const std::string& button)
{
    return "wait 0.5\n tap 160 232\n type " + text + "\n tap " + button + "\n";
}

class Account : public Playing {
public:
    // Another phone, or this one again, with what the game remembers of its account.
    void restartAs(const QNCommon::UserKeyData& key)
    {
        // Set and saved before the restart, because the game begins again from what is stored.
        QNCommon::m_userKeyData = key;
        QNCommon::saveUserKeyData();
        restart();
    }
};

}

TEST(UserId, IsShownAsThreeGroupsOfThree)
{
    // Short ids are filled up with zeros to nine digits; of ten digits the last is dropped.
    EXPECT_EQ("000 001 234", CCBSceneEtcConectCode::getUsrIdFormat("1234"));
    EXPECT_EQ("123 456 789", CCBSceneEtcConectCode::getUsrIdFormat("1234567890"));
}

TEST_F(Account, MovesToAnotherDeviceAndTheOldOneIsToldSo)
{
    ASSERT_TRUE(play("grant coins 777\n" + TO_PASSWORD));
    // Read while the screen shows it, since the other device has to type it later.
    const std::string code = findMember<TextLabel>(stage.scene(), "_ccbSerialCodeSystemText")->text();
    // Two entries that differ, one with a forbidden = though its length fits, and one of only five
    // characters. The last two share a message.
    const struct {
        const char *password, *again, *error;
    } mistakes[] = {{"lantern42", "lantern43", "一致しません"}, {"lantern=2", "lantern=2", "8～16文字以内"},
        {"short", "short", "8～16文字以内"}};
    for (const auto& [password, again, error] : mistakes) {
        ASSERT_TRUE(play(typing(password, again) + "tap pressedSetup:\n wait words " + error
                         + "\n tap _etcChangePhone_setuperror_ok\n wait 0.5"));
    }
    // The back key asks whether to leave, and the answer is no. Both entries have 17 characters
    // and are cut to 16, which drops their only difference, so they agree.
    ASSERT_TRUE(
        play("back\n tap _etcChangePhone_exit_no\n wait 0.5\n" + typing("abcdefgh12345678X", "abcdefgh12345678Y")
             + "tap pressedSetup:\n wait text \"パスワード abcdefgh12345678\""));

    // Without its user id the restarted game plays the part of a new phone, while old keeps what
    // the first one knew.
    const QNCommon::UserKeyData old = QNCommon::m_userKeyData;
    QNCommon::deleteUserId();
    restart();
    ASSERT_TRUE(
        play("reach CCBSceneDataTransfer\n tap pressedContinue:\n tap _etcChangePhone_stonecaution_ok\n wait 1\n"
             + typing(code, "abcdefgh12345678") + "tap pressedTransOK:\n home\n expect synced"));
    // The user moves along, but the new phone has a uuid of its own.
    EXPECT_EQ(old.userId, QNCommon::getUserId());
    EXPECT_NE(old.uuid, QNCommon::getUUID());

    // The first phone again, with its old uuid: it has to be told that the account has moved on.
    restartAs(old);
    EXPECT_TRUE(play("wait words 既に他の端末へ引き継ぎを"));
}

TEST_F(Account, KeepsItsDeviceThroughARenewalWhateverBecomesOfTheReplies)
{
    const std::string untilItEnds = std::string("wait screen ") + SCENE_LOADING;
    for (const std::string path : {"auth/check", "auth/save", "auth/finish"}) {
        for (const Trouble& trouble : troublesAndKill()) {
            SCOPED_TRACE(path + " " + trouble.name);
            // Puts the user back to the start of each round: a renewal is allowed and none is half
            // done.
            actOnServer([](server::User& user, const server::Call&) {
                user.state[server::MAY_RENEW] = server::json(1);
                user.state.erase(server::NEXT_DEVICE);
                user.device = QNCommon::getUUID(); // The last round may have left it unconfirmed.
            });
            const QNCommon::UserKeyData old = QNCommon::m_userKeyData;
            CCBSceneManager::sharedCCBSceneManager()->openScene("CCBSceneCodeInterchange.ccbi");
            ASSERT_TRUE(getsHomeThrough(trouble, path, untilItEnds));
            EXPECT_EQ(old.userId, QNCommon::getUserId());

            // A renewal that was broken off leaves the phone with an id that the server still takes.
            if (trouble.kills || trouble.name == std::string_view("refused with a restart")) {
                // Shows how far a stopped renewal got. Broken off at auth/check or auth/save the
                // phone still has its old uuid; at auth/finish it already has the new one.
                EXPECT_EQ(path != "auth/finish", old.uuid == QNCommon::getUUID());
                continue;
            }
            EXPECT_NE(old.uuid, QNCommon::getUUID());
            // After the other troubles the renewal has gone through, so phone and server hold the
            // same new id.
            actOnServer([](server::User& user, const server::Call&) { EXPECT_EQ(QNCommon::getUUID(), user.device); });
        }
    }
}

TEST_F(Account, TheRenewalCanTellWhatATransferTells)
{
    const std::pair<void (CCBSceneCodeInterchange::*)(), const char*> notices[] = {
        {&CCBSceneCodeInterchange::openInputError, "エラー"},
        {&CCBSceneCodeInterchange::openTransferComplete, "引き継ぎ完了"},
        {&CCBSceneCodeInterchange::openCurrencyCaution, "データ引き継ぎ時の注意"},
    };
    // Looked up at each use, because every round opens the screen anew.
    const auto renewal = [&] { return screenAs<CCBSceneCodeInterchange>(); };
    for (const auto& [open, title] : notices) {
        // With auth/check held back, the renewal cannot go on and leave the screen while the
        // notice is open.
        server.hold("auth/check");
        CCBSceneManager::sharedCCBSceneManager()->openScene("CCBSceneCodeInterchange.ccbi");
        frames(2);
        (renewal()->*open)();
        EXPECT_TRUE(play(format("wait text %s\n tap OK\n wait 0.3", title)));
        EXPECT_FALSE(sees(title));
    }
    // The first way out counts: the second call no longer turns it towards the boot screen.
    renewal()->setSceneOut(SCENE_TITLE, true);
    renewal()->setSceneOut(SCENE_BOOT, false);
    EXPECT_TRUE(play("wait screen CCBSceneTitle"));
}

TEST_F(Account, KeepsTheOldInquiryCodeOrTheNewOneAndMaySendItAgain)
{
    // Asks the server and not the screen, so it tells what was really kept.
    const auto stored = [&] { return server::member<std::string>(ask("inquiry/get"), "code"); };
    int round = 0;
    for (const Trouble& trouble : troublesAndKill()) {
        SCOPED_TRACE(trouble.name);
        // A new code for each round, so that the check below can tell the old one from the one
        // just sent.
        const std::string before = stored(), code = format("lantern%d", ++round);
        ASSERT_TRUE(play("open CCBSceneEtcConectCode\n tap _ccbEditNode\n type " + code));
        ASSERT_TRUE(getsHomeThrough(trouble, "inquiry/add", "tap pressedSetup:\n wait 1"));
        const std::string_view name = trouble.name;
        // The || binds before the ?:, so a failed or refused request leaves the old code in place.
        // With the other troubles the new one is stored.
        EXPECT_EQ(name == "failed" || trouble.isRefusal() ? before : code, stored());
    }

    // After a failure the entry is still there, and the same button sends it again.
    server.fail("inquiry/add");
    ASSERT_TRUE(play("open CCBSceneEtcConectCode\n tap _ccbEditNode\n type lantern42\n tap pressedSetup:\n"
                     "tap http_errdig_ok\n tap _conectingCode_setupcaution_ok\n wait 0.5\n tap pressedSetup:\n"
                     "wait text \"お問い合わせコード lantern42\""));
    EXPECT_EQ("lantern42", stored());
}

TEST_F(Account, TakesANewNameOfNineCharactersButNoForbiddenOne)
{
    // Records the name requests: neither OK without an entry nor a name with = may send one.
    const auto sent = watch("update/namechange");
    ASSERT_TRUE(play("open CCBSceneEtcNameChange\n tap OK\n wait screen CCBSceneEtc\n open CCBSceneEtcNameChange\n"
                     + entering("a=b", "OK") + "tap http_errdig_ok"));
    EXPECT_TRUE(sent->empty());
    // Ten characters are typed and nine are kept.
    ASSERT_TRUE(play(entering("あいうえおかきくけこ", "OK") + "wait screen CCBSceneEtc\n expect synced"));
    EXPECT_EQ("あいうえおかきくけ", player().name);

    // A name that the phone lets through can still be turned down by the server; the screen then
    // shows the checked text from the reply.
    answerWith("update/namechange", R"({"result_code": 42, "checked": "ミ**"})");
    EXPECT_TRUE(
        play("open CCBSceneEtcNameChange\n" + entering("ミロロ", "OK") + "tap http_errdig_ok\n wait text \"ミ**\""));
}

TEST_F(Account, UsesEachCampaignsSerialCodeOnce)
{
    const auto mails = [&] {
        size_t count = 0;
        actOnServer([&](server::User& user, const server::Call& call) { count = mailsOf(user, call.now).size(); });
        return count;
    };
    const size_t before = mails();
    // The order matters, because a code is used up by an earlier line. Small letters are accepted,
    // so tabijitaku spends TABIJITAKU too, and HOSHIMATSURI works the first time only.
    const struct {
        const char *code, *answer;
    } cases[] = {{"NOTHING", "無効なシリアルコード"}, {"tabijitaku", "報酬は手紙より"},
        {"TABIJITAKU", "再度使用できません"}, {"HAJIMENOIPPO", "既に報酬を受け取った"},
        {"HOSHIMATSURI", "シリアルコードガチャを引けます"}, {"HOSHIMATSURI", "再度使用できません"}};
    ASSERT_TRUE(play("open CCBSceneEtcInputCode"));
    for (const auto& [code, answer] : cases)
        ASSERT_TRUE(play(entering(code, "_button_search") + "wait words " + answer + "\n tap _button_message_ok"));
    // Six entries bring one letter, the reward for tabijitaku.
    EXPECT_EQ(before + 1, mails());
    EXPECT_TRUE(play("open CCBSceneGachaSerialCode\n wait 1\n expect screen CCBSceneGachaSerialCode"));
}

TEST_F(Account, ASerialCodeWhoseReplyIsLostIsASuccessAndTheFourthFailureLeadsHome)
{
    const char* const path = "campaign/campaign_present";
    // The server has taken the code though its reply is lost, so the second request sends a used
    // one. The player must still be told of the reward.
    server.cut(path);
    ASSERT_TRUE(play("open CCBSceneEtcInputCode\n" + entering("TABIJITAKU", "_button_search")
                     + "tap http_errdig_ok\n wait words 報酬は手紙より\n tap _button_message_ok"));

    std::string answers;
    // Four failures, each with a message to tap away: after three of them the request is tried
    // again, after the fourth the game goes home.
    for (int failure = 0; failure < 4; ++failure) {
        server.fail(path);
        answers += "tap http_errdig_ok\n wait 0.5\n";
    }
    EXPECT_TRUE(play(entering("HOSHIMATSURI", "_button_search") + answers + "wait screen CCBScenePopUpInformation"));
}

TEST_F(Account, TheBackKeyClosesTheKeyboardBeforeItLeavesTheSerialCode)
{
    // The tap opens a text entry, which uses up the first back; the second one leaves the screen.
    ASSERT_TRUE(play("open CCBSceneEtcInputCode\n wait 0.5\n tap 160 232"));
    ASSERT_TRUE(EditBox::openBox());
    EXPECT_TRUE(play("back\n wait 1\n expect screen CCBSceneEtcInputCode\n back\n wait screen CCBSceneEtc"));
}

TEST_F(Account, SpendsBoughtGemsLast)
{
    const auto shown = [&](const char* member) { return findMember<BitmapLabel>(stage.scene(), member)->text(); };
    // Of 1510 gems 1500 are bought, so 10 are presents. Paying 15 takes these 10 and then 5 bought
    // ones, which leaves 1495. The 7 gained are presents again, 1502 in all.
    actOnServer([](server::User& user, const server::Call& call) {
        server::Player player(user, call);
        player.set("stone", 1510);
        user.state[server::BOUGHT_GEMS] = server::json(1500);
        player.pay("stone", 15);
        player.gain("stone", 7);
    });
    ASSERT_TRUE(play("open CCBSceneEtcGemConfirm"));
    EXPECT_EQ("1,495", shown("m_ccbBuyGem"));
    EXPECT_EQ("7", shown("m_ccbPresentGem"));
    EXPECT_EQ("1,502", shown("m_ccbTotalGem"));
}

// ---- Troubles

namespace {

// A walk names the steps to play, the request they lead to and, where needed, steps that come
// first. Those bring the screen into place: the password walk passes the notices and fills both
// fields, and the name walk first has a forbidden name turned down.
class Troubles : public Playing, public testing::WithParamInterface<Playing::Walk> {};

// Each ends when its last request is on its way: what follows depends on the trouble.
const Playing::Walk WALKS[] = {
    {"open CCBSceneGoodsBox\n wait 1", {"goods/getall"}},
    {"open CCBSceneEtcGemConfirm\n wait 1", {"load/stonedata"}},
    {"open CCBSceneEtcConectCode\n wait 1", {"inquiry/get"}},
    {"open CCBSceneEtcChangePhone\n wait 1", {"tool/publishserialcode"}},
    {"tap pressedSetup:\n wait 1", {"load/savetransitionpassword"}, TO_PASSWORD + typing("lantern42", "lantern42")},
    {entering("ミロ", "OK") + "wait 1", {"update/namechange"},
        "open CCBSceneEtcNameChange\n" + entering("a=b", "OK") + "tap http_errdig_ok\n wait 0.5"},
    {entering("HOSHIMATSURI", "_button_search") + "wait 1", {"campaign/campaign_present"}, "open CCBSceneEtcInputCode"},
};

}

TEST_P(Troubles, CostThePlayerNothing)
{
    survivesTroubles(GetParam());
}

// Makes one test of each walk, so a new entry in WALKS needs no further code.
INSTANTIATE_TEST_SUITE_P(OtherMenu, Troubles, testing::ValuesIn(WALKS));
