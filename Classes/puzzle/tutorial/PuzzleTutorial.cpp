/*
 * Walks through the step table of the current lesson. Battle events come in through
 * checkTutorialStep(), which moves on by one step at most, runs its action and sets up its drag or
 * message. A message holds the tutorial until it is read; then updateTutorial() feeds MESSAGE_READ
 * back in as the next event. A guided drag is laid out by guideDrag() and judged by checkDrag()
 * when DRAG_ENDED arrives.
 */
#include "puzzle/tutorial/PuzzleTutorial.h"

#include "puzzle/PuzzleManager.h"
#include "puzzle/tutorial/PuzzleTutorialLesson.h"
#include "save/StoredPlayer.h"

#include <algorithm>

using Lesson = PuzzleTutorialLesson;

// Steps of the first battle that others know
static constexpr int CHOOSING_TARGET = 25, BOSS_ATTACKED = 28;

void PuzzleTutorial::queueFallUnits(UnitManager& board)
{
    if (!m_battle.isTutorial())
        return;
    // The player's attribute leads.
    const int shift = std::max(storedPlayer().region - 1, 0);
    for (const auto& row : Lesson::of(m_battle.getTutorialNo()).falls) {
        for (int column = 0; column < UnitTile::COLUMNS; ++column) {
            // The colours turn in a ring: with a shift of 1, a value of 2 becomes 0. Recovery and
            // empty entries pass unchanged.
            const bool isAttribute = row[column] >= UNIT_GI && row[column] <= UNIT_SYOKU;
            board.addFallUnitTable(column, isAttribute ? (row[column] + shift) % 3 : row[column]);
        }
    }
}

bool PuzzleTutorial::checkTutorialStep(Event event)
{
    if (!m_battle.isTutorial())
        return false;
    m_progress = false;
    const auto steps = Lesson::of(m_battle.getTutorialNo()).steps;
    if (m_step >= static_cast<int>(steps.size()))
        return false;
    const Lesson::Step& step = steps[m_step];
    if (!(step.on & 1u << event) || (step.isDue && !step.isDue(m_battle)))
        return false;
    // A wrong drag leaves m_step as it is, so the same step waits for the next try.
    if (event == DRAG_ENDED && !checkDrag())
        return true;
    // Counted before the action runs, so m_step names the step that is awaited. The two step
    // constants above rely on that.
    ++m_step;
    if (step.act)
        step.act(m_battle, *this);
    if (step.drag.from.isOnBoard())
        guideDrag(step.drag);
    if (step.says)
        speak(step.says, step.face);
    return step.says || event == DRAG_ENDED;
}

void PuzzleTutorial::updateTutorial(float)
{
    if (!m_stop || !m_battle.view().isTutorialMessageRead())
        return;
    // Cleared first, since the next step may speak and set it again. In that case the dialog stays
    // open for the new text.
    m_stop = false;
    checkTutorialStep(MESSAGE_READ);
    if (!m_stop)
        m_battle.view().closeTutorialMessage();
}

void PuzzleTutorial::speak(const char* text, int face)
{
    m_battle.view().showTutorialMessage(text, face);
    m_stop = true;
    m_battle.disEnableTouch();
}

// Guided drags

static UnitTile stepTowards(UnitTile from, UnitTile to)
{
    return from + UnitTile{std::clamp(to.x - from.x, -1, 1), std::clamp(to.y - from.y, -1, 1)};
}

void PuzzleTutorial::guideDrag(const GuidedDrag& drag)
{
    m_drag = drag;
    m_way = {drag.from};
    // Both ends belong to the way: {0, 4} to {5, 4} gives six tiles, and equal ends give one.
    while (m_way.back() != drag.to)
        m_way.push_back(stepTowards(m_way.back(), drag.to));
    PerTile<bool> way{};
    for (const UnitTile tile : m_way)
        way[unitIndex(tile)] = true;
    UnitManager& board = *m_battle.getUnitManager();
    board.enableTouchOnlyUnit(drag.from, way, true);
    // Kept so that checkDrag() can put the board back after a wrong drag.
    board.stockUnitArray();
    if (drag.arrow >= 0)
        m_battle.view().showMoveArrow(drag.arrow, drag.from);
}

void PuzzleTutorial::forbidDrags()
{
    m_battle.getUnitManager()->enableTouchOnlyUnit({}, {}, false);
}

// The line leaves one way to its end, so the end tells all. A drag that was not guided is always right.
bool PuzzleTutorial::checkDrag()
{
    UnitManager& board = *m_battle.getUnitManager();
    if (!m_way.empty() && Unit::getTouchEndTilePos() != m_way.back()) {
        board.replayUnitArray();
        guideDrag(m_drag);
        return false;
    }
    endDrag();
    m_progress = true;
    return true;
}

void PuzzleTutorial::endDrag()
{
    m_way.clear();
    // Takes back what slowDown() in the lesson has set.
    Unit::setOneTileMove(false);
    m_battle.getUnitManager()->clearEnableTouchOnlyUnit();
    m_battle.view().removeArrows();
}

bool PuzzleTutorial::isTutorial1AttackBoss() const
{
    return m_battle.getTutorialNo() == 1 && m_step == BOSS_ATTACKED;
}

bool PuzzleTutorial::isMemberStatusAble() const
{
    return m_battle.getTutorialNo() != 1 || m_step != CHOOSING_TARGET;
}
