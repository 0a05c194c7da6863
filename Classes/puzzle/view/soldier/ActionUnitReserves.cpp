/*
 * Acts out attacks of soldiers as numbered steps. A step only starts movements, animations and
 * shows, and update() opens the next one when all of them are over, so no step needs a timer. Each
 * soldier delivers its order in one of its steps and dies in the step after its last.
 */
#include "puzzle/view/soldier/ActionUnitReserves.h"

#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "puzzle/view/PuzzleZ.h"

using namespace engine;

// Attribute 2, type 3 and charge 1 make "obj/CCBPuzzleAttackUnit231". The finisher's layouts count
// from 0, so charge 1 of "Trooper" shows "obj/CCBPuzzleWazaTrooper00".
ActionUnitReserve::ActionUnitReserve(Node& field, const Order& order, int characterType, const char* finisher)
    : PuzzleObj(SOLDIER),
      m_order(order),
      m_body(field, format("obj/CCBPuzzleAttackUnit%d%d%d", order.attribute, characterType, order.charge), order.from,
          order.charge > 0 ? puzzleZ::CHARGED_SOLDIER : puzzleZ::SOLDIERS)
{
    if (order.charge > 0)
        show(format("obj/CCBPuzzleWaza%s%02d", finisher, order.charge - 1), {}).play("SceneIn");
}

void ActionUnitReserve::update(float)
{
    // Finished shows go first, as a single one left in the list would hold up the next step.
    std::erase_if(m_shows, [](const PlacedLayout& shown) { return !shown.isPlaying(); });
    if (m_shows.empty() && !m_body.isMoving() && !m_body.isPlaying())
        beginStep(m_step++);
}

PlacedLayout& ActionUnitReserve::show(const std::string& name, Point place)
{
    // The list keeps the returned reference valid while other shows come and go. A show lies three
    // layers below the body, under the same parent.
    return m_shows.emplace_back(*m_body->parent(), name, place, m_body->z() - 3);
}

void ActionUnitKihei::beginStep(int step)
{
    enum { RIDE, STRIKE, LEAVE };
    const Point goal = m_order.goal;
    // In the enemy's own column the side is empty: no walk is played, and the plain "attack" and
    // "attack_out" follow.
    const std::string side = goal.x < m_order.from.x ? "_left" : goal.x > m_order.from.x ? "_right" : "";
    switch (step) {
    case RIDE:
        if (!side.empty())
            m_body.play("walk" + side);
        // The first move keeps the starting y and the second changes only y, which makes the path
        // a right angle.
        return m_body.move(
            sequence({moveTo(m_order.charge == 2 ? 0.7f : 0.3f, {goal.x, m_order.from.y}), moveTo(0.2f, goal)}));
    case STRIKE:
        deliver();
        return m_body.play("attack" + side);
    case LEAVE:
        return m_body.play("attack_out" + side);
    default:
        return setDeath();
    }
}

void ActionUnitShinsan::beginStep(int step)
{
    enum { GATHER, SPRING, LEAVE };
    switch (step) {
    case GATHER:
        show(format("obj/CCBPuzzleSinsanCharge%d", 2 * m_order.charge), m_order.from);
        return;
    case SPRING:
        for (const char* trap : {"AmbushLeft", "AmbushRight", "Kakei", "Rock"})
            show(std::string("obj/CCBPuzzle") + trap, m_order.goal);
        return m_body.play("attack");
    case LEAVE:
        // The order waits for this step, so the traps and "attack" have played out before it is
        // delivered.
        deliver();
        return m_body.play("attack_out");
    default:
        return setDeath();
    }
}
