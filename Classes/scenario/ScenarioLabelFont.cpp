/*
 * Types a message onto a canvas image and hands that to a label as a texture. showString()
 * continues from the characters already drawn, and type() renders each one with the label's font
 * and copies it in at the pen position. The pen, the line height and the counts of shown
 * characters and bytes belong together, and clearString() resets them along with the pixels.
 */
#include "scenario/ScenarioLabelFont.h"

#include "engine/draw/View.h"

#include <algorithm>

using namespace engine;

static constexpr int PIXEL_BYTES = 4;

ScenarioLabelFont* ScenarioLabelFont::create(TextLabel* label, const ScenarioMessage& message, Size size)
{
    const Size pixels = size * View::shared().contentScale();
    // Without a usable size the whole message is rendered once just to get a canvas of fitting
    // size; reset() wipes those pixels before typing starts.
    Image* const canvas = size.width >= 1 && size.height >= 1
                              ? Image::create(static_cast<int>(pixels.width), static_cast<int>(pixels.height))
                              : createImage(label, message.text);
    if (!canvas)
        return nullptr;
    auto* const typewriter = engine::create<ScenarioLabelFont>();
    typewriter->m_label = label;
    typewriter->m_canvas = canvas;
    typewriter->reset(message);
    return typewriter;
}

void ScenarioLabelFont::showWhole(TextLabel* label, const ScenarioMessage& message)
{
    // For an empty text create() returns null, and this call is all that the label gets.
    label->showWhole(nullptr);
    if (ScenarioLabelFont* const typewriter = create(label, message))
        typewriter->showString(typewriter->length());
}

Image* ScenarioLabelFont::createImage(const TextLabel* label, std::string_view text)
{
    const float scale = View::shared().contentScale();
    return textRenderer::render(
        text, label->font(), label->fontSize() * scale, label->box() * scale, label->align(), label->verticalAlign());
}

void ScenarioLabelFont::reset(const ScenarioMessage& message)
{
    m_message = message;
    clearString();
}

void ScenarioLabelFont::clearString()
{
    std::fill_n(m_canvas->pixels(), m_canvas->byteCount(), 0);
    m_shownBytes = 0;
    m_shown = m_x = m_y = m_lineHeight = 0;
}

int ScenarioLabelFont::length() const
{
    return utf8::length(m_message.text);
}

bool ScenarioLabelFont::showString(int count)
{
    const std::string_view text = m_message.text;
    const int before = m_shown;
    // Characters and bytes advance side by side, because colours go by character and the text is
    // cut by byte. A line feed uses up a colour too, and characters beyond the list are white. A
    // smaller count takes nothing away; that needs clearString().
    for (; m_shown < count && m_shownBytes < text.size(); ++m_shown) {
        const size_t bytes = utf8::step(text, m_shownBytes);
        type(text.substr(m_shownBytes, bytes),
            m_shown < std::ssize(m_message.colours) ? m_message.colours[m_shown] : WHITE);
        m_shownBytes += bytes;
    }
    if (m_shown == before)
        return false;
    // Has to be alive while the texture is created, as it sets the format for that.
    const DefaultFormatScope sharp(PixelFormat::rgba8888);
    m_label->showWhole(Texture::create(m_canvas));
    return true;
}

void ScenarioLabelFont::type(std::string_view character, Colour colour)
{
    if (character == "\n") {
        m_y += static_cast<int>(m_lineHeight + m_lineSpacing * View::shared().contentScale());
        m_x = m_lineHeight = 0;
        return;
    }
    const Image* const glyph = createImage(m_label, character);
    if (!glyph)
        return;

    // Once the pen has passed the edge this is zero or negative, and the loops copy nothing.
    const int width = std::min(glyph->width(), m_canvas->width() - m_x);
    const int height = std::min(glyph->height(), m_canvas->height() - m_y);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Only the glyph's alpha is used; the colour comes from the message.
            const uint8_t alpha = glyph->pixels()[(y * glyph->width() + x) * PIXEL_BYTES + 3];
            uint8_t* pixel = m_canvas->pixels() + ((m_y + y) * m_canvas->width() + m_x + x) * PIXEL_BYTES;
            // Colours are stored multiplied by alpha: a channel of 200 at alpha 128 becomes 100.
            for (const int channel : {colour.r, colour.g, colour.b})
                *pixel++ = static_cast<uint8_t>(channel * alpha / 255);
            *pixel = alpha;
        }
    }
    // The pen moves by the full width even if the glyph was cut, so later characters stay outside
    // as well.
    m_x += glyph->width();
    m_lineHeight = std::max(m_lineHeight, glyph->height());
}
