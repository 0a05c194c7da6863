/*
 * Ends figure and plate timelines and both count-ups in the next update. Each flag is cleared
 * before its call, so the member may start another count-up inside it.
 */
#include "puzzle/view/figure/PuzzleMyChrFigure.h"

#include "puzzle/team/PuzzleMyChr.h"

#include <utility>

PuzzleMyChrFigure::PuzzleMyChrFigure(PuzzleMyChr& member) : PuzzleFigure(member), m_member(member) {}

void PuzzleMyChrFigure::update(float seconds)
{
    PuzzleFigure::update(seconds);
    end(m_plate);
    if (std::exchange(m_countingMain, false))
        m_member.damageCounted(false);
    if (std::exchange(m_countingSub, false))
        m_member.damageCounted(true);
}
