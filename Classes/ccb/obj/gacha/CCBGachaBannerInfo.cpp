/*
 * Connects a sprite and a button from the layout, hands each press to the delegate if there is
 * one, and shows or hides the banner by way of its parent, if it has one.
 */
#include "ccb/obj/gacha/CCBGachaBannerInfo.h"

#include "ccb/LayoutClass.h"

using namespace engine;

LAYOUT_CLASS(CCBGachaBannerInfo);

void CCBGachaBannerInfo::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbSprite", m_ccbSprite);
    layout.control("pressedGachaBanner:", &CCBGachaBannerInfo::pressedGachaBanner);
}

void CCBGachaBannerInfo::setAlive(bool alive, Texture* picture)
{
    if (parent())
        parent()->setVisible(alive);
    if (picture && m_ccbSprite)
        m_ccbSprite->showWhole(picture);
}

void CCBGachaBannerInfo::pressedGachaBanner(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedGachaBanner(this);
}
