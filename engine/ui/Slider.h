#pragma once

#include "engine/node/Sprite.h"
#include "engine/ui/Control.h"

namespace engine {

// A knob on a track. VALUE_CHANGED comes when the finger changes the value, never when code sets it.
class Slider : public Control {
public:
    static Slider* create(SpriteFrame* track, SpriteFrame* progress, SpriteFrame* knob);

    // In any order; the value is clamped, equal ends are allowed.
    void setMinimum(float value);
    void setMaximum(float value);
    void setValue(float value);
    float minimum() const { return m_minimum; }
    float maximum() const { return m_maximum; }
    float value() const { return m_value; }

    void setFrames(SpriteFrame* track, SpriteFrame* progress, SpriteFrame* knob);

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;

protected:
    void refresh() override;
    void tintChanged() override;

private:
    void follow(const Touch* touch);

    Ref<Sprite> m_track, m_progress, m_knob;
    float m_minimum = 0, m_maximum = 1, m_value = 0;
};

}
