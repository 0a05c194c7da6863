/*
 * Lays out and draws text from the glyph pages of a bitmap font, with spare letters for characters
 * the font lacks. Each change of text, font, alignment or width goes through measure(), which sets
 * the content size at once and marks the quads stale. draw() has layOut() build them again,
 * grouped by page, when they are next needed.
 */
#include "engine/node/Label.h"

#include "engine/text/SpareLetters.h"

#include <algorithm>
#include <optional>

namespace engine {

// A spare letter is a page of its own, numbered by its character below zero.
static std::optional<BitmapFont::Glyph> glyphOf(const BitmapFont& font, char32_t character)
{
    if (const BitmapFont::Glyph* const glyph = font.glyph(character))
        return *glyph;
    const SpareLetter* const spare = spareLetter(character, font);
    if (!spare)
        return {};
    BitmapFont::Glyph glyph = spare->glyph;
    // U+4E00, for one, gets page -19968, and pageOf() turns the number back into the character to
    // find its picture.
    glyph.page = -static_cast<int>(character);
    return glyph;
}

static Texture* pageOf(const BitmapFont& font, int page)
{
    if (page >= 0)
        return font.page(page);
    const SpareLetter* const spare = spareLetter(static_cast<char32_t>(-page), font);
    return spare ? spare->picture.get() : nullptr;
}

// A label's colour on a light ground: what is white in it becomes ink, and its hue stays, dark enough to be read.
static ColourAlpha inked(ColourAlpha colour)
{
    static constexpr Colour FULL_HUE{160, 60, 180}; // green is the brightest to the eye

    // The smallest part is the white in the colour. Pure white gives INK_COLOUR, pure red (255, 0,
    // 0) gives (160, 0, 0). The two weights add up to `own`, so the sum over 255 still fits a
    // byte.
    const int white = std::min({colour.r, colour.g, colour.b});
    const auto part = [&](uint8_t own, uint8_t Colour::*which) {
        return static_cast<uint8_t>((white * INK_COLOUR.*which + (own - white) * FULL_HUE.*which) / 255);
    };
    return {part(colour.r, &Colour::r), part(colour.g, &Colour::g), part(colour.b, &Colour::b), colour.a};
}

BitmapLabel* BitmapLabel::create(std::string_view text, std::string_view font, float widthLimit, Align align)
{
    auto* label = engine::create<BitmapLabel>();
    // Set directly, so that the label is measured once, by setFont() at the end.
    label->m_widthLimit = widthLimit;
    label->m_align = align;
    label->m_text = text;
    label->setFont(font);
    return label;
}

BitmapLabel::BitmapLabel()
{
    setAnchor({0.5f, 0.5f});
    setOpacityModifyRGB(true); // as its pages are decoded
}

void BitmapLabel::setText(std::string_view text)
{
    if (text == m_text)
        return;
    m_text = text;
    measure();
}

void BitmapLabel::setAlign(Align align)
{
    m_align = align;
    measure();
}

void BitmapLabel::setFont(std::string_view file)
{
    m_fontFile = file;
    m_font = file.empty() ? nullptr : BitmapFont::load(file);
    measure();
}

void BitmapLabel::setWidthLimit(float width)
{
    m_widthLimit = width;
    measure();
}

std::u32string BitmapLabel::characters() const
{
    // What neither the font nor the spare letters have is dropped here, and advance() and layOut()
    // rely on it: they use the result of glyphOf() without a check. Line breaks stay.
    std::u32string characters = utf8::decode(m_text);
    std::erase_if(characters,
        [this](char32_t character) { return character != '\n' && !(m_font && glyphOf(*m_font, character)); });
    return characters;
}

float BitmapLabel::advance(char32_t before, char32_t character) const
{
    return glyphOf(*m_font, character)->advance + m_font->kerning(before, character);
}

std::vector<TextLine> BitmapLabel::lines(const std::u32string& characters) const
{
    return breakLines(
        characters, m_widthLimit, [this](char32_t before, char32_t character) { return advance(before, character); });
}

void BitmapLabel::measure()
{
    m_quadsStale = true;
    Size size;
    const std::u32string characters = this->characters();
    if (m_font && !characters.empty()) {
        for (const TextLine& line : lines(characters)) {
            size.width = std::max(size.width, line.width);
            size.height += m_font->lineHeight();
        }
    }
    setContentSize(size);
}

void BitmapLabel::layOut()
{
    m_quadsStale = false;
    m_quads.clear();
    const ColourAlpha colour = m_font->isInk() ? inked(cornerColour()) : cornerColour();
    const std::u32string characters = this->characters();
    float top = contentSize().height;
    for (const TextLine& line : lines(characters)) {
        float pen = (contentSize().width - line.width) * static_cast<float>(m_align) / 2;
        char32_t before = 0;
        for (const char32_t character : line.characters) {
            const BitmapFont::Glyph glyph = *glyphOf(*m_font, character);
            // The pen goes past the glyph first, kerning included, and the corner steps back by
            // the bare advance. From 10, with an advance of 8 and a kerning of -1, the pen comes
            // to 17 and the glyph starts at 9 plus its offset.
            pen += advance(before, character);
            before = character;
            const Size size = glyph.rect.size;
            const Point corner{pen - glyph.advance + glyph.offset.x, top - glyph.offset.y - size.height};
            if (const Texture* page = pageOf(*m_font, glyph.page))
                m_quads[glyph.page].push_back(pictureQuad({corner, size}, glyph.rect, page, colour));
        }
        top -= m_font->lineHeight();
    }
}

void BitmapLabel::draw()
{
    // measure() leaves the size at zero without a font or characters, so this also keeps layOut()
    // away from a null font.
    if (contentSize() == Size())
        return;
    if (m_quadsStale)
        layOut();
    for (const auto& [page, quads] : m_quads)
        Renderer::shared().draw(quads, drawTransform(), pageOf(*m_font, page), BLEND_PREMULTIPLIED);
}

}
