#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Texture.h"
#include "engine/math/Geometry.h"

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

// A font of ready pictures: a ".fnt" file with its pages. Lengths are design points.
class BitmapFont : public Object {
public:
    struct Glyph {
        Rect rect;    // on its page, y down from the top
        Point offset; // from the pen to the upper left corner, y down
        float advance = 0;
        int page = 0;
    };

    // Kept until purge() finds no label that uses it. Null when missing or damaged.
    static BitmapFont* load(std::string_view file);
    static BitmapFont* parse(std::string_view text, std::string_view folder);
    static void purge();

    float lineHeight() const { return m_lineHeight; }
    // For light grounds: its pictures are bare white letters, which a label draws dark. Others have a dark outline.
    bool isInk() const { return m_isInk; }
    const Glyph* glyph(char32_t character) const; // null when the font lacks it
    float kerning(char32_t first, char32_t second) const;
    Texture* page(int index) const;

private:
    float m_lineHeight = 0;
    bool m_isInk = false;
    std::unordered_map<char32_t, Glyph> m_glyphs;
    std::unordered_map<uint64_t, float> m_kernings;
    std::vector<std::string> m_pageFiles;
    mutable std::vector<Ref<Texture>> m_pages; // read when first drawn
};

}
