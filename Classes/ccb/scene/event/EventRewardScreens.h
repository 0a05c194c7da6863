#pragma once

#include "ccb/parts/event/EventRewardLists.h"
#include "ccb/scene/event/EventScreen.h"

// The base of the three lists that the reward menu fetches and opens. A card's picture leads to its status and back.
class EventRewardScreen : public ContestScreen, protected EventRewardDelegate {
protected:
    EventRewardScreen() : ContestScreen(SCENE_EVENT_REWARD, {SCENE_EVENT_REWARD}) {}

    void onEntry() override;
    void onExit() override;
    void answerButton(const std::string& name) override;

    // Asks for the reward and says `news` when it has come. `waiting`, which may be null, counts it for the menu's
    // mark.
    void claim(const char* api, const RewardListData& reward, const std::string& news, int* waiting);

private:
    void pressedListThumbnail(int kind, const std::string& id) override;
};

// For event points in the class that EventQuestInfo names.
class CCBSceneEventRewardArrival : public EventRewardScreen {
public:
    static CCBSceneEventRewardArrival* create();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;

private:
    void pressedGet(const RewardListData& reward) override;

    engine::Ref<engine::BitmapLabel> m_ccbCaptionTitle;
    engine::Ref<CCBScenePartsEventRewardPoint> m_rewardPointObj;
};

// For knight ranks.
class CCBSceneEventRewardEiketu : public EventRewardScreen {
public:
    static CCBSceneEventRewardEiketu* create();

private:
    void pressedGet(const RewardListData& reward) override;
};

// For the final places.
class CCBSceneEventRewardRanking : public EventRewardScreen {
public:
    static CCBSceneEventRewardRanking* create();
};
