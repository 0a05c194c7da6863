#include "ccb/dialog/CCBDialogBtnObj.h"

#include "ccb/LayoutClass.h"
#include "ccb/dialog/DialogItemBaseObj.h"

using namespace engine;

static constexpr Colour DISABLED{200, 200, 200};

LAYOUT_CLASS(CCBDialogBtnObj);

CCBDialogBtnObj* CCBDialogBtnObj::create()
{
    return engine::create<CCBDialogBtnObj>();
}

CCBDialogBtnObj* CCBDialogBtnObj::readObjFile(const std::string& file)
{
    auto* button = as<CCBDialogBtnObj>(LayoutReader::read(file));
    return button && button->m_ccbButtonObj && button->m_ccbLabelObj ? button : nullptr;
}

void CCBDialogBtnObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbButtonObj", m_ccbButtonObj);
    layout.member("m_ccbLabelObj", m_ccbLabelObj);
    layout.control("pressedButton", &CCBDialogBtnObj::pressedButton);
    layout.control("pressedButton:", &CCBDialogBtnObj::pressedButton);
}

void CCBDialogBtnObj::pressedButton(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedDialogButton(this);
}

void CCBDialogBtnObj::setString(const std::string& text)
{
    m_ccbLabelObj->setText(text);
}

void CCBDialogBtnObj::setStringColor(Colour colour)
{
    m_ccbLabelObj->setColor(colour);
}

void CCBDialogBtnObj::setFontScale(float scale)
{
    m_ccbLabelObj->setScale(scale);
}

void CCBDialogBtnObj::setAddChildObj(Node* badge)
{
    addChild(badge);
}

void CCBDialogBtnObj::setDisenable(bool disabled)
{
    const Colour colour = disabled ? DISABLED : WHITE;
    m_ccbButtonObj->setColor(colour);
    m_ccbLabelObj->setColor(colour);
    m_ccbButtonObj->setEnabled(!disabled);
}

void CCBDialogBtnObj::setDisenableColorReverse(bool reverse)
{
    const Colour colour = reverse ? WHITE : GREY;
    m_ccbButtonObj->setColor(colour);
    m_ccbLabelObj->setColor(colour);
    m_ccbButtonObj->setEnabled(!reverse);
    m_ccbButtonObj->setHighlighted(reverse);
}

void CCBDialogBtnObj::setFadeTo(int from, int to, float seconds)
{
    DialogItemBaseObj::fade(m_ccbLabelObj, from, to, seconds);
    DialogItemBaseObj::fade(m_ccbButtonObj, from, to, seconds);
}
