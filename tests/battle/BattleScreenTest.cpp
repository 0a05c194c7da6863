/*
 * Plays battles on the game's own screen, through scripts of taps and raw finger touches, against
 * a server that a test can hold, refuse or fail. A test usually starts with into(), which ends at
 * the player's first turn, and goes on with WIN, CONTINUE or GIVE_UP, which start from such a
 * turn. It then compares what the watched calls carried, what the player owns and which screen has
 * come. The helpers reach the running battle through PuzzleInstance, so battle() may be called
 * only while one exists.
 */
#include "ccb/scene/battle/CCBScenePuzzle.h"
#include "common/Json.h"
#include "desktop/play/Finder.h"
#include "engine/io/Files.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSkillEffect.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"
#include "records/PuzzleReward.h"
#include "records/PuzzleServerData.h"
#include "server/Calls.h"
#include "tests/battle/Battle.h"
#include "tests/phone/Playing.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

PuzzleManager& battle()
{
    return *PuzzleInstance::getInstance();
}

// Null without a battle, and also when the root is some other screen while a battle exists.
CCBScenePuzzle* battleScreen()
{
    return PuzzleInstance::getInstance() ? dynamic_cast<CCBScenePuzzle*>(finder::screenRoot()) : nullptr;
}

// Gives -1 without a battle screen, so that conditions built on it can be polled on other screens
// too.
int step()
{
    return battleScreen() ? battleScreen()->getStep() : -1;
}

// The step is compared first: without a battle screen it is -1, and the rest, which dereferences
// the battle, is not evaluated. The later checks rule out a turn whose drops still move or whose
// enemies are all beaten.
bool isPlayersTurn()
{
    return step() == PuzzleSteps::PLAYER_TURN && battle().isPuzzleTouchAble() && !Unit::getTouchOneActionEnd()
           && battle().getUnitManager()->isAllUnitState(Unit::IDLE) && !battle().getEnemyTeam()->checkAllHpZero();
}

// Short cuts for lines

Script::Step chooseArea(Script&, const Script::Words& words)
{
    MasterAreaData area;
    QNMasterDataManager::sharedMasterDataManager()->getAreaCommonData(words[0], &area);
    // Has to come before the assignments, as it clears the record that they fill.
    DungeonSelect::clear();
    DungeonSelect::areaId = words[0];
    DungeonSelect::questId = area.quest_id;
    return nullptr;
}

Script::Step awaitTurn(Script& script, const Script::Words&)
{
    script.setLimit(60);
    return isPlayersTurn;
}

Script::Step fall(Script& script, const Script::Words&)
{
    script.setLimit(60);
    // Polled until it holds. Ten times the full HP is a deadly blow whatever the team has left.
    // Setting the step to REWARDS ends the player's turn, so the next poll does not strike again,
    // and the battle goes on by itself to the question.
    return [] {
        if (isPlayersTurn()) {
            battle().getMyTeam()->addDamage(1, battle().getMyTeam()->getHpMax() * 10, 0);
            battleScreen()->setStep(PuzzleSteps::REWARDS);
        }
        return step() == PuzzleSteps::ASK_TO_CONTINUE;
    };
}

// To the tip after the victory
Script::Step fellEnemies(Script& script, const Script::Words&)
{
    script.setLimit(120);
    // Each enemy takes just the HP it has left. With all at zero isPlayersTurn() is false, so a
    // wave is struck once; when the next wave gives the turn back, the same condition fells that
    // one too. One "fell" thus plays through all waves.
    return [] {
        if (isPlayersTurn()) {
            for (const auto& enemy : battle().getEnemyTeam()->getEnemyMons())
                enemy->addDamage(enemy->getHp());
        }
        return step() == PuzzleSteps::SHOW_VICTORY;
    };
}

const Script::Commands commands{
    {"choose", 1, 1, chooseArea}, {"turn", 0, 0, awaitTurn}, {"fall", 0, 0, fall}, {"fell", 0, 0, fellEnemies}};

constexpr char FIRST_AREA[] = "AR10100100";

// Ends with a line break, so that a test can append its next commands directly. The area must be
// granted and chosen before the scene opens, because the scene starts from what choose left in
// DungeonSelect.
std::string into(const std::string& area = FIRST_AREA)
{
    return "grant stamina 20\n grant area " + area + " 0\n choose " + area
           + "\n open CCBSceneQuestStartAreaStory\n turn\n";
}

// CONTINUE ends at a player's turn again, so GIVE_UP or WIN can follow it. GIVE_UP declines the
// offer to continue and then confirms that in a second question.
const std::string WIN = "fell\n wait 1\n tap OK\n", CONTINUE = "fall\n tap continue_yes\n turn\n",
                  GIVE_UP = "fall\n tap continue_no\n tap continue_yes_B\n wait 1\n tap OK\n";

class BattleScreen : public Playing {
protected:
    // Makes the leader's skill ready at once. The remaining turns are set before the check that
    // takes note of them.
    static PuzzleMyChr& chargeLeader()
    {
        PuzzleMyChr& leader = *battle().getMyTeam()->getMyChr(PuzzleMyTeam::LEADER);
        leader.setRestSkillTurn(0);
        leader.checkRestSkillTurn();
        battle().getMyTeam()->setHp(1); // a skill that heals has something to do
        return leader;
    }
};

}

TEST_F(BattleScreen, TellsAVictoryAndKeepsWhatItGave)
{
    // Watching starts before the battle, so that no call is missed.
    const auto finishes = watch("dungeon/finish"), resets = watch("dungeon/resetkey");
    const SavePlayerData before = player();
    ASSERT_TRUE(play(into() + "fight\n wait screen CCBSceneQuestResult"));

    ASSERT_EQ(1u, finishes->size());
    EXPECT_EQ(1u, resets->size());
    const picojson::object& body = finishes->front();
    EXPECT_EQ(FIRST_AREA, json::text(body, "clear"));
    EXPECT_GT(json::integer(json::object(body, "game_result"), "max_damage"), 0);
    EXPECT_EQ(player().coin, json::integer(json::object(body, "player"), "coin")) << "game and server count alike";
    // The next check is needed as well: with 0 exp gained, this one would hold even if nothing had
    // been given.
    EXPECT_EQ(before.exp + DungeonClearInfo::getExp, player().exp);
    EXPECT_GT(player().exp, before.exp);
    EXPECT_FALSE(PuzzleInstance::getInstance());
    EXPECT_TRUE(play("expect synced"));
}

TEST_F(BattleScreen, TellsTheEndOfAnAreaAfterItsFirstVictoryAlone)
{
    static constexpr char LAST_AREA[] = "AR10100300";
    // With its reply held, the call has reached the server while the game still waits. Restarting
    // at that point leaves a victory that one side has booked and the other has not seen
    // confirmed.
    server.hold("dungeon/finish");
    playThroughErrors(into(LAST_AREA) + WIN + "wait 60", [&] { return server.heldReplies() > 0; });
    restart(); // The server knows of the victory already.
    server.release("dungeon/finish");
    ASSERT_TRUE(play("reach CCBSceneScenario\n tap pressedSkipButton:\n wait screen CCBSceneQuestResult"));

    // The same area once more. This script skips no story, so one shown after the second victory
    // would stand between the tip and the result.
    EXPECT_TRUE(play("home\n grant stamina 20\n choose " + std::string(LAST_AREA)
                     + "\n open CCBSceneQuestStartAreaStory\n turn\n" + WIN + "wait screen CCBSceneQuestResult"));
}

TEST_F(BattleScreen, TakesTheServersItemsAndNothingOfHalfAResult)
{
    // Shared with the handler, which keeps its own hold on the flag and sees the change made
    // further down.
    const auto isWhole = std::make_shared<std::atomic<bool>>(false);
    server.answer("dungeon/finish", [isWhole](server::User& user, const server::Call& call) {
        // The ordinary handler answers first, so apart from the fields changed below the reply is
        // a real one.
        server::JsonObject reply = server::allCalls().at("dungeon/finish")(user, call);
        auto& result = reply["server_battle_result"].get<picojson::object>();
        const picojson::value items = *json::parse(R"({
            "item": {"0007": {"serialid": "IT000001", "gettime": 5, "getnew": 1, "new_effect_flag": 1}},
            "item_index": ["0007", "0009", "0007", "0007"], "item_lost_inventory": ["0007", "0007"]})");
        for (const auto& [key, value] : json::object(items))
            result[key] = value;
        // Until the flag is set, the reply lacks one field of the player. Everything else is
        // there, exp included, which is how a partly applied result would show.
        if (!*isWhole)
            result["player"].get<picojson::object>().erase("coin");
        return reply;
    });
    const SavePlayerData before = player();
    ASSERT_TRUE(play(into() + WIN + "wait 2"));
    ASSERT_TRUE(finder::named("http_errdig_ok"));
    EXPECT_EQ(before.exp, player().exp);

    *isWhole = true;
    ASSERT_TRUE(play("tap http_errdig_ok"));
    ASSERT_TRUE(stage.runUntil([&] { return player().exp > before.exp; }));
    // Four entries in item_index become three items: "0009" has no record under "item" and is left
    // out. Of the three "0007", the first counts as new and kept, and the other two match the two
    // entries in item_lost_inventory.
    std::vector<std::pair<bool, bool>> newAndLost;
    for (const PuzzleAddItem* item : DungeonClearInfo::getItemData)
        newAndLost.emplace_back(item->getGetNew(), item->getIsLost());
    EXPECT_THAT(
        newAndLost, testing::ElementsAre(std::pair(true, false), std::pair(false, true), std::pair(false, true)));
}

TEST_F(BattleScreen, GoesOnForAGemAndReportsEachDefeatByItself)
{
    const auto retries = watch("dungeon/retry"), escapes = watch("dungeon/escape");
    ASSERT_TRUE(play("grant gems 2\n" + into()));
    const int gems = player().stone, whole = battle().getMyTeam()->getHpMax();
    // Declining and then taking that back returns to the first question, where continuing costs
    // one gem and restores the full HP.
    ASSERT_TRUE(play("fall\n tap continue_no\n tap continue_no_B\n tap continue_yes\n turn"));
    EXPECT_EQ(gems - 1, player().stone);
    EXPECT_EQ(whole, battle().getMyTeam()->getHp());

    // Gives the second defeat a starting HP unlike the first. Each report carries the HP from
    // before the deadly blow, so 7 in the escape and the full HP in the retry show that the two
    // are not mixed up.
    battle().getMyTeam()->setHp(7);
    ASSERT_TRUE(play(GIVE_UP + "wait screen CCBSceneQuest\n expect synced"));
    ASSERT_EQ(1u, retries->size());
    ASSERT_EQ(1u, escapes->size());
    EXPECT_EQ(whole, json::integer(json::object(retries->front(), "defeat"), "hp"));
    EXPECT_EQ(7, json::integer(json::object(escapes->front(), "defeat"), "hp"));
    EXPECT_NE(0, PuzzleSaveManager::load()) << "nothing is left to resume";
}

TEST_F(BattleScreen, AsksAgainWhenTheServerFindsNoGem)
{
    ASSERT_TRUE(play("grant gems 1\n" + into()));
    // Refuses one call: the first continue_yes ends in the error dialogue, and the second, from
    // the question that has come back, leads to a turn.
    server.refuse("dungeon/retry", 35);
    EXPECT_TRUE(play("fall\n tap continue_yes\n tap http_errdig_ok\n tap continue_yes\n turn\n expect synced"));
}

TEST_F(BattleScreen, EndsAVictoryAlsoWhenThePlayerComesBackOffline)
{
    // The victory must still be unanswered when the game is paused, so the reply is released only
    // after the script with the pause has run. The failing calls then meet the returning player,
    // and the script taps two error dialogues away before the result.
    server.hold("dungeon/finish");
    for (const char* path : {"tool/boot", "dungeon/resetkey"})
        server.fail(path);
    ASSERT_TRUE(play(into() + WIN + "wait 1\n pause 1"));
    server.release("dungeon/finish");
    EXPECT_TRUE(
        play("tap http_resume_connect_errdig_ok\n wait 1\n tap http_errdig_ok\n wait screen CCBSceneQuestResult\n"
             "expect synced"));
}

TEST_F(BattleScreen, GivesUpABattleThatTheServerDoesNotKnow)
{
    ASSERT_TRUE(play(into()));
    const int exp = player().exp;
    server.refuse("dungeon/finish", 50);
    // The refused victory leads back to the quest screen instead of the result, with exp unchanged
    // and no battle left to resume.
    ASSERT_TRUE(play(WIN + "tap quest_clear_send_error\n wait screen CCBSceneQuest"));
    EXPECT_EQ(exp, player().exp);
    EXPECT_NE(0, PuzzleSaveManager::load());
}

TEST_F(BattleScreen, ShowsAMemberAndAsksBeforeItsSkillWithoutReadingAFile)
{
    ASSERT_TRUE(play(into()));
    static std::vector<std::string> read; // outlives a failed assertion
    // Noting starts once the battle stands at the player's turn, so what was read while it loaded
    // does not count.
    files::noteReads(&read);
    const PuzzleMyChr& leader = chargeLeader();
    for (const auto& enemy : battle().getEnemyTeam()->getEnemyMons()) { // The wave outlasts the skill.
        enemy->setHpMax(1'000'000);
        enemy->setHp(1'000'000);
    }

    // A finger resting for 60 frames opens the member's details, which show the 0 turns set by
    // chargeLeader(). The short taps below ask for the skill instead.
    fingers.down({240, 366});
    frames(60);
    EXPECT_TRUE(sees("あと 0 ターン"));
    fingers.up();
    ASSERT_TRUE(play("wait 1\n tap 240 366\n tap no\n turn\n wait 1"));
    EXPECT_EQ("", battle().getLastSkill());
    ASSERT_TRUE(play("tap 240 366\n tap yes\n wait 0.2\n turn"));
    EXPECT_EQ(leader.getSkillId(), battle().getLastSkill());
    files::noteReads(nullptr);
    EXPECT_THAT(read, testing::IsEmpty());
}

TEST_F(BattleScreen, OnlyATapOnAMemberAsksForItsSkill)
{
    static constexpr Point LEADER{240, 366}, DROP_BELOW{240, 238};

    ASSERT_TRUE(play(into()));
    chargeLeader();
    // The question gets 30 frames to appear, so that a late one is not taken for none.
    const auto isAsked = [&] {
        frames(30);
        return sees("スキルを使用しますか？");
    };
    // A drag that ends on the leader and a touch that is cancelled there must not ask. The plain
    // tap comes last and shows that the place and the text looked for are right.
    fingers.drag(DROP_BELOW, LEADER, 0.2);
    EXPECT_FALSE(isAsked());
    fingers.down(LEADER);
    frames(2);
    fingers.cancel();
    EXPECT_FALSE(isAsked());
    fingers.tap(LEADER);
    EXPECT_TRUE(isAsked());
}

TEST_F(BattleScreen, ShowsThePauseMenusPagesWithoutReadingAFile)
{
    ASSERT_TRUE(play(into()));
    static std::vector<std::string> read; // outlives a failed assertion
    files::noteReads(&read);
    // Each page is left with its own back, or with no for giving up. The last back closes the menu
    // itself, without which no turn would come.
    EXPECT_TRUE(play("tap pressedReturn:\n wait 1\n tap pressedButtonOption:\n wait 1\n back\n wait 1\n"
                     "tap pressedButtonGetItem:\n wait 1\n back\n wait 1\n"
                     "tap pressedButtonGiveup:\n wait 1\n tap no\n wait 1\n back\n turn"));
    files::noteReads(nullptr);
    EXPECT_THAT(read, testing::IsEmpty());
}

// The first wave leaves a card, the second a spirit; in the third a card is won while others still fight.
TEST_F(BattleScreen, ReadsNoPictureOrSoundInAnyWaveNorForTheMenusGains)
{
    enum { CARD, ITEM };

    // Stops short of "turn", unlike into(), so that the waves can be changed as soon as the battle
    // exists.
    ASSERT_TRUE(
        play("grant stamina 20\n grant area AR10100100 0\n choose AR10100100\n open CCBSceneQuestStartAreaStory"));
    ASSERT_TRUE(stage.runUntil(PuzzleInstance::getInstance));
    const PuzzleServerData::Params& waves = DungeonSelect::puzzleServerData->getBattleParams();
    // Waves 0 and 1 drop from enemy 0, a card and then an item; wave 2 drops a card from enemy 1.
    // That makes the two cards and one item counted at the end.
    for (int i = 0; i < 3; ++i) {
        waves[i]->setEnemyIDs(waves[2]->getEnemyIDs()); // two that have cards
        waves[i]->setDropEnemyIndex(i < 2 ? 0 : 1);
        waves[i]->setDropType(i == 1 ? ITEM : CARD);
    }
    static std::vector<std::string> read; // outlives a failed assertion
    // Serves as the stop condition, and on each call switches the noting on or off, so that reads
    // outside the waves do not count.
    const auto notesWaves = [] {
        files::noteReads(RunningBattle::isInWave(step()) ? &read : nullptr);
        return battle().isLastWave() && isPlayersTurn();
    };
    playThroughErrors("fight", notesWaves);
    // Fells one enemy of the last wave, so the battle goes on and the menu can be opened with the
    // new card among the gains.
    PuzzleEnemyChr& dropper = *battle().getEnemyTeam()->getEnemyMonsFromIndex(1);
    dropper.addDamage(dropper.getHp());
    ASSERT_TRUE(play("wait 5\n tap pressedReturn:\n wait 1\n tap pressedButtonGetItem:\n wait 1"));
    files::noteReads(nullptr);

    EXPECT_EQ(2u, DungeonClearInfo::getCharacterData.size());
    EXPECT_EQ(1u, DungeonClearInfo::getItemData.size());
    EXPECT_THAT(read, testing::IsEmpty());
}

TEST_F(BattleScreen, IgnoresASecondFingerWhileADropIsHeld)
{
    ASSERT_TRUE(play(into()));
    const UnitColours before = battle().getUnitManager()->colours();
    fingers.down({27, 27});
    frames(5);
    const Unit* const held = Unit::getTouchStartUnit();
    ASSERT_TRUE(held);

    // The 1 names a second finger. It goes down, moves and lifts elsewhere on the board while the
    // first one keeps its drop.
    fingers.down({133, 27}, 1);
    frames(5);
    fingers.move({186, 27}, 1);
    frames(5);
    fingers.up(1);
    frames(5);
    EXPECT_EQ(held, Unit::getTouchStartUnit());
    // The first finger never moved, so its drop returns to its place: the turn is not used up and
    // the colours are as before.
    fingers.up();
    frames(5);
    EXPECT_FALSE(Unit::getTouchStartUnit());
    EXPECT_TRUE(isPlayersTurn());
    EXPECT_EQ(before, battle().getUnitManager()->colours());
}

TEST_F(BattleScreen, SurvivesTroublesWithAVictory)
{
    survivesTroubles({WIN + "wait screen CCBSceneQuestResult", {"dungeon/finish", "dungeon/resetkey"}, into()});
}

TEST_F(BattleScreen, SurvivesTroublesWithADefeat)
{
    // CONTINUE calls dungeon/retry and needs the granted gem; GIVE_UP then starts from the turn it
    // has won back and calls dungeon/escape.
    survivesTroubles({CONTINUE + GIVE_UP + "wait screen CCBSceneQuest", {"dungeon/retry", "dungeon/escape"},
        "grant gems 1\n" + into()});
}
