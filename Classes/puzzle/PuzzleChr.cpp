/*
 * Tests touches against the rectangle a subclass supplies, and sets both poison properties
 * together.
 */
#include "puzzle/PuzzleChr.h"

bool PuzzleChr::isInRectMonsSprite(engine::Point point) const
{
    return rectForMonsSprite().contains(point);
}

void PuzzleChr::setSkillPoison(int damage, int flag)
{
    setSkillPoisonDamage(damage);
    setSkillPoisonFlag(flag);
}
