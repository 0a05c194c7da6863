#pragma once

#include "engine/math/Random.h"
#include "puzzle/view/soldier/ActionUnitMember.h"
#include "puzzle/view/soldier/Aim.h"

class PuzzleManager;

// An arrow or a spell on its way. It brings its own part of an attack.
class ActionUnitProjectile : public PuzzleObj {
public:
    ActionUnitProjectile(engine::Node& field, const Aim& aim, int charge, engine::Point from, engine::Point to);
    void update(float seconds) override;

private:
    PlacedLayout m_body;
    bool m_sticks; // quivers where it has landed
    bool m_landed = false;
};

// Stays in its place and shoots: a bow one arrow at each enemy that it attacks, magic one spell. The strongest finisher
// rains on the wave instead.
class ActionUnitRanged : public ActionUnitMember {
public:
    // The generator is the view's, which outlives its soldiers.
    ActionUnitRanged(
        CCBPuzzleMyChrFigure& member, PuzzleManager& battle, const Aim& aim, int charge, engine::EffectRandom& random);

private:
    void beginStep(int step) override;
    void shoot();
    void shoot(const Aim& aim, PuzzleAttackOrder order);
    engine::Point scatter();

    PuzzleManager& m_battle;
    Aim m_aim;
    int m_charge;
    engine::EffectRandom& m_random;
};
