#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "engine/node/Label.h"
#include "engine/node/NineSlice.h"
#include "engine/ui/ScrollView.h"

#include <vector>

class CCBScrollbarObj;

// A long text in a window with a scroll bar.
class DialogItemScrollViewObj : public DialogItemBaseObj {
public:
    void initWithNode(engine::Node* parent, std::string id, engine::Size window, const std::string& text);

    void setFontSize(int size);
    void setFontColor(engine::Colour colour);
    void setHorizontalAlignment(engine::Align align);

    engine::Size getItemContentSize() const override { return withInsets(m_frame->preferredSize()); }

private:
    void addParts(const std::string& text);
    void stackParts();

    engine::Ref<engine::NineSlice> m_frame;
    engine::Ref<engine::ScrollView> m_view;
    engine::Ref<CCBScrollbarObj> m_scrollbar;            // null when its layout is missing
    std::vector<engine::Ref<engine::TextLabel>> m_parts; // of whole lines, top to bottom
};
