#pragma once

#include "ccb/dialog/DialogText.h"
#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "engine/node/NineSlice.h"

// A text on a sunken ground that fits it, or has a size of its own.
class DialogItemTextInFrameObj : public DialogItemBaseObj {
public:
    void initWithNode(engine::Node* parent, std::string id);

    void setString(std::string_view text) override;
    void setFrameSize(engine::Size size); // the text wraps inside it
    void setFontSize(int size) { m_text.setFontSize(static_cast<float>(size)); }
    void setFontColor(engine::Colour colour) { m_text.setColour(colour); }
    void setHorizontalAlignment(engine::Align align) { m_text.setAlign(align); }
    engine::NineSlice* getSpriteFrame() const { return m_frame; }

    engine::Size getItemContentSize() const override;

private:
    engine::Ref<engine::NineSlice> m_frame;
    DialogText m_text;
};
