/*
 * Fills the ranking event's help list with the topics in CCBSceneEventAdvice::m_advices and gives
 * each row its background.
 */
#include "ccb/parts/event/CCBScenePartsListEventAdvice.h"

#include "ccb/LayoutClass.h"
#include "ccb/scene/event/CCBSceneEventAdvice.h"

LAYOUT_CLASS(CCBScenePartsListEventAdvice);

void CCBScenePartsListEventAdvice::contentMakeData()
{
    addTopics(CCBSceneEventAdvice::m_advices);
}

void CCBScenePartsListEventAdvice::dressRow(CCBScenePartsButtonEtc& row, const engine::Dictionary& entry)
{
    static constexpr char PLAIN[] = "images/layout/button_big.png", DARK[] = "images/layout/button_big_dark.png";

    EtcButtonList::dressRow(row, entry);
    // An entry whose "islist" is 1 gets the plain picture twice; with another value the dark one
    // comes second.
    row.setBackground(PLAIN, entry.integer("islist") == 1 ? PLAIN : DARK);
}
