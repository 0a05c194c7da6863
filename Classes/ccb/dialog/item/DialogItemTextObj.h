/*
 * Wraps a text whose measured size is the item's size, so the item grows and shrinks with its
 * string and font.
 */
#pragma once

#include "ccb/dialog/DialogText.h"
#include "ccb/dialog/item/DialogItemBaseObj.h"

// A text of one or more lines; titles are underlined.
class DialogItemTextObj : public DialogItemBaseObj {
public:
    void initWithNode(engine::Node* parent, std::string id);

    void setString(std::string_view text) override;
    void setFontSize(int size);
    void setFontColor(engine::Colour colour) { m_text.setColour(colour); }
    void setHorizontalAlignment(engine::Align align) { m_text.setAlign(align); }
    void setlineVisible(bool visible);
    engine::Point getItemContentAnchor() const { return m_text.label()->anchor(); }

    engine::Size getItemContentSize() const override { return withInsets(m_text.size()); }
    // Taken about the label's own anchor, so the rectangle follows the text when that anchor isn't
    // in the middle. Both need initWithNode to have run first.
    engine::Rect getItemContentRect() const override { return rectByAnchor(getItemContentAnchor()); }

private:
    void layOutLine();

    DialogText m_text;
    engine::Ref<engine::Sprite> m_line; // null when its picture is missing
};
