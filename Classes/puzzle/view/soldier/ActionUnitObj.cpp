/*
 * Lets a soldier jump up at its group and then leap to its goal, each stage waiting until layout
 * and movement are both at rest. The timeline that completed last decides how it ends.
 */
#include "puzzle/view/soldier/ActionUnitObj.h"

#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "engine/layout/Timelines.h"
#include "puzzle/view/PuzzleZ.h"

ActionUnitObj::ActionUnitObj(engine::Node& field, int colour, engine::Point group, engine::Point goal)
    : PuzzleObj(SOLDIER),
      m_body(field, engine::format("obj/CCBPuzzleUnit%02dGo", colour), group, puzzleZ::SOLDIERS),
      m_goal(goal)
{
    m_body.play("Jump");
}

void ActionUnitObj::update(float)
{
    if (m_body.isPlaying() || m_body.isMoving())
        return;
    if (engine::Timelines::of(m_body.root())->lastCompleted() == "attack_out")
        return std::exchange(m_leaving, true) ? setDeath() : m_body.move(engine::delay(0.2f));
    if (std::exchange(m_leaping, true))
        return finish();
    m_body.play("Go");
    m_body.move(engine::jumpTo(0.2f, m_goal, 200, 1));
}
