/*
 * Drives the game's widgets on a stage whose time the tests move on themselves, and compares what
 * the widgets show and what they tell their delegates with values worked out beforehand. Some
 * tests call a widget directly, others send touches through Fingers and run frames so that the
 * widgets can react. The delegates are small structs that collect calls in a list, a string or a
 * counter, so that order and number can both be checked. The tests that take pictures do so
 * through shot(), which expects no engine errors either.
 */
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/OptionNode.h"
#include "ccb/obj/base/CCBCountNumObj.h"
#include "ccb/obj/base/CCBGaugeBarObj.h"
#include "ccb/obj/base/CCBIconObjs.h"
#include "ccb/obj/base/CCBScrollbarObj.h"
#include "ccb/obj/base/TouchLayer.h"
#include "ccb/obj/card/LimitBreakCountObj.h"
#include "engine/draw/Texture.h"
#include "engine/layout/LayoutReader.h"
#include "engine/ui/ScrollView.h"
#include "framework/QNSaveDataManager.h"
#include "paged_scroll/PagedScrollLayer.h"
#include "save/CharacterParameter.h"
#include "tests/support/Find.h"
#include "tests/thumbs/Toolkit.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// The node is looked up by the class name in the layout and then cast, so the name and the
// template argument have to mean the same class.
template <class Widget>
Widget* find(Node* root, const char* name)
{
    return as<Widget>(findClass(root, name));
}

class Widgets : public ToolkitTest {
protected:
    using ToolkitTest::ToolkitTest;

    // Fills the widgets of one layout with values, adds a list built by hand and takes a picture
    // under a name of its own for each screen size.
    void showAll(const std::string& name)
    {
        Node* all = LayoutReader::read("interface/test/Widgets");
        ASSERT_TRUE(all);
        stage().add(all);
        auto* coins = find<CCBCountNumObj>(all, "CCBCountNumObj");
        coins->setFormatType(CCBCountNumObj::FORMAT_THOUSANDS);
        coins->setLastLabel("G");
        coins->setActionAddNumber(1234567, 0.5f);
        find<CCBGaugeBarObj>(all, "CCBGaugeBarObj")->setActionToPercent(70, 0.5f);
        find<CCBRareStarObj>(all, "CCBRareStarObj")->getCcbSpriteStar()->setVisible(false);
        CharacterParameter card;
        card.setRarity(4);
        card.setLimitBreak(2);
        find<LimitBreakCountObj>(all, "LimitBreakCountObj")->initializeParameter(&card, 1);

        // A list with its bar.
        Node* rows = Node::create();
        rows->setContentSize({300, 600});
        // The y axis points up, so the first row is at the top: the signs go from 575 down to 575
        // - 50 * 11 = 25 and fill the 600 points evenly.
        for (int row = 0; row < 12; row++) {
            auto* sign = Sprite::create("images/layout/attribute_blue.png");
            sign->setPosition(30, 575 - 50 * row);
            rows->addChild(sign);
        }
        // A window of 200 points onto 600 points of rows, so there is something to scroll and the
        // bar has a knob shorter than its track.
        ScrollView* list = ScrollView::create({300, 200}, rows);
        list->setPosition(10, 40);
        list->showBeginning();
        stage().add(list);
        CCBScrollbarObj* bar = CCBScrollbarObj::createFromFileWithInit(list);
        bar->setY(40);
        stage().add(bar);
        // The count and the gauge run for half a second each, so after a whole second the picture
        // shows them at rest on their targets.
        stage().seconds(1);
        shot("widgets_" + name);
    }
};

// Runs the same widgets on a screen of 1136 pixels in height instead of 960.
struct TallWidgets : Widgets {
    TallWidgets() : Widgets({640, 1136}) {}
};

}

TEST_F(Widgets, EachDrawsWithoutErrors)
{
    showAll("short");
}

TEST_F(TallWidgets, EachDrawsWithoutErrors)
{
    showAll("tall");
}

// Half-way between two teams.
TEST_F(Widgets, PagesFollowTheFinger)
{
    PagedScrollLayer::Pages pages;
    for (const char* attribute : {"red", "blue", "green"}) {
        pages.push_back(BannerLayer::create());
        Node* panel = NineSlice::create("images/layout/panel.png", {14, 14, 14, 14});
        panel->setContentSize({290, 200});
        panel->setPosition(160, 240);
        Node* sign = Sprite::create(format("images/layout/attribute_%s.png", attribute));
        sign->setPosition(145, 100);
        panel->addChild(sign);
        pages.back()->addChild(panel);
    }
    auto* const layer = PagedScrollLayer::nodeWithLayers(pages, 0);
    stage().add(layer);
    Fingers fingers(stage());
    fingers.down({250, 240});
    stage().frames();
    // The first move, from 250 to 220, only turns the touch into a slide. The layer follows from
    // there on, so the second move takes it to 70 - 220 = -150.
    for (const float x : {220, 70}) {
        fingers.move({x, 240});
        stage().frames();
    }
    shot("pages");
    EXPECT_EQ(70 - 220, layer->x()) << "since the drag became a slide";
    // Pages lie 320 points apart, whatever the width of the panel on them, here 290.
    EXPECT_EQ(320, pages[1]->x() - pages[0]->x());
}

namespace {

// Counts once more when the first count is over.
struct CountOwner : CCBCountNumObjDelegate {
    // Starting the next count from inside the callback checks that a label can be given a new run
    // while it reports the end of the last. The size check keeps this to one extra count; without
    // it each end would start another.
    void CCBCountUpNumObjCountUpEnd(CCBCountNumObj* label) override
    {
        ends.push_back(label->text());
        if (ends.size() == 1)
            label->setActionAddNumber(-5, 0.5f);
    }
    std::vector<std::string> ends;
};

}

TEST_F(Widgets, NumbersCountToTheirTargetAndTellOnce)
{
    CountOwner counting;
    auto* label = CCBCountNumObj::create();
    label->setFont("font/BF_UIMenuNum_S.fnt");
    stage().add(label);
    label->setDelegate(&counting);
    label->setFirstLabel("+");
    label->setFormatType(CCBCountNumObj::FORMAT_THOUSANDS);
    label->setActionAddNumber(1000, 1);
    // A quarter of the way to 1000 is 250, which is too small for a comma.
    stage().seconds(0.25);
    EXPECT_EQ("+250", label->text());
    // Now 1.05 seconds have passed, so the first count has ended and the callback has already
    // started the one to 1000 - 5 = 995.
    stage().seconds(0.8);
    EXPECT_THAT(counting.ends, ElementsAre("+1,000"));
    // Much longer than the second count needs, so an end that was told twice would show up in the
    // list.
    stage().seconds(2);
    EXPECT_THAT(counting.ends, ElementsAre("+1,000", "+995"));

    label->setActionAddNumber(0, 0.5f);
    stage().seconds(0.3);
    EXPECT_EQ(2, counting.ends.size());
    stage().seconds(0.3);
    EXPECT_EQ(3, counting.ends.size()) << "a count of nothing takes its time and ends too";

    // Sets the number without a run: the text is right before any frame has passed, the first
    // label stays, and the next count starts from here, 7 + 1 = 8.
    label->setActionNumber(7);
    EXPECT_EQ("+7", label->text());
    label->setActionAddNumber(1, 0.1f);
    stage().seconds(0.2);
    EXPECT_EQ("+8", label->text());
}

// What shows 0 long before the end is not at its end.
TEST_F(Widgets, ACountDownToNothingEndsInTime)
{
    CountOwner counting;
    // With one entry in the list already, the end of this count makes it two, and CountOwner does
    // not start another.
    counting.ends = {"the first"};
    auto* label = CCBCountNumObj::create();
    label->setFont("font/BF_UIMenuNum_S.fnt");
    label->setActionNumber(3);
    stage().add(label);
    label->setDelegate(&counting);
    label->setActionAddNumber(-3, 1);
    // At 0.9 of the way the value is 3 - 2.7 = 0.3, which is shown as 0, yet the end may only be
    // told once the full second is over.
    stage().seconds(0.9);
    EXPECT_EQ("0", label->text());
    EXPECT_EQ(1, counting.ends.size());
    stage().seconds(0.2);
    EXPECT_EQ(2, counting.ends.size());
}

TEST_F(Widgets, GaugesStopAtFull)
{
    struct : CCBGaugeBarObjDelegate {
        void CCBGaugeBarObjCountUpEnd(CCBGaugeBarObj* gauge) override { ends.push_back(gauge->getNPercent()); }
        std::vector<int> ends;
    } delegate;
    auto* gauge = CCBGaugeBarObj::create();
    stage().add(gauge);
    gauge->setDelegate(&delegate);
    gauge->setActionToPercent(50, 0.5f);
    // Half of the run to 50 percent is 25 percent, and the gauge shows it as its horizontal scale.
    stage().seconds(0.25);
    EXPECT_NEAR(0.25f, gauge->scaleX(), 0.02f);
    // Given in the middle of the first run, whose target of 50 counts at once as reached. The new
    // target would be 50 + 70 = 120 and is cut to 100.
    gauge->setActionAddPercent(70, 0.5f);
    EXPECT_EQ(50, gauge->getNPercent()) << "a run goes on from where the last one would have ended";
    stage().seconds(1);
    // One end only: the run that was replaced never reports.
    EXPECT_THAT(delegate.ends, ElementsAre(100));
    gauge->setPercent(150);
    EXPECT_EQ(1, gauge->scaleX());
}

TEST_F(Widgets, ScrollBarsFollowTheirList)
{
    // The window is 200 high and the longest knob 192. For 400 points of content the knob is 192 *
    // 200 / 400 = 96 long, and its middle moves from 52 at offset 0 to 148 at offset -200. Offsets
    // beyond these, as in a bounce, leave it at the nearer end. Content of 150 is shorter than the
    // window, so the knob fills the track around its middle at 100.
    const struct {
        float content, offset, knobLength, knobMiddle;
    } cases[] = {
        {400, -200, 96, 148},                                      // the first rows
        {400, 0, 96, 52}, {400, -100, 96, 100}, {400, 30, 96, 52}, // bounces past its end
        {400, -260, 96, 148}, {150, 50, 192, 100},                 // fits into its window
    };
    for (const auto& c : cases) {
        Node* rows = Node::create();
        rows->setContentSize({320, c.content});
        ScrollView* list = ScrollView::create({320, 200}, rows);
        list->setOffset({0, c.offset});
        // Neither list nor bar is on the stage and no frame runs, so the bar has to take length
        // and place from the list as it is created.
        const CCBScrollbarObj* bar = CCBScrollbarObj::createFromFileWithInit(list);
        const auto* knob = findMember<NineSlice>(bar, "_ccbKnob");
        EXPECT_TRUE(knob->isShown());
        // Five points inside the right edge of a list that is 320 wide.
        EXPECT_EQ(315, bar->x());
        EXPECT_NEAR(c.knobLength, knob->preferredSize().height, 0.1f) << c.content << " " << c.offset;
        EXPECT_NEAR(c.knobMiddle, knob->y(), 0.1f) << c.content << " " << c.offset;
    }
}

TEST_F(Widgets, FourSoulsTellTheLimitBreaks)
{
    // D is a limit break the card has, + one that would be added and - one still open. Two done
    // and one added of four give DD+-. Adding three to three is cut at the fourth soul, a negative
    // number adds nothing, and a card that cannot break shows all four as done.
    const struct {
        bool canBreak;
        int done, added;
        const char* expected;
    } cases[] = {{true, 2, 1, "DD+-"}, {true, 3, 3, "DDD+"}, {false, 1, 0, "DDDD"}, {true, 1, -2, "D---"}};
    auto* row = LimitBreakCountObj::create();
    // Reads the row back as one letter for each soul by comparing its texture with the cached
    // picture of each state. A soul that matches none adds no letter, so the string comes out too
    // short and the comparison fails.
    const auto shown = [&] {
        std::string souls;
        for (const Ref<Node>& soul : row->children()) {
            for (const auto& [sign, file] :
                {std::pair{'D', "soul_icon03"}, {'+', "soul_icon_on"}, {'-', "soul_icon_off"}}) {
                if (as<Sprite>(soul)->texture()
                    == TextureCache::shared().find(format("images/limitbreakico/%s.png", file)))
                    souls += sign;
            }
        }
        return souls;
    };
    // The same row serves all cases, so each call must also clear what the last one has left.
    for (const auto& c : cases) {
        CharacterParameter card;
        card.setRarity(3);
        card.setLimitBreak(c.done);
        card.setLimitBreakMax(4);
        card.setIsLimitBreakAbleFlag(c.canBreak);
        row->initializeParameter(&card, c.added);
        EXPECT_EQ(c.expected, shown());
    }
    row->initializeParameterByAllBlank();
    EXPECT_EQ("----", shown());
}

TEST_F(Widgets, TouchLayersTellWhereTheFingerIs)
{
    struct : TouchLayerDelegate {
        void touchLayerBegin(Point) override { heard += "b"; }
        void touchLayerMove(Point) override { heard += "m"; }
        void touchLayerEnd(Point) override { heard += "e"; }
        std::string heard;
    } front, behind;
    // Both layers cover the same square from 100 to 200. The one added first takes the touches,
    // and the other must not hear any.
    for (auto* delegate : {&front, &behind}) {
        auto* layer = TouchLayer::create();
        layer->setContentSize({100, 100});
        layer->setPosition(100, 100);
        layer->setDelegate(delegate);
        stage().add(layer);
    }
    Fingers fingers(stage());
    fingers.down({199, 150});
    stage().frames();
    // The move to 180 stays inside and is an m. Those to 220 and 230 are outside and are told as
    // an e each. Coming back to 190 is an m again, and lifting the finger gives the last e.
    for (const float x : {180, 220, 230, 190}) {
        fingers.move({x, 150});
        stage().frames();
    }
    fingers.up();
    stage().frames();
    EXPECT_EQ("bmeeme", front.heard);
    // One point beyond the edge, so neither layer hears it.
    fingers.tap({201, 150});
    fingers.down({150, 150});
    stage().frames();
    // A cancelled touch is told to nobody: only the b of its beginning is added.
    fingers.cancel();
    stage().frames();
    EXPECT_EQ("bmeemeb", front.heard);
    EXPECT_EQ("", behind.heard);
}

TEST_F(Widgets, ABannerFadesAsOne)
{
    auto* banner = BannerLayer::create();
    auto* picture = Sprite::create();
    auto* above = Sprite::create();
    picture->addChild(above);
    banner->addChild(picture);
    // A child that is no sprite stands among the others when the opacity is handed on.
    banner->addChild(Node::create());
    EXPECT_EQ(255, banner->getOpacity());
    banner->setOpacity(128);
    EXPECT_EQ(128, banner->getOpacity());
    // The opacity reaches the banner's own children but is not written to the children below them,
    // so above keeps its 255.
    EXPECT_EQ(128, picture->getOpacity());
    EXPECT_EQ(255, above->getOpacity());
}

namespace {

// Counts how often the dialog asks to be closed, and can turn button presses down through accepts.
struct OptionOwner : OptionNodeDelegate {
    void closeOption(OptionNode*) override { closed++; }
    bool isTouchOptionButton(OptionNode*) override { return accepts; }
    int closed = 0;
    bool accepts = true;
};

// Reads the options back from storage into a fresh struct. getSaveOptionData() gives those in use,
// so comparing the two tells an option that is applied from one that is saved too.
SaveOptionData storedOptions()
{
    SaveOptionData options;
    QNSaveDataManager::sharedSaveDataManager()->getOptionDataFromLocalStrage(&options);
    return options;
}

}

TEST_F(Widgets, OptionsApplyAtOnceAndAreSaved)
{
    QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
    // The manager is shared, so options left by another test could still be in it. Both the
    // options in use and the stored ones start from the defaults.
    save->setDefaultOptionData(save->getSaveOptionData());
    save->saveOptionData();
    OptionOwner owner;
    auto* node = OptionNode::create();
    node->setDelegate(&owner);
    stage().add(node);
    const Size full = node->openOptionDialog(true, true, true, CCBEdgeToEdge::getEtoEResolutionCenterPostion());
    stage().seconds(0.5);
    shot("options");

    Fingers fingers(stage());
    fingers.tap(findText(node, "リスト"));
    EXPECT_EQ(1, storedOptions().listArrangement);
    shot("options_list");
    fingers.tap(findText(node, "リスト"));
    fingers.tap(findText(node, "通常"));
    EXPECT_EQ(0, storedOptions().listArrangement);
    // While the owner turns presses down, the button must leave the sound on.
    owner.accepts = false;
    node->pressedDialogButtonName("se_off");
    owner.accepts = true;
    EXPECT_EQ(1, save->getSaveOptionData()->seOn);
    node->pressedDialogButtonName("SE_OFF");
    EXPECT_EQ(0, storedOptions().seOn);

    // The volume is heard at once and saved when the slider rests.
    node->changeSlider(nullptr, 20.9f);
    // Time is passed to the node by hand. The second change restarts the wait, so after 0.9 + 0.9
    // seconds only 0.9 count and storage still has the default of 50. The next 0.2 complete the
    // wait. The fraction is dropped: 30.9 becomes 30.
    node->update(0.9f);
    node->changeSlider(nullptr, 30.9f);
    node->update(0.9f);
    EXPECT_EQ(30, save->getSaveOptionData()->bgmVolume);
    EXPECT_EQ(50, storedOptions().bgmVolume);
    node->update(0.2f);
    EXPECT_EQ(30, storedOptions().bgmVolume);
    // Left waiting on purpose, as closing takes only half a second.
    node->changeSlider(nullptr, 40);

    fingers.tap(findText(node, "戻る"));
    stage().seconds(0.5);
    EXPECT_EQ(1, owner.closed);
    node->removeFromParent();
    EXPECT_EQ(40, storedOptions().bgmVolume) << "leaving saves what had no time to rest";

    auto* short_ = OptionNode::create();
    stage().add(short_);
    // With all three flags off the dialog has fewer parts and must come out lower than the full
    // one.
    EXPECT_GT(full.height, short_->openOptionDialog(false, false, false, {}).height);
    stage().seconds(0.5);
    shot("options_without_back");
}
