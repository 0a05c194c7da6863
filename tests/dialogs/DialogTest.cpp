/*
 * Puts dialogs on a stage, moves its time by hand and compares what their owner heard with what it
 * should have. The fixture is that owner: its add() makes a closed dialog, and its heard() hands
 * over the journal and empties it, so each check covers only what came since the last. Opening and
 * closing take time, so the tests let 0.3 seconds pass to see them finished and 0.05 or 0.1 to
 * catch them halfway. Taps go through Fingers at a control's place, while sendEvents() reaches a
 * button directly.
 */
#include "ccb/dialog/CCBDialogBtnObj.h"
#include "ccb/dialog/DialogModalLayer.h"
#include "ccb/dialog/SystemErrorDialog.h"
#include "ccb/dialog/item/DialogItemBaseObj.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/dialog/item/DialogItemTextObj.h"
#include "save/CharacterParameter.h"
#include "tests/dialogs/Dialogs.h"
#include "tests/support/Errors.h"
#include "tests/support/Find.h"

using namespace engine;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// The control of the button that shows this text.
Node* control(const Node* root, std::string_view text)
{
    // The text must belong to a dialog's button: its label's parent is taken to be the button
    // object, which then gives the part that is pressed.
    return as<CCBDialogBtnObj>(findText(root, text)->parent())->getButtonObj();
}

// What is drawn below a node, with its opacity.
void collectOpacities(const Node* parent, std::vector<int>& found)
{
    // Counts only visible, tinted nodes with a width, but goes down into the others as well, so
    // what is drawn inside a plain container is found.
    for (const Ref<Node>& child : parent->children()) {
        if (const auto* tinted = as<Tinted>(child); tinted && child->isVisible() && child->contentSize().width > 0)
            found.push_back(tinted->getDisplayedOpacity());
        collectOpacities(child, found);
    }
}

// An item of a given rectangle around its origin.
struct Block : DialogItemBaseObj {
    explicit Block(Rect rect) : rect(rect) {}
    Size getItemContentSize() const override { return rect.size; }
    Rect getItemContentRect() const override { return rect; }

    Rect rect;
};

}

TEST_F(Dialogs, PressesCountOnlyWhileItIsFullyOpen)
{
    DialogObj* dialog = add();
    dialog->addItemButtonGroupSetings({{"OK", "ok"}, {"戻る", "back"}}, "button");
    Fingers fingers(screen.stage());
    EXPECT_FALSE(dialog->isVisible());

    dialog->open();
    // isOpen() holds from the call of open(); isOpen(true) asks for the finished animation too.
    EXPECT_TRUE(dialog->isOpen());
    EXPECT_FALSE(dialog->isOpen(true));
    // Sent straight to the button, since a tap could miss it while it is still growing and prove
    // nothing. The press is dropped, not kept for later: after the animation only "open" is heard.
    as<Button>(control(dialog, "OK"))->sendEvents(TOUCH_UP_INSIDE);
    EXPECT_THAT(heard(), IsEmpty());
    screen.stage().seconds(0.3);
    EXPECT_THAT(heard(), ElementsAre("open"));

    fingers.tap(control(dialog, "戻る"));
    EXPECT_THAT(heard(), ElementsAre("button back"));

    dialog->close();
    // The same while closing: the button is still there, but only "closed" follows.
    as<Button>(control(dialog, "OK"))->sendEvents(TOUCH_UP_INSIDE);
    screen.stage().seconds(0.3);
    EXPECT_THAT(heard(), ElementsAre("closed"));
    EXPECT_FALSE(dialog->isVisible());
}

TEST_F(Dialogs, TheLastOfOpenAndCloseIsReported)
{
    DialogObj* dialog = add();
    // Closing a dialog that was never opened reports nothing.
    dialog->close();
    screen.stage().seconds(0.3);
    EXPECT_THAT(heard(), IsEmpty());

    // Closed after 0.1 seconds, before opening is done, so "open" is never reported. The second
    // close() adds no second "closed".
    dialog->open();
    screen.stage().seconds(0.1);
    dialog->close();
    dialog->close();
    screen.stage().seconds(0.3);
    EXPECT_THAT(heard(), ElementsAre("closed"));

    dialog->open();
    screen.stage().seconds(0.3);
    // Opening one that is already open reports again, and must end at full scale and opacity.
    dialog->open();
    screen.stage().seconds(0.3);
    EXPECT_THAT(heard(), ElementsAre("open", "open"));
    EXPECT_EQ(1, dialog->getDialogScale());
    EXPECT_EQ(255, dialog->getDialogOpacity());
}

TEST_F(Dialogs, OneThatGivesWayFinishesUnheardAndIsGone)
{
    for (const bool isClosing : {false, true}) {
        // Held by a Ref, because it is still asked for its parent after the stage has let it go.
        const Ref<DialogObj> dialog = add();
        openFully(dialog);
        if (isClosing)
            dialog->close();
        // Puts leave() in the middle of the closing animation when isClosing is set; otherwise the
        // dialog simply stays open.
        screen.stage().seconds(0.05);
        dialog->leave();
        screen.stage().seconds(0.1);
        // 0.1 seconds after leave() it is still shown; by 0.3 it has left its parent, without a
        // "closed" for its owner.
        EXPECT_TRUE(dialog->parent() && dialog->isVisible()) << isClosing;
        screen.stage().seconds(0.2);
        EXPECT_FALSE(dialog->parent()) << isClosing;
        EXPECT_THAT(heard(), IsEmpty()) << isClosing;
    }
}

TEST_F(Dialogs, EverythingInItFades)
{
    const auto opacities = [](const Node* dialog) {
        std::vector<int> found;
        collectOpacities(dialog, found);
        return found;
    };
    // One dialog with items of many kinds, since an item that doesn't pass the opacity on to its
    // parts would stand out while the rest fades.
    DialogObj* dialog = add();
    dialog->addItemTitleString("題", "title");
    dialog->addItemOptionSliderGroupSetings({"BGM", 40}, "volume");
    dialog->addItemGetPresentGroupSetings({"images/thumbnailicon/thum_stone.png", 5, 1}, "present");
    dialog->addItemScrollView({200, 60}, "長い文", "text");
    dialog->addItemUserInfoBar(1, 0, "ミラ", create<CharacterParameter>(), nullptr, "player");
    dialog->addItemButtonGroupSetings({{"OK", "ok"}}, "button");
    openFully(dialog);
    const std::vector<int> open = opacities(dialog);
    EXPECT_THAT(open, Each(255));

    dialog->close();
    screen.stage().seconds(0.1);
    EXPECT_THAT(opacities(dialog), Each(testing::Lt(200)));
    // Opening again halfway through closing starts from 0, not from the opacity reached.
    dialog->open();
    EXPECT_THAT(opacities(dialog), Each(0));
    screen.stage().seconds(0.3);
    // Compares the whole lists, so the number of drawn nodes must also be as before.
    EXPECT_EQ(open, opacities(dialog));
}

TEST_F(Dialogs, ASlidingOneComesBackToItsPlace)
{
    DialogObj* dialog = add(DialogAnimeType::slide);
    // Taken before the first opening, as the place to which it must return each time.
    const float place = dialog->x();
    for (int time = 0; time < 2; time++) {
        openFully(dialog);
        EXPECT_FLOAT_EQ(place, dialog->x());
        dialog->close();
        // After 0.1 seconds of closing it is more than 100 to the right. Opening from there must
        // lead back to the old place, so the place can't be taken from where the dialog happens to
        // be. The second round starts after a complete close.
        screen.stage().seconds(0.1);
        EXPECT_GT(dialog->x(), place + 100);
        dialog->open();
        screen.stage().seconds(0.3);
        EXPECT_FLOAT_EQ(place, dialog->x());
        dialog->close();
        screen.stage().seconds(0.3);
    }
}

TEST_F(Dialogs, ItIsAsWideAsTwiceItsFarthestEdge)
{
    static constexpr float MARGINS_X = 16, MARGINS_Y = 24; // of the frame's layout

    DialogObj* dialog = add();
    dialog->formationUpdate();
    // Without items, the margins alone are left.
    EXPECT_EQ((Size{MARGINS_X, MARGINS_Y}), dialog->getFrameSize());

    // The first block reaches from x -40 to 60 and the second from -30 to 20. The farthest edge is
    // 60 from the middle, so the width is 2 * 60 = 120; the heights add up to 20 + 40 = 60.
    for (const Rect rect : {Rect(-40, -10, 100, 20), Rect(-30, -20, 50, 40)}) {
        auto* block = create<Block>(rect);
        block->initWithNode(dialog, "block");
        dialog->addContent(block);
    }
    dialog->formationUpdate();
    EXPECT_EQ((Size{120 + MARGINS_X, 60 + MARGINS_Y}), dialog->getFrameSize());
    // The stack of 60 runs from y 30 down to -30 in the order of adding. The first block, 10 to
    // each side, sits at 30 - 10 = 20 and ends at 10; the second, 20 to each side, sits at 10 - 20
    // = -10.
    EXPECT_EQ(20, dialog->children()[1]->y());
    EXPECT_EQ(-10, dialog->children()[2]->y());
}

TEST_F(Dialogs, ItemsAreFoundByTheirId)
{
    DialogObj* dialog = add();
    dialog->addItemTitleString("題", "title");
    dialog->addItemString("", "info_1");
    dialog->addItemButtonGroupSetings({{"OK", "ok"}}, "button");
    // The item was added with an empty text; writing to it by its id must reach what is shown.
    dialog->getObjFromitemId("info_1")->setString("後から書いた文");
    EXPECT_EQ(nullptr, dialog->getObjFromitemId("info_2"));

    openFully(dialog);
    EXPECT_TRUE(findText(dialog, "後から書いた文"));
    dialog->setButtonEnable("ok", false);
    Fingers(screen.stage()).tap(control(dialog, "OK"));
    EXPECT_THAT(heard(), IsEmpty());
    dialog->setButtonEnable("ok", true);
    Fingers(screen.stage()).tap(control(dialog, "OK"));
    EXPECT_THAT(heard(), ElementsAre("button ok"));
}

TEST_F(Dialogs, OnlyAModalOneIsHeardAboveAnActiveModalLayer)
{
    auto* layer = DialogModalLayer::create();
    screen.stage().scene()->addChild(layer, Z_TOP);
    Fingers fingers(screen.stage());
    for (const bool modal : {false, true}) {
        // Built by hand, since add() would put it on the stage and not into the layer.
        DialogObj* dialog = DialogObj::dialogWithFrameNode(nullptr);
        dialog->setDelegate(this);
        dialog->setPosition(CCBEdgeToEdge::getEtoEResolutionCenterPostion());
        dialog->setModal(modal);
        dialog->addItemButtonGroupSetings({{"OK", "ok"}}, "button");
        dialog->addItemSortButtonGroupSetings({{"HP", "hp"}}, 0, "sort");
        layer->addChild(dialog);
        // Added without tag or z, yet it ends up with the layer's own.
        EXPECT_EQ(DialogModalLayer::CHILD_TAG, dialog->tag());
        EXPECT_EQ(Z_TOP, dialog->z());

        openFully(dialog);
        layer->m_bActive = true;
        fingers.tap(control(dialog, "OK"));
        fingers.tap(control(dialog, "HP"));
        // While the layer is active, both taps reach a modal dialog and none reaches another. Once
        // it is inactive, the second part of the loop expects both kinds to be heard.
        EXPECT_THAT(heard(), SizeIs(modal ? 2 : 0));
        layer->m_bActive = false;
        fingers.tap(control(dialog, "OK"));
        EXPECT_THAT(heard(), ElementsAre("button ok"));
        dialog->removeFromParent();
    }

    // A plain node with its own z and tag is not taken in. The count is 0 because both dialogs
    // were removed before, and the refusal logs one error.
    layer->addChild(Node::create(), 1, 2);
    EXPECT_EQ(0, layer->childCount());
    EXPECT_THAT(takeErrors(), SizeIs(1));
}

TEST_F(Dialogs, AMissingLayoutLeavesOutItsButton)
{
    DialogObj* dialog = add();
    auto* row =
        dialog->addItemButtonGroupSetings({{"壊", "x", "interface/dialog/missing.ccbi"}, {"OK", "ok"}}, "button");
    // The button whose layout can't be read is left out of the row, and the other one still works.
    EXPECT_EQ(1, row->childCount());
    openFully(dialog);
    Fingers(screen.stage()).tap(control(dialog, "OK"));
    EXPECT_THAT(heard(), ElementsAre("button ok"));
}

TEST_F(Dialogs, ASystemErrorLeavesTheScreenReachable)
{
    DialogObj* below = add();
    below->addItemButtonGroupSetings({{"OK", "ok"}}, "button");
    // Moved down from the middle, where add() puts it.
    below->setPosition(160, 60);
    openFully(below);

    auto* error = SystemErrorDialog::create();
    error->initDialog("エラー", "アプリを再起動してください。");
    screen.stage().add(error);
    screen.stage().seconds(0.3);
    EXPECT_TRUE(findText(error, "アプリを再起動してください。")->isShown());
    // The error dialog was added later and is shown, but doesn't keep the tap from the dialog
    // below.
    Fingers(screen.stage()).tap(control(below, "OK"));
    EXPECT_THAT(heard(), ElementsAre("button ok"));
}
