#include "common/Json.h"
#include "content/compiler/Source.h"
#include "desktop/game/DropFinder.h"
#include "tests/battle/Battle.h"
#include "tests/battle/Party.h"

#include <gmock/gmock.h>
#include <set>

static bool winsMostly(const Party& party)
{
    static constexpr int BATTLES = 3, TURNS = 150;
    int won = 0;
    for (int seed = 1; seed <= BATTLES; ++seed) {
        Battle battle(party, seed);
        DropFinder player(static_cast<unsigned>(seed));
        for (int turn = 0; turn < TURNS && battle.toPlayer() && !battle.isOver(); ++turn)
            battle.drag(player.way(battle.board().colours()));
        won += battle.steps.getStep() == PuzzleSteps::WON;
    }
    return won > BATTLES / 2;
}

TEST(Balance, NewPlayersWinTheFirstAreasAndLaterOnesNeedGrowth)
{
    static constexpr int EASY = 7, HARD = 13; // levels of areas
    QNMasterDataManager& master = *QNMasterDataManager::sharedMasterDataManager();
    master.loadMasterData(
        *json::unpack(content::readFile(std::string(std::getenv("CONTENT")) + "/served/dl/master.bin")));

    Party fresh{{{"CH21200000", 5}, {"CH11200001", 5}, {"CH31300009", 5}, {"CH51400005", 5}}, {"CH41200009", 10}};
    Party grown{{{"CH23200003", 40}, {"CH13200003", 40}, {"CH33200003", 40}, {"CH53200003", 40}}, {"CH43200003", 45}};
    std::set<bool> tried;
    for (const auto& [id, row] : master.getAreaDatas()) {
        const int level = json::integer(json::object(row), "area_difficulty");
        if (level > EASY && level < HARD)
            continue;
        fresh.areaId = grown.areaId = id;
        fresh.questId = grown.questId = json::text(json::object(row), "quest_id");
        EXPECT_EQ(level <= EASY, winsMostly(fresh)) << id;
        EXPECT_TRUE(winsMostly(grown)) << id;
        tried.insert(level <= EASY);
    }
    EXPECT_EQ(2, tried.size());
}
