#include "tests/server/Visit.h"

using BootServer = Visit;

TEST_F(BootServer, AnAccountMovesToAnotherDeviceOnce)
{
    const std::string owner = user, oldDevice = device;
    ask("update/namechange", "{'name': 'ミロ'}");
    const std::string code = at(ask("tool/publishserialcode"), "serial_code").get<std::string>();
    EXPECT_LE(code.size(), 16u);
    EXPECT_EQ(67, resultOf("load/savetransitionpassword", "{'serial_code': '" + code + "', 'password': 'short'}"));
    EXPECT_EQ(1, resultOf("load/savetransitionpassword", "{'serial_code': '" + code + "', 'password': 'lantern42'}"));

    device = "7c9e6679-7425-40de-944b-e07fc1f90ae7";
    signUp();
    const std::string fresh = user;
    EXPECT_EQ(62, resultOf("load/exectransition", "{'serial_code': '" + code + "', 'password': 'lantern43'}"));
    const std::string right = "{'serial_code': '" + code + "', 'password': 'lantern42'}";
    for (const char* time : {"first", "again, for the reply was lost"}) {
        user = fresh;
        EXPECT_EQ(Json(owner), at(ask("load/exectransition", right), "usrId")) << time;
    }
    user = owner;
    EXPECT_EQ(1, numberAt(ask("tool/get_transitionflg"), "transition_flg"));
    ask("load/exectransition_delete");
    EXPECT_EQ(2, numberAt(ask("tool/get_transitionflg"), "transition_flg"));
    EXPECT_EQ(Json("ミロ"), at(ask("load", "{'cmd': ['savedata']}"), "savedata.player.name"));

    device = oldDevice;
    EXPECT_EQ(73, resultOf("load"));
    device = "9b2d3c5a-1111-4222-8333-a7b8c9d0e1f2";
    signUp();
    EXPECT_EQ(62, resultOf("load/exectransition", right));
}

TEST_F(BootServer, TheTutorialBeginsWithThreeCards)
{
    open(true);
    EXPECT_EQ(0, onServer("tutorial"));
    const JsonObject reply = ask("update/new_player", R"({'player': {'name': '???', 'region': 1, 'tutorial': 10},
        'character': {'0000': {'serialid': 'CH21200000', 'lv': 1},
        '0001': {'serialid': 'CH36000003', 'lv': 14, 'exp': 7}, '0002': {'serialid': 'CH14000017', 'lv': 1}}})");
    EXPECT_EQ(14, numberAt(reply, "character.0001.lv"));
    EXPECT_EQ(1, resultOf("box/changeparty", R"({'select_party': '0000', 'changeparty': {'0000':
        {'leader': 0, 'member1': 1, 'member2': 2, 'member3': -1, 'member4': -1, 'voice': 0}}})"));
    EXPECT_EQ(10, onServer("tutorial"));

    // The first battle begins without the server.
    const JsonObject won =
        ask("dungeon/finish", R"({'clear': 'AR10000011', 'session_key': '', 'player': {'tutorial': 20}})");
    EXPECT_GT(numberAt(won, "server_battle_result.getinfo.exp"), 0);
    EXPECT_EQ(20, onServer("tutorial"));
    ask("update/tutorial", "{'player': {'tutorial': 90}}");
    EXPECT_EQ(90, onServer("tutorial"));
}

TEST_F(BootServer, TheTutorialsStepsGoByTheirOrderAndNeverBack)
{
    open(true);
    const auto after = [&](int step) {
        ask("update/tutorial", "{'player': {'tutorial': " + std::to_string(step) + "}}");
        return onServer("tutorial");
    };
    int before = 0;
    for (const int step : {10, 20, 50, 70, 80, 25, 30, 38, 40, 90}) {
        EXPECT_EQ(step, after(step));
        EXPECT_EQ(step, after(before));
        before = step;
    }
}

TEST_F(BootServer, TheFirstCardsAreTheSameWhateverTheRequestClaims)
{
    open(true);
    const std::string best = "{'serialid': 'CH36000003', 'lv': 999, 'exp': 1e12}";
    const JsonObject reply =
        ask("update/new_player", "{'character': {'0000': " + best + ", '0001': " + best + ", '0002': " + best + "}}");
    EXPECT_EQ(Json("CH21200000"), at(reply, "character.0000.serialid"));
    EXPECT_EQ(Json("CH14000017"), at(reply, "character.0002.serialid"));
    EXPECT_EQ(1, numberAt(reply, "character.0002.lv"));
    EXPECT_LT(numberAt(reply, "character.0001.lv"), 100);
    EXPECT_LT(numberAt(reply, "character.0001.exp"), 100'000'000);
}

TEST_F(BootServer, EachBattleOfTheTutorialIsWonOnceAlsoWhenTheRequestNamesNoStep)
{
    open(true);
    ask("update/new_player");
    const std::string first = "{'clear': 'AR10000011', 'session_key': ''}";
    EXPECT_EQ(1, resultOf("dungeon/finish", first));
    ask("dungeon/resetkey");
    EXPECT_EQ(50, resultOf("dungeon/finish", first)) << "only that one needs no start";

    const auto gemsOfTheSecond = [&] {
        const JsonObject begun =
            ask("dungeon/start", "{'tutorial': 50, 'dungeon': {'floor_id': 'AR10000021', 'quest_id': 'QS1000002'}}");
        const std::string won = "{'clear': 'AR10000021', 'session_key': '" + at(begun, "session_key").to_str() + "'}";
        return numberAt(ask("dungeon/finish", won), "server_battle_result.getinfo.stone");
    };
    EXPECT_GE(gemsOfTheSecond(), 4);
    EXPECT_EQ(0, gemsOfTheSecond());
}
