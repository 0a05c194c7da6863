/*
 * Compiles short YAML sources against a fixed contract and checks either the layouts that come out
 * or the problems reported. A test writes files with source(), runs compile() over the whole
 * folder and reads messages(). Files stay in the folder for the length of a test, so writing the
 * same name again replaces the earlier source. Tests of right sources assert that there are no
 * messages before they look into the layouts, so that a failure shows the compiler's own words.
 */
#include "content/compiler/LayoutCompiler.h"
#include "content/compiler/Output.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

using namespace content;
using engine::LayoutFile;
using engine::LayoutUnit;
using testing::HasSubstr;

namespace {

// What the code is taken to register: for each class its kind and the members, controls, callbacks
// and timelines it knows. Under types stand the classes that will do for a member of that type, so
// a TextLabel may serve as a Sprite, but not the other way round.
constexpr char CONTRACT[] = R"(
classes:
  Node: {kind: Node}
  Layer: {kind: Layer}
  Sprite: {kind: Sprite}
  TextLabel: {kind: TextLabel}
  Button: {kind: Button}
  ScrollView: {kind: ScrollView}
  Screen:
    kind: Layer
    members: {_picture: Sprite}
    optional: {_hint: TextLabel}
    controls: ['pressedBack:']
    menus: ['pressedScreen:']
    callbacks: ['play:']
    timelines: [SceneIn, SceneIdle]
  Row: {kind: Node, members: {_name: TextLabel}}
  Star: {kind: Node, properties: [speed]}
  Friends: {kind: Layer, members: {_row: Row, _any: Node}, controls: ['pressedBack:'], timelines: [SceneIn, SceneIdle]}
types:
  Sprite: [Sprite, TextLabel]
  TextLabel: [TextLabel]
  Row: [Row]
  Node: [Node, Layer, Sprite, TextLabel, Button, ScrollView, Screen, Row, Star, Friends]
)";

// What every right "Screen" has.
constexpr char SCREEN[] = R"(class: Screen
timelines: {SceneIn: {length: 0.4, next: SceneIdle, start: true}, SceneIdle: 0.1}
nodes:
  - {sprite: a.png, member: _picture}
)";

// Compiles sources that stand in a folder of their own.
class LayoutCompilerTest : public testing::Test {
protected:
    LayoutCompilerTest() { std::filesystem::create_directories(m_folder / "layouts"); }

    void source(const std::string& name, const std::string& yaml) { writeFile(m_folder / "layouts" / name, yaml); }

    // The default list names no layouts and so demands nothing; tests of the list pass their own.
    std::vector<Layout> compile(const std::string& list = "scene: {}")
    {
        // Starts afresh, so that messages() tells of the last run alone even when a test compiles
        // many times.
        problems = Problems();
        const Contract contract(parseSource(CONTRACT, "contract"));
        const LayoutList layouts(parseSource(list, "list"));
        // Just coin.png lies on a sheet. Other pictures get an empty sheet name and are written as
        // files of their own.
        const auto sheetOf = [](const std::string& name) { return name == "coin.png" ? "images/icons.plist" : ""; };
        const auto itemsOf = [](const Source& series) { return readSeries(series); };
        return LayoutCompiler(contract, layouts, sheetOf, itemsOf, problems)
            .compile(m_folder / "layouts", m_folder / "layouts");
    }

    std::string messages() const
    {
        std::string all;
        for (const std::string& line : problems.lines())
            all += line + "\n";
        return all;
    }

    Problems problems;

private:
    // Must stand before m_folder: members are initialised in the order of their declaration, and
    // m_folder takes its path from this one.
    const TemporaryFolder m_temporary;
    const std::filesystem::path m_folder = m_temporary.folder;
};

// Finds a property by name. A missing one fails the test without ending it, so the caller still
// gets a value to compare.
const engine::LayoutValue& property(const engine::LayoutNode& node, std::string_view name)
{
    // Static, because the function returns a reference that must outlive the call.
    static const engine::LayoutValue missing;
    for (const engine::LayoutProperty& property : node.properties) {
        if (property.name == name)
            return property.value;
    }
    ADD_FAILURE() << "no property " << name;
    return missing;
}

}

TEST_F(LayoutCompilerTest, WritesWhatTheSourceSays)
{
    source("scene/A.yaml", std::string(SCREEN) + R"(
  - button: {picture: {normal: coin.png, disabled: grey.png}, text: 戻る, press: "pressedBack:", events: [inside, down]}
    at: [30, top 40]
    size: [right 10, 50%]
    keys: {SceneIn: {place: {0: [-60, top 40], 0.4: [30, top 40], ease: [out, 2]}}}
  - {repeat: 3, values: {file: [x, y, z]}, node: {sprite: "$(file)%02d.png", at: [200 + 14 * i, 60]}}
)");
    const std::vector<Layout> layouts = compile();
    ASSERT_EQ("", messages());
    // Written out and parsed again, so the checks below cover the file format as well as the
    // compiler.
    const auto file = LayoutFile::parse(layouts.at(0).file.write());
    ASSERT_TRUE(file);

    EXPECT_EQ("Screen", file->root.className);
    EXPECT_EQ("Layer", file->root.kind);
    ASSERT_EQ(2u, file->timelines.size());
    EXPECT_EQ("SceneIdle", file->timelines[0].follower);
    // SceneIn asks for this with start: true.
    EXPECT_TRUE(file->timelines[0].startsByItself);
    // A bare number in place of a map is the timeline's length.
    EXPECT_FLOAT_EQ(0.1f, file->timelines[1].duration);

    // The picture, the button and the three nodes of the repeat.
    ASSERT_EQ(5u, file->root.children.size());
    const engine::LayoutNode& button = file->root.children[1];
    // A picture from a sheet has the sheet as its text, while grey.png, which lies on none, is
    // found in file.
    EXPECT_EQ("images/icons.plist", property(button, "frame").text);
    EXPECT_EQ("grey.png", property(button, "frame.disabled").file);
    EXPECT_EQ("戻る", property(button, "title").text);
    EXPECT_EQ("pressedBack:", property(button, "press").text);
    // The events inside and down are kept as one integer beside the control's name.
    EXPECT_EQ(33, property(button, "press").integer);
    // "top 40" is measured from the far end of the second axis, as "right 10" is from that of the
    // first.
    EXPECT_EQ(LayoutUnit::fromEnd, property(button, "place").units[1]);
    EXPECT_EQ(40, property(button, "place").number(1));
    EXPECT_EQ(LayoutUnit::fromEnd, property(button, "size").units[0]);
    EXPECT_EQ(LayoutUnit::percent, property(button, "size").units[1]);
    ASSERT_EQ(1u, button.tracks.size());
    // The ease of a track, out with a rate of 2, is stored with its first key.
    EXPECT_EQ(engine::Easing::out, button.tracks[0].keys[0].easing);
    EXPECT_EQ(2, button.tracks[0].keys[0].rate);
    EXPECT_EQ(-60, button.tracks[0].keys[0].value.number());

    // Child 4 is the last of the three repeats. There i is 2, as it counts from 0, so the file is
    // z with 02 and the place is 200 + 14 * 2 = 228.
    EXPECT_EQ("z02.png", property(file->root.children[4], "frame").file);
    EXPECT_EQ(228, property(file->root.children[4], "place").number());
}

TEST_F(LayoutCompilerTest, NamesFileAndLineOfWhatIsWrong)
{
    struct Case {
        const char *more, *message;
    };
    // Added to a right screen of four lines.
    const Case cases[] = {
        {"  - {sprite: b.png, member: _picture}", "A.yaml:5: there are two nodes for the member '_picture'"},
        {"  - {sprite: b.png, member: _other}", "A.yaml:5: Screen binds no member '_other'"},
        {"  - {button: {press: pressedBack}}", "A.yaml:5: Screen binds no control 'pressedBack', but 'pressedBack:'"},
        {"  - {button: {press: 'pressedScreen:'}}", "Screen binds no control 'pressedScreen:'"},
        {"  - {class: Nobody}", "A.yaml:5: the class 'Nobody' is not registered"},
        {"  - {class: Star, sprite: a.png}", "'Star' is registered as Node, not as Sprite"},
        {"  - {class: Row}", "'Row' binds members, so it needs a layout of its own"},
        {"  - {class: Star, custom: {size: 3}}", "Star does not know the property 'size'"},
        {"  - {scroll: {size: [10, 10]}}", "a scroll view needs its 'content'"},
        {"  - {layout: scene/B}", "there is no layout 'scene/B'"},
        {"  - {layout: scene/A}", "'scene/A' holds this layout again"},
        {"  - {sprite: a.png, colr: ffffff}", "Sprite has no 'colr'"},
        {"  - {sprite: a.png, at: [1, 2], at: [3, 4]}", "'at' stands here twice"},
        {"  - {sprite: a.png, at: [12 / (3 - 3), 2]}", "divides by zero"},
        {"  - {sprite: a.png, at: [12 + x, 2]}", "'x' is no number and no name known here"},
        {"  - {sprite: a.png, tag: 3000000000}", "is no whole number"},
        {"  - {sprite: a.png, keys: {Gone: {opacity: {0: 1}}}}", "there is no timeline 'Gone'"},
        {"  - {sprite: a.png, keys: {SceneIn: {opacity: {0.2: 1, 0.1: 2}}}}", "the times of a track must rise"},
        {"  - {sprite: a.png, keys: {SceneIn: {opacity: {0.5: 1}}}}",
            "A.yaml:5: warning: this key lies beyond the end of 'SceneIn'"},
        {"  - {button: {press: 'pressedBack:'}}\n"
         "  - {menu: {}, nodes: [{item: {press: 'pressedScreen:'}, size: [100%, 100%]}]}",
            "A.yaml:5: warning: the menu item over the whole screen hears touches before this"},
        {"  - {repeat: 3, values: {x: [1, 2]}, node: {sprite: a.png}}", "'x' has 2 values for 3 numbers"},
        {"  - {include: nothing}", "there is no 'nothing' to include"},
        {"  - [", "A.yaml:"},
    };
    for (const Case& c : cases) {
        // Replaces the source of the round before, so one mistake is compiled at a time.
        source("scene/A.yaml", std::string(SCREEN) + c.more);
        compile();
        // Looks for a part of the text, since one mistake may bring more than one message.
        EXPECT_THAT(messages(), HasSubstr(c.message)) << c.more;
    }
}

TEST_F(LayoutCompilerTest, HoldsTimelinesToTheirEnds)
{
    struct Case {
        // A timeline can be missing in two ways: the contract makes Screen wait for SceneIdle, and
        // next can name one that is not there. The misspelt SceneIdel fails by the second although
        // SceneIdle exists. A circle through Back is an error because the end of SceneIn would
        // never come.
        const char *timelines, *message;
    };
    const Case cases[] = {
        {"{SceneIn: 1}", "waits for the timeline 'SceneIdle', which is missing"},
        {"{SceneIn: {length: 1, next: SceneIdel}, SceneIdle: 1}", "followed by 'SceneIdel', which is missing"},
        {"{SceneIn: {length: 1, next: SceneIdle}, SceneIdle: {length: 1, next: SceneIdle}}",
            "'SceneIdle' follows itself"},
        {"{SceneIn: {length: 1, next: Back}, Back: {length: 1, next: SceneIn}, SceneIdle: 1}",
            "the end of 'SceneIn', which follows itself for ever"},
        {"{SceneIn: {length: 1, call: {0.5: 'stop:'}}, SceneIdle: 1}", "Screen binds no callback 'stop:'"},
        {"{SceneIn: {length: 1, start: true}, SceneIdle: {length: 1, start: true}}", "more than one timeline starts"},
    };
    for (const Case& c : cases) {
        // Built without SCREEN, whose own timelines would stand in the way. The bound picture
        // stays, so that its absence adds no message.
        source("scene/A.yaml",
            std::string("class: Screen\ntimelines: ") + c.timelines + "\nnodes: [{sprite: a.png, member: _picture}]");
        compile();
        EXPECT_THAT(messages(), HasSubstr(c.message)) << c.timelines;
    }
}

TEST_F(LayoutCompilerTest, HoldsLayoutsToTheList)
{
    struct Case {
        // The list states what the code expects of a layout, apart from what its class binds.
        // Nested tags are a path: {10: {10: Sprite}} asks for a child tagged 10 inside a node
        // tagged 10. Ranges include both ends, so a series up to 4 leaves the range 0..3 with
        // Unit04. The last case has an empty list and fails by the contract alone.
        const char *list, *yaml, *message;
    };
    const Case cases[] = {
        {"scene: {A: {class: Friends}}", SCREEN, "the code reads 'scene/A' as a Friends, not a Screen"},
        {"scene: {A: {class: Node, timelines: [walk]}}", "nodes: []",
            "waits for the timeline 'walk', which is missing"},
        {"scene: {A: {class: Node, tags: {10: {10: Sprite}}}}", "nodes: [{tag: 10, nodes: [{tag: 10}]}]",
            "a child with the tag 10 must be a Sprite, not a Node"},
        {"scene: {A: {class: Node, tags: {1: Node}}}", "nodes: [{tag: 1}, {tag: 1}]", "the tag 1; here are two"},
        {"scene: {A: {class: Node, tags: {1: Node}}}", "nodes: []", "the tag 1, which is missing"},
        {"scene: {'Unit%02d': {class: Node, numbers: 0..3}}", "series: {name: Unit%02d, numbers: 0..4}",
            "'scene/Unit04' leaves the range of 'scene/Unit%02d' in the list"},
        {"scene: {}", "class: Screen", "the member '_picture' (Sprite) is missing"},
    };
    for (const Case& c : cases) {
        // The file is named A, but the series case gets its layout names from its own pattern.
        source("scene/A.yaml", c.yaml);
        compile(c.list);
        EXPECT_THAT(messages(), HasSubstr(c.message)) << c.list;
    }
}

TEST_F(LayoutCompilerTest, OneSourceMakesASeries)
{
    source("obj/Units.yaml", R"(
series: {name: Unit%02d, numbers: 1..2, values: {picture: [cat.png, dog.png]}}
nodes: [{sprite: $(picture), at: [n * 10, 0]}]
)");
    const std::vector<Layout> layouts = compile();
    ASSERT_EQ("", messages());
    ASSERT_EQ(2u, layouts.size());
    // The second layout has n = 2, so it takes the second picture and stands at 2 * 10 = 20. The
    // source's own name, Units, is not used.
    EXPECT_EQ("obj/Unit02", layouts[1].name);
    EXPECT_EQ("dog.png", property(layouts[1].file.root.children[0], "frame").file);
    EXPECT_EQ(20, property(layouts[1].file.root.children[0], "place").number());
}

TEST_F(LayoutCompilerTest, IncludesTakeParametersAndLieUnderWhatTheyAreGiven)
{
    // The values under with are defaults that an including node can replace.
    source("include/panel.yaml", R"(
with: {width: 100, label: none}
size: [width - 10, 20]
z: 1
nodes: [{text: $(label)}]
)");
    source("obj/A.yaml", R"(
nodes:
  - {include: panel, with: {width: 50 * 2 + 20, label: 名前}, z: 5, nodes: [{text: more}]}
)");
    const std::vector<Layout> layouts = compile();
    ASSERT_EQ("", messages());
    const engine::LayoutNode& panel = layouts[0].file.root.children[0];
    // The width given is 50 * 2 + 20 = 120, and the panel takes 10 off.
    EXPECT_EQ(110, property(panel, "size").number());
    // The including node's own z wins over the panel's 1.
    EXPECT_EQ(5, property(panel, "z").integer);
    // The panel's own nodes come first and the given ones after them.
    ASSERT_EQ(2u, panel.children.size());
    EXPECT_EQ("名前", property(panel.children[0], "text").text);

    // A misspelt parameter is an error and does not quietly leave the default in force.
    source("obj/A.yaml", "nodes: [{include: panel, with: {widht: 1}}]");
    compile();
    EXPECT_THAT(messages(), HasSubstr("'panel' has no parameter 'widht'"));
}

TEST_F(LayoutCompilerTest, AContainerWrittenInPlaceAnswersForItsOwnNames)
{
    // The member _name belongs to Row. Screen does not bind it, so the source is right only if the
    // content is judged as a layout of its own.
    source("scene/A.yaml", std::string(SCREEN) + R"(
  - {scroll: {size: [100, 100], content: {class: Row, size: [100, 300], nodes: [{text: a, member: _name}]}}}
)");
    const std::vector<Layout> layouts = compile();
    ASSERT_EQ("", messages());
    ASSERT_EQ(2u, layouts.size());
    // The scroll view keeps just the path of its content, which becomes a second layout named
    // after the first with -1 added.
    EXPECT_EQ("interface/scene/A-1.ccbi", property(layouts[0].file.root.children[1], "container").file);
    EXPECT_EQ("scene/A-1", layouts[1].name);
    EXPECT_EQ("Row", layouts[1].file.root.className);
}

TEST_F(LayoutCompilerTest, AListedLayoutWithoutASourceIsAnError)
{
    source("scene/Screen.yaml", SCREEN);
    // Both entries are empty: being listed is enough to demand a source.
    compile("scene: {Screen: , Later: }");
    EXPECT_THAT(messages(), testing::HasSubstr("the layout 'scene/Later' has no source"));
    // The layout that has its source must not be named in any message.
    EXPECT_THAT(messages(), testing::Not(testing::HasSubstr("'scene/Screen'")));
}
