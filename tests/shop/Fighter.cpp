/*
 * Brings a player into a battle and out of it without walking through the screens before it.
 * startQuest does by hand what those screens would: it starts the quest on the server, loads the
 * session back and saves it on the phone. enterBattle builds on that and opens the puzzle, from
 * which lose leads on to the continue. reboot and savedState serve the tests that kill the game
 * and look at what it has left on the phone.
 */
#include "tests/shop/Fighter.h"

#include "ccb/scene/battle/CCBScenePuzzle.h"
#include "common/Json.h"
#include "engine/io/Files.h"
#include "puzzle/PuzzleCommon.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/save/PuzzleSaveManager.h"
#include "records/DungeonClearInfo.h"
#include "records/DungeonSelect.h"

using namespace engine;

void Fighter::startQuest(const std::string& questId, const std::string& areaId)
{
    // The start on the server needs stamina and an open area, so both are granted first.
    ASSERT_TRUE(play("grant stamina 20\n grant area " + areaId + " 0"));
    DungeonSelect::clear();
    DungeonSelect::questId = questId;
    DungeonSelect::areaId = areaId;
    PuzzleCommon::makePuzzleRandomSeed();
    picojson::object session;
    PuzzleSaveManager::createTemporarySaveDataForPuzzleIn(session, false, false);
    ASSERT_EQ(RESULT_SUCCESS,
        resultOf("dungeon/start", format(R"({"dungeon": {"quest_id": "%s", "floor_id": "%s"}, "temporarysave": %s})",
                                      questId.c_str(), areaId.c_str(), picojson::value(session).serialize().c_str())));

    // The session is read back from the server instead of being used as it was built, so the phone
    // goes on with the server's copy.
    const picojson::object reply = ask("load", R"({"cmd": ["temporarysavedata"]})");
    PuzzleSaveManager::readTemporarySaveData(
        json::object(json::object(reply, "temporarysavedata"), "temporarysave"), 1);
    PuzzleSaveManager::loadForPuzzleIn();
    PuzzleSaveManager::deleteLoadParam();
    PuzzleSaveManager::save(PuzzleSaveManager::QUEST_BEGUN);
}

void Fighter::enterBattle()
{
    startQuest();
    ASSERT_TRUE(play("grant coins 0\n open CCBScenePuzzle"));
    ASSERT_TRUE(waitForTurn());
}

void Fighter::reboot()
{
    // Killing the game leaves the test process alive, and static records live on in it. They are
    // cleared by hand, since a real kill would lose them as well.
    kill();
    DungeonSelect::clear();
    DungeonClearInfo::clear();
    PuzzleSaveManager::deleteLoadParam();
    launch();
    ASSERT_TRUE(play("reach CCBSceneLoading"));
}

bool Fighter::waitForTurn()
{
    // Counted in frames: 3600 of them, after which the wait gives up with false.
    static constexpr int LONGEST = 60 * 60;

    for (int passed = 0; passed < LONGEST; ++passed, frames(1)) {
        // Null while another screen is shown, so the wait may begin before the battle has opened.
        const auto* const battle = screenAs<CCBScenePuzzle>();
        if (battle && battle->getStep() == PuzzleSteps::PLAYER_TURN
            && PuzzleInstance::getInstance()->isPuzzleTouchAble())
            return true;
    }
    return false;
}

void Fighter::lose()
{
    // Touch goes off first, so that no move can come between the empty hit points and the step
    // that loses the battle.
    PuzzleInstance::getInstance()->disEnableTouch();
    PuzzleInstance::getInstance()->getMyTeam()->setHp(0);
    screenAs<CCBScenePuzzle>()->setStep(PuzzleSteps::LOST);
    ASSERT_TRUE(play("wait words コンティニューしますか"));
}

std::string Fighter::saveFile()
{
    return files::writableDirectory() + "vks.bin";
}

int Fighter::savedState()
{
    // Data that is already loaded is read and left in place, for the game still needs it.
    // Otherwise the save is loaded only for this look and dropped again, so that the game does not
    // find it loaded.
    if (PuzzleSaveManager::isLoadData()) // by the game, which has not taken it yet
        return PuzzleSaveManager::getSaveState();
    PuzzleSaveManager::load();
    const int state = PuzzleSaveManager::getSaveState();
    PuzzleSaveManager::deleteLoadParam();
    return state;
}
