#pragma once

#include "ccb/obj/battle/CCBPuzzleEnemyObjs.h"
#include "util/CntValue.h"

class PuzzleEnemyChr;

// The bar below an enemy, which runs after its HP, with the turns until its next attack.
class PuzzleEnemyHpBar {
public:
    PuzzleEnemyHpBar(const PuzzleEnemyChr& enemy, engine::Node* figure);

    void update(float seconds);
    void setActionOut();
    CCBPuzzleEnemyHpFrameBaseObj& frame() const { return *m_frame; }

private:
    const PuzzleEnemyChr& m_enemy;
    engine::Ref<CCBPuzzleEnemyHpFrameBaseObj> m_frame;
    CntValueScale m_hp;
};
