/*
 * On its first living update an object hands its cargo to any delegate, then dies.
 */
#include "puzzle/PuzzleObj.h"

void PuzzleObj::update(float)
{
    if (!m_dead)
        finish();
}

void PuzzleObj::finish()
{
    deliver();
    setDeath();
}

void PuzzleObj::deliver()
{
    if (m_delegate)
        m_delegate->notificationActionEnd(this);
}
