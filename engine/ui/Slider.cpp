/*
 * Keeps the value as it was set and clamps it only when read, so each setter just stores and calls
 * refresh, which places the knob and crops the progress picture. Touches go the other way: once
 * Control accepts one, follow turns its x into a value and reports it if value() now reads
 * differently.
 */
#include "engine/ui/Slider.h"

namespace engine {

Slider* Slider::create(SpriteFrame* track, SpriteFrame* progress, SpriteFrame* knob)
{
    auto* slider = engine::create<Slider>();
    slider->setFrames(track, progress, knob);
    return slider;
}

Slider::Slider()
{
    for (Ref<Sprite>* part : {&m_track, &m_progress, &m_knob}) {
        *part = Sprite::create();
        Node::addChild(*part, 0, TAG_NONE);
    }
    // Anchored at its left edge, so that cropping in refresh shortens it from the right.
    m_progress->setAnchor({0, 0.5f});
}

void Slider::setFrames(SpriteFrame* track, SpriteFrame* progress, SpriteFrame* knob)
{
    m_track->setFrame(track);
    m_progress->setFrame(progress);
    m_progressFrame = progress;
    m_knob->setFrame(knob);
    setContentSize(
        {m_track->contentSize().width, std::max(m_track->contentSize().height, m_knob->contentSize().height)});
    refresh();
}

void Slider::setMinimum(float value)
{
    m_minimum = value;
    refresh();
}

void Slider::setMaximum(float value)
{
    m_maximum = value;
    refresh();
}

void Slider::setValue(float value)
{
    m_value = value;
    refresh();
}

float Slider::value() const
{
    // With the ends at 0 and 1, a value set to 5 reads 1, and reads 5 once the maximum is 10.
    return std::max(m_minimum, std::min(m_value, m_maximum));
}

float Slider::knobWay() const
{
    return std::max(0.0f, contentSize().width - m_knob->contentSize().width);
}

void Slider::refresh()
{
    const auto [width, height] = contentSize();
    const float range = m_maximum - m_minimum;
    const float part = range > 0 ? (value() - m_minimum) / range : 0;
    const float knob = m_knob->contentSize().width / 2 + part * knobWay();

    m_track->setPosition(width / 2, height / 2);
    m_knob->setPosition(knob, height / 2);
    m_progress->setPosition(0, height / 2);
    if (m_progressFrame) {
        Rect filled = m_progressFrame->rect();
        // The filled part ends at the knob's centre, but never reaches beyond the frame's own
        // width.
        filled.size.width = std::min(filled.size.width, knob);
        m_progress->setTextureRect(filled);
    }
}

void Slider::tintChanged()
{
    for (const Ref<Sprite>& part : {m_track, m_progress, m_knob}) {
        part->setColor(getDisplayedColor());
        part->setOpacity(getDisplayedOpacity());
    }
}

bool Slider::touchBegan(Touch* touch)
{
    if (!Control::touchBegan(touch))
        return false;
    follow(touch);
    return true;
}

void Slider::touchMoved(Touch* touch)
{
    Control::touchMoved(touch);
    follow(touch);
}

void Slider::follow(const Touch* touch)
{
    const float way = knobWay();
    if (!follows(touch) || way == 0)
        return;
    // Undoes the sum in refresh: on a track 200 wide with a knob of 40 the way is 160, and x = 100
    // gives (100 - 20) / 160 = 0.5. A way of 0 has to be turned away before this division.
    const float part = std::clamp((toNode(touch->point()).x - m_knob->contentSize().width / 2) / way, 0.0f, 1.0f);
    const float before = value();
    setValue(m_minimum + part * (m_maximum - m_minimum));
    if (value() != before)
        sendEvents(VALUE_CHANGED);
}

}
