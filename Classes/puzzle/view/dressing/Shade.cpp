/*
 * Fades a black layer in or out, a step with each update, towards the goal that setDark() has set.
 */
#include "puzzle/view/dressing/Shade.h"

#include "ccb/CCBEdgeToEdge.h"

#include <algorithm>

using namespace engine;

Shade::Shade(Node* field, int z) : Shade(field, z, CCBEdgeToEdge::getDeviceResolutionSize().height) {}

Shade::Shade(Node* field, int z, float height)
{
    const float width = CCBEdgeToEdge::getDeviceResolutionSize().width;
    m_layer = ColourLayer::create({0, 0, 0, 0}, width, height);
    // Centres the layer on the field; on a screen wider than the field, x is negative.
    m_layer->setX((field->contentSize().width - width) / 2);
    m_layer->setVisible(false);
    field->addChild(m_layer, z);
}

void Shade::update(float seconds)
{
    static constexpr float SPEED = 20 * 60; // of the opacity, in a second

    // At 1200 a second, the way to 127 takes about 0.11 seconds.
    m_opacity = std::clamp<float>(m_opacity + (m_isDark ? SPEED : -SPEED) * seconds, 0, DARK);
    m_layer->setOpacity(static_cast<uint8_t>(m_opacity));
    m_layer->setVisible(m_opacity > 0);
}
