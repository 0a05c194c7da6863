#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Sprite.h"
#include "util/Delegating.h"

#include <array>

// The light around a card whose limit breaks, in five sizes.
class CCBLimitBreakAuraObj : public ScenePart {
public:
    static CCBLimitBreakAuraObj* create();

    void setSize(int sizeClass); // of the card
    void playStart() { getAnimationManager()->run("start"); }
    void playLoop() { getAnimationManager()->run("loop"); }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    std::array<engine::Ref<engine::Node>, 5> m_sizes;
};

class CCCBLimitBreakCounterObjDelegate {
public:
    virtual ~CCCBLimitBreakCounterObjDelegate() = default;
    virtual void lightAnimetionComp() {} // the last soul is lit
};

// Four souls in a row, which light up one after the other. The layout leads each "SceneLight" into the next
// "SceneWait".
class CCBLimitBreakCounterObj : public ScenePart, public Delegating<CCCBLimitBreakCounterObjDelegate> {
public:
    static CCBLimitBreakCounterObj* create();

    void initLimitBreakStep(int current, int rarity, int target);
    void lightLimitBreakStep();      // the next one, and then the others
    void setResultLimitBreakCount(); // all at once, without a report
    int getCount() const { return m_count; }

    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    static constexpr int SOULS = 4;

    std::array<engine::Ref<engine::Sprite>, SOULS> m_icons, m_flashes;
    int m_count = 0, m_target = 0;
    bool m_isLighting = false;
};
