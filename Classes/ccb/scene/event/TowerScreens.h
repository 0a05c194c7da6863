#pragma once

#include "ccb/parts/event/TowerLists.h"
#include "ccb/scene/event/EventScreen.h"

// The base of the two lists that the tower's entrance fetches and opens.
class TowerScreen : public EventScreen {
protected:
    explicit TowerScreen(const char* marquee);

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
};

// Trades tower points for rewards, each a limited number of times.
class CCBSceneQuestTowerChange : public TowerScreen, private CCBScenePartsListButtonDelegate {
public:
    static inline std::vector<TowerExchangeEntry> m_ExchangeList;

    static CCBSceneQuestTowerChange* create();
    CCBSceneQuestTowerChange() : TowerScreen("MQ005211") {}

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void answerButton(const std::string& name) override;

private:
    void pressedListButton(CCBScenePartsListButton* row) override;
    void exchange();
    void exchanged(const QNHttpResponseData& reply);

    engine::Ref<engine::BitmapLabel> m_ccbCountTextNum;
    int m_selected = 0; // in m_ExchangeList
};

// Shows what each distance brings. The battles give it.
class CCBSceneQuestTowerDistance : public TowerScreen {
public:
    static inline std::vector<TowerDistanceEntry> m_RewardList;

    static CCBSceneQuestTowerDistance* create();
    CCBSceneQuestTowerDistance() : TowerScreen("MQ005111") {}
};
