/*
 * Shows the player's standing above a list that holds two rankings and changes between them. The
 * change is a chain: pressedChange takes the ready state away and runs CHANGE_IN, whose end swaps
 * the list and runs CHANGE_OUT, whose end makes the screen ready again. Breaking the chain would
 * leave the screen unready.
 */
#include "ccb/scene/event/CCBSceneEventRanking.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/event/CCBScenePartsListEventRanking.h"

using namespace engine;
using Ranking = CCBScenePartsListEventRanking;

LAYOUT_CLASS(CCBSceneEventRanking);

// The one list goes, the other comes.
static constexpr char CHANGE_IN[] = "SceneChangeIn", CHANGE_OUT[] = "SceneChangeOut";

void CCBSceneEventRanking::bindLayout(LayoutBindings& layout)
{
    ContestScreen::bindLayout(layout);
    m_standing.bindAboveList(layout);
    layout.member("_ccbChangeButton", m_ccbChangeButton);
    layout.control("pressedChange:", &CCBSceneEventRanking::pressedChange);
    layout.timeline(CHANGE_IN);
    layout.timeline(CHANGE_OUT);
}

void CCBSceneEventRanking::onEntry()
{
    m_standing.show();
    showListFromTop();
}

void CCBSceneEventRanking::pressedChange(Object*, unsigned)
{
    // The end of CHANGE_IN uses the list without asking again, so a change may not start when
    // there is none.
    if (!takesInput() || !list<Ranking>())
        return;
    playSe(SE_TAP);
    setReady(false);
    run(CHANGE_IN);
    if (m_ccbChangeButton) {
        // The list still has its old type here, as changeList waits for the end of CHANGE_IN.
        // Leaving OVERALL therefore gives the rankingall picture, for the list that the next press
        // brings back.
        m_ccbChangeButton->setBackground(SpriteFrame::fromFile(list<Ranking>()->getListType() == Ranking::OVERALL
                                                                   ? "images/layout/button_rankingall.png"
                                                                   : "images/layout/button_rankingnear.png"));
    }
}

void CCBSceneEventRanking::completedAnimationSequenceNamed(std::string_view timeline)
{
    ContestScreen::completedAnimationSequenceNamed(timeline);

    if (timeline == CHANGE_IN) {
        list<Ranking>()->changeList();
        showListFromTop();
        run(CHANGE_OUT);
    } else if (timeline == CHANGE_OUT) {
        setReady(true);
    }
}
