/*
 * Covers the return of the app to the foreground and the change of the game day. On return a
 * screen checks the login with tool/boot; a refusal opens a dialog whose OK repeats that check,
 * and after a maintenance the way leads back to the title. The day tests set the server's clock,
 * which is shared by all screens, acknowledge a day and then move the clock past the hour at which
 * the next one starts.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "tests/base/Game.h"

using namespace engine;

namespace {

void leaveAndComeBack(CCBSceneLayer* screen)
{
    screen->onApplicationPause();
    screen->onApplicationResume();
}

}

TEST_F(Game, ChecksTheLoginWhenThePlayerComesBack)
{
    // Screens of the start, the terms and the purchase are left alone, as a check there would
    // interrupt what they are doing.
    const struct {
        const char* name;
        bool checks;
    } screens[] = {{"CCBSceneShop", true}, {"CCBSceneTitle", true}, {"CCBSceneBoot", false},
        {"CCBSceneAgreement", false}, {"CCBSceneTerms", false}, {"CCBSceneShopGemPurchase", false},
        {"CCBSceneAssetsDownload", false}};
    for (const auto& [name, checks] : screens) {
        TestScreen* const screen = open(name);
        leaveAndComeBack(screen);
        frames(3);
        EXPECT_EQ(checks, screen->resumed == 1) << name;
        EXPECT_TRUE(isUsable()) << name;
    }
}

// Whatever the server says to the check, the OK repeats the check and not what the screen had sent before.
TEST_F(Game, AFailedLoginCheckIsRepeated)
{
    // Codes 25 and 56 open no dialog after an ordinary request, but here they do, as a login that
    // is not confirmed must not pass unnoticed.
    const struct {
        int code;
        const char* text;
    } refusals[] = {{0, "アプリの起動時に、"}, {20, "アプリの起動時に、"}, {25, "アプリの起動時に、"},
        {56, "アプリの起動時に、"}, {4, "認証エラーが発生しました。"},
        {50, "通信に失敗しました。\n通信環境の良いところで通信を行ってください。　"}};
    for (const auto& [code, text] : refusals) {
        SCOPED_TRACE(code);
        TestScreen* const shop = open("CCBSceneShop");
        // Gives the screen an earlier request that the OK could repeat by mistake. It was sent
        // once, and sent must still be 1 at the end.
        shop->send();
        frames(2);
        server.refuse("tool/boot", code);
        leaveAndComeBack(shop);
        frames(3);
        EXPECT_TRUE(sees(text));
        EXPECT_FALSE(isUsable());
        press("OK");
        EXPECT_EQ(1, shop->resumed);
        EXPECT_EQ(1, shop->sent);
        EXPECT_FALSE(shop->getCheckOnResume());
        EXPECT_TRUE(isUsable());
    }
}

TEST_F(Game, AfterAMaintenanceTheGameBootsAgain)
{
    for (const bool isNew : {false, true}) {
        SCOPED_TRACE(isNew);
        TestScreen* const shop = open("CCBSceneShop");
        server.refuse("test/call", 40);
        shop->send();
        frames(2);
        EXPECT_TRUE(sees("ただいま緊急メンテナンス中です。"));
        if (isNew)
            QNCommon::setUserId("");
        // Fails the first boot: the player stays on the shop screen until the OK repeats it, and
        // only that leads to the title.
        server.fail("tool/boot");
        leaveAndComeBack(shop);
        frames(20);
        EXPECT_FALSE(QNCommon::getUserId().empty());
        EXPECT_EQ("CCBSceneShop.ccbi", screen()->getSceneName());
        press("OK");
        frames(2);
        EXPECT_EQ("CCBSceneTitle.ccbi", screen()->getSceneName());
        EXPECT_TRUE(isUsable());
    }
}

// ---- The change of the game day

namespace {

// Taking off the remainder gives a midnight, so NOON is 1700049600 and NOON + 7 * HOUR is 19:00.
constexpr int64_t HOUR = 3600, NOON = 1'700'006'400 - 1'700'006'400 % 86400 + 12 * HOUR; // UTC

}

TEST_F(Game, TheGameDayTurnsOverAtNineteenHours)
{
    const auto at = [](int64_t time) {
        QNCommon::setServerClock(time);
        return CCBSceneLayer::isDateChanged();
    };
    QNCommon::setServerClock(NOON);
    // Acknowledges the day of the clock as it stands, so the clock has to be set first.
    CCBSceneLayer::setDateChanged(false);
    EXPECT_FALSE(at(NOON + 7 * HOUR - 1));
    EXPECT_TRUE(at(NOON + 7 * HOUR));
    // The clock is back before the change, yet the answer stays true: the change is remembered and
    // not worked out anew.
    EXPECT_TRUE(at(NOON)) << "until it is acknowledged";
    QNCommon::setServerClock(NOON + 7 * HOUR);
    CCBSceneLayer::setDateChanged(false);
    // 31 hours after noon is 19:00 on the next day, one full day after the change that was just
    // acknowledged.
    EXPECT_FALSE(at(NOON + 31 * HOUR - 1));
    EXPECT_TRUE(at(NOON + 31 * HOUR));
}

TEST_F(Game, ANewDayIsAnnouncedOnceAndLeadsToTheTitle)
{
    static constexpr char NOTICE[] = "日付が変わりました。";

    QNCommon::setServerClock(NOON);
    CCBSceneLayer::setDateChanged(false);
    QNCommon::setServerClock(NOON + 24 * HOUR);
    open("CCBSceneLoading");
    frames(30);
    EXPECT_FALSE(sees(NOTICE)) << "not on every screen";
    open("CCBSceneShop");
    frames(30);
    EXPECT_TRUE(sees(NOTICE));
    EXPECT_FALSE(isUsable());
    press("OK");
    frames(40);
    EXPECT_EQ("CCBSceneTitle.ccbi", screen()->getSceneName());
    // The notice of the first visit has acknowledged the day, so the same clock raises no second
    // one.
    open("CCBSceneShop");
    frames(30);
    EXPECT_FALSE(sees(NOTICE));

    // Also when the day turned over while the player was away.
    server.setTime((NOON + 48 * HOUR) * 1000);
    // The device's clock moves along with the server's, so that the two agree when the login is
    // checked.
    stage.clock().setWallMilliseconds((NOON + 48 * HOUR) * 1000);
    leaveAndComeBack(screen());
    frames(30);
    EXPECT_TRUE(sees(NOTICE));
}
