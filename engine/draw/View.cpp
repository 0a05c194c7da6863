/*
 * Scales the design area evenly into the surface, centres it and converts points between the two.
 * Both setters refit, so either size may come first.
 */
#include "engine/draw/View.h"

#include <algorithm>
#include <cmath>

namespace engine {

View& View::shared()
{
    static View view;
    return view;
}

void View::setFrameSize(Size pixels)
{
    m_frame = pixels;
    fit();
}

void View::setDesignSize(float width, float height)
{
    m_design = {width, height};
    fit();
}

void View::fit()
{
    if (!exists()) {
        m_viewport = {Point(), m_design};
        return;
    }
    // A 1080 by 1920 surface with a 320 by 480 design gives min(3.375, 4) = 3.375, an area of 1080
    // by 1620 and borders of 150 below and above.
    const float scale = std::min(m_frame.width / m_design.width, m_frame.height / m_design.height);
    const Size area{std::round(m_design.width * scale), std::round(m_design.height * scale)};
    m_viewport = {{std::floor((m_frame.width - area.width) / 2), std::floor((m_frame.height - area.height) / 2)}, area};
}

float View::scaleX() const
{
    return m_viewport.size.width / m_design.width;
}

float View::scaleY() const
{
    return m_viewport.size.height / m_design.height;
}

Point View::toDesign(Point pixels) const
{
    // Incoming y runs down while the viewport runs up, so y is flipped before the border is taken
    // off.
    return {(pixels.x - m_viewport.minX()) / scaleX(), (m_frame.height - pixels.y - m_viewport.minY()) / scaleY()};
}

Point View::toPixels(Point design) const
{
    return {design.x * scaleX() + m_viewport.minX(), m_frame.height - (design.y * scaleY() + m_viewport.minY())};
}

}
