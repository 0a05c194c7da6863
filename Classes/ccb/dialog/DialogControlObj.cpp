/*
 * Binds a dialog control's button and label and changes both together. setState() uses them
 * unchecked, so isComplete() must hold first.
 */
#include "ccb/dialog/DialogControlObj.h"

using namespace engine;

void DialogControlObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbButtonObj", m_ccbButtonObj);
    layout.member("m_ccbLabelObj", m_ccbLabelObj);
}

void DialogControlObj::setState(bool enabled, Colour colour)
{
    m_ccbButtonObj->setEnabled(enabled);
    m_ccbButtonObj->setColor(colour);
    m_ccbLabelObj->setColor(colour);
}
