/*
 * Multiplies a node's own colour and opacity by what its parent hands down. The own values and the
 * parent's last ones are stored apart, so either can change and the product is formed anew. Each
 * update first tells the subclass through tintChanged(), then goes on to the children if its
 * cascade flag is set, and so down the tree.
 */
#include "engine/node/Tinted.h"

#include "engine/node/Node.h"

namespace engine {

static uint8_t multiplied(uint8_t a, uint8_t b)
{
    // 255 counts as one: 128 times 128 gives 64, rounded down. The product is an int, so it cannot
    // overflow.
    return static_cast<uint8_t>(a * b / 255);
}

void Tinted::setColor(Colour colour)
{
    m_colour = colour;
    updateDisplayedColor(m_parentColour);
}

void Tinted::setOpacity(uint8_t opacity)
{
    m_opacity = opacity;
    updateDisplayedOpacity(m_parentOpacity);
}

void Tinted::setOpacityModifyRGB(bool on)
{
    m_opacityModifiesColour = on;
    tintChanged();
}

void Tinted::updateDisplayedColor(Colour parent)
{
    m_parentColour = parent;
    m_displayedColour = {
        multiplied(m_colour.r, parent.r), multiplied(m_colour.g, parent.g), multiplied(m_colour.b, parent.b)};
    tintChanged();
    if (m_cascadeColour)
        passOn();
}

void Tinted::updateDisplayedOpacity(uint8_t parent)
{
    m_parentOpacity = parent;
    m_displayedOpacity = multiplied(m_opacity, parent);
    tintChanged();
    if (m_cascadeOpacity)
        passOn();
}

ColourAlpha Tinted::cornerColour() const
{
    const Colour colour = getDisplayedColor();
    const uint8_t opacity = getDisplayedOpacity();
    if (!isOpacityModifyRGB())
        return {colour.r, colour.g, colour.b, opacity};
    // Colour 200 at opacity 128 becomes 100.
    return {multiplied(colour.r, opacity), multiplied(colour.g, opacity), multiplied(colour.b, opacity), opacity};
}

void Tinted::setCascadeColorEnabled(bool on)
{
    m_cascadeColour = on;
    cascadeChanged();
}

void Tinted::setCascadeOpacityEnabled(bool on)
{
    m_cascadeOpacity = on;
    cascadeChanged();
}

void Tinted::cascadeChanged()
{
    if (auto* node = dynamic_cast<Node*>(this))
        node->m_tint = m_cascadeColour || m_cascadeOpacity ? this : nullptr;
    // Runs even when a flag was just cleared, so that children drop what they had received.
    passOn();
}

void Tinted::passOn() const
{
    const auto* node = dynamic_cast<const Node*>(this);
    if (!node)
        return;
    for (const Ref<Node>& child : node->children())
        passOnTo(child);
}

void Tinted::passOnTo(Node* child) const
{
    auto* tinted = as<Tinted>(child);
    if (!tinted)
        return;
    // Both values are sent whichever one changed; a flag that is off sends the neutral value.
    tinted->updateDisplayedColor(m_cascadeColour ? getDisplayedColor() : WHITE);
    tinted->updateDisplayedOpacity(m_cascadeOpacity ? getDisplayedOpacity() : 255);
}

void Tinted::takeBack(Node* child)
{
    auto* tinted = as<Tinted>(child);
    if (!tinted)
        return;
    // Removes the parent's share, so the child shows its own values again; its cascade carries
    // this further down.
    tinted->updateDisplayedColor(WHITE);
    tinted->updateDisplayedOpacity(255);
}

}
