/*
 * Lends bodies to drops from a stack for each colour, filled in advance so that fewer layouts are
 * read during play. A body must come back under the colour it was taken with, or a later drop gets
 * the wrong picture. Swept bodies are moved by update() and return to the stock by themselves.
 */
#include "puzzle/view/figure/UnitBodies.h"

#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"
#include "puzzle/board/Unit.h"

static constexpr int STOCK = 8; // of each colour, made before the battle
static constexpr float SWEEP_SECONDS = 1, SWEEP_WAY = UnitTile::ROWS * UnitTile::SIZE;

UnitBodies::UnitBodies(engine::Node* layer) : m_layer(layer)
{
    for (int colour = 0; colour < UNIT_COLOURS; ++colour) {
        for (int i = 0; i < STOCK; ++i)
            m_stock[colour].push_back(read(colour));
    }
}

CCBPuzzleBaseUnit* UnitBodies::read(int colour)
{
    const char* file =
        Unit::getLightCCBMode() ? "interface/obj/CCBPuzzleUnitLight%02d" : "interface/obj/CCBPuzzleUnit%02d";
    auto* body = engine::as<CCBPuzzleBaseUnit>(engine::LayoutReader::read(engine::format(file, colour)));
    // A plain body stands in when the layout gives none of the right class.
    return body ? body : engine::create<CCBPuzzleUnit00>();
}

engine::Ref<CCBPuzzleBaseUnit> UnitBodies::take(int colour)
{
    auto& stock = m_stock[colour];
    // The extra body joins the stock when it is given back.
    if (stock.empty())
        return read(colour);
    engine::Ref<CCBPuzzleBaseUnit> body = std::move(stock.back());
    stock.pop_back();
    body->setVisible(true);
    return body;
}

void UnitBodies::giveBack(int colour, CCBPuzzleBaseUnit* body)
{
    // Stocked first, so that a reference is held while the layer lets go of it.
    m_stock[colour].push_back(body);
    body->removeFromParent();
}

void UnitBodies::sweepOut(int colour, CCBPuzzleBaseUnit* body)
{
    m_sweeps.push_back({colour, body, body->y(), 0});
}

void UnitBodies::update(float seconds)
{
    for (Sweep& sweep : m_sweeps) {
        sweep.elapsed += seconds;
        sweep.body->setY(
            QNCommon::getPosToPosMoveEaseOut(0, sweep.elapsed, SWEEP_SECONDS, sweep.top, sweep.top - SWEEP_WAY));
        if (sweep.elapsed >= SWEEP_SECONDS)
            giveBack(sweep.colour, sweep.body);
    }
    // The loop has given these back already. They are erased only here because erasing inside it
    // would upset the iteration.
    std::erase_if(m_sweeps, [](const Sweep& sweep) { return sweep.elapsed >= SWEEP_SECONDS; });
}
