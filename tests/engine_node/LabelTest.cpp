/*
 * Checks labels that draw text with a font of the system and labels that put it together from a
 * bitmap font: their size, the fallback for letters a font lacks, and their picture and colour.
 * Sizes are read right after a change, whereas pictures need a frame and a GL context, and the
 * tests for them are skipped without one. Tests that set the shared fallback font clear it at
 * their end.
 */
#include "engine/node/Label.h"

#include "engine/draw/View.h"
#include "engine/node/Director.h"
#include "tests/support/GlContext.h"
#include "tests/support/Stage.h"
#include "tests/support/Surface.h"
#include "tests/support/TemporaryRoots.h"
#include "tests/support/TestFont.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// 20 pixels a line; "a" is 10 pixels wide.
constexpr char FONT[] = "common lineHeight=20\n"
                        "page id=0 file=\"page.png\"\n"
                        "char id=97 x=0 y=0 width=8 height=16 xoffset=1 yoffset=2 xadvance=10 page=0\n";

struct LabelTest : testing::Test {
    TemporaryRoots roots;

    LabelTest()
    {
        roots.put(roots.assets + "font.fnt", FONT);
        roots.put(roots.assets + "page.png", Image::create(16, 16)->png());
    }
    // Loaded fonts can outlast the labels, and the next test writes its files anew under the same
    // names.
    ~LabelTest() override { BitmapFont::purge(); }
};

}

TEST_F(LabelTest, TheSizeFollowsTheTextAtOnce)
{
    // The casts give both labels one type, which the list in braces needs.
    for (Label* label : {static_cast<Label*>(TextLabel::create("剣", TEST_FONT, 20)),
             static_cast<Label*>(BitmapLabel::create("a", "font.fnt"))}) {
        const auto size = [&] { return as<Node>(label)->contentSize(); };
        const Size one = size();
        EXPECT_GT(one.width, 0);
        // The text becomes two lines, the old one and the old one twice. For the bitmap "a" of 10
        // by 20 that makes 20 by 40.
        label->setText(label->text() + "\n" + label->text() + label->text());
        EXPECT_EQ((Size{2 * one.width, 2 * one.height}), size());
        label->setText("");
        EXPECT_EQ(Size(), size());
    }
}

TEST_F(LabelTest, TrailingBlanksWidenADialog)
{
    auto* label = TextLabel::create("剣", TEST_FONT, 20);
    const float width = label->contentSize().width;
    // The two blanks are full-width spaces, each as wide as the letter, so three widths are
    // expected.
    label->setText("剣　　");
    EXPECT_EQ(3 * width, label->contentSize().width);
}

TEST_F(LabelTest, TheSystemsFontStepsInForWhatABitmapFontLacks)
{
    textRenderer::setFallbackFont(TEST_FONT);
    auto* label = BitmapLabel::create("a鬱a", "font.fnt");
    // The two "a" take 10 each and the letter from the fallback font about 17. The height stays
    // the 20 of the bitmap font's line.
    EXPECT_NEAR(20 + 17, label->contentSize().width, 1.5);
    EXPECT_EQ(20, label->contentSize().height);
    // Neither the emoji nor the tab takes up any width, which leaves the two "a" with 20.
    label->setText("a\U0001F600\ta");
    EXPECT_EQ(20, label->contentSize().width);
    textRenderer::setFallbackFont("");
}

TEST_F(LabelTest, ABitmapLabelSkipsWhatNoFontHasAndWraps)
{
    auto* label = BitmapLabel::create("a剣a", "font.fnt");
    EXPECT_EQ((Size{20, 20}), label->contentSize());
    label->setText("剣aaa剣");
    // Two "a" make 20 and fit into 25, a third would make 30. It moves to a second line, and two
    // lines of 20 give the height of 40.
    label->setWidthLimit(25);
    EXPECT_LE(label->contentSize().width, 25);
    EXPECT_EQ(40, label->contentSize().height);
    label->setFont("missing.fnt");
    EXPECT_EQ(Size(), label->contentSize());
}

TEST_F(LabelTest, TheGamesPictureStaysUntilTheNextText)
{
    GlContext gl;
    if (!gl)
        GTEST_SKIP() << "no GL context on this machine";
    Stage stage;
    auto* label = TextLabel::create("剣", TEST_FONT, 20);
    stage.add(label);
    stage.frames();
    const Ref<Texture> drawn = label->texture();
    ASSERT_TRUE(drawn);
    const Size size = label->contentSize();

    const Ref<Texture> canvas = Texture::create(Image::create(64, 32));
    label->showWhole(canvas);
    // A new font size must not bring the text's own picture back while a given one is shown.
    label->setFontSize(30);
    stage.frames();
    EXPECT_EQ(canvas, label->texture());
    EXPECT_EQ(canvas->size(), label->contentSize());

    label->setTexture(nullptr);
    gl.lose();
    gl.renew();
    stage.frames();
    EXPECT_FALSE(label->texture());

    label->setFontSize(20);
    // The text is the same as before, yet setting it ends the hold of the given picture. The size
    // is right at once, the texture after a frame.
    label->setText("剣");
    EXPECT_EQ(size, label->contentSize());
    stage.frames();
    EXPECT_TRUE(label->texture());
    EXPECT_EQ(size, label->contentSize());
}

TEST_F(LabelTest, AFontOfInkDrawsItsOwnAndItsSpareLettersDark)
{
    GlContext gl;
    if (!gl)
        GTEST_SKIP() << "no GL context on this machine";
    Stage stage;
    Director::shared().setWatched(true);
    Image* const white = Image::create(64, 64);
    // A solid letter has no gaps or soft edges at the point that is measured, so the pixel shows
    // the label's colour alone.
    std::fill_n(white->pixels(), white->byteCount(), 255);
    roots.put(roots.assets + "white.png", white->png());
    roots.put(roots.assets + "ink.fnt",
        "common lineHeight=60 ink=1\npage id=0 file=\"white.png\"\nchar id=97 width=60 height=60 xadvance=60\n");
    textRenderer::setFallbackFont(TEST_FONT);
    auto* const label = BitmapLabel::create("", "ink.fnt");
    label->setPosition(100, 100);
    stage.add(label);

    // A font with ink=1 does not draw the given colour as it is: full red comes out as 160.
    const struct {
        Colour given, drawn;
    } cases[] = {{WHITE, {36, 32, 72}}, {{255, 0, 0}, {160, 0, 0}}, {{255, 255, 0}, {160, 60, 0}}};
    // The font has "a" but not the square, which comes from the fallback font and is solid where
    // the pixel is read. Both must get the same colour.
    for (const char* const letter : {"a", "■"}) {
        for (const auto& [given, drawn] : cases) {
            label->setText(letter);
            label->setColor(given);
            stage.frames();
            EXPECT_EQ(drawn, colourAt({100, 100})) << letter;
        }
    }
    textRenderer::setFallbackFont("");
}
