#pragma once

#include "engine/math/Geometry.h"

namespace engine {

class Node;

// Colour and opacity, apart from the node. They do not reach children unless a cascade flag is set; both begin false.
class Tinted {
public:
    virtual ~Tinted() = default;

    virtual Colour getColor() const { return m_colour; }
    virtual void setColor(Colour colour);
    virtual uint8_t getOpacity() const { return m_opacity; }
    virtual void setOpacity(uint8_t opacity);
    // Colours are multiplied by the displayed opacity, as premultiplied pictures need it.
    virtual void setOpacityModifyRGB(bool on);
    virtual bool isOpacityModifyRGB() const { return m_opacityModifiesColour; }

    // What is drawn: the own values under those of the parents that pass theirs on.
    virtual Colour getDisplayedColor() const { return m_displayedColour; }
    virtual uint8_t getDisplayedOpacity() const { return m_displayedOpacity; }
    virtual bool isCascadeColorEnabled() const { return m_cascadeColour; }
    virtual void setCascadeColorEnabled(bool on);
    virtual bool isCascadeOpacityEnabled() const { return m_cascadeOpacity; }
    virtual void setCascadeOpacityEnabled(bool on);
    virtual void updateDisplayedColor(Colour parent);
    virtual void updateDisplayedOpacity(uint8_t parent);

    // Displayed colour and opacity as the corners of a picture take them.
    ColourAlpha cornerColour() const;

protected:
    // Called when what is drawn has changed.
    virtual void tintChanged() {}

private:
    friend class Node;

    void cascadeChanged();
    void passOn() const;
    void passOnTo(Node* child) const;
    static void takeBack(Node* child);

    Colour m_colour, m_displayedColour, m_parentColour;
    uint8_t m_opacity = 255, m_displayedOpacity = 255, m_parentOpacity = 255;
    bool m_opacityModifiesColour = false, m_cascadeColour = false, m_cascadeOpacity = false;
};

}
