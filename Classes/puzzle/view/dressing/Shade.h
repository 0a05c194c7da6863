#pragma once

#include "engine/input/Layer.h"

// Half darkness over the field, from one side of the screen to the other and from its lower edge up.
class Shade {
public:
    static constexpr uint8_t DARK = 127; // opacity

    Shade(engine::Node* field, int z);               // to the top
    Shade(engine::Node* field, int z, float height); // points

    void setDark(bool dark) { m_isDark = dark; }
    bool isDark() const { return m_isDark; }
    void update(float seconds); // it comes and goes in a few frames

private:
    engine::Ref<engine::ColourLayer> m_layer;
    float m_opacity = 0;
    bool m_isDark = false;
};
