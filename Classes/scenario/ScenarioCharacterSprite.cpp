/*
 * Gives each corner of a sprite its own colour and alpha. The setters change m_corners, and
 * updateColor() then writes them into the vertices, so it has to run after each change.
 */
#include "scenario/ScenarioCharacterSprite.h"

#include "ccb/LayoutClass.h"

using namespace engine;

LAYOUT_CLASS(ScenarioCharacterSprite);

void ScenarioCharacterSprite::setCorners(const Corners& corners)
{
    m_corners = corners;
    updateColor();
}

void ScenarioCharacterSprite::setColor(Colour colour)
{
    Sprite::setColor(colour);
    for (ColourAlpha& corner : m_corners)
        corner = {colour.r, colour.g, colour.b, corner.a};
    updateColor();
}

void ScenarioCharacterSprite::setOpacity(uint8_t opacity)
{
    Sprite::setOpacity(opacity);
    for (ColourAlpha& corner : m_corners)
        corner.a = opacity;
    updateColor();
}

void ScenarioCharacterSprite::updateColor()
{
    // Where opacity modifies RGB, channels are scaled by the displayed opacity: 200 at opacity 128
    // becomes 100.
    const int factor = isOpacityModifyRGB() ? getDisplayedOpacity() : 255;
    const auto dimmed = [=](uint8_t channel) { return static_cast<uint8_t>(channel * factor / 255); };
    const ColourAlpha* corner = m_corners.data();
    // This order must match that of Corners.
    for (Vertex* vertex : {&m_quad.bottomLeft, &m_quad.bottomRight, &m_quad.topLeft, &m_quad.topRight}) {
        vertex->colour = {dimmed(corner->r), dimmed(corner->g), dimmed(corner->b), corner->a};
        ++corner;
    }
    setDirty(true);
}
