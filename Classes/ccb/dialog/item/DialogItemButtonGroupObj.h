/*
 * Declares the dialog item that holds a row of plain buttons. It is the delegate of its buttons
 * and passes their presses to its own delegate, while the row's layout comes from the shared
 * template.
 */
#pragma once

#include "ccb/dialog/CCBDialogBtnObj.h"
#include "ccb/dialog/item/DialogItemButtons.h"
#include "ccb/dialog/item/DialogItemDelegates.h"
#include "util/Delegating.h"

// A row of buttons.
class DialogItemButtonGroupObj : public DialogItemButtons<CCBDialogBtnObj>,
                                 public CCBDialogBtnObjDelegate,
                                 public Delegating<DialogItemButtonGroupObjDelegate> {
public:
    // Null when the button's layout is missing.
    CCBDialogBtnObj* addButtonWithTitle(const std::string& title, const std::string& name, const std::string& file);
    CCBDialogBtnObj* addButtonWithTitlePriority(
        int priority, const std::string& title, const std::string& name, const std::string& file);

    void setStringButtonName(std::string_view name, const std::string& text);
    void setAddChildObj(std::string_view name, engine::Node* badge);
    // Resizes only the buttons that are already in the row, so add them first.
    void setButtonSize(engine::Size size) { spreadRow(size); }

private:
    void pressedDialogButton(CCBDialogBtnObj* button) override;
};
