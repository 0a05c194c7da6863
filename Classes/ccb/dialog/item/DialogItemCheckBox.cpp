/*
 * Adds check boxes to a row, sets their ticks and hands their presses on to the item's delegate.
 */
#include "ccb/dialog/item/DialogItemCheckBox.h"

using namespace engine;

CCBDialogCheckBoxObj* DialogItemCheckBox::addCheckBoxWithTitle(
    const std::string& title, const std::string& name, bool on, const std::string& file)
{
    CCBDialogCheckBoxObj* box = addButton(title, name, file);
    if (!box)
        return nullptr;
    box->setDelegate(this);
    box->setCheck(on);
    // Comes after the title is set, because a box's width enters the layout and moves the other
    // boxes.
    layOutRow();
    return box;
}

CCBDialogCheckBoxObj* DialogItemCheckBox::addCheckBoxWithTitlePriority(
    int priority, const std::string& title, const std::string& name, bool on, const std::string& file)
{
    CCBDialogCheckBoxObj* box = addCheckBoxWithTitle(title, name, on, file);
    if (box)
        box->getButtonObj()->setTouchPriority(priority);
    return box;
}

void DialogItemCheckBox::setCheckBox(bool on)
{
    // Sets every box to the same state, whatever its name.
    for (const Ref<CCBDialogCheckBoxObj>& box : m_buttons)
        box->setCheck(on);
}

void DialogItemCheckBox::pressedDialogCheckBox(CCBDialogCheckBoxObj* box)
{
    if (m_delegate)
        m_delegate->pressedDialogCheckBox(box);
}
