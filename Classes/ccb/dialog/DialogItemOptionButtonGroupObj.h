#pragma once

#include "ccb/dialog/CCBDialogBtnObj.h"
#include "ccb/dialog/DialogItemBaseObj.h"
#include "ccb/dialog/DialogItemDelegates.h"

#include <vector>

struct DialogOptionParts {
    engine::Ref<engine::BitmapLabel> label;
    engine::Ref<CCBDialogBtnObj> btn1, btn2;
};

// An option with two choices. The disabled button is the choice in force.
class DialogItemOptionButtonGroupObj : public DialogItemBaseObj, public CCBDialogBtnObjDelegate {
public:
    void setDelegate(DialogItemOptionButtonGroupObjDelegate* delegate) { m_delegate = delegate; }

    // The first button; null when the buttons' layout is missing.
    CCBDialogBtnObj* addButtonWithLabel(const DialogOptionBtnSeting& row);
    void setEnableButtonName(std::string_view name, bool enabled);
    void setTouchPriority(int priority);

    engine::Size getItemContentSize() const override { return m_size; }

private:
    void layOut();
    void pressedDialogButton(CCBDialogBtnObj* button) override;

    DialogItemOptionButtonGroupObjDelegate* m_delegate = nullptr;
    std::vector<DialogOptionParts> m_rows;
    engine::Size m_size; // with the insets
};
