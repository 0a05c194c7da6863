/*
 * Checks how nodes enter and leave the stage, what becomes of their schedules meanwhile, and how
 * children are ordered and placed. Witness nodes write each hook into a diary and can run a
 * function from inside one of them, which is how a test changes the tree while it is being walked.
 * The fixture builds a parent with two children and leaves it to the test to put it on the stage.
 * The last two tests use plain nodes and no stage.
 */
#include "engine/node/Node.h"

#include "tests/support/Stage.h"

#include <functional>
#include <gmock/gmock.h>
#include <optional>

using namespace engine;
using testing::ElementsAre;

namespace {

using Diary = std::vector<std::string>;

// Writes down its hooks, and does in one of them what the test says.
struct Witness : Node {
    Diary* diary = nullptr;
    std::string name;
    // The hook that runs then. Left empty it matches no hook, so a witness only writes unless a
    // test sets both.
    std::string when;
    std::function<void()> then;

    static Witness* create(Diary& diary, std::string name)
    {
        // The namespace is needed, because a bare create would find this function.
        auto* witness = engine::create<Witness>();
        witness->diary = &diary;
        witness->name = std::move(name);
        return witness;
    }

    void note(const std::string& hook)
    {
        // The note comes before then, so whatever then causes stands after it in the diary.
        diary->push_back(name + " " + hook);
        if (hook == when)
            then();
    }

    void enter() override
    {
        // The base class enters the children, so a parent's note follows theirs. In exit the note
        // comes first, and the parent stands before its children.
        Node::enter();
        note("enter");
    }
    void entered() override
    {
        Node::entered();
        note("entered");
    }
    void exit() override
    {
        note("exit");
        Node::exit();
    }
    void update(float) override { note("update"); }
    void later(float) { note("later"); }
};

struct NodeTest : testing::Test {
    Diary diary;
    Stage stage;
    // Only the parent is held by a reference; the children live through it once the constructor
    // has added them.
    Ref<Witness> parent = Witness::create(diary, "parent");
    Witness* first = Witness::create(diary, "first");
    Witness* second = Witness::create(diary, "second");

    NodeTest()
    {
        parent->addChild(first);
        parent->addChild(second);
    }
};

}

TEST_F(NodeTest, HooksFindTheChildrenOnTheStage)
{
    stage.add(parent);
    EXPECT_THAT(diary, ElementsAre("first enter", "second enter", "parent enter", "first entered", "second entered",
                           "parent entered"));
    diary.clear();
    parent->removeFromParent();
    EXPECT_THAT(diary, ElementsAre("parent exit", "first exit", "second exit"));
}

TEST_F(NodeTest, ChangesOnTheWayReachEveryNodeThatStaysOnce)
{
    Witness* late = Witness::create(diary, "late");
    // In each case first makes the change during its own hook. If it removes itself it exits at
    // once and gets no entered; if it removes second, which has not had its turn, second writes
    // nothing. A late child enters as soon as it is added, before second, and is not entered again
    // when the walk reaches it. If the parent is removed, those that have entered exit, and the
    // note of the parent's own hook still follows, since that call was already under way.
    const struct {
        const char* when;
        std::function<void()> then;
        Diary all;
    } cases[] = {
        {"enter", [&] { first->removeFromParent(); },
            {"first enter", "first exit", "second enter", "parent enter", "second entered", "parent entered"}},
        {"enter", [&] { second->removeFromParent(); },
            {"first enter", "parent enter", "first entered", "parent entered"}},
        {"enter", [&] { parent->addChild(late); },
            {"first enter", "late enter", "second enter", "parent enter", "first entered", "second entered",
                "late entered", "parent entered"}},
        {"enter", [&] { parent->removeFromParent(); }, {"first enter", "parent exit", "first exit", "parent enter"}},
        {"entered", [&] { parent->removeFromParent(); },
            {"first enter", "second enter", "parent enter", "first entered", "parent exit", "first exit", "second exit",
                "parent entered"}},
    };
    for (const auto& c : cases) {
        diary.clear();
        first->when = c.when;
        first->then = c.then;
        stage.add(parent);
        EXPECT_EQ(c.all, diary);

        first->when.clear();
        parent->removeFromParent();
        // Cases leave different children behind, so the parent is emptied before both are added in
        // their old order. No frame runs in this loop, since nodes that were taken out might not
        // survive it.
        parent->removeAllChildren();
        parent->addChild(first);
        parent->addChild(second);
    }
}

TEST_F(NodeTest, WhatIsAddedToALeavingNodeDoesNotEnter)
{
    stage.add(parent);
    Witness* late = Witness::create(diary, "late");
    first->when = "exit";
    // Runs while the parent is on its way out, with first already exiting.
    first->then = [&] { parent->addChild(late); };
    parent->removeFromParent();
    EXPECT_FALSE(late->isOnStage());
    // The child is added all the same; it only stays off the stage.
    EXPECT_EQ(3, parent->childCount());
}

TEST_F(NodeTest, ANodeThatIsTakenOutLivesToTheEndOfTheFrame)
{
    stage.add(parent);
    stage.frames();
    const int before = liveObjects();
    // The exchange empties the fixture's reference, and the temporary one ends with this
    // statement. From here on the test itself keeps nothing alive.
    std::exchange(parent, nullptr)->removeFromParent();
    EXPECT_EQ(before, liveObjects());
    stage.frames();
    // The parent and its two children go together once the frame is over.
    EXPECT_EQ(before - 3, liveObjects());
}

TEST_F(NodeTest, SchedulesStandStillOffTheStageAndEndWithACleanUp)
{
    parent->scheduleUpdate();
    parent->scheduleOnce({parent.get(), &Witness::later}, 0.1f);
    stage.seconds(1);
    EXPECT_THAT(diary, ElementsAre());

    stage.add(parent);
    // With false the node leaves without the clean-up, so its schedules stand still and go on when
    // it returns.
    parent->removeFromParent(false);
    stage.seconds(1);
    stage.add(parent);
    diary.clear();
    // Two frames are about 0.033 seconds, less than the timer's 0.1. If a second spent off the
    // stage had counted, "parent later" would be in the diary.
    stage.frames(2);
    EXPECT_THAT(diary, ElementsAre("parent update", "parent update"));

    // Without the argument the schedules end here, and coming back to the stage does not revive
    // them.
    parent->removeFromParent();
    stage.add(parent);
    diary.clear();
    stage.seconds(1);
    EXPECT_THAT(diary, ElementsAre());
}

TEST_F(NodeTest, APauseHoldsWhatRunsOnThisNodeNow)
{
    stage.add(parent);
    diary.clear();
    parent->scheduleUpdate();
    first->scheduleUpdate();
    // The pause holds the update that is already scheduled on this node. It touches neither the
    // child's update nor the timer that is added to the same node afterwards.
    parent->pause();
    parent->scheduleOnce({parent.get(), &Witness::later}, 0);
    stage.frames();
    EXPECT_THAT(diary, ElementsAre("first update", "parent later"));

    diary.clear();
    parent->removeFromParent(false);
    stage.add(parent);
    diary.clear();
    stage.frames();
    // Leaving and entering again has lifted the pause. The timer was for one time only and has
    // already run.
    EXPECT_THAT(diary, ElementsAre("parent update", "first update"));
}

TEST_F(NodeTest, OnlyNodesWithoutAParentAreAdded)
{
    stage.add(first);
    stage.add(nullptr);
    EXPECT_EQ(parent, first->parent());
    EXPECT_EQ(0, stage.scene()->childCount());
}

TEST(Node, EqualHeightsDrawInOrderOfAddingAndTheTopGoesToWhoAsksLast)
{
    Node* parent = Node::create();
    Node *low = Node::create(), *a = Node::create(), *b = Node::create(), *older = Node::create();
    parent->addChild(older, Z_TOP);
    parent->addChild(a, 1);
    parent->addChild(b, 1);
    // The lowest height there is: an order found by subtracting heights would overflow here.
    parent->addChild(low, INT_MIN);
    EXPECT_THAT(parent->children(), ElementsAre(low, a, b, older));

    // The height is unchanged, so a keeps its place before b. Z_TOP is different: setting it
    // again, as older does below, moves a node above the others that have it.
    a->setZ(1);
    b->setZ(Z_TOP);
    EXPECT_THAT(parent->children(), ElementsAre(low, a, older, b));
    older->setZ(Z_TOP);
    EXPECT_THAT(parent->children(), ElementsAre(low, a, b, older));
}

TEST(Node, StandsByItsAnchorAndTurnsAboutIt)
{
    struct Corner : Node {
        Corner() { standByCorner(); }
    };
    // The node is 20 by 10 at (100, 50). With the anchor in the middle, (10, 5), its lower left
    // lies at (90, 45), and at scale 2 at (80, 40). A turn of 90 goes clockwise and takes (20, 10)
    // to (10, -20), hence (110, 30). A node that stands by its corner has that corner at its
    // position but still grows about the anchor: this lies at (110, 55), so scale 2 puts the
    // corner at (90, 45).
    const struct {
        bool byCorner;
        Point anchor;
        float scale, rotation;
        Point lowerLeft, upperRight; // in the parent
    } cases[] = {
        {false, {0, 0}, 1, 0, {100, 50}, {120, 60}},
        {false, {0.5f, 0.5f}, 1, 0, {90, 45}, {110, 55}},
        {false, {0.5f, 0.5f}, 2, 0, {80, 40}, {120, 60}},
        {false, {0, 0}, 1, 90, {100, 50}, {110, 30}},
        {false, {1, 1}, 1, 90, {90, 70}, {100, 50}},
        {true, {0.5f, 0.5f}, 1, 0, {100, 50}, {120, 60}},
        {true, {0.5f, 0.5f}, 2, 0, {90, 45}, {130, 65}},
    };
    for (const auto& c : cases) {
        Node* node = c.byCorner ? create<Corner>() : Node::create();
        node->setPosition(100, 50);
        node->setContentSize({20, 10});
        node->setAnchor(c.anchor);
        node->setScale(c.scale);
        node->setRotation(c.rotation);
        const auto context = testing::Message() << "anchor " << c.anchor.x << " scale " << c.scale << " rotation "
                                                << c.rotation << (c.byCorner ? " by corner" : "");
        EXPECT_LT(c.lowerLeft.distance(node->toWorld({0, 0})), 1e-4) << context;
        EXPECT_LT(c.upperRight.distance(node->toWorld({20, 10})), 1e-4) << context;
        // Going to the world and back has to end where it began, up to the rounding of floats.
        EXPECT_LT(node->anchorInPoints().distance(node->toNode(node->toWorld(node->anchorInPoints()))), 1e-4)
            << context;
        // Here the distance is measured from the anchor, so the anchor itself comes out as zero.
        EXPECT_LT(node->toNodeFromAnchor(node->toWorld(node->anchorInPoints())).length(), 1e-4) << context;
    }
}
