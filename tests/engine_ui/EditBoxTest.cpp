/*
 * Puts text boxes on a stage and checks both sides of a text entry: the calls that go out to the
 * platform's field, read back with java::takeCalls(), and the events that reach the listener. The
 * fixture is itself the listener and writes the events to a journal, which heard() returns and
 * empties. The platform's part is played by calling EditBox's static textChanged() and textDone()
 * with the field's number. Reading empties both records, so a test has to read them in order, and
 * open() fails if a call is left over from before.
 */
#include "engine/ui/EditBox.h"
#include "engine/java/Java.h"
#include "tests/engine_ui/Pictures.h"
#include "tests/support/Fingers.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class EditBoxes : public testing::Test, public EditBoxListener {
protected:
    EditBoxes()
    {
        // Drops calls recorded before this test; the first open() expects exactly one.
        java::takeCalls();
        box = add({160, 300});
        box->setText("old");
    }
    // Ends an entry that is still open while the fixture, its listener, stands. The open box is
    // shared state, so the next test would otherwise meet it.
    ~EditBoxes() override { box->removeFromParent(); }

    EditBox* add(Point place)
    {
        EditBox* made = EditBox::create({240, 24}, picture(9, 9));
        made->setFont(TEST_FONT, 12);
        made->setListener(this);
        made->setPosition(place);
        stage.add(made);
        return made;
    }

    // The calls of the platform's field since the last time, each as its method and its number.
    std::vector<std::string> fieldCalls()
    {
        std::vector<std::string> calls;
        // Numbers count from the last open(): its field is 0 and the one opened after it is 1,
        // however many fields came before.
        for (const java::Call& call : java::takeCalls())
            calls.push_back(call.method + " " + std::to_string(java::answerAs<int>(call.arguments[0]) - number));
        return calls;
    }

    // Opens the box and takes its number as 0.
    void open()
    {
        fingers.tap(box);
        const std::vector<java::Call> calls = java::takeCalls();
        ASSERT_EQ(1u, calls.size());
        field = calls[0].arguments;
        number = java::answerAs<int>(field[0]);
        ASSERT_THAT(heard(), ElementsAre("begin"));
    }
    std::vector<std::string> heard() { return std::exchange(journal, {}); }

    void editBoxEditingDidBegin(EditBox*) override { journal.push_back("begin"); }
    void editBoxTextChanged(EditBox*, const std::string& text) override { journal.push_back("changed " + text); }
    void editBoxEditingDidEnd(EditBox* ended) override { journal.push_back("ended " + ended->text()); }
    void editBoxReturn(EditBox*) override
    {
        journal.push_back("return");
        // Emptied before it runs, so that a return caused by the action itself does not start it
        // again.
        if (const auto next = std::exchange(atReturn, nullptr))
            next();
    }

    Stage stage;
    Fingers fingers{stage};
    Ref<EditBox> box;
    std::vector<std::string> journal;
    std::function<void()> atReturn;
    std::vector<java::Value> field;
    int number = 0;
};

}

TEST_F(EditBoxes, OpenThePlatformsFieldOverThemselvesAndTakeItsText)
{
    box->setMaxLength(4);
    box->setInputMode(EditBox::InputMode::email);
    open();
    // The field takes its upper left corner in pixels: a box of 240 × 24 centred on (160, 300)
    // begins at 160 - 120 = 40 and reaches up to 300 + 12 = 312.
    const Point corner = View::shared().toPixels({40, 312});
    const std::vector<java::Value> expected{number, std::string("old"), 4, 1, 1, static_cast<int>(corner.x),
        static_cast<int>(corner.y), static_cast<int>(240 * View::shared().scaleX()),
        static_cast<int>(24 * View::shared().scaleY())};
    EXPECT_EQ(expected, field);

    // A number that is not the open field's is passed over. The five characters given to the first
    // textDone() are cut to the maximum of four, and as these differ from the last text, a change
    // is reported before the end. The second textDone() finds the entry over.
    EditBox::textChanged(number + 1, "nobody's");
    EditBox::textChanged(number, "戻る");
    EditBox::textDone(number, "戻る戻る戻");
    EditBox::textDone(number, "late");
    EXPECT_THAT(heard(), ElementsAre("changed 戻る", "changed 戻る戻る", "ended 戻る戻る", "return"));
}

TEST_F(EditBoxes, EveryEntryEndsWithEndedAndReturnOrWithoutAWord)
{
    EditBox* other = add({160, 100});
    // Where reports is false, the box is disabled, hidden or removed: the platform's field is
    // closed all the same, but the listener hears nothing.
    const struct {
        const char* name;
        std::function<void()> finish;
        bool reports;
    } cases[] = {
        {"closed", [&] { box->close(); }, true},
        {"the back key", [] { TouchDispatcher::shared().back(); }, true},
        {"a touch elsewhere",
            [&] {
                fingers.tap({10, 10});
            },
            true},
        {"disabled", [&] { box->setEnabled(false), box->setEnabled(true); }, false},
        {"hidden", [&] { box->setVisible(false), stage.frames(), box->setVisible(true); }, false},
        {"a hidden parent", [&] { stage.scene()->setVisible(false), stage.frames(), stage.scene()->setVisible(true); },
            false},
        {"off the stage", [&] { box->removeFromParent(), stage.add(box); }, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        open();
        c.finish();
        stage.frames();
        EXPECT_FALSE(box->isOpen());
        EXPECT_THAT(fieldCalls(), ElementsAre("close 0"));
        EXPECT_EQ(c.reports ? std::vector<std::string>({"ended old", "return"}) : std::vector<std::string>(), heard());
    }

    // One tap does both: it ends the first entry with its reports and opens the other box.
    open();
    fingers.tap(other);
    EXPECT_EQ(other, EditBox::openBox());
    EXPECT_THAT(heard(), ElementsAre("ended old", "return", "begin"));
}

TEST_F(EditBoxes, OneIsOpenAtATimeAlsoWhenTheEndOfAnEntryOpensTheNext)
{
    EditBox *next = add({160, 200}), *wanted = add({160, 100});
    open();
    // Runs inside wanted->open(), while the first box's entry is being ended. The box opened here
    // wins, and wanted sends no open call of its own.
    atReturn = [=] { next->open(); };
    wanted->open();
    EXPECT_EQ(next, EditBox::openBox());
    EXPECT_FALSE(wanted->isOpen());
    EXPECT_THAT(fieldCalls(), ElementsAre("close 0", "open 1"));
}

TEST_F(EditBoxes, TheBackKeyThatClosesATextEntryGoesNoFurther)
{
    struct Screen : Layer {
        int backs = 0;
        void keyBack() override { ++backs; }
    };
    auto* screen = create<Screen>();
    screen->setKeypadEnabled(true);
    stage.add(screen);
    open();
    TouchDispatcher::shared().back();
    stage.frames();
    EXPECT_EQ(0, screen->backs);
    TouchDispatcher::shared().back();
    stage.frames();
    EXPECT_EQ(1, screen->backs);
}

TEST_F(EditBoxes, TheFieldFollowsTheBoxAndTextSetByCodeSendsNothing)
{
    open();
    stage.frames(3);
    EXPECT_THAT(fieldCalls(), IsEmpty());
    // Three frames bring one call: a new place is sent once, as another open with the same number.
    box->setY(200);
    stage.frames(3);
    EXPECT_THAT(fieldCalls(), ElementsAre("open 0"));
    box->setText("new");
    EXPECT_THAT(heard(), IsEmpty());
}
