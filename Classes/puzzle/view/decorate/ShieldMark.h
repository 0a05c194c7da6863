#pragma once

#include "ccb/obj/battle/CCBPuzzleEnemyObjs.h"

// The glow of an enemy that shields the others, in the shape of its picture.
class ShieldMark {
public:
    ShieldMark(const CCBPuzzleEnemyChrBaseObj& figure, bool entering);
    ~ShieldMark() { m_node->removeFromParent(); }
    ShieldMark(const ShieldMark&) = delete;
    ShieldMark& operator=(const ShieldMark&) = delete;

    void update(); // glows once it has entered

private:
    void glow();

    engine::Ref<engine::Sprite> m_picture;
    engine::Ref<engine::Node> m_node;
    bool m_glows = false;
};
