/*
 * Makes sprite frames at run time, so that tests need no image files.
 */
#pragma once

#include "engine/draw/FrameCache.h"
#include "engine/draw/View.h"

// A white picture of so many design points.
inline engine::SpriteFrame* picture(float width, float height)
{
    // The image is sized in pixels, the frame in points: at scale 2, 9 points take 18 pixels.
    const float scale = engine::View::shared().contentScale();
    engine::Image* image = engine::Image::create(static_cast<int>(width * scale), static_cast<int>(height * scale));
    std::fill_n(image->pixels(), image->byteCount(), 255);
    return engine::SpriteFrame::create(engine::Texture::create(image), {0, 0, width, height});
}
