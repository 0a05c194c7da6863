#pragma once

#include "ccb/dialog/CCBDialogBtnObj.h"
#include "ccb/dialog/item/DialogItemButtons.h"
#include "ccb/dialog/item/DialogItemDelegates.h"
#include "util/Delegating.h"

// A grid of buttons, three in a row. The one in force is yellow.
class DialogItemSortGroupObj : public DialogItemButtons<CCBDialogBtnObj>,
                               public CCBDialogBtnObjDelegate,
                               public Delegating<DialogItemButtonGroupObjDelegate> {
public:
    CCBDialogBtnObj* addButtonWithTitle(const std::string& title, const std::string& name);
    void setSelect(int index);
    void setButtonSize(engine::Size size); // in one row

private:
    void layOut();
    void pressedDialogButton(CCBDialogBtnObj* button) override;
};
