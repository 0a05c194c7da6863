/*
 * Turns text into a texture as late as possible. Setters measure at once, so the content size is
 * current before anything is drawn, and mark the picture stale; draw() renders it when graphics
 * are ready. A texture set from outside replaces the text until the next setText().
 */
#include "engine/draw/View.h"
#include "engine/node/Label.h"

namespace engine {

TextLabel* TextLabel::create(
    std::string_view text, std::string_view font, float size, Size box, Align align, VerticalAlign vertical)
{
    auto* label = engine::create<TextLabel>();
    label->m_font = font;
    label->m_fontSize = size;
    label->m_box = box;
    label->m_align = align;
    label->m_vertical = vertical;
    label->setText(text);
    return label;
}

void TextLabel::setText(std::string_view text)
{
    if (m_picture != Picture::replaced && text == m_text)
        return;
    m_text = text;
    // Must come before change(), which returns at once while the picture counts as replaced.
    m_picture = Picture::stale;
    change();
}

void TextLabel::setAlign(Align align)
{
    m_align = align;
    change();
}

void TextLabel::setFont(std::string_view file)
{
    m_font = file;
    change();
}

void TextLabel::setFontSize(float size)
{
    m_fontSize = size;
    change();
}

void TextLabel::setBox(Size box)
{
    m_box = box;
    change();
}

void TextLabel::setVerticalAlign(VerticalAlign align)
{
    m_vertical = align;
    change();
}

void TextLabel::change()
{
    if (m_picture == Picture::replaced)
        return;
    m_picture = Picture::stale;
    const float scale = View::shared().contentScale();
    // Measured in pixels, kept in points: at scale 2 a font size of 20 is measured as 40, and a
    // width of 120 becomes 60.
    setContentSize(textRenderer::measure(m_text, m_font, m_fontSize * scale, m_box * scale) * (1 / scale));
}

void TextLabel::setTexture(Texture* texture)
{
    Sprite::setTexture(texture);
    m_picture = Picture::replaced;
}

void TextLabel::drawText()
{
    const float scale = View::shared().contentScale();
    const Image* image = textRenderer::render(m_text, m_font, m_fontSize * scale, m_box * scale, m_align, m_vertical);
    showWhole(image ? Texture::create(image) : nullptr);
    // Must follow showWhole(), whose call of setTexture() marks the picture as replaced.
    m_picture = Picture::drawn;
}

void TextLabel::draw()
{
    if (m_picture == Picture::stale && glState::ready())
        drawText();
    Sprite::draw();
}

}
