/*
 * Feeds the news dialogs, the login bonus, its messages and the notice pages with JSON, opens each
 * scene and taps through it. The parsers put their results into static members, which the scenes
 * read once they are open, so parsing comes before opening. Tests on Home watch the screen for
 * texts and for the scene that follows, while those on News call the static functions alone.
 * Several also check what remains afterwards, since leftover data would bring the same greeting
 * again.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/scene/home/CCBSceneInformation.h"
#include "ccb/scene/home/CCBSceneLoginBonus.h"
#include "ccb/scene/home/CCBSceneLoginBonusMessage.h"
#include "ccb/scene/home/CCBScenePopUpInformation.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/java/Java.h"
#include "tests/home/Home.h"
#include "tests/support/Documents.h"
#include "tests/support/Zip.h"

using namespace engine;
using testing::ElementsAre;

struct News : OnDevice {}; // needs no screen

// ---- The dialogs with news

TEST_F(Home, ShowsWhatIsNewOneAfterTheOther)
{
    // The texts are in the order of the dialogs: calls by friends, then mails, then the
    // announcement. Replies with nothing to tell get no dialog, so the first two cases are over
    // after one OK.
    const struct {
        const char *helpers, *mails, *attention;
        std::vector<std::string> texts;
    } cases[] = {
        {R"({"friend": 0, "other": 3, "getpt": 60, "friendpt": 450})", "{}", "{}", {"フレンドガチャを 2回引けます。"}},
        {"{}", R"({"newmail_count": 2})", "{}", {"未読の手紙が2通あります。"}},
        {R"({"friend": 1})", R"({"newmail_count": 1})", R"({"announce_id": 5, "title": "祭り", "text": "今夜"})",
            {"フレンドに呼ばれた回数 1回", "未読の手紙が1通あります。", "今夜"}},
    };
    standIn(SCENE_FRIENDS_MAILBOX);
    for (const auto& [helpers, mails, attention, texts] : cases) {
        CCBScenePopUpInformation::parseHelpCount(parsed(helpers));
        CCBScenePopUpInformation::parseGetNewCount(parsed(mails), 0);
        CCBScenePopUpInformation::parseAttention(parsed(attention));
        // Must already hold before the scene opens, on the strength of the three parsed replies.
        EXPECT_TRUE(CCBScenePopUpInformation::checkUpdate());
        CCBSceneManager::sharedCCBSceneManager()->openScene("CCBScenePopUpInformation.ccbi");
        for (const std::string& text : texts) {
            frames(60);
            EXPECT_TRUE(sees(text)) << text;
            press("OK");
        }
        // Unread mails lead on to the mailbox; without them the player arrives at the quests.
        EXPECT_TRUE(reaches(parsed(mails).empty() ? SCENE_QUEST : SCENE_FRIENDS_MAILBOX));
    }
}

TEST_F(News, AnAnnouncementComesOnce)
{
    // Parses an announcement with this number and returns whether it counts as new.
    const auto parse = [](int number) {
        CCBScenePopUpInformation::parseAttention({{"announce_id", json::value(number)}, {"text", json::value("x")}});
        return CCBScenePopUpInformation::checkAttentionUpdate();
    };
    EXPECT_TRUE(parse(3));
    CCBScenePopUpInformation::parseAttention({});
    EXPECT_FALSE(CCBScenePopUpInformation::checkAttentionUpdate());
    // A reply without an announcement came in between and must not have made the game forget
    // number 3.
    EXPECT_FALSE(parse(3));
    // Reads the settings afresh, so the remembered number has to come from storage. 2 is then old
    // although it was never shown, and 4 is new: an announcement must be higher than the last one,
    // not just different.
    settings::reload();
    EXPECT_FALSE(parse(2));
    EXPECT_TRUE(parse(4));
}

// ---- The login bonus

TEST_F(Home, PresentsComeOnASheetThenForAllDaysTogether)
{
    // Each inner list holds texts of one page, and a tap leads to the next. The sheet comes first,
    // then its message, then one page for each entry of total. A rush beside a first adds no page,
    // but alone it fills the sheet itself. Amounts are grouped, so 1500 appears as 1,500.
    const struct {
        const char* bonus;
        std::vector<std::vector<std::string>> pages;
    } cases[] = {
        {R"({"first": {"day": 3, "coin": 1500, "stone": 1, "friendPt": 20, "text": "また明日"}, "rush": {"day": 4, "coin": 7}})",
            {{"3", "フレンドpt", "20", "資金", "1,500"}, {"また明日"}}},
        {R"({"first": {"day": 10, "coin": 5, "text": "x"}})", {{"10", "5", "G"}, {"連続ログインボーナス"}}},
        {R"({"rush": {"day": 10, "character": ["CH11200001"], "text": "x"}, "total": [{"day": 30, "stone": 5}]})",
            {{"カワセ"}, {"x"}, {"30", "ダイヤ5個獲得しました!"}}},
        {R"({"total": [{"day": 7, "coin": 5, "character": ["CH11200001"]}, {"day": 8, "item": ["IT000000"]}]})",
            {{"7", "川辺の見習いカワセ獲得しました!"}, {"8", "水の大精霊獲得しました!"}}},
        {R"({"first": {"day": 11, "coin": 5, "text": "x"}})", {{"11"}, {"x"}}},
    };
    for (const auto& [bonus, pages] : cases) {
        SCOPED_TRACE(bonus);
        CCBSceneLoginBonus::parseLoginBonusData(parsed(bonus));
        CCBSceneManager::sharedCCBSceneManager()->openSceneByFullPath("interface/bonus/CCBSceneLoginBonus.ccbi");
        for (const std::vector<std::string>& texts : pages) {
            frames(90);
            for (const std::string& text : texts)
                EXPECT_TRUE(sees(text)) << text;
            fingers.tap({160, 100});
        }
        EXPECT_TRUE(reaches("CCBSceneMypage.ccbi"));
        // The bonus must be used up on leaving, or it would be due again.
        EXPECT_FALSE(CCBSceneLoginBonus::checkLoginBonusData());
    }
}

TEST_F(Home, AnImpatientPlayerSeesTheSheetTurnToItsEnd)
{
    static constexpr int STAMP_FALLS = 55; // frames; its timeline ends while the sheet turns

    CCBSceneLoginBonus::parseLoginBonusData(parsed(R"({"first": {"day": 3, "coin": 5, "text": "また明日"}})"));
    CCBSceneManager::sharedCCBSceneManager()->openSceneByFullPath("interface/bonus/CCBSceneLoginBonus.ccbi");
    frames(STAMP_FALLS);
    // These taps fall while the sheet is turning. They may neither skip the message nor leave the
    // scene, which takes one more tap after the message has appeared.
    for (int tap = 0; tap < 5; ++tap)
        fingers.tap({160, 100});
    frames(60);
    EXPECT_TRUE(sees("また明日"));
    fingers.tap({160, 100});
    EXPECT_TRUE(reaches("CCBSceneMypage.ccbi"));
}

TEST_F(News, CountsTheKeysThatComeWithTheBonus)
{
    CCBSceneLoginBonus::parseLoginBonusData(parsed(R"({"first": {"quest_ticket": {"1": {"week": 1, "count": 2}}},
        "total": [{"quest_ticket": {"1": {"week": 2, "count": 1}}}, {"quest_ticket": {"1": {"week": 6, "count": 4}}}]})"));
    EXPECT_TRUE(CCBSceneLoginBonus::isLoginBonusQuestTicketWeek());
    // Only one weekday is kept, here the 6 of the last entry, while the counts of all three add
    // up: 2 + 1 + 4 = 7.
    EXPECT_EQ("土", CCBSceneLoginBonus::getLoginBonusQuestTicketWeek());
    EXPECT_EQ(7, CCBSceneLoginBonus::getLoginBonusQuestTicketCount());
    // 7 lies beyond the weekdays that have a name, and the answer is an empty text.
    CCBSceneLoginBonus::m_nLoginBonusQuestTicketWeek = 7;
    EXPECT_EQ("", CCBSceneLoginBonus::getLoginBonusQuestTicketWeek());
    CCBSceneLoginBonus::cleanLoginBonusQuestTicketWeek();
    EXPECT_FALSE(CCBSceneLoginBonus::isLoginBonusQuestTicketWeek());
}

TEST_F(Home, GreetsWithEachMessageInTurn)
{
    // The keys are text but are ordered as numbers. By letters 10 would come before 2, and the
    // messages would run a, c, b.
    CCBSceneLoginBonusMessage::parseMessageList(parsed(R"({"2": "b", "1": "a", "10": "c"})"));
    EXPECT_THAT(CCBSceneLoginBonusMessage::m_messageList, ElementsAre("a", "b", "c"));
    // The parameter names the scene that follows the last message.
    CCBSceneManager::sharedCCBSceneManager()->openSceneByFullPath(CCBSceneLoginBonusMessage::FILE_PATH,
        CCB_TIMELINE_SCENEIN, CCBSceneLoginBonusMessage::createParameter("CCBSceneMypage.ccbi", ""));
    for (const char* text : {"a", "b", "c"}) {
        frames(45);
        EXPECT_TRUE(sees(text)) << text;
        // Two taps in a row must bring the next message and not carry the player past it.
        fingers.tap({160, 100});
        fingers.tap({160, 100});
    }
    EXPECT_TRUE(reaches("CCBSceneMypage.ccbi"));
    EXPECT_TRUE(CCBSceneLoginBonusMessage::m_messageList.empty());
}

// ---- Web pages

TEST_F(Home, ShowsEachWebPageInItsPlace)
{
    // The page of rates carries its id in the path, encoded, so g&1 becomes g%261. Page 7 leaves
    // its id out and shows the general notices.
    const struct {
        int page;
        const char *id, *path, *title;
    } cases[] = {
        {CCBSceneInformation::GACHA_RATES, "g&1", "information/gacha_rate/g%261", "ガチャ提供割合"},
        {7, "x", "information/index/", "お知らせ"},
    };
    // Answers in place of the Java encoder, and handles just the one character that the cases
    // contain.
    java::replaceMethod("CallLocal", "urlEncode", [](const auto& arguments) {
        std::string text = java::answerAs<std::string>(arguments[0]);
        QNCommon::strReplace(text, "&", "%26");
        return text;
    });
    for (const auto& [page, id, path, title] : cases) {
        CCBSceneInformation::m_typeKey = page;
        CCBSceneInformation::m_id = id;
        java::takeCalls();
        CCBSceneManager::sharedCCBSceneManager()->openScene("CCBSceneInformation.ccbi");
        frames(2);
        EXPECT_TRUE(sees(title));
        std::vector<std::string> urls;
        for (const java::Call& call : java::takeCalls()) {
            if (call.method == "updateURL")
                urls.push_back(java::answerAs<std::string>(call.arguments.at(0)));
        }
        // Exactly one address may be loaded for each opening, with the user's id at its end.
        EXPECT_THAT(urls,
            ElementsAre("http://" + server.address() + "/" + path + "?uid=" + QNCommon::getUserId() + "&_native=true"));
    }
}

TEST_F(News, UnpacksTheNoticesThatItIsGiven)
{
    // Builds an archive of a folder and one file and returns its bytes, as a download would
    // deliver them.
    const auto archive = [&](const char* entry) {
        return files::read(makeZip(roots.folder + "a.zip", {{"info/", ""}, {entry, "hello"}})).value();
    };
    // The key under which a successful unpacking is remembered. checkVersion answers true as long
    // as the given key is not the remembered one, so news1 turns false after the writing and news2
    // stays true.
    CCBSceneInformation::m_baseUrlKey = "news1";
    EXPECT_TRUE(CCBSceneInformation::checkVersion("news1"));
    EXPECT_TRUE(CCBSceneInformation::writeResourceFile(archive("info/index.html")));
    EXPECT_FALSE(CCBSceneInformation::checkVersion("news1"));
    EXPECT_TRUE(CCBSceneInformation::checkVersion("news2"));
    // An entry that would land outside the notices' folder, by climbing up or by an absolute path,
    // makes the whole call fail.
    for (const char* entry : {"../escaped.html", "/tmp/escaped.html"})
        EXPECT_FALSE(CCBSceneInformation::writeResourceFile(archive(entry)));
    EXPECT_FALSE(CCBSceneInformation::writeResourceFile("no archive"));
    EXPECT_FALSE(QNCommon::isFileExist("escaped.html"));
}
