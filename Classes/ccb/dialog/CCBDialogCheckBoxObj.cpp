#include "ccb/dialog/CCBDialogCheckBoxObj.h"

#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogItemBaseObj.h"

using namespace engine;

LAYOUT_CLASS(CCBDialogCheckBoxObj);

CCBDialogCheckBoxObj* CCBDialogCheckBoxObj::create()
{
    return engine::create<CCBDialogCheckBoxObj>();
}

CCBDialogCheckBoxObj* CCBDialogCheckBoxObj::readObjFile(const std::string& file)
{
    auto* box = as<CCBDialogCheckBoxObj>(LayoutReader::read(file));
    const bool complete = box && box->m_ccbButtonObj && box->m_ccbCheckMark && box->m_ccbBoxNode && box->m_ccbLabelObj;
    return complete ? box : nullptr;
}

void CCBDialogCheckBoxObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbButtonObj", m_ccbButtonObj);
    layout.member("m_ccbCheckMark", m_ccbCheckMark);
    layout.member("m_ccbBoxNode", m_ccbBoxNode);
    layout.member("m_ccbLabelObj", m_ccbLabelObj);
    layout.control("pressedButton:", &CCBDialogCheckBoxObj::pressedButton);
}

void CCBDialogCheckBoxObj::pressedButton(Object*, unsigned)
{
    setCheck(!getChack());
    if (m_delegate)
        m_delegate->pressedDialogCheckBox(this);
}

void CCBDialogCheckBoxObj::setCheck(bool on)
{
    m_ccbCheckMark->setVisible(on);
}

bool CCBDialogCheckBoxObj::getChack() const
{
    return m_ccbCheckMark->isVisible();
}

Rect CCBDialogCheckBoxObj::getCheckBoxRect() const
{
    return {m_ccbBoxNode->position(), m_ccbBoxNode->contentSize()};
}

void CCBDialogCheckBoxObj::setString(const std::string& text)
{
    m_ccbLabelObj->setText(text);
}

void CCBDialogCheckBoxObj::setStringColor(Colour colour)
{
    m_ccbLabelObj->setColor(colour);
}

void CCBDialogCheckBoxObj::setFontScale(float scale)
{
    m_ccbLabelObj->setScale(scale);
}

void CCBDialogCheckBoxObj::setDisenable(bool disabled)
{
    const Colour colour = disabled ? GREY : WHITE;
    m_ccbButtonObj->setColor(colour);
    m_ccbLabelObj->setColor(colour);
    m_ccbCheckMark->setColor(colour);
    m_ccbButtonObj->setEnabled(!disabled);
}

void CCBDialogCheckBoxObj::setFadeTo(int from, int to, float seconds)
{
    DialogItemBaseObj::fade(m_ccbLabelObj, from, to, seconds);
    DialogItemBaseObj::fade(m_ccbButtonObj, from, to, seconds);
    DialogItemBaseObj::fade(m_ccbCheckMark, from, to, seconds);
}
