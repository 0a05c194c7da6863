/*
 * Keeps one slider with its name and reports its changes to a delegate as the slider's value.
 */
#pragma once

#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "ccb/dialog/item/DialogItemDelegates.h"
#include "engine/ui/Slider.h"
#include "util/Delegating.h"

// A name and a slider from 0 to 100.
class DialogItemOptionSliderGroupObj : public DialogItemBaseObj,
                                       public Delegating<DialogItemOptionSliderGroupObjDelegate> {
public:
    void addSliderWithLabel(const std::string& label, int value);
    // Gives nothing to work with until addSliderWithLabel has made the slider.
    engine::Slider* getSlider() const { return m_slider; }

    engine::Size getItemContentSize() const override;

private:
    void actionSlider(engine::Object* sender, unsigned event);

    engine::Ref<engine::Slider> m_slider;
};
