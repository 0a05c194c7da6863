/*
 * Plays short scripts of taps and waits against a server that can be told to fail, refuse, hold or
 * cut its replies. The trouble is arranged first, then the script makes the game run into it. What
 * counts is where the player ends up and whether both sides still agree, which the script line
 * "expect synced" compares. A restart in between shows what the phone had really stored.
 */
#include "tests/phone/Playing.h"
#include "ccb/CCBSceneManager.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/QNSaveDataManager.h"
#include "save/Rewards.h"

using namespace engine;
using OnMypage = Playing;

TEST_F(OnMypage, TheNoticesOpenWhateverHappensToTheirReply)
{
    survivesTroubles({"tap pressedNoti:\n wait screen CCBSceneInformation", {"load/information"}});
}

TEST_F(OnMypage, ARequestThatIsRefusedAgainAndAgainLeadsThroughTheLoadingScreen)
{
    // The handler refuses whenever it is asked, so the retry after the first OK meets the same
    // answer. The second OK then leads to the loading screen.
    server.answer("load/information", [](server::User&, const server::Call&) { return server::refusal(62); });
    EXPECT_TRUE(play(
        "tap pressedNoti:\n tap http_errdig_ok\n wait 1\n tap http_errdig_ok\n wait screen CCBSceneLoading\n home"));
}

TEST_F(OnMypage, AFailedRequestOutlivesTheErrorsOfTheResumeCheck)
{
    // The resume check can fail in a dialog of its own or, when refused, in the one that failed
    // requests use too.
    for (const char* button : {"http_resume_connect_errdig_ok", "http_errdig_ok"}) {
        SCOPED_TRACE(button);
        server.fail("load/information");
        ASSERT_TRUE(play("home\n tap pressedNoti:\n wait 1"));
        const bool isShared = button == std::string("http_errdig_ok");
        // A refused check shares the request's dialog, so one OK serves both. After a failed check
        // the request's own error is still waiting and takes a second OK.
        isShared ? server.refuse("tool/boot", 4) : server.fail("tool/boot");
        ASSERT_TRUE(play(std::string("pause 1\n wait 1\n tap ") + button + "\n wait 1"));
        EXPECT_TRUE(play(std::string(isShared ? "" : "tap http_errdig_ok\n") + "wait screen CCBSceneInformation 5"));
    }

    // The check takes over the request's error, and then fails in its own way.
    server.fail("load/information");
    ASSERT_TRUE(play("home\n tap pressedNoti:\n wait 1"));
    // Two troubles in a row for the same path: the check is first refused and then fails.
    server.refuse("tool/boot", 4);
    server.fail("tool/boot");
    EXPECT_TRUE(play("pause 1\n wait 1\n reach CCBSceneInformation 5"));

    // The check's error comes first, and a draw's second request fails below it. It gives up, and leaves.
    ASSERT_TRUE(play("home\n grant friend-points 200\n open CCBSceneGachaFriend"));
    // Holds the draw at its first request. The pause then brings up the check's error, and only
    // after the release does gacha/exec go out and fail beneath it.
    server.hold("tool/checkalive");
    for (const char* path : {"tool/boot", "gacha/exec"})
        server.fail(path);
    ASSERT_TRUE(play("tap gacha_button_ok\n wait 1\n pause 1"));
    server.release("tool/checkalive");
    EXPECT_TRUE(play("tap http_resume_connect_errdig_ok\n wait 1\n tap http_errdig_ok\n wait screen CCBSceneMypage"));
}

// The finger is on a tab of the footer when the notice opens. Who leaves it unread meets it again.
TEST_F(OnMypage, NoHeldTabLeadsPastTheNoticeOfANewDay)
{
    static constexpr char NOTICE[] = "日付が変わりました。";
    static constexpr Point MYPAGE_TAB{40, 30};

    // The change of date is noticed when a scene opens, so opening the shop brings up the notice.
    const auto openShop = [&] {
        CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_SHOP, CCB_TIMELINE_SCENEIN);
    };
    ASSERT_TRUE(play("open CCBSceneShop"));
    CCBSceneLayer::setDateChanged(true);
    openShop();
    fingers.down(MYPAGE_TAB);
    // Puts the finger down anew for every frame, so that it is surely on the tab when the notice
    // opens. Cancelling instead of lifting keeps the tab from being pressed too early. The count
    // ends the loop if no notice comes.
    for (int passed = 0; passed < 600 && !sees(NOTICE); ++passed) {
        fingers.cancel();
        fingers.down(MYPAGE_TAB);
        frames(1);
    }
    frames(5);
    fingers.up();
    frames(60);
    // Lifting the finger beneath the notice must not have switched to my page.
    ASSERT_EQ(SCENE_SHOP, screen());
    openShop();
    EXPECT_TRUE(play(std::string("wait words ") + NOTICE + "\n tap datechanged_dialog_ok\n wait screen CCBSceneTitle"));
    // The flag falls only once the notice has been confirmed, which leads to the title.
    EXPECT_FALSE(CCBSceneLayer::isDateChanged());
}

TEST_F(OnMypage, GrantedStaminaEndsAtItsMaximumOnBothSides)
{
    // Far more than fits. The phone and the server must both cut it down to the same maximum.
    EXPECT_TRUE(play("grant stamina 999\n expect synced"));
}

TEST_F(OnMypage, RewardsChangeWhatTheReplyNamesAndNothingElse)
{
    const auto reply = json::parse(R"({"reward": {"character": {"000020": {"serialid": "CH1", "lv": 3, "getnew": 2}}},
        "item_save": {"0000": {"count": 0}, "0001": {"count": 7}}, "areas": [{"area": "AR9"}], "player": {"stone": 77}})");
    // The reply is made up here and the server knows nothing of it, so each difference found below
    // was caused by this call.
    storeRewards(json::object(*reply));

    const testing::AssertionResult synced = play("expect synced");
    EXPECT_FALSE(synced);
    // The text runs from the heading to the closing colon, so these six differences are all there
    // are. The count of 0 removed item 0000, and the new character also entered the library.
    EXPECT_THAT(synced.message(),
        testing::HasSubstr("differ:\nplayer stone is 77, on the server 10\ncharacter 0020 is not on the server\n"
                           "item 0001 count is 7, on the server 3\nitem 0000 is only on the server\nareas AR9 is not "
                           "on the server\ncharLibrary CH1 is not on the server\n:"));
}

TEST_F(OnMypage, TheAccountOutlivesAKillDuringTheRenewalOfItsDeviceId)
{
    // In both cases the phone gets no reply. Cutting loses it after the server has taken the new
    // id, failing leaves the server with the old one.
    for (const bool hasArrived : {false, true}) {
        SCOPED_TRACE(hasArrived ? "the server has the new id" : "the server has the old id");
        const std::string old = QNCommon::getUUID();
        // This refusal makes the game renew its device id, which it sends with the request to
        // load.
        server.refuse("load/information", 49);
        if (hasArrived)
            server.cut("load");
        else
            server.fail("load");
        ASSERT_TRUE(play("tap pressedNoti:\n wait text \"通信エラー\""));
        // The new id is in use before any confirmation, so after the kill the game has to find its
        // account whichever id the server knows.
        const std::string renewed = QNCommon::getUUID();
        ASSERT_NE(old, renewed);
        restart();
        ASSERT_TRUE(play("home\n expect synced"));
        restart();
        EXPECT_EQ(renewed, QNCommon::getUUID());
        // Once the account is found, the former id is given up and the new one stays for good.
        EXPECT_EQ("", QNCommon::m_userKeyData.formerUuid);
        ASSERT_TRUE(play("home"));
    }
}

TEST_F(OnMypage, TheAccountOutlivesAnyTroubleOfItsNewDeviceId)
{
    for (const Trouble& trouble : TROUBLES) {
        SCOPED_TRACE(trouble.name);
        const std::string old = QNCommon::getUUID();
        server.refuse("load/information", 49);
        trouble.befall(server, "load");
        // Going home twice with a long wait between gives the game time to get over the trouble
        // before the restart.
        ASSERT_TRUE(play("tap pressedNoti:\n wait 1\n home\n wait 80\n home"));
        EXPECT_NE(old, QNCommon::getUUID());
        restart();
        ASSERT_TRUE(play("home\n expect synced"));
    }
}
