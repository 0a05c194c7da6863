/*
 * Plays short displays that end by themselves. A plain one dies as soon as its timeline is over,
 * while the material plays its entrance, flies to its goal and then finishes, all polled from
 * update().
 */
#include "puzzle/view/popup/PuzzleShowObjs.h"

#include "engine/action/Actions.h"
#include "puzzle/view/PuzzleZ.h"

using namespace engine;

static constexpr int MATERIAL_TAG = 17;

PuzzleShowObj::PuzzleShowObj(Node& field, const std::string& name, std::string_view timeline, Point place, int z)
    : m_layout(field, name, place, z)
{
    m_layout.play(timeline);
}

void PuzzleShowObj::update(float)
{
    if (!m_layout.isPlaying())
        setDeath();
}

PuzzlePLDamageObj::PuzzlePLDamageObj(Node& field)
    : PuzzleShowObj(field, "obj/CCBPuzzlePLDamage00", "pldamage_in", {}, puzzleZ::EFFECTS)
{}

PuzzleWazaMaterialObj::PuzzleWazaMaterialObj(Node& field, Point from, Point to)
    : PuzzleObj(MATERIAL),
      m_material(field, "obj/CCBPuzzleWazaMaterial", from, puzzleZ::SKILL_MATERIAL, MATERIAL_TAG),
      m_goal(to)
{
    m_material.play("waza_mat_in");
}

void PuzzleWazaMaterialObj::update(float)
{
    if (m_material.isPlaying() || m_material.isMoving())
        return;
    // The flag is still clear after the entrance, so the move starts; after the move it is set and
    // the object finishes.
    if (std::exchange(m_flying, true))
        return finish();
    m_material.move(moveTo(0.25f, m_goal));
}
