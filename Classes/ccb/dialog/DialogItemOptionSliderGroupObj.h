/*
 * Declares the dialog item that pairs a label with a slider and reports to a delegate.
 */
#pragma once

#include "ccb/dialog/DialogItemBaseObj.h"
#include "ccb/dialog/DialogItemDelegates.h"
#include "engine/ui/Slider.h"

// A name and a slider from 0 to 100.
class DialogItemOptionSliderGroupObj : public DialogItemBaseObj {
public:
    // Held as a plain pointer: the delegate must outlive the item or be reset to null.
    void setDelegate(DialogItemOptionSliderGroupObjDelegate* delegate) { m_delegate = delegate; }

    void addSliderWithLabel(const std::string& label, int value);
    // Null until addSliderWithLabel() has made the slider.
    engine::Slider* getSlider() const { return m_slider; }

    engine::Size getItemContentSize() const override;

private:
    void actionSlider(engine::Object* sender, unsigned event);

    DialogItemOptionSliderGroupObjDelegate* m_delegate = nullptr;
    engine::Ref<engine::Slider> m_slider;
};
