#pragma once

#include "engine/math/Geometry.h"
#include "puzzle/view/figure/PuzzleFigure.h"

class PuzzleMyChr;
struct PuzzleHitNumber;

// A member of the player's team: the figure with its plates, the running total of each attribute's attack, the hit
// numbers, and what lies on it. It looks up charge, bind and attack-up at its member.
class PuzzleMyChrFigure : public PuzzleFigure {
public:
    explicit PuzzleMyChrFigure(PuzzleMyChr& member);

    virtual void showCard() {} // the member has another card, or none
    virtual void setVisible(bool visible) {}
    virtual void setFaded(bool faded) {} // darkened while somebody else's cut-in runs
    virtual void setZ(int z) {}
    virtual void leadFinisher(bool leading) {} // until it sets out
    virtual engine::Rect touchArea() const { return {}; }

    // The plate behind the figure. Its timelines report like those of the figure.
    virtual void playPlate(std::string_view timeline) { m_plate = timeline; }

    // The running totals; `sub` means the one of the sub-attribute. Each count-up ends with
    // PuzzleMyChr::damageCounted(sub).
    virtual void countDamage(bool sub, int added) { (sub ? m_countingSub : m_countingMain) = true; }
    virtual void hideDamage(bool sub) {}
    virtual void showHit(const PuzzleHitNumber& hit) {}

    virtual void bind(bool entering) {} // the mark with the turns left arrives, or was there in a resumed battle
    virtual void unbind() {}            // and leaves

    void update(float seconds) override;

protected:
    PuzzleMyChr& m_member;

private:
    std::string m_plate;
    bool m_countingMain = false, m_countingSub = false;
};
