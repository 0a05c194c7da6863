/*
 * Creates a footer, fills its node members from the layout and switches touch on its menu.
 */
#include "ccb/parts/CCBScenePartsFooter.h"

using namespace engine;

CCBScenePartsFooter* CCBScenePartsFooter::create()
{
    return engine::create<CCBScenePartsFooter>();
}

CCBScenePartsFooter::~CCBScenePartsFooter() = default;

void CCBScenePartsFooter::setMenuItemEnabled(bool enabled)
{
    // The flag takes the new value even while no menu is bound; only the menu's own touch state
    // needs the node.
    m_isMenuItemEnabled = enabled;
    if (m_ccbMenu)
        m_ccbMenu->setTouchEnabled(enabled);
}

void CCBScenePartsFooter::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbMenu", m_ccbMenu);
    layout.member("_ccbSpriteShadow", m_ccbSpriteShadow);
    layout.member("_ccbMarqueeNode", m_ccbMarqueeNode);
    layout.member("_ccbNodeMarqueeStart", m_ccbNodeMarqueeStart);
    layout.member("_ccbNodeMarqueeEnd", m_ccbNodeMarqueeEnd);
    layout.member("_ccbNodeNewCharaCount", m_ccbNodeNewCharaCount);
    layout.member("_ccbNodeGachaCount", m_ccbNodeGachaCount);
    layout.member("_ccbNodeFriendCount", m_ccbNodeFriendCount);
    layout.member("_ccbGoToQuest", m_ccbGoToQuest);
}
