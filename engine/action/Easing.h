#pragma once

#include <cstdint>

namespace engine {

enum class Easing : uint8_t { none = 0, linear = 1, in = 2, out = 3, inOut = 4, backOut = 5, bounceOut = 6 };

// Progress 0 to 1 bent by a curve. `none` holds 0 until the end.
float ease(Easing easing, float progress, float rate);

}
