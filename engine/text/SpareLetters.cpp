/*
 * Makes letters that a bitmap font lacks and keeps them for the whole run. spareLetter() looks in
 * its map and, on a miss, has drawLetter() render the character through textRenderer, put a rim
 * around it with outlined() and work out a glyph that fits the font's line.
 */
#include "engine/text/SpareLetters.h"

#include "engine/draw/View.h"
#include "engine/text/TextRenderer.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

namespace engine {

namespace {

    constexpr float LETTER_SHARE = 0.83f, OUTLINE_SHARE = 0.07f; // of the line's height
    constexpr uint8_t INK[3] = {INK_COLOUR.r, INK_COLOUR.g, INK_COLOUR.b};

    // The most that the letter covers within `reach` pixels of a place.
    int coverage(const Image& letter, int x, int y, int reach)
    {
        int most = 0;
        for (int row = std::max(y - reach, 0); row <= std::min(y + reach, letter.height() - 1); row++) {
            for (int column = std::max(x - reach, 0); column <= std::min(x + reach, letter.width() - 1); column++) {
                // The half pixel rounds the disc: at a reach of 2 the place (1, 2) counts and (2,
                // 2) does not. A reach of 0 leaves the pixel itself, and a place outside the
                // letter gives 0.
                if (std::hypot(column - x, row - y) < reach + 0.5)
                    most = std::max<int>(most, letter.pixels()[(row * letter.width() + column) * 4 + 3]);
            }
        }
        return most;
    }

    Image* outlined(const Image& letter, int outline)
    {
        Image* const image = Image::create(letter.width() + 2 * outline, letter.height() + 2 * outline);
        uint8_t* pixel = image->pixels();
        for (int y = -outline; y < letter.height() + outline; y++) {
            for (int x = -outline; x < letter.width() + outline; x++, pixel += 4) {
                const int white = coverage(letter, x, y, 0);
                // Ink fills only what white leaves open, so the sum stays within 255: white 100
                // under full coverage gets ink 155. Colours are already multiplied by alpha, hence
                // the plain addition.
                const int ink = coverage(letter, x, y, outline) * (255 - white) / 255;
                for (int part = 0; part < 3; part++)
                    pixel[part] = static_cast<uint8_t>(white + ink * INK[part] / 255);
                pixel[3] = static_cast<uint8_t>(white + ink);
            }
        }
        return image;
    }

    SpareLetter drawLetter(char32_t character, const BitmapFont& font)
    {
        const float lineHeight = font.lineHeight();
        const float scale = View::shared().contentScale();
        const Image* const letter =
            textRenderer::render(utf8::encode(std::u32string(1, character)), "", lineHeight * scale * LETTER_SHARE);
        if (!letter)
            return {};
        const float outline = font.isInk() ? 0 : std::round(lineHeight * scale * OUTLINE_SHARE);
        const DefaultFormatScope format(PixelFormat::rgba8888);
        Texture* const picture = Texture::create(outlined(*letter, static_cast<int>(outline)));
        if (!picture)
            return {};
        const Size size = picture->size();
        const float rim = outline / scale;
        // The picture starts one rim left of the pen, so the letter itself begins there. Of the
        // two rims in its width 1.5 are taken off, which lets neighbouring outlines overlap: a rim
        // of 3 in a width of 30 advances 25.5.
        return {{{{}, size}, {-rim, (lineHeight - size.height) / 2}, size.width - 1.5f * rim}, picture};
    }

}

const SpareLetter* spareLetter(char32_t character, const BitmapFont& font)
{
    static std::map<std::tuple<char32_t, float, bool>, SpareLetter> drawn;

    if (character < ' ')
        return nullptr;
    // Fonts of equal line height and ink share an entry. Entries are never erased and a std::map
    // does not move them, so the returned pointer stays good; one without a picture is tried again
    // at the next call.
    SpareLetter& letter = drawn[{character, font.lineHeight(), font.isInk()}];
    if (!letter.picture)
        letter = drawLetter(character, font);
    return letter.picture ? &letter : nullptr;
}

}
