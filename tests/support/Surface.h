#pragma once

#include "engine/draw/Image.h"
#include "engine/math/Geometry.h"

namespace engine {

// What the surface shows at a place in the design area.
Colour colourAt(Point place);

// By how much a colour channel of two pictures differs at most; 255 when their sizes do.
int difference(const Image& a, const Image& b);

}
