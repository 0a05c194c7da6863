/*
 * Checks how screens react to the outcome of a request: a result code, a lost, cut or wrongly
 * signed reply, an order to restart, and the clocks and counters that a reply carries. A table
 * holds the reaction to each code, answerTo() adapts it to the kind of check, and one test sends
 * all of them through four screens. The other tests mostly prepare the server's next reply, send,
 * let frames pass until it has arrived and then look at the dialog, the buttons and the counters
 * of the recording screen.
 */
#include "BuildSettings.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/scene/base/CCBSceneButtonList.h"
#include "ccb/scene/base/CCBSceneThumbnailList.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/net/HttpClient.h"
#include "engine/node/Director.h"
#include "framework/QNHttpClient.h"
#include "framework/QNSaveDataManager.h"
#include "tests/base/Game.h"

#include <map>

using namespace engine;

static constexpr int FADE = 40; // frames to another screen
static constexpr char ERROR_TEXT[] = "通信に失敗しました。\n通信環境の良いところで通信を行ってください。　";
static constexpr char QUEST_TEXT[] =
    "クエスト通信中にエラーが発生しました。\n通信環境の良いところでOKをタッチしてください。";

namespace {

// What the player meets when a reply carries a result code.
struct Answer {
    // Decides which of the fields below count: text for the kinds with a dialog, screen just for
    // leads. An error entry has no text here, as answerTo() supplies it.
    enum Then {
        accepted, // no dialog, the screen goes on
        silent,   // no dialog, the screen reacts
        error,    // the connection error, whose OK sends the request again
        repeated, // a dialog whose OK does the same
        left,     // its OK is the screen's affair
        leads,    // to another screen
        locked,   // the dialog stays
    } then;
    const char *text = nullptr, *screen = nullptr; // in the dialog, and where its button leads
};

}

// Several texts are only the beginning or a part of what is shown, enough to tell one dialog from
// another. Codes that appear here are run on each screen of the test below, so a new entry is
// tested without further code.
static const std::map<int, Answer> ANSWERS{
    {0, {Answer::error}},
    {1, {Answer::accepted}},
    {2, {Answer::locked, "新しいバージョンがあります。\nGoogle Playでアップデートしてください。"}},
    {3, {Answer::leads, ERROR_TEXT, "CCBSceneLoading.ccbi"}},
    {4, {Answer::repeated, "認証エラーが発生しました。"}},
    {5, {Answer::error}},
    {6, {Answer::repeated, "APが不足しているため、"}},
    {9, {Answer::repeated, "クエストの期間が終了しました。"}},
    {12, {Answer::leads, ERROR_TEXT, "CCBSceneLoading.ccbi"}},
    {13, {Answer::leads, ERROR_TEXT, "CCBSceneLoading.ccbi"}},
    {14, {Answer::leads, ERROR_TEXT, "CCBSceneLoading.ccbi"}},
    {15, {Answer::leads, ERROR_TEXT, "CCBSceneLoading.ccbi"}},
    {18, {Answer::leads, ERROR_TEXT, "CCBSceneLoading.ccbi"}},
    {20, {Answer::leads, ERROR_TEXT, "CCBSceneLoading.ccbi"}},
    {25, {Answer::accepted}},
    {38, {Answer::locked, "端末の時間を現在の時刻に合わせてくだ\nさい。"}},
    {40, {Answer::locked, "ただいま緊急メンテナンス中です。"}},
    {41, {Answer::locked, "このゲームデータで遊ぶことはできません。"}},
    {42, {Answer::repeated, "使用できない語句または"}},
    {45, {Answer::accepted}},
    {46, {Answer::accepted}},
    {47, {Answer::accepted}},
    {48, {Answer::accepted}},
    {50, {Answer::error}}, // accepted after a quest
    {51, {Answer::left, "Gが上限を超えてしまうため"}},
    {52, {Answer::left, "フレンドptが上限を超えてしまうため"}},
    {53, {Answer::repeated, "自分のIDは入力できません。"}},
    {54, {Answer::leads, "存在しないIDです。", "CCBSceneFriendsSearch.ccbi"}},
    {55, {Answer::accepted}},
    {56, {Answer::silent}},
    {57, {Answer::accepted}},
    {60, {Answer::accepted}},
    {61, {Answer::accepted}},
    {62, {Answer::silent}},
    {67, {Answer::silent}},
    {68, {Answer::silent}},
    {69, {Answer::silent}},
    {70, {Answer::silent}},
    {71, {Answer::silent}},
    {73, {Answer::repeated, "このデータは既に他の端末へ引き継ぎを\n行っています。\n新しくはじめる場合は、\n"
                            "再度アプリをインストールしてください。"}},
    {76, {Answer::leads, "タイトルに戻る", "CCBSceneTitle.ccbi"}},
    {77, {Answer::accepted}},
    {78, {Answer::accepted}},
    {79, {Answer::left, "受け取れないGとフレンドPtがあります。"}},
    {80, {Answer::repeated, "ガチャの期間が終了しました。"}},
    {82, {Answer::silent}},
    {83, {Answer::silent}},
    {84, {Answer::repeated, "聖なる鍵が不足しているため、"}},
    {89, {Answer::silent}},
    {90, {Answer::silent}},
    {92, {Answer::left, "受け取れない精霊があります。"}},
    {94, {Answer::left, "メタルキーの所持上限を超\nえているため、これ以上受け\n取ることができません。\n"
                        "限定クエストにて\n使用してください。"}},
    {95, {Answer::error}},
};

static Answer answerTo(int code, int mode)
{
    // at() throws for a code that the table lacks.
    Answer answer = ANSWERS.at(code);
    // Comes before the rule for errors, which would turn 50 into a repeated request on a quest
    // screen as well.
    if (code == 50 && mode == CCBSceneLayer::CHECK_QUEST)
        return {Answer::accepted};
    // From here on an error is an ordinary repeated dialog. This has to precede the next step:
    // code 5 in a quest first gets ERROR_TEXT and then QUEST_TEXT.
    if (answer.then == Answer::error)
        answer = {Answer::repeated, ERROR_TEXT};
    // Compares addresses and not characters, which works because the entries use this very array.
    // Code 3 in a quest changes its text and still leads to the loading screen, while code 4 keeps
    // its own text.
    if (mode == CCBSceneLayer::CHECK_QUEST && answer.text == ERROR_TEXT)
        answer.text = QUEST_TEXT;
    return answer;
}

TEST_F(Game, EveryResultCodeOpensItsDialogAndEveryScreenGoesOn)
{
    // Puts the recording on top of the real list classes, so that their own handling of codes is
    // tested and not just that of the common base.
    learn<ScreenOn<CCBSceneThumbnailList>>("CardScreen");
    learn<ScreenOn<CCBSceneButtonList>>("PlayerScreen");
    std::vector<LayoutNode> labels;
    // The card list's sort buttons are members that its layout has to supply, here as plain
    // sprites with the names _ccbSpriteSortFavorite, _ccbSpriteSortGet and so on.
    for (const char* name : {"Favorite", "Get", "Hp", "Atk", "Heal"})
        labels.push_back({.kind = "Sprite", .member = std::string("_ccbSpriteSort") + name});
    layOut("CCBSceneWarriorBox", "CardScreen", labels);
    layOut("CCBSceneFriendsList", "PlayerScreen");
    server.answer("tool/update_user_reboot_id", [](auto&, auto&) { return server::JsonObject(); });

    const struct {
        const char* name;
        int mode;
    } screens[] = {{"CCBSceneShop", CCBSceneLayer::CHECK_NORMAL}, {"CCBSceneQuestResult", CCBSceneLayer::CHECK_QUEST},
        {"CCBSceneWarriorBox", CCBSceneLayer::CHECK_NORMAL}, {"CCBSceneFriendsList", CCBSceneLayer::CHECK_NORMAL}};
    for (const auto& [name, mode] : screens) {
        // Only the code is taken from the table here, since the mode may change the entry.
        for (const auto& [code, unused] : ANSWERS) {
            SCOPED_TRACE(testing::Message() << name << ", code " << code);
            // A new screen for each code, so that its counters start at 0 and a dialog left by a
            // locked code is gone.
            open(name);
            // Keeps the screen alive while record, which is the same object seen through another
            // type, is read after the press that may lead away from it.
            const Ref<CCBSceneLayer> layer = screen<CCBSceneLayer>();
            Record* const record = as<Record>(layer);
            // Applies to one request. A repeated one is answered normally, which is why accepted
            // becomes 1 after the OK.
            server.refuse("test/call", code);
            record->send(mode);
            frames(2);

            const Answer answer = answerTo(code, mode);
            // Tested before any button is pressed: a code with a dialog must not have reached the
            // screen as a success.
            EXPECT_EQ(answer.then == Answer::accepted, record->accepted == 1);
            if (answer.then == Answer::accepted || answer.then == Answer::silent) {
                EXPECT_TRUE(isUsable());
                continue;
            }
            EXPECT_TRUE(sees(answer.text));
            EXPECT_FALSE(isUsable());
            // There is no button that would bring the game back, so nothing is left to press.
            if (answer.then == Answer::locked)
                continue;
            // The dialog of code 54 has a button to go back where the others have an OK.
            press(code == 54 ? "戻る" : "OK");
            EXPECT_EQ(answer.then == Answer::repeated, record->accepted == 1);
            // The screen hears of the button when the request is repeated and when the matter is
            // its own. A dialog that leads to another screen tells it nothing.
            EXPECT_EQ(answer.then != Answer::leads, record->left.size() == 1);
            if (answer.then == Answer::leads)
                frames(FADE);
            // For code 3 this is CCBSceneLoading.ccbi; for 51 or 4 it is still the screen that was
            // opened.
            EXPECT_EQ(answer.then == Answer::leads ? answer.screen : std::string(name) + ".ccbi",
                screen<CCBSceneLayer>()->getSceneName());
            EXPECT_TRUE(isUsable());
        }
    }
}

// Else a later status screen would lead back to the list that the player came from then.
TEST_F(Game, AnErrorThatLeadsAwayAbandonsTheWholeRoad)
{
    layOut("CCBSceneWarriorStatus");
    // Lays the status screen over the present one, which stays beneath it on the director's stack.
    const auto pushStatus = [this] {
        CCBSceneManager::sharedCCBSceneManager()->pushScene("CCBSceneWarriorStatus.ccbi");
        frames(1);
    };
    open("CCBSceneWarriorBox");
    pushStatus();
    server.refuse("test/call", 3);
    screen()->send();
    frames(2);
    press("OK");
    frames(FADE);
    EXPECT_EQ("CCBSceneLoading.ccbi", screen()->getSceneName());

    open("CCBSceneTeam");
    pushStatus();
    // Uncovers the lowest screen of the stack. That is CCBSceneTeam only if the CCBSceneWarriorBox
    // from before the error no longer lies under it.
    Director::shared().popToRoot();
    frames(1);
    EXPECT_EQ("CCBSceneTeam.ccbi", screen()->getSceneName());

    // So does the way back in after a maintenance.
    layOut("CCBSceneTitle");
    layOut("CCBSceneAssetsDownload");
    // The stack is now CCBSceneTeam with the status screen on top, and the resume below must clear
    // both.
    pushStatus();
    screen()->openMaintenanceDialog("16:00");
    screen()->onApplicationResume();
    frames(FADE);
    open("CCBSceneShop");
    pushStatus();
    Director::shared().popToRoot();
    frames(1);
    EXPECT_EQ("CCBSceneShop.ccbi", screen()->getSceneName());
}

TEST_F(Game, ALostOrDamagedReplyIsAskedForAgain)
{
    TestScreen* const shop = open("CCBSceneShop");
    // A request that fails shows 1 : 4, whereas the reply cut short further down shows 0 : 3, so
    // the two causes can be told apart.
    server.fail("test/call");
    shop->send();
    frames(2);
    EXPECT_TRUE(sees("エラーコード 1 : 4"));
    server.answer("test/call", [](auto&, auto&) { return server::JsonObject(); });
    press("OK");
    // No frames are needed after the press: the repeated request is sent and answered within it.
    EXPECT_EQ(1, shop->accepted);

    server.cut("test/call");
    shop->send();
    frames(2);
    EXPECT_TRUE(sees("エラーコード 0 : 3"));
    press("OK");
    EXPECT_EQ(2, shop->accepted);

    QNCommon::setUserId("");
    shop->openConnectionErrorDialog(-1, ConnectError::noReply);
    EXPECT_TRUE(sees("あなたのID : 未取得"));
}

// Screens before the login tell the server at once and send again what it refused.
TEST_F(Game, AnOrderToRestartIsAnsweredWithoutADialogBeforeTheLogin)
{
    picojson::object told;
    server.answer("tool/update_user_reboot_id", [&](auto&, const server::Call& call) {
        told = call.body;
        return server::JsonObject();
    });
    // Replies with the order to restart until it is replaced below. The order travels as result
    // code 76 together with the id that has to be reported back.
    server.answer("test/call", [](auto&, auto&) {
        return server::JsonObject{{"result_code", json::value(76)}, {"reboot_id", json::value("r7")}};
    });
    TestScreen* const title = open("CCBSceneTitle");
    // Loses the first report, so that the OK must repeat the report and not the request that
    // brought the order.
    server.fail("tool/update_user_reboot_id");
    title->send();
    frames(4);
    // Replaced before the press, because the screen sends test/call again as soon as its report
    // has succeeded.
    server.answer("test/call", [](auto&, auto&) { return server::JsonObject(); });
    press("OK");
    frames(4);
    EXPECT_EQ("r7", json::text(told, "reboot_id"));
    // Shows the order of the two: first the report with r7, then the screen's own request once
    // more.
    EXPECT_EQ("test/call", title->getLastApi());
    EXPECT_EQ(1, title->accepted);
    EXPECT_TRUE(isUsable());
}

TEST_F(Game, AMaintenanceSaysWhenItEnds)
{
    const struct {
        // An end time that is no time of day selects the text, as "shop_maintenance" does; "15:00"
        // is printed with the notice of the end.
        const char *endTime, *text, *end;
    } cases[] = {{"", "ただいま緊急メンテナンス中です。", ""},
        {"shop_maintenance", "ただいま課金メンテナンス中です。", ""},
        {"15:00", "ただいまメンテナンス中です。", "15:00に終了予定です。"},
        {"16:00", "ただいまメンテナンス中です。", "16:00に終了予定です。"}};
    TestScreen* const shop = open("CCBSceneShop");
    for (const auto& [endTime, text, end] : cases) {
        shop->openMaintenanceDialog(endTime);
        EXPECT_TRUE(sees(text)) << endTime;
        // Where no end is expected, nothing more is demanded of the dialog.
        EXPECT_TRUE(!*end || sees(end)) << endTime;
    }
    // This button does not close the dialog, so the screen below stays out of reach.
    press("公式サイトへ");
    EXPECT_FALSE(isUsable());
}

TEST_F(Game, ASignedReplyMustMatchItsDigest)
{
    const std::string filler = settings::REPLY_DIGEST_FILLER;
    // Builds the reply by hand and asks the check directly, without a server or a screen. The tag
    // names the API, from which the URL in the digest follows.
    const auto isRefused = [&](std::string body, int code = 1) {
        auto* const response = engine::create<HttpResponse>();
        response->request = engine::create<HttpRequest>();
        response->request->tag = "load";
        response->body = std::move(body);
        const QNHttpResponseData reply(response);
        return CCBSceneLayer::isAuthHashError(&reply, code);
    };
    const auto bodyWith = [](const std::string& digest) {
        return R"({"gems":5,"hashcode":")" + digest + R"(","result_code":1})";
    };
    // The digest covers the URL, the device's and the user's id and the body, in which the filler
    // stands where the digest itself will go. Both ids must stay unchanged until the check has
    // run, as it needs the same ones.
    const std::string digest = QNHttpClient::calcSha1Parameter(
        QNHttpClient::getConnectURL("load"), QNCommon::getUUID(), QNCommon::getUserId(), bodyWith(filler));
    EXPECT_FALSE(isRefused(bodyWith(digest)));
    // The digest belongs to a body with 5 gems, so 9 gems no longer match it.
    EXPECT_TRUE(isRefused(R"({"gems":9,"hashcode":")" + digest + R"(","result_code":1})"));
    EXPECT_FALSE(isRefused(R"({"gems":9,"hashcode":")" + digest + R"(","result_code":6})", 6))
        << "only successes are signed";
    EXPECT_FALSE(isRefused(bodyWith("")));
    EXPECT_FALSE(isRefused(R"({"gems":9})"));
    EXPECT_TRUE(isRefused(R"({"hashcode":"short"})")) << "nothing is read past the end";
}

TEST_F(Game, AReplyWithAWrongDigestStopsItsCaller)
{
    TestScreen* const shop = open("CCBSceneShop");
    // As long as a SHA-1 in hexadecimal, so that the comparison is what fails and not the length.
    server.answer("test/call", [](auto&, auto&) {
        return server::JsonObject{{"hashcode", server::Json(std::string(40, '0'))}};
    });
    shop->send();
    frames(2);
    EXPECT_TRUE(sees("エラーコード 1 : 5"));
    // The screen is told that its request has ended without a result, instead of being left
    // waiting.
    EXPECT_EQ(1, shop->stopped);
}

TEST_F(Game, EachClockAndCounterOfAReplyReachesItsPlace)
{
    QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
    // The maxima of 9 leave room for the 5, 6 and 7 below, which would not fit a player whose
    // maxima were 0.
    save->loadSaveDataFromJsonString(R"({"player": {"staminaMax": 9, "battle_pointMax": 9, "orbMax": 9}})");
    auto* const response = engine::create<HttpResponse>();
    // The values all differ, so that two places that were mixed up would show. The clocks exceed
    // 2147483647, the largest signed 32-bit number, and would come out wrong if one were narrowed
    // on the way.
    response->body = R"({"servertime": 3000000000, "staminaheal_time": 2999999999,
        "battle_point_heal_time": 2999999998, "orb_heal_time": 2999999997, "apiexecutedstamina": 5, "apiexecuted_battle_point": 6, "apiexecuted_orb": 7})";
    QNHttpResponseData reply(response);
    open("CCBSceneShop")->updateServerData(&reply);

    EXPECT_THAT((std::vector<int64_t>{QNCommon::getServerClock(), QNCommon::getStaminaHealClock(),
                    QNCommon::getBattlePointHealClock(), QNCommon::getOrbHealClock(), save->getStamina(),
                    save->getBattlePoint(), save->getOrb()}),
        testing::ElementsAre(3'000'000'000, 2'999'999'999, 2'999'999'998, 2'999'999'997, 5, 6, 7));
    // The clock is shared by all tests and must not stay at 3000000000.
    QNCommon::setServerClock(-1);
}
