/*
 * Builds real node trees from layout files and compares the nodes with the values in the file. The
 * fixture puts pictures into a temporary assets folder and offers short makers for layout values;
 * a test composes a LayoutFile, stores it with put() or hands over its bytes, and reads it through
 * LayoutReader. The result is a TestScreen, whose bound members lead to the nodes under test.
 * Loaders, textures, read layouts and the log are shared by the process, so tests clear or purge
 * them where it matters.
 */
#include "engine/core/Log.h"
#include "engine/node/NineSlice.h"
#include "engine/node/ParticleSystem.h"
#include "engine/ui/Button.h"
#include "engine/ui/Menu.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "tests/engine_layout/TestScreen.h"
#include "tests/support/Errors.h"
#include "tests/support/Find.h"
#include "tests/support/Stage.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The room given to the root; a root sized 100 percent fills it.
constexpr Size AREA{320, 480};

class LayoutReaderTest : public LayoutTest {
protected:
    LayoutReaderTest()
    {
        // The two pictures differ in size, so a node's size tells which of them it shows.
        TemporaryRoots::put(m_roots.assets + "a.png", Image::create(30, 12)->png());
        TemporaryRoots::put(m_roots.assets + "b.png", Image::create(8, 8)->png());
    }
    // The texture cache outlives the test while the picture files do not, so it is emptied before
    // the next test makes its own.
    ~LayoutReaderTest() override { TextureCache::shared().removeAll(); }

    // A boolean is kept in the integer field, as 0 or 1.
    static LayoutValue flag(bool on) { return {.type = Type::boolean, .integer = on}; }
    static LayoutValue whole(int number) { return {.type = Type::integer, .integer = number}; }
    static LayoutValue numbers(std::vector<float> values) { return {.type = Type::numbers, .numbers = values}; }
    static LayoutValue text(std::string value) { return {.type = Type::text, .text = value}; }
    static LayoutValue picture(std::string file) { return {.type = Type::frame, .file = file}; }
    // The number selects the events that call the method: with 32, the button below reports
    // TOUCH_UP_INSIDE but not TOUCH_DOWN.
    static LayoutValue selector(std::string name) { return {.type = Type::selector, .integer = 32, .text = name}; }
    static LayoutValue layout(std::string file) { return {.type = Type::layout, .file = file}; }
    static LayoutValue font(float size) { return {.type = Type::font, .numbers = {size}, .file = TEST_FONT}; }
    // Serves for positions and sizes alike, with one unit for both axes.
    static LayoutValue place(float x, float y, LayoutUnit unit = LayoutUnit::fromStart)
    {
        return {.type = Type::place, .numbers = {x, y}, .units = {unit, unit}};
    }
};

}

TEST_F(LayoutReaderTest, EveryKindTakesItsProperties)
{
    LayoutFile rows;
    // Taller than the scroll view of 300 by 400 that will hold it, so there is something to
    // scroll.
    rows.root = {.kind = "Layer", .properties = {{"size", place(300, 900)}}};
    put("rows.ccbi", rows);
    TemporaryRoots::put(m_roots.assets + "spark.plist",
        "<plist><dict><key>duration</key><real>0.5</real><key>life</key><real>2</real></dict></plist>");
    // A font with the single letter A (code 65), 6 wide with its advance and 10 high: "AA" must
    // measure 12 by 10.
    TemporaryRoots::put(m_roots.assets + "menu.fnt",
        "common lineHeight=10\npage id=0 file=\"b.png\"\n"
        "char id=65 x=0 y=0 width=5 height=8 xoffset=0 yoffset=0 xadvance=6 page=0");

    LayoutFile file;
    // One child for each kind of node, found again by its member name. The first also carries a
    // property nobody knows and a second "scale" of the wrong type; both have to be passed over.
    file.root = {.className = "TestScreen",
        .properties = {{"size", place(100, 100, LayoutUnit::percent)}},
        .children = {
            {.kind = "Node",
                .member = "place",
                .properties = {{"place", place(50, 50, LayoutUnit::percent)},
                    {"size", place(20, 40, LayoutUnit::fromEnd)}, {"anchor", numbers({0.5f, 1})},
                    {"scale", numbers({2, 3})}, {"rotation", numbers({90})}, {"visible", flag(false)}, {"z", whole(3)},
                    {"tag", whole(7)}, {"touch", flag(true)}, {"size.unheard", text("of")},
                    {"scale", text("of another type")}}},
            {.kind = "Sprite",
                .member = "picture",
                .properties = {{"frame", picture("a.png")}, {"flipX", flag(true)}, {"blend", text("add")},
                    {"opacity", whole(128)}, {"colour", {.type = Type::colour, .colour = {1, 2, 3, 255}}}}},
            {.kind = "Layer",
                .member = "layer",
                .properties = {{"touch", flag(true)}, {"oneTouch", flag(true)}, {"priority", whole(-5)}}},
            {.kind = "ColourLayer", .member = "colour", .properties = {{"size", place(10, 10)}, {"opacity", whole(9)}}},
            {.kind = "NineSlice",
                .member = "slice",
                .properties = {{"frame", picture("a.png")}, {"insets", numbers({1, 2, 3, 4})},
                    {"size", place(90, 80)}}},
            {.kind = "TextLabel",
                .member = "text",
                .properties = {{"font", font(20)}, {"box", numbers({120, 0})}, {"align", whole(2)},
                    {"text", text("ショップ")}}},
            {.kind = "BitmapLabel",
                .member = "number",
                .properties = {{"font", {.type = Type::font, .numbers = {0}, .file = "menu.fnt"}},
                    {"text", text("AA")}}},
            {.kind = "Button",
                .member = "button",
                .properties = {{"frame", picture("a.png")}, {"frame.disabled", picture("b.png")}, {"font", font(14)},
                    {"title", text("戻る")}, {"title.disabled", text("戻れない")}, {"size", place(80, 30)},
                    {"press", selector("pressed:")}, {"priority", whole(4)}, {"enabled", flag(false)}}},
            {.kind = "Slider",
                .member = "slider",
                .properties = {{"frame", picture("a.png")}, {"frame.knob", picture("b.png")},
                    {"range", numbers({1, 99, 50})}, {"press", selector("pressed:")}}},
            {.kind = "Menu",
                .member = "menu",
                .properties = {{"enabled", flag(false)}},
                .children = {{.kind = "ImageItem",
                    .member = "item",
                    .properties = {{"frame", picture("a.png")}, {"frame.disabled", picture("b.png")},
                        {"press", selector("pressed:")}}}}},
            {.kind = "ScrollView",
                .member = "scroll",
                .properties = {{"container", layout("rows.ccbi")}, {"direction", whole(2)}, {"size", place(300, 400)}}},
            {.kind = "ParticleSystem", .member = "particles", .properties = {{"file", text("spark.plist")}}},
        }};
    put("all.ccbi", file);

    // The name is given without its ending, which the reader adds.
    const auto* root = as<TestScreen>(LayoutReader::read("all", AREA));
    ASSERT_TRUE(root);
    EXPECT_EQ(AREA, root->contentSize());

    const Node* node = root->place;
    // Half of the area of 320 by 480.
    EXPECT_EQ((Point{160, 240}), node->position());
    // Measured from the far end: 320 - 20 and 480 - 40.
    EXPECT_EQ((Size{300, 440}), node->contentSize());
    EXPECT_EQ((Point{0.5f, 1}), node->anchor());
    // The later "scale" with a text in it did not disturb the numbers read before it.
    EXPECT_EQ(2, node->scaleX());
    EXPECT_EQ(3, node->scaleY());
    EXPECT_EQ(90, node->rotation());
    EXPECT_FALSE(node->isVisible());
    EXPECT_EQ(node, root->child(7));
    // The node is the first in the file, but its z of 3 moves it behind its siblings in the list.
    EXPECT_EQ(root->children().back(), node) << "z";

    EXPECT_EQ((Size{30, 12}), root->picture->contentSize());
    EXPECT_EQ(BLEND_ADD, root->picture->blend());
    // The colour is set after the opacity and has an alpha of 255, which must not replace the 128.
    EXPECT_EQ(128, root->picture->getOpacity());
    EXPECT_EQ((Colour{1, 2, 3}), root->picture->getColor());

    const auto* layer = findMember<Layer>(root, "layer");
    EXPECT_TRUE(layer->isTouchEnabled() && layer->isOneTouchMode());
    EXPECT_EQ(-5, layer->touchPriority());
    EXPECT_EQ(9, findMember<ColourLayer>(root, "colour")->getOpacity());

    const auto* slice = findMember<NineSlice>(root, "slice");
    EXPECT_EQ((Insets{1, 2, 3, 4}), slice->insets());
    // The size from the file wins over the picture's own 30 by 12.
    EXPECT_EQ((Size{90, 80}), slice->contentSize());

    const auto* label = findMember<TextLabel>(root, "text");
    EXPECT_EQ(20, label->fontSize());
    EXPECT_EQ(Align::right, label->align());
    // The box fixes the width only; its height of 0 sets no limit, so the height is not compared.
    EXPECT_EQ(120, label->contentSize().width);
    EXPECT_EQ(label, findText(root, "ショップ"));
    EXPECT_EQ((Size{12, 10}), findMember(root, "number")->contentSize());

    auto* button = findMember<Button>(root, "button");
    EXPECT_EQ((Size{80, 30}), button->contentSize());
    // The button was read as disabled, so it shows the title of that state; enabling it brings
    // back the normal one.
    EXPECT_EQ("戻れない", button->titleLabel()->text());
    EXPECT_EQ(4, button->touchPriority());
    button->setEnabled(true);
    EXPECT_EQ("戻る", button->titleLabel()->text());
    button->sendEvents(TOUCH_DOWN);
    button->sendEvents(TOUCH_UP_INSIDE);
    // Both events were sent, but the selector is bound to the second alone.
    EXPECT_THAT(root->events, ElementsAre(TOUCH_UP_INSIDE));

    // The range holds the lowest value, the highest and the current one.
    EXPECT_EQ(50, findMember<Slider>(root, "slider")->value());
    EXPECT_FALSE(findMember<Menu>(root, "menu")->isEnabled());
    auto* item = findMember<ImageItem>(root, "item");
    // Activated directly, so the disabled menu around it does not stand in the way. The item
    // passes itself as the sender.
    item->activate();
    EXPECT_EQ(item, root->sender);

    const auto* scroll = findMember<ScrollView>(root, "scroll");
    EXPECT_EQ(ScrollView::Direction::vertical, scroll->direction());
    EXPECT_EQ((Size{300, 900}), scroll->container()->contentSize());
    // 400 - 900: y grows upwards, so the taller container has to hang 500 below the view's origin
    // for its top edge to meet the view's top.
    EXPECT_EQ(-500, scroll->offset().y) << "a list begins at its top";
    // The container comes from a file of its own and so has timelines of its own.
    EXPECT_TRUE(Timelines::of(scroll->container()));
    EXPECT_EQ(0.5f, findMember<ParticleSystem>(root, "particles")->duration());
}

TEST_F(LayoutReaderTest, ASubLayoutIsTheRootOfItsFileUnderTheOuterProperties)
{
    LayoutFile part = screen();
    part.timelines = {{"SceneIn", "", 0.1f, true}};
    // The part's own values: the outer file will override the size but not the place or the
    // factor.
    part.root.properties = {
        {"size", place(10, 10)}, {"place", place(1, 2)}, {"factor", {.type = Type::customNumber, .numbers = {2}}}};
    // In percent, so the result depends on which size the part has when its children are placed.
    part.root.children[0].properties = {{"place", place(50, 50, LayoutUnit::percent)}};
    put("parts/part.ccbi", part);

    LayoutFile outer = screen();
    outer.root.children.push_back({.member = "part",
        .properties = {{"layout", layout("parts/part.ccbi")}, {"size", place(100, 60)},
            {"serial", {.type = Type::customText, .text = "007"}}}});
    put("outer.ccbi", outer);

    const auto* root = as<TestScreen>(LayoutReader::read("outer"));
    ASSERT_TRUE(root->part);
    // The outer file says nothing about the place, so the part's own stays.
    EXPECT_EQ((Point{1, 2}), root->part->position());
    EXPECT_EQ((Size{100, 60}), root->part->contentSize());
    // Half of 100 by 60, the outer size. Placed by the part's own size of 10 by 10, the child
    // would be at 5, 5.
    EXPECT_EQ((Point{50, 30}), root->part->place->position());
    // Both screens have a member of this name, and each is bound to the node from its own file.
    EXPECT_NE(root->place, root->part->place);
    // Custom values reach the same object from both files: the text from the outer one, the number
    // from the inner one.
    EXPECT_EQ("007", root->part->serial);
    EXPECT_EQ(2, root->part->factor);
    // The part starts its own timeline although the file around it has none.
    EXPECT_EQ("SceneIn", Timelines::of(root->part)->running());
    EXPECT_EQ("", Timelines::of(root)->running());
}

TEST_F(LayoutReaderTest, WhatIsMissingLeavesAPlainNodeAndOneLogLine)
{
    // A layout that contains itself; reading it must come to an end and log only once.
    LayoutFile itself = screen();
    itself.root.children.push_back({.properties = {{"layout", layout("itself.ccbi")}}});
    put("itself.ccbi", itself);
    // Only the first 40 bytes, so the file is there but cannot be parsed.
    TemporaryRoots::put(m_roots.assets + "damaged.ccbi", screen().write().substr(0, 40));
    // A loader that is known but yields no node, which must be treated like an unknown class.
    struct Nothing : NodeLoader {
        Node* createNode(Node*, LayoutReader*) override { return nullptr; }
    };
    LoaderLibrary::shared().add("Nothing", create<Nothing>());

    const struct {
        LayoutNode node;
        const char* line;
    } cases[] = {
        {{.properties = {{"layout", layout("gone.ccbi")}}}, "gone.ccbi"},
        {{.properties = {{"layout", layout("damaged.ccbi")}}}, "damaged.ccbi"},
        {{.properties = {{"layout", layout("itself.ccbi")}}}, "is a part of itself"},
        {{.className = "CCBSceneUnknown"}, "CCBSceneUnknown"},
        {{.className = "Nothing"}, "Nothing"},
    };
    for (const auto& c : cases) {
        LayoutFile file = screen();
        // The faulty node goes first, so that the bound `place` below proves that the reader went
        // on to the nodes after it.
        file.root.children.insert(file.root.children.begin(), c.node);
        // Added after the property that fails: finding the tag shows that a plain node was made
        // and took the rest of its properties.
        file.root.children[0].properties.push_back({"tag", whole(5)});
        clearLog();
        const auto* root = as<TestScreen>(LayoutReader::readBytes(file.write()));
        ASSERT_TRUE(root) << c.line;
        EXPECT_TRUE(root->child(5)) << c.line;
        EXPECT_TRUE(root->place) << c.line;
        ASSERT_EQ(1u, recentLog().size()) << c.line;
        // The line must name the file or class at fault, since nothing else tells where the gap in
        // the screen comes from.
        EXPECT_THAT(recentLog()[0].text, HasSubstr(c.line));
    }
    // The library is shared by the process, and the loader would otherwise stay known to later
    // tests.
    LoaderLibrary::shared().remove("Nothing");

    EXPECT_FALSE(LayoutReader::read("gone"));
    EXPECT_FALSE(LayoutReader::readScene("gone"));
    // Unlike read() this never gives null: the empty node has Timelines, so a caller may start one
    // without asking first. The unknown name simply runs nothing.
    const Node* empty = LayoutReader::readOrEmpty("gone");
    ASSERT_TRUE(Timelines::of(empty));
    Timelines::of(empty)->run("SceneIn");
    EXPECT_EQ("", Timelines::of(empty)->running());
    // Empties the log of the errors that these failed reads were meant to cause.
    takeErrors();
}

TEST_F(LayoutReaderTest, AMemberOfTheWrongKindStaysNullAndNamesItsBinding)
{
    // Asks for what its base would do without.
    struct StrictScreen : TestScreen {
        static StrictScreen* create() { return engine::create<StrictScreen>(); }
        void bindLayout(LayoutBindings& layout) override
        {
            // The base binds first and accepts a missing or unfitting picture in silence; the
            // second request for the same member is the one that logs.
            TestScreen::bindLayout(layout);
            layout.member("picture", picture);
        }
    };
    know<StrictScreen>("StrictScreen");
    // The strict class reports a picture of the wrong kind and a missing one alike, while
    // TestScreen leaves both null without a word.
    const struct {
        const char *className, *kind, *member;
        bool bound;
        size_t errors;
    } cases[] = {
        {"StrictScreen", "Sprite", "picture", true, 0},
        {"StrictScreen", "Node", "picture", false, 1},
        {"StrictScreen", "Sprite", "nobody's", false, 1},
        {"TestScreen", "Node", "picture", false, 0},
        {"TestScreen", "Sprite", "nobody's", false, 0},
    };
    for (const auto& c : cases) {
        LayoutFile file = screen();
        file.root.className = c.className;
        file.root.children.insert(file.root.children.begin(), {.kind = c.kind, .member = c.member});
        const auto* root = as<TestScreen>(LayoutReader::readBytes(file.write()));
        // One failed binding must not keep the others from being made.
        EXPECT_TRUE(root->place);
        EXPECT_EQ(c.bound, root->picture != nullptr) << c.kind << " " << c.member;
        const auto errors = takeErrors();
        EXPECT_EQ(c.errors, errors.size()) << c.kind << " " << c.member;
        // The error points to the source file that asked for the member, which is this one. With
        // no errors the check holds by itself; the count above covers that case.
        EXPECT_THAT(errors, Each(HasSubstr("LayoutReaderTest.cpp function:")));
    }
}

TEST_F(LayoutReaderTest, ReadsAFileAgainOnlyAfterAPurge)
{
    LayoutFile file = screen();
    put("screen.ccbi", file);
    EXPECT_EQ(TAG_NONE, LayoutReader::read("screen")->tag());
    file.root.properties = {{"tag", whole(8)}};
    put("screen.ccbi", file);
    // The file on disk has changed, but the layout read before is kept. The name with its ending
    // leads to the same kept layout as the one without.
    EXPECT_EQ(TAG_NONE, LayoutReader::read("screen.ccbi")->tag());
    // The same call that forgets the found paths also drops the kept layouts.
    files::purgePaths();
    EXPECT_EQ(8, LayoutReader::read("screen")->tag());
}

TEST_F(LayoutReaderTest, AScreenLeavesNothingBehind)
{
    LayoutFile file = screen();
    // The timeline follows itself, so it never ends and is still running when the screen is
    // removed.
    file.timelines = {{"SceneIn", "SceneIn", 0.1f, true}};
    file.root.tracks = {
        {"SceneIn", "place", {{0, Easing::linear, 1, place(0, 0)}, {0.1f, Easing::linear, 1, place(9, 0)}}}};
    // A child is animated as well, so nodes at both levels are held by running actions.
    file.root.children[0].tracks = file.root.tracks;
    put("screen.ccbi", file);

    Stage stage;
    // Lets the stage settle, so that objects from its set-up are not counted as the screen's.
    stage.frames();
    const int before = liveObjects();
    stage.add(LayoutReader::read("screen"));
    // Long enough for the timeline to have started, so its actions exist when the nodes go.
    stage.frames(3);
    stage.scene()->removeAllChildren();
    // One more frame, as before the first count, lets go of objects that are released only when a
    // frame ends.
    stage.frames();
    // A timeline and its nodes that kept each other alive would show here as a higher count.
    EXPECT_EQ(before, liveObjects());
}
