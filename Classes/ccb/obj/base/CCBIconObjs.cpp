/*
 * Ties the star and team arrow widgets to the sprites their layouts name; the review icon and
 * tutorial arrow bind no children.
 */
#include "ccb/obj/base/CCBIconObjs.h"

#include "ccb/LayoutClass.h"

LAYOUT_CLASS(CCBRareStarObj);
LAYOUT_CLASS(CCBReviewIcon);
LAYOUT_CLASS(CCBTeamArrowObj);
LAYOUT_CLASS(CCBTutorialArrowObj);

void CCBRareStarObj::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbSpriteStar", m_star);
    layout.member("_ccbSpriteStarOff", m_starOff);
}

void CCBTeamArrowObj::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbSprite", m_sprite);
}
