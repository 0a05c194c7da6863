/*
 * Parses font descriptions given as text and checks the numbers that come out. The file counts in
 * pixels while the font answers in points, so the values are divided by the content scale that
 * holds during parsing. Descriptions without a usable line height or page give no font.
 */
#include "engine/text/BitmapFont.h"

#include "engine/draw/View.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(BitmapFont, GivesItsNumbersInPoints)
{
    View::shared().setContentScale(2);
    const BitmapFont* font = BitmapFont::parse("info face=\"Menu Font\" size=24\r\n"
                                               "common lineHeight=30 base=24 scaleW=512 scaleH=512 pages=1\r\n"
                                               "page id=0 file=\"menu 0.png\"\r\n"
                                               "chars count=1\r\n"
                                               "char id=21191 x=10   y=20 width=24 height=22 xoffset=-2 yoffset=3 "
                                               "xadvance=25 page=0 chnl=15\r\n"
                                               "kerning first=21191 second=65 amount=-3",
        "font/");
    // The scale is shared, so it goes back before the first ASSERT, which could leave the test
    // early. The font keeps the points worked out at scale 2: a line height of 30 has become 15.
    View::shared().setContentScale(1);
    ASSERT_TRUE(font);
    EXPECT_EQ(15, font->lineHeight());
    const BitmapFont::Glyph* glyph = font->glyph(U'勇');
    ASSERT_TRUE(glyph);
    EXPECT_EQ(Rect(5, 10, 12, 11), glyph->rect);
    EXPECT_EQ((Point{-1, 1.5f}), glyph->offset);
    EXPECT_EQ(12.5f, glyph->advance);
    EXPECT_EQ(-1.5f, font->kerning(U'勇', U'A'));
    // Kerning belongs to an ordered pair, so the reverse order has none.
    EXPECT_EQ(0, font->kerning(U'A', U'勇'));
    EXPECT_FALSE(font->glyph(U'者'));
}

TEST(BitmapFont, IsRefusedWithoutLinesOrPages)
{
    // In turn: nothing at all, no page, a page number far out of range, and a negative line
    // height.
    for (const char* text : {"", "common lineHeight=30", "common lineHeight=30\npage id=99999999 file=a.png",
             "common lineHeight=-1\npage id=0 file=a.png"})
        EXPECT_FALSE(BitmapFont::parse(text, "")) << text;
}
