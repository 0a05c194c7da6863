#pragma once

#include "ccb/scene/event/EventScreen.h"
#include "engine/ui/Button.h"

// The ranking that the event's entrance has fetched. A button changes between its top and the player's neighbours.
class CCBSceneEventRanking : public ContestScreen {
public:
    static CCBSceneEventRanking* create();
    CCBSceneEventRanking() : ContestScreen(SCENE_QUEST_EVENT_TOP, {SCENE_QUEST_EVENT_TOP}) {}

    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;

private:
    void pressedChange(engine::Object* sender, unsigned event);

    ContestStanding m_standing;
    engine::Ref<engine::Button> m_ccbChangeButton;
};
