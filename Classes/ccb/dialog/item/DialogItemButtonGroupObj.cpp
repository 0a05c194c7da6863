/*
 * Adds buttons to a row, finds them again by name and hands their presses on to the item's
 * delegate.
 */
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"

using namespace engine;

CCBDialogBtnObj* DialogItemButtonGroupObj::addButtonWithTitle(
    const std::string& title, const std::string& name, const std::string& file)
{
    CCBDialogBtnObj* button = addButton(title, name, file);
    if (!button)
        return nullptr;
    button->setDelegate(this);
    // The row is centred, so each new button moves the earlier ones and all are placed again.
    layOutRow();
    return button;
}

CCBDialogBtnObj* DialogItemButtonGroupObj::addButtonWithTitlePriority(
    int priority, const std::string& title, const std::string& name, const std::string& file)
{
    CCBDialogBtnObj* button = addButtonWithTitle(title, name, file);
    if (button)
        button->getButtonObj()->setTouchPriority(priority);
    return button;
}

void DialogItemButtonGroupObj::setStringButtonName(std::string_view name, const std::string& text)
{
    for (CCBDialogBtnObj* button : named(name))
        button->setString(text);
}

void DialogItemButtonGroupObj::setAddChildObj(std::string_view name, Node* badge)
{
    // Only the first button of that name gets the badge, while setStringButtonName() changes all
    // that share it.
    const std::vector<CCBDialogBtnObj*> buttons = named(name);
    if (!buttons.empty())
        buttons.front()->setAddChildObj(badge);
}

void DialogItemButtonGroupObj::pressedDialogButton(CCBDialogBtnObj* button)
{
    // Without a delegate the press is dropped.
    if (m_delegate)
        m_delegate->pressedDialogButton(button);
}
