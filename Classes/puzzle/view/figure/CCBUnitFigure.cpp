/*
 * Shows a drop with a body borrowed from UnitBodies and passes touches on that body to the Unit. A
 * change of colour swaps the body, so place and height are kept here and put onto the next one.
 * Before a body goes back or is swept out, its listeners are taken off, because another drop may
 * get it later. A drag hangs a second body at the finger, which does not come from the stock.
 */
#include "puzzle/view/figure/CCBUnitFigure.h"

#include "ccb/parts/base/Labels.h"
#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"
#include "puzzle/board/Unit.h"
#include "puzzle/view/PuzzleZ.h"

#include <algorithm>

using engine::Point;
using engine::Timelines;

static constexpr int Z_HELD = 300;
static constexpr Point UNDER_FINGER{5, 20}; // where the held body hangs
static constexpr engine::Colour BANNED{125, 125, 125};

class CCBUnitFigure::BanMarker : public engine::Object, public engine::TimelineListener {
public:
    BanMarker(CCBPuzzleBaseUnit& drop, bool banned)
        : m_drop(&drop),
          m_marker(engine::LayoutReader::readOrEmpty("interface/obj/CCBEnemySkill0150"))
    {
        // The drop must already lie in a layer, since the marker becomes its sibling at the same
        // place and height and stands in for it.
        m_marker->setPosition(drop.position());
        drop.parent()->addChild(m_marker, drop.z());
        drop.setVisible(false);
        Timelines* timelines = Timelines::of(m_marker);
        timelines->setListener(this);
        timelines->run(banned ? "sceneIn" : "sceneOut");
    }
    ~BanMarker() override { end(); }

    void completedAnimationSequenceNamed(std::string_view) override { end(); }

private:
    // Reached when the timeline ends and from the destructor, so a marker that is dropped halfway
    // also brings the drop back into view.
    void end()
    {
        if (!m_marker)
            return;
        Timelines::of(m_marker)->setListener(nullptr);
        removeNode(m_marker);
        m_drop->setVisible(true);
    }

    engine::Ref<CCBPuzzleBaseUnit> m_drop;
    engine::Ref<engine::Node> m_marker;
};

CCBUnitFigure::CCBUnitFigure(Unit& unit, UnitBodies& bodies) : UnitFigure(unit), m_unit(unit), m_bodies(bodies) {}

CCBUnitFigure::~CCBUnitFigure()
{
    letGo();
    dropBody();
}

// Needs a body. Ended timelines report straight to the unit, while touches come to this figure
// first.
void CCBUnitFigure::listen(bool on)
{
    if (Timelines* timelines = Timelines::of(m_body))
        timelines->setListener(on ? &m_owner : nullptr);
    if (m_body->spriteAlpha)
        m_body->spriteAlpha->setDelegate(on ? this : nullptr);
}

void CCBUnitFigure::dropBody()
{
    // The marker goes before the body does, as its end makes the body visible and must not touch
    // one that another drop has taken.
    m_marker = nullptr;
    if (!m_body)
        return;
    listen(false);
    m_bodies.giveBack(m_colour, m_body);
    m_body = nullptr;
}

void CCBUnitFigure::setColour(int colour)
{
    // The old body returns to the stock of m_colour, so this has to happen before the new colour
    // is stored.
    dropBody();
    m_colour = colour;
    m_body = m_bodies.take(colour);
    // A body from the stock still has the place and scale of its last use.
    setPosition(m_place);
    m_bodies.layer()->addChild(m_body, puzzleZ::DROPS + m_z);
    listen(true);
    play("Default Timeline");
}

void CCBUnitFigure::play(std::string_view timeline)
{
    if (Timelines* timelines = m_body ? Timelines::of(m_body) : nullptr)
        timelines->run(timeline);
}

// New drops wait above the board. They grow out of its rim as they fall, and never hide the field.
static float scaleOfFalling(Point place)
{
    static constexpr float RIM = UnitTile::ROWS * UnitTile::SIZE, HALF_TILE = UnitTile::SIZE / 2.0f;

    // At the rim the scale is 0, half a tile below it 1. A quarter of a tile below gives (SIZE /
    // 4) / (SIZE / 2) = 0.5.
    return std::clamp((RIM - place.y) / HALF_TILE, 0.0f, 1.0f);
}

void CCBUnitFigure::setPosition(Point place)
{
    m_place = place;
    if (!m_body)
        return;
    m_body->setPosition(place);
    m_body->setScale(m_unit.getState() == Unit::FALLING ? scaleOfFalling(place) : 1);
}

void CCBUnitFigure::setZ(int above)
{
    m_z = above;
    if (m_body)
        m_body->setZ(puzzleZ::DROPS + above);
}

void CCBUnitFigure::setVisible(bool visible)
{
    if (m_body)
        m_body->setVisible(visible);
}

// Afterwards the figure has no body until the next setColour(). Place and height set meanwhile are
// remembered for that one.
void CCBUnitFigure::sweepOut()
{
    if (!m_body)
        return;
    m_marker = nullptr;
    listen(false);
    m_bodies.sweepOut(m_colour, std::exchange(m_body, nullptr));
}

// The finger

void CCBUnitFigure::hold(Point finger, bool enhanced)
{
    // Needs a body of its own to hide. The copy is read afresh, so letGo() simply removes it
    // instead of giving it back.
    m_held = UnitBodies::read(m_colour);
    m_bodies.layer()->addChild(m_held, puzzleZ::DROPS + Z_HELD);
    moveHeld(finger);
    if (Timelines* timelines = Timelines::of(m_held))
        timelines->run(enhanced ? "CatchUnit_enhance" : "CatchUnit");
    m_body->setVisible(false);
    if (m_body->spriteAlpha)
        m_body->spriteAlpha->clearPendingMove();
}

void CCBUnitFigure::moveHeld(Point finger)
{
    if (m_held)
        m_held->setPosition(finger + UNDER_FINGER);
}

void CCBUnitFigure::letGo()
{
    if (!m_held)
        return;
    removeNode(m_held);
    if (m_body)
        m_body->setVisible(true);
}

Point CCBUnitFigure::toBoard(Point point) const
{
    return m_bodies.layer()->toNode(point);
}

void CCBUnitFigure::touchBegin(Point point)
{
    m_unit.touchBegin(toBoard(point));
}

// A finger on any other drop than the held one does nothing.
void CCBUnitFigure::touchMove(Point point)
{
    if (Unit::getTouchStartUnit() == &m_unit)
        Unit::touchMove(toBoard(point));
}

void CCBUnitFigure::touchEnd(Point point)
{
    if (Unit::getTouchStartUnit() == &m_unit)
        Unit::touchEnd(toBoard(point));
}

// The ban on recovery

void CCBUnitFigure::setBanned(bool banned, bool withMarker)
{
    // Bodies of other classes have no grey state and stay as they are.
    const auto* drop = engine::as<CCBPuzzleUnit05>(m_body);
    if (!drop)
        return;
    for (engine::Sprite* picture : {drop->catchSprite.get(), drop->spriteUnit.get()}) {
        if (picture)
            picture->setColor(banned ? BANNED : engine::WHITE);
    }
    // The tint is already set but stays hidden behind the marker until that ends. Without a
    // marker, one that still runs is dropped and the drop shows at once.
    m_marker = withMarker ? engine::Ref<BanMarker>::adopt(new BanMarker(*m_body, banned)) : nullptr;
}
