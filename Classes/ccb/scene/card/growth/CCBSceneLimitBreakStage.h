#pragma once

#include "ccb/obj/card/growth/CCBLimitBreakObjs.h"
#include "ccb/scene/card/growth/FeedingStage.h"

// The presentation of a limit break: an aura rises, and after the skill's gauge a soul lights up for each break.
class CCBSceneLimitBreakStage : public FeedingStage, public CCCBLimitBreakCounterObjDelegate {
public:
    static CCBSceneLimitBreakStage* create();
    CCBSceneLimitBreakStage();

    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void lightAnimetionComp() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void showBanner() override;
    void onCounted(bool wasSkipped) override;
    void tapAfterCounting() override;

private:
    engine::Node* addEffect(const char* series, engine::Node* holder); // of this many breaks; null when there is none
    void onAuraStart(engine::Node* = nullptr);
    void onParticleStart();
    int sizeClass() const;

    engine::Ref<CCBScenePartsPowerUpStage> m_ccbPartsLimitBreak;
    engine::Ref<CCBLimitBreakCounterObj> m_ccbLimitBreakCounterObj;
    engine::Ref<engine::Sprite> m_ccbSpriteLmBase1;
    std::array<engine::Ref<engine::Sprite>, 4> m_souls;
    std::array<engine::Ref<engine::Node>, 4> m_effectSteps;
    engine::Ref<engine::Node> m_ccbNodeSuccess, m_ccbAuraNode, m_ccbParticleNode, m_ccbAuraParticleNode;
};
