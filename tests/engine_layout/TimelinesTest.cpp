/*
 * Plays small layouts frame by frame and checks which ends are reported, where nodes stand and
 * when keys fire. The fixture writes one layout whose timelines the tests share; a test reads it,
 * adds the screen to the stage and moves time on through m_stage. A frame is a sixtieth of a
 * second, and the first one after a start counts no time, which explains the extra frame in many
 * counts. Results are read from the records that TestScreen keeps.
 */
#include "engine/layout/Timelines.h"
#include "engine/node/Director.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine_layout/TestScreen.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

class TimelinesTest : public LayoutTest {
protected:
    TimelinesTest()
    {
        LayoutFile file = screen();
        // The fields are name, follower, length in seconds, whether it starts by itself, then
        // callback and sound keys. SceneIn leads to SceneIdle, so both are over after 0.3 s, and
        // "Turn" follows itself.
        file.timelines = {
            {"SceneIn", "SceneIdle", 0.1f, true},
            {"SceneIdle", "", 0.2f},
            {"SceneOut", "", 0.1f},
            {"SceneFromStatus", "", 0.1f},
            {"Turn", "Turn", 0.05f},
            {"Nothing", "", 0},
            {"Calls", "", 0.1f, false, {{0.05f, "reached:"}, {0.1f, "reached:"}}, {{0, "start.ogg"}}},
        };
        // Linear keys glide and keys without easing jump: "place" travels from x 0 to 100 in 0.1
        // s, while SceneOut hides it only at its last key.
        file.root.children[0].tracks = {
            {"SceneIn", "place",
                {{0, Easing::linear, 1, {.type = Type::place, .numbers = {0, 10}}},
                    {0.1f, Easing::linear, 1, {.type = Type::place, .numbers = {100, 10}}}}},
            {"SceneOut", "visible",
                {{0, Easing::none, 1, {.type = Type::boolean, .integer = 1}},
                    {0.1f, Easing::none, 1, {.type = Type::boolean, .integer = 0}}}},
            {"SceneFromStatus", "place", {{0, Easing::linear, 1, {.type = Type::place, .numbers = {50, 50}}}}},
        };
        put("screen.ccbi", file);
    }

    // Asks for the name without the extension under which the fixture stored the file. The result
    // is a plain pointer, so tests that need the screen beyond its time on stage hold it in a Ref.
    TestScreen* read() { return as<TestScreen>(LayoutReader::read("screen")); }

    Stage m_stage;
};

}

TEST_F(TimelinesTest, ReportsTheEndsThatAScreenWaitsFor)
{
    using Act = std::function<void(TestScreen&, Timelines&)>;
    const auto nothing = [](TestScreen&, Timelines&) {};
    // Each case acts once right after the screen enters and once more at the end of the timeline
    // named in "at"; "ended" lists the reports expected in order.
    const struct {
        const char* what;
        Act onStage;    // right after the screen entered
        std::string at; // the timeline at whose end ...
        Act then;       // ... this happens
        std::vector<std::string> ended;
    } cases[] = {
        {"left alone", nothing, "", nothing, {"SceneIn", "SceneIdle"}},
        {"an unknown timeline during another", [](auto&, auto& timelines) { timelines.run("SceneOutQuest"); },
            "SceneIn", [](auto&, auto& timelines) { timelines.run("SceneOutQuest"); }, {"SceneIn", "SceneIdle"}},
        {"the listener's own timeline wins over the follower", nothing, "SceneIn",
            [](auto&, auto& timelines) { timelines.run("SceneOut"); }, {"SceneIn", "SceneOut"}},
        {"a replaced timeline reports nothing", [](auto&, auto& timelines) { timelines.run("SceneOut"); }, "", nothing,
            {"SceneOut"}},
        {"a paused row runs another",
            [](TestScreen& row, auto& timelines) {
                // The pause comes first on purpose: the next case shows that a pause alone
                // silences the reports, yet a timeline run afterwards still plays to its end.
                row.pause();
                timelines.run("SceneOut");
            },
            "", nothing, {"SceneOut"}},
        {"a paused row", [](TestScreen& row, auto&) { row.pause(); }, "", nothing, {}},
        {"stopped actions", [](TestScreen& row, auto&) { row.stopActions(); }, "", nothing, {}},
        {"the listener removes the root", nothing, "SceneIn", [](TestScreen& row, auto&) { row.removeFromParent(); },
            {"SceneIn"}},
        {"the listener opens a scene", nothing, "SceneIn",
            [](auto&, auto&) { Director::shared().replace(Scene::create()); }, {"SceneIn"}},
        {"the listener clears itself", nothing, "SceneIn",
            [](auto&, auto& timelines) { timelines.setListener(nullptr); }, {"SceneIn"}},
        {"a length of 0", [](auto&, auto& timelines) { timelines.run("Nothing"); }, "", nothing, {"Nothing"}},
        {"away and back without clean-up",
            [&](TestScreen& row, auto&) {
                // Taken out without a clean-up, the timeline keeps its place. The second spent off
                // stage reports nothing, and both ends come after the return.
                row.removeFromParent(false);
                m_stage.seconds(1);
                m_stage.add(&row);
            },
            "", nothing, {"SceneIn", "SceneIdle"}},
    };
    for (const auto& c : cases) {
        // The Ref keeps the screen alive when a case removes it or replaces its scene, because its
        // records are read afterwards.
        const Ref<TestScreen> screen = read();
        screen->atEnd = [&](TestScreen& self, std::string_view name) {
            if (name == c.at)
                c.then(self, *Timelines::of(&self));
        };
        m_stage.seconds(1); // The one that starts by itself waits for its root to enter.
        EXPECT_EQ("SceneIn", Timelines::of(screen)->running());
        m_stage.add(screen);
        c.onStage(*screen, *Timelines::of(screen));
        // Starting a timeline never reports at once in these cases, not even the one with a length
        // of 0; ends wait for a step of the stage.
        EXPECT_THAT(screen->ended, ElementsAre()) << c.what;
        m_stage.seconds(1);
        EXPECT_EQ(c.ended, screen->ended) << c.what;
        screen->removeFromParent();
    }
}

TEST_F(TimelinesTest, TheEntryTimelineTakesThePlaceOfTheOneThatStartsByItself)
{
    Scene* scene = LayoutReader::readScene("screen");
    const Ref<TestScreen> screen = as<TestScreen>(scene->children()[0]);
    // Must be set before the scene is shown, because the screen reads it from its parent in
    // enter().
    scene->setUserObject(String::create("SceneFromStatus"));
    Director::shared().replace(scene);
    m_stage.frames();
    EXPECT_EQ((Point{50, 50}), screen->place->position());
    m_stage.seconds(1);
    // SceneIn is absent: it was replaced before it could end, and so its follower never ran
    // either.
    EXPECT_THAT(screen->ended, ElementsAre("SceneFromStatus"));
}

TEST_F(TimelinesTest, AListComesBackFromThePushedScreensAsItWas)
{
    Scene* scene = LayoutReader::readScene("screen");
    scene->setUserObject(String::create("SceneIn"));
    const Ref<TestScreen> list = as<TestScreen>(scene->children()[0]);
    Node* rows = Node::create();
    rows->setContentSize({100, 900});
    const Ref<ScrollView> view = ScrollView::create({100, 300}, rows);
    list->addChild(view);

    Director& director = Director::shared();
    director.replace(scene);
    m_stage.seconds(1);
    // The rows are 900 high in a view of 300, which leaves 600 to scroll, so this offset is within
    // range.
    view->setOffset({0, -250});
    list->ended.clear();
    // Set after the first entry, so it acts only on the return. There enter() starts SceneIn again
    // from the user object, and this replaces it at once.
    list->atEnter = [](Timelines& timelines) { timelines.run("SceneFromStatus"); };

    director.push(Scene::create()); // status
    m_stage.seconds(1);
    // Replacing changes only the top of the stack; the list's scene stays beneath and is found
    // again by popToRoot().
    for (int i = 0; i < 2; ++i) { // story, status
        director.replace(Scene::create());
        m_stage.seconds(1);
    }
    EXPECT_THAT(list->ended, ElementsAre());
    director.popToRoot();
    m_stage.seconds(1);
    EXPECT_TRUE(list->isOnStage());
    EXPECT_EQ((Point{0, -250}), view->offset());
    EXPECT_THAT(list->ended, ElementsAre("SceneFromStatus"));
}

TEST_F(TimelinesTest, KeyframesMoveNodesFromTheFirstPictureOn)
{
    TestScreen* screen = read();
    Node* place = screen->place;
    // Reading the layout already applies the first key, before the screen is on any stage.
    EXPECT_EQ((Point{0, 10}), place->position());
    m_stage.add(screen);
    m_stage.frames(); // The first step counts nothing.
    EXPECT_EQ((Point{0, 10}), place->position());
    // Three frames are 0.05 s, half of SceneIn, hence x = 50 between 0 and 100.
    m_stage.frames(3);
    EXPECT_NEAR(50, place->x(), 0.01f);
    m_stage.frames(3);
    EXPECT_THAT(screen->ended, ElementsAre("SceneIn"));
    EXPECT_EQ(100, place->x());

    // What a timeline has no track for stays; a step comes with its key.
    Timelines* timelines = Timelines::of(screen);
    timelines->run("SceneOut");
    // The first of the six counts nothing, so 5/60 s have passed, short of the key at 0.1 s. The
    // next frame reaches it.
    m_stage.frames(6);
    EXPECT_TRUE(place->isVisible());
    m_stage.frames();
    EXPECT_FALSE(place->isVisible());
    EXPECT_EQ(100, place->x());

    // A tween begins where the node is.
    timelines->run("SceneFromStatus", 0.1f);
    EXPECT_EQ((Point{100, 10}), place->position());
    // One frame without time and three that count make 0.05 s of the 0.1 s tween: halfway from 100
    // to 50 is 75.
    m_stage.frames(4);
    EXPECT_NEAR(75, place->x(), 0.01f);
    m_stage.frames(3);
    EXPECT_EQ((Point{50, 50}), place->position());
}

TEST_F(TimelinesTest, KeepTheirPicturesWhenTheCachesAreEmptied)
{
    TemporaryRoots::put(m_roots.assets + "early.png", Image::create(2, 2)->png());
    // The two pictures differ in size, so the sprite's content size tells which one is showing.
    const std::string late = TemporaryRoots::put(m_roots.assets + "late.png", Image::create(6, 4)->png());
    const auto picture = [](const char* file) { return LayoutValue{.type = Type::frame, .file = file}; };
    LayoutFile file = screen();
    file.timelines = {{"SceneIn", "", 0.1f, true}};
    file.root.children.push_back({.kind = "Sprite",
        .member = "picture",
        .tracks = {{"SceneIn", "frame",
            {{0, Easing::none, 1, picture("early.png")}, {0.1f, Easing::none, 1, picture("late.png")}}}}});
    auto* row = as<TestScreen>(LayoutReader::readBytes(file.write()));
    m_stage.add(row);
    m_stage.frames();
    EXPECT_EQ((Size{2, 2}), row->picture->contentSize());
    TextureCache::shared().removeUnused();
    // With the unused textures dropped and the file gone, the second picture can only appear if it
    // was loaded earlier and is still held.
    std::filesystem::remove(late);
    m_stage.seconds(0.2);
    EXPECT_EQ((Size{6, 4}), row->picture->contentSize());
    TextureCache::shared().removeAll();
}

TEST_F(TimelinesTest, AChainLosesNoTime)
{
    TestScreen* screen = read();
    m_stage.add(screen);
    Timelines::of(screen)->run("Turn");
    // After the frame that counts nothing come 600 frames, or 10 s, and 10 / 0.05 = 200 turns of
    // three frames. A lost frame at each restart would make four per turn and only 150 ends.
    m_stage.frames(1 + 10 * 60);
    EXPECT_EQ(200u, screen->ended.size());
}

TEST_F(TimelinesTest, TellsWhatRunsAndWhatEndedLast)
{
    TestScreen* screen = read();
    Timelines* timelines = Timelines::of(screen);
    m_stage.add(screen);
    EXPECT_FLOAT_EQ(0.1f, timelines->runningDuration());
    EXPECT_FLOAT_EQ(0.2f, timelines->duration("SceneIdle"));
    // An unknown name gives 0 rather than an error.
    EXPECT_EQ(0, timelines->duration("SceneOutQuest"));
    EXPECT_EQ("", timelines->lastCompleted());
    m_stage.seconds(1);
    EXPECT_EQ("", timelines->running());
    EXPECT_EQ("SceneIdle", timelines->lastCompleted());
    timelines->run("SceneOut");
    // Stopping is not completing: nothing runs any more, but the last completed name stays
    // SceneIdle.
    timelines->stop();
    EXPECT_EQ("", timelines->running());
    EXPECT_EQ("SceneIdle", timelines->lastCompleted());
}

TEST_F(TimelinesTest, CallbackAndSoundKeysComeAtTheirTime)
{
    // Static, so the hook can reach it without a capture.
    static std::vector<std::string> sounds;
    Timelines::setSoundHook([](const std::string& file) { sounds.push_back(file); });
    const Ref<TestScreen> screen = read();
    m_stage.add(screen);
    Timelines::of(screen)->run("Calls");
    EXPECT_THAT(sounds, ElementsAre());
    m_stage.frames();
    EXPECT_THAT(sounds, ElementsAre("start.ogg"));
    // With the frame before, this makes 2/60 s, still short of the callback key at 0.05 s; one
    // more frame arrives there.
    m_stage.frames(2);
    EXPECT_EQ(nullptr, screen->calledWith);
    m_stage.frames();
    EXPECT_EQ(screen.get(), screen->calledWith);

    // The second one is still due at the end; what it stops does not report.
    screen->atCall = [](TestScreen& self) { self.stopActions(); };
    m_stage.seconds(1);
    EXPECT_THAT(screen->ended, ElementsAre());
    // The hook belongs to the class, not to this screen, and would stay in place for later tests.
    Timelines::setSoundHook(nullptr);
}
