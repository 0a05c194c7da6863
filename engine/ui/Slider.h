#pragma once

#include "engine/node/Sprite.h"
#include "engine/ui/Control.h"

namespace engine {

// A knob on a track. VALUE_CHANGED comes when the finger changes the value, never when code sets it.
class Slider : public Control {
public:
    static Slider* create(SpriteFrame* track, SpriteFrame* progress, SpriteFrame* knob);
    Slider();

    // In any order: a value beyond the ends waits for them to move. Equal ends are allowed.
    void setMinimum(float value);
    void setMaximum(float value);
    void setValue(float value);
    float minimum() const { return m_minimum; }
    float maximum() const { return m_maximum; }
    float value() const;

    void setFrames(SpriteFrame* track, SpriteFrame* progress, SpriteFrame* knob);

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;

protected:
    void refresh() override;
    void tintChanged() override;

private:
    void follow(const Touch* touch);
    float knobWay() const; // how far the knob's centre can go, from half its width on

    Ref<Sprite> m_track, m_progress, m_knob;
    Ref<SpriteFrame> m_progressFrame;
    float m_minimum = 0, m_maximum = 1;
    float m_value = 0; // as set
};

}
