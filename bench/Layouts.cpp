/*
 * Measures the layout engine on files made in code. One benchmark runs frames of a large tree in
 * which a quarter of the nodes follow a timeline; the other reads a screen of mixed nodes again
 * and binds its members. Both layouts are written to bytes and go through LayoutReader, the second
 * by way of a file. The pictures and that file must be in place before either benchmark runs, so
 * main creates the assets first.
 */
#include "bench/support/Ratios.h"

#include "engine/core/Clock.h"
#include "engine/layout/LayoutBindings.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Sprite.h"
#include "tests/support/GlContext.h"
#include "tests/support/TemporaryRoots.h"
#include "tests/support/TestFont.h"

#include <GLES2/gl2.h>

using namespace engine;

namespace {

constexpr int ROUNDS = 50;
constexpr double FRAME = 1.0 / 60;

using Type = LayoutValue::Type;

LayoutValue place(float x, float y)
{
    return {.type = Type::place, .numbers = {x, y}};
}

// Goes from x = 0 to 40 at half a second and back. The first and last keys hold the same place, so
// a repeated run joins without a jump.
LayoutTrack swing()
{
    return {"Swing", "place",
        {{0, Easing::inOut, 2, place(0, 5)}, {0.5f, Easing::out, 2, place(40, 5)},
            {1, Easing::linear, 1, place(0, 5)}}};
}

// Sprites of one sheet and a picture of its own.
LayoutProperty picture(int index)
{
    // Indices 0, 10, 20 and so on name the whole image file, the others a part of the sheet.
    const bool own = index % 10 == 0;
    return {"frame", {.type = Type::frame, .text = own ? "" : "sheet.plist", .file = own ? "sheet.png" : "part"}};
}

// ---- A frame of 2,000 nodes ten levels deep, of which 500 move along a timeline

void timelines(benchmark::State& state)
{
    constexpr int CHAINS = 200, LEVELS = 10;
    const GlContext gl;
    SteppedClock clock;
    setClock(&clock);

    LayoutFile file;
    file.timelines = {{"Swing", "Swing", 1, true}};
    for (int chain = 0; chain < CHAINS; ++chain) {
        // Points to the list that gets the next node. It moves down one level each time and starts
        // again at the root for each chain, so it is never used after the root's list has grown
        // and moved its nodes.
        std::vector<LayoutNode>* below = &file.root.children;
        for (int level = 0; level < LEVELS; ++level) {
            LayoutNode& node = below->emplace_back();
            node.kind = "Sprite";
            node.properties = {picture(1)};
            // Four neighbouring chains have 3, 2, 2 and 3 such levels, so 200 chains make 50 * 10
            // = 500 moving nodes.
            if ((chain + level) % 4 == 0)
                node.tracks = {swing()};
            below = &node.children;
        }
    }
    Director& director = Director::shared();
    director.run(LayoutReader::readBytes(file.write()));
    // The first frame after the tree is read stays outside the measurement.
    director.frame();
    for (auto _ : state) {
        clock.step(FRAME);
        glFinish();
        const TimedRound round(state);
        director.frame();
    }
    // The scene ends while the clock and the GL context still exist. The clock is a local
    // variable, so it must also be unset before the function returns.
    director.end();
    setClock(nullptr);
}

// ---- A screen of 200 nodes that was read before

class Screen : public Node, public LayoutBound {
public:
    static constexpr int NODES = 200;

    static Screen* create() { return engine::create<Screen>(); }
    static std::string memberName(int index) { return "_ccbNode" + std::to_string(index); }

protected:
    void bindLayout(LayoutBindings& layout) override
    {
        // The file has no node for index 0, since screen() starts at 1; the members are bound as
        // optional.
        for (int i = 0; i < NODES; ++i)
            layout.optional(memberName(i), m_nodes[i]);
        layout.control("pressed:", &Screen::pressed);
    }

private:
    void pressed(Object*, unsigned) {}

    Ref<Node> m_nodes[NODES];
};

// Of every eight nodes one is a label, one a button and six are sprites. Index 9 becomes a button
// with a part of the sheet, index 10 a sprite with a picture of its own.
LayoutNode partOfScreen(int index)
{
    const LayoutValue font{.type = Type::font, .numbers = {14}, .file = TEST_FONT};
    LayoutNode node{.member = Screen::memberName(index), .properties = {{"place", place(20, 30)}}};
    std::vector<LayoutProperty> more;
    if (index % 8 == 0) {
        node.kind = "TextLabel";
        more = {{"font", font}, {"text", {.type = Type::text, .text = "ショップ " + std::to_string(index)}}};
    } else if (index % 8 == 1) {
        node.kind = "Button";
        more = {picture(index), {"size", place(80, 30)}, {"font", font},
            {"title", {.type = Type::text, .text = "戻る"}},
            {"press", {.type = Type::selector, .integer = 32, .text = "pressed:"}}};
    } else {
        node.kind = "Sprite";
        more = {picture(index), {"z", {.integer = 2}}, {"opacity", {.integer = 200}}};
    }
    node.properties.insert(node.properties.end(), more.begin(), more.end());
    // The track drives "place", a property that every one of these nodes has.
    if (index % 3 == 0)
        node.tracks = {swing()};
    return node;
}

LayoutFile screen()
{
    LayoutFile file;
    file.timelines = {{"Swing", "Swing", 1, true}};
    file.root.className = "Screen";
    // Starts at 1 because the root counts as a node too: 199 children and the root make 200.
    for (int i = 1; i < Screen::NODES; ++i)
        file.root.children.push_back(partOfScreen(i));
    return file;
}

void reading(benchmark::State& state)
{
    struct Loader : NodeLoader {
        Node* createNode(Node*, LayoutReader*) override { return Screen::create(); }
    };
    // The root's class in the file is "Screen", so its loader must be known before the first read.
    LoaderLibrary::shared().add("Screen", create<Loader>());
    // One read ahead of the rounds, so that they measure a file that has been read before.
    LayoutReader::read("screen");
    for (auto _ : state) {
        // Clears away what the last read left in the pool before the round begins, so that this is
        // not timed.
        drainPool();
        const TimedRound round(state);
        LayoutReader::read("screen");
    }
    drainPool();
}

// The sheet is a single part of 8 by 8 pixels that fills the image. Its name, "part", is the one
// that picture() asks for.
struct Assets : TemporaryRoots {
    Assets()
    {
        put(assets + "sheet.png", Image::create(8, 8)->png());
        put(assets + "sheet.plist",
            "<plist><dict><key>frames</key><dict><key>part</key><dict><key>w</key><integer>8</integer>"
            "<key>h</key><integer>8</integer></dict></dict></dict></plist>");
        put(assets + "screen.ccbi", screen().write());
    }
};

BENCHMARK(timelines)->Iterations(ROUNDS)->UseManualTime();
BENCHMARK(reading)->Iterations(ROUNDS)->UseManualTime();

}

int main(int argc, char** argv)
{
    const Assets assets;
    const Ratios ratios(argc, argv);
    ratios.tell("timelines", "frame", 1.0 / 20);
    ratios.tell("reading", "frame", 1.0 / 30);
}
