/*
 * Kills the game in the middle of a quest and checks how it finds its way back. Two copies matter:
 * the save file on the phone and the temporary data on the server. Tests bring both into a certain
 * state, call reboot and answer the questions of the loading screen. winToTheEnd then plays the
 * rest and compares the experience on the server, so a reward that is lost or given twice shows.
 * Where a reply has to be missed, the server holds, fails or refuses a call.
 */
#include "common/Json.h"
#include "engine/io/Files.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "records/DungeonSelect.h"
#include "records/MatchlessTeamsData.h"
#include "server/Values.h"
#include "tests/shop/Fighter.h"

using namespace engine;
using enum PuzzleSaveManager::State;

namespace {

class Resume : public Fighter {
protected:
    // The rest of the quest, which the server rewards once.
    void winToTheEnd()
    {
        // Must be read before the quest goes on, since the difference tells whether a reward came.
        const int64_t before = onServer("exp");
        // In these two states the server has already rewarded the quest, so finishing it must add
        // nothing more.
        const bool isRewarded = savedState() == AFTER_FINISH || savedState() == RESULT;
        ASSERT_TRUE(play("home\n expect synced"));
        EXPECT_EQ(!isRewarded, onServer("exp") > before);
        EXPECT_FALSE(files::exists(saveFile()));
    }
};

// One run for each state that can be in the save when the game dies.
class KilledAt : public Resume, public testing::WithParamInterface<PuzzleSaveManager::State> {};

TEST_P(KilledAt, TheQuestGoesOnToItsReward)
{
    const int state = GetParam();
    const auto isSaved = [&] { return savedState() == state; };
    const int64_t gems = onServer("stone");
    // Entering the battle would take the save past this state, so here the quest is only started.
    if (state == QUEST_BEGUN)
        startQuest();
    else
        enterBattle();
    const bool continues = state == CONTINUE_CHOSEN || state == CONTINUE_PAID;
    if (continues)
        lose();
    // Written directly, without a skill being used in the battle.
    if (state == SKILL_ENDED)
        PuzzleInstance::getInstance()->localSave(SKILL_ENDED);
    // If the finish went through, the save would move on to the next state before it could be
    // looked at.
    if (state == BEFORE_FINISH)
        server.refuse("dungeon/finish", 5);
    // Plays until the wanted state is in the file. The check below makes sure that it was really
    // reached and not just passed.
    playThroughErrors(continues ? "tap continue_yes\n wait 9" : "home", isSaved);
    ASSERT_TRUE(isSaved());
    frames(state == BEFORE_FINISH ? 10 : 0);

    reboot();
    ASSERT_TRUE(play("wait words 進行中のクエストデータがあります。\n tap load_confirm_yes"));
    // A quest that is already won returns to its result, the others to the battle.
    ASSERT_TRUE(reaches(state == RESULT ? SCENE_QUEST_RESULT : SCENE_PUZZLE));
    if (continues) {
        ASSERT_TRUE(waitForTurn());
        // One gem in both cases. A continue that was chosen but not paid is paid now, and one
        // already paid is not charged again.
        EXPECT_EQ(gems - 1, onServer("stone"));
    }
    winToTheEnd();
}

INSTANTIATE_TEST_SUITE_P(Saves, KilledAt,
    testing::Values(QUEST_BEGUN, BATTLE_BEGUN, TURN_ENDED, SKILL_ENDED, DRAG_ENDED, ATTACK_CALCULATED, CONTINUE_CHOSEN,
        CONTINUE_PAID, BEFORE_FINISH, AFTER_FINISH, RESULT));

TEST_F(Resume, WithoutASoundSaveTheServersCopyGoesOn)
{
    const struct {
        bool isBroken, hasContinued;
        const char *text, *button;
    } cases[] = {
        {false, false, "前回のクエストデータがあります。", "restart_yes"},
        {true, false, "前回のクエストから再開しますか？", "restart_yes"},
        {true, true, "前回のクエストの途中から再開しますか？", "restart_continue_yes"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        enterBattle();
        if (c.hasContinued) {
            lose();
            ASSERT_TRUE(play("tap continue_yes\n wait 1") && waitForTurn());
        }
        // The key of the session has to survive the kill: a different one would mean that a new
        // quest was started instead of the old one going on.
        const std::string session = DungeonSelect::sessionKey;
        // A file with nonsense in it and a missing file are told apart by the words of the
        // question.
        if (c.isBroken)
            files::write(saveFile(), "no save");
        else
            files::remove(saveFile());
        reboot();
        ASSERT_TRUE(play(format("wait words %s\n tap %s", c.text, c.button)) && waitForTurn());
        EXPECT_EQ(session, DungeonSelect::sessionKey);
        winToTheEnd();
    }
}

TEST_F(Resume, GivingItUpTakesTwoAnswersAndEndsBothCopies)
{
    startQuest();
    reboot();
    // The first attempt to delete the server's copy fails, so the player gets an error and is
    // asked again.
    server.fail("load/deletetemporary");
    // The no to the second question leads back to the first, so a single slip does not end the
    // quest. Only the repeated yes after the error gets through.
    EXPECT_TRUE(play("tap load_confirm_no\n tap del_confirm_no\n tap load_confirm_no\n tap del_confirm_yes\n"
                     "tap http_errdig_ok\n tap del_confirm_yes\n wait screen CCBSceneHome"));
    EXPECT_FALSE(files::exists(saveFile()));
    EXPECT_TRUE(json::object(ask("load", R"({"cmd": ["temporarysavedata"]})"), "temporarysavedata").empty());
}

// The server has ended the quest; the game is killed before it hears so.
TEST_F(Resume, WhatWasGivenUpStaysOverAfterAKill)
{
    const auto isOverWhenKilledAt = [&](const char* path, const std::string& lines) {
        // The server does its work but keeps the reply back. Once a reply is held, the quest is
        // over there and the game does not know it yet, which is the moment to kill it.
        server.hold(path);
        playThroughErrors(lines, [&] { return server.heldReplies() > 0; });
        reboot();
        // Released only after the reboot, so that the killed game cannot have heard it.
        server.release(path);
        // Going straight home shows that no question about the old quest comes up.
        return play("wait screen CCBSceneHome");
    };
    enterBattle();
    EXPECT_TRUE(isOverWhenKilledAt(
        "dungeon/escape", "tap pressedReturn:\n wait 0.5\n tap pressedButtonGiveup:\n tap yes\n wait 5"));
    startQuest();
    reboot();
    EXPECT_TRUE(isOverWhenKilledAt("load/deletetemporary", "tap load_confirm_no\n tap del_confirm_yes\n wait 5"));
}

TEST_F(Resume, ABrokenSaveWithoutACopyIsToldAndLeftBehind)
{
    // No quest was started, so the server has no copy to fall back on.
    files::write(saveFile(), "no save");
    reboot();
    EXPECT_TRUE(play("wait words 予期せぬエラー\n tap accidental_button_ok\n wait screen CCBSceneHome"));
}

TEST_F(Resume, TheTutorialDoesNotAsk)
{
    startQuest();
    // A player in the middle of the tutorial goes back into the battle without being asked.
    setOnServer("tutorial", 40);
    reboot();
    EXPECT_TRUE(reaches(SCENE_PUZZLE));
}

TEST_F(Resume, GemsThatWereBoughtComeBeforeTheBattle)
{
    startQuest();
    sell("quorvelline.gem.0006");
    reboot();
    // The purchase comes up after the first yes, and the question is then asked once more.
    EXPECT_TRUE(play("tap load_confirm_yes\n tap purchased_ok\n tap load_confirm_yes") && waitForTurn());
    EXPECT_EQ(16, player().stone);
}

TEST_F(Resume, AThreeTeamQuestWaitsForItsTeams)
{
    DungeonSelect::questId = "SQ4410001";
    DungeonSelect::areaId = "SA44100100";
    // Saved on the phone alone, without a start on the server, as this test is about the teams
    // only.
    PuzzleSaveManager::save(QUEST_BEGUN);
    server.answer("box/pluralparty", [calls = 0](server::User&, const server::Call&) mutable {
        server::JsonObject reply;
        // The first reply has no teams, which leads to the error the script confirms. From the
        // second on, the team 0002 has a leader.
        if (calls++ > 0)
            server::part(server::part(reply, "party"), "0002")["leader"] = json::value(3);
        return reply;
    });
    standIn(SCENE_PUZZLE);
    reboot();
    ASSERT_TRUE(play("tap load_confirm_yes\n tap http_errdig_ok") && reaches(SCENE_PUZZLE));
    // Slots count from 0, so slot 1 is the team 0002. Its members were not in the reply and read
    // as -1.
    EXPECT_EQ(3, MatchlessTeamsData::getTeamDataBySlot(1).leader);
    EXPECT_EQ(-1, MatchlessTeamsData::getTeamDataBySlot(1).member1);
}

TEST_F(Resume, SupportGetsTheSaveFirst)
{
    startQuest();
    server.answer("load", [](server::User& user, const server::Call& call) {
        // Takes the usual answer and adds the flag to it, so that the rest of the loading goes on
        // as always.
        server::JsonObject reply = server::allCalls().at("load")(user, call);
        reply["upload_flag"] = json::value(1);
        return reply;
    });
    const auto uploads = watch("tool/uploadlocaldata");
    reboot();
    EXPECT_TRUE(play("tap send_local_save_confirm_ok\n wait words 進行中のクエストデータがあります。"));
    // The upload happens once, and the question about the quest still follows it.
    ASSERT_EQ(1u, uploads->size());
    EXPECT_GT(json::text(uploads->front(), "localdata").size(), files::read(saveFile()).value().size());
}

}
