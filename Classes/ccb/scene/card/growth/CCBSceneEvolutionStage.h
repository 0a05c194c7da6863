#pragma once

#include "ccb/scene/card/growth/GrowthStage.h"

// The presentation of an awakening: the spirits circle the card, and the new one is revealed. It cannot be skipped.
class CCBSceneEvolutionStage : public GrowthStage {
public:
    static CCBSceneEvolutionStage* create();
    CCBSceneEvolutionStage() : GrowthStage(SCENE_EVOLUTION_BASE_SELECT) {}

    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void answerButton(const std::string& name) override;

private:
    void startParticle(engine::Node*);

    engine::Ref<engine::Sprite> m_ccbSpriteSrc, m_ccbSpriteSrc2, m_ccbSpriteBeforeShadow;
    engine::Ref<engine::Sprite> m_ccbSpriteDst, m_ccbSpriteDst2, m_ccbSpriteAfterShadow;
    std::array<std::array<engine::Ref<engine::Sprite>, 2>, 4> m_materials; // each and its gleam
    engine::Ref<engine::Node> m_ccbBgParticleNode;
};
