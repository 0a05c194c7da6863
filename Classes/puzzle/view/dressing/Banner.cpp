/*
 * Keeps a layout hidden under its parent, shows it when a timeline starts and hides it again when
 * the timeline reports its end.
 */
#include "puzzle/view/dressing/Banner.h"

using namespace engine;

Banner::Banner(std::string_view layout, Node* parent, int z, Point place) : m_node(LayoutReader::readOrEmpty(layout))
{
    m_node->setPosition(place);
    m_node->setVisible(false);
    parent->addChild(m_node, z);
    Timelines::of(m_node)->setListener(this);
}

Banner::~Banner()
{
    // The parent or others may still hold the node, so it must stop calling this object first.
    Timelines::of(m_node)->setListener(nullptr);
    m_node->removeFromParent();
}

void Banner::play(std::string_view timeline)
{
    Timelines* const timelines = Timelines::of(m_node);
    timelines->run(timeline);
    // A timeline that the layout lacks would never report an end, so the banner stays hidden and
    // isPlaying() stays false.
    m_node->setVisible(timelines->has(timeline));
}
