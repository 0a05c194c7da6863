/*
 * Maps attribute masks to indices and sorts effects by type number.
 */
#include "puzzle/PuzzleEffect.h"

#include "common/QNCommon.h"

#include <algorithm>

int attributeIndex(int region)
{
    return std::max(QNCommon::getRegionIdFromRegion(region) - 1, 0);
}

bool PuzzleEffect::isEnemyHitFromUnit() const
{
    // 40 to 74 are seven weapon types by five attributes.
    return m_type == ARROW || (m_type >= MAGICIAN && m_type <= SWORD) || (m_type >= HIT && m_type < HIT_ALL);
}
