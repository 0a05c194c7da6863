#pragma once

#include "puzzle/view/figure/StatusIcons.h"

class PuzzleEnemyChr;

// What lies on an enemy: its own skills and those of the player's team.
class PuzzleEnemyStatusIcon {
public:
    PuzzleEnemyStatusIcon(const PuzzleEnemyChr& enemy, engine::Node* layer) : m_enemy(enemy), m_icons(layer) {}

    void update(engine::Point first); // upwards from there

private:
    const PuzzleEnemyChr& m_enemy;
    StatusIcons m_icons;
};
