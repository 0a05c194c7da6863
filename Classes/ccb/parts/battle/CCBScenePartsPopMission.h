#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

#include <array>

class CCBScenePartsPopMission;

class CCBScenePartsPopMissionDelegate {
public:
    virtual ~CCBScenePartsPopMissionDelegate() = default;
    virtual void completePopClose(CCBScenePartsPopMission* popUp) = 0;
};

// Three places for an area's missions, with three ways to come and go. No area has missions, so nobody fills them.
class CCBScenePartsPopMission : public ScenePart, public Delegating<CCBScenePartsPopMissionDelegate> {
public:
    static CCBScenePartsPopMission* create();
    CCBScenePartsPopMission();
    ~CCBScenePartsPopMission() override;

    // Closes the newest pop-up. False when it is not armed, or gone.
    static bool closeDialog();

    void setEnabled(bool enabled) { m_enabled = enabled; }

    void open(const char* missionId, bool keepBackHidden); // arms it; the owner runs one of the "ScenePopIn_%d"
    bool isClearMissionId(const char* missionId, int index) const { return false; }
    void pressedButtonClose(engine::Object* sender, unsigned event);

    void enter() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    static constexpr int MISSIONS = 3;

    struct Slot {
        engine::Ref<engine::Sprite> cleared, icon;
        engine::Ref<engine::BitmapLabel> name, rewardName;
        engine::Ref<engine::TextLabel> text;
    };

    void popOut();
    void enableClose(bool enabled);

    static inline CCBScenePartsPopMission* m_CCBScenePartsPopMission = nullptr;

    bool m_enabled = false;
    int m_popIndex = 0; // of the timeline by which it came in; 0 before
    engine::Ref<engine::Button> m_ccbButtonClose;
    engine::Ref<engine::Node> m_ccbBlackBackNode;
    std::array<Slot, MISSIONS> m_slots;
};
