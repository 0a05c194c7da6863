/*
 * Tests the step from a chosen dungeon into its battle: which replies to "dungeon/start" are
 * accepted, and where the player ends up when the reply is lost, refused or unusable. Play scripts
 * drive the screens, watch() notes what was sent, and the running game's values are then held
 * against the stored ones. The last tests hand a walk to survivesTroubles(), which repeats it, so
 * each walk has to end where it can begin again.
 */
#include "common/Json.h"
#include "engine/core/Text.h"
#include "records/FriendList.h"
#include "tests/quest/SettingOut.h"

using DungeonStart = SettingOut;

TEST(ServerEnemies, AreTakenWholeOrNotAtAll)
{
    // In the second row "new_enemy" wins over "enemy" and is read from 1 up to the first gap, so
    // E4 is dropped because 3 is missing. Each later row spoils one thing: a second wave announced
    // but not sent, no seed, a seed as text, an enemy as a number, no enemies, no pattern or drop
    // fields.
    const std::string wave = R"("battle_pattern": "P", "drop_enemy_index": -1, "drop_type": -1)";
    const struct {
        const char *seeds, *count;
        std::string first;
        std::vector<std::string> enemies; // none: refused
    } cases[] = {
        {"[1]", "1", wave + R"(, "enemy": ["A", "B"])", {"A", "B"}},
        {"[1]", "1", wave + R"(, "enemy": ["A"], "new_enemy": {"1": "E1", "2": "E2", "4": "E4"})", {"E1", "E2"}},
        {"[1, 2]", "2", wave + R"(, "enemy": ["A"])", {}},
        {"[]", "1", wave + R"(, "enemy": ["A"])", {}},
        {R"(["1"])", "1", wave + R"(, "enemy": ["A"])", {}},
        {"[1]", "1", wave + R"(, "enemy": [7])", {}},
        {"[1]", "1", wave, {}},
        {"[1]", "1", R"("enemy": ["A"])", {}},
    };
    for (const auto& c : cases) {
        const std::string text =
            engine::format(R"({"battle_random_seed": %s, "battle_count": %s, "battle": {"1": {%s}}})", c.seeds, c.count,
                c.first.c_str());
        PuzzleServerData data;
        ASSERT_EQ(!c.enemies.empty(), data.parse(parsed(text))) << text;
        // A refused reply must leave no wave behind, not even the ones read before the fault.
        EXPECT_EQ(c.enemies.empty() ? 0 : 1, data.getBattleParams().size()) << text;
        for (const PuzzleBattleParam* battle : data.getBattleParams())
            EXPECT_EQ(c.enemies, battle->getEnemyIDs());
    }
}

TEST_F(DungeonStart, WhoseReplyIsLostGoesOnFromTheServersCopyAndCostsOnce)
{
    const auto starts = watch("dungeon/start");
    const SavePlayerData before = player();
    ASSERT_TRUE(play(std::string("open CCBSceneQuestFriendHelp\n") + CHOOSE_HELPER));
    const std::string helper = DungeonSelect::geustData->text("userId");
    // Both replies are cut, so the script presses OK twice: once for the start and once for the
    // load that follows it. The battle must then open without a second start.
    server.cut("dungeon/start");
    server.cut("load");
    ASSERT_TRUE(play("tap pressedChallenge:\n tap http_errdig_ok\n wait 0.5\n tap http_errdig_ok\n"
                     "wait screen CCBScenePuzzle"));

    EXPECT_EQ(1, starts->size());
    EXPECT_EQ(before.stamina - 1, save().getStamina());
    EXPECT_EQ(before.friendPt + 5, player().friendPt);
    EXPECT_EQ(helper, DungeonSelect::geustData->text("userId"));
    EXPECT_EQ(3, DungeonSelect::puzzleServerData->getBattleParams().size());
    // A helper who has been used is no longer on offer.
    EXPECT_EQ(0, std::ranges::count(FriendHelpList::guestList, helper, &GuestUserData::userId));
    EXPECT_TRUE(play("fight\n reach CCBSceneQuest\n expect synced"));
}

TEST_F(DungeonStart, ThatFailsLeadsWhereThePlayerCanGoOn)
{
    const std::pair<int, const char*> cases[] = {{6, "CCBSceneQuest"}, {9, "CCBSceneQuest"}, {84, "CCBSceneQuest"},
        {62, "CCBSceneHome"}, {3, "CCBSceneLoading"}};
    // Each round finishes with "home", so that the next code starts from the same place wherever
    // the last one led.
    for (const auto& [code, screen] : cases) {
        server.refuse("dungeon/start", code);
        EXPECT_TRUE(play(
            engine::format("open CCBSceneQuestStartAreaStory\n tap http_errdig_ok\n wait screen %s\n home", screen)))
            << code;
    }

    // This reply is no refusal, but it announces three battles and brings none. The player returns
    // to the start check instead of entering a puzzle.
    choose("QS1000001", "AR10000011");
    answerWith("dungeon/start", R"({"server_enemy": {"battle_count": 3}})");
    EXPECT_TRUE(play("open CCBSceneQuestStartAreaStory\n tap http_errdig_ok\n wait screen CCBSceneQuestStartCheck"));
}

TEST_F(DungeonStart, OfTheTutorialSendsNothingTheFirstTimeAndChoosesTheSecondQuestItself)
{
    const auto starts = watch("dungeon/start");
    ASSERT_TRUE(play("grant area AR10000021 0"));
    changePlayer(&SavePlayerData::tutorial, 10);
    ASSERT_TRUE(play("open CCBSceneQuestStartAreaStory\n wait screen CCBScenePuzzle"));
    EXPECT_TRUE(starts->empty());

    // From step 20 the start is sent. The game itself puts the floor and step 50 into the request
    // and leaves "help" empty; afterwards the stored step is 50 as well.
    changePlayer(&SavePlayerData::tutorial, 20);
    changePlayer(&SavePlayerData::region, 5);
    ASSERT_TRUE(play("open CCBSceneQuestStartAreaStory\n wait screen CCBScenePuzzle"));
    ASSERT_EQ(1, starts->size());
    EXPECT_EQ(50, json::integer(starts->front(), "tutorial"));
    EXPECT_EQ("AR10000021", json::text(json::object(starts->front(), "dungeon"), "floor_id"));
    EXPECT_TRUE(json::object(starts->front(), "help").empty());
    EXPECT_EQ(50, player().tutorial);

    server.refuse("dungeon/start", 6);
    EXPECT_TRUE(play("open CCBSceneQuestStartAreaStory\n tap http_errdig_ok\n wait screen CCBSceneScenario"))
        << "back to the lesson, not to the map";
}

using StartTroubles = SettingOut;

TEST_F(StartTroubles, OfTheHelperList)
{
    survivesTroubles({.lines = "tap pressedReloadButton:\n wait text \"+5pt\"",
        .paths = {"load/userfriendlist"},
        .before = TO_HELPERS});
}

// The story before the battle is where this walk can end without a fight.
TEST_F(StartTroubles, OfTheCheck)
{
    // One tap leads to both requests, and the troubles befall each of them in turn.
    choose("QS1010001", "AR10100100");
    DungeonSelect::requestPlayFirstScenario = true;
    survivesTroubles({.lines = "tap pressedChallenge:\n wait screen CCBSceneScenario 10\n open CCBSceneMypage",
        .paths = {"dungeon/stepanime", "box/changeparty"},
        .before = "open CCBSceneQuestStartCheck"});
}

TEST_F(StartTroubles, OfTheStart)
{
    // Every round spends stamina, hence the grant beforehand. Retreating ends the battle without a
    // fight and leads back to the quest screen, from where the next round can set out.
    survivesTroubles(
        {.lines = "tap pressedChallenge:\n wait screen CCBScenePuzzle 10\n"
                  "wait 6\n tap pressedReturn:\n wait 0.5\n tap 撤退する\n tap はい\n reach CCBSceneQuest 10",
            .paths = {"dungeon/start"},
            .before = std::string("grant stamina 20\n") + TO_HELPERS + CHOOSE_HELPER});
}
