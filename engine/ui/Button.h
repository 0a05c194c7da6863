#pragma once

#include "engine/node/Label.h"
#include "engine/node/NineSlice.h"
#include "engine/ui/Control.h"

#include <map>

namespace engine {

// A nine-slice background with a title, both by state; a state without its own uses the normal one. While a finger is
// on it, it grows to 1.1 of its size. Colour and opacity reach the background, not the title.
class Button : public Control {
public:
    static Button* create(SpriteFrame* background = nullptr, std::string_view title = {}, std::string_view font = {},
        float fontSize = 12);
    Button();

    void setBackground(SpriteFrame* frame, unsigned state = STATE_NORMAL);
    void setInsets(Insets insets) { m_background->setInsets(insets); }
    NineSlice* background() const { return m_background; }
    void setPreferredSize(Size size) { setContentSize(size); }
    Size preferredSize() const { return contentSize(); }

    void setTitle(std::string_view title, unsigned state = STATE_NORMAL);
    std::string title(unsigned state = STATE_NORMAL) const;
    void setTitleColour(Colour colour, unsigned state = STATE_NORMAL);
    // Any label may be the title: of a TrueType or a bitmap font.
    void setTitleLabel(Node* node);
    Label* titleLabel() const { return as<Label>(m_title); }

    void setZoomOnTouch(bool on) { m_zooms = on; }
    // While it grows or shrinks. Always becomes false, also when it is disabled or leaves the stage.
    bool isTouchActionRunning() const { return m_zoom != m_zoomGoal; }

    void setContentSize(Size size) override;
    void exit() override;

protected:
    void refresh() override;
    void tintChanged() override;
    void pressChanged(bool pressed) override;

private:
    void layOut();
    void stepZoom(float seconds);
    void setZoom(float zoom);

    std::map<unsigned, Ref<SpriteFrame>> m_frames;
    std::map<unsigned, std::string> m_titles;
    std::map<unsigned, Colour> m_titleColours;
    Ref<NineSlice> m_background;
    Ref<Node> m_title;
    std::string m_shownTitle;
    Size m_preferred;
    float m_restScaleX = 1, m_restScaleY = 1;
    float m_zoom = 0, m_zoomGoal = 0; // 0 at rest, 1 fully grown
    bool m_zooms = true;
};

}
