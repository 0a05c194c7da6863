/*
 * Connects the result effects to the nodes of their layouts and hangs a turning circle, read from
 * a layout of its own, under one of them. A subclass with more nodes binds the circle's node
 * through ResultEffect first. CCBRankUpObj starts its circle on entering; for the others
 * startEffect() has to be called.
 */
#include "ccb/obj/quest/ResultEffects.h"

#include "ccb/LayoutClass.h"

using namespace engine;

LAYOUT_CLASS(CCBRankUpObj);
LAYOUT_CLASS(CCBPuzzleResultFirstClear);
LAYOUT_CLASS(CCBEventClearObj);
LAYOUT_CLASS(CCBEventFeverTime);
LAYOUT_CLASS(CCBMissionClearObj);

void ResultEffect::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbNodeCirCle", m_ccbNodeCirCle);
}

void ResultEffect::startEffect()
{
    // A node that already has a child gets no second circle, so a rank-up that enters the stage
    // again keeps the one it has.
    if (m_ccbNodeCirCle && m_ccbNodeCirCle->childCount() == 0)
        m_ccbNodeCirCle->addChild(LayoutReader::readOrEmpty("interface/obj/CircleRotation.ccbi"));
}

void CCBRankUpObj::bindLayout(LayoutBindings& layout)
{
    ResultEffect::bindLayout(layout);
    layout.member("_ccbLabelText", m_ccbLabelText);
}

void CCBRankUpObj::enter()
{
    ResultEffect::enter();
    startEffect();
}

void CCBMissionClearObj::bindLayout(LayoutBindings& layout)
{
    ResultEffect::bindLayout(layout);
    layout.member("_ccbLabelMission", m_ccbLabelMission);
    layout.member("_ccbLabelReward", m_ccbLabelReward);
    layout.member("_ccbNodeRewardIcon", m_ccbNodeRewardIcon);
    layout.member("_ccbSpriteIconOff", m_ccbSpriteIconOff);
    layout.member("_ccbSpriteIconOn", m_ccbSpriteIconOn);
    layout.member("_ccbSpriteIconOnLight", m_ccbSpriteIconOnLight);
}

void CCBMissionClearObj::setRewardInfo(const std::string&, const std::string&)
{
    static constexpr int ICON_TAG = 0;
    if (m_ccbNodeRewardIcon)
        m_ccbNodeRewardIcon->removeChild(ICON_TAG);
}
