#pragma once

#include "ccb/scene/card/growth/ClimbingGauge.h"
#include "ccb/scene/card/growth/GrowthStage.h"

// The presentation of a power-up or a limit break: the materials fly into the card, a banner shows, the gauges count.
// A tap skips the flight or the counting, to the very end that they would have reached.
class FeedingStage : public GrowthStage, public CCBGaugeBarObjDelegate {
public:
    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void CCBGaugeBarObjCountUpEnd(CCBGaugeBarObj* sender) override;

protected:
    enum class Phase { flight, banner, counting, levelUp, counted };

    FeedingStage(const CompositeResultData& outcome, size_t mostMaterials, const char* resultScreen);

    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;

    virtual void showBanner() = 0; // runs a timeline that "SceneResultIn" follows
    virtual void onCounted(bool wasSkipped) = 0;
    virtual void tapAfterCounting() { closeSummary(); }

    void addGauge(ClimbingGauge& gauge);
    void openSummary(const std::string& beforeSkill, const std::string& afterSkill); // lines; empty for none

    const CompositeResultData m_outcome;
    engine::Ref<engine::Sprite> m_ccbSpriteShadow;

private:
    void pressedScreen(engine::Object* sender);
    void endFlight();
    void count();
    void skipCounting();

    ClimbingGauge m_skillGauge;
    std::vector<ClimbingGauge*> m_gauges; // members of this and of the derived class
    Phase m_phase = Phase::flight;
    float m_pause = 0;         // seconds left after a new level
    bool m_hasCheered = false; // for a new level

    engine::Ref<engine::Sprite> m_ccbSpriteBase1, m_ccbSpriteBase2;
    engine::Ref<engine::Node> m_ccbSpriteBarSkill, m_ccbTapSign;
    std::vector<engine::Ref<engine::Sprite>> m_materials;
};
