#pragma once

#include "puzzle/view/TouchSprite.h"
#include "puzzle/view/figure/UnitBodies.h"
#include "puzzle/view/figure/UnitFigure.h"

class Unit;

// A drop with a body from a layout, which the player can take.
class CCBUnitFigure : public UnitFigure, public TouchSpriteDelegate {
public:
    CCBUnitFigure(Unit& unit, UnitBodies& bodies);
    ~CCBUnitFigure() override;

    void play(std::string_view timeline) override;
    void update(float seconds) override {} // timelines report by themselves

    void setColour(int colour) override;
    void setPosition(engine::Point place) override;
    void setZ(int above) override;
    void setVisible(bool visible) override;
    void hold(engine::Point finger, bool enhanced) override;
    void moveHeld(engine::Point finger) override;
    void letGo() override;
    void setBanned(bool banned, bool withMarker) override;
    void sweepOut() override;

    void touchBegin(engine::Point point) override;
    void touchMove(engine::Point point) override;
    void touchEnd(engine::Point point) override;

private:
    // Shows itself over the drop, then leaves it grey or in its colour.
    class BanMarker;

    void dropBody();
    void listen(bool on);
    engine::Point toBoard(engine::Point point) const;

    Unit& m_unit;
    UnitBodies& m_bodies;
    int m_colour = UNIT_NONE;
    engine::Ref<CCBPuzzleBaseUnit> m_body;
    engine::Ref<engine::Node> m_held;
    engine::Ref<BanMarker> m_marker;
    engine::Point m_place;
    int m_z = 0;
};
