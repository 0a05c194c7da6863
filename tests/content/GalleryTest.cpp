#include "content/compiler/Output.h"
#include "content/gallery/GalleryScreen.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Director.h"
#include "tests/support/Errors.h"
#include "tests/support/Find.h"
#include "tests/support/Fingers.h"
#include "tests/support/GlContext.h"
#include "tests/support/Stage.h"

#include <GLES2/gl2.h>
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// The packed gallery on a real surface, as the game's launch would find it.
class GalleryTest : public testing::Test {
protected:
    GalleryTest()
    {
        if (!context || !std::getenv("CONTENT"))
            return;
        files::setRoots({std::string(std::getenv("CONTENT")) + "/", testing::TempDir()});
        files::setSearchPaths({"Published-Android/"});
        files::setResolutionFolders({"resources-iphonehd/", "resources-auto/"});
        View::shared().setContentScale(2);
        GalleryScreen::registerClass();
        stage.emplace();
        gallery = as<GalleryScreen>(LayoutReader::read("interface/test/Gallery"));
    }
    ~GalleryTest() override { LoaderLibrary::shared().remove("GalleryScreen"); }

    void SetUp() override
    {
        if (!stage)
            GTEST_SKIP() << "needs a GL context and the packed content";
        ASSERT_TRUE(gallery);
        stage->add(gallery);
    }

    // What the player sees now, as a file to look at.
    Ref<Image> shot(const std::string& name)
    {
        const Size size = View::shared().frameSize();
        const int width = static_cast<int>(size.width), height = static_cast<int>(size.height);
        Ref<Image> picture = Image::create(width, height, false);
        Director::shared().setAfterDraw([&] {
            std::vector<uint8_t> pixels(size_t{4} * width * height);
            glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
            for (int y = 0; y < height; y++) {
                for (int x = 0; x < width; x++)
                    std::copy_n(&pixels[4 * (size_t(height - 1 - y) * width + x)], 3,
                        picture->pixels() + 3 * (size_t(y) * width + x));
            }
        });
        stage->frames();
        Director::shared().setAfterDraw(nullptr);
        content::writeFile(testing::TempDir() + name, picture->png());
        return picture;
    }

    GlContext context;
    std::optional<Stage> stage;
    Ref<GalleryScreen> gallery;
};

}

TEST_F(GalleryTest, EverythingInItWorks)
{
    stage->seconds(0.7);
    EXPECT_THAT(gallery->events(), ElementsAre("こんにちは", "ring", "SceneIn", "SceneIdle"));
    shot("gallery.png");

    Fingers fingers(*stage);
    fingers.tap(findMember(gallery, "_button"));
    EXPECT_EQ("button", gallery->events().back());
    stage->seconds(0.3);
    shot("gallery_turning.png");

    fingers.drag({230, 330}, {230, 390}, 0.3);
    stage->seconds(1);
    EXPECT_GT(findMember<ScrollView>(gallery, "_list")->offset().y, -148);
    shot("gallery_scrolled.png");
    EXPECT_THAT(takeErrors(), ElementsAre());
}
