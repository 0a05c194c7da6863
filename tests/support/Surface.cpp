/*
 * Reads single colours from the drawn surface and compares whole pictures byte by byte.
 */
#include "tests/support/Surface.h"

#include "engine/draw/Renderer.h"
#include "engine/draw/View.h"

#include <cstdlib>

namespace engine {

Colour colourAt(Point place)
{
    const Image* surface = Renderer::shared().readPixels();
    const Point pixel = View::shared().toPixels(place);
    // Three bytes a pixel, row after row: in a surface 640 wide, pixel (2, 1) begins at byte 3 *
    // (640 + 2) = 1926. The place has to lie on the surface.
    const uint8_t* colour =
        surface->pixels() + 3 * (static_cast<int>(pixel.y) * surface->width() + static_cast<int>(pixel.x));
    return {colour[0], colour[1], colour[2]};
}

int difference(const Image& a, const Image& b)
{
    if (a.width() != b.width() || a.byteCount() != b.byteCount())
        return 255;
    int most = 0;
    for (size_t i = 0; i < a.byteCount(); ++i)
        most = std::max(most, std::abs(a.pixels()[i] - b.pixels()[i]));
    return most;
}

}
