/*
 * Aims attacks at the enemy's home place unless a derived figure chooses another.
 */
#include "puzzle/view/figure/PuzzleEnemyFigure.h"

#include "puzzle/enemy/PuzzleEnemyChr.h"

PuzzleEnemyFigure::PuzzleEnemyFigure(PuzzleEnemyChr& enemy) : PuzzleFigure(enemy), m_enemy(enemy) {}

engine::Point PuzzleEnemyFigure::targetPos() const
{
    return m_enemy.home();
}
