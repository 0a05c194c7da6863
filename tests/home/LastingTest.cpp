#include "engine/draw/Texture.h"
#include "tests/phone/MenuScreens.h"
#include "tests/phone/Playing.h"

using Lasting = Playing;

TEST_F(Lasting, TenRoundsThroughTheMenusLeaveNoMoreAliveThanOne)
{
    const auto aliveAfterARound = [&] {
        for (const std::string screen : MENU_SCREENS)
            EXPECT_TRUE(play("open " + screen));
        EXPECT_TRUE(play("open CCBSceneShop\n wait 1"));
        engine::TextureCache::shared().removeUnused(); // Each visit of my page shows another card.
        return std::pair(engine::liveObjects(), engine::Texture::countAlive());
    };
    const auto [objects, textures] = aliveAfterARound();
    for (int round = 2; round < 10; ++round)
        aliveAfterARound();
    EXPECT_THAT(aliveAfterARound(), testing::Pair(objects, textures));
}
