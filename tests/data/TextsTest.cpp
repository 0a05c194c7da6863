/*
 * Pins down the text helpers of QNCommon and its conversion of mails from JSON into dictionaries
 * for display. The helpers have edge cases that callers may rely on, such as what split does with
 * empty pieces, so the expectations record exact behaviour. Two tests need data first: area names
 * read the loaded master data, and mails go through parseMailData before convertMailData.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "framework/QNMasterDataManager.h"
#include "records/MailData.h"
#include "util/CCTime_t.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Texts, GroupsDigitsInThrees)
{
    EXPECT_EQ("¥1,234,567", QNCommon::stringThousandsSeparator(1234567, true));
    EXPECT_EQ("-¥1,000", QNCommon::stringThousandsSeparator(-1000, true));
    EXPECT_EQ("999", QNCommon::stringThousandsSeparator(999));
    // INT32_MIN has no positive counterpart in 32 bits, so the digits cannot be had by simply
    // negating an int.
    EXPECT_EQ("-2,147,483,648", QNCommon::stringThousandsSeparator(INT32_MIN));
    EXPECT_EQ("1 234 567 890", QNCommon::stringThousandsSeparatorUserId("1234567890"));
}

TEST(Texts, ReplacesAndCutsLines)
{
    std::string text = "aaaa";
    // Replaced text is not searched again: "aaaa" holds two pairs and becomes "aa", where a
    // repeated search would end at "a".
    QNCommon::strReplace(text, "aa", "a");
    EXPECT_EQ("aa", text);
    // An empty search text would match everywhere, so it must change nothing.
    QNCommon::strReplace(text, "", "b");
    EXPECT_EQ("aa", text);

    text = "\n\n一\r\n二\r\n";
    QNCommon::removeTopOfEndLineCode(text);
    // "\r\n" counts as one line end and yields a single "/".
    QNCommon::strReplaceEndLineCode(text, "/");
    EXPECT_EQ("一/二/", text);
    QNCommon::strReplaceEndLineCode(text, "x");
    EXPECT_EQ("一/二/", text);
    text = "\n\n";
    QNCommon::removeTopOfEndLineCode(text);
    EXPECT_EQ("", text);
}

TEST(Texts, SplitsAndCountsInTheirOwnWay)
{
    EXPECT_THAT(QNCommon::split("a,b", ","), ElementsAre("a", "b"));
    EXPECT_THAT(QNCommon::split(",a,", ","), ElementsAre("a"));
    // Empty pieces at either end vanish, but one between two separators comes back as the
    // separator itself.
    EXPECT_THAT(QNCommon::split("a,,b", ","), ElementsAre("a", ",", "b"));
    EXPECT_THAT(QNCommon::split("", ","), ElementsAre());
    EXPECT_EQ(2, QNCommon::countString("a-b-c", 0, "-"));
    // A match at the very start is not counted, and a start position beyond the text gives 0.
    EXPECT_EQ(1, QNCommon::countString("-bb-c", 0, "-"));
    EXPECT_EQ(0, QNCommon::countString("abc", 9, "c"));
}

TEST(Texts, AnAreaWithConditionsNamesTheirLevel)
{
    // Level 0 already counts as a condition; -1 means none, the same as an area without an entry.
    // The joining space is full-width.
    QNMasterDataManager::sharedMasterDataManager()->loadMasterData(R"({"scenario": {"area_conditions_data": {
        "AR1": {"level": 0, "level_text": "上級"}, "AR2": {"level": -1, "level_text": "上級"}}}})");
    EXPECT_EQ("上級　森", QNCommon::getQuestAreaName("AR1", "森"));
    EXPECT_EQ("森", QNCommon::getQuestAreaName("AR2", "森"));
    EXPECT_EQ("森", QNCommon::getQuestAreaName("AR3", "森"));
}

TEST(Texts, TellsWhenSomebodyPlayedLast)
{
    const struct {
        int minutes;
        std::string text, number;
    } cases[] = {{-5, "最終プレイ 0分前", "0"}, {59, "最終プレイ 59分前", "59"}, {60, "最終プレイ 1時間前", "1"},
        {1439, "最終プレイ 23時間前", "23"}, {1440, "最終プレイ 1日前", "1"}};
    // The unit changes at 60 minutes and at 1440, and fractions are dropped: 1439 / 60 gives 23
    // hours. A negative span shows as 0 minutes.
    for (const auto& c : cases) {
        std::string number, unit;
        EXPECT_EQ(c.text, QNCommon::getLastPlayTimeStr(0, c.minutes * 60, number, unit));
        EXPECT_EQ(c.number, number);
    }
}

TEST(Records, MailsOfPlayersCarryTheirSender)
{
    const auto document = json::parse(R"([
        {"type": 1, "text": "お知らせ", "time": 1700000000, "mail_id": "m1", "user": {"name": "無視"}, "protect": 1},
        {"type": 2, "register_time": 5, "point": 10, "newmail": 1, "reward": null,
            "user": {"usrId": "u9", "name": "ミオ", "friend": 1, "friend_active": 6000000000,
                "leader": {"serialid": "CH1", "lv": 8, "hpPlus": 2}}}])");
    std::vector<MailData> mails;
    QNCommon::parseMailData(mails, json::array(*document));
    ASSERT_EQ(2, mails.size());

    const engine::Dictionary* notice = QNCommon::convertMailData(mails[0]);
    // A mail of type 1 drops its user even when the JSON has one.
    EXPECT_EQ(nullptr, notice->dictionary("user"));
    EXPECT_EQ(1, notice->integer("protect"));
    EXPECT_EQ(1700000000, notice->get<CCTime_t>("time")->value());

    const engine::Dictionary* letter = QNCommon::convertMailData(mails[1]);
    const engine::Dictionary* user = letter->dictionary("user");
    ASSERT_TRUE(user);
    EXPECT_EQ("ミオ", user->text("name"));
    EXPECT_EQ(1, user->integer("friend_type"));
    // For a player's mail, point and register_time stand beside the mail's text in the JSON but
    // move into the user dictionary.
    EXPECT_EQ(10, user->integer("point"));
    EXPECT_EQ(5, user->get<CCTime_t>("register_time")->value());
    // 6000000000 exceeds 32 bits, so the time must be kept in a wider type along the whole way.
    EXPECT_EQ(6000000000, user->get<CCTime_t>("friend_active")->value());
    EXPECT_EQ(8, user->dictionary("leader")->integer("lv"));
    EXPECT_EQ(0, letter->integer("reward"));
}
