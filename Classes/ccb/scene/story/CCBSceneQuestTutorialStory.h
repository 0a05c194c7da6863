/*
 * Declares the gate screen, whose button opens the next scene by way of the exit timeline.
 */
#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/ui/Button.h"

// A gate with a start button, which opens onto the battle.
class CCBSceneQuestTutorialStory : public CCBSceneLayer {
public:
    static CCBSceneQuestTutorialStory* create();

    void enter() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedStart(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_ccbNodeStart;
    engine::Ref<engine::Button> m_ccbButtonStart;
    engine::Ref<engine::Sprite> m_ccbSpriteDoorR, m_ccbSpriteDoorL;
    // Set by the first press and never cleared, so one object starts the battle at most once.
    bool m_bStarted = false;
};
