#pragma once

#include "engine/input/Layer.h"

// A layer whose opacity its direct children take, so that a group of pictures and labels fades as one.
class BannerLayer : public engine::TintedLayer {
public:
    static BannerLayer* create();

    void setOpacity(uint8_t opacity) override;
    uint8_t getOpacity() const override { return m_opacity; }

private:
    uint8_t m_opacity = 255;
};
