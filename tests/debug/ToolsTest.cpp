/*
 * Drives the developer screens as a user would, through scripts of taps and waits, and then
 * inspects the live screen objects. The scripts run one command to a line, and a failed step stops
 * the test where later steps depend on it. Only the first test calls its functions directly,
 * without a screen.
 */
#include "ccb/parts/debug/CCBScenePartsListDialTest.h"
#include "ccb/scene/battle/CCBScenePuzzle.h"
#include "ccb/scene/boot/SplashScene.h"
#include "ccb/scene/debug/CCBSceneDebug.h"
#include "ccb/scene/debug/CCBSceneDebugReference.h"
#include "ccb/scene/debug/CCBScenePuzzleDebug.h"
#include "desktop/play/Finder.h"
#include "engine/node/Director.h"
#include "puzzle/PuzzleInstance.h"
#include "puzzle/PuzzleManager.h"
#include "tests/quest/SettingOut.h"

using namespace engine;
using DeveloperTools = SettingOut;

TEST(DebugMenu, CountsDownToTheEndOfADay)
{
    const std::pair<int, const char*> cases[] = {
        {0, "オーバー"}, {59, " 1分(60秒)"}, {3600, " 2時間(61分)"}, {86400, " 2日(25時間)"}};
    // Each unit is divided whole and then raised by one: 3600 seconds give 3600 / 3600 + 1 = 2
    // hours and 3600 / 60 + 1 = 61 minutes.
    for (const auto& [left, text] : cases)
        EXPECT_EQ(text, CCBSceneDebug::getRemainingTimeText(1000, 1000 + left));
    EXPECT_EQ(86399, CCBSceneDebug::getlastDate(86399, 1));
    // Today counts as the first day: second 86400 opens the second day, and two days from there
    // end at 259199.
    EXPECT_EQ(3 * 86400 - 1, CCBSceneDebug::getlastDate(86400, 2));
}

TEST_F(DeveloperTools, ChangeARunningBattleAndReturnToIt)
{
    ASSERT_TRUE(play("open CCBSceneQuestStartAreaStory\n wait screen CCBScenePuzzle\n wait 9"));
    // The panel lies over the running battle instead of replacing it, so what is changed there can
    // be checked after the return.
    screenAs<CCBScenePuzzle>()->pushOver("CCBScenePuzzleDebug.ccbi");
    ASSERT_TRUE(play("tap pressedUnitRefresh:\n tap pressedUnitRefresh:\n tap pressedMyHP1:\n wait 0.5"));

    auto* const panel = screenAs<CCBScenePuzzleDebug>();
    panel->createInputBattlePatternIDDialog();
    EXPECT_TRUE(play("wait text IDセット"));
    EXPECT_EQ("", panel->getTestDialogItemEditBoxObjFromTag(CCBScenePuzzleDebug::PATTERN_BOX));

    ASSERT_TRUE(play("tap pressedReturn:\n wait screen CCBScenePuzzle\n wait 2"));
    const PuzzleManager& battle = *PuzzleInstance::getInstance();
    EXPECT_EQ(1, battle.getMyTeam()->getHp());
    // The exact 30 colours hold only as long as refreshing the units is repeatable under this
    // fixture.
    EXPECT_EQ((UnitColours{5, 5, 0, 5, 0, 0, 4, 4, 4, 1, 1, 1, 3, 3, 3, 2, 2, 2, 2, 2, 2, 3, 3, 3, 1, 1, 1, 4, 4, 4}),
        battle.getUnitManager()->colours());
    EXPECT_TRUE(play("fight")) << "the battle goes on";
}

TEST_F(DeveloperTools, ListEveryKindByItsNumberAndDimTheUnknown)
{
    ASSERT_TRUE(play("open CCBSceneDebugReference"));
    const std::vector<ThumbnailSprite*> listed =
        screenAs<CCBSceneDebugReference>()->getScrollView()->getThumbnailList();
    // Comparing pairs sorts by kind first and by number within a kind; items form the last group.
    EXPECT_TRUE(std::ranges::is_sorted(listed, {}, [](auto* kind) { return std::pair(kind->m_kind, kind->getNo()); }));
    EXPECT_EQ(THUMBNAIL_KIND_ITEM, listed.back()->m_kind);
    const auto isBright = [](const ThumbnailSprite* kind) { return kind->getColor() == WHITE; };
    // Entries in the player's library keep plain white, so the bright ones must equal the two
    // library counts together.
    EXPECT_EQ(
        save().getCharacterLibraryDataNum() + save().getItemLibraryDataNum(), std::ranges::count_if(listed, isBright));
}

TEST_F(DeveloperTools, BringAPressedRowOfTheDialUnderTheCursor)
{
    ASSERT_TRUE(play("open CCBSceneTestView\n tap pressedMenu_5:\n tap pressedTest_10:\n wait 1\n"
                     "tap 195 14\n wait 1"));
    const Node* const dial = as<const ScrollView>(finder::named("m_ccbScrollView"))->container();
    // Rows are 32 high, so bringing row 8 under the cursor moves the container to -256.
    EXPECT_EQ(-32 * 8, dial->y());
    EXPECT_TRUE(dial->child<CCBScenePartsButtonDial>(8)->getSelect());
    EXPECT_FLOAT_EQ(187, dial->child<CCBScenePartsButtonDial>(8)->m_ccbOffsetNode->x());
    EXPECT_EQ(453, dial->child<CCBScenePartsButtonDial>(0)->m_ccbOffsetNode->x());
}

TEST_F(DeveloperTools, TheSplashLeadsToTheTitle)
{
    Director::shared().replaceAll(SplashScene::scene());
    EXPECT_TRUE(play("wait screen CCBSceneTitle 2"));
}
