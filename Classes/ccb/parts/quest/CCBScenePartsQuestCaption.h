/*
 * Declares a map caption and the delegate that hears of its two buttons. The caption hands itself
 * over with each press, so one delegate can serve several captions and tell them apart.
 */
#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "util/Delegating.h"

#include <array>

class CCBScenePartsQuestCaption;

// Both methods are pure, so a delegate has to answer the mode button and the story button alike.
class CCBScenePartsQuestCaptionDelegate {
public:
    virtual ~CCBScenePartsQuestCaptionDelegate() = default;
    virtual void pressedMode(CCBScenePartsQuestCaption* caption) = 0;
    virtual void pressedStory(CCBScenePartsQuestCaption* caption) = 0;
};

// A caption for a map, in one of three looks.
class CCBScenePartsQuestCaption : public engine::Node,
                                  public engine::LayoutBound,
                                  public Delegating<CCBScenePartsQuestCaptionDelegate> {
public:
    static CCBScenePartsQuestCaption* create();

    void setMode(int mode); // 0 the story, 1 another story, 2 an area; all others show none

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedMode(engine::Object* sender, unsigned event);
    void pressedStory(engine::Object* sender, unsigned event);

    engine::Ref<engine::BitmapLabel> m_ccbStoryTitle, m_ccbQuestName;
    // Indexed by the mode of setMode(), so a further mode needs a larger array and a binding of
    // its own.
    std::array<engine::Ref<engine::Node>, 3> m_modes;
};
