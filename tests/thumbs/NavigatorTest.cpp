/*
 * Leads the navigator's message box, its tips balloon and its character through their states on a
 * stage, and takes pictures on the way. The fixture is the delegate of the dialog, the controller
 * and the balloon at once and writes their calls into one journal, in the order they come. A test
 * sets a message, lets time pass, taps, and compares the journal. Where the journal is emptied
 * with std::exchange, the next check sees new entries only; elsewhere it keeps growing.
 */
#include "ccb/dialog/DialogObj.h"
#include "ccb/navi/CCBNaviCharaControler.h"
#include "ccb/navi/CCBNaviCharaTipsOBJ.h"
#include "ccb/navi/CCBNaviCharactor.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Director.h"
#include "tests/support/Find.h"
#include "tests/thumbs/Toolkit.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A screen that the navigator leads through, with a journal of what it heard.
class Navigator : public ToolkitTest,
                  public DialogObjDelegate,
                  public CCBNaviCharaControlerDelegate,
                  public CCBNaviCharaTipsOBJDelegate {
protected:
    using ToolkitTest::ToolkitTest;

    CCBNaviCharaControler* lead()
    {
        // The fixture is handed over twice, for two kinds of calls. The name given here comes back
        // through pressedDialogButtonName when OK is tapped, while setDelegate brings the word
        // that the navigator has closed.
        auto* navi = CCBNaviCharaControler::tutorialNaviWithFrameNode(stage().scene(), this, "tutorialButton");
        navi->setDelegate(this);
        return navi;
    }

    void pressedDialogButtonName(std::string name) override { heard.push_back(name); }
    void completeNaviCharaControlerClose(CCBNaviCharaControler* navi) override
    {
        // The key is the last argument of setMessage, so the entry tells which message was up when
        // it closed.
        heard.push_back("closed " + std::to_string(navi->getMessageKey()));
    }
    void completeNaviCharaTipsObjClose(CCBNaviCharaTipsOBJ*) override { heard.push_back("tips closed"); }

    std::vector<std::string> heard;
};

// The screen in pixels. The test below counts in units half that size, hence its height of 568.
struct TallNavigator : Navigator {
    TallNavigator() : Navigator({640, 1136}) {}
};

}

TEST_F(Navigator, ShowsAMessageAfterTheOther)
{
    Fingers fingers(stage());
    CCBNaviCharaControler* navi = lead();
    EXPECT_FALSE(navi->isVisible());
    navi->setMessage(
        "今回は先ほどのクエストで\n手に入れたユニットを素材に\n選択してみましょう。\n \n素材選択を押してください。",
        CCBNaviCharactor::FACE_SMILE_OPEN, 3);
    stage().seconds(1);
    shot("navigator");
    // OK reports the button's name and nothing else: the journal has no entry about closing, and
    // the navigator takes the next message.
    fingers.tap(findText(navi, "OK"));
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("tutorialButton"));

    navi->setMessage("いってらっしゃい！", CCBNaviCharactor::FACE_HAPPY, 4);
    stage().seconds(0.3);
    shot("navigator_short");
    // Closing a second time while the first is under way must not report again, so a single
    // "closed 4" is expected.
    navi->close();
    navi->close();
    stage().seconds(1);
    EXPECT_THAT(heard, ElementsAre("closed 4"));
    EXPECT_FALSE(navi->isVisible());
    fingers.tap({214, 200});
    EXPECT_THAT(heard, ElementsAre("closed 4")) << "nothing of it is left to press";
}

TEST_F(Navigator, TakesALargerBoxFromTheThirdAndTheSixthLineBreak)
{
    // The cases sit on both sides of each limit: two breaks are the last for the small box, three
    // and five share the middle one, and six need the large one. The window is an index into the
    // member names below.
    const struct {
        size_t breaks;
        float height;
        int window;
    } cases[] = {{2, 45, 0}, {3, 90, 1}, {5, 90, 1}, {6, 120, 2}};
    CCBNaviCharaControler* const navi = lead();
    for (const auto& c : cases) {
        // One line to start with, and a further one for each break, so two breaks make three
        // lines.
        std::string text = "あ";
        for (size_t line = 0; line < c.breaks; ++line)
            text += "\nん";
        navi->setMessage(text, CCBNaviCharactor::FACE_NORMAL, 0);
        EXPECT_EQ(c.height, findClass(navi, "DialogItemTextBoxObj")->contentSize().height) << c.breaks;

        const auto* const tips = CCBNaviCharaTipsOBJ::createNaviObj(stage().scene(), 0, 0, "題", text);
        // Counts along with the names, so exactly one window may show. With three breaks the
        // expected index is 1, and only the member ending in M is visible.
        int window = 0;
        for (const char* member : {"_ccbNodeWindowS", "_ccbNodeWindowM", "_ccbNodeWindowL"})
            EXPECT_EQ(window++ == c.window, findMember(tips, member)->isVisible()) << member << " " << c.breaks;
    }
}

TEST_F(Navigator, HasThirteenFaces)
{
    for (int face = CCBNaviCharactor::FACE_NORMAL; face <= CCBNaviCharactor::FACE_FIGHT; face++) {
        auto* character = as<CCBNaviCharactor>(LayoutReader::read("interface/navi/CCBNaviCharactor.ccbi"));
        // The cast gives null if the layout holds another class, and the test has to stop before
        // the character is used.
        ASSERT_TRUE(character);
        character->setFaceType(face);
        EXPECT_NE("", Timelines::of(character)->running()) << face;
        character->setScale(0.62f);
        // Four to a row: face 5 is in column 1 and row 1 and stands at 121, 242.
        character->setPosition(45 + 76 * (face % 4), 360 - 118 * (face / 4));
        stage().add(character);
    }
    stage().seconds(1);
    shot("navigator_faces");
}

TEST_F(Navigator, DoesNotStartAFaceThatShowsAnew)
{
    auto* character = as<CCBNaviCharactor>(LayoutReader::read("interface/navi/CCBNaviCharactor.ccbi"));
    stage().add(character);
    // Sets the face and asks at once which timeline runs, with no frame in between. An empty name
    // means that the call started nothing.
    const auto runningAfter = [&](int face) {
        character->setFaceType(face);
        return Timelines::of(character)->running();
    };
    EXPECT_EQ("happy", runningAfter(CCBNaviCharactor::FACE_HAPPY));
    // The happy timeline has to run out first. Otherwise it would still be running below, and
    // nobody could tell whether the same face had started it again.
    stage().seconds(1);
    EXPECT_EQ("", runningAfter(CCBNaviCharactor::FACE_HAPPY));
    EXPECT_EQ("", runningAfter(13)) << "there is no such face";
    EXPECT_EQ("cry", runningAfter(CCBNaviCharactor::FACE_CRY));
}

TEST_F(Navigator, GivesTipsInABalloonThatFits)
{
    // The short text breaks its lines with a newline, the other two with a bar. Both have to come
    // out as line breaks in the picture.
    const struct {
        const char *name, *text;
        int face;
    } cases[] = {
        {"short", "同じ色の兵を３つ以上並べると\n攻撃できます。", CCBNaviCharactor::FACE_NORMAL},
        {"medium", "兵を指でなぞると、通った道の兵と|入れ替わります。|あわてず、ゆっくり道を選んで|ください。",
            CCBNaviCharactor::FACE_SMILE},
        {"long",
            "一つめの列|二つめの列|三つめの列|四つめの列|五つめの列|六つめの列|七つめの列|八つめの列|九つめの列|"
            "十こめの列",
            CCBNaviCharactor::FACE_FIGHT},
    };
    for (const auto& c : cases) {
        auto* tips = CCBNaviCharaTipsOBJ::createNaviObj(stage().scene(), 1910, c.face, "兵の並べ方", c.text);
        tips->setDelegate(this);
        // A new balloon is hidden until open() is called, so it can get its delegate before
        // anything shows.
        EXPECT_FALSE(tips->isVisible());
        tips->open();
        stage().seconds(0.5);
        shot(std::string("tips_") + c.name);

        Fingers(stage()).tap(findText(tips, "OK"));
        stage().seconds(0.5);
        EXPECT_THAT(std::exchange(heard, {}), ElementsAre("tips closed"));
        EXPECT_FALSE(tips->isVisible());
        // The balloon is only known to be hidden at this point, so the test takes it off the scene
        // itself before the next one comes.
        tips->removeFromParent();
    }
}

TEST_F(TallNavigator, StandsInTheMiddle)
{
    CCBNaviCharaControler* const navi = lead();
    navi->setMessage("こ、これは…！\n強力なユニットが出ましたね！\nきっとこの先、あなたの力に\nなってくれますよ♪\n "
                     "\nさっそく部隊に\n加えてみましょう！",
        CCBNaviCharactor::FACE_SAD_OPEN, 0);
    stage().seconds(1);
    shot("navigator_tall");
    EXPECT_EQ(Point(214, 568 / 2), findClass(navi, "DialogObj")->toWorld({}));
    const Point character = findClass(navi, "CCBNaviCharactor")->toWorld({});
    EXPECT_EQ(64, character.x);
    // The character stands at 45 percent of the height less 90, here about 165.6. The factor isn't
    // exact as a float, so the comparison allows for rounding, unlike that of x.
    EXPECT_FLOAT_EQ(568 * 0.45f - 90, character.y);
}
