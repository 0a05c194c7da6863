/*
 * Presses a button with simulated fingers and checks its zoom, its size, its look in each state
 * and how far its tint reaches. The fixture puts one button of 60 × 30 on a stage and reports its
 * presses to a counter. Touches and zooms advance with the stage's time, so a test has to run
 * frames between a touch and what it expects of it. A press can also run a function that changes
 * the button in the middle of its own call.
 */
#include "engine/ui/Button.h"
#include "tests/engine_ui/Pictures.h"
#include "tests/support/Fingers.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

struct Presser : Object {
    int presses = 0;
    std::function<void(Button*)> then;

    void pressed(Object* sender, unsigned)
    {
        // Counted before the function runs, so the count holds whatever that function does to the
        // button.
        ++presses;
        if (then)
            then(as<Button>(sender));
    }
};

class Buttons : public testing::Test {
protected:
    Buttons()
    {
        button = Button::create(picture(60, 30), "OK", TEST_FONT, 12);
        button->setPosition(100, 100);
        button->addTarget({presser.get(), &Presser::pressed}, TOUCH_UP_INSIDE);
        stage.add(button);
    }

    Stage stage;
    Fingers fingers{stage};
    // The button's target is made from the bare pointer, so this reference keeps the receiver
    // alive during the test.
    const Ref<Presser> presser = create<Presser>();
    Ref<Button> button;
};

}

TEST_F(Buttons, GrowUnderTheFingerAndAreBackInSizeHoweverItEnds)
{
    // A scale other than 1, and a different one for each direction, shows that the button returns
    // to its own scale and not to a fixed one.
    button->setScale(2, 1);
    // The ways a press can end. The one that stops the actions first lets the way back begin, so
    // it cuts off the zoom itself; the size must be right even then. The last takes the button off
    // the stage and puts it back, and the fixture's reference keeps it alive in between.
    const struct {
        const char* name;
        std::function<void()> finish;
    } cases[] = {
        {"lifted", [&] { fingers.up(); }},
        {"slid off",
            [&] {
                fingers.move({300, 300});
            }},
        {"interrupted", [&] { fingers.cancel(); }},
        {"disabled", [&] { button->setEnabled(false); }},
        {"touch off", [&] { button->setTouchEnabled(false); }},
        {"others' actions stopped", [&] { fingers.up(), stage.frames(), button->stopActions(); }},
        {"taken out", [&] { button->removeFromParent(), stage.add(button); }},
    };
    for (const auto& c : cases) {
        // Earlier cases leave the button switched off, so both switches are set again before the
        // finger comes down.
        button->setEnabled(true);
        button->setTouchEnabled(true);
        fingers.down({100, 100});
        stage.frames();
        EXPECT_TRUE(button->isTouchActionRunning()) << c.name;
        stage.seconds(0.05);
        EXPECT_FALSE(button->isTouchActionRunning()) << c.name;
        // The zoom adds a tenth: 2 * 1.1 = 2.2. It is reached within 0.05 s, and the way back
        // takes no more than 0.1 s.
        EXPECT_FLOAT_EQ(2.2f, button->scaleX()) << c.name;
        c.finish();
        stage.seconds(0.1);
        EXPECT_FALSE(button->isTouchActionRunning()) << c.name;
        EXPECT_EQ(2, button->scaleX()) << c.name;
        EXPECT_EQ(1, button->scaleY()) << c.name;
    }
}

TEST_F(Buttons, DisabledByTheirOwnCallTheyStillEndTheirZoom)
{
    // The button is disabled while it is still reporting the press, when its zoom hasn't ended
    // yet.
    presser->then = [](Button* pressed) { pressed->setEnabled(false); };
    fingers.tap(button);
    EXPECT_EQ(1, presser->presses);
    EXPECT_TRUE(stage.runUntil([&] { return !button->isTouchActionRunning(); }, 0.1));
    // A disabled button takes no tap, so the count stays at 1.
    fingers.tap(button);
    EXPECT_EQ(1, presser->presses);
}

TEST_F(Buttons, AreAsLargeAsTheirPictureUnlessToldOtherwise)
{
    EXPECT_EQ((Size{60, 30}), button->contentSize());
    button->setPreferredSize({80, 40});
    button->setBackground(picture(10, 10));
    // A size that was asked for outlasts a new background; the 10 × 10 picture is stretched to it.
    EXPECT_EQ((Size{80, 40}), button->contentSize());
    EXPECT_EQ((Size{80, 40}), button->background()->contentSize());
    const Button* plain = Button::create(nullptr, "OK", TEST_FONT);
    // With no picture, the title gives the button its size.
    EXPECT_EQ(as<Node>(plain->titleLabel())->contentSize(), plain->contentSize());
}

TEST_F(Buttons, EachStateHasItsLookOrTheNormalOne)
{
    const Ref<SpriteFrame> normal = button->background()->frame(), disabled = picture(10, 10);
    button->setPreferredSize({80, 40});
    button->setBackground(disabled, STATE_DISABLED);
    button->setTitle("…", STATE_DISABLED);
    button->setHighlighted(true);
    // No look was given for the highlighted state, so the normal one serves. The same holds for
    // the title.
    EXPECT_EQ(normal, button->background()->frame());
    EXPECT_EQ("OK", button->titleLabel()->text());
    button->setHighlighted(false);

    button->setEnabled(false);
    EXPECT_EQ(disabled, button->background()->frame());
    EXPECT_EQ("…", button->titleLabel()->text());
    // The disabled picture is 10 × 10 itself, so the preferred size has to be applied again when
    // the state brings in another frame.
    EXPECT_EQ((Size{80, 40}), button->background()->contentSize());

    // A choice that stands is shown highlighted and can't be pressed.
    button->setHighlighted(true);
    // Disabled and highlighted together don't count as disabled alone, so the look set for that
    // state gives way to the normal one.
    EXPECT_EQ(normal, button->background()->frame());
}

TEST_F(Buttons, ColourAndOpacityReachTheBackgroundAndNeitherTitleNorBadges)
{
    Sprite* badge = Sprite::create(picture(5, 5));
    button->addChild(badge);
    button->setColor(GREY);
    button->setOpacity(100);
    EXPECT_EQ(GREY, button->background()->getDisplayedColor());
    EXPECT_EQ(100, button->background()->getDisplayedOpacity());
    // Both are children of the button and still keep their own full values; the tint is meant for
    // the background alone.
    for (const Tinted* bright : {as<const Tinted>(button->titleLabel()), as<const Tinted>(badge)}) {
        EXPECT_EQ(WHITE, bright->getDisplayedColor());
        EXPECT_EQ(255, bright->getDisplayedOpacity());
    }
}
