#pragma once

#include "ccb/obj/battle/CCBPuzzleEnemyObjs.h"
#include "puzzle/view/PlacedLayout.h"

// The glow of an enemy that shields the others, in the shape of its picture.
class ShieldMark {
public:
    ShieldMark(const CCBPuzzleEnemyChrBaseObj& figure, bool entering);

    void update(); // glows once it has entered

private:
    void glow();

    engine::Ref<engine::Sprite> m_picture;
    PlacedLayout m_layout;
    bool m_glows = false;
};
