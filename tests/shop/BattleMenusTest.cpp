/*
 * Plays through the menus that lie over a battle: the pause menu, giving up, and the gem shop that
 * opens from the question of the continue. The fixture enters a battle first, so each test begins
 * at the player's turn. Scripts tap by name and wait for words on the screen, and where the server
 * matters its own numbers are checked too. The last test needs no battle and works on a pop-up
 * alone.
 */
#include "ccb/parts/battle/CCBScenePartsPopMission.h"
#include "engine/io/Files.h"
#include "framework/QNSaveDataManager.h"
#include "tests/shop/Fighter.h"

using namespace engine;

namespace {

class BattleMenus : public Fighter {
protected:
    BattleMenus() { enterBattle(); }

    void openGemShop()
    {
        // The player starts with ten gems. Without them the continue cannot be paid, which is what
        // brings up the offer of the gem shop.
        ASSERT_TRUE(play("grant gems -10"));
        lose();
        ASSERT_TRUE(play(TO_SHOP));
    }
    // Starts at the question of the continue and ends at the question of the age, with half a
    // second for the dialog to settle before the next tap.
    static constexpr char TO_SHOP[] = "tap continue_yes\n tap none_stone_ok\n wait words 年齢確認\n wait 0.5\n";
};

TEST_F(BattleMenus, EveryPageOfThePauseMenuLeadsBackByItsButtonAndByTheKey)
{
    const struct {
        const char *open, *shows, *close;
    } pages[] = {
        {"pressedButtonOption:", "スキル確認", "option_back"},
        {"pressedButtonGetItem:", "現在の獲得情報", "get_item_back"},
        {"pressedButtonGiveup:", "このエリアから撤退します", "no"},
    };
    ASSERT_TRUE(play("tap pressedReturn:\n wait words 橋のたもと\n wait 0.5"));
    for (const auto& page : pages) {
        // Each page is opened twice, left once by the back key and once by its own button.
        for (const std::string& way : {std::string("back"), format("tap %s", page.close)}) {
            EXPECT_TRUE(
                play(format("tap %s\n wait words %s\n wait 0.5\n %s\n wait 1", page.open, page.shows, way.c_str())));
            EXPECT_FALSE(sees(page.shows)) << way;
        }
    }
    // The pages are closed but the pause menu is still open; this closes it, and the turn must go
    // on.
    EXPECT_TRUE(play("back"));
    EXPECT_TRUE(waitForTurn());
}

TEST_F(BattleMenus, GivingUpEndsTheQuestAlthoughTheBackKeyFollows)
{
    const auto escapes = watch("dungeon/escape");
    // The two back keys arrive while the quest is already ending. They must neither stop that nor
    // send a second escape.
    EXPECT_TRUE(play("tap pressedReturn:\n wait 0.5\n tap pressedButtonGiveup:\n tap yes\n back\n back\n"
                     "wait screen CCBSceneQuest\n expect synced"));
    EXPECT_EQ(1u, escapes->size());
    EXPECT_FALSE(files::exists(saveFile()));
}

TEST_F(BattleMenus, GemsBoughtInTheBattlePayForTheContinue)
{
    openGemShop();
    EXPECT_TRUE(play("tap under_19\n tap parent_agree_yes\n wait 0.5\n tap ¥600\n tap 160 400\n tap purchased_ok\n"
                     "wait words \"ダイヤ所持数: 6 個\"\n tap continue_yes"));
    EXPECT_TRUE(waitForTurn());
    // Six gems were bought with none in the purse, and the continue took one: 0 + 6 - 1 = 5.
    EXPECT_EQ(5, onServer("stone"));
}

TEST_F(BattleMenus, EveryWayOutOfTheGemShopAsksForTheContinueAgain)
{
    // No way out may end in a purchase, so the store cancels the one that is tried.
    storeAnswer = CANCELLED_BY_PLAYER;
    openGemShop();
    for (const char* way : {"back\n back", "tap under_16\n tap parent_agree_no", "tap adult\n back",
             "tap adult\n wait 1\n tap pressedButtonBack:\n tap buttonGemPurchaseCancel",
             "tap adult\n wait 1\n tap ¥120\n tap buttonGemPurchaseCancel",
             "tap shikinkessai\n wait screen CCBSceneWebView\n wait 1\n back\n wait words 年齢確認\n wait 1\n back"}) {
        ASSERT_TRUE(play(std::string(way) + "\n wait words コンティニューしますか\n wait 1")) << way;
        EXPECT_FALSE(sees("ダイヤ購入") || sees("年齢確認")) << way;
        // Goes back into the shop, where the next way out begins.
        ASSERT_TRUE(play(TO_SHOP));
    }
}

TEST(MissionPopUp, OnlyAnArmedOneThatStillLivesCloses)
{
    Ref<CCBScenePartsPopMission> popUp = Ref<CCBScenePartsPopMission>::adopt(new CCBScenePartsPopMission());
    EXPECT_FALSE(CCBScenePartsPopMission::closeDialog());
    popUp->open("", true);
    EXPECT_TRUE(CCBScenePartsPopMission::closeDialog());
    // Drops the only reference while the pop-up is still armed. closeDialog is static and must
    // notice that its pop-up is gone.
    popUp = nullptr;
    EXPECT_FALSE(CCBScenePartsPopMission::closeDialog());
}

}
