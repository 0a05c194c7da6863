/*
 * Turns a label of either kind into a dialog item whose size and rectangle follow the label.
 */
#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "engine/node/Label.h"

// An item that shows one label without a shadow. Its user may change the label.
template <class Kind>
class DialogItemLabelObj : public DialogItemBaseObj {
public:
    // Must run before the other methods, which use the label without a check.
    void initWithNode(engine::Node* parent, std::string id, Kind* label)
    {
        DialogItemBaseObj::initWithNode(parent, std::move(id));
        m_label = label;
        addChild(label);
    }
    Kind* getLabelObj() const { return m_label; }

    void setString(std::string_view text) override { m_label->setText(text); }
    // Read from the label at each call, so a change of text or font counts at the next layout.
    engine::Size getItemContentSize() const override { return withInsets(m_label->contentSize()); }
    engine::Rect getItemContentRect() const override { return rectByAnchor(m_label->anchor()); }

private:
    engine::Ref<Kind> m_label;
};

class DialogItemTTFTextObj : public DialogItemLabelObj<engine::TextLabel> {};
class DialogItemBMPTextObj : public DialogItemLabelObj<engine::BitmapLabel> {};
