/*
 * Sends one request per result code and error mode, and checks what the player gets to see and
 * where the dialog's button leads. expected() describes the wanted behaviour as a Refusal,
 * independent of the game's own code. The test provokes the code on the server, compares the
 * dialog, presses its button if it has one to press, and reads the counters of TestScreen to tell
 * a repeated request from one that was given up.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/QNHttpClient.h"
#include "tests/screens/Game.h"

#include <map>

using namespace engine;

namespace {

// What the player meets when a reply carries a result code, and where the dialog's button takes him.
struct Refusal {
    enum Then {
        accepted, // no dialog, the screen goes on
        silent,   // no dialog, the screen reacts
        repeated, // the OK sends the request again
        left,     // the OK is the screen's affair
        leads,    // to another screen
        locked,   // the dialog stays
    } then;
    std::string text{}, screen{}; // in the dialog, and where the OK leads
};

const std::string CONNECTION_ERROR = "通信に失敗しました。\n通信環境の良いところで通信を行ってください。　";
const std::string QUEST_ERROR =
    "クエスト通信中にエラーが発生しました。\n通信環境の良いところでOKをタッチしてください。";

// Codes without a rule of their own fall through to the end: 5 gives a repeat with the general
// text of the mode, while 3 gives the same text but leads to the loading scene.
Refusal expected(int code, int mode)
{
    static const std::map<int, Refusal> REFUSALS{
        {2, {Refusal::locked, "新しいバージョンがあります。\nGoogle Playでアップデートしてください。"}},
        {4, {Refusal::repeated, "認証エラーが発生しました。"}},
        {6, {Refusal::repeated, "APが不足しているため、"}},
        {9, {Refusal::repeated, "クエストの期間が終了しました。"}},
        {38, {Refusal::locked, "端末の時間を現在の時刻に合わせてくだ\nさい。"}},
        {40, {Refusal::locked, "ただいま緊急メンテナンス中です。"}},
        {41, {Refusal::locked, "このゲームデータで遊ぶことはできません。"}},
        {42, {Refusal::repeated, "使用できない語句または"}},
        {51, {Refusal::left, "Gが上限を超えてしまうため"}},
        {52, {Refusal::left, "フレンドptが上限を超えてしまうため"}},
        {53, {Refusal::repeated, "自分のIDは入力できません。"}},
        {54, {Refusal::leads, "存在しないIDです。", "CCBSceneFriendsSearch.ccbi"}},
        {73, {Refusal::repeated, "このデータは既に他の端末へ引き継ぎを\n行っています。\n新しくはじめる場合は、\n"
                                 "再度アプリをインストールしてください。"}},
        {76, {Refusal::leads, "タイトルに戻る", "CCBSceneTitle.ccbi"}},
        {79, {Refusal::left, "受け取れないGとフレンドPtがあります。"}},
        {80, {Refusal::repeated, "ガチャの期間が終了しました。"}},
        {84, {Refusal::repeated, "聖なる鍵が不足しているため、"}},
        {92, {Refusal::left, "受け取れない精霊があります。"}},
        {94, {Refusal::left, "メタルキーの所持上限を超\nえているため、これ以上受け\n取ることができません。\n"
                             "限定クエストにて\n使用してください。"}},
    };
    for (const int ok : {1, 25, 45, 46, 47, 48, 55, 57, 60, 61, 77, 78}) {
        if (code == ok)
            return {Refusal::accepted};
    }
    for (const int own : {56, 62, 67, 68, 69, 70, 71, 82, 83, 89, 90}) {
        if (code == own)
            return {Refusal::silent};
    }
    // The one code whose outcome, not just its text, depends on the mode: accepted in a quest, a
    // connection error elsewhere.
    if (code == 50)
        return mode == CCBSceneLayer::CHECK_QUEST ? Refusal{Refusal::accepted}
                                                  : Refusal{Refusal::repeated, CONNECTION_ERROR};
    if (const auto found = REFUSALS.find(code); found != REFUSALS.end())
        return found->second;
    const std::string text = mode == CCBSceneLayer::CHECK_QUEST ? QUEST_ERROR : CONNECTION_ERROR;
    for (const int restart : {3, 12, 13, 14, 15, 18, 20}) {
        if (code == restart)
            return {Refusal::leads, text, "CCBSceneLoading.ccbi"};
    }
    return {Refusal::repeated, text};
}

}

TEST_F(Game, EveryResultCodeOpensItsDialogAndTheScreenGoesOn)
{
    static constexpr int NEW_DEVICE_ID = 49; // the client answers that one

    server.answer("tool/update_user_reboot_id", [](auto&, auto&) { return server::JsonObject(); });
    // Codes 0 to 100 without 49, in two modes, make 200 rounds.
    for (const int mode : {CCBSceneLayer::CHECK_NORMAL, CCBSceneLayer::CHECK_QUEST}) {
        for (int code = 0; code <= 100; ++code) {
            if (code == NEW_DEVICE_ID)
                continue;
            SCOPED_TRACE(testing::Message() << "code " << code << ", mode " << mode);
            // A new screen each round, so its counters start at 0; it also replaces a screen that
            // a locked dialog still covers.
            TestScreen* const shop = open("CCBSceneShop");
            // Holds for one reply only, so a repeated request gets through.
            server.refuse("test/call", code);
            shop->send(mode);
            frames(2);

            const Refusal refusal = expected(code, mode);
            // Silent codes also leave accepted at 0; they differ from the others in that no dialog
            // blocks the screen.
            EXPECT_EQ(refusal.then == Refusal::accepted, shop->accepted == 1);
            if (refusal.then == Refusal::accepted || refusal.then == Refusal::silent) {
                EXPECT_TRUE(isUsable());
                continue;
            }
            EXPECT_TRUE(sees(refusal.text));
            EXPECT_FALSE(isUsable());
            if (refusal.then == Refusal::locked)
                continue;
            press(code == 54 ? "戻る" : "OK");
            // Only the repeat can have raised this, since the first reply was refused.
            EXPECT_EQ(refusal.then == Refusal::repeated, shop->accepted == 1);
            // A repeat counts here too, because TestScreen notes the button's name before it sends
            // again. Both counters are read before the fade, in which another scene may take the
            // shop's place.
            EXPECT_EQ(refusal.then == Refusal::left || refusal.then == Refusal::repeated, shop->left.size() == 1);
            frames(refusal.screen.empty() ? 0 : 40); // the fade
            EXPECT_EQ(refusal.screen.empty() ? "CCBSceneShop.ccbi" : refusal.screen, screen()->getSceneName());
            EXPECT_TRUE(isUsable());
        }
    }
}
