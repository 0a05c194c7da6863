#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "ccb/dialog/item/DialogItemDelegates.h"
#include "engine/ui/EditBox.h"
#include "util/Delegating.h"

#include <utility>

// A field for text.
class DialogItemEditBoxObj : public DialogItemBaseObj,
                             public engine::EditBoxListener,
                             public Delegating<DialogItemEditBoxObjDelegate> {
public:
    // With lengthByItem the player may type more than maxLength characters; the text is cut when the entry ends.
    void initWithNode(engine::Node* parent, std::string id, engine::Size size, int maxLength, bool lengthByItem);

    void setString(std::string_view text) override;
    const std::string& getText() const { return m_text; } // as the last entry left it
    engine::EditBox* getEditBox() const { return m_box; }
    void setFontColor(engine::Colour colour) { m_box->setFontColour(colour); }
    void setInputMode(engine::EditBox::InputMode mode) { m_box->setInputMode(mode); }

    // True, once, for the back press that only closes the keyboard: the entry has begun, and neither changed the text
    // nor returned.
    bool takesBackPress() { return m_begun && !std::exchange(m_returned, true); }

    // By character, without a leading byte-order mark.
    static int count(std::string_view text);
    static std::string subst(std::string_view text, int start, int length);

    engine::Size getItemContentSize() const override { return withInsets(m_box->contentSize()); }

private:
    void editBoxEditingDidBegin(engine::EditBox* box) override;
    void editBoxTextChanged(engine::EditBox* box, const std::string& text) override;
    void editBoxEditingDidEnd(engine::EditBox* box) override;
    void editBoxReturn(engine::EditBox* box) override;

    engine::Ref<engine::EditBox> m_box;
    int m_maxLength = 0;
    std::string m_text;
    bool m_begun = false, m_returned = false;
};
