// Plays the running battle with drags.
#include "ccb/obj/battle/CCBPuzzleUnits.h"
#include "desktop/game/DropFinder.h"
#include "desktop/game/Moves.h"
#include "desktop/play/Finder.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleManager.h"
#include "puzzle/PuzzleSteps.h"
#include "puzzle/tutorial/PuzzleTutorial.h"
#include "puzzle/view/TouchSprite.h"

using namespace engine;
using Step = Script::Step;

// Null unless a battle exists and its screen is the root, so a result that is not null also allows
// the use of PuzzleInstance.
static const PuzzleSteps* steps()
{
    return PuzzleInstance::getInstance() ? dynamic_cast<const PuzzleSteps*>(finder::screenRoot()) : nullptr;
}

// Without a battle, LOST stands in and the answer is no. CONTINUED and NEW_BOARD count as open
// whatever their place in the order of steps.
bool isBattleOpen()
{
    const int step = steps() ? steps()->getStep() : PuzzleSteps::LOST;
    return step < PuzzleSteps::LOST || step == PuzzleSteps::CONTINUED || step == PuzzleSteps::NEW_BOARD;
}

// Null while no drop can be taken.
static const Node* boardLayer()
{
    const Node* layer = nullptr;
    finder::forEachShown([&](const Node* node) {
        if (layer || !as<const TouchSprite>(node) || finder::isCovered(node))
            return;
        // Climbs from the touched sprite to its unit; the unit's parent is the layer in whose
        // coordinates the tile centres are given.
        while (node && !as<const CCBPuzzleBaseUnit>(node))
            node = node->parent();
        layer = node ? node->parent() : nullptr;
    });
    return layer;
}

Step battleMove(Script& script)
{
    static constexpr double SECONDS_A_TILE = 0.1;
    static constexpr int WAYS_LOOKED_AT = 400;

    if (!steps() || steps()->getStep() != PuzzleSteps::PLAYER_TURN || !Unit::getTouchAbleFlag()
        || Unit::getTouchOneActionEnd())
        return nullptr;
    const UnitManager& board = *PuzzleInstance::getInstance()->getUnitManager();
    const Node* const layer = board.isAllUnitState(Unit::IDLE) ? boardLayer() : nullptr;
    if (!layer)
        return nullptr;
    // The time in sixtieths of a second is added to the seed, 150 after 2.5 seconds, so that later
    // turns look at other ways while a run with the same timing repeats itself.
    DropFinder finder(static_cast<unsigned>(script.host.seed() + std::lround(script.passed() * 60)), WAYS_LOOKED_AT);
    const std::vector<UnitTile>& guided = PuzzleInstance::getInstance()->tutorial().guidedWay();
    std::vector<Point> way;
    // A way that the tutorial prescribes goes before any search.
    for (const UnitTile tile : guided.empty() ? finder.way(board.colours()) : guided)
        way.push_back(layer->toWorld(Unit::centreOf(tile)));
    return script.stroke(way, SECONDS_A_TILE * static_cast<double>(way.size()));
}

static Step fight(Script& script, const Script::Words& words)
{
    static constexpr double LONGEST = 900;

    script.setLimit(words.empty() ? LONGEST : Script::number(words[0]));
    const auto hasBegun = std::make_shared<bool>(false);
    return Script::moves([&script, hasBegun] { return *hasBegun ? goOn(script) : nullptr; },
        [hasBegun] {
            *hasBegun = *hasBegun || isBattleOpen();
            // Without the flag, a fight asked for before the battle is on the screen would end at
            // once, as no battle is open yet.
            return *hasBegun && !isBattleOpen();
        });
}

static Step expectWon(Script& script, const Script::Words&)
{
    // steps() is tested first because the team can be read only while there is a PuzzleInstance. A
    // battle that is over with hit points left counts as won.
    if (!steps() || isBattleOpen() || PuzzleInstance::getInstance()->getMyTeam()->getHp() <= 0)
        script.fail("the battle is not won");
    return nullptr;
}

static const Script::Commands commands{{"fight", 0, 1, fight}, {"expect won", 0, 0, expectWon}};
