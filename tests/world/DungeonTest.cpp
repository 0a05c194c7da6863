// What quests cost and bring.
#include "records/PuzzleServerData.h"
#include "tests/world/Visitor.h"

namespace {

// Sends the calls of a quest in the order the game does: start, finish, then reset the key. The
// session key of the latest start is kept between them.
class Quests : public Visit {
protected:
    JsonObject start(const std::string& area, const std::string& quest)
    {
        const JsonObject reply = call("dungeon/start", "{'dungeon': {'floor_id': '" + area + "', 'quest_id': '" + quest
                                                           + "'}, 'temporarysave': {'quest_id': '" + quest + "'}}");
        key = server::member<std::string>(reply, "session_key");
        return reply;
    }
    // Uses the key of the last start(), so that has to come first and be for the same area.
    std::string won(const std::string& area) const { return "{'clear': '" + area + "', 'session_key': '" + key + "'}"; }
    // A whole won quest. Resetting the key at the end closes the session, so the next start is a
    // new battle; the reply returned is that of the finish.
    JsonObject beat(const std::string& area, const std::string& quest)
    {
        start(area, quest);
        const JsonObject reply = call("dungeon/finish", won(area));
        call("dungeon/resetkey");
        return reply;
    }

    std::string key;
};

}

TEST_F(Quests, AVictoryPaysOnceAndOpensTheNextArea)
{
    const int64_t stamina = player("staminaMax"), coins = player("coin"), stones = player("stone");
    const JsonObject begun = start("AR10000011", "QS1000001");
    // This area costs one point of stamina.
    EXPECT_EQ(stamina - 1, numberAt(begun, "apiexecutedstamina"));
    PuzzleServerData battle;
    battle.parse(at(begun, "server_enemy").get<JsonObject>());
    ASSERT_EQ(3u, battle.getBattleParams().size());
    EXPECT_EQ("EN000101", battle.getBattleParams()[0]->getEnemyIDs()[0]);
    EXPECT_EQ(3u, battle.getBattleRandomSeeds().size());

    const JsonObject end = call("dungeon/finish", won("AR10000011"));
    const int64_t earned = numberAt(end, "server_battle_result.getinfo.coin");
    EXPECT_GT(earned, 0);
    EXPECT_EQ(coins + earned, numberAt(end, "server_battle_result.player.coin"));
    EXPECT_EQ(stones + 1, numberAt(end, "now_stone")) << "the quest's first clear";
    // The same finish sent again, as after a lost reply, gets the same result but pays no second
    // time. Once the key is reset, it is refused with 50.
    EXPECT_EQ(at(end, "server_battle_result"), at(call("dungeon/finish", won("AR10000011")), "server_battle_result"));
    EXPECT_EQ(coins + earned, player("coin"));
    call("dungeon/resetkey");
    EXPECT_EQ(50, resultCode("dungeon/finish", won("AR10000011")));

    const JsonObject saved = call("load", "{'cmd': ['savedata']}");
    // State 2 is an area that has been won, 0 one that is open but not yet won.
    EXPECT_EQ(2, numberAt(saved, "savedata.areas.AR10000011.state"));
    EXPECT_EQ(0, numberAt(saved, "savedata.areas.AR10000021.state"));
    EXPECT_GE(numberAt(saved, "savedata.charLibrary.CH30100901.state"), 1) << "the player has met it";
    // Winning again brings no second diamond for the first clear.
    EXPECT_EQ(stones + 1, numberAt(beat("AR10000011", "QS1000001"), "now_stone"));
}

TEST_F(Quests, EveryDropIsKeptOrToldAsLost)
{
    beat("AR10000011", "QS1000001"); // whose drops are fixed
    int64_t cards = 0, items = 0;
    for (int i = 0; i < 40; ++i) {
        // Two hours between battles let the stamina grow back, so that none of the 40 starts is
        // refused for lack of it.
        setTime(MONDAY + i * 2 * HOUR);
        const JsonObject before = call("load", "{'cmd': ['savedata']}");
        // Every fourth battle, ten in all, is in the first area, the other thirty in the second.
        const JsonObject end = i % 4 == 0 ? beat("AR10000011", "QS1000001") : beat("AR10000021", "QS1000002");
        const JsonObject after = call("load", "{'cmd': ['savedata']}");
        const JsonObject& result = at(end, "server_battle_result").get<JsonObject>();
        for (const auto& [number, card] : at(result, "character").get<JsonObject>()) {
            // A new card must get a number that no card had before the battle, and be saved under
            // it with the same serial id.
            EXPECT_FALSE(at(before, "savedata.character." + number).is<JsonObject>());
            EXPECT_EQ(at(after, "savedata.character." + number + ".serialid"), at(card.get<JsonObject>(), "serialid"));
            ++cards;
        }
        for (const Json& number : at(result, "item_index").get<picojson::array>()) {
            // The result names the slots that changed, and the content it tells for each must be
            // what the save then has.
            EXPECT_EQ(at(result, "item_save." + number.get<std::string>()),
                at(after, "savedata.item." + number.get<std::string>()));
            ++items;
        }
    }
    // Without at least one card and one item the checks in the loops would never have run.
    EXPECT_GT(cards, 0);
    EXPECT_GT(items, 0);
}

TEST_F(Quests, ExperienceRaisesTheRankAndItsLimits)
{
    const int64_t friendPoints = player("friendPt");
    int64_t rank = 1;
    // Goes on past rank 5, so that a reward given again at the next rank would show in the friend
    // points.
    for (int i = 0; rank < 6; ++i) {
        // Stops the test if experience no longer raises the rank, instead of letting it run for
        // ever.
        ASSERT_LT(i, 200);
        setTime(MONDAY + i * 2 * HOUR);
        const JsonObject end = beat("AR10000011", "QS1000001");
        EXPECT_EQ(rank, numberAt(end, "server_battle_result.player.rank_before"));
        const int64_t next = numberAt(end, "server_battle_result.player.rank_after");
        if (next > rank) {
            // A new rank fills the stamina up to its new maximum.
            EXPECT_EQ(numberAt(end, "server_battle_result.player.staminaMax"), numberAt(end, "apiexecutedstamina"));
        }
        rank = next;
    }
    EXPECT_EQ(0, numberAt(call("load", "{'cmd': ['savedata']}"), "savedata.areas.AR19000100.state"))
        << "opens at rank 5";
    EXPECT_EQ(friendPoints + 200, player("friendPt")) << "with its reward, once";
}

TEST_F(Quests, StaminaRunsOutAndGrowsBack)
{
    int64_t left = player("staminaMax");
    // Each start takes one point and the clock is not moved, so after staminaMax rounds nothing is
    // left. Escaping ends the battle without giving the point back.
    for (; left > 0; --left) {
        start("AR10000011", "QS1000001");
        call("dungeon/escape", "{'battle_cnt': 1}");
    }
    EXPECT_EQ(6, resultCode("dungeon/start", "{'dungeon': {'floor_id': 'AR10000011', 'quest_id': 'QS1000001'}}"));
    // A point takes 300 seconds to grow: one second earlier there is still none, and then exactly
    // enough for a start.
    setTime(MONDAY + 299);
    EXPECT_EQ(0, numberAt(call("load"), "apiexecutedstamina"));
    setTime(MONDAY + 300);
    start("AR10000011", "QS1000001");
    EXPECT_NE("", key);
}

TEST_F(Quests, AnInterruptedBattleComesBackUntilItIsGivenUp)
{
    const JsonObject begun = start("AR10000011", "QS1000001");
    const std::string ask = "{'cmd': ['temporarysavedata']}";
    JsonObject saved = call("load", ask);
    // State 1 is a battle that was begun; after a continue it is 2.
    EXPECT_EQ(1, numberAt(saved, "temporarysavedata.state"));
    EXPECT_EQ(at(begun, "server_enemy"), at(saved, "temporarysavedata.temporarysave.server_enemy"));
    EXPECT_EQ(Json("QS1000001"), at(saved, "temporarysavedata.temporarysave.quest_id"));

    // A continue costs a diamond, but not a second one when its reply was lost.
    const int64_t stones = player("stone");
    // The turn tells a repeated call from a new one. The second 3 is the first call again and
    // leaves the count at stones - 1, while 9 is another continue and makes it stones - 2.
    for (const int64_t turn : {3, 3, 9}) {
        const std::string body = "{'temporarysave': {'battle_turn': " + std::to_string(turn) + "}}";
        EXPECT_EQ(stones - (turn == 3 ? 1 : 2), numberAt(call("dungeon/retry", body), "now_stone"));
    }
    saved = call("load", ask);
    EXPECT_EQ(2, numberAt(saved, "temporarysavedata.state"));
    EXPECT_EQ(9, numberAt(saved, "temporarysavedata.temporarysave.battle_turn"));

    EXPECT_EQ(1u, at(call("dungeon/escape", "{'battle_cnt': 1}"), "encount.character").get<picojson::array>().size());
    // Escaping twice is accepted too, with the code 1 that a start within the key's hour also
    // gets. After it the saved battle is an empty object.
    EXPECT_EQ(1, resultCode("dungeon/escape", "{'battle_cnt': 1}"));
    EXPECT_EQ(Json(JsonObject()), at(call("load", ask), "temporarysavedata"));
}

TEST_F(Quests, AKeyOpensItsQuestForAnHour)
{
    // The login bonus comes by mail, and reading the mail puts the key into the player's hands.
    call("load", "{'cmd': ['loginbonus']}");
    call("friend/readmailall", "{'mail': {'mail_id': '99999999999999'}}");
    // The only key is used up, so the count falls to 0. Opening again while the quest is open is
    // still accepted and needs no second key.
    EXPECT_EQ(0, numberAt(call("dungeon/openticketquest", "{'serialid': 'SQ4110001'}"), "after_ticket.count"));
    EXPECT_EQ(1, resultCode("dungeon/openticketquest", "{'serialid': 'SQ4110001'}"));
    const std::string body = "{'dungeon': {'floor_id': 'SA41100100', 'quest_id': 'SQ4110001'}}";
    EXPECT_EQ(1, resultCode("dungeon/start", body));
    // One second after the hour the same start is refused with 9.
    setTime(MONDAY + HOUR + 1);
    EXPECT_EQ(9, resultCode("dungeon/start", body));
}
