/*
 * Touches controls, a slider and a menu with simulated fingers and compares the events that reach
 * their owner. The owner writes down each event and can then run a function, which lets a test
 * change or remove the sender in the middle of its own call. Reading the events also clears them,
 * so each check covers what came since the one before. Frames have to run between the steps of a
 * touch wherever its parts are to arrive apart.
 */
#include "engine/ui/Menu.h"
#include "engine/ui/Slider.h"
#include "tests/engine_ui/Pictures.h"
#include "tests/support/Fingers.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// What a screen does with its controls.
struct Owner : Object {
    std::vector<unsigned> events;
    std::function<void(Object* sender)> then;

    void pressed(Object* sender, unsigned event)
    {
        events.push_back(event);
        // Runs after the event is written down, so the record is kept even if the function removes
        // the sender from the stage.
        if (then)
            then(sender);
    }
    // Menu items name no event, so their call is written down as 0, which tells it apart from the
    // touch events of a control.
    void chosen(Object* sender) { pressed(sender, 0); }
    std::vector<unsigned> heard() { return std::exchange(events, {}); }
};

class Controls : public testing::Test {
protected:
    static constexpr unsigned HOLD = TOUCH_DOWN | TOUCH_UP_INSIDE | TOUCH_UP_OUTSIDE | TOUCH_CANCELLED;

    template <class T>
    T* add(T* control, Point place)
    {
        control->setPosition(place);
        stage.add(control);
        return control;
    }

    Control* addPlain(unsigned events = HOLD)
    {
        auto* control = create<Control>();
        // 40 points around its place: (90, 90) is inside, and (200, 100) is well outside.
        control->setContentSize({40, 40});
        control->addTarget({owner.get(), &Owner::pressed}, events);
        return add(control, {100, 100});
    }

    Stage stage;
    Fingers fingers{stage};
    const Ref<Owner> owner = create<Owner>();
};

}

TEST_F(Controls, EveryHoldHasAnEnd)
{
    addPlain();
    // Whatever happens in between, a hold gives one TOUCH_DOWN and one closing event. Sliding off
    // and back reports nothing by itself; what counts is where the finger is lifted.
    const struct {
        const char* name;
        std::function<void()> finish;
        unsigned event;
    } cases[] = {
        {"lifted inside", [&] { fingers.up(); }, TOUCH_UP_INSIDE},
        {"slid off and lifted",
            [&] {
                fingers.move({200, 100}), fingers.up();
            },
            TOUCH_UP_OUTSIDE},
        {"slid off, back and lifted",
            [&] {
                fingers.move({200, 100}), fingers.move({90, 90}), fingers.up();
            },
            TOUCH_UP_INSIDE},
        {"interrupted", [&] { fingers.cancel(); }, TOUCH_CANCELLED},
    };
    for (const auto& c : cases) {
        fingers.down({100, 100});
        stage.frames();
        c.finish();
        stage.frames();
        EXPECT_THAT(owner->heard(), ElementsAre(TOUCH_DOWN, c.event)) << c.name;
    }
}

TEST_F(Controls, SwitchedOffOrGoneInMidTouchTheyReportNothingMore)
{
    // The last switch takes the control off the stage, and it is still asked for its highlight
    // afterwards, so the test holds a reference.
    const Ref<Control> control = addPlain();
    // Removal has to stay last, as the loop turns the switches back on but doesn't put the control
    // back on the stage.
    const std::function<void()> switches[] = {[&] { control->setEnabled(false); },
        [&] { control->setTouchEnabled(false); }, [&] { control->removeFromParent(); }};
    for (const auto& switchOff : switches) {
        control->setEnabled(true);
        control->setTouchEnabled(true);
        fingers.down({100, 100});
        stage.frames();
        switchOff();
        EXPECT_FALSE(control->isHighlighted());
        // Neither the end of the broken touch nor a whole new one may add an event to the first
        // TOUCH_DOWN.
        fingers.up();
        fingers.tap({100, 100});
        EXPECT_THAT(owner->heard(), ElementsAre(TOUCH_DOWN));
    }
}

TEST_F(Controls, ACallMayRemoveTheDialogThatHoldsTheControlAndItsOtherTargets)
{
    Node* dialog = Node::create();
    stage.add(dialog);
    Control* control = addPlain(TOUCH_UP_INSIDE);
    control->removeFromParent();
    dialog->addChild(control);
    const Ref<Owner> other = create<Owner>();
    control->addTarget({other.get(), &Owner::pressed}, TOUCH_UP_INSIDE);
    owner->then = [&](Object* sender) {
        // The other target is next in line for the event being delivered, and once removed it must
        // not be called any more. The dialog then goes, along with the control that is still in
        // its call.
        as<Control>(sender)->removeTarget({other.get(), &Owner::pressed}, TOUCH_UP_INSIDE);
        as<Node>(sender)->parent()->removeFromParent();
    };
    const int before = liveObjects();
    fingers.tap({100, 100});
    EXPECT_THAT(owner->heard(), ElementsAre(TOUCH_UP_INSIDE));
    EXPECT_THAT(other->heard(), IsEmpty());
    // The dialog and its control are the two objects that must be gone, so the call in progress
    // may not leave a reference to either behind.
    EXPECT_EQ(before - 2, liveObjects());
}

TEST_F(Controls, ASliderReportsOnlyWhatTheFingerChanges)
{
    Slider* slider = add(Slider::create(picture(120, 10), picture(120, 10), picture(20, 30)), {160, 240});
    // The value is set before its range, and has to be kept when the maximum follows. The later
    // maximum of 10 then cuts it from 30 to 10.
    slider->setValue(30);
    slider->setMaximum(99);
    EXPECT_EQ(30, slider->value());
    slider->setMinimum(0);
    slider->setMaximum(10);
    // Added after the changes made in code. The count below would also give away an event caused
    // by the owner's own setValue.
    slider->addTarget({owner.get(), &Owner::pressed}, VALUE_CHANGED);
    EXPECT_EQ(10, slider->value());

    // The owner counts in whole numbers and writes them back.
    owner->then = [&](Object*) { slider->setValue(std::floor(slider->value())); };
    // The middle stands for 5. 28 points to the right of it the value lies between 7 and 8, and
    // the owner's floor makes it 7.
    fingers.down({160 + 28, 240});
    stage.frames();
    EXPECT_EQ(7, slider->value());
    fingers.up();
    stage.frames(5);
    EXPECT_THAT(owner->heard(), ElementsAre(VALUE_CHANGED));

    // The finger goes far beyond the slider's end, and the value stops at the maximum.
    fingers.drag({160, 240}, {400, 240}, 2.0 / 60);
    EXPECT_EQ(10, slider->value());
    slider->setMaximum(0);
    EXPECT_EQ(0, slider->value());
    // Both ends are 0 now. Dividing the finger's place by that empty range could give a value that
    // isn't a number, and this comparison would fail.
    fingers.tap({160, 240});
    EXPECT_EQ(0, slider->value()) << "equal ends";
}

TEST_F(Controls, AMenuTakesTheTouchOnAnEnabledItemAndLeavesTheOthers)
{
    Control* below = addPlain(TOUCH_UP_INSIDE);
    // Added after the plain control, so it lies above it. At (0, 0) the item's place in the menu
    // is also its place on the stage, right over the control.
    Menu* menu = add(Menu::create(), {0, 0});
    ImageItem* item = ImageItem::create(picture(40, 40));
    item->setPosition(100, 100);
    item->setPressed({owner.get(), &Owner::chosen});
    menu->addChild(item);

    fingers.tap(below);
    EXPECT_THAT(owner->heard(), ElementsAre(0));
    // The item lets go without a call as the finger slides off, but the touch still belongs to the
    // menu and the control below hears nothing.
    fingers.drag({100, 100}, {200, 200}, 0.1);
    EXPECT_THAT(owner->heard(), IsEmpty());
    // Two fingers on the same item choose it once.
    fingers.drag({{{100, 100}, {100, 100}}, {{110, 110}, {110, 110}}}, 0.1);
    EXPECT_THAT(owner->heard(), ElementsAre(0)) << "nor does a second finger reach what lies below";

    // With its item disabled the menu doesn't take the touch, so it reaches the control below.
    // Switching off the touch of the whole menu does the same.
    item->setEnabled(false);
    fingers.tap(below);
    EXPECT_THAT(owner->heard(), ElementsAre(TOUCH_UP_INSIDE));
    item->setEnabled(true);
    menu->setTouchEnabled(false);
    fingers.tap(below);
    EXPECT_THAT(owner->heard(), ElementsAre(TOUCH_UP_INSIDE));
}
