/*
 * Draws coloured and textured quads through the shared Renderer and reads single points back to
 * check clips, stencils, texture formats and the count of draw calls. Tests on the fixture start
 * with a frame already begun and are skipped where there is no GL context. The last test needs no
 * context, since it looks at the grouping of quads and not at pixels. Clips and stencils are
 * stacks, so each push or begin is paired with its pop.
 */
#include "engine/draw/Renderer.h"
#include "engine/draw/View.h"
#include "tests/support/GlContext.h"
#include "tests/support/Surface.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// NOTHING is opaque black because at() reports each pixel with alpha 255, an untouched one
// included.
constexpr ColourAlpha RED{255, 0, 0, 255}, GREEN{0, 255, 0, 255}, NOTHING{0, 0, 0, 255};

// The corners run lower left, lower right, upper left, upper right. The second texture coordinate
// is 1 at the bottom and 0 at the top, so the first row of a picture is drawn uppermost.
Quad quadOver(const Rect& area, ColourAlpha colour = {})
{
    return {{area.minX(), area.minY(), colour, 0, 1}, {area.maxX(), area.minY(), colour, 1, 1},
        {area.minX(), area.maxY(), colour, 0, 0}, {area.maxX(), area.maxY(), colour, 1, 0}};
}

void fill(const Rect& area, ColourAlpha colour)
{
    Renderer::shared().draw(quadOver(area, colour), nullptr, BLEND_PREMULTIPLIED, Shader::colour);
}

// Copies four bytes from the address of r, which relies on r, g, b and a lying next to each other
// in that order.
Texture* plainTexture(int side, ColourAlpha colour)
{
    Image* image = Image::create(side, side);
    for (int i = 0; i < side * side; ++i)
        std::copy_n(&colour.r, 4, image->pixels() + 4 * i);
    return Texture::create(image);
}

// A surface of 640 × 960 pixels over 320 × 480 points.
class RendererTest : public testing::Test {
protected:
    void SetUp() override
    {
        // GTEST_SKIP leaves SetUp at once, so no frame is begun and the test body does not run.
        if (!m_gl)
            GTEST_SKIP() << "no GL context on this machine";
        begin();
    }

    void begin() { m_renderer.beginFrame(Matrix4::orthographic(0, 320, 0, 480, -1, 1)); }

    ColourAlpha at(float x, float y)
    {
        const auto [r, g, b] = colourAt({x, y});
        return {r, g, b, 255};
    }

    GlContext m_gl;
    Renderer& m_renderer = Renderer::shared();
};

}

namespace engine {

// It stands in namespace engine, outside the unnamed one, because gtest finds it through the
// namespace of ColourAlpha. The int casts print numbers where a uint8_t would appear as a
// character.
static std::ostream& operator<<(std::ostream& out, ColourAlpha colour)
{
    return out << '(' << int{colour.r} << ", " << int{colour.g} << ", " << int{colour.b} << ", " << int{colour.a}
               << ')';
}

}

TEST_F(RendererTest, ClipsAreCutByThoseAroundThem)
{
    m_renderer.pushClip({0, 0, 100, 100});
    // This clip alone would reach to 150, but within the outer one only 50 to 100 is left. That is
    // why (125, 75) must stay untouched.
    m_renderer.pushClip({50, 50, 100, 100});
    fill({0, 0, 320, 480}, RED);
    m_renderer.popClip();
    EXPECT_EQ(RED, at(75, 75));
    EXPECT_EQ(NOTHING, at(25, 25));
    EXPECT_EQ(NOTHING, at(125, 75));

    // It shares no point with the outer clip. The empty result must let nothing through, rather
    // than count as no clip at all.
    m_renderer.pushClip({200, 200, 10, 10});
    fill({0, 0, 320, 480}, GREEN);
    m_renderer.popClip();
    m_renderer.popClip();
    EXPECT_EQ(NOTHING, at(205, 205));
    fill({0, 0, 320, 480}, GREEN);
    EXPECT_EQ(GREEN, at(205, 205));
}

TEST_F(RendererTest, StencilsNestAndLeaveNothingBehind)
{
    // The second round repeats everything on the same renderer, so a stencil left over from the
    // first would show.
    for (int round = 0; round < 2; ++round) {
        begin();
        // What is drawn from here to useStencil() makes the shape and is not seen: (25, 25) stays
        // black although red covers it twice.
        m_renderer.beginStencil();
        fill({0, 0, 100, 100}, RED);
        fill({0, 0, 60, 60}, RED); // Twice in the shape counts once.
        m_renderer.useStencil();
        m_renderer.beginStencil();
        fill({50, 50, 100, 100}, RED);
        m_renderer.useStencil();
        // Green appears only where both shapes overlap, from 50 to 100. (55, 55) was covered twice
        // in the outer shape and (75, 75) once, and they must come out alike.
        fill({0, 0, 320, 480}, GREEN);
        m_renderer.popStencil();
        EXPECT_EQ(GREEN, at(55, 55));
        EXPECT_EQ(GREEN, at(75, 75));
        EXPECT_EQ(NOTHING, at(25, 25));
        EXPECT_EQ(NOTHING, at(125, 125));

        // A second inner stencil after the first was popped. It must not inherit that shape, which
        // excludes (5, 5), but still lies inside the outer one.
        m_renderer.beginStencil();
        fill({0, 0, 10, 10}, RED);
        m_renderer.useStencil();
        fill({0, 0, 320, 480}, RED);
        m_renderer.popStencil();
        EXPECT_EQ(RED, at(5, 5));
        EXPECT_EQ(GREEN, at(75, 75)) << "the first inner stencil still holds";
        m_renderer.popStencil();
        fill({150, 150, 10, 10}, RED);
        EXPECT_EQ(RED, at(155, 155));
    }
}

TEST_F(RendererTest, AClearPartOfAPictureIsNoPartOfTheStencil)
{
    m_renderer.beginStencil();
    m_renderer.draw(quadOver({0, 0, 100, 100}), plainTexture(4, {0, 0, 0, 0}), BLEND_PREMULTIPLIED);
    // This picture is as black as the background but opaque: alpha decides what belongs to the
    // shape, not colour.
    m_renderer.draw(quadOver({100, 0, 100, 100}), plainTexture(4, {0, 0, 0, 255}), BLEND_PREMULTIPLIED);
    m_renderer.useStencil();
    fill({0, 0, 320, 480}, GREEN);
    m_renderer.popStencil();
    EXPECT_EQ(NOTHING, at(50, 50));
    EXPECT_EQ(GREEN, at(150, 50));
}

TEST_F(RendererTest, APictureLooksTheSameInEveryFormatAndAfterTheContextWasLost)
{
    constexpr ColourAlpha COLOUR{255, 0, 255, 255}; // No format rounds it.
    std::vector<Ref<Texture>> textures;
    for (const PixelFormat format : {PixelFormat::rgba8888, PixelFormat::rgb888, PixelFormat::rgb565,
             PixelFormat::rgba5551, PixelFormat::rgba4444}) {
        // Textures made while the scope lives take its format, so it has to enclose
        // plainTexture().
        const DefaultFormatScope scope(format);
        textures.push_back(plainTexture(3, COLOUR));
    }

    for (const bool lost : {false, true}) {
        // The second pass draws the same Texture objects in a renewed context. The test only
        // begins a new frame; the textures must bring back their contents themselves.
        if (lost) {
            m_gl.lose();
            m_gl.renew();
            begin();
        }
        for (size_t i = 0; i < textures.size(); ++i)
            m_renderer.draw(quadOver({i * 20.0f, 0, 20, 20}), textures[i], BLEND_PREMULTIPLIED);
        for (size_t i = 0; i < textures.size(); ++i)
            EXPECT_EQ(COLOUR, at(i * 20.0f + 10, 10)) << "format " << static_cast<int>(textures[i]->format());
    }
}

TEST(Renderer, DrawsTogetherWhatSharesTextureShaderAndBlendAlsoWithoutAContext)
{
    Renderer& renderer = Renderer::shared();
    const Ref<Texture> one = plainTexture(4, RED), other = plainTexture(4, GREEN);
    const Quad quad = quadOver({0, 0, 10, 10});
    const std::vector<Quad> many(40000, quad);

    renderer.beginFrame(Matrix4());
    renderer.draw(quad, one, BLEND_PREMULTIPLIED);
    renderer.draw(quad, one, BLEND_PREMULTIPLIED);
    renderer.draw(quad, other, BLEND_PREMULTIPLIED);
    renderer.draw(quad, other, BLEND_ADD);
    // It shares everything with the first two quads but cannot join them, since other quads lie
    // between and the order of drawing must hold. The five quads thus take 2 + 1 + 1 + 1, four
    // calls.
    renderer.draw(quad, one, BLEND_PREMULTIPLIED);
    renderer.endFrame();
    EXPECT_EQ(4, renderer.drawCalls());

    renderer.beginFrame(Matrix4());
    // 40000 quads fill two calls of 16384 and leave 7232 for a third. The two calls reported by
    // countDrawCalls() are added to these, and nothing is carried over from the frame before.
    renderer.draw(many, one, BLEND_PREMULTIPLIED);
    renderer.beginOwnDrawing();
    renderer.countDrawCalls(2);
    renderer.endFrame();
    EXPECT_EQ(3 + 2, renderer.drawCalls()) << "a call takes 16384 quads";
}
