/*
 * Reads a layout, hangs its root under a parent and takes it out again on destruction. Timelines
 * and one tagged action run on that root, and the owner polls them through isPlaying() and
 * isMoving().
 */
#include "puzzle/view/PlacedLayout.h"

#include "engine/layout/LayoutReader.h"
#include "engine/node/Action.h"

using namespace engine;

static constexpr int WAY = 1; // the action's tag

PlacedLayout::PlacedLayout(Node& parent, const std::string& name, Point place, int z, int tag)
    : m_root(LayoutReader::readOrEmpty("interface/" + name + ".ccbi"))
{
    m_root->setPosition(place);
    parent.addChild(m_root, z, tag);
}

PlacedLayout::~PlacedLayout()
{
    m_root->removeFromParent();
}

void PlacedLayout::play(std::string_view timeline)
{
    Timelines::of(m_root)->run(timeline);
}

bool PlacedLayout::isPlaying() const
{
    return !Timelines::of(m_root)->running().empty();
}

void PlacedLayout::move(Action* way)
{
    // isMoving() finds the action by this tag; without it the way would run unnoticed.
    way->setTag(WAY);
    m_root->run(way);
}

bool PlacedLayout::isMoving() const
{
    return m_root->action(WAY);
}
