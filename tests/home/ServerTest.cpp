/*
 * Sends the home screen's requests to the test server and checks the replies, mostly with setTime
 * moving the clock to another game day. A load with HOME may grant the daily presents and offer a
 * wheel; both are state on the server. The presents are told again with each load until
 * roulette/finish, if there is a wheel, and then goods/getall have been sent, so the order of
 * requests in a test matters. MONDAY is eight in the morning in Japan, twenty hours before the
 * next game day begins.
 */
#include "framework/QNSaveDataManager.h"
#include "protocol/Campaigns.h"
#include "records/CampaignDataList.h"
#include "tests/server/Visit.h"

namespace {

// Being asked for does not mean being answered: loginbonus, loginmessagelist and roulette are left
// out of the reply when there is nothing to tell.
const std::string HOME =
    R"({'cmd': ['loginbonus', 'gachalayout', 'helpcount', 'attention', 'information', 'guerrilladata',
    'savedata', 'friendlist', 'campaigndata', 'powerupcampaigndata', 'laststory', 'roulette', 'getrestriction',
    'getnewcount', 'loginmessagelist', 'questticketlist', 'mypagebanner', 'queststartcharacter']})";

class HomeServer : public Visit {
protected:
    // What follows the home screen's reply: the wheel, if there is one, and something on my page.
    void passTheWheel(const JsonObject& home)
    {
        // This is sent even if the reply had no wheel, as on the first day. It has to come before
        // goods/getall, which does not settle the presents while a wheel is still open.
        ask("roulette/finish", "{'session_key': " + at(home, "roulette.session_key").serialize() + "}");
        ask("goods/getall");
    }
};

}

TEST_F(HomeServer, ANewPlayerComesToMyPageWithATeam)
{
    EXPECT_EQ(0, numberAt(ask("tool/get_transitionflg"), "transition_flg"));
    ask("tool/update_transitionflg", "{'transition_flg': 2}");
    EXPECT_EQ(2, numberAt(ask("tool/get_transitionflg"), "transition_flg"));
    EXPECT_NE(Json(""), at(ask("load/topinfo", "{'info': ['future']}"), "info.future"));

    const JsonObject reply = ask("load", "{'cmd': ['savedata', 'temporarysavedata', 'runningterm', 'towerterm']}");
    EXPECT_EQ(Json(JsonObject()), at(reply, "temporarysavedata"));
    QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
    // The reply goes through the game's own save parser, so the checks below see what the game
    // would see.
    ASSERT_TRUE(save->loadSaveDataFromJsonString(at(reply, "savedata").serialize()));
    SavePlayerData player;
    save->getPlayerData(&player);
    EXPECT_EQ(user, player.usrId);
    EXPECT_EQ(1, player.rank);
    EXPECT_EQ(90, player.tutorial);
    EXPECT_EQ(player.staminaMax, numberAt(reply, "apiexecutedstamina"));
    SaveTeamData team;
    ASSERT_TRUE(save->getTeamDataFromSlotId(player.teamSlot, &team));
    // Every filled place must name a card that the player owns, or the team would point at nothing
    // in the save.
    for (const int card : {team.leader, team.member1, team.member2, team.member3})
        EXPECT_TRUE(save->isContainsKeyFromCharacter(QNSaveDataManager::keyOf(card)));
    EXPECT_EQ(-1, team.member4) << "no panel shows that place";

    const JsonObject home = ask("load", HOME);
    // picojson counts any number as a double, so this asks for a numeric field and not for a
    // fraction.
    for (const char* part : {"loginbonus.first.day", "helpcount.friendpt", "attention.announce_id",
             "getrestriction.is_baner_visible", "getnewcount.newmail_count", "savedata.player.coin"}) {
        EXPECT_TRUE(at(home, part).is<double>()) << part;
    }
    for (const char* list : {"guerrilladata", "campaigndata", "powerupcampaigndata", "queststartcharacter"})
        EXPECT_TRUE(at(home, list).is<picojson::array>()) << list;
}

TEST_F(HomeServer, PresentsComeOnceAGameDay)
{
    // Read before the first load, because that load already pays: the savedata in its reply
    // includes the coins of the presents.
    const int64_t coins = onServer("coin");
    const JsonObject first = ask("load", HOME);
    EXPECT_EQ(1, numberAt(first, "loginbonus.first.day"));
    EXPECT_EQ(1, numberAt(first, "loginbonus.first.quest_ticket.月.week"));
    EXPECT_EQ(coins + numberAt(first, "loginbonus.first.coin"), numberAt(first, "savedata.player.coin"));
    passTheWheel(first);

    // The next day begins at four in the morning in Japan. When the clock goes back, the last visit was today's; a step
    // across the border of two days brings nothing twice.
    const struct {
        // A day of -1 means a reply without presents. Monday to Wednesday give 1, 2 and 3;
        // Thursday is missed, so Friday, MONDAY + 4 * DAY, starts again at 1 and Saturday gives 2.
        // Going back to MONDAY - 9 * DAY brings nothing but counts as a visit, so the day after it
        // continues from 2 to 3.
        int64_t time, day;
    } cases[] = {{MONDAY, -1}, {MONDAY + 20 * HOUR - 1, -1}, {MONDAY + 20 * HOUR, 2}, {MONDAY + 2 * DAY, 3},
        {MONDAY + 4 * DAY, 1}, {MONDAY + 5 * DAY, 2}, {MONDAY + 4 * DAY, -1}, {MONDAY + 5 * DAY, -1},
        {MONDAY - 9 * DAY, -1}, {MONDAY - 8 * DAY, 3}};
    for (const auto& c : cases) {
        setTime(c.time);
        const JsonObject reply = ask("load", HOME);
        EXPECT_EQ(c.day, numberAt(reply, "loginbonus.first.day")) << c.time - MONDAY;
        EXPECT_EQ(c.day > 0, reply.contains("loginmessagelist"));
        passTheWheel(reply);
    }

    // Eight in the morning plus 17 hours is Tuesday by the calendar, but the game day lasts until
    // four, so the ticket is still Monday's.
    setTime(MONDAY + 7 * DAY + 17 * HOUR);
    EXPECT_EQ(1, numberAt(ask("load", HOME), "loginbonus.first.quest_ticket.月.week")) << "at one in the night";
}

// The game may have been closed on the way to the sheet, or the reply was lost.
TEST_F(HomeServer, TheDaysPresentsAreToldUntilThePlayerMustHaveSeenThem)
{
    const JsonObject first = ask("load", HOME);
    // Taken after the first load, so the presents are already in it. The same amount after another
    // load shows that telling them again does not pay them again.
    const int64_t coins = onServer("coin");
    const auto isToldAgain = [&](const JsonObject& as) {
        const JsonObject reply = ask("load", HOME);
        return at(reply, "loginbonus") == at(as, "loginbonus")
               && at(reply, "loginmessagelist") == at(as, "loginmessagelist");
    };
    EXPECT_TRUE(isToldAgain(first));
    EXPECT_EQ(coins, onServer("coin"));
    ask("goods/getall");
    EXPECT_FALSE(ask("load", HOME).contains("loginbonus"));

    setTime(MONDAY + DAY);
    const JsonObject second = ask("load", HOME);
    // On the second day there is a wheel, so this request alone is no sign that the player has
    // seen the sheet.
    ask("goods/getall");
    EXPECT_TRUE(isToldAgain(second)) << "the wheel comes first";
    passTheWheel(second);
    EXPECT_FALSE(ask("load", HOME).contains("loginbonus"));
}

// The game asks for its campaigns once a game day.
TEST_F(HomeServer, TheGameKnowsTheCampaignsBeyondMidnight)
{
    // Saturday at eight plus 16 hours is the midnight that begins Sunday. The load comes a minute
    // earlier, and its reply must already hold what starts at midnight, since the game will not
    // ask again before four.
    const int64_t sunday = MONDAY + 5 * DAY + 16 * HOUR;
    setTime(sunday - 60);
    const JsonObject reply = ask("load", HOME);
    const Json::array& quests = at(reply, "campaigndata").get<Json::array>();
    CampaignDataList::parseQuestCampaignData(quests);
    CampaignDataList::parsePowerUpCampaignData(at(reply, "powerupcampaigndata").get<Json::array>());

    const std::string& daily = quests.at(0).get("quest_id").get<std::string>();
    for (const int64_t time : {sunday - 60, sunday + 60}) {
        EXPECT_EQ(CAMPAIGN_HALF_STAMINA, CampaignDataList::checkQuestCampaignType(daily, time));
        EXPECT_EQ(time < sunday ? -1 : GROWTH_TWICE_SKILL_EXP, CampaignDataList::checkPowerUpCampaignType(time));
    }
}

TEST_F(HomeServer, TheWheelPaysOnceAndCanBeTurnedAgain)
{
    const auto key = [](const JsonObject& reply, const char* way) { return at(reply, way).get<std::string>(); };
    EXPECT_FALSE(ask("load", HOME).contains("roulette")) << "on the first day";
    setTime(MONDAY + DAY);
    const std::string first = key(ask("load", HOME), "roulette.session_key");
    EXPECT_EQ(first, key(ask("load", HOME), "roulette.session_key")) << "the same wheel until it is finished";
    const int64_t stones = onServer("stone");

    const JsonObject again = ask("roulette/retry", "{'session_key': '" + first + "'}");
    EXPECT_EQ(stones - 1, numberAt(again, "player.stone"));
    EXPECT_EQ(Json(false), at(again, "retry_enable"));
    // The used key must bring the very same reply, with the same count of stones, so a repeated
    // request costs nothing more.
    EXPECT_EQ(Json(again), Json(ask("roulette/retry", "{'session_key': '" + first + "'}"))) << "its reply was lost";
    const std::string second = key(again, "session_key");
    EXPECT_EQ(20, resultOf("roulette/retry", "{'session_key': '" + second + "'}"));

    const std::string end = "{'challenge': true, 'session_key': '" + second + "'}";
    const JsonObject won = ask("roulette/finish", end);
    EXPECT_EQ(numberAt(again, "retry_result.count") * numberAt(won, "doubleup_result.times"),
        numberAt(won, "doubleup_result.count"));
    // The retry took one stone and the challenge takes two more. With 10 stones at first, a count
    // of 3 and times of 2 pay 6, which leaves 10 - 3 + 6 = 13.
    EXPECT_EQ(stones - 3 + numberAt(won, "doubleup_result.count"), numberAt(won, "player.stone"));
    ask("roulette/finish", end);
    EXPECT_EQ(numberAt(won, "player.stone"), onServer("stone"));
    EXPECT_FALSE(ask("load", HOME).contains("roulette"));
    setTime(MONDAY + 2 * DAY);
    EXPECT_TRUE(ask("load", HOME).contains("roulette"));
}

TEST_F(HomeServer, TheWheelComesBackTheDayAfterTheClockWentBack)
{
    for (const int day : {0, 1}) {
        setTime(MONDAY + day * DAY);
        const JsonObject reply = ask("load", HOME);
        if (day == 1)
            ask("roulette/finish", "{'session_key': " + at(reply, "roulette.session_key").serialize() + "}");
    }
    // The wheel of day 1 is finished. Day -30 offers none but becomes the last visit, so day -29
    // is a new day after it and has a wheel again.
    for (const int day : {1, -30, -29}) {
        setTime(MONDAY + day * DAY);
        EXPECT_EQ(day == -29, ask("load", HOME).contains("roulette")) << day;
    }
}

TEST_F(HomeServer, NoticesArePages)
{
    httplib::Client client = clientOf(*server);
    for (const char* path : {"index/", "gacha_detail/1", "gacha_rate/1", "tower_event/SQ4510001", "page.css"})
        EXPECT_EQ(200, client.Get(std::string("/information/") + path + "?uid=1&_native=true")->status) << path;
}
