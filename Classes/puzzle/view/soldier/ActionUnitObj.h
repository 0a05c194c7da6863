#pragma once

#include "puzzle/PuzzleObj.h"
#include "puzzle/view/PlacedLayout.h"

// The strength of a group of drops, which gathers on the board and leaps to a member. The timeline "attack_out" sends
// it away before it has arrived.
class ActionUnitObj : public PuzzleObj {
public:
    ActionUnitObj(engine::Node& field, int colour, engine::Point group, engine::Point goal);
    void update(float seconds) override;

private:
    PlacedLayout m_body;
    engine::Point m_goal;
    bool m_leaping = false, m_leaving = false;
};
