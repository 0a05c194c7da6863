/*
 * Plays quests fought by three teams of cards, from choosing the teams to reporting the victory,
 * against a server inside the test whose replies can be cut and whose calls can be watched. The
 * script steps and text constants come first, and the tests join them into scripts for play. Teams
 * are written as lists of card ids: describe turns them into the JSON that the server takes, and
 * storedCards reads the game's own copy back into the same form. A test usually stores teams on
 * the server, opens the top screen so that the game fetches them, acts there and compares the
 * lists.
 */
#include "server/event/ThreeTeams.h"
#include "ccb/scene/battle/CCBScenePuzzle.h"
#include "ccb/scene/event/teams/CCBSceneMatchlessQuestTop.h"
#include "ccb/scene/event/teams/MatchlessMemberChoices.h"
#include "ccb/scene/quest/CCBSceneQuestStartCheck.h"
#include "ccb/scene/quest/ChosenQuest.h"
#include "common/Json.h"
#include "desktop/play/Finder.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleManager.h"
#include "records/MatchlessTeamsData.h"
#include "save/TeamRequests.h"
#include "server/Player.h"
#include "tests/quest/SettingOut.h"

using namespace engine;
using Teams = MatchlessTeamsData;

namespace {

// "three-teams": as the map leaves it when the quest's area is chosen.
Script::Step chooseQuest(Script&, const Script::Words&)
{
    SettingOut::choose("SQ4410001", "SA44100100");
    CCBSceneMatchlessQuestTop::m_isRequestTeamsData = true;
    return nullptr;
}

PuzzleManager& battle()
{
    return *PuzzleInstance::getInstance();
}

CCBScenePuzzle* battleScreen()
{
    return dynamic_cast<CCBScenePuzzle*>(finder::screenRoot());
}

// The screen is checked first: the cast in battleScreen gives null on any other screen, and then
// neither the step nor the puzzle is touched.
bool isPlayersTurn()
{
    return battleScreen() && battleScreen()->getStep() == PuzzleSteps::PLAYER_TURN && battle().isPuzzleTouchAble();
}

// "fell-team": the one that fights, at its next turn.
Script::Step fellTeam(Script&, const Script::Words&)
{
    return [] {
        if (!isPlayersTurn())
            return false;
        // Ten times the full hit points fells the team however healthy it is. No move of the
        // player has ended the turn, so the step is set by hand.
        battle().getMyTeam()->addDamage(1, battle().getMyTeam()->getHpMax() * 10, 0);
        battleScreen()->setStep(PuzzleSteps::REWARDS);
        return true;
    };
}

// "fell-enemies": wave after wave, up to the last.
Script::Step fellEnemies(Script& script, const Script::Words&)
{
    // The step has to wait for a player's turn in each wave, so it gets a limit of its own.
    script.setLimit(90);
    return [] {
        if (!isPlayersTurn())
            return false;
        // Each enemy loses exactly what it has left. Unless this wave was the last, the result is
        // false and the same step fells the next wave at the next turn.
        for (const auto& enemy : battle().getEnemyTeam()->getEnemyMons())
            enemy->addDamage(enemy->getHp());
        return battle().isLastWave();
    };
}

// Nothing below reads this object; constructing it at start-up is what makes the three names known
// to the scripts.
const Script::Commands commands{
    {"three-teams", 0, 0, chooseQuest}, {"fell-team", 0, 0, fellTeam}, {"fell-enemies", 0, 0, fellEnemies}};

// Each of these texts ends in a line break, so that further lines can be appended directly.
const std::string OPEN = "three-teams\n open CCBSceneMatchlessQuestTop\n";
const std::string AT_TOP = "wait screen CCBSceneMatchlessQuestTop\n wait timeline SceneIdle\n";
const std::string SET_OUT = "tap pressedButtonNext:\n tap pressedChallenge:\n tap openDialogMarchConfirm_yes\n";

std::string tapPlace(int team, int place) // 4: the helper's
{
    // Teams lie 88 points apart and count from 0: tapPlace(2, 0), the third team's leader, gives
    // "tap 45 150".
    return format("tap %d %d\n", std::array{45, 100, 152, 204, 275}[place], 326 - 88 * team);
}

std::string chooseHelpers()
{
    std::string lines;
    // The wait at the end of each round matters, because the next tap is meant for the top screen
    // and not for the list of helpers.
    for (int team = 0; team < 3; ++team)
        lines += tapPlace(team, 4) + "tap m_ccbButton\n tap pressedButtonTop:\n" + AT_TOP;
    return lines;
}

using Cards = std::vector<std::vector<int>>; // of each team, from its leader on

// Keys count from 1, taken from the size before the insertion. A gap is written as NO_CARD, so
// {NO_CARD, 2} is a team without a leader whose second place holds card 2. No list may be longer
// than TEAM_PLACES.
server::Json describe(const Cards& cards)
{
    server::JsonObject teams;
    for (const std::vector<int>& ids : cards) {
        SaveTeamData team{.voice = 0};
        for (size_t place = 0; place < ids.size(); ++place)
            team.*TEAM_PLACES[place] = ids[place];
        teams.emplace(server::boxKey(teams.size() + 1), describeTeam(team));
    }
    return server::Json(teams);
}

Cards storedCards()
{
    Cards cards;
    for (const SaveTeamData& team : Teams::m_localMatchlessTeamsData.teams) {
        std::vector<int>& ids = cards.emplace_back();
        for (const auto place : TEAM_PLACES)
            ids.push_back(team.*place);
        // Only the empty places at the end are dropped, so that a team compares equal to its short
        // form. A gap before a card stays: {NO_CARD, 1} keeps both entries, while a team without
        // cards becomes {}.
        while (!ids.empty() && ids.back() == NO_CARD)
            ids.pop_back();
    }
    return cards;
}

// A new player, with his eight cards, on a Saturday evening.
class ThreeTeams : public SettingOut {
protected:
    void SetUp() override
    {
        // Set before the restart, so that the game already comes up at this time.
        stage.clock().setWallMilliseconds(1'768'039'200'000);
        restart();
        ASSERT_TRUE(play("home"));
    }

    // Calls the server's handler directly as the player, past the game's screens; a refusal comes
    // back as no value.
    bool serverTakes(const Cards& cards)
    {
        const server::Handler& change = server::allCalls().at("box/changepluralparty");
        return server.act(player().usrId, change, {{"pluralparty", describe(cards)}}).has_value();
    }

    // The server must have the teams before the screen opens, since the game gets them from there.
    // A failed ASSERT leaves only this helper, not the test that called it.
    void openWith(const Cards& cards)
    {
        ASSERT_TRUE(serverTakes(cards));
        ASSERT_TRUE(play(OPEN));
    }

    // The card must be in the grid that is on screen. Its position is relative to its parent, so
    // it is turned into world coordinates for the tap.
    void tapCard(int inventoryId)
    {
        const ThumbnailSprite* const card = screenAs<CardGridScreen>()->getScrollView()->findCard(inventoryId);
        const Point place = card->parent()->toWorld(card->position());
        ASSERT_TRUE(play(format("tap %f %f\n wait 0.1", place.x, place.y)));
    }

    bool awaitsTurn() { return stage.runUntil(isPlayersTurn, 60); }
};

}

TEST_F(ThreeTeams, AreRecommendedAndExplainedOnceAndSavedOnlyWhenTheyHaveChanged)
{
    const auto saves = watch("box/changepluralparty");
    ASSERT_TRUE(play(OPEN + "tap tutorial_ok\n tap tutorial_ok\n tap tutorial_ok\n tap tutorial_ok\n wait 1"));
    const Cards recommended = storedCards();
    EXPECT_FALSE(recommended[1].empty());
    ASSERT_TRUE(play("back\n wait screen CCBSceneQuest\n" + OPEN));
    EXPECT_EQ(recommended, storedCards());
    ASSERT_TRUE(play("back\n wait screen CCBSceneQuest"));
    // Two visits make one save: the second changes nothing and therefore sends nothing.
    EXPECT_EQ(1, saves->size());
}

TEST_F(ThreeTeams, GoOnOnlyWithLeadersAndHelpersAndWithinTheirCost)
{
    openWith({{0}, {1}, {NO_CARD, 2}});
    // The empty leader's place is named first; once it is filled, the same button asks for the
    // helpers instead.
    ASSERT_TRUE(play("tap pressedButtonNext:\n wait text リーダーを選んで下さい。\n wait 0.5\n back\n wait 0.5\n"
                     + tapPlace(2, 0) + "wait screen CCBSceneMatchlessQuestWarriorSelectNormal\n wait 0.5"));
    tapCard(3);
    ASSERT_TRUE(play("tap pressedButtonTop:\n tap pressedButtonNext:\n wait text 援軍を選んで下さい。\n"
                     "tap charge_not_ok\n wait 0.5\n"
                     + chooseHelpers()));
    // One below the real cost puts the teams over the limit by exactly one, which blocks both
    // going on and leaving the status screen. Raised by one again, cost and limit are equal, and
    // that is allowed.
    Teams::m_playerTotalCost = Teams::getTeamTotalCost() - 1;
    ASSERT_TRUE(play("tap pressedButtonNext:\n wait text 総コストがオーバーしています。\n tap charge_not_ok\n"
                     "tap pressedTeamStatus:\n tap ok\n tap pressedBack:\n wait text 総コストの上限を超えています。"));
    ++Teams::m_playerTotalCost;
    ASSERT_TRUE(
        play("tap ok\n tap pressedBack:\n tap pressedButtonNext:\n wait screen CCBSceneMatchlessQuestStartCheck"));

    screenAs<CCBSceneQuestStartCheck>()->setChallengeFlag(2, false); // as the panel of a team that misses a condition
    EXPECT_TRUE(play("tap pressedChallenge:\n wait text 特別条件を満たしていません"));
}

TEST_F(ThreeTeams, ChangePlacesWithTheirHelpersAndTradeCards)
{
    openWith({{0, 1}, {2, 3}, {4}});
    ASSERT_TRUE(play(chooseHelpers()));
    // A copy taken before the teams change places, so that helpers[2] still means the helper
    // chosen for the third team.
    const auto helpers = DungeonSelect::matchlessTeamsGuestsData;
    EXPECT_NE(helpers[1]->text("userId"), helpers[2]->text("userId"));
    // This tap swaps the second and third teams; the third one's helper must then be found at
    // index 1.
    ASSERT_TRUE(play("tap 118 188\n wait 0.5"));
    EXPECT_EQ((Cards{{0, 1}, {4}, {2, 3}}), storedCards());
    EXPECT_EQ(helpers[2].get(), DungeonSelect::getMatchLessGuestData(1));

    ASSERT_TRUE(play(tapPlace(0, 1) + "wait 1"));
    // Card 2 already leads the third team, so the two cards trade places and card 1 becomes leader
    // there.
    tapCard(2);
    ASSERT_TRUE(play("tap pressedButtonTop:\n" + AT_TOP));
    EXPECT_EQ((Cards{{0, 2}, {4}, {1, 3}}), storedCards());

    ASSERT_TRUE(play("tap pressedTeamStatus:\n wait 1"));
    Cards emptied = storedCards();
    // The team before the current one, wrapping round: from 0 it is (0 + 2) % 3 = 2. It is worked
    // out before the tap that changes teams.
    emptied[(Teams::m_currentSelectedTeamNo + 2) % 3].clear();
    ASSERT_TRUE(play("tap pressedPrevTeam:\n wait 1\n tap pressedReset:\n tap yes"));
    EXPECT_EQ(emptied, storedCards());
}

TEST_F(ThreeTeams, ShareOneCostWhenATeamIsFilledAsAWhole)
{
    openWith({{0}, {1, 2}, {3}});
    // With the limit equal to the present cost, a card from outside the teams cannot be added, but
    // one that another team already pays for can move.
    const int cost = Teams::m_playerTotalCost = Teams::getTeamTotalCost();
    ASSERT_TRUE(play("tap 266 364\n wait 1"));
    tapCard(4); // too dear
    tapCard(2); // paid for
    EXPECT_TRUE(sees(format("%d/%d", cost, cost)));
    // Nothing is stored until the choice is confirmed.
    EXPECT_EQ((Cards{{0}, {1, 2}, {3}}), storedCards());
    ASSERT_TRUE(play("tap pressedOK:\n" + AT_TOP));
    EXPECT_EQ((Cards{{0, 2}, {1}, {3}}), storedCards());
}

TEST_F(ThreeTeams, AreKeptByTheServerOnlyOfOwnedCardsThatStandOnce)
{
    // In turn: a card he does not own, card 1 in two teams, and only two teams. A gap after the
    // leader and an empty third team are accepted.
    EXPECT_FALSE(serverTakes({{0}, {1}, {99}}));
    EXPECT_FALSE(serverTakes({{0}, {1}, {2, 1}}));
    EXPECT_FALSE(serverTakes({{0}, {1}}));
    ASSERT_TRUE(serverTakes({{0}, {6, 1}, {}}));

    const auto setsOut = [&](const Cards& cards, int costOfOne) {
        const auto start = [&](server::User& user, const server::Call& call) {
            // Set in the same call, just before setting out, so that the limit in force is the one
            // under test.
            server::Player(user, call).set("totalCost", costOfOne);
            return setOutWithThreeTeams(user, call) ? server::JsonObject() : server::refusal(3);
        };
        const server::Json teams(server::JsonObject{{"party", describe(cards)}});
        return server.act(player().usrId, start, {{"pluralparty", teams}}).has_value();
    };
    EXPECT_FALSE(setsOut({{0}, {1}, {NO_CARD, 2}}, 30));
    EXPECT_FALSE(setsOut({{0, 1}, {2, 3}, {4}}, 1));

    // Key "0006" is card 6, the leader of the second team. Its place comes back empty and card 1
    // does not move up.
    changeOnServer([](server::Player& owner) { owner.block(server::CARDS).erase("0006"); }); // as a sale does
    ASSERT_TRUE(play(OPEN));
    EXPECT_EQ((Cards{{0}, {NO_CARD, 1}, {}}), storedCards());
}

TEST_F(ThreeTeams, FightOnWithTheSecondAlsoAfterAKillAndWin)
{
    openWith({{5}, {6}, {0, 1, 2, 3}});
    // The server acts on the start but its reply is lost, so the game has to reach the battle by
    // trying again.
    server.cut("dungeon/start");
    ASSERT_TRUE(play(chooseHelpers() + "tap 118 188\n wait 0.5\n" + SET_OUT + "reach CCBScenePuzzle"));
    const std::string helper = DungeonSelect::getMatchLessGuestData(1)->text("userId");
    ASSERT_TRUE(play("fell-team"));
    std::vector<std::string> read;
    files::noteReads(&read);
    const bool goesOn = awaitsTurn();
    // Recording stops before the assertion, which could leave the test while the pointer still led
    // to the local vector.
    files::noteReads(nullptr);
    ASSERT_TRUE(goesOn);
    EXPECT_EQ(std::vector<std::string>(), read) << "the next deck was read ahead";
    ASSERT_EQ(1, battle().getMyTeamDeckIndex());
    const int hp = battle().getMyTeam()->getHp();

    // The restart happens within one process, so static data that a real kill would wipe is
    // cleared by hand. Teams, helper, deck and hit points must then come back from what was saved.
    Teams::initMatchlessTeams();
    DungeonSelect::clear();
    server.cut("box/pluralparty");
    restart();
    ASSERT_TRUE(play("reach CCBScenePuzzle 90"));
    ASSERT_TRUE(awaitsTurn());
    EXPECT_EQ((Cards{{5}, {0, 1, 2, 3}, {6}}), storedCards());
    EXPECT_EQ(1, battle().getMyTeamDeckIndex());
    EXPECT_EQ(hp, battle().getMyTeam()->getHp());
    EXPECT_EQ(helper, DungeonSelect::getMatchLessGuestData(1)->text("userId"));

    const auto finishes = watch("dungeon/finish");
    ASSERT_TRUE(play("fell-enemies\n home\n expect synced"));
    ASSERT_EQ(1, finishes->size());
    EXPECT_TRUE(json::has(json::object(finishes->front(), "game_result"), "pluralchangeparty"));
}

TEST_F(ThreeTeams, SurviveTroublesWithTheirFetchAndTheirSaving)
{
    ASSERT_TRUE(serverTakes({{0}, {1}, {2}}));
    survivesTroubles({OPEN + "tap pressedChange:\n tap pressedBack:\n wait screen CCBSceneQuest",
        {"box/pluralparty", "box/changepluralparty"}});
    ASSERT_TRUE(play(OPEN));
    // pressedChange reorders the teams in each round of troubles, so only the set of teams is
    // compared, not their order.
    EXPECT_TRUE(std::ranges::is_permutation(Cards{{0}, {1}, {2}}, storedCards()));
}

TEST_F(ThreeTeams, SurviveTroublesWithTheirStart)
{
    ASSERT_TRUE(serverTakes({{0}, {1}, {2}}));
    // Each run ends by retreating from the battle (撤退する, then はい), which brings it back to the
    // quest screen.
    survivesTroubles({.lines = SET_OUT + "wait screen CCBScenePuzzle 10\n wait 6\n tap pressedReturn:\n wait 0.5\n"
                               + "tap 撤退する\n tap はい\n reach CCBSceneQuest 10",
        .paths = {"dungeon/start"},
        .before = "grant stamina 20\n" + OPEN + chooseHelpers()});
}

TEST_F(ThreeTeams, SurviveTroublesWithTheSecondTeamsVictory)
{
    ASSERT_TRUE(serverTakes({{0}, {1}, {2}}));
    // The first team falls before the troubles begin, so the victory reported is the second
    // team's.
    survivesTroubles({.lines = "fell-enemies\n reach CCBSceneQuestResult 30",
        .paths = {"dungeon/finish"},
        .before = "grant stamina 20\n" + OPEN + chooseHelpers() + SET_OUT + "reach CCBScenePuzzle\n fell-team"});
}
