/*
 * Reports each count-up to the bar in the next update, clearing its flag before the call.
 */
#include "puzzle/view/figure/PuzzleMyHpBarFigure.h"

#include "puzzle/team/PuzzleMyHpBar.h"

#include <utility>

void PuzzleMyHpBarFigure::update(float)
{
    if (std::exchange(m_countingRecover, false))
        m_bar.recoverCounted();
    if (std::exchange(m_countingDamage, false))
        m_bar.damageCounted();
}
