#pragma once

#include "puzzle/board/UnitTile.h"
#include "puzzle/view/PlacedLayout.h"

#include <list>
#include <vector>

// One number of the combo count.
class PuzzleComboObj {
public:
    PuzzleComboObj(engine::Node& field, engine::Point place, int combo, float scale);

    void setColour(engine::Colour colour);
    void setOutAnimation();
    bool isLeaving() const { return m_leaving; }
    bool isGone() const { return m_leaving && !m_layout.isPlaying(); }

private:
    PlacedLayout m_layout;
    bool m_leaving = false;
};

// The combo counters of a drag, in all colours of the rainbow: one on the board for each group, which leave in their
// order, or a single one that grows.
class PuzzleCombos {
public:
    explicit PuzzleCombos(engine::Node& field) : m_field(field) {}

    void clear();
    void addOnBoard(engine::Point group, int combo); // on the nearest free tile
    void showInCentre(int combo);
    void retireOldest();
    bool isRetiring() const;
    void update(float seconds);

private:
    UnitTile takeTile(UnitTile wanted);

    engine::Node& m_field;
    std::list<PuzzleComboObj> m_counters;
    std::vector<UnitTile> m_taken;
    float m_colourTime = 0; // seconds
    size_t m_colourStep = 0;
};
