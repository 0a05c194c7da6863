/*
 * Measures and draws text with a test font and checks that both agree, that missing characters and
 * fonts are dealt with, and that several threads can draw at once. Measuring gives a size, drawing
 * an image, or nothing when there is nothing to show. Alignment is judged by the columns of the
 * image that aren't transparent. The same test font is set as the fallback before each test.
 */
#include "engine/text/TextRenderer.h"

#include "engine/core/Log.h"
#include "tests/support/TestFont.h"

#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

class TextRendererTest : public testing::Test {
protected:
    void SetUp() override { textRenderer::setFallbackFont(TEST_FONT); }
};

// The first and the last column that shows anything.
std::pair<int, int> inkOf(const Image& image)
{
    // An image without ink gives its width and -1, a first column that lies behind the last. Only
    // the fourth byte of a pixel, its alpha, is looked at.
    int first = image.width(), last = -1;
    for (int i = 0; i < image.width() * image.height(); ++i)
        if (image.pixels()[4 * i + 3] > 0) {
            first = std::min(first, i % image.width());
            last = std::max(last, i % image.width());
        }
    return {first, last};
}

}

TEST_F(TextRendererTest, MeasuringAgreesWithDrawingToThePixel)
{
    const struct {
        const char* text;
        float size;
        Size box;
    } cases[] = {
        {"ランク:\n現在のEXP:", 24, {}},
        {"jgpq 1,234,567", 25.5f, {}},
        {"通信のタイミングによって、内容が異なる場合があります。", 20, {201, 0}},
        {"選択中", 28, {100, 33}},
        {"\n", 20, {}},
        {"　", 20, {}},
    };
    for (const auto& c : cases) {
        const Image* image = textRenderer::render(c.text, TEST_FONT, c.size, c.box);
        // A lone line break and a lone wide space show no ink but still have to give an image.
        ASSERT_TRUE(image) << c.text;
        const Size size = textRenderer::measure(c.text, TEST_FONT, c.size, c.box);
        // An image has whole pixels, so this exact comparison also demands that the measured size
        // is whole.
        EXPECT_EQ(size.width, image->width()) << c.text;
        EXPECT_EQ(size.height, image->height()) << c.text;
    }
}

TEST_F(TextRendererTest, OneByOneCharactersTakeTheRoomOfTheWholeText)
{
    const std::string text = "「Lv.99」の報酬　";
    float width = 0;
    // Goes from character to character by the length of each in UTF-8, as a cut inside one would
    // leave broken bytes. The sum must match exactly, so in this text no character may change the
    // room of its neighbour.
    for (size_t at = 0; at < text.size(); at += utf8::step(text, at))
        width += textRenderer::measure(std::string_view(text).substr(at, utf8::step(text, at)), TEST_FONT, 23).width;
    EXPECT_EQ(width, textRenderer::measure(text, TEST_FONT, 23).width);
}

TEST_F(TextRendererTest, WhatCannotBeShownIsLeftOut)
{
    constexpr char UNKNOWN[] = "\xF0\x9F\x90\x89"; // a dragon that the font lacks
    EXPECT_FALSE(textRenderer::render("", TEST_FONT, 20));
    EXPECT_FALSE(textRenderer::render(UNKNOWN, TEST_FONT, 20));
    EXPECT_EQ(Size(), textRenderer::measure("", TEST_FONT, 20, {100, 50}));
    // The character that the font lacks takes no room and leaves no substitute between its
    // neighbours.
    EXPECT_EQ(textRenderer::measure("勇者", TEST_FONT, 20),
        textRenderer::measure(std::string("勇") + UNKNOWN + "者", TEST_FONT, 20));
}

TEST_F(TextRendererTest, AlignsInsideItsBox)
{
    const struct {
        Align align;
        // The two characters take 40 of the 200 columns. Centred, they start at (200 - 40) / 2 =
        // 80; on the right, at 200 - 40 = 160. The last column given here is the first one beyond
        // the text.
        int first, last;
    } cases[] = {{Align::left, 0, 40}, {Align::centre, 80, 120}, {Align::right, 160, 200}};
    for (const auto& c : cases) {
        const auto [first, last] = inkOf(*textRenderer::render("回復", TEST_FONT, 20, {200, 0}, c.align));
        EXPECT_GE(first, c.first);
        EXPECT_LT(last, c.last);
    }
}

TEST_F(TextRendererTest, AMissingFontIsLoggedOnceAndTheFallbackDraws)
{
    clearLog();
    const Size size = textRenderer::measure("勇者", "fonts/missing.ttf", 20);
    EXPECT_EQ(size, textRenderer::measure("勇者", "fonts/missing.ttf", 20));
    // The fallback is this very font, so a missing one must give the same size.
    EXPECT_EQ(size, textRenderer::measure("勇者", TEST_FONT, 20));
    EXPECT_EQ(1u, recentLog().size());
}

TEST_F(TextRendererTest, DrawsOnSeveralThreads)
{
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([i] {
            const PoolScope pool;
            for (int round = 0; round < 20; ++round) {
                // Each thread draws at a size of its own, from 12 to 15. The four characters are
                // as wide as the size, so the first thread expects 48 and the last 60, and a size
                // mixed up between threads would show.
                const float size = 12.0f + i;
                const Image* image = textRenderer::render("援軍選択", TEST_FONT, size);
                EXPECT_EQ(4 * size, image->width());
            }
        });
    for (std::thread& thread : threads)
        thread.join();
}
