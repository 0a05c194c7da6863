/*
 * Loads the gallery layout onto a real stage, works its button and list with simulated fingers and
 * reads the outcome from the events the screen records. The class must be registered before the
 * layout is read, and it is removed from the shared library at the end.
 */
#include "content/gallery/GalleryScreen.h"
#include "engine/layout/LayoutReader.h"
#include "tests/support/Errors.h"
#include "tests/support/Find.h"
#include "tests/support/Fingers.h"
#include "tests/support/Screen.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

TEST(GalleryTest, EverythingInItWorks)
{
    Screen screen;
    if (!screen)
        GTEST_SKIP() << "needs a GL context and the packed content";
    GalleryScreen::registerClass();
    Ref<GalleryScreen> gallery = as<GalleryScreen>(LayoutReader::read("interface/test/Gallery"));
    ASSERT_TRUE(gallery);
    Stage& stage = screen.stage();
    stage.add(gallery);

    stage.seconds(0.7);
    // The order counts: within 0.7 seconds SceneIn has come and SceneIdle after it.
    EXPECT_THAT(gallery->events(), ElementsAre("こんにちは", "ring", "SceneIn", "SceneIdle"));
    screen.shot("gallery.png");

    Fingers fingers(stage);
    fingers.tap(findMember(gallery, "_button"));
    EXPECT_EQ("button", gallery->events().back());
    stage.seconds(0.3);
    screen.shot("gallery_turning.png");

    fingers.drag({230, 330}, {230, 390}, 0.3);
    stage.seconds(1);
    EXPECT_GT(findMember<ScrollView>(gallery, "_list")->offset().y, -148);
    screen.shot("gallery_scrolled.png");
    EXPECT_THAT(takeErrors(), ElementsAre());
    LoaderLibrary::shared().remove("GalleryScreen");
}
