#pragma once

#include "engine/core/Text.h"
#include "engine/draw/Image.h"
#include "engine/math/Geometry.h"

#include <string_view>
#include <vector>

namespace engine {

enum class Align { left = 0, centre = 1, right = 2 };
enum class VerticalAlign { top = 0, centre = 1, bottom = 2 };

// Draws and measures text with TrueType fonts. Works on any thread and without a GL context. Lengths are pixels.
namespace textRenderer {

    // Used when a font file is missing; the miss is logged once.
    void setFallbackFont(std::string_view file);

    // White, with the coverage as alpha (and multiplied by it, as every Image), cut to the text's advance width and
    // line height. A blank gives a clear picture of its width; characters that the font lacks are left out. Null when
    // nothing remains. A box of 0 × 0 means the natural size; a width wraps the text, a height cuts it.
    Image* render(std::string_view text, std::string_view font, float size, Size box = {}, Align align = Align::centre,
        VerticalAlign vertical = VerticalAlign::top);
    // The size that render() would give; (0, 0) for an empty text. Trailing blanks count.
    Size measure(std::string_view text, std::string_view font, float size, Size box = {});

}

}
