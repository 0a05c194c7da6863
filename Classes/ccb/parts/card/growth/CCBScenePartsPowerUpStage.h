#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "util/Delegating.h"

class CCBScenePartsPowerUpStageDelegate {
public:
    virtual ~CCBScenePartsPowerUpStageDelegate() = default;
    virtual void completedPPUSAnimationSequenceNamed(std::string_view timeline) = 0;
};

// A banner of the growth presentations. Its owner runs its timelines and hears of their ends.
class CCBScenePartsPowerUpStage : public ScenePart, public Delegating<CCBScenePartsPowerUpStageDelegate> {
public:
    static CCBScenePartsPowerUpStage* create();

    void show(std::string_view timeline);
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    template <int number>
    void playEffect(engine::Node*);
};
