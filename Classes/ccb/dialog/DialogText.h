#pragma once

#include "engine/node/Label.h"

// A text of a dialog in the game's font, white, with a black copy under it that reads on any ground.
class DialogText {
public:
    DialogText() = default;
    DialogText(engine::Node* parent, std::string_view text, float fontSize = 12);

    void setText(std::string_view text);
    void setFontSize(float size);
    void setColour(engine::Colour colour);
    void setAlign(engine::Align align); // of its lines
    void setVerticalAlign(engine::VerticalAlign align);
    void setBox(engine::Size box);
    void setAnchor(engine::Point anchor);
    void setPosition(engine::Point position);

    engine::Size size() const { return m_label->contentSize(); }
    engine::TextLabel* label() const { return m_label; } // null for a text that was not made

private:
    engine::Ref<engine::TextLabel> m_shadow, m_label;
};
