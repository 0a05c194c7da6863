#include "ccb/CCBSceneNames.h"
#include "engine/draw/Texture.h"
#include "tests/phone/Playing.h"

// The screens that need nothing of the one before them.
static constexpr const char* MENU_SCREENS[] = {SCENE_MYPAGE, SCENE_QUEST, SCENE_WARRIOR, SCENE_TEAM, SCENE_WARRIOR_BOX,
    SCENE_WARRIOR_SELL, SCENE_POWER_UP_BASE_SELECT, SCENE_EVOLUTION_BASE_SELECT, SCENE_GACHA, SCENE_GACHA_FRIEND,
    SCENE_RING, SCENE_SHOP, SCENE_SHOP_GEM, SCENE_FRIENDS, SCENE_FRIENDS_LIST, SCENE_FRIENDS_MAILBOX, SCENE_GOODS_BOX,
    SCENE_ETC, SCENE_ETC_OPTION, SCENE_ETC_REFERENCE};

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
