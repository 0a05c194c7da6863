/*
 * Lays out a name at the left and a slider at the right of an area of fixed size, and passes
 * slider changes on to the delegate.
 */
#include "ccb/dialog/item/DialogItemOptionSliderGroupObj.h"

#include "ccb/CCBFontNames.h"
#include "engine/node/Label.h"

using namespace engine;

static constexpr Size SIZE{255, 33};

void DialogItemOptionSliderGroupObj::addSliderWithLabel(const std::string& label, int value)
{
    static constexpr float GAP = 10, TRACK_EDGE = 4;

    FrameCache& frames = FrameCache::shared();
    frames.addSheet("images/layout/ccbMenuPartsC.plist");
    m_slider = Slider::create(frames.frame("track2.png"), frames.frame("track1.png"), frames.frame("track_knob.png"));
    m_slider->setMaximum(100);
    m_slider->setValue(static_cast<float>(value));
    m_slider->addTarget({this, &DialogItemOptionSliderGroupObj::actionSlider}, VALUE_CHANGED);

    auto* name = BitmapLabel::create(label, FONT_WORDS_L);
    const float end = getItemContentSize().width / 2;
    // The left edge of the slider, whose right edge stays GAP inside the end. With an end of 127.5
    // and a slider 120 wide, x is -2.5, the centre 57.5 and the right edge 117.5.
    const float x = end - (m_slider->contentSize().width + GAP);
    name->setPosition(static_cast<float>(m_insets.left) - end + name->contentSize().width / 2, 0);
    m_slider->setPosition(x + m_slider->contentSize().width / 2, 0);
    addChild(name, 1);
    addChild(m_slider, 1);
    // Goes to z 0, under the slider at z 1, and is left out when its frame is missing.
    if (auto* back = Sprite::createWithFrameName("track_back.png")) {
        back->setPosition(x - TRACK_EDGE + back->contentSize().width / 2, 0);
        addChild(back, 0);
    }
}

Size DialogItemOptionSliderGroupObj::getItemContentSize() const
{
    return withInsets(SIZE);
}

void DialogItemOptionSliderGroupObj::actionSlider(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->changeSlider(this, m_slider->value());
}
