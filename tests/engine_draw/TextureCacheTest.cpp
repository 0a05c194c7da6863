/*
 * Checks how pictures on disk become shared textures and sheets become sprite frames, and when the
 * caches let go of them. Each test writes its files into temporary roots, loads them by a name
 * relative to the search path and compares sizes, formats or identity. Both caches belong to the
 * process, so TearDown empties them. Whether an entry is unused depends on its references, which
 * is why the pool is drained before removeUnused().
 */
#include "engine/draw/FrameCache.h"
#include "engine/draw/GlState.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/View.h"
#include "tests/support/GlContext.h"
#include "tests/support/TemporaryRoots.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

class TextureCacheTest : public testing::Test {
protected:
    void SetUp() override
    {
        // With this path "enemy.png" finds pictures/enemy.png. At a content scale of 2, two pixels
        // make one point, so sizes in points are half those of the files.
        files::setSearchPaths({"pictures/"});
        View::shared().setContentScale(2);
    }
    // Search results, frames and textures would otherwise reach the next test through the shared
    // caches. The pool is drained last, to drop the references it still has to objects the caches
    // have just given up.
    void TearDown() override
    {
        FrameCache::shared().removeAll();
        m_cache.removeAll();
        View::shared().setContentScale(1);
        drainPool();
    }

    std::string putPicture(const char* name, int width, int height, bool alpha = true)
    {
        return TemporaryRoots::put(m_roots.assets + "pictures/" + name, Image::create(width, height, alpha)->png());
    }

    TemporaryRoots m_roots;
    TextureCache& m_cache = TextureCache::shared();
};

}

TEST_F(TextureCacheTest, APreloadedPictureIsFoundByItsShortNameUnderAnyDefaultFormat)
{
    const std::string path = putPicture("enemy.png", 20, 10);
    // rgba4444 takes two bytes a pixel, hence 20 × 10 × 2.
    DecodedPicture picture{std::vector<uint8_t>(20 * 10 * 2), 20, 10, PixelFormat::rgba4444, PixelFormat::rgba4444};
    // Added under the full path but looked up by the short name too, so both have to lead to the
    // same entry. The format is that of the preloaded picture, whatever the default is.
    const Texture* preloaded = m_cache.add(std::move(picture), path);
    EXPECT_EQ(preloaded, m_cache.load("enemy.png"));
    EXPECT_EQ(preloaded, m_cache.load(path));
    EXPECT_EQ(PixelFormat::rgba4444, preloaded->format());
    EXPECT_EQ((Size{10, 5}), preloaded->size());

    // This takes the entry out of the cache but does not destroy the texture, which is still read
    // below.
    m_cache.remove("enemy.png");
    EXPECT_EQ(0, m_cache.count());
    EXPECT_EQ((Size{20, 10}), preloaded->pixelSize()) << "whoever uses it keeps it";
}

TEST_F(TextureCacheTest, AnOpaquePictureAnswersTheFormatItWasAskedFor)
{
    putPicture("card.png", 4, 4, false);
    const struct {
        PixelFormat asked;
        // 16 pixels at three bytes are 48, at two bytes 32. For rgba4444 the texture keeps three
        // bytes a pixel and still answers with the format asked for.
        size_t bytes;
    } cases[] = {{PixelFormat::rgba8888, 48}, {PixelFormat::rgba4444, 48}, {PixelFormat::rgb565, 32}};
    for (const auto& c : cases) {
        // Without this the later rounds would get the texture of the first one, whatever format
        // they ask for.
        m_cache.removeAll();
        const DefaultFormatScope format(c.asked);
        const Texture* texture = m_cache.load("card.png");
        EXPECT_EQ(c.asked, texture->format());
        EXPECT_EQ(c.bytes, texture->byteCount());
    }
}

TEST_F(TextureCacheTest, WhatIsMissingDamagedOrTooLargeIsNull)
{
    TemporaryRoots::put(m_roots.assets + "pictures/damaged.png", "\x89PNG");
    // One pixel wider than a texture may be, and one pixel high to keep the file small.
    putPicture("large.png", glState::maxTextureSize() + 1, 1);
    for (const char* name : {"", "missing.png", "damaged.png", "large.png"})
        EXPECT_FALSE(m_cache.load(name)) << name;
    EXPECT_EQ(0, m_cache.count());
    // A failed load must not be remembered: the same name works as soon as the file exists.
    putPicture("missing.png", 1, 1);
    EXPECT_TRUE(m_cache.load("missing.png"));
}

TEST_F(TextureCacheTest, RemoveUnusedKeepsWhatSomebodyHolds)
{
    putPicture("held.png", 1, 1);
    putPicture("loose.png", 1, 1);
    const Ref<Texture> held = m_cache.load("held.png");
    m_cache.load("loose.png");
    // The pool still refers to both textures after loading. Until it is drained, loose.png would
    // count as used.
    drainPool();
    m_cache.removeUnused();
    EXPECT_EQ(held, m_cache.find("held.png"));
    EXPECT_FALSE(m_cache.find("loose.png"));
}

// Four origins are compared: a file, a preloaded picture, an image cached under a name that is no
// file here, and a texture outside the cache.
TEST_F(TextureCacheTest, EveryKindOfTextureLooksTheSameInANewContext)
{
    GlContext gl;
    if (!gl)
        GTEST_SKIP() << "no GL context on this machine";
    // Each fourth byte is an opaque alpha and the rest count up from first, wrapping at 256.
    // Different starting values make a mix-up of two textures visible.
    const auto coloured = [](uint8_t first) {
        Image* image = Image::create(8, 8);
        for (size_t i = 0; i < image->byteCount(); ++i)
            image->pixels()[i] = static_cast<uint8_t>(i % 4 == 3 ? 255 : first + i);
        return image;
    };
    const std::string file = TemporaryRoots::put(m_roots.assets + "pictures/file.png", coloured(0)->png());
    // The file holds the same pixels as the preloaded picture, so the result is the same whether
    // the texture comes back from memory or from disk.
    const std::string preloaded = TemporaryRoots::put(m_roots.assets + "pictures/early.png", coloured(60)->png());
    DecodedPicture early{coloured(60)->converted(PixelFormat::rgba8888), 8, 8};
    const std::vector<Ref<Texture>> textures = {m_cache.load("file.png"), m_cache.add(std::move(early), preloaded),
        m_cache.add(coloured(120), "gacha.zip/picture"), Texture::create(coloured(180))};

    const auto drawn = [&] {
        Renderer& renderer = Renderer::shared();
        // Four units across and one up, so each texture fills a quarter of the width.
        renderer.beginFrame(Matrix4::orthographic(0, 4, 0, 1, -1, 1));
        for (int i = 0; i < 4; ++i) {
            const float x = static_cast<float>(i);
            renderer.draw(Quad{{x, 0, {}, 0, 1}, {x + 1, 0, {}, 1, 1}, {x, 1, {}, 0, 0}, {x + 1, 1, {}, 1, 0}},
                textures[i], BLEND_PREMULTIPLIED);
        }
        renderer.endFrame();
        return renderer.readPixels()->converted(PixelFormat::rgb888);
    };
    const auto before = drawn();
    gl.lose();
    EXPECT_EQ(0u, textures[0]->name());
    gl.renew();
    EXPECT_EQ(before, drawn());

    // The second loss comes with the file gone. The picture cannot be read again, yet the texture
    // must get a name so that drawing with it still works.
    gl.lose();
    std::filesystem::remove(file);
    gl.renew();
    EXPECT_NE(0u, textures[0]->name()) << "clear, but there";
}

TEST_F(TextureCacheTest, ASheetGivesItsFramesInPoints)
{
    putPicture("battle.png", 64, 32);
    putPicture("other/parts.png", 64, 32);
    // The numbers are pixels and come out halved: x 8, y 4, 20 × 10 becomes Rect(4, 2, 10, 5).
    // coin.png gives no original size and gets its own, while cut.png has 30 × 40, which is 15 ×
    // 20 points.
    const auto sheet = [](const std::string& about) {
        return "<plist><dict>" + about + R"(<key>frames</key><dict>
            <key>coin.png</key><dict><key>x</key><integer>8</integer><key>y</key><integer>4</integer>
                <key>w</key><integer>20</integer><key>h</key><integer>10</integer></dict>
            <key>cut.png</key><dict><key>x</key><integer>0</integer><key>y</key><integer>0</integer>
                <key>w</key><integer>10</integer><key>h</key><integer>10</integer>
                <key>originalW</key><integer>30</integer><key>originalH</key><integer>40</integer>
                <key>offsetX</key><integer>-4</integer><key>offsetY</key><integer>6</integer></dict>
            </dict></dict></plist>)";
    };
    // Without metadata the picture is found by the name of the sheet, battle.png. The second sheet
    // names parts.png, which is looked for in the sheet's own folder.
    TemporaryRoots::put(m_roots.assets + "pictures/battle.plist", sheet(""));
    TemporaryRoots::put(m_roots.assets + "pictures/other/list.plist",
        sheet("<key>metadata</key><dict><key>textureFileName</key><string>parts.png</string></dict>"));

    FrameCache& frames = FrameCache::shared();
    for (const char* name : {"battle.plist", "other/list.plist"}) {
        frames.addSheet(name);
        const SpriteFrame* coin = frames.frame("coin.png");
        ASSERT_TRUE(coin) << name;
        EXPECT_EQ(Rect(4, 2, 10, 5), coin->rect());
        EXPECT_EQ((Size{10, 5}), coin->original());
        const SpriteFrame* cut = frames.frame("cut.png");
        EXPECT_EQ((Size{15, 20}), cut->original());
        EXPECT_EQ((Point{-2, 3}), cut->offset());

        const Ref<SpriteFrame> held = frames.frame("cut.png");
        // From here on only cut.png has an owner outside the cache, so removeUnused() takes
        // coin.png. The plain pointer coin must not be used any more.
        drainPool();
        frames.removeUnused();
        EXPECT_FALSE(frames.frame("coin.png"));
        frames.addSheet(name);
        EXPECT_TRUE(frames.frame("coin.png")) << "a sheet that lost frames can be added again";
        // Adding the sheet again fills the gap but leaves the frame somebody holds in place, so
        // the old pointer and the cache agree.
        EXPECT_EQ(held, frames.frame("cut.png"));
        // Both sheets use the same frame names, so the first must be gone before the second is
        // added.
        frames.removeAll();
    }
}
