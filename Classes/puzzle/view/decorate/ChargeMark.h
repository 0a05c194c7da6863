#pragma once

#include "ccb/obj/battle/CCBPuzzleEnemyObjs.h"
#include "engine/node/Label.h"
#include "puzzle/view/PlacedLayout.h"

class PuzzleEnemyChr;

// An enemy charges a blow. The turns until it falls show each time that one has gone.
class ChargeMark {
public:
    ChargeMark(const PuzzleEnemyChr& enemy, const CCBPuzzleEnemyChrBaseObj& figure, bool entering);

    bool update(); // false once the blow has fallen

private:
    void showTurns();

    const PuzzleEnemyChr& m_enemy;
    PlacedLayout m_layout;
    int m_shown = -1;
};
