#pragma once

#include "engine/math/Geometry.h"
#include "puzzle/view/figure/PuzzleFigure.h"

// The body of a drop. Places are design points of the board's layer.
class UnitFigure : public PuzzleFigure {
public:
    using PuzzleFigure::PuzzleFigure;

    virtual void setColour(int colour) {} // a body of that colour, where the old one stood
    virtual void setPosition(engine::Point place) {}
    virtual void setZ(int above) {} // over the board's base
    virtual void setVisible(bool visible) {}

    // Under the finger hangs a copy of the body; the drop's own is hidden meanwhile.
    virtual void hold(engine::Point finger, bool enhanced) {}
    virtual void moveHeld(engine::Point finger) {}
    virtual void letGo() {}

    // A recovery drop that nobody may use is grey. With the marker, that shows before it turns grey or gets its colour
    // back.
    virtual void setBanned(bool banned, bool withMarker) {}

    // The body falls off the board on its own; the drop itself is free at once.
    virtual void sweepOut() {}
};
