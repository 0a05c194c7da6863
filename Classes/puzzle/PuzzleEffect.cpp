#include "puzzle/PuzzleEffect.h"

bool PuzzleEffect::isEnemyHitFromUnit() const
{
    return m_type == 23 || (m_type >= 25 && m_type <= 28) || (m_type >= HIT && m_type < HIT_ALL);
}
