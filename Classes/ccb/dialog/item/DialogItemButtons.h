#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"

#include <vector>

// What items with named buttons share. A button is a CCBDialogBtnObj or a CCBDialogCheckBoxObj.
template <class Button>
class DialogItemButtons : public DialogItemBaseObj {
public:
    virtual void setEnableButtonName(std::string_view name, bool enabled);
    void setColorButtonName(std::string_view name, engine::Colour colour);
    void setFontScale(float scale);
    void setTouchPriority(int priority);

    engine::Size getItemContentSize() const override { return m_size; }

protected:
    // Null when its layout is missing.
    Button* addButton(const std::string& title, const std::string& name, const std::string& file);
    std::vector<Button*> named(std::string_view name) const;
    void resizeButtons(engine::Size size);
    void layOutRow();                  // with the gap that belongs to their number
    void layOutRow(float gap);         // between them
    void spreadRow(engine::Size size); // buttons of that size with equal gaps across the screen

    std::vector<engine::Ref<Button>> m_buttons;
    engine::Size m_size; // with the insets
};
