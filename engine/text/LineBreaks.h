#pragma once

#include <functional>
#include <string_view>
#include <vector>

namespace engine {

struct TextLine {
    std::u32string_view characters; // a part of the broken text
    float width = 0;
};

// How far the pen moves for a character that follows `before`; `before` is 0 at the begin of a line.
using Advance = std::function<float(char32_t before, char32_t character)>;

// Lines end at "\n" and, with a limit above 0, where they would grow wider: between any two characters, but not inside
// a Latin word or number, nor before a closing mark or small kana, as long as the line has another place.
std::vector<TextLine> breakLines(std::u32string_view text, float limit, const Advance& advance);

}
