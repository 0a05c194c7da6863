#pragma once

#include "ccb/obj/battle/PuzzleWidget.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "util/Delegating.h"

#include <string>

class CCBCutInDelegate {
public:
    virtual ~CCBCutInDelegate() = default;
    virtual void cutinActionEnd(engine::Object* cutIn) {} // told once
};

// A member's card slides through the picture before its skill acts, and the music steps back meanwhile.
class CCBCutIn : public PuzzleWidgetOf<CCBCutIn>, public Delegating<CCBCutInDelegate>, public engine::TimelineListener {
public:
    void startCharacterId(const std::string& serialId); // from the next frame on
    void startCutInAnim() { m_startPending = true; }    // the same picture again

    void enter() override;
    void exit() override;
    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

    engine::Ref<engine::TextLabel> labelSkillInfo;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void restoreMusic();
    void playSE_05017(engine::Node*);
    void playNoSe(engine::Node*) {} // the other sounds that timelines ask for are silent

    engine::Ref<engine::Node> m_particleNode;
    engine::Ref<engine::Sprite> m_spriteChr;
    bool m_isMusicLow = false, m_startPending = false, m_finished = false;
};
