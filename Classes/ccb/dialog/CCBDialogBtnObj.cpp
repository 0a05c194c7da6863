/*
 * Reads a dialog button from its layout, passes its presses to the delegate and sets how it looks
 * when enabled or disabled.
 */
#include "ccb/dialog/CCBDialogBtnObj.h"

#include "ccb/LayoutClass.h"

using namespace engine;

LAYOUT_CLASS(CCBDialogBtnObj);

CCBDialogBtnObj* CCBDialogBtnObj::readObjFile(const std::string& file)
{
    auto* button = as<CCBDialogBtnObj>(LayoutReader::read(file));
    // A layout that lacks the button or the label counts as missing, because setState() and the
    // setters use both unchecked.
    return button && button->isComplete() ? button : nullptr;
}

void CCBDialogBtnObj::bindLayout(LayoutBindings& layout)
{
    DialogControlObj::bindLayout(layout);
    // A layout may name the handler with or without the colon.
    layout.control("pressedButton", &CCBDialogBtnObj::pressedButton);
    layout.control("pressedButton:", &CCBDialogBtnObj::pressedButton);
}

void CCBDialogBtnObj::pressedButton(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedDialogButton(this);
}

void CCBDialogBtnObj::setDisenable(bool disabled)
{
    static constexpr Colour DISABLED{200, 200, 200};

    setState(!disabled, disabled ? DISABLED : WHITE);
}

void CCBDialogBtnObj::setDisenableColorReverse(bool reverse)
{
    setState(!reverse, reverse ? WHITE : GREY);
    m_ccbButtonObj->setHighlighted(reverse);
}
