/*
 * Declares the dialog item that holds a row of check boxes. It listens to its boxes and passes
 * their presses to its own delegate.
 */
#pragma once

#include "ccb/dialog/CCBDialogCheckBoxObj.h"
#include "ccb/dialog/item/DialogItemButtons.h"
#include "ccb/dialog/item/DialogItemDelegates.h"
#include "util/Delegating.h"

// A row of check boxes.
class DialogItemCheckBox : public DialogItemButtons<CCBDialogCheckBoxObj>,
                           public CCBDialogCheckBoxObjDelegate,
                           public Delegating<DialogItemCheckBoxDelegate> {
public:
    // Null when the box's layout is missing.
    CCBDialogCheckBoxObj* addCheckBoxWithTitle(
        const std::string& title, const std::string& name, bool on, const std::string& file);
    // The priority is given to the new box alone; the inherited setTouchPriority() changes the
    // whole row.
    CCBDialogCheckBoxObj* addCheckBoxWithTitlePriority(
        int priority, const std::string& title, const std::string& name, bool on, const std::string& file);

    void setCheckBox(bool on); // all of them
    void setButtonSize(engine::Size size) { spreadRow(size); }

private:
    void pressedDialogCheckBox(CCBDialogCheckBoxObj* box) override;
};
