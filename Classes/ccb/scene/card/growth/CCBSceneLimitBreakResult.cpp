/*
 * Shows what a limit break has done, from the outcome that CCBSceneLimitBreak keeps in a static.
 * GrowthResult supplies the frame and the cards before and after; this class adds the highest
 * level and the card's other values, and decides whether the player may continue with the same
 * base.
 */
#include "ccb/scene/card/growth/CCBSceneLimitBreakResult.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/card/CardLabels.h"
#include "ccb/parts/card/growth/GrowthLists.h"
#include "ccb/scene/card/growth/CCBSceneLimitBreak.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneLimitBreakResult);

CCBSceneLimitBreakResult::CCBSceneLimitBreakResult()
    : GrowthResult({.marquee = "MQ003621",
                       .again = SCENE_LIMIT_BREAK_MAT_SELECT_NEW,
                       .another = SCENE_LIMIT_BREAK_BASE_SELECT,
                       .noMore = "素材に選択できるユニットがいません。",
                       .showsMainPicture = true},
        CCBSceneLimitBreak::m_limitbreakResultData)
{}

void CCBSceneLimitBreakResult::bindLayout(LayoutBindings& layout)
{
    GrowthResult::bindLayout(layout);
    m_topLevel.bind(layout, "MaxLv", "MaxLv");
    layout.member("_ccbLabelSrcLv", m_ccbLabelSrcLv);
    layout.member("_ccbLabelSrcHp", m_ccbLabelSrcHp);
    layout.member("_ccbLabelSrcAtk", m_ccbLabelSrcAtk);
    layout.member("_ccbLabelSrcHeal", m_ccbLabelSrcHeal);
}

void CCBSceneLimitBreakResult::showValues()
{
    // Only the highest level is shown as a change; the level and the other values are those from
    // before.
    m_topLevel.show(m_before.getCurrentLvMaxWithLimitBreak(), m_after.getCurrentLvMaxWithLimitBreak());
    showLevel(m_ccbLabelSrcLv, m_before.getLv(), m_before.getLv() > m_before.getLvMax());
    showNumber(m_ccbLabelSrcHp, m_before.getHp());
    showNumber(m_ccbLabelSrcAtk, m_before.getAtk());
    showNumber(m_ccbLabelSrcHeal, m_before.getHeal());
    // A card with all its breaks can take no more, so continuing is switched off.
    if (m_after.getLimitBreak() >= m_after.getLimitBreakMax())
        m_continue.setEnabled(false);
}

bool CCBSceneLimitBreakResult::canGoOn() const
{
    // The base is still the one in the shared selection, so that selection must outlast this
    // screen.
    return CCBScenePartsLimitBreakBaseSelectList::isAbleLimitBreak(CCBSceneLimitBreak::m_limitbreakData.base);
}
