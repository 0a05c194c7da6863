/*
 * Checks who gets a touch when a scroll view, its rows' buttons and thumbnails, a footer and a
 * modal dialog share the screen. Handlers are asked by priority, lower numbers first. The list is
 * asked before its rows but does not keep a touch from them, so a drag ends as a press on the row
 * too; the list's moved flag lets the receiver tell the two apart. Presses are written to the
 * Owner's journal, which heard() empties.
 */
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine_ui/Pictures.h"
#include "tests/support/Fingers.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A list of rows with a thumbnail each, over a footer, under a dialog: the way the game's lists are built.
class Lists : public testing::Test {
protected:
    // Tells drags from taps, and presses on rows by it.
    struct ListView : ScrollView {
        bool moved = false;

        bool touchBegan(Touch* touch) override
        {
            // A touch that stops a glide counts as a move from the start, so lifting that finger
            // opens no pop-up.
            moved = isGliding();
            return ScrollView::touchBegan(touch);
        }
        void touchMoved(Touch* touch) override
        {
            // Below 2 points up or down the list stands still. Once set, the flag holds until the
            // next touch, even if the finger returns to where it began.
            moved |= std::abs(touch->point().y - touch->start().y) >= 2;
            if (moved)
                ScrollView::touchMoved(touch);
        }
    };

    // Hears a tap before the row's button does and does not keep it from hearing it.
    struct Thumbnail : Node, TouchHandler {
        std::function<void()> tapped;

        Thumbnail() { setContentSize({50, 50}); }
        void enter() override
        {
            Node::enter();
            // exit() takes this back, so the dispatcher holds no thumbnail that has left the
            // stage.
            TouchDispatcher::shared().add(this, this, PRIORITY_CONTROL, false);
        }
        void exit() override
        {
            TouchDispatcher::shared().remove(this);
            Node::exit();
        }
        // boundingBox() is in the parent's coordinates, so the point is brought there and not into
        // the thumbnail's own.
        bool touchBegan(Touch* touch) override { return boundingBox().contains(parent()->toNode(touch->point())); }
        void touchEnded(Touch*) override { tapped(); }
        void touchCancelled(Touch*) override {}
    };

    struct Owner : Object {
        std::vector<std::string> journal;

        void pressedRow(Object*, unsigned) { journal.push_back("row"); }
        void pressedFooter(Object*, unsigned) { journal.push_back("footer"); }
        void pressedDialog(Object*, unsigned) { journal.push_back("dialog"); }
        std::vector<std::string> heard() { return std::exchange(journal, {}); }
    };

    // The list's window goes from y 100 to 400; a row is 60 high, the first one on top.
    Lists()
    {
        Node* rows = Node::create();
        rows->setContentSize({320, 600});
        view->setContentSize({320, 300});
        view->setPosition(0, 100);
        view->setContainer(rows);
        stage.add(view);
        // Row 0 stands at 600 - 60 = 540 and row 9 at 0. With the list at its top the offset is
        // 300 - 600 = -300, so row 0 appears from 100 + 540 - 300 = 340 up to 400, and ROW at 370
        // hits it.
        for (int i = 0; i < 10; ++i)
            rows->addChild(makeRow(600 - 60 * (i + 1)));
        stage.add(makeButton({0, 0}, {320, 100}, &Owner::pressedFooter));
    }

    Button* makeButton(Point corner, Size size, void (Owner::*pressed)(Object*, unsigned))
    {
        Button* button = Button::create(picture(size.width, size.height));
        button->setAnchor({0, 0});
        button->setPosition(corner);
        button->addTarget({owner.get(), pressed}, TOUCH_UP_INSIDE);
        return button;
    }

    Node* makeRow(float y)
    {
        Node* row = Node::create();
        row->setPosition(0, y);
        Button* button = makeButton({0, 0}, {320, 60}, &Owner::pressedRow);
        // One step behind the thumbnail, which has to be asked first to be able to silence the
        // button.
        button->setTouchPriority(button->touchPriority() + 1);
        row->addChild(button);
        auto* thumbnail = create<Thumbnail>();
        thumbnail->tapped = [this, button] {
            if (view->moved)
                return;
            owner->journal.push_back("pop-up");
            // The same tap is about to end on the button; switched off now, it does not report the
            // row as pressed.
            button->setTouchEnabled(false);
        };
        row->addChild(thumbnail);
        return row;
    }

    Stage stage;
    Fingers fingers{stage};
    // Made by its initialiser before the constructor's body runs, which needs it for the buttons'
    // targets.
    const Ref<Owner> owner = create<Owner>();
    const Ref<ListView> view = create<ListView>();

    static constexpr Point THUMBNAIL{20, 370}, ROW{200, 370}, FOOTER{200, 70};
};

}

TEST_F(Lists, ADragThatBeginsOnARowScrollsAndTheRowsPressKnowsOfIt)
{
    fingers.tap(ROW);
    EXPECT_FALSE(view->moved);
    EXPECT_THAT(owner->heard(), ElementsAre("row"));

    // 29 points up take the offset from -300 to at least -271. The row is still pressed, so
    // whoever handles the press has to look at moved.
    fingers.drag(ROW, {200, 399}, 0.2);
    EXPECT_TRUE(view->moved);
    EXPECT_LE(-271, view->offset().y);
    EXPECT_THAT(owner->heard(), ElementsAre("row"));
}

TEST_F(Lists, ATapOnAThumbnailOpensOnePopUpAndPressesNoRow)
{
    fingers.tap(THUMBNAIL);
    EXPECT_THAT(owner->heard(), ElementsAre("pop-up"));
}

TEST_F(Lists, RowsThatScrolledUnderTheFooterStayQuiet)
{
    EXPECT_EQ(view, TouchDispatcher::shared().askedAt(ROW).front());
    fingers.tap(FOOTER);
    EXPECT_THAT(owner->heard(), ElementsAre("footer"));

    // Without clipping, rows outside the window could be hit as well. Under FOOTER lies row 5: 70
    // - 100 + 300 = 270, between its edges 240 and 300.
    view->setClipping(false);
    fingers.tap(FOOTER);
    EXPECT_THAT(owner->heard(), ElementsAre("footer")) << "registered at the same priority, before the rows' 2";
    // Ten row buttons, ten thumbnails, the list and the footer: askedAt() also counts handlers
    // that do not lie under the point.
    EXPECT_EQ(22u, TouchDispatcher::shared().askedAt(FOOTER).size());
}

TEST_F(Lists, AModalDialogKeepsTouchesFromTheScreenOnlyWhileItIsOpen)
{
    struct ModalLayer : Layer {
        bool active = true;

        void enter() override
        {
            Layer::enter();
            setTouchEnabled(true);
            setOneTouchMode(true);
            setTouchPriority(PRIORITY_MODAL_LAYER);
        }
        // Claims touches anywhere on the screen while the dialog is open. Afterwards the layer
        // stays on the stage and lets them pass.
        bool touchBegan(Touch*) override { return active; }
    };
    auto* modal = create<ModalLayer>();
    Button* button = makeButton({100, 50}, {120, 40}, &Owner::pressedDialog);
    button->setTouchPriority(PRIORITY_MODAL_BUTTON);
    modal->addChild(button);
    stage.add(modal);
    // FOOTER at (200, 70) lies under the dialog's button, which covers x 100 to 220 and y 50 to
    // 90. ROW lies outside it and meets only the layer.
    fingers.tap(FOOTER);
    fingers.tap(ROW);
    EXPECT_THAT(owner->heard(), ElementsAre("dialog"));

    modal->active = false;
    button->setVisible(false);
    fingers.tap(FOOTER);
    fingers.tap(ROW);
    EXPECT_THAT(owner->heard(), ElementsAre("footer", "row"));
}
