/*
 * Checks what a sprite keeps and what it changes when its texture, file, frame or colour is set,
 * and which sprites a batch takes in. Position and size are read through the sprite itself;
 * texture coordinates and corner colours are read from its quad through a small subclass. The
 * textures are made in memory, apart from one file put into a temporary folder.
 */
#include "engine/node/Sprite.h"

#include "tests/support/TemporaryRoots.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A texture's corners can be looked at as a subclass sees them.
struct OpenSprite : Sprite {
    const Quad& quad() const { return m_quad; }
};

Texture* texture(int width, int height)
{
    return Texture::create(Image::create(width, height));
}

}

TEST(Sprite, AnotherTextureLeavesTheRectangleAlone)
{
    const auto* sprite = Sprite::create(texture(100, 100), Rect(10, 20, 30, 40));
    const_cast<Sprite*>(sprite)->setTexture(texture(200, 200));
    EXPECT_EQ(Rect(10, 20, 30, 40), sprite->textureRect());
    EXPECT_EQ((Size{30, 40}), sprite->contentSize());
}

TEST(Sprite, AMissingFileChangesNothing)
{
    const TemporaryRoots roots;
    EXPECT_FALSE(Sprite::create("missing.png"));
    auto* sprite = Sprite::create(texture(10, 10));
    const Texture* before = sprite->texture();
    // A failed load must leave the old texture in place instead of an empty sprite.
    EXPECT_FALSE(sprite->setFile("missing.png"));
    EXPECT_EQ(before, sprite->texture());

    roots.put(roots.assets + "there.png", Image::create(8, 6)->png());
    sprite->setPosition(5, 5);
    EXPECT_TRUE(sprite->setFile("there.png"));
    // A new file brings its full size along, while the position stays.
    EXPECT_EQ((Size{8, 6}), sprite->contentSize());
    EXPECT_EQ((Point{5, 5}), sprite->position());
}

TEST(Sprite, AFrameKeepsTheRoomOfItsCutBorders)
{
    // Of 40 × 20, the right part of 10 × 20 was kept.
    SpriteFrame* frame = SpriteFrame::create(texture(100, 100), {50, 0, 10, 20}, {15, 0}, {40, 20});
    auto* sprite = create<OpenSprite>();
    sprite->setFrame(frame);
    EXPECT_EQ((Size{40, 20}), sprite->contentSize());
    // The kept part is centred in the full size and then moved by its offset: (40 - 10) / 2 + 15 =
    // 30. Its left edge in the texture is 50 / 100 = 0.5.
    EXPECT_EQ(30, sprite->quad().bottomLeft.x);
    EXPECT_EQ(0.5f, sprite->quad().bottomLeft.u);
    sprite->setFlipX(true);
    // Flipping mirrors the part within the full 40 points, not within its own 10: 40 - 30 - 10 =
    // 0. The left corner now shows the part's right edge, 60 / 100 = 0.6.
    EXPECT_EQ(0, sprite->quad().bottomLeft.x);
    EXPECT_EQ(0.6f, sprite->quad().bottomLeft.u);
}

TEST(Sprite, CornersTakeTheColourAsThePictureNeedsIt)
{
    auto* sprite = create<OpenSprite>();
    sprite->setTexture(texture(10, 10));
    sprite->setColor({200, 100, 0});
    sprite->setOpacity(51);
    // Opacity 51 is a fifth of 255, and the colour is multiplied by it: 200 becomes 40 and 100
    // becomes 20.
    EXPECT_EQ((ColourAlpha{40, 20, 0, 51}), sprite->quad().topRight.colour);
    sprite->setOpacityModifyRGB(false);
    EXPECT_EQ((ColourAlpha{200, 100, 0, 51}), sprite->quad().topRight.colour);
}

TEST(BatchNode, TakesSpritesOfItsPicture)
{
    Texture* sheet = texture(10, 10);
    auto* batch = BatchNode::create(sheet);
    Sprite *sprite = Sprite::create(sheet), *other = Sprite::create(texture(10, 10));
    batch->addChild(Sprite::create(sheet));
    batch->addChild(sprite);
    batch->addChild(other);
    EXPECT_EQ(batch, sprite->batch());
    EXPECT_EQ(1, sprite->batchIndex());
    // The texture must be the same object; one of equal size isn't enough, and such a child gets
    // no place in the batch.
    EXPECT_EQ(-1, other->batchIndex());
}
