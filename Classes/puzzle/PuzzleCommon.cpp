/*
 * Draws the random seeds of the next battle into DungeonSelect, from where
 * PuzzleManager::initGameDrop() hands the board its own.
 */
#include "puzzle/PuzzleCommon.h"

#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "records/DungeonSelect.h"

#include <limits>

void PuzzleCommon::makePuzzleRandomSeed()
{
    const auto draw = [] { return QNCommon::getRandValueArc4(0, std::numeric_limits<int>::max()); };
    MasterAreaData area;
    master().getAreaCommonData(DungeonSelect::areaId, &area);
    // Otherwise wave 0 would keep an old seed.
    DungeonSelect::stageRandomSeed.clear();
    for (int wave = 0; wave < area.battle_count; ++wave)
        DungeonSelect::stageRandomSeed.push_back(draw());
    DungeonSelect::unitRandomSeed = draw();
}
