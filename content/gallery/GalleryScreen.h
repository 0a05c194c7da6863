/*
 * Declares a layer that a layout fills with parts and that listens to timelines. Its handlers are
 * private because they are reached through the pointers that `bindLayout` hands over, not by
 * direct calls. What they report gathers in one list, open to readers through `events`.
 */
#pragma once

#include "engine/input/Layer.h"
#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "engine/node/ParticleSystem.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

#include <string>
#include <vector>

// The root of test/Gallery, the layout that uses everything a layout can hold. It writes down what happens to it.
class GalleryScreen : public engine::Layer, public engine::LayoutBound, public engine::TimelineListener {
public:
    static GalleryScreen* create();
    static void registerClass(); // before the layout is read

    void enter() override;
    void exit() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

    // Refers to the living list, which grows with further events; copy it to compare two moments.
    const std::vector<std::string>& events() const { return m_events; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedButton(engine::Object* sender, unsigned event);
    void movedSlider(engine::Object* sender, unsigned event);
    void pressedItem(engine::Object* sender);
    void ring(engine::Node* root);
    void note(const std::string& event);

    // May be null, which `note` allows for.
    engine::Ref<engine::TextLabel> m_log;
    engine::Ref<engine::BitmapLabel> m_number;
    engine::Ref<engine::Button> m_button;
    engine::Ref<engine::Slider> m_slider;
    engine::Ref<engine::ScrollView> m_list;
    // The button starts this node's "Turn" timeline.
    engine::Ref<engine::Node> m_card;
    engine::Ref<engine::ParticleSystem> m_sparks;
    std::string m_greeting;
    // In the order in which things happened; entering or leaving the screen does not clear it.
    std::vector<std::string> m_events;
};
