// What quests cost and bring.
#include "records/PuzzleServerData.h"
#include "server/Grants.h"
#include "tests/server/Visit.h"

namespace {

// Talks to the server with plain requests and no game. The session key of the last start is kept
// here, because the finish has to name it.
class QuestServer : public Visit {
protected:
    JsonObject start(const std::string& area, const std::string& quest)
    {
        // The quest is named twice: once for the start itself and once in the copy of the battle,
        // from which a later load reads it back.
        const JsonObject reply = ask("dungeon/start", "{'dungeon': {'floor_id': '" + area + "', 'quest_id': '" + quest
                                                          + "'}, 'temporarysave': {'quest_id': '" + quest + "'}}");
        key = server::member<std::string>(reply, "session_key");
        return reply;
    }
    // The body of a finish. It holds the key of the latest start, so it has to be built after that
    // start.
    std::string won(const std::string& area) const { return "{'clear': '" + area + "', 'session_key': '" + key + "'}"; }
    // One whole battle. The key is reset at the end, after which the server takes no further
    // finish for it.
    JsonObject beat(const std::string& area, const std::string& quest)
    {
        start(area, quest);
        const JsonObject reply = ask("dungeon/finish", won(area));
        ask("dungeon/resetkey");
        return reply;
    }

    std::string key;
};

}

TEST_F(QuestServer, AVictoryPaysOnceAndOpensTheNextArea)
{
    const int64_t stamina = onServer("staminaMax"), coins = onServer("coin"), stones = onServer("stone");
    const JsonObject begun = start("AR10000011", "QS1000001");
    EXPECT_EQ(stamina - 1, numberAt(begun, "apiexecutedstamina"));
    PuzzleServerData battle;
    // Read with the game's own class, so a reply that the game could not understand would fail
    // here.
    battle.parse(at(begun, "server_enemy").get<JsonObject>());
    ASSERT_EQ(3u, battle.getBattleParams().size());
    EXPECT_EQ("EN000101", battle.getBattleParams()[0]->getEnemyIDs()[0]);
    EXPECT_EQ(3u, battle.getBattleRandomSeeds().size());

    const JsonObject end = ask("dungeon/finish", won("AR10000011"));
    const int64_t earned = numberAt(end, "server_battle_result.getinfo.coin");
    EXPECT_GT(earned, 0);
    EXPECT_EQ(coins + earned, numberAt(end, "server_battle_result.player.coin"));
    EXPECT_EQ(stones + 1, numberAt(end, "now_stone")) << "the quest's first clear";
    // A finish sent twice, as after a lost reply, must give the same result again and pay nothing
    // more. Only after the reset is the key refused, with code 50.
    EXPECT_EQ(at(end, "server_battle_result"), at(ask("dungeon/finish", won("AR10000011")), "server_battle_result"));
    EXPECT_EQ(coins + earned, onServer("coin"));
    ask("dungeon/resetkey");
    EXPECT_EQ(50, resultOf("dungeon/finish", won("AR10000011")));

    const JsonObject saved = ask("load", "{'cmd': ['savedata']}");
    // The area just won has state 2, and the next one has appeared with state 0.
    EXPECT_EQ(2, numberAt(saved, "savedata.areas.AR10000011.state"));
    EXPECT_EQ(0, numberAt(saved, "savedata.areas.AR10000021.state"));
    EXPECT_GE(numberAt(saved, "savedata.charLibrary.CH30100901.state"), 1) << "the player has met it";
    // The second victory in the same area brings no further stone, so the count is still one above
    // the start.
    EXPECT_EQ(stones + 1, numberAt(beat("AR10000011", "QS1000001"), "now_stone"));
}

TEST_F(QuestServer, EveryDropIsKeptOrToldAsLost)
{
    beat("AR10000011", "QS1000001"); // whose drops are fixed
    int64_t cards = 0, items = 0;
    for (int i = 0; i < 40; ++i) {
        // Two hours lie between the rounds so that stamina grows back: at 300 seconds a point,
        // 7200 seconds give up to 24.
        setTime(MONDAY + i * 2 * HOUR);
        const JsonObject before = ask("load", "{'cmd': ['savedata']}");
        const JsonObject end = i % 4 == 0 ? beat("AR10000011", "QS1000001") : beat("AR10000021", "QS1000002");
        const JsonObject after = ask("load", "{'cmd': ['savedata']}");
        const JsonObject& result = at(end, "server_battle_result").get<JsonObject>();
        for (const auto& [number, card] : at(result, "character").get<JsonObject>()) {
            // A new card must take a number that was free before, or it would replace one the
            // player owns. The save read afterwards must hold the same card under that number.
            EXPECT_FALSE(at(before, "savedata.character." + number).is<JsonObject>());
            EXPECT_EQ(at(after, "savedata.character." + number + ".serialid"), at(card.get<JsonObject>(), "serialid"));
            ++cards;
        }
        for (const Json& number : at(result, "item_index").get<picojson::array>()) {
            EXPECT_EQ(at(result, "item_save." + number.get<std::string>()),
                at(after, "savedata.item." + number.get<std::string>()));
            ++items;
        }
    }
    // Without a drop the loops above would check nothing and pass, so at least one card and one
    // item are required.
    EXPECT_GT(cards, 0);
    EXPECT_GT(items, 0);
}

TEST_F(QuestServer, ExperienceRaisesTheRankAndItsLimits)
{
    const int64_t friendPoints = onServer("friendPt");
    int64_t rank = 1;
    for (int i = 0; rank < 6; ++i) {
        // Ends the test if the experience never suffices, where the loop would otherwise run
        // forever.
        ASSERT_LT(i, 200);
        setTime(MONDAY + i * 2 * HOUR);
        const JsonObject end = beat("AR10000011", "QS1000001");
        EXPECT_EQ(rank, numberAt(end, "server_battle_result.player.rank_before"));
        const int64_t next = numberAt(end, "server_battle_result.player.rank_after");
        if (next > rank) {
            // A new rank fills the stamina up to its new limit, so both numbers agree although the
            // battle has cost some.
            EXPECT_EQ(numberAt(end, "server_battle_result.player.staminaMax"), numberAt(end, "apiexecutedstamina"));
        }
        rank = next;
    }
    EXPECT_EQ(0, numberAt(ask("load", "{'cmd': ['savedata']}"), "savedata.areas.AR19000100.state"))
        << "opens at rank 5";
    // The battles go on past rank 5 until rank 6, so a reward paid at each later victory would
    // show here as more than 200.
    EXPECT_EQ(friendPoints + 200, onServer("friendPt")) << "with its reward, once";
}

TEST_F(QuestServer, StaminaRunsOutAndGrowsBack)
{
    int64_t left = onServer("staminaMax");
    // Giving up ends the battle but does not return the stamina, so each round leaves one point
    // less. The start after the loop is refused with code 6.
    for (; left > 0; --left) {
        start("AR10000011", "QS1000001");
        ask("dungeon/escape", "{'battle_cnt': 1}");
    }
    EXPECT_EQ(6, resultOf("dungeon/start", "{'dungeon': {'floor_id': 'AR10000011', 'quest_id': 'QS1000001'}}"));
    // A point takes 300 seconds: one second earlier there is still none, and at 300 the quest can
    // begin again.
    setTime(MONDAY + 299);
    EXPECT_EQ(0, numberAt(ask("load"), "apiexecutedstamina"));
    setTime(MONDAY + 300);
    start("AR10000011", "QS1000001");
    EXPECT_NE("", key);
}

TEST_F(QuestServer, AnInterruptedBattleComesBackUntilItIsGivenUp)
{
    const JsonObject begun = start("AR10000011", "QS1000001");
    const std::string copy = "{'cmd': ['temporarysavedata']}";
    JsonObject saved = ask("load", copy);
    EXPECT_EQ(1, numberAt(saved, "temporarysavedata.state"));
    // The copy must bring back the same enemies that the start named, or the battle would go on
    // against others.
    EXPECT_EQ(at(begun, "server_enemy"), at(saved, "temporarysavedata.temporarysave.server_enemy"));
    EXPECT_EQ(Json("QS1000001"), at(saved, "temporarysavedata.temporarysave.quest_id"));

    // A continue costs a diamond, but not a second one when its reply was lost.
    const int64_t stones = onServer("stone");
    // The server knows a repeated request by its turn. The first 3 costs one stone, the second 3
    // nothing, and the 9 another, which leaves one, one and two less than before.
    for (const int64_t turn : {3, 3, 9}) {
        const std::string body = "{'temporarysave': {'battle_turn': " + std::to_string(turn) + "}}";
        EXPECT_EQ(stones - (turn == 3 ? 1 : 2), numberAt(ask("dungeon/retry", body), "now_stone"));
    }
    saved = ask("load", copy);
    EXPECT_EQ(2, numberAt(saved, "temporarysavedata.state"));
    EXPECT_EQ(9, numberAt(saved, "temporarysavedata.temporarysave.battle_turn"));

    EXPECT_EQ(1u, at(ask("dungeon/escape", "{'battle_cnt': 1}"), "encount.character").get<picojson::array>().size());
    // A second escape is answered with success too, so a lost reply does no harm, and the copy of
    // the battle stays empty.
    EXPECT_EQ(1, resultOf("dungeon/escape", "{'battle_cnt': 1}"));
    EXPECT_EQ(Json(JsonObject()), at(ask("load", copy), "temporarysavedata"));
}

// Each list of friends would read it.
TEST_F(QuestServer, KeepsNoCopyOfABattleThatIsLargerThanAnyOfTheGames)
{
    const std::string quest = "'dungeon': {'floor_id': 'AR10000011', 'quest_id': 'QS1000001'}, ";
    // The text alone has the given size; the names around it add a little more.
    const auto resultWith = [&](const char* path, size_t size) {
        return resultOf(path, "{" + quest + "'temporarysave': {'text': '" + std::string(size, 'x') + "'}}");
    };
    // The two sizes lie on either side of the limit: 99,000 characters are taken with code 1 and
    // 101,000 refused with code 3. The start comes first, so the retry has a battle to belong to.
    for (const char* path : {"dungeon/start", "dungeon/retry"}) {
        EXPECT_EQ(1, resultWith(path, 99'000)) << path;
        EXPECT_EQ(3, resultWith(path, 101'000)) << path;
    }
}

TEST_F(QuestServer, AKeyOpensItsQuestForAnHour)
{
    // These two requests bring the player his one key, as the count of 0 after the opening shows.
    ask("load", "{'cmd': ['loginbonus']}");
    ask("friend/readmailall", "{'mail': {'mail_id': '99999999999999'}}");
    EXPECT_EQ(0, numberAt(ask("dungeon/openticketquest", "{'serialid': 'SQ4110001'}"), "after_ticket.count"));
    // No key is left, yet the request succeeds, because the quest is still open and must not be
    // charged again.
    EXPECT_EQ(1, resultOf("dungeon/openticketquest", "{'serialid': 'SQ4110001'}"));
    const std::string body = "{'dungeon': {'floor_id': 'SA41100100', 'quest_id': 'SQ4110001'}}";
    EXPECT_EQ(1, resultOf("dungeon/start", body));
    // One second after the hour the same start is refused, now with code 9.
    setTime(MONDAY + HOUR + 1);
    EXPECT_EQ(9, resultOf("dungeon/start", body));
}

TEST_F(QuestServer, AnAreasAttributesAreCountedInTheTeamThatSetsOutAndItsHelper)
{
    static constexpr char ALIKE[] = "900002713", UNLIKE[] = "900005467"; // residents, by their leaders

    // The sign-up makes the new player the current one. The exchange keeps his id as the neighbour
    // and puts the first player back.
    const std::string me = user;
    signUp();
    const std::string neighbour = std::exchange(user, me);
    ASSERT_TRUE(server->act(user, server::granting("area", "AR19000200", 0)));         // asks for three
    ask("box/changeparty", R"({'select_party': '0001', 'changeparty': {'0001':
        {'leader': 0, 'member1': 1, 'member2': -1, 'member3': -1, 'member4': -1}}})"); // fire and water
    // The area asks for three attributes, and team 1 has two. A helper with one of those two does
    // not help, while one with a third does, be he a resident or another player. Team 2 fails even
    // with that neighbour, and team 9 is refused as well.
    const struct {
        int team;
        std::string helper;
        int64_t code;
    } cases[] = {
        {0, "", 1}, {1, "", 3}, {1, ALIKE, 3}, {1, UNLIKE, 1}, {1, neighbour, 1}, {2, neighbour, 3}, {9, "", 3}};
    for (const auto& [team, helper, code] : cases) {
        // Filled up each time, so that a start is refused for its team and not for stamina spent
        // in an earlier case.
        server->act(user, server::granting("stamina", "", 99));
        EXPECT_EQ(
            code, resultOf("dungeon/start", engine::format("{'dungeon': {'floor_id': 'AR19000200', 'quest_id': "
                                                           "'QS1900001'}, 'select_party': %d, 'help': {'usrId': '%s'}}",
                                                team, helper.c_str())))
            << team << " with " << helper;
    }
}

// Three helpers are named in the request, but the quest is played by one team, so only the one
// under 'help' counts: 5 points, not 5 for each name.
TEST_F(QuestServer, OneTeamEarnsThePointsOfOneHelper)
{
    const int64_t points = onServer("friendPt");
    ask("dungeon/start",
        R"({'dungeon': {'floor_id': 'AR10000011', 'quest_id': 'QS1000001'}, 'help': {'usrId': '900002713'},
        'pluralparty': {'partyhelp': {'0001': {'usrId': '900002713'}, '0002': {'usrId': '900005467'}}}})");
    EXPECT_EQ(points + 5, onServer("friendPt"));
}
