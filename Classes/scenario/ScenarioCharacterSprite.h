#pragma once

#include "engine/node/Sprite.h"

#include <array>

// A figure's picture, whose four corners have a colour each.
class ScenarioCharacterSprite : public engine::Sprite {
public:
    using Corners = std::array<engine::ColourAlpha, 4>; // bottom left, bottom right, top left, top right

    static ScenarioCharacterSprite* create();

    void setCorners(const Corners& corners);
    const Corners& corners() const { return m_corners; }
    void setColor(engine::Colour colour) override; // of all corners, which keep their alpha
    void setOpacity(uint8_t opacity) override;     // of all corners, which keep their colour

protected:
    void updateColor() override;

private:
    static constexpr engine::ColourAlpha PLAIN{255, 255, 255, 255};

    Corners m_corners{PLAIN, PLAIN, PLAIN, PLAIN};
};
