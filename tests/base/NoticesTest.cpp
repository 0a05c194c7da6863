/*
 * Checks what follows when a player answers the notices of the screen base. The support mail may
 * hold only the facts ticked in the privacy dialog; other notices lead to a new screen or pass
 * their button on to the present one. Calls to the phone are replaced or recorded, so the mail can
 * be read without a mail program.
 */
#include "common/QNCommon.h"
#include "engine/java/Java.h"
#include "tests/base/Game.h"

using namespace engine;

TEST_F(Game, TheSupportMailCarriesWhatThePlayerAllows)
{
    // Each method answers with its own name, which shows in the text where its value has gone.
    for (const char* method : {"getOSVersionString", "getDeviceString"})
        java::replaceMethod("CallLocal", method, [=](auto&) { return std::string(method); });
    QNCommon::setUserId("123456789");
    TestScreen* const support = open("CCBSceneEtcSupport");
    support->openPrivacyCheckDialog();
    // All boxes start ticked, so these presses clear three and leave the device name.
    for (const char* fact : {"お客様のゲームID", "ご利用機種のOSバージョン", "アプリバージョン"})
        press(fact);
    EXPECT_EQ("機種名:getDeviceString\r\n", support->createSupportParameter());
    press("お客様のゲームID");
    press("はい");
    EXPECT_EQ("privacy_ok", support->left.back());
    support->closePrivacyCheckDialog();
    frames(20);

    // Drops the calls made so far, so that the loop below sees only those of the launch.
    java::takeCalls();
    support->launchSupportURL1();
    std::string body;
    for (const java::Call& call : java::takeCalls()) {
        if (call.method == "launchMailer")
            body = java::answerAs<std::string>(call.arguments.at(2));
    }
    EXPECT_EQ("====================\r\nここにお問い合わせ内容をご記入ください。\r\n====================\r\n\r\n"
              "以下はお客様の情報です。\r\nゲームID:123456789\r\n機種名:getDeviceString\r\n",
        body);

    // The next time the boxes stand as the player left them.
    support->openPrivacyCheckDialog();
    // The press clears the ID, which was left ticked. Had the boxes gone back to their start, the
    // other facts would appear here too.
    press("お客様のゲームID");
    EXPECT_EQ("機種名:getDeviceString\r\n", support->createSupportParameter());
}

TEST_F(Game, SharedNoticesLeadOnOrWaitForTheScreen)
{
    // A null leadsTo means that the screen stays and finds the button in its list left.
    const struct {
        const char* text;
        void (*open)(CCBSceneLayer& screen);
        const char *button, *leadsTo;
    } notices[] = {
        {"新しいデータがあります。\nダウンロード画面へ移動\nしてください。",
            [](auto& screen) { screen.openAssetsUpdateDialog(); }, "OK", "CCBSceneAssetsDownload.ccbi"},
        {"イベント開催期間が終了しています。\nクエスト画面に戻ります",
            [](auto& screen) { screen.openEventLimitDialog(); }, "OK", "CCBSceneQuest.ccbi"},
        {"エラーコード 3", [](auto& screen) { screen.openAssetsErrorDialog(3); }, "お問い合わせ", nullptr},
    };
    for (const auto& [text, openNotice, button, leadsTo] : notices) {
        TestScreen* const shop = open("CCBSceneShop");
        openNotice(*shop);
        EXPECT_TRUE(sees(text));
        press(button);
        frames(40);
        EXPECT_EQ(leadsTo ? leadsTo : "CCBSceneShop.ccbi", screen()->getSceneName());
        EXPECT_EQ(leadsTo ? 0u : 1u, screen()->left.size());
        EXPECT_TRUE(isUsable());
    }
}
