/*
 * Rasterizes characters with FreeType, packs them into square pages and writes the text that tells
 * where each glyph lies. FontFile holds one current glyph: load() picks it, and filled(),
 * outlined() and advance() read it until the next load(). A Shape turns a copy of that glyph into
 * plain coverage, and draw() merges the two shapes of a letter into the page. Measures here are in
 * pixels, while FreeType counts in 64ths of a pixel.
 */
#include "content/compiler/BitmapFont.h"

#include "content/compiler/PictureRenderer.h"
#include "engine/core/Text.h"
#include "engine/draw/Image.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <cmath>

namespace content {

using engine::Image;

namespace {
    constexpr int PAGE_SIDE = 2048; // every device takes textures of that size
    constexpr int GAP = 2;
    constexpr uint8_t INK[3] = {36, 32, 72};

    // Coverage of one shape around the pen.
    struct Shape {
        int left = 0, top = 0, width = 0, height = 0;
        std::vector<uint8_t> coverage;

        // Takes ownership of the glyph: the conversion destroys the one passed in, and its bitmap
        // replacement is freed below.
        explicit Shape(FT_Glyph glyph)
        {
            FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true);
            const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
            left = drawn->left;
            top = drawn->top;
            width = static_cast<int>(drawn->bitmap.width);
            height = static_cast<int>(drawn->bitmap.rows);
            for (int y = 0; y < height; y++) {
                // Rows lie pitch bytes apart, which can be more than the width, so they are copied
                // one by one without padding.
                const uint8_t* row = drawn->bitmap.buffer + y * drawn->bitmap.pitch;
                coverage.insert(coverage.end(), row, row + width);
            }
            FT_Done_Glyph(glyph);
        }

        // y down from the shape's top
        int at(int x, int y) const
        {
            return x >= 0 && y >= 0 && x < width && y < height ? coverage[size_t(y) * width + x] : 0;
        }
    };

    class FontFile {
    public:
        FontFile(const std::filesystem::path& file, const FontStyle& style)
            : m_outline(style.outline * PIXELS_PER_POINT),
              m_bold(style.bold * PIXELS_PER_POINT)
        {
            FT_Init_FreeType(&m_library);
            if (FT_New_Face(m_library, file.c_str(), 0, &m_face) != 0)
                throw SourceError({file.string(), 1}, "is no font");
            // At 72 dots per inch a point is a pixel, so a size of 28 pixels goes in as 28 * 64 =
            // 1792.
            FT_Set_Char_Size(m_face, 0, std::lround(style.size * PIXELS_PER_POINT * 64), 72, 72);
            FT_Stroker_New(m_library, &m_stroker);
            FT_Stroker_Set(
                m_stroker, std::lround(m_outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        }
        ~FontFile()
        {
            // The stroker and the face belong to the library, which therefore goes last.
            FT_Stroker_Done(m_stroker);
            FT_Done_Face(m_face);
            FT_Done_FreeType(m_library);
        }
        FontFile(const FontFile&) = delete;
        FontFile& operator=(const FontFile&) = delete;

        bool load(char32_t character)
        {
            const FT_UInt index = FT_Get_Char_Index(m_face, character);
            // Index 0 means that the font lacks the character. Embedded bitmaps are refused
            // because emboldening and stroking need an outline.
            if (index == 0 || FT_Load_Glyph(m_face, index, FT_LOAD_NO_BITMAP | FT_LOAD_NO_HINTING) != 0)
                return false;
            FT_Outline_Embolden(&m_face->glyph->outline, std::lround(m_bold * 64));
            return true;
        }
        Shape filled() const { return Shape(glyph()); }
        Shape outlined() const
        {
            FT_Glyph stroked = glyph();
            // The outside border encloses the whole letter, so this is a grown letter and not a
            // ring.
            FT_Glyph_StrokeBorder(&stroked, m_stroker, false, true);
            return Shape(stroked);
        }
        int advance() const { return static_cast<int>(std::lround(m_face->glyph->advance.x / 64.0 + m_outline / 2)); }
        int ascent() const { return static_cast<int>(std::ceil(m_face->size->metrics.ascender / 64.0 + m_outline)); }
        int lineHeight() const
        {
            // The descender is negative below the baseline: -448 / 64 = -7 with an outline of 2
            // adds 9 to the ascent.
            return ascent() + static_cast<int>(std::ceil(-m_face->size->metrics.descender / 64.0 + m_outline));
        }

    private:
        // A new copy that the caller must free, so filled() and outlined() can each consume one.
        FT_Glyph glyph() const
        {
            FT_Glyph glyph;
            FT_Get_Glyph(m_face->glyph, &glyph);
            return glyph;
        }

        FT_Library m_library = nullptr;
        FT_Face m_face = nullptr;
        FT_Stroker m_stroker = nullptr;
        float m_outline, m_bold;
    };

    // The letter over its outline, multiplied by alpha.
    void draw(const Shape& filled, const Shape& outlined, bool bare, Image& page, int left, int top)
    {
        for (int y = 0; y < outlined.height; y++) {
            for (int x = 0; x < outlined.width; x++) {
                // Both shapes are placed from the pen, but tops count upwards: with tops of 22 and
                // 20, row 2 of the outline is row 0 of the letter.
                const int letter = filled.at(x + outlined.left - filled.left, y + filled.top - outlined.top);
                // The rim gets what the letter leaves, so the sum stays within 255: a letter of
                // 100 under full outline coverage leaves 155. Bare letters still fill the
                // outline's box.
                const int rim = bare ? 0 : outlined.at(x, y) * (255 - letter) / 255;
                uint8_t* pixel = page.pixels() + (size_t(top + y) * page.width() + left + x) * 4;
                for (int part = 0; part < 3; part++)
                    pixel[part] = static_cast<uint8_t>(letter + rim * INK[part] / 255);
                pixel[3] = static_cast<uint8_t>(letter + rim);
            }
        }
    }

    std::string cutToHeight(const Image& page, int height)
    {
        Image* cut = Image::create(page.width(), height);
        std::copy_n(page.pixels(), cut->byteCount(), cut->pixels());
        return cut->png();
    }
}

DrawnFont drawFont(const std::string& name, const std::filesystem::path& fontFile, const FontStyle& style)
{
    FontFile font(fontFile, style);
    DrawnFont drawn;
    std::string glyphs;
    int count = 0, x = 0, y = 0, rowHeight = 0;
    const int side = style.characters.size() > 200 ? PAGE_SIDE : PAGE_SIDE / 8;
    engine::Ref<Image> page = Image::create(side, side);
    for (const char32_t character : style.characters) {
        if (!font.load(character))
            continue;
        const Shape outlined = font.outlined();
        // The next row starts below the tallest glyph of this one: at y 0 and a height of 30 it
        // starts at 32.
        if (x + outlined.width > side) {
            x = 0;
            y += rowHeight + GAP;
            rowHeight = 0;
        }
        if (y + outlined.height > side) {
            drawn.pages.push_back(cutToHeight(*page, y));
            page = Image::create(side, side);
            x = y = rowHeight = 0;
        }
        draw(font.filled(), outlined, style.ink, *page, x, y);
        // The offsets run from the top of the line: an ascent of 27 and a top of 22 give 5. The
        // number of finished pages is also the index of the current one.
        glyphs += engine::format(
            "char id=%u x=%d y=%d width=%d height=%d xoffset=%d yoffset=%d xadvance=%d page=%zu chnl=15\n",
            static_cast<unsigned>(character), x, y, outlined.width, outlined.height, outlined.left,
            font.ascent() - outlined.top, font.advance(), drawn.pages.size());
        count++;
        x += outlined.width + GAP;
        rowHeight = std::max(rowHeight, outlined.height);
    }
    // The last page is added even when no character was found, then one pixel high.
    drawn.pages.push_back(cutToHeight(*page, std::max(y + rowHeight, 1)));

    // The header comes after the loop because the numbers of pages and glyphs are known only now.
    drawn.description = engine::format(
        "info face=\"%s\" size=%d unicode=1\n", name.c_str(), static_cast<int>(style.size * PIXELS_PER_POINT));
    drawn.description += engine::format("common lineHeight=%d base=%d scaleW=%d scaleH=%d pages=%zu packed=0 ink=%d\n",
        font.lineHeight(), font.ascent(), side, side, drawn.pages.size(), style.ink);
    for (size_t index = 0; index < drawn.pages.size(); index++)
        drawn.description += engine::format("page id=%zu file=\"%s_%zu.png\"\n", index, name.c_str(), index);
    drawn.description += engine::format("chars count=%d\n", count) + glyphs;
    return drawn;
}

}
