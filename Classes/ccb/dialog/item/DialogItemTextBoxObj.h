#pragma once

#include "ccb/dialog/DialogText.h"
#include "ccb/dialog/item/DialogItemBaseObj.h"

// A text in the middle of a box of fixed size: the item's content size.
class DialogItemTextBoxObj : public DialogItemBaseObj {
public:
    void initWithNode(engine::Node* parent, std::string id);

    void setString(std::string_view text) override;
    void setFontSize(int size);
    void setFontColor(engine::Colour colour) { m_text.setColour(colour); }
    void setHorizontalAlignment(engine::Align align) { m_text.setAlign(align); }
    void setContentSize(engine::Size size) override;

    engine::Size getItemContentSize() const override { return withInsets(contentSize()); }

private:
    DialogText m_text;
};
