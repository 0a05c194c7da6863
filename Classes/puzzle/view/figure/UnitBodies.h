#pragma once

#include "ccb/obj/battle/CCBPuzzleUnits.h"
#include "engine/core/Object.h"
#include "engine/node/Node.h"
#include "puzzle/board/UnitTile.h"

#include <array>
#include <vector>

// The bodies of the board's drops, in the layer where they all lie. Bodies out of use wait for the next drop of their
// colour.
class UnitBodies {
public:
    explicit UnitBodies(engine::Node* layer);

    engine::Node* layer() const { return m_layer; }
    engine::Ref<CCBPuzzleBaseUnit> take(int colour);
    void giveBack(int colour, CCBPuzzleBaseUnit* body);
    static CCBPuzzleBaseUnit* read(int colour); // one that is not kept

    // Bodies that fall off the board, where their drops have left them.
    void sweepOut(int colour, CCBPuzzleBaseUnit* body);
    void update(float seconds);

private:
    struct Sweep {
        int colour;
        engine::Ref<CCBPuzzleBaseUnit> body;
        float top, elapsed;
    };

    engine::Ref<engine::Node> m_layer;
    std::array<std::vector<engine::Ref<CCBPuzzleBaseUnit>>, UNIT_COLOURS> m_stock;
    std::vector<Sweep> m_sweeps;
};
