#pragma once

#include "ccb/scene/card/growth/FeedingStage.h"

// The presentation of a power-up: its banner tells the luck, and the level is counted beside the skill.
class CCBScenePowerUpStage : public FeedingStage {
public:
    static CCBScenePowerUpStage* create();
    CCBScenePowerUpStage();

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void showBanner() override;
    void onCounted(bool wasSkipped) override;

private:
    ClimbingGauge m_levelGauge;
    std::array<engine::Ref<CCBScenePartsPowerUpStage>, 3> m_banners; // by grade
};
