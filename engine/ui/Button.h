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

    void setBackground(SpriteFrame* frame, unsigned state = STATE_NORMAL);
    void setInsets(Insets insets);
    NineSlice* background() const { return m_background; }
    void setPreferredSize(Size size);
    Size preferredSize() const { return contentSize(); }

    void setTitle(std::string_view title, unsigned state = STATE_NORMAL);
    std::string title(unsigned state = STATE_NORMAL) const;
    void setTitleColour(Colour colour, unsigned state = STATE_NORMAL);
    // Any label may be the title: of a TrueType or a bitmap font.
    void setTitleLabel(Node* label);
    Label* titleLabel() const { return m_title; }

    void setZoomOnTouch(bool on) { m_zooms = on; }
    // While it grows or shrinks. Always becomes false, also when it is disabled or leaves the stage.
    bool isTouchActionRunning() const;

    void setEnabled(bool enabled) override;
    void setTouchEnabled(bool on) override;
    void setHighlighted(bool highlighted) override;
    void exit() override;

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;

protected:
    void refresh() override;
    void tintChanged() override;

private:
    void zoom(bool larger);
    void dropTouch();

    std::map<unsigned, Ref<SpriteFrame>> m_frames;
    std::map<unsigned, std::string> m_titles;
    std::map<unsigned, Colour> m_titleColours;
    Ref<NineSlice> m_background;
    Ref<Node> m_titleNode;
    Label* m_title = nullptr; // m_titleNode as a label
    float m_restScaleX = 1, m_restScaleY = 1;
    bool m_zooms = true, m_zoomed = false, m_pressed = false;
};

}
