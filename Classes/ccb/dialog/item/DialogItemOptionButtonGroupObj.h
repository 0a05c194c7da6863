#pragma once

#include "ccb/dialog/CCBDialogBtnObj.h"
#include "ccb/dialog/item/DialogItemButtons.h"
#include "ccb/dialog/item/DialogItemDelegates.h"
#include "util/Delegating.h"

// An option with two choices. The disabled button is the choice in force.
class DialogItemOptionButtonGroupObj : public DialogItemButtons<CCBDialogBtnObj>,
                                       public CCBDialogBtnObjDelegate,
                                       public Delegating<DialogItemOptionButtonGroupObjDelegate> {
public:
    void addButtonWithLabel(const DialogOptionBtnSeting& row);
    void setEnableButtonName(std::string_view name, bool enabled) override;

private:
    void pressedDialogButton(CCBDialogBtnObj* button) override;
};
