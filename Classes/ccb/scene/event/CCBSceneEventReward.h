#pragma once

#include "ccb/parts/event/CCBScenePartsListEventReward.h"
#include "ccb/scene/event/EventScreen.h"

// The menu of the ranking event's rewards. It fetches the chosen list into RankingListData and opens its screen.
class CCBSceneEventReward : public ContestScreen, private CCBScenePartsListEventRewardDelegate {
public:
    static CCBSceneEventReward* create();
    CCBSceneEventReward();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;

private:
    void pressedListButton(int kind, int classId) override;

    ContestStanding m_standing;
};
