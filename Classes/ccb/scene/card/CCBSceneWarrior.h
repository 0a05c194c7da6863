#pragma once

#include "ccb/parts/base/CCBScenePartsListButton.h"
#include "ccb/scene/base/FooterScreen.h"
#include "engine/ui/ScrollView.h"

class CCBPowerUpCampaignObj;
class CCBScenePartsListScrollView;
class CCBScenePartsListWarrior;
class CCBScrollbarObj;

// The unit menu, from which the screens of cards and teams are reached.
class CCBSceneWarrior : public FooterScreen, CCBScenePartsListButtonDelegate {
public:
    static CCBSceneWarrior* create();
    CCBSceneWarrior();
    static const char* getWarriorContentName(int index);

    void update(float seconds) override;

    static inline bool m_bViewBox = false; // the player has been here since his last quest

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;

private:
    void initTutorial();
    void pressedListButton(CCBScenePartsListButton* button) override;

    engine::Ref<CCBScenePartsListScrollView> m_ccbScrollView;
    engine::Ref<CCBScrollbarObj> m_ccbScrollBar;
    std::array<engine::Ref<engine::Node>, 3> m_tutorialArrows; // by lesson
    engine::Ref<CCBScenePartsListWarrior> m_list;
    engine::Ref<CCBPowerUpCampaignObj> m_campaignBanner;
};
