#pragma once

#include "ccb/dialog/DialogText.h"
#include "ccb/dialog/item/DialogItemBaseObj.h"

#include <vector>

// What items with rows of icons share: the grid, a caption above it and a sunken ground behind it.
class DialogItemIcons : public DialogItemBaseObj {
public:
    void initWithNode(engine::Node* parent, std::string id, bool framed, const std::string& caption);

    void setWidthCount(int iconsPerRow);

    engine::Size getItemContentSize() const override { return m_size; }

protected:
    void addIcon(engine::Node* icon, engine::Node* holder);

    std::vector<engine::Ref<engine::Node>> m_icons;

private:
    void layOut();

    engine::Ref<engine::NineSlice> m_frame; // null without one
    DialogText m_caption;                   // empty without one
    int m_iconsPerRow = 5;
    engine::Size m_size; // with the insets
};
