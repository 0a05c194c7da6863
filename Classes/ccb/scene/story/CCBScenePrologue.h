#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// The opening that a new player sees. Its layout plays by itself; the first story and the first battle follow.
class CCBScenePrologue : public CCBSceneLayer {
public:
    static CCBScenePrologue* create();
    CCBScenePrologue();

    void enter() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::Sprite> m_ccbBg;
};
