/*
 * Checks the sort and refinement buttons of the card list and the order button of the player list.
 * CardList is the real list screen over a simple grid, which keeps its choices in the saved
 * options, so that a test can set or read them there. A press on a button either steps to the next
 * choice or opens a dialog, depending on listArrangement. What is in force is read from the label
 * sprites, which are found by member name.
 */
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/scene/base/CCBSceneButtonList.h"
#include "ccb/scene/base/CCBSceneThumbnailList.h"
#include "engine/core/Values.h"
#include "framework/QNSaveDataManager.h"
#include "tests/base/Game.h"
#include "tests/support/Find.h"

using namespace engine;

namespace {

// A reference into the one shared save data, so a change made here is seen by the open screen too.
SaveOptionData& options()
{
    return *QNSaveDataManager::sharedSaveDataManager()->getSaveOptionData();
}

// Keeps the choices as the real one does, and knows three orders and two attributes.
struct Grid : ThumbnailGrid {
    SortTargetMode mode = SortTargetMode::box;

    SortTargetMode getSortTargetMode() const override { return mode; }
    SortTarget selectSortList(SortTarget target) override { return options().sortTarget = target; }
    // Steps from hp to attack, and from any other order to hp.
    SortTarget toggleList() override
    {
        return selectSortList(options().sortTarget == SortTarget::hp ? SortTarget::attack : SortTarget::hp);
    }
    RefinementTarget selectRefinementList(RefinementTarget target) override
    {
        return options().refinementTarget = target;
    }
    RefinementTarget toggleRefinementList() override { return selectRefinementList(RefinementTarget::gun); }
};

class CardList : public CCBSceneThumbnailList {
public:
    static CardList* create() { return engine::create<CardList>(); }
    ThumbnailGrid* getScrollView() override { return &grid; }
    void backScene() override { ++backs; }
    // Only notes the choice, as proof that the screen has asked for a new list.
    void recreateList(RefinementTarget target) override { shown = target; }

    Grid grid;
    int backs = 0;
    RefinementTarget shown = RefinementTarget::all;
};

class Lists : public Game {
protected:
    Lists()
    {
        // The options are shared by all tests, and have to be reset before the screen opens and
        // shows them.
        options() = {};
        learn<CardList>("CardList");
        std::vector<LayoutNode> labels;
        // Each name becomes a sprite with the member name that shows asks for, such as
        // _ccbSpriteSortHp.
        for (const char* name :
            {"SortFavorite", "SortGet", "SortHp", "SortAtk", "SortHeal", "SortExp", "OptAll", "OptGo", "OptGun"})
            labels.push_back({.kind = "Sprite", .member = std::string("_ccbSprite") + name});
        layOut("CCBSceneWarriorBox", "CardList", labels);
        open("CCBSceneWarriorBox");
        // Fetched by its class, because open gives a TestScreen and CardList is none.
        cards = screen<CardList>();
    }

    // Works only for the labels laid out in the constructor, as the result of the search is used
    // unchecked.
    bool shows(const std::string& member) const { return findMember(cards, "_ccbSprite" + member)->isVisible(); }

    CardList* cards = nullptr;
};

}

TEST_F(Lists, EachPressStepsToTheNextOrder)
{
    cards->pressedSort(nullptr, TOUCH_UP_INSIDE);
    EXPECT_TRUE(shows("SortHp"));
    cards->pressedSort(nullptr, TOUCH_UP_INSIDE);
    EXPECT_FALSE(shows("SortHp"));
    EXPECT_TRUE(shows("SortAtk"));
    cards->pressedRefinement(nullptr, TOUCH_UP_INSIDE);
    EXPECT_TRUE(shows("OptGun"));
    EXPECT_FALSE(shows("OptAll"));
    EXPECT_EQ(RefinementTarget::gun, cards->shown);
    frames(20);
    // Looks for the close button of the dialog: with the default options the presses must not have
    // opened one.
    EXPECT_FALSE(sees("閉じる"));

    // The same handler hears touches and the back key, and only the latter may leave.
    cards->pressedBack(nullptr, TOUCH_DOWN);
    EXPECT_EQ(0, cards->backs);
    cards->pressedBack(nullptr, CCBSceneLayer::BACK_KEY);
    EXPECT_EQ(1, cards->backs);
}

TEST_F(Lists, OrOpensADialogWithAllOrders)
{
    options().listArrangement = 1;
    open("CCBSceneWarriorBox");
    // The list has been opened anew, so the pointer from the constructor belongs to the old
    // screen.
    cards = screen<CardList>();
    // Switched on by hand, so that the check after the press shows that the dialog has switched it
    // off.
    cards->setTouchEnabled(true);
    cards->pressedSort(nullptr, TOUCH_UP_INSIDE);
    EXPECT_FALSE(cards->isTouchEnabled());
    press("HP順");
    EXPECT_EQ(SortTarget::hp, options().sortTarget);
    EXPECT_TRUE(shows("SortHp"));
    cards->pressedSort(nullptr, TOUCH_UP_INSIDE); // takes the place of the first
    press("閉じる");
    // One press on close was enough. Had the second dialog been laid over the first, this text
    // would still be there.
    EXPECT_FALSE(sees("HP順"));
    EXPECT_TRUE(cards->isTouchEnabled());

    cards->pressedRefinement(nullptr, TOUCH_UP_INSIDE);
    press("火");
    EXPECT_EQ(RefinementTarget::go, options().refinementTarget);
    EXPECT_EQ(RefinementTarget::go, cards->shown);
    EXPECT_TRUE(shows("OptGo"));
    // A choice takes effect at once but leaves the dialog open, so it has to be closed separately.
    press("閉じる");
    EXPECT_TRUE(cards->isTouchEnabled());
}

TEST_F(Lists, TheDialogMarksTheChoiceInForce)
{
    // The same target can stand at another index in another mode: 12 is at 8 in mode 0 and at 5 in
    // mode 3.
    const struct {
        int mode, target, index;
    } cases[] = {{1, 0, 0}, {1, 6, 6}, {1, 8, 7}, {1, 10, 8}, {2, 11, 8}, {5, 13, 8}, {0, 12, 8}, {0, 14, 0}, {3, 6, 3},
        {3, 12, 5}, {3, 13, 0}, {4, 3, 2}, {4, 13, 5}, {4, 2, 0}, {6, 0, 0}, {6, 1, 0}, {6, 10, 7}, {6, 14, 8},
        {6, 11, 0}};
    for (const auto& [mode, target, index] : cases) {
        cards->grid.mode = static_cast<SortTargetMode>(mode);
        options().sortTarget = static_cast<SortTarget>(target);
        EXPECT_EQ(index, cards->getSortTargetIndex()) << "mode " << mode << ", target " << target;
    }
    // The position is the target, the value its index in the dialog. Targets 1 and 2 change
    // places, as do 4 and 5, and both 0 and 7 give 0.
    const int indexes[] = {0, 2, 1, 3, 5, 4, 6, 0};
    for (int target = 0; target < 8; ++target) {
        options().refinementTarget = static_cast<RefinementTarget>(target);
        EXPECT_EQ(indexes[target], cards->getRefinementTargetIndex()) << target;
    }
}

TEST_F(Lists, OfPlayersStepThroughNineOrders)
{
    using Order = SortTargetButtonList;
    EXPECT_EQ(Order::lastLogin, CCBSceneButtonList::getSortTargetNext(Order::favourite));
    // From the last order the steps begin again at the first, while none stays none.
    EXPECT_EQ(Order::favourite, CCBSceneButtonList::getSortTargetNext(Order::type));
    EXPECT_EQ(Order::none, CCBSceneButtonList::getSortTargetNext(Order::none));

    learn<ScreenOn<CCBSceneButtonList>>("PlayerScreen");
    layOut("CCBSceneFriendsList", "PlayerScreen",
        {{.kind = "Sprite", .member = "_ccbSpriteSortOkini"}, {.kind = "Sprite", .member = "_ccbSpriteSortHp"}});
    open("CCBSceneFriendsList");
    auto* const players = screen<CCBSceneButtonList>();
    players->setSortImage(Order::hp);
    EXPECT_TRUE(findMember(players, "_ccbSpriteSortHp")->isVisible());
    EXPECT_FALSE(findMember(players, "_ccbSpriteSortOkini")->isVisible());
    // With no order in force, the label shown before has to go as well.
    players->setSortImage(Order::none);
    EXPECT_FALSE(findMember(players, "_ccbSpriteSortHp")->isVisible());

    players->pressedFooterMenu(String::create("CCBSceneShop.ccbi"));
    // Enough frames for the old screen to go and the new one to come.
    frames(40);
    EXPECT_EQ("CCBSceneShop.ccbi", screen<CCBSceneLayer>()->getSceneName());
}
