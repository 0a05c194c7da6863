/*
 * Checks dialogs that single screens open for themselves, on the shipped layouts. Short scripts
 * lead the game to the dialog, with a wait for its words before the next step, and play tells
 * whether the script got through.
 */
#include "ccb/scene/card/growth/CCBSceneLimitBreak.h"
#include "ccb/scene/card/growth/CCBScenePowerUp.h"
#include "engine/core/Text.h"
#include "tests/phone/Playing.h"

using namespace engine;

namespace {

// The dialogs that a screen opens for itself, on the shipped layouts.
class OwnDialogs : public Playing {
protected:
    // Needs a key in the bag to tap on, which the constructor provides.
    static constexpr char KEY_IN_BAG[] = "open CCBSceneGoodsBox\n tap 262 338\n wait words メタルキーは\n wait 0.5\n";

    OwnDialogs()
    {
        changeOnServer([](server::Player& owner) { owner.gainKeys("SQ1", 2); });
    }
};

TEST_F(OwnDialogs, TheBackKeyLeavesWithThem)
{
    const std::string serialCode = "open CCBSceneEtcInputCode\n wait 1\n tap 160 230\n type XXXX\n tap _button_search\n"
                                   "wait text 無効なシリアルコードです。\n wait 0.5\n";
    const std::string feed = "open CCBScenePowerUp\n tap pressedPowerUp:\n wait words 必要な資金\n wait 0.5\n";
    // The lines lead up to the common back, and next is the screen where it must end. The stamina
    // case has a back of its own and a tap on the exit before that.
    const struct {
        std::string lines;
        const char* next;
    } cases[] = {
        {"open CCBSceneShopExpansionDeck\n tap 拡張する\n wait words 上限が\n wait 0.5\n", "CCBSceneShop"},
        {"grant gems -9\n open CCBSceneShopExpansionBox\n tap 拡張する\n wait words ダイヤが足りません。\n wait 0.5\n",
            "CCBSceneShop"},
        {KEY_IN_BAG, "CCBSceneMypage"},
        {"grant stamina 0\n open CCBSceneQuest\n tap 家の前の原っぱ\n tap はじめの一歩\n wait text APが不足しています\n"
         "wait 0.5\n back\n tap pressedExit:\n",
            "CCBSceneMypage"},
        {serialCode, "CCBSceneEtc"},
        {"grant rings 120\n open CCBSceneRing\n tap 216 256\n wait words リング120個で\n wait 0.5\n", "CCBSceneGacha"},
        {feed, "CCBScenePowerUpBaseSelect"},
        {"open CCBSceneLimitBreakResult\n tap pressedContinue:\n wait words 素材に選択できる\n wait 0.5\n",
            "CCBSceneLimitBreakBaseSelect"},
    };
    // Without coins the power-up brings up its dialog about missing funds. The reload makes the
    // game take over the server's value.
    setOnServer("coin", 0);
    reload();
    // The scripts open these screens directly, so the data they work on is set by hand.
    CCBSceneLimitBreak::m_limitbreakData = {.base = 4};
    CCBSceneLimitBreak::m_limitbreakResultData = {.before = storedCard(4), .after = storedCard(4)};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.lines);
        CCBScenePowerUp::m_compositeData = {.base = 4, .materials = {5}};
        EXPECT_TRUE(play(c.lines + "back\n wait screen " + c.next));
        // Each case starts from home; without it the next ones would fail for no reason of their
        // own, so the test ends.
        ASSERT_TRUE(play("home"));
    }
}

// Both have their OK at the same place.
TEST_F(OwnDialogs, LieUnderTheDialogsThatEveryScreenHas)
{
    setOnServer("stone", 0);
    reload();
    ASSERT_TRUE(play("open CCBSceneShopExpansionBox\n tap 拡張する\n wait words ダイヤが足りません。\n wait 0.5"));
    // Opened while the screen's own dialog is still there. The tap reaches the quest screen only
    // if this one lies on top.
    screenAs<CCBSceneLayer>()->openEventLimitDialog();
    EXPECT_TRUE(play("tap event_timelimit_ok\n wait screen CCBSceneQuest"));
}

}
