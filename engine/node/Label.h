#pragma once

#include "engine/node/Sprite.h"
#include "engine/text/BitmapFont.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/TextRenderer.h"

#include <map>
#include <string>
#include <string_view>

namespace engine {

// What all labels share. "\n" breaks lines. The content size is right as soon as a setter returns; an empty text
// measures (0, 0), and trailing blanks count.
class Label {
public:
    virtual ~Label() = default;
    virtual void setText(std::string_view text) = 0;
    virtual const std::string& text() const = 0;
    virtual void setAlign(Align align) = 0;
    virtual Align align() const = 0;
    virtual void setLabelColor(Colour colour) = 0;
};

// Text in a TrueType font. Its picture is made at the first drawing, not at each setter.
class TextLabel : public Sprite, public Label {
public:
    static TextLabel* create(std::string_view text = {}, std::string_view font = {}, float size = 12, Size box = {},
        Align align = Align::centre, VerticalAlign vertical = VerticalAlign::top);

    void setText(std::string_view text) override;
    const std::string& text() const override { return m_text; }
    void setAlign(Align align) override;
    Align align() const override { return m_align; }
    void setLabelColor(Colour colour) override { setColor(colour); }

    void setFont(std::string_view file);
    const std::string& font() const { return m_font; }
    void setFontSize(float size);
    float fontSize() const { return m_fontSize; }
    // (0, 0) for the text's own size; a width wraps, a height cuts.
    void setBox(Size box);
    Size box() const { return m_box; }
    void setVerticalAlign(VerticalAlign align);
    VerticalAlign verticalAlign() const { return m_vertical; }

    // The game may put a picture of its own in place of the text's, or none. The next setText() draws the text again.
    void setTexture(Texture* texture) override;
    void draw() override;

private:
    enum class Picture : uint8_t { drawn, stale, replaced };

    void change();
    void drawText();

    std::string m_text, m_font;
    float m_fontSize = 12;
    Size m_box;
    Align m_align = Align::centre;
    VerticalAlign m_vertical = VerticalAlign::top;
    Picture m_picture = Picture::drawn;
};

// Text in a font of ready pictures; the system's font steps in for a letter that it lacks. Colour and opacity act on
// all glyphs.
class BitmapLabel : public Node, public Tinted, public Label {
public:
    static BitmapLabel* create(
        std::string_view text = {}, std::string_view font = {}, float widthLimit = 0, Align align = Align::left);
    BitmapLabel();

    void setText(std::string_view text) override;
    const std::string& text() const override { return m_text; }
    void setAlign(Align align) override;
    Align align() const override { return m_align; }
    void setLabelColor(Colour colour) override { setColor(colour); }

    virtual void setFont(std::string_view file);
    const std::string& font() const { return m_fontFile; }
    void setWidthLimit(float width); // 0: none

    void draw() override;

protected:
    void tintChanged() override { m_quadsStale = true; }

private:
    std::u32string characters() const; // those that can be drawn
    float advance(char32_t before, char32_t character) const;
    std::vector<TextLine> lines(const std::u32string& characters) const;
    void measure();
    void layOut();

    std::string m_text, m_fontFile;
    Ref<BitmapFont> m_font;
    float m_widthLimit = 0;
    Align m_align = Align::left;
    std::map<int, std::vector<Quad>> m_quads; // by the font's page
    bool m_quadsStale = true;
};

}
