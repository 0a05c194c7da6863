/*
 * Declares the event button with its orb display, and the delegate that hears its presses. The
 * node polls the orb count itself while it is entered, so an owner only sets the delegate and
 * switches touch on or off.
 */
#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Button.h"
#include "util/Delegating.h"

#include <array>

class CCBScenePartsButtonQuestEvent;

class CCBScenePartsButtonQuestEventDelegate {
public:
    virtual ~CCBScenePartsButtonQuestEventDelegate() = default;
    // Receives the pressed node itself, so one delegate can tell several buttons apart.
    virtual void pressedQuestEventButton(CCBScenePartsButtonQuestEvent* entry) = 0;
};

// The way from the world map to the ranking event. It shows the player's keys as they come back.
class CCBScenePartsButtonQuestEvent : public engine::Node,
                                      public engine::LayoutBound,
                                      public Delegating<CCBScenePartsButtonQuestEventDelegate> {
public:
    static CCBScenePartsButtonQuestEvent* create();

    void enter() override;
    void exit() override;
    void update(float seconds) override;

    void setTouchEnable(bool on);
    engine::Button* getButtonObj() const { return m_ccbButton; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    // The layout must hold a lit and an unlit sprite for each of these, numbered from 1.
    static constexpr int ORBS = 3;

    void pressedQuestEvent(engine::Object* sender, unsigned event);

    engine::Ref<engine::Button> m_ccbButton;
    // Paired by index: update() shows one of the two and hides the other.
    std::array<engine::Ref<engine::Sprite>, ORBS> m_lit, m_unlit;
};
