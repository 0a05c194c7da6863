/*
 * Shows an owned card in the one-card pop-up together with its limit break count, using options of
 * its own.
 */
#include "ccb/parts/card/growth/CCBScenePartsPopLimitBreakStatus.h"

#include "ccb/LayoutClass.h"
#include "ccb/scene/card/growth/Composite.h"

LAYOUT_CLASS(CCBScenePartsPopLimitBreakStatus);

CCBScenePartsPopLimitBreakStatus::CCBScenePartsPopLimitBreakStatus()
{
    // The buttons stay on after a middle press, and a skill level of 0 still shows when the card's
    // maximum is at least 1.
    setOptions({.afterCrownWord = " ", .middleDisables = false, .skillLevelByMaximum = true});
}

void CCBScenePartsPopLimitBreakStatus::bindLayout(engine::LayoutBindings& layout)
{
    CCBScenePartsPopStatus::bindLayout(layout);
    layout.member("_limitBreakObj", m_limitBreakObj);
}

void CCBScenePartsPopLimitBreakStatus::setParameter(int inventoryId)
{
    CharacterParameter card = ownedCard(inventoryId);
    showCard(card);
    if (m_limitBreakObj)
        m_limitBreakObj->initializeParameter(&card, 0);
}
