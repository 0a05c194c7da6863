#pragma once

#include "puzzle/view/figure/StatusIcons.h"

class PuzzleMyTeam;

// What lies on the player's team, down the right edge of the screen.
class PuzzleMyStatusIcon {
public:
    PuzzleMyStatusIcon(const PuzzleMyTeam& team, engine::Node* layer) : m_team(team), m_icons(layer) {}

    void update();

private:
    const PuzzleMyTeam& m_team;
    StatusIcons m_icons;
};
