#include "ccb/CCBSceneNames.h"
#include "ccb/PictureCaches.h"
#include "engine/draw/Texture.h"
#include "tests/phone/Playing.h"

// The screens that need nothing of the one before them.
static constexpr const char* MENU_SCREENS[] = {SCENE_MYPAGE, SCENE_QUEST, SCENE_WARRIOR, SCENE_TEAM, SCENE_WARRIOR_BOX,
    SCENE_WARRIOR_SELL, SCENE_POWER_UP_BASE_SELECT, SCENE_EVOLUTION_BASE_SELECT, SCENE_GACHA, SCENE_GACHA_FRIEND,
    SCENE_RING, SCENE_SHOP, SCENE_SHOP_GEM, SCENE_FRIENDS, SCENE_FRIENDS_LIST, SCENE_FRIENDS_MAILBOX, SCENE_GOODS_BOX,
    SCENE_ETC, SCENE_ETC_OPTION, SCENE_ETC_REFERENCE};

struct Lasting : Playing {
    // Objects and textures, on the empty screen after these lines
    std::pair<int, int> aliveAfter(const std::string& lines)
    {
        EXPECT_TRUE(play(lines + "\n open CCBSceneEmpty\n wait 1"));
        dropAllPictures(); // What the caches hold depends on the cards and enemies that chance has shown.
        return {engine::liveObjects(), engine::Texture::countAlive()};
    }
};

TEST_F(Lasting, TenRoundsThroughTheMenusLeaveNoMoreAliveThanOne)
{
    std::string round;
    for (const std::string screen : MENU_SCREENS)
        round += "open " + screen + "\n";
    const auto afterOne = aliveAfter(round);
    for (int i = 2; i < 10; ++i)
        aliveAfter(round);
    EXPECT_EQ(afterOne, aliveAfter(round));
}

TEST_F(Lasting, BattlesAndDrawsLeaveNothingBehind)
{
    const std::string round = R"(
        grant stamina 10
        grant friend-points 200
        open CCBSceneMypage
        tap pressedQuest:
        tap 家の前の原っぱ
        clear はじめの一歩
        open CCBSceneGachaFriend
        tap gacha_button_ok
        reach CCBSceneGachaFriendResult
        home)";
    aliveAfter(round); // with the stories and presents of a first time
    const auto afterTwo = aliveAfter(round);
    for (int i = 3; i < 5; ++i)
        aliveAfter(round);
    EXPECT_EQ(afterTwo, aliveAfter(round));
}
