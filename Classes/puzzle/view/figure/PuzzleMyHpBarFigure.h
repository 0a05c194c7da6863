#pragma once

#include "engine/core/Object.h"

class PuzzleMyHpBar;

// The team's HP bar with its recovery and damage numbers, the gauge of the drag time and the team's status icons. It
// looks up HP, time and states at the bar. As it stands it shows nothing and counts in no time.
class PuzzleMyHpBarFigure : public engine::Object {
public:
    explicit PuzzleMyHpBarFigure(PuzzleMyHpBar& bar) : m_bar(bar) {}

    virtual void takeOverHp() {} // the deck is set or restored: the bar stands there at once

    // Each count-up ends with PuzzleMyHpBar::recoverCounted() or damageCounted().
    virtual void countRecover(int added) { m_countingRecover = true; }
    virtual void countDamage(int added) { m_countingDamage = true; }
    virtual void showSkillRecover(int value) {} // counts and leaves by itself
    virtual void hideRecover() {}
    virtual void hideDamage() {}
    // Until they have left the screen.
    virtual bool isRecoverShown() const { return false; }
    virtual bool isDamageShown() const { return false; }

    void update(float seconds) override;

protected:
    PuzzleMyHpBar& m_bar; // keeps this figure

private:
    bool m_countingRecover = false, m_countingDamage = false;
};
