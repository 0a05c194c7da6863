/*
 * Reads a check box from its layout and keeps its state in the check mark's visibility alone.
 */
#include "ccb/dialog/CCBDialogCheckBoxObj.h"

#include "ccb/LayoutClass.h"

using namespace engine;

LAYOUT_CLASS(CCBDialogCheckBoxObj);

CCBDialogCheckBoxObj* CCBDialogCheckBoxObj::readObjFile(const std::string& file)
{
    auto* box = as<CCBDialogCheckBoxObj>(LayoutReader::read(file));
    // The methods use these parts unchecked, so a layout that lacks one is refused.
    return box && box->isComplete() && box->m_ccbCheckMark && box->m_ccbBoxNode ? box : nullptr;
}

void CCBDialogCheckBoxObj::bindLayout(LayoutBindings& layout)
{
    DialogControlObj::bindLayout(layout);
    layout.member("m_ccbCheckMark", m_ccbCheckMark);
    layout.member("m_ccbBoxNode", m_ccbBoxNode);
    layout.control("pressedButton:", &CCBDialogCheckBoxObj::pressedButton);
}

// Toggles even when there is no delegate to tell.
void CCBDialogCheckBoxObj::pressedButton(Object*, unsigned)
{
    setCheck(!getChack());
    if (m_delegate)
        m_delegate->pressedDialogCheckBox(this);
}

void CCBDialogCheckBoxObj::setDisenable(bool disabled)
{
    const Colour colour = disabled ? GREY : WHITE;
    setState(!disabled, colour);
    // Coloured even while hidden, so that a later tick shows in the right colour.
    m_ccbCheckMark->setColor(colour);
}
