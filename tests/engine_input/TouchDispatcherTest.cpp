/*
 * Checks who hears a touch or the back key, in what order, and what happens when handlers come, go
 * or change during a touch. Fingers supplies input, Stage lets frames pass, and listeners and
 * screens write what reaches them into one shared journal. A test then compares the whole journal,
 * so an unexpected call fails it as surely as a missing one. Listeners are asked one touch at a
 * time by priority, and screens receive touches in groups after them.
 */
#include "engine/input/Layer.h"
#include "engine/node/Director.h"
#include "tests/support/Fingers.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Journal = std::vector<std::string>;

// Writes down what it hears: "name began", "name moved", … It registers as its kind in the game does.
class Listener : public Node, public TouchHandler {
public:
    Listener(Journal& journal, std::string name, int priority, bool swallows)
        : m_journal(journal),
          m_name(std::move(name)),
          m_priority(priority),
          m_swallows(swallows)
    {
        setContentSize({100, 100});
    }

    // Registration follows the stage: the listener is added to the dispatcher on entering and
    // removed on leaving. Taking a node off the stage is therefore enough to silence it.
    void enter() override
    {
        Node::enter();
        TouchDispatcher::shared().add(this, this, m_priority, m_swallows);
    }
    void exit() override
    {
        TouchDispatcher::shared().remove(this);
        Node::exit();
    }

    // With claims off the touch is refused and nothing is written, so a listener that was asked
    // and declined leaves no trace in the journal.
    bool touchBegan(Touch* touch) override { return claims && hear("began", touch); }
    void touchMoved(Touch* touch) override { hear("moved", touch); }
    void touchEnded(Touch* touch) override { hear("ended", touch); }
    void touchCancelled(Touch* touch) override { hear("cancelled", touch); }

    bool claims = true;
    // Called after the entry is written, so whatever it sets off appears later in the journal.
    // Tests use it to change the stage in the middle of a touch.
    std::function<void(const std::string& what, Touch* touch)> then;

private:
    bool hear(const std::string& what, Touch* touch)
    {
        m_journal.push_back(m_name + " " + what);
        if (then)
            then(what, touch);
        return true;
    }

    Journal& m_journal;
    std::string m_name;
    int m_priority;
    bool m_swallows;
};

// It has no entry for cancelled touches: a cancelled one arrives in touchesEnded and is written as
// "screen ended". The number of touches is added only when there are several, as in "screen moved
// 2".
class Screen : public Layer {
public:
    explicit Screen(Journal& journal) : m_journal(journal) { setTouchEnabled(true); }

    void touchesBegan(const Touches& touches) override { hear("began", touches); }
    void touchesMoved(const Touches& touches) override { hear("moved", touches); }
    void touchesEnded(const Touches& touches) override { hear("ended", touches); }
    void keyBack() override { m_journal.push_back("screen back"); }

private:
    void hear(const std::string& what, const Touches& touches)
    {
        m_journal.push_back("screen " + what + (touches.size() > 1 ? " " + std::to_string(touches.size()) : ""));
    }

    Journal& m_journal;
};

class TouchDispatching : public testing::Test {
protected:
    Listener* add(const std::string& name, int priority, bool swallows, Node* parent = nullptr)
    {
        // The scene is already running, so a listener added here registers at once, and the order
        // of the add() calls is the order of registration.
        auto* listener = create<Listener>(journal, name, priority, swallows);
        (parent ? parent : stage.scene())->addChild(listener);
        return listener;
    }

    // Empties the journal as it returns it, so the next check sees only what came after this one.
    Journal heard() { return std::exchange(journal, {}); }

    Stage stage;
    Fingers fingers{stage};
    Journal journal;
};

constexpr Point INSIDE{50, 50};

}

TEST_F(TouchDispatching, AsksByPriorityThenByRegistrationUntilOneSwallows)
{
    Node* last = add("last", 2, true);
    Node* first = add("first", 1, false);
    Node* second = add("second", 1, true);
    stage.add(create<Screen>(journal));
    // The wildcard stands for the screen, which is asked after all the listeners.
    EXPECT_THAT(TouchDispatcher::shared().askedAt(INSIDE), ElementsAre(first, second, last, testing::_));

    fingers.tap(INSIDE);
    // first lets the touch through and second swallows it, so neither last nor the screen hears of
    // it.
    EXPECT_THAT(heard(), ElementsAre("first began", "second began", "first ended", "second ended"));

    // A new priority keeps the order of registration.
    auto* touch = static_cast<Listener*>(last);
    // last was registered before the other two. With the same priority it now goes ahead of them;
    // counted as a new registration it would come behind.
    TouchDispatcher::shared().add(last, touch, 1, false);
    EXPECT_THAT(TouchDispatcher::shared().askedAt(INSIDE), ElementsAre(last, first, second, testing::_));
}

TEST_F(TouchDispatching, ScreensHearWhatNobodySwallowedAfterTheOthersAndTogether)
{
    add("through", 0, false);
    // It would swallow touches but refuses them. Only a claimed touch is swallowed, so the screen
    // behind still hears both.
    add("row", 1, true)->claims = false;
    stage.add(create<Screen>(journal));

    // The second finger starts outside the 100 × 100 of the listener, which hears it all the same:
    // testing the position is left to the handler. Beginnings and ends come touch by touch, but
    // the screen gets both moves in one call.
    fingers.drag({{INSIDE, {60, 50}}, {{200, 200}, {210, 200}}}, 1.0 / 60);
    EXPECT_THAT(heard(),
        ElementsAre("through began", "screen began", "through began", "screen began", "through moved", "through moved",
            "screen moved 2", "through ended", "screen ended", "through ended", "screen ended"));
}

TEST_F(TouchDispatching, NobodyOnAHiddenBranchIsAskedButAClaimedTouchGoesOn)
{
    Node* branch = Node::create();
    stage.add(branch);
    Listener* drop = add("drop", 0, false, branch);
    Ref<Listener> image;
    // While the touch begins, the listener hides itself and puts another in its place. The hidden
    // one keeps the touch it has claimed, and the new one does not get a touch that began before
    // it was there.
    drop->then = [&](const std::string& what, Touch*) {
        if (what != "began")
            return;
        drop->setVisible(false);
        image = add("image", 0, false);
    };
    fingers.drag(INSIDE, {60, 60}, 1.0 / 60);
    EXPECT_THAT(heard(), ElementsAre("drop began", "drop moved", "drop ended"));

    // Now the listener itself is visible and only its parent is hidden, which must be enough to
    // keep it from being asked. The image goes away so that nobody else can answer.
    drop->setVisible(true);
    branch->setVisible(false);
    image->removeFromParent();
    fingers.tap(INSIDE);
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(TouchDispatching, WhoIsSwitchedOffOrLeavesTheStageHearsNoMore)
{
    Listener* first = add("first", 0, false);
    // Held by a Ref because removeFromParent() below takes away the reference of its parent.
    const Ref<Listener> second = add("second", 1, false);
    // second leaves while the dispatcher is still handing out this very move. It must hear neither
    // the rest of the move nor the end.
    first->then = [&](const std::string& what, Touch*) {
        if (what == "moved")
            second->removeFromParent();
    };
    fingers.drag(INSIDE, {60, 60}, 1.0 / 60);
    EXPECT_THAT(heard(), ElementsAre("first began", "second began", "first moved", "first ended"));
}

TEST_F(TouchDispatching, AStolenTouchIsCancelledForAllAndThenHeardByTheThiefAlone)
{
    Listener* pages = add("pages", -129, false);
    add("thumbnail", 1, false);
    stage.add(create<Screen>(journal));
    bool stolen = false;
    pages->then = [&](const std::string& what, Touch* touch) {
        // The order of the conditions matters: exchange runs only for a move, so the first move
        // steals and later ones return here. The "cancelled" that cancel() sends back to pages
        // returns here too.
        if (what != "moved" || std::exchange(stolen, true))
            return;
        // Cancel comes before claim, because it takes the touch from everybody, pages included.
        // claim() then gives it back to pages alone.
        TouchDispatcher::shared().cancel(touch);
        TouchDispatcher::shared().claim(pages, touch);
    };
    // Two frames give two moves: the first is stolen before thumbnail and the screen hear it, and
    // the second reaches only pages.
    fingers.drag(INSIDE, {90, 50}, 2.0 / 60);
    EXPECT_THAT(heard(), ElementsAre("pages began", "thumbnail began", "screen began", "pages moved", "pages cancelled",
                             "thumbnail cancelled", "screen ended", "pages moved", "pages ended"));
}

TEST_F(TouchDispatching, WhatTakesAllTouchesFromNowOnAlsoTakesThoseThatAreDown)
{
    add("dialog", -3, false);
    Listener* cover = add("cover", -2, true);
    // The cover declines the touch, so list and button behind it can claim it although it
    // swallows.
    cover->claims = false;
    add("list", 1, false);
    add("button", 1, true);
    fingers.down(INSIDE);
    stage.frames();
    heard();
    // Only listeners with a priority above -2 lose the touch. The dialog at -3 is in front and
    // hears its end as usual.
    TouchDispatcher::shared().cancelBehind(-2);
    fingers.up();
    stage.frames();
    EXPECT_THAT(heard(), ElementsAre("list cancelled", "button cancelled", "dialog ended"));
}

TEST_F(TouchDispatching, AnInterruptedTouchEndsForWhoDoesNotTellTheTwoApart)
{
    struct Drop : Listener {
        using Listener::Listener;
        // Goes past the version in Listener, which would write "cancelled", to the default one,
        // which passes the call on to touchEnded.
        void touchCancelled(Touch* touch) override { TouchHandler::touchCancelled(touch); }
    };
    stage.add(create<Drop>(journal, "drop", 0, false));
    fingers.down(INSIDE);
    fingers.cancel();
    stage.frames();
    EXPECT_THAT(heard(), ElementsAre("drop began", "drop ended"));

    fingers.down(INSIDE);
    stage.frames();
    TouchDispatcher::shared().cancelAll();
    // The finger is lifted after cancelAll() has already ended the touch, and this must not give a
    // second "ended".
    fingers.up();
    stage.frames();
    EXPECT_THAT(heard(), ElementsAre("drop began", "drop ended"));

    // The platform lost the end of the first touch.
    fingers.down(INSIDE);
    // A second down without an up between them: the touch still open has to be ended before the
    // new one begins, or the handler would have two.
    fingers.down(INSIDE);
    stage.frames();
    EXPECT_THAT(heard(), ElementsAre("drop began", "drop ended", "drop began"));
}

TEST_F(TouchDispatching, ASceneChangeForgetsAllTouches)
{
    add("old", 0, false);
    fingers.down(INSIDE);
    stage.frames();

    Scene* scene = Scene::create();
    scene->addChild(create<Listener>(journal, "new", 0, false));
    // The replacement fades for 0.1 seconds. The old listener hears no end of its touch, and moves
    // and taps during the fade reach nobody, the new scene included.
    Director::shared().replace(scene, 0.1f);
    stage.frames();
    fingers.move({60, 60});
    fingers.up();
    fingers.tap(INSIDE); // The fade is not over.
    stage.seconds(0.1);
    EXPECT_THAT(heard(), ElementsAre("old began"));

    // After the fade the new scene hears touches as usual.
    fingers.tap(INSIDE);
    EXPECT_THAT(heard(), ElementsAre("new began", "new ended"));
}

TEST_F(TouchDispatching, TheBackKeyReachesScreensWithTheKeypadUnlessATextEntryTakesIt)
{
    // The Ref keeps the screen alive while it is not on the stage. Enabling the keypad is not
    // enough: the first back key goes unheard until the screen has been added.
    const Ref<Screen> screen = create<Screen>(journal);
    screen->setKeypadEnabled(true);
    TouchDispatcher::shared().back();
    stage.frames();
    EXPECT_THAT(heard(), IsEmpty());

    stage.add(screen);
    TouchDispatcher::shared().back();
    stage.frames();
    EXPECT_THAT(heard(), ElementsAre("screen back"));

    TouchDispatcher::shared().setBackFilter([] { return true; });
    TouchDispatcher::shared().back();
    stage.frames();
    // The filter sits in the shared dispatcher and would swallow the back key in later tests if it
    // stayed.
    TouchDispatcher::shared().setBackFilter(nullptr);
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(TouchDispatching, ALayerChangesItsModeFromTheNextTouchOn)
{
    struct Switching : Screen {
        using Screen::Screen;
        void touchesBegan(const Touches& touches) override
        {
            Screen::touchesBegan(touches);
            // Changed in the middle of a touch. That touch still ends in touchesEnded, as "screen
            // ended" shows; the new mode holds from the next one.
            setOneTouchMode(true);
        }
        // In one-touch mode the layer is asked ahead of "below" and swallows the touch, so the
        // second tap leaves the journal empty. It also switches its touches off, so the third tap
        // reaches only "below".
        bool touchBegan(Touch*) override
        {
            setTouchEnabled(false);
            return true;
        }
    };
    Layer* layer = create<Switching>(journal);
    stage.add(layer);
    add("below", 1, false);
    fingers.tap(INSIDE);
    EXPECT_THAT(heard(), ElementsAre("below began", "screen began", "below ended", "screen ended"));
    fingers.tap(INSIDE);
    EXPECT_THAT(heard(), IsEmpty());
    fingers.tap(INSIDE);
    EXPECT_THAT(heard(), ElementsAre("below began", "below ended"));
}

TEST_F(TouchDispatching, AfterAnAbandonedGameANewOneStartsWithoutItsHandlers)
{
    add("old", 0, false);
    Screen* screen = create<Screen>(journal);
    screen->setKeypadEnabled(true);
    stage.add(screen);
    // The old scene is given up with a listener and a keypad screen still registered. Neither may
    // hear the back key or the tap once the new scene runs.
    Director::shared().abandon();
    Director::shared().run(Scene::create());
    stage.frames();

    TouchDispatcher::shared().back();
    fingers.tap(INSIDE);
    EXPECT_THAT(heard(), IsEmpty());
}
