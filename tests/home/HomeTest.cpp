/*
 * Opens the home scene under different server replies and stored data, and checks which screen
 * follows and what the static records then hold. change prepares the reply to load, goHome waits
 * for the screen that follows, and walkToMypage takes the rest of the way. Where the request
 * itself matters, watch is set up before goHome.
 */
#include "tests/home/Home.h"
#include "ccb/scene/home/CCBSceneInformation.h"
#include "ccb/scene/home/CCBSceneLoginBonus.h"
#include "ccb/scene/home/CCBSceneLoginBonusMessage.h"
#include "ccb/scene/home/CCBScenePopUpInformation.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "records/BadgeData.h"
#include "records/CampaignDataList.h"
#include "records/GuerrillaQuestList.h"
#include "records/InviteData.h"
#include "records/MypageData.h"
#include "save/StoredPlayer.h"
#include "tests/phone/Troubles.h"

using namespace engine;
using testing::ElementsAre;

TEST_F(Home, BringsTheDaysNewsOnceAGameDay)
{
    goHome();
    EXPECT_THAT(walkToMypage(), ElementsAre("CCBSceneLoginBonus.ccbi", "CCBSceneLoginBonusMessage.ccbi",
                                    "CCBScenePopUpInformation.ccbi", "CCBSceneQuest.ccbi", "CCBSceneMypage.ccbi"));
    // Does nothing and replies with an empty object, but counts as something the player did, so
    // the next visit leads straight to my page.
    const auto anything = [](server::User&, const server::Call&) { return server::JsonObject(); };
    ASSERT_TRUE(server.act(QNCommon::getUserId(), anything)) << "the first day's are told until he does something";
    goHome();
    EXPECT_THAT(walkToMypage(), ElementsAre("CCBSceneMypage.ccbi"));
    nextDay();
    // The list expected below ends at the mailbox: the taps of walkToMypage do not lead out of it,
    // so the walk stops after its 200 rounds without my page.
    goHome();
    // On a Thursday a key has come by mail.
    EXPECT_THAT(walkToMypage(),
        ElementsAre("CCBSceneLoginRoulette.ccbi", "CCBSceneLoginBonus.ccbi", "CCBSceneLoginBonusMessage.ccbi",
            "CCBScenePopUpInformation.ccbi", "CCBSceneFriendsMailbox.ccbi"));
}

TEST_F(Home, RefillsWhatTheMenusShow)
{
    change(R"({"savedata": {"player": {"tutorial": 90, "name": "ナギ"}},
        "guerrilladata": [{"commence_date": 1, "complete_date": 2, "serialid": "SQ1"}],
        "ticketdata": [{"commence_date": 1, "complete_date": 2, "serialid": "SQ2"}],
        "questticketlist": {"1": {"count": 3, "serialid": "SQ3"}},
        "queststartcharacter": ["CH1", "CH2"],
        "campaigndata": [{"commence_date": 1, "complete_date": 2, "type": 3, "quest_id": "Q"}],
        "powerupcampaigndata": [{"commence_date": 1, "complete_date": 2, "type": 1}],
        "mypagebanner": {"1": {"id": 7, "asort": 2, "image": "banner_news.png"}},
        "getrestriction": {"is_baner_visible": 1, "is_serial_visible": 0},
        "getnewcount": {"newfriend_count": 4, "newmail_count": 5}})");
    goHome();
    EXPECT_EQ("ナギ", storedPlayer().name);
    EXPECT_EQ("SQ1", GuerrillaQuestList::guerrillaList.at(0).serialId);
    EXPECT_EQ("SQ2", GuerrillaTicketQuestList::guerrillaTicketList.at(0).serialId);
    EXPECT_EQ(3, QuestTicketDataList::getQuestTicketCount("SQ3"));
    EXPECT_EQ(2u, QuestStartCharacterList::questStartCharacterList.size());
    EXPECT_EQ(3, CampaignDataList::questCampaignDataList.at(0).type);
    EXPECT_EQ(1, CampaignDataList::powerUpCampaignDataList.at(0).type);
    EXPECT_EQ(7, MypageBannerList::mypageBannerList.at(0).id);
    // One flag, is_baner_visible, opens both the invitation and the invitation code.
    EXPECT_TRUE(InviteData::getIsInvite() && GetInvitationData::getIsInvitationCode());
    EXPECT_FALSE(SerialCodeData::isSerialCode());
    EXPECT_EQ(4, BadgeData::getNewFriendsCount());
    EXPECT_EQ(5, BadgeData::getNewMailCount());

    change(R"({"savedata": {}})");
    goHome();
    EXPECT_EQ("ナギ", storedPlayer().name) << "an empty document takes nobody's place";
}

TEST_F(Home, ChoosesWhatThePlayerSeesFirst)
{
    // Removes or empties parts of the reply that could choose a screen, so that a row shows the
    // effect of its own news.
    static constexpr char NOTHING[] =
        R"("loginbonus": null, "loginmessagelist": null, "attention": {}, "information": {})";
    const struct {
        const char *news, *screen, *wayBack;
    } cases[] = {
        {"", "CCBSceneMypage.ccbi", ""},
        {R"("helpcount": {"friend": 0, "other": 3})", "CCBScenePopUpInformation.ccbi", ""},
        {R"("information": {"dl": "a", "announce_id": 1})", "CCBSceneInformation.ccbi", "CCBSceneMypage.ccbi"},
        {R"("information": {"dl": "a", "announce_id": 2}, "helpcount": {"friend": 1})", "CCBSceneInformation.ccbi",
            "CCBScenePopUpInformation.ccbi"},
        {R"("information": {"dl": "a", "announce_id": 2})", "CCBSceneMypage.ccbi", ""}, // seen
        {R"("information": {"dl": "a", "announce_id": 3}, "loginbonus": {"first": {"day": 1, "coin": 5}})",
            "CCBSceneLoginBonus.ccbi", "CCBSceneMypage.ccbi"},
        {R"("loginmessagelist": {"1": "どうぞ"})", "CCBSceneLoginBonusMessage.ccbi", ""},
        {R"("loginmessagelist": {"1": "どうぞ"}, "loginbonus": {"total": [{"day": 3, "coin": 5}]})",
            "CCBSceneLoginBonus.ccbi", "CCBSceneMypage.ccbi"},
    };
    // The rows depend on their order: announcement 2 is shown in the fourth and counts as seen in
    // the fifth. wayBack is the screen to follow the information: my page, or the pop-up if help
    // is waiting.
    for (const auto& [news, name, wayBack] : cases) {
        SCOPED_TRACE(news);
        // Both are static. Left from the row before, they could affect the choice or pass for this
        // row's way back.
        CCBSceneInformation::m_bBootInformation = false;
        CCBSceneInformation::m_returnSceneFile.clear();
        // A key that news repeats, such as information, stands after the empty one and overrides
        // it when parsed. The comma is added only for a row with news, or the JSON would be
        // broken.
        change(std::string("{") + NOTHING + R"(, "helpcount": {})" + (*news ? ", " : "") + news + "}");
        goHome();
        EXPECT_EQ(name, screen());
        EXPECT_EQ(wayBack, CCBSceneInformation::m_returnSceneFile);
    }
}

TEST_F(Home, TellsTheServerWhatTheMailboxHolds)
{
    static constexpr int64_t DAY = 24 * 3600;
    const auto mail = [&](int type, int64_t days, int isNew) {
        return format(R"({"mail_id": "1", "text": "", "user": {"rank": 1}, "type": %d, "time": %lld, "newmail": %d})",
            type, static_cast<long long>(stage.clock().wallMilliseconds() / 1000 - days * DAY), isNew);
    };
    std::string many = mail(2, 0, 0);
    for (int i = 1; i < 200; ++i)
        many += "," + mail(2, 0, 0);
    // count is the room left in a box of 200. Mail of type 1 is gone after 15 days but still there
    // after 13, while type 2 stays even at 99: three old ones and one of type 2 give 200 - 1 =
    // 199, and two kept mails give 198. A full box is told as -1, not 0. unread counts the new
    // mail among what is kept.
    const struct {
        std::string file;
        int count, unread; // 0: not in the request
    } cases[] = {
        {"", 0, 0},
        {"no mailbox", 0, 0},
        {"{}", 200, 0},
        {R"({"maillist": [)" + mail(1, 15, 1) + "," + mail(1, 15, 1) + "," + mail(1, 15, 1) + "," + mail(2, 99, 1)
                + "]}",
            199, 1},
        {R"({"maillist": [)" + mail(1, 13, 1) + "," + mail(3, 1, 0) + "]}", 198, 1},
        {R"({"maillist": [)" + many + "]}", -1, 0},
    };
    for (const auto& [file, count, unread] : cases) {
        Bytes bytes = file;
        // The mailbox file holds its bytes with the bits inverted, so the test writes them that
        // way.
        for (char& byte : bytes)
            byte = static_cast<char>(~byte);
        if (!file.empty())
            files::write(files::writableDirectory() + "002.bin", bytes);
        // A new watch for each row, so that at(0) is the request of this row.
        const auto requests = watch("load");
        goHome();
        const server::JsonObject& request = requests->at(0);
        EXPECT_EQ(18u, json::array(request, "cmd").size());
        EXPECT_EQ(count, json::integer(request, "count")) << file;
        EXPECT_EQ(unread, BadgeData::getNewMailCount()) << file;
    }
}

TEST_F(Home, ArrivesWhateverHappensToItsReply)
{
    for (const Trouble& trouble : TROUBLES) {
        SCOPED_TRACE(trouble.name);
        trouble.befall(server, "load");
        goHome();
        EXPECT_EQ("CCBSceneMypage.ccbi", walkToMypage().back());
    }
}

TEST_F(Home, SendsThePlayerToTheDownloadWhenThereIsSomethingNew)
{
    change(R"({"assetsList": {"files": [{"f": "period_001_new", "v": 1, "s": "1", "h": ""}]}})");
    goHome();
    EXPECT_TRUE(sees("新しいデータがあります。\nダウンロード画面へ移動\nしてください。"));
    press("OK");
    EXPECT_TRUE(reaches("CCBSceneAssetsDownload.ccbi"));
}

TEST_F(Home, LeadsToTheNextLessonOfTheTutorial)
{
    // Steps 23, 29 and 36 lie between the others: the first two lead to the same screen as 25, the
    // last to that of 30.
    const struct {
        int step;
        const char* screen;
    } lessons[] = {{10, "CCBScenePrologue.ccbi"}, {20, "CCBSceneScenario.ccbi"}, {25, "CCBSceneWarrior.ccbi"},
        {30, "CCBScenePowerUpResult.ccbi"}, {38, "CCBSceneEvolution.ccbi"}, {40, "CCBSceneEvolutionBaseSelect.ccbi"},
        {50, "CCBSceneScenario.ccbi"}, {70, "CCBSceneConnection.ccbi"}, {80, "CCBSceneWarrior.ccbi"},
        {23, "CCBSceneWarrior.ccbi"}, {29, "CCBSceneWarrior.ccbi"}, {36, "CCBScenePowerUpResult.ccbi"}};
    // Set before the loop, so that the check at the end covers the whole table: a player in the
    // tutorial goes on to his lesson without a load request.
    const auto requests = watch("load");
    for (const auto& [step, name] : lessons) {
        standIn(name);
        screenAs<CCBSceneLayer>()->setTutorialStep(step);
        goHome();
        EXPECT_EQ(name, screen()) << step;
    }
    EXPECT_TRUE(requests->empty());
}
