#pragma once

#include "ccb/parts/event/EventRewardRows.h"
#include "util/Delegating.h"

// The base of the three lists of the rewards that RankingListData holds. Their rows report to the list's delegate.
class EventRewardList : public EventList, protected EventRewardDelegate, public Delegating<EventRewardDelegate> {
public:
    // Marks the reward as received, also for the next time that the list is built. False when it has no row.
    bool getReward(const picojson::value& rewardId);

protected:
    void pressedListThumbnail(int kind, const std::string& id) override;
    void pressedGet(const RewardListData& reward) override;
};

// For event points in one class.
class CCBScenePartsListEventRewardArrival : public EventRewardList {
public:
    static CCBScenePartsListEventRewardArrival* create();

protected:
    void createRows() override;
};

// For knight ranks.
class CCBScenePartsListEventRewardEiketu : public EventRewardList {
public:
    static CCBScenePartsListEventRewardEiketu* create();

protected:
    void createRows() override;
};

// For the final places; nothing is claimed here.
class CCBScenePartsListEventRewardRanking : public EventRewardList {
public:
    static CCBScenePartsListEventRewardRanking* create();

protected:
    void createRows() override;

private:
    void createThumbnail(const picojson::object& prizes);
    void createRewardText(std::string text);
    void pressedThumbnail(engine::Object* sender, unsigned event);

    std::vector<EventPrize> m_thumbnailList; // by the tags of their buttons
};
