/*
 * Runs scenes whose nodes rearrange the tree at random from inside their own callbacks. The
 * callbacks of Meddler lead to meddle(), which now and then picks a living node and applies one
 * entry of ACTS to it. Acts can create nodes, post news or switch scenes, and so reach meddle()
 * again from within. The random source and the list of living nodes are static and shared by
 * everything here. The test compares the tree with what nodes say of themselves after each frame,
 * and the object count after each seed.
 */
#include "engine/action/Actions.h"
#include "engine/core/NotificationCentre.h"
#include "engine/math/Random.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine_layout/TestScreen.h"
#include "tests/support/Fingers.h"

using namespace engine;

namespace {

constexpr char NEWS[] = "news";

// Changes the tree at random whenever it is called, and is called in every way there is.
class Meddler : public Node, public LayoutBound, public TimelineListener, public TouchHandler {
public:
    static Meddler* create() { return engine::create<Meddler>(); }
    Meddler()
    {
        living.push_back(this);
        scheduleUpdate();
        scheduleEvery({this, &Meddler::timer}, 0.03f);
        NotificationCentre::shared().add({this, &Meddler::hear}, NEWS);
    }
    ~Meddler() override { std::erase(living, this); }

    void enter() override
    {
        Node::enter();
        Timelines::of(this)->setListener(this);
        TouchDispatcher::shared().add(this, this, 0, random.next() % 4 == 0);
        meddle();
    }
    void entered() override
    {
        Node::entered();
        meddle();
    }
    void exit() override
    {
        // Meddles while the node is still registered for touches; enter() likewise meddles only
        // after registering, so an act can hit the dispatcher with this node in it.
        meddle();
        TouchDispatcher::shared().remove(this);
        Node::exit();
    }
    void update(float) override { meddle(); }
    void draw() override { meddle(); }
    void timer(float) { meddle(); }
    void hear(Object*) { meddle(); }
    void pressed(Object*, unsigned) { meddle(); }
    void reached(Node*) { meddle(); }
    void called() { meddle(); }
    void completedAnimationSequenceNamed(std::string_view) override { meddle(); }
    bool touchBegan(Touch*) override
    {
        meddle();
        return true;
    }
    void touchMoved(Touch*) override { meddle(); }
    void touchEnded(Touch*) override { meddle(); }

    // Seeded anew for each round, so the seed printed with a failure names the sequence of acts
    // that led to it.
    static inline EffectRandom random{1};
    // Plain pointers that own nothing: the constructor adds and the destructor erases. Code that
    // may destroy nodes must not iterate over this directly, which is why the test copies it into
    // Refs before cleaning up.
    static inline std::vector<Meddler*> living;

protected:
    void bindLayout(LayoutBindings& layout) override
    {
        layout.control("pressed:", &Meddler::pressed);
        layout.callback("reached:", &Meddler::reached);
    }

private:
    static void meddle();
};

Bytes layoutFile()
{
    using Type = LayoutValue::Type;
    const LayoutValue size{.type = Type::place, .numbers = {300, 300}};
    LayoutFile file;
    // The two timelines name each other as followers, so a node left alone goes round without end:
    // 0.05 s of each, with a call of reached() 0.02 s into the first.
    file.timelines = {{"SceneIn", "SceneIdle", 0.05f, true, {{0.02f, "reached:"}}}, {"SceneIdle", "SceneIn", 0.05f}};
    file.root.className = "Meddler";
    file.root.children = {{.kind = "Button",
        .properties = {{"size", size}, {"press", {.type = Type::selector, .integer = 0xFF, .text = "pressed:"}}}}};
    return file.write();
}

Node* newcomer()
{
    // Written once, then parsed anew for each newcomer.
    static const Bytes file = layoutFile();
    Node* node = LayoutReader::readBytes(file);
    // A remainder of 0, about one time in four, puts the node inside a scroll view.
    return Meddler::random.next() % 4 ? node : ScrollView::create({300, 200}, node);
}

Scene* newScene()
{
    Scene* scene = Scene::create();
    scene->addChild(newcomer());
    scene->addChild(newcomer());
    return scene;
}

void (*const ACTS[])(Meddler& node) = {
    [](Meddler& node) { node.removeFromParent(); },
    [](Meddler& node) { node.removeFromParent(false); },
    [](Meddler& node) { node.removeAllChildren(); },
    [](Meddler& node) {
        if (node.parent())
            node.parent()->removeFromParent();
    },
    [](Meddler& node) { node.addChild(newcomer()); },
    [](Meddler& node) { node.addChild(newcomer(), -1); },
    [](Meddler& node) { node.setZ(Z_TOP); },
    [](Meddler& node) { node.setVisible(!node.isVisible()); },
    [](Meddler& node) { node.pause(); },
    [](Meddler& node) { node.resume(); },
    [](Meddler& node) { node.cleanUp(); },
    [](Meddler& node) {
        // The second delay keeps the sequence unfinished while called() runs, so an act may stop
        // or remove the very action that is calling.
        node.run(sequence({delay(0.02f), call(&node, &Meddler::called), delay(0.02f)}));
    },
    [](Meddler& node) { Timelines::of(&node)->run("SceneIdle"); },
    [](Meddler& node) { Timelines::of(&node)->stop(); },
    [](Meddler&) { NotificationCentre::shared().post(NEWS); },
    [](Meddler&) { TouchDispatcher::shared().cancelAll(); },
    [](Meddler&) { Director::shared().push(newScene()); },
    [](Meddler&) { Director::shared().replace(newScene(), 0.05f); },
    [](Meddler&) { Director::shared().replaceAll(newScene()); },
};

void Meddler::meddle()
{
    static int depth = 0;
    // An act can set off callbacks that come back here. Depths 0, 1 and 2 may act, so at most
    // three acts are nested; below that limit about one call in eight acts.
    if (depth == 3 || random.next() % 8 != 0)
        return;
    ++depth;
    // The caller is itself a living Meddler, so the list is not empty and the remainder is
    // defined. The Ref keeps the chosen node alive while the act removes it.
    const Ref<Meddler> node = living[random.next() % living.size()];
    // Nodes join the list in their constructor, before they have timelines, and some acts use the
    // timelines without a check.
    if (Timelines::of(node)) // Its layout is complete.
        ACTS[random.next() % std::size(ACTS)](*node);
    --depth;
}

const Node* rootOf(const Node* node)
{
    while (node->parent())
        node = node->parent();
    return node;
}

}

// The address checker sees every call to somebody who has gone.
TEST_F(LayoutTest, FramesGoOnWhateverCallbacksDoToTheTree)
{
    know<Meddler>("Meddler");
    // Objects still waiting in the pool would otherwise be counted now and be gone later.
    drainPool();
    const int before = liveObjects();
    for (uint32_t seed = 1; seed <= 20; ++seed) {
        Meddler::random = EffectRandom(seed);
        {
            Stage stage;
            Fingers fingers(stage);
            for (int frame = 0; frame < 300; ++frame) {
                // Brings fresh nodes at frames 0, 10, 20 and so on, since the acts may have
                // emptied the stage.
                if (frame % 10 == 0)
                    Director::shared().replaceAll(newScene());
                fingers.drag({100, 100}, {100, 150}, 1.0 / 60);
                // A node must say it is on stage exactly when its topmost ancestor is the stage's
                // current scene.
                for (const Meddler* node : Meddler::living)
                    ASSERT_EQ(rootOf(node) == stage.scene(), node->isOnStage()) << "seed " << seed;
            }
        }
        // Who was taken out without a clean-up may be kept by calls that wait for its return.
        for (const Ref<Node>& node : std::vector<Ref<Node>>(Meddler::living.begin(), Meddler::living.end()))
            node->cleanUp();
        drainPool();
        EXPECT_EQ(before, liveObjects()) << "seed " << seed;
    }
}
