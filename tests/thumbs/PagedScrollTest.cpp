/*
 * Moves fingers over three pages of 320 units each and checks where the layer stands, which page
 * counts as current and what its delegate hears. The layer's x is minus 320 times the page once it
 * rests, so page 1 is at -320. A touch is heard as a press or as a slide, and a slide ends with
 * the number of the page it arrives at. The tests need frames between the steps of a finger and
 * enough time for the pages to come to rest. The fixture's journal keeps the order of the calls.
 */
#include "engine/draw/View.h"
#include "engine/ui/Button.h"
#include "paged_scroll/PagedScrollLayer.h"
#include "tests/support/Fingers.h"

#include <array>
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Three pages, the middle one in front, and a journal of what their owner heard.
class Pages : public testing::Test, public PagedScrollLayerDelegate {
protected:
    Pages()
    {
        for (BannerLayer*& page : pages) {
            page = BannerLayer::create();
            page->addChild(Sprite::create());
        }
        layer = PagedScrollLayer::nodeWithLayers({pages[0], pages[1], pages[2]}, 0);
        layer->setDelegate(this);
        stage.add(layer);
        // Starts in the middle, so there is a page to go to on both sides. This leaves no entry in
        // the journal.
        layer->selectPage(1);
    }

    // Hands out the entries and empties the journal, so each check sees only what came after the
    // one before.
    std::vector<std::string> journal() { return std::exchange(heard, {}); }

    void scrollLayerScrollingStarted(PagedScrollLayer*) override { heard.push_back("started"); }
    void scrollLayerScrolledToPageNumber(PagedScrollLayer*, int page) override
    {
        heard.push_back("page " + std::to_string(page));
    }
    void scrollLayerPressed(PagedScrollLayer*, int page) override
    {
        heard.push_back("pressed " + std::to_string(page));
    }
    void scrollLayerScrollingMoved(PagedScrollLayer*) override { heard.push_back("moved"); }

    // The stage must stay declared before the fingers, which are built from it, as members are
    // initialised in the order of declaration. The pages and the layer are plain pointers, so a
    // test that takes the layer off the stage has to hold it itself.
    Stage stage;
    Fingers fingers{stage};
    std::array<BannerLayer*, 3> pages;
    PagedScrollLayer* layer;
    std::vector<std::string> heard;
};

}

TEST_F(Pages, FollowALongDragToTheNextPage)
{
    fingers.down({160, 240});
    stage.frames();
    // The first step is 20 units and still no slide. The second makes it 40 and starts one, so the
    // layer counts from 120, and the last step to 60 moves it by 60 from -320 to -380.
    for (const float x : {140, 120, 60}) {
        fingers.move({x, 240});
        stage.frames();
    }
    EXPECT_EQ(-320 - 60, layer->x()) << "counted from where the drag became a slide";
    EXPECT_THAT(journal(), ElementsAre("started"));
    stage.seconds(0.2);
    fingers.move({15, 240});
    fingers.up();
    stage.frames();
    // The release decides for the next page and reports it at once. The current page is already 2
    // here although the layer is still on its way.
    EXPECT_THAT(journal(), ElementsAre("moved"));
    EXPECT_EQ(2, layer->getCurrentScreen());
    EXPECT_TRUE(layer->isMoveScroll());
    // This tap falls into the movement and must leave no "pressed" behind; only the arrival is
    // heard.
    fingers.tap({160, 240});
    stage.seconds(0.5);
    EXPECT_THAT(journal(), ElementsAre("page 2")) << "deaf while they move";
    EXPECT_EQ(-640, layer->x());
    EXPECT_FALSE(layer->isMoveScroll());
}

TEST_F(Pages, TellTapsShortDragsAndFlicksApart)
{
    // Each case starts on the page where the one before ended, so their order matters. A way of 29
    // is still a tap. A way of 90 in 0.4 seconds slides back, while 100 in 0.1 seconds turns the
    // page by its speed and 150 by its length. Past the first page there is nowhere to go, so
    // "moved" is missing.
    const struct {
        const char* what;
        float way;
        double seconds;
        std::vector<std::string> expected;
        int page;
    } cases[] = {
        {"a tap", 29, 0.4, {"pressed 1"}, 1},
        {"a short drag", 90, 0.4, {"started", "page 1"}, 1},
        {"a fast stroke", -100, 0.1, {"started", "moved", "page 2"}, 2},
        {"back again", 100, 0.1, {"started", "moved", "page 1"}, 1},
        {"a long drag back", 150, 0.4, {"started", "moved", "page 0"}, 0},
        {"past the first page", 150, 0.4, {"started", "page 0"}, 0},
    };
    for (const auto& c : cases) {
        fingers.drag({160, 240}, {160 + c.way, 240}, c.seconds);
        stage.seconds(0.6);
        EXPECT_EQ(c.expected, journal()) << c.what;
        EXPECT_EQ(c.page, layer->getCurrentScreen()) << c.what;
        EXPECT_EQ(-320 * c.page, layer->x()) << c.what;
    }
}

TEST_F(Pages, AreHeldPastTheirEnds)
{
    // The slide begins at 130, after 30 units, so the finger then pulls 100 past the first page.
    // With the flag on, the page follows by half of that. With it off the margin decides: nothing
    // at 0, half at 160 and the whole way at 320.
    const struct {
        bool slides;
        float margin, expected;
    } cases[] = {{true, 320, 50}, {false, 0, 0}, {false, 320, 100}, {false, 160, 50}};
    layer->selectPage(0);
    for (const auto& c : cases) {
        layer->setOverSlideEnableFlag(c.slides);
        layer->setMarginOffset(c.margin);
        fingers.down({100, 240});
        stage.frames();
        for (const float x : {130, 230}) {
            fingers.move({x, 240});
            stage.frames();
        }
        EXPECT_EQ(c.expected, layer->x()) << c.slides << " " << c.margin;
        fingers.up();
        stage.seconds(0.6);
        // After the release the layer returns to the first page, so the next case starts from the
        // same place.
        EXPECT_EQ(0, layer->x());
    }
}

TEST_F(Pages, TakeTheFingerFromAButton)
{
    Button* button = Button::create(nullptr, "決定");
    button->setPreferredSize({100, 40});
    button->setPosition(160, 240);
    // The middle page begins at the left edge of the screen, so a place on it is the same place
    // for a finger.
    pages[1]->addChild(button);
    stage.frames();
    fingers.down({160, 240});
    stage.frames();
    EXPECT_TRUE(button->isHighlighted());
    // These 40 units make the touch a slide, and the button must let go of it. The layer counts
    // from 120 from here on, so the finger at 20 gives 100.
    fingers.move({120, 240});
    stage.frames();
    EXPECT_FALSE(button->isHighlighted());
    fingers.move({20, 240});
    stage.frames();
    EXPECT_EQ(-320 - 100, layer->x()) << "the pages still follow";
}

TEST_F(Pages, ChangeWithAFlickThatGoesOneWay)
{
    layer->setSwipeType(PagedScrollLayer::SWIPE_FLICK);
    // The ways are offsets from 210, and the cases build on each other: the first goes from page 1
    // to 2, the second back to 1. In the third the finger goes far enough but turns at -200 and
    // comes back to -180, so the page stays.
    const struct {
        std::vector<float> way;
        int expected;
    } cases[] = {
        {{-40, -80, -150}, 2}, {{40, 80, 150}, 1}, {{-40, -200, -190, -180}, 1}, // turned at the end
    };
    for (const auto& c : cases) {
        fingers.down({210, 240});
        stage.frames();
        for (const float x : c.way) {
            fingers.move({210 + x, 240});
            stage.frames();
            // With flicks the pages don't follow the finger. The layer stays at its page until the
            // release.
            EXPECT_EQ(-320 * layer->getCurrentScreen(), layer->x());
        }
        fingers.up();
        stage.seconds(0.6);
        EXPECT_EQ(c.expected, layer->getCurrentScreen());
    }
}

TEST_F(Pages, HearOnlyTheirRectangleAndOneFinger)
{
    // The rectangle runs from 15 to 199 across and from 115 to 165 upwards. The first two points
    // lie exactly on its left and upper edge and count as outside.
    layer->setCollisonRect({15, 115, 184, 50});
    for (const Point outside : {Point{15, 140}, Point{100, 165}, Point{250, 140}})
        fingers.tap(outside);
    EXPECT_THAT(journal(), IsEmpty());
    // The first finger moves by 2 units and the second by 100. Only the first is heard, so this is
    // a press and no slide.
    fingers.drag({{{100, 140}, {102, 140}}, {{120, 140}, {20, 140}}}, 0.4);
    EXPECT_THAT(journal(), ElementsAre("pressed 1"));
}

TEST_F(Pages, TurnUnderAFingerAnywhereOnATallScreen)
{
    // The touch at height 650 would lie outside a screen of 480, so it shows that the layer
    // listens over the whole design height.
    View::shared().setDesignSize(320, 693);
    PagedScrollLayer* const tall = PagedScrollLayer::nodeWithLayers({BannerLayer::create(), BannerLayer::create()}, 0);
    stage.add(tall);
    fingers.drag({260, 650}, {60, 650}, 0.3);
    EXPECT_EQ(1, tall->getCurrentScreen());
    // The view is shared by whatever runs after this test, so it goes back to its defaults. The
    // check above is an EXPECT, which goes on after a failure, so this line is still reached.
    View::shared() = {};
}

// However the touch ends, the next one counts, and who stays hears that the slide is over.
TEST_F(Pages, ForgetATouchThatNeverEnds)
{
    const struct {
        std::function<void()> interrupt;
        std::vector<std::string> expected;
    } cases[] = {
        {[&] { fingers.cancel(); }, {"started", "page 1"}},
        {[&] { layer->setTouchEnabled(false), layer->setTouchEnabled(true); }, {"started", "page 1"}},
        {[&] {
             // Holds the layer while it has no parent; without it the removal could free the layer
             // before it is added again.
             const Ref<Node> kept = layer;
             layer->removeFromParent();
             stage.frames();
             stage.add(layer);
         },
            {"started"}},
    };
    // In this type the pages change their opacity while they slide, so the check below also shows
    // that a broken slide gives the full opacity back.
    layer->setLayerType(PagedScrollLayer::LAYER_FADING);
    for (const auto& [interrupt, expected] : cases) {
        fingers.down({160, 240});
        stage.frames();
        fingers.move({100, 240});
        stage.frames();
        interrupt();
        stage.frames();
        EXPECT_FALSE(layer->isMoveScroll());
        EXPECT_EQ(-320, layer->x());
        EXPECT_EQ(255, pages[1]->getOpacity());
        // After the second and third interruption the finger is still down on the stage and has to
        // be lifted before the next case. The journal is read only afterwards, so it also shows
        // that this late end adds nothing.
        fingers.cancel();
        stage.frames();
        EXPECT_EQ(expected, journal());
        fingers.tap({160, 240});
        EXPECT_THAT(journal(), ElementsAre("pressed 1"));
    }
}

TEST_F(Pages, GoOnAfterThePauseOfTheApp)
{
    layer->moveToPageWithNextPageAction(2);
    // The second call comes while the first still moves the pages, and is ignored.
    layer->moveToPageWithPreviousPageAction(0);
    EXPECT_EQ(2, layer->getCurrentScreen());
    stage.frames();
    // The flag is static, so it applies to whichever layer is touched next. That touch finishes
    // the movement at once, clears the flag and still counts as a press, whereas a tap during an
    // ordinary movement is dropped.
    PagedScrollLayer::m_bApplicationResume = true;
    fingers.tap({160, 240});
    EXPECT_EQ(-640, layer->x());
    EXPECT_FALSE(PagedScrollLayer::m_bApplicationResume);
    EXPECT_THAT(journal(), ElementsAre("moved", "page 2", "pressed 2"));
}

TEST_F(Pages, FadeToAPage)
{
    layer->autoMoveToPage(0);
    // The old page fades out first and the new one comes in afterwards: at 0.9 seconds page 1 is
    // gone, at 2.1 seconds page 0 is full. A fade is no slide, so isMoveScroll stays false and
    // "started" isn't heard.
    stage.seconds(0.9);
    EXPECT_EQ(0, pages[1]->getOpacity());
    EXPECT_FALSE(layer->isMoveScroll());
    stage.seconds(1.2);
    EXPECT_EQ(255, pages[0]->getOpacity());
    EXPECT_THAT(journal(), ElementsAre("page 0"));

    layer->autoMoveToPage(1);
    stage.seconds(0.9);
    // The tap falls into the fade, brings the new page to full opacity at once and is then counted
    // as a press on it.
    fingers.tap({160, 240});
    EXPECT_EQ(255, pages[1]->getOpacity()) << "a touch ends the fade";
    EXPECT_THAT(journal(), ElementsAre("page 1", "pressed 1"));
}

TEST_F(Pages, ComeAndGo)
{
    auto* last = BannerLayer::create();
    layer->addPage(last);
    layer->selectPage(3);
    // With four pages the last number is 3, so 4 removes nothing. Then the page in front is
    // removed, and the layer moves back to page 2.
    layer->removePageWithNumber(4);
    layer->removePage(last);
    EXPECT_EQ(2, layer->getCurrentScreen());
    stage.seconds(0.5);
    EXPECT_EQ(-640, layer->x());
    for (int page = 0; page < 3; page++)
        layer->removePageWithNumber(0);
    EXPECT_EQ(0, layer->getCurrentScreen());
    EXPECT_EQ(0, layer->childCount());
}
