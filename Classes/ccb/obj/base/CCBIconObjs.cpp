#include "ccb/obj/base/CCBIconObjs.h"

#include "ccb/LayoutClass.h"

LAYOUT_CLASS(CCBRareStarObj);
LAYOUT_CLASS(CCBReviewIcon);
LAYOUT_CLASS(CCBTeamArrowObj);
LAYOUT_CLASS(CCBTutorialArrowObj);

CCBRareStarObj* CCBRareStarObj::create()
{
    return engine::create<CCBRareStarObj>();
}

void CCBRareStarObj::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbSpriteStar", m_star);
    layout.member("_ccbSpriteStarOff", m_starOff);
}

CCBTeamArrowObj* CCBTeamArrowObj::create()
{
    return engine::create<CCBTeamArrowObj>();
}

void CCBTeamArrowObj::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbSprite", m_sprite);
}

CCBTutorialArrowObj* CCBTutorialArrowObj::create()
{
    return engine::create<CCBTutorialArrowObj>();
}

CCBReviewIcon* CCBReviewIcon::create()
{
    return engine::create<CCBReviewIcon>();
}
