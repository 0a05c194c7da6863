#pragma once

#include "engine/math/Geometry.h"
#include "puzzle/view/figure/PuzzleFigure.h"

class PuzzleEnemyChr;

// An enemy with its HP bar, wait count, status icons and the marks that tell whether the held drop is strong against
// it. It looks all that up at its enemy.
class PuzzleEnemyFigure : public PuzzleFigure {
public:
    explicit PuzzleEnemyFigure(PuzzleEnemyChr& enemy);

    // Loading takes its time; build() comes after it.
    virtual void load() {}
    virtual bool isLoaded() const { return true; }
    virtual void build() {}
    virtual void appear() {}

    virtual engine::Point targetPos() const; // where attacks aim at
    virtual engine::Rect touchArea() const { return {}; }
    virtual void setZ(int z) {} // until the figure is told to follow its height again
    virtual void followHeight() {}

    virtual void showDamage(int damage) {} // a number of its own, for poison and the like
    // "OUT" or "SOUL" plays; bar, shadow and wait count leave.
    virtual void die(std::string_view timeline) { play(timeline); }

    virtual void pausedUpdate(float seconds) {} // only the bar moves during a cut-in

protected:
    PuzzleEnemyChr& m_enemy;
};
