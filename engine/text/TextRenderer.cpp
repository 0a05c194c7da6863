#include "engine/text/TextRenderer.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/text/LineBreaks.h"

#include <cmath>
#include <ft2build.h>
#include <map>
#include <memory>
#include <mutex>
#include FT_ADVANCES_H
#include FT_FREETYPE_H
#include FT_TRUETYPE_TABLES_H

namespace engine::textRenderer {

namespace {

    constexpr float SMALLEST_FONT = 1, LARGEST_FONT = 512;

    // Light hinting leaves the widths alone, so that texts grow evenly with their size.
    constexpr int LOADING = FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP;

    struct Font {
        Bytes file; // FreeType reads from it as long as the face is open
        FT_Face face = nullptr;

        ~Font() { FT_Done_Face(face); }
    };

    // FreeType's objects serve one thread at a time, under the mutex.
    struct Fonts {
        std::mutex mutex;
        std::string fallback;

        // Never destroyed: workers may still draw when the program ends.
        static Fonts& get()
        {
            static Fonts& fonts = *new Fonts;
            return fonts;
        }

        Fonts()
        {
            FT_Init_FreeType(&m_library);
            files::onPurge([] {
                const std::lock_guard lock(get().mutex);
                get().clear();
            });
        }

        // Null only when the fallback is missing too.
        Font* find(std::string_view name)
        {
            const auto found = m_fonts.find(name);
            if (found != m_fonts.end())
                return found->second.get();
            std::shared_ptr<Font> font = open(name);
            if (!font && name != fallback) {
                if (!name.empty())
                    log(LogLevel::warning, "text", "the font %s is missing or damaged", std::string(name).c_str());
                find(fallback);
                font = m_fonts[fallback];
            }
            return m_fonts.emplace(name, font).first->second.get();
        }

        void clear() { m_fonts.clear(); }

    private:
        std::shared_ptr<Font> open(std::string_view name) const
        {
            auto file = name.empty() ? std::nullopt : files::read(name);
            if (!file)
                return nullptr;
            auto font = std::make_shared<Font>();
            font->file = std::move(*file);
            const auto* bytes = reinterpret_cast<const FT_Byte*>(font->file.data());
            const bool whole =
                FT_New_Memory_Face(m_library, bytes, static_cast<FT_Long>(font->file.size()), 0, &font->face) == 0;
            return whole && FT_IS_SCALABLE(font->face) ? font : nullptr;
        }

        FT_Library m_library = nullptr;
        std::map<std::string, std::shared_ptr<Font>, std::less<>> m_fonts;
    };

    // How far a font's characters reach above and below the line they stand on. Japanese fonts often declare only the
    // square of their ideographs, and a "g" reaches below it.
    int reach(FT_Face face, int declared, FT_UShort TT_OS2::*real)
    {
        const auto* metrics = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
        const int units = std::max<int>(declared, metrics ? metrics->*real : 0);
        return static_cast<int>(std::ceil(static_cast<float>(FT_MulFix(units, face->size->metrics.y_scale)) / 64));
    }

    // A text broken into lines, in whole pixels: what measuring and drawing share. Without lines there is nothing to
    // show. The caller holds the fonts' mutex as long as it lives.
    struct Layout {
        FT_Face face = nullptr;
        std::vector<TextLine> lines;
        int lineHeight = 0, baseline = 0;
        int width = 0, height = 0;

        Layout(std::string_view text, std::string_view fontName, float size, Size box);
        Layout(const Layout&) = delete; // The lines point into it.
        Layout& operator=(const Layout&) = delete;

        // Every character takes whole pixels, so that a text drawn one by one is as wide as one drawn at once.
        float advance(char32_t character) const
        {
            FT_Fixed moved = 0;
            FT_Get_Advance(face, FT_Get_Char_Index(face, character), LOADING, &moved);
            return std::round(static_cast<float>(moved) / 65536);
        }
        int textHeight() const { return lineHeight * static_cast<int>(lines.size()); }

    private:
        std::u32string m_characters;
    };

    Layout::Layout(std::string_view text, std::string_view fontName, float size, Size box)
    {
        const Font* font = text.empty() ? nullptr : Fonts::get().find(fontName);
        if (!font)
            return;
        face = font->face;
        FT_Set_Char_Size(face, 0, std::lround(std::clamp(size, SMALLEST_FONT, LARGEST_FONT) * 64), 72, 72);
        baseline = reach(face, face->ascender, &TT_OS2::usWinAscent);
        lineHeight = baseline + reach(face, -face->descender, &TT_OS2::usWinDescent);

        m_characters = utf8::decode(text);
        std::erase_if(m_characters,
            [&](char32_t character) { return character != '\n' && FT_Get_Char_Index(face, character) == 0; });
        if (m_characters.empty())
            return;
        lines = breakLines(m_characters, box.width, [&](char32_t, char32_t character) { return advance(character); });

        float widest = 0;
        for (const TextLine& line : lines)
            widest = std::max(widest, line.width);
        width = static_cast<int>(std::ceil(box.width > 0 ? box.width : widest));
        height = box.height > 0 ? static_cast<int>(std::ceil(box.height)) : textHeight();
    }

    void drawGlyph(Image& image, const FT_GlyphSlot glyph, int left, int top)
    {
        const FT_Bitmap& bitmap = glyph->bitmap;
        const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
        for (int y = std::max(0, -top); y < std::min(height, image.height() - top); ++y)
            for (int x = std::max(0, -left); x < std::min(width, image.width() - left); ++x) {
                const uint8_t coverage = bitmap.buffer[y * bitmap.pitch + x];
                uint8_t* pixel = image.pixels() + 4 * ((top + y) * image.width() + left + x);
                std::fill_n(pixel, 4, std::max(pixel[3], coverage));
            }
    }

    void drawLine(Image& image, const Layout& layout, const TextLine& line, int left, int top)
    {
        for (const char32_t character : line.characters) {
            if (FT_Load_Char(layout.face, character, LOADING | FT_LOAD_RENDER) == 0) {
                const FT_GlyphSlot glyph = layout.face->glyph;
                drawGlyph(image, glyph, left + glyph->bitmap_left, top + layout.baseline - glyph->bitmap_top);
            }
            left += static_cast<int>(layout.advance(character));
        }
    }

    // Where a part begins in the room it has; one that is too long begins with the room.
    int aligned(int align, int room, int part)
    {
        return std::max(0, (room - part) * align / 2);
    }

}

void setFallbackFont(std::string_view file)
{
    Fonts& fonts = Fonts::get();
    const std::lock_guard lock(fonts.mutex);
    fonts.fallback = file;
    fonts.clear();
}

Image* render(std::string_view text, std::string_view font, float size, Size box, Align align, VerticalAlign vertical)
{
    const std::lock_guard lock(Fonts::get().mutex);
    const Layout layout(text, font, size, box);
    Image* image = layout.lines.empty() ? nullptr : Image::create(layout.width, layout.height);
    if (!image)
        return nullptr;
    int top =
        aligned(static_cast<int>(vertical), layout.height, layout.lineHeight * static_cast<int>(layout.lines.size()));
    for (const TextLine& line : layout.lines) {
        drawLine(
            *image, layout, line, aligned(static_cast<int>(align), layout.width, static_cast<int>(line.width)), top);
        top += layout.lineHeight;
    }
    return image;
}

Size measure(std::string_view text, std::string_view font, float size, Size box)
{
    const std::lock_guard lock(Fonts::get().mutex);
    const Layout layout(text, font, size, box);
    return {static_cast<float>(layout.width), static_cast<float>(layout.height)};
}

}
