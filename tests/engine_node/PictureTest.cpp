/*
 * Draws small node trees through a real GL context and compares the colours read back at chosen
 * points. The fixture builds its stage once it knows that there is a context, and its check runs
 * the stage's frames before it reads, so changes made to nodes just before are in the picture.
 * Places are in points with the origin at the lower left. The textures are red with one blue
 * corner, which shows how a picture was stretched, flipped or cut.
 */
#include "engine/draw/Renderer.h"
#include "engine/node/Director.h"
#include "engine/node/Label.h"
#include "engine/node/NineSlice.h"
#include "engine/node/Shapes.h"
#include "tests/support/GlContext.h"
#include "tests/support/Stage.h"
#include "tests/support/Surface.h"
#include "tests/support/TemporaryRoots.h"
#include "tests/support/TestFont.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr Colour RED{255, 0, 0}, BLUE{0, 0, 255};

// Red with a blue corner of 10 × 10 points at the upper left.
Texture* markedTexture(int points)
{
    Image* image = Image::create(2 * points, 2 * points);
    for (int i = 0; i < 4 * points * points; ++i) {
        // Pixels are counted row by row, so i % width is the column and i / width the row. Two
        // pixels make a point, hence 20 pixels for 10 points.
        const bool marked = i % (2 * points) < 20 && i / (2 * points) < 20;
        const ColourAlpha pixel = marked ? ColourAlpha{0, 0, 255, 255} : ColourAlpha{255, 0, 0, 255};
        std::copy_n(&pixel.r, 4, image->pixels() + 4 * i);
    }
    return Texture::create(image);
}

struct PictureTest : testing::Test {
    GlContext gl;
    // Empty until SetUp has found a context. Declared after gl, so it is destroyed while the
    // context still exists.
    std::optional<Stage> stage;

    void SetUp() override
    {
        // The skip returns from SetUp at once and the test's body isn't run, so the tests may use
        // the stage without asking whether it is there.
        if (!gl)
            GTEST_SKIP() << "no GL context on this machine";
        stage.emplace();
        Director::shared().setWatched(true);
    }

    void expect(std::initializer_list<std::pair<Point, Colour>> colours)
    {
        stage->frames();
        for (const auto& [place, colour] : colours)
            EXPECT_EQ(colour, colourAt(place)) << place.x << ", " << place.y;
    }
};

}

TEST_F(PictureTest, TheCornersOfANineSliceKeepTheirSize)
{
    Texture* texture = markedTexture(30);
    auto* slice = NineSlice::create(SpriteFrame::create(texture, Rect({}, texture->size())));
    slice->setAnchor({0, 0});
    slice->setPreferredSize({200, 100});
    stage->add(slice);
    // The blue corner covers x from 0 to 10 and y from 90 to 100, just as large as in the 30-point
    // texture. Had it been stretched with the rest, (15, 95) would be blue too.
    expect({{{5, 95}, BLUE}, {{5, 85}, RED}, {{15, 95}, RED}, {{195, 5}, RED}, {{205, 5}, BLACK}});
    // Two corners of 10 points don't fit into a width of 10, so they have to shrink: blue ends
    // somewhere between 3 and 7.
    slice->setPreferredSize({10, 100});
    expect({{{3, 95}, BLUE}, {{7, 95}, RED}});

    slice->setPreferredSize({200, 100});
    slice->setFlipX(true);
    expect({{{5, 95}, RED}, {{195, 95}, BLUE}});
    slice->setFlipY(true);
    expect({{{195, 95}, RED}, {{195, 5}, BLUE}});

    auto* lighter = NineSlice::create(slice->frame());
    lighter->setPreferredSize({400, 400});
    lighter->setBlend(BLEND_ADD);
    stage->add(lighter);
    // The second slice adds its red to the blue that the flips have brought to this place.
    expect({{{195, 5}, {255, 0, 255}}});
}

TEST_F(PictureTest, AClipShowsItsChildrenInsideItsStencil)
{
    auto* stencil = DrawNode::create();
    const Point triangle[] = {{0, 0}, {100, 0}, {0, 100}};
    stencil->polygon(triangle, {255, 255, 255, 255});
    auto* clip = ClipNode::create(stencil);
    clip->setPosition(100, 100);
    // 50 points scaled by 10 reach far beyond the triangle, so a black point inside that area is
    // the stencil's doing.
    Sprite* sprite = Sprite::create(markedTexture(50));
    sprite->setScale(10);
    clip->addChild(sprite);
    stage->add(clip);
    // Seen from the clip, (190, 190) is (90, 90), beyond the slanted side where x + y = 100, and
    // (90, 110) lies left of the triangle.
    expect({{{110, 110}, RED}, {{190, 190}, BLACK}, {{90, 110}, BLACK}});
    // Without a stencil the clip shows nothing, rather than its children uncut.
    clip->setStencil(nullptr);
    expect({{{110, 110}, BLACK}});
}

TEST_F(PictureTest, ALostContextComesBackWithTheSamePicture)
{
    const TemporaryRoots roots;
    roots.put(roots.assets + "file.png", Image::create(8, 8, false)->png());
    // The three nodes get their pictures from different sources: drawn text, an image made in
    // memory and a file. Each has to come back by its own way.
    auto* label = TextLabel::create("剣", TEST_FONT, 40);
    label->setPosition(100, 100);
    auto* sprite = Sprite::create(markedTexture(50));
    sprite->setPosition(200, 300);
    stage->add(label);
    stage->add(sprite);
    stage->add(Sprite::create("file.png"));
    stage->frames();
    const Ref<Image> before = Renderer::shared().readPixels();
    gl.lose();
    // Frames also have to run while the context is gone.
    stage->frames();
    gl.renew();
    stage->frames();
    EXPECT_LE(difference(*before, *Renderer::shared().readPixels()), 1);
    // The cache is shared, so nothing from this test's temporary folder is left in it for later
    // tests.
    TextureCache::shared().removeAll();
}

TEST_F(PictureTest, AFadeDarkensTheOldPictureAndThenShowsTheNewOne)
{
    const auto sceneWith = [](Colour colour) {
        Sprite* sprite = Sprite::create(markedTexture(50));
        sprite->setScale(20);
        sprite->setColor(colour);
        auto* scene = Scene::create();
        scene->addChild(sprite);
        return scene;
    };
    const Point middle{160, 240};
    Director::shared().replace(sceneWith({200, 0, 0}));
    stage->frames();
    Director::shared().replace(sceneWith({100, 0, 0}), 0.2f);
    stage->frames();
    EXPECT_EQ((Colour{200, 0, 0}), colourAt(middle));
    // The fade takes 0.2 s, half for each scene. After 0.05 s the old 200 is down to 100, at 0.1 s
    // the screen is black, at 0.15 s the new 100 is at 50, and at 0.2 s it is fully there.
    for (const int red : {100, 0, 50, 100}) {
        stage->seconds(0.05);
        EXPECT_NEAR(red, colourAt(middle).r, 1);
    }
    EXPECT_FALSE(Director::shared().isFading());
}
