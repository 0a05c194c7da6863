/*
 * Checks which picture a reward gets from its kind, serial id and file name, using small generated
 * images in temporary folders.
 */
#include "common/QNCommon.h"
#include "engine/draw/Texture.h"
#include "engine/node/Sprite.h"
#include "tests/support/TemporaryRoots.h"

#include <gtest/gtest.h>

// Pictures tell each other apart by their width.
TEST(RewardIcons, EveryKindHasAPictureOrTheDummy)
{
    TemporaryRoots roots;
    const std::pair<const char*, int> pictures[] = {{"images/thumbnailicon/thum_coin.png", 2},
        {"images/thumbnailicon/thum_gachaticket.png", 4}, {"images/thumbnailicon/gold.png", 6},
        {"character/icon/ch_21200000_icon.png", 8}, {"item/icon/it_000001_icon.png", 10},
        {"images/layout/ch_dummy_s.png", 12}};
    for (const auto& [name, width] : pictures)
        TemporaryRoots::put(roots.assets + name, engine::Image::create(width, 2)->png());

    const struct {
        int kind;
        const char *serialId, *file;
        // The serial id picks the file, as CH21200000 gives ch_21200000_icon.png. Where that file
        // is missing the dummy (12) appears, but kind 7 with an absent file name falls back to its
        // own ticket picture (4).
        float width;
    } cases[] = {{1, "", "", 2}, {4, "CH21200000", "", 8}, {4, "", "", 12}, {4, "CH9", "", 12}, {5, "IT000001", "", 10},
        {7, "", "", 4}, {7, "", "gold.png", 6}, {7, "", "none.png", 4}, {99, "", "", 12}};
    for (const auto& c : cases) {
        engine::Sprite* icon = QNCommon::getGoodIdThumbnailImg(c.kind, c.serialId, true, c.file);
        ASSERT_TRUE(icon) << c.kind;
        EXPECT_EQ(c.width, icon->texture()->pixelSize().width) << c.kind << c.serialId << c.file;
        EXPECT_EQ(engine::GREY, icon->getColor());
    }
    engine::TextureCache::shared().removeAll();
}
