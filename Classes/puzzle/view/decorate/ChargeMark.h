#pragma once

#include "ccb/obj/battle/CCBPuzzleEnemyObjs.h"
#include "engine/node/Label.h"

class PuzzleEnemyChr;

// An enemy charges a blow. The turns until it falls show each time that one has gone.
class ChargeMark {
public:
    ChargeMark(const PuzzleEnemyChr& enemy, const CCBPuzzleEnemyChrBaseObj& figure, bool entering);
    ~ChargeMark() { m_node->removeFromParent(); }
    ChargeMark(const ChargeMark&) = delete;
    ChargeMark& operator=(const ChargeMark&) = delete;

    bool update(); // false once the blow has fallen

private:
    void showTurns();

    const PuzzleEnemyChr& m_enemy;
    engine::Ref<engine::Node> m_node;
    int m_shown = -1;
};
