// The server's side of the screens, over real connections.
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "save/TeamParameter.h"
#include "tests/world/Visitor.h"

using testing::AnyOf;
using testing::Each;

namespace {

const std::string HOME =
    R"({'cmd': ['loginbonus', 'gachalayout', 'helpcount', 'attention', 'information', 'guerrilladata',
    'savedata', 'friendlist', 'campaigndata', 'powerupcampaigndata', 'laststory', 'roulette', 'getrestriction',
    'getnewcount', 'loginmessagelist', 'questticketlist', 'mypagebanner', 'queststartcharacter']})";

}

TEST_F(Visit, ANewPlayerComesToMyPageWithATeam)
{
    EXPECT_EQ(0, numberAt(call("tool/get_transitionflg"), "transition_flg"));
    call("tool/update_transitionflg", "{'transition_flg': 2}");
    EXPECT_EQ(2, numberAt(call("tool/get_transitionflg"), "transition_flg"));
    EXPECT_NE(Json(""), at(call("load/topinfo", "{'info': ['future']}"), "info.future"));

    const JsonObject reply = call("load", "{'cmd': ['savedata', 'temporarysavedata', 'runningterm', 'towerterm']}");
    EXPECT_EQ(Json(JsonObject()), at(reply, "temporarysavedata"));
    QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
    ASSERT_TRUE(save->loadSaveDataFromJsonString(at(reply, "savedata").serialize()));
    SavePlayerData player;
    save->getPlayerData(&player);
    EXPECT_EQ(user, player.usrId);
    EXPECT_EQ(1, player.rank);
    EXPECT_EQ(90, player.tutorial);
    EXPECT_EQ(player.staminaMax, numberAt(reply, "apiexecutedstamina"));
    SaveTeamData team;
    ASSERT_TRUE(save->getTeamDataFromSlotId(player.teamSlot, &team));
    for (const int card : {team.leader, team.member1, team.member2, team.member3})
        EXPECT_TRUE(save->isContainsKeyFromCharacter(QNSaveDataManager::keyOf(card)));
    EXPECT_EQ(-1, team.member4) << "no panel shows that place";

    const JsonObject home = call("load", HOME);
    for (const char* part : {"loginbonus.first.day", "helpcount.friendpt", "attention.announce_id",
             "getrestriction.is_baner_visible", "getnewcount.newmail_count", "savedata.player.coin"}) {
        EXPECT_TRUE(at(home, part).is<double>()) << part;
    }
    for (const char* list : {"guerrilladata", "campaigndata", "powerupcampaigndata", "queststartcharacter"})
        EXPECT_TRUE(at(home, list).is<picojson::array>()) << list;
}

TEST_F(Visit, PresentsComeOnceAGameDay)
{
    const int64_t coins = player("coin");
    const JsonObject first = call("load", HOME);
    EXPECT_EQ(1, numberAt(first, "loginbonus.first.day"));
    EXPECT_EQ(1, numberAt(first, "loginbonus.first.quest_ticket.月.week"));
    EXPECT_EQ(coins + numberAt(first, "loginbonus.first.coin"), numberAt(first, "savedata.player.coin"));

    // The next day begins at four in the morning in Japan.
    const struct {
        int64_t time, day;
    } cases[] = {{MONDAY, -1}, {MONDAY + 20 * HOUR - 1, -1}, {MONDAY + 20 * HOUR, 2}, {MONDAY + 2 * DAY, 3},
        {MONDAY + 4 * DAY, 1}, {MONDAY + 5 * DAY, 2}};
    for (const auto& c : cases) {
        setTime(c.time);
        const JsonObject reply = call("load", HOME);
        EXPECT_EQ(c.day, numberAt(reply, "loginbonus.first.day")) << c.time - MONDAY;
        EXPECT_EQ(c.day > 0, reply.contains("loginmessagelist"));
    }
}

TEST_F(Visit, TheWheelPaysOnceAndCanBeTurnedAgain)
{
    const auto key = [](const JsonObject& reply, const char* way) { return at(reply, way).get<std::string>(); };
    EXPECT_FALSE(call("load", HOME).contains("roulette")) << "on the first day";
    setTime(MONDAY + DAY);
    const std::string first = key(call("load", HOME), "roulette.session_key");
    EXPECT_EQ(first, key(call("load", HOME), "roulette.session_key")) << "the same wheel until it is finished";
    const int64_t stones = player("stone");

    const JsonObject again = call("roulette/retry", "{'session_key': '" + first + "'}");
    EXPECT_EQ(stones - 1, numberAt(again, "player.stone"));
    EXPECT_EQ(Json(false), at(again, "retry_enable"));
    EXPECT_EQ(Json(again), Json(call("roulette/retry", "{'session_key': '" + first + "'}"))) << "its reply was lost";
    const std::string second = key(again, "session_key");
    EXPECT_EQ(20, resultCode("roulette/retry", "{'session_key': '" + second + "'}"));

    const std::string end = "{'challenge': true, 'session_key': '" + second + "'}";
    const JsonObject won = call("roulette/finish", end);
    EXPECT_EQ(numberAt(again, "retry_result.count") * numberAt(won, "doubleup_result.times"),
        numberAt(won, "doubleup_result.count"));
    EXPECT_EQ(stones - 2 + numberAt(won, "doubleup_result.count"), numberAt(won, "player.stone"));
    call("roulette/finish", end);
    EXPECT_EQ(numberAt(won, "player.stone"), player("stone"));
    EXPECT_FALSE(call("load", HOME).contains("roulette"));
    setTime(MONDAY + 2 * DAY);
    EXPECT_TRUE(call("load", HOME).contains("roulette"));
}

TEST_F(Visit, AnAccountMovesToAnotherDeviceOnce)
{
    const std::string owner = user, oldDevice = device;
    call("update/namechange", "{'name': 'ミロ'}");
    const std::string code = at(call("tool/publishserialcode"), "serial_code").get<std::string>();
    EXPECT_LE(code.size(), 16u);
    EXPECT_EQ(67, resultCode("load/savetransitionpassword", "{'serial_code': '" + code + "', 'password': 'short'}"));
    EXPECT_EQ(1, resultCode("load/savetransitionpassword", "{'serial_code': '" + code + "', 'password': 'lantern42'}"));

    device = "7c9e6679-7425-40de-944b-e07fc1f90ae7";
    signUp();
    const std::string fresh = user;
    EXPECT_EQ(62, resultCode("load/exectransition", "{'serial_code': '" + code + "', 'password': 'lantern43'}"));
    const std::string right = "{'serial_code': '" + code + "', 'password': 'lantern42'}";
    for (const char* time : {"first", "again, for the reply was lost"}) {
        user = fresh;
        EXPECT_EQ(Json(owner), at(call("load/exectransition", right), "usrId")) << time;
    }
    user = owner;
    EXPECT_EQ(1, numberAt(call("tool/get_transitionflg"), "transition_flg"));
    call("load/exectransition_delete");
    EXPECT_EQ(2, numberAt(call("tool/get_transitionflg"), "transition_flg"));
    EXPECT_EQ(Json("ミロ"), at(call("load", "{'cmd': ['savedata']}"), "savedata.player.name"));

    device = oldDevice;
    EXPECT_EQ(73, resultCode("load"));
    device = "9b2d3c5a-1111-4222-8333-a7b8c9d0e1f2";
    signUp();
    EXPECT_EQ(62, resultCode("load/exectransition", right));
}

TEST_F(Visit, TheTutorialBeginsWithThreeCards)
{
    open(true);
    EXPECT_EQ(0, player("tutorial"));
    const JsonObject reply = call("update/new_player", R"({'player': {'name': '???', 'region': 1, 'tutorial': 10},
        'character': {'0000': {'serialid': 'CH21200000', 'lv': 1},
        '0001': {'serialid': 'CH36000003', 'lv': 14, 'exp': 7}, '0002': {'serialid': 'CH14000017', 'lv': 1}}})");
    EXPECT_EQ(14, numberAt(reply, "character.0001.lv"));
    EXPECT_EQ(1, resultCode("box/changeparty", R"({'select_party': '0000', 'changeparty': {'0000':
        {'leader': 0, 'member1': 1, 'member2': 2, 'member3': -1, 'member4': -1, 'voice': 0}}})"));
    EXPECT_EQ(10, player("tutorial"));

    // The first battle begins without the server.
    const JsonObject won =
        call("dungeon/finish", R"({'clear': 'AR10000011', 'session_key': '', 'player': {'tutorial': 20}})");
    EXPECT_GT(numberAt(won, "server_battle_result.getinfo.exp"), 0);
    EXPECT_EQ(20, player("tutorial"));
    call("update/tutorial", "{'player': {'tutorial': 90}}");
    EXPECT_EQ(90, player("tutorial"));
}

TEST_F(Visit, TheTutorialsStepsGoByTheirOrderAndNeverBack)
{
    open(true);
    const auto after = [&](int step) {
        call("update/tutorial", "{'player': {'tutorial': " + std::to_string(step) + "}}");
        return player("tutorial");
    };
    int before = 0;
    for (const int step : {10, 20, 50, 70, 80, 25, 30, 38, 40, 90}) {
        EXPECT_EQ(step, after(step));
        EXPECT_EQ(step, after(before));
        before = step;
    }
}

TEST_F(Visit, NoticesArePages)
{
    httplib::Client client("127.0.0.1", server->port());
    for (const char* path : {"index/", "gacha_detail/1", "gacha_rate/1", "tower_event/SQ4510001", "page.css"})
        EXPECT_EQ(200, client.Get(std::string("/information/") + path + "?uid=1&_native=true")->status) << path;
}

TEST_F(Visit, WrongRequestsAreRefusedAndChangeNothing)
{
    const struct {
        std::string path, body;
        int64_t code;
    } cases[] = {
        {"load", "{'cmd': ['savedata', 'everything']}", 3},
        {"load", "{'cmd': [7]}", 3},
        {"load/topinfo", "{'info': [{}]}", 3},
        {"box/changeparty", "{'select_party': '0009', 'changeparty': {}}", 3},
        {"box/changeparty",
            R"({'select_party': '0001', 'changeparty': {'0001': {'leader': -1, 'member1': -1, 'member2': -1,
                'member3': -1, 'member4': -1}}})",
            3}, // nobody leads it
        {"box/changeparty", "{'select_party': '0000', 'changeparty': {'0000': {'leader': 99}}}", 3},
        {"box/changeparty",
            R"({'select_party': '0000', 'changeparty': {'0000': {'leader': 0, 'member1': 0, 'member2': -1,
            'member3': -1, 'member4': -1}}})",
            3},
        {"box/changeparty", "{'select_party': '0000', 'changeparty': {'0000': 'all'}}", 3},
        {"update/namechange", "{'name': ''}", 42},
        {"update/namechange", "{'name': 'a=b'}", 42},
        {"update/namechange", "{'name': 'じゅうもじよりながいなまえ'}", 42},
        {"update/new_player", "{'character': {'0000': {'serialid': 'CH36000003', 'lv': 99}}}", 3},
        {"campaign/exect_invite_code", "{'invite_code': 'nobody'}", 62},
        {"load/exectransition", "{'serial_code': '', 'password': ''}", 62},
        {"load/exectransition", "{'serial_code': '100000001', 'password': ''}", 62},
        {"roulette/finish", "{'challenge': false, 'session_key': 'mine'}", 20},
        {"dungeon/start", "{'dungeon': {'floor_id': 'AR99999999', 'quest_id': 'QS1000001'}}", 3},
        {"dungeon/start", "{'dungeon': {'floor_id': 'AR10000011', 'quest_id': 'QS1010001'}}", 3},
        {"dungeon/start", "{'dungeon': {'floor_id': 'AR10100200', 'quest_id': 'QS1010001'}}", 3}, // not open yet
        {"dungeon/start", "{'dungeon': {'floor_id': 'SA42100200', 'quest_id': 'SQ4210001'}}", 3},
        {"dungeon/start", "{'dungeon': {'floor_id': 'SA41100100', 'quest_id': 'SQ4110001'}}", 9}, // needs a key
        {"dungeon/start", "{'dungeon': {'floor_id': 'SA42200100', 'quest_id': 'SQ4220001'}}", 9}, // on weekends
        {"dungeon/openticketquest", "{'serialid': 'SQ4110001'}", 89},
        {"dungeon/finish", "{'clear': 'AR10000011', 'session_key': ''}", 50},
        {"dungeon/retry", "{}", 50},
    };
    const Json before = at(call("load", "{'cmd': ['savedata']}"), "savedata");
    for (const auto& c : cases)
        EXPECT_EQ(c.code, resultCode(c.path, c.body)) << c.path << " " << c.body;
    EXPECT_EQ(before, at(call("load", "{'cmd': ['savedata']}"), "savedata"));
}
