/*
 * Tests how the visible area is fitted to a screen and how the scene manager creates, redirects
 * and opens screens. The Scenes fixture writes small layout files under temporary roots and
 * registers a loader for their root class, so the manager can go from a file name to a scene. A
 * test prepares save data or layouts, asks the manager for a scene and reads its name, parameter
 * or timeline. The view, the save data, the scene manager and the quest modes are shared, so what
 * one test sets can reach the next.
 */
#include "ccb/CCBEdgeToEdge.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBTimelineNames.h"
#include "ccb/scene/quest/CCBSceneQuest.h"
#include "engine/draw/View.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Director.h"
#include "framework/QNSaveDataManager.h"
#include "tests/support/Stage.h"
#include "tests/support/TemporaryRoots.h"

#include <gmock/gmock.h>

using namespace engine;

TEST(EdgeToEdge, GrowsOneSideToTheShapeOfTheScreen)
{
    // The scale is the smaller of width / 320 and height / 480, and the other side grows. 720 by
    // 1280 gives 2.25 against 2.67, so the width stays 320 and the height becomes 568.9. 768 by
    // 1024 gives 2.4 against 2.13, so the height stays 480 and the width becomes 360.
    const struct {
        Size frame, fitted;
        float scale;
    } cases[] = {
        {{640, 960}, {320, 480}, 2},
        {{720, 1280}, {320, 1280 * 320 / 720.0f}, 2.25f},
        {{768, 1024}, {360, 480}, 1024 / 480.0f},
    };
    for (const auto& c : cases) {
        View::shared().setFrameSize(c.frame);
        CCBEdgeToEdge::initDeviceResolutionSize();
        EXPECT_EQ(c.fitted, CCBEdgeToEdge::getEtoEResolutionSize());
        EXPECT_FLOAT_EQ(c.scale, CCBEdgeToEdge::getResolutionScale());
    }

    // The last case left a frame of 768 by 1024. With this one the area is 320 by 480 again, of
    // which the status bar takes 20.
    View::shared().setFrameSize({640, 960});
    CCBEdgeToEdge::setStatusBarVisible(true);
    auto* node = CCBEdgeToEdge::create();
    EXPECT_EQ((Size{320, 460}), node->contentSize());
    // The node keeps to the screen: a size or position given from outside changes nothing.
    node->setContentSize({10, 10});
    node->setPosition(Point{10, 10});
    EXPECT_EQ((Size{320, 460}), node->contentSize());
    EXPECT_EQ((Point{160, 0}), node->position());
    // Here y is measured from the top of the area: 460 - 10 = 450.
    EXPECT_EQ((Point{5, 450}), CCBEdgeToEdge::getEtoEResolutionPostion(1, {5, 10}));
    CCBEdgeToEdge::setStatusBarVisible(false);
    View::shared() = {};
}

namespace {

class Scenes : public testing::Test {
protected:
    Scenes() { LoaderLibrary::shared().add("Screen", create<ScreenLoader>()); }
    ~Scenes() override
    {
        // The loader library and the quest modes outlive the fixture, so both are put back for the
        // next test.
        LoaderLibrary::shared().remove("Screen");
        CCBSceneQuest::m_nStartViewMode = CCBSceneQuest::m_nPhaseType = 0;
    }

    struct Screen : CCBSceneLayer {
        void enter() override
        {
            CCBSceneLayer::enter();
            setAnimationManager(Timelines::of(this), this);
        }
    };
    struct ScreenLoader : LayerLoader {
        Node* createNode(Node*, LayoutReader*) override { return create<Screen>(); }
    };

    // The root's class name must equal the name the loader is registered under, since that is how
    // the file leads to a Screen. The timelines last a second, so one is still running after a few
    // frames.
    void addLayout(const std::string& name)
    {
        LayoutFile layout;
        layout.root.className = "Screen";
        layout.timelines = {{.name = CCB_TIMELINE_SCENEIN, .duration = 1}, {.name = "SceneInArea", .duration = 1}};
        TemporaryRoots::put(roots.assets + CCBSceneManager::getSceneFilePath(name), layout.write());
    }

    TemporaryRoots roots;
    Stage stage;
    CCBSceneManager* manager = CCBSceneManager::sharedCCBSceneManager();
};

}

TEST_F(Scenes, AFullBoxClosesTheQuestAndGachaScreens)
{
    QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(
        R"({"player": {"boxMax": 3}, "character": {"0000": {}, "0001": {}}, "item": {"0000": {}}})");
    // The holdings stay the same while boxMax changes. The quest screen opens at 3 and closes at
    // 2, whereas the gacha screen closes at 3 already and needs 4. The shop opens even at 0.
    const struct {
        const char* screen;
        int boxMax, notice; // 0: it opens
    } cases[] = {
        {"CCBSceneQuest.ccbi", 3, 0},
        {"CCBSceneQuest.ccbi", 2, 1},
        {"CCBSceneGacha.ccbi", 4, 0},
        {"CCBSceneGacha.ccbi", 3, 2},
        {"CCBSceneGachaFriend.ccbi", 3, 2},
        {"CCBSceneGachaRareWarrior.ccbi", 3, 2},
        {"CCBSceneGachaTicket.ccbi", 3, 3},
        {"CCBSceneShop.ccbi", 0, 0},
    };
    addLayout("CCBSceneInventoryOver.ccbi");
    for (const auto& c : cases) {
        addLayout(c.screen);
        SavePlayerData player;
        player.boxMax = c.boxMax;
        QNSaveDataManager::sharedSaveDataManager()->setPlayerData(&player);

        Ref<Object> given = Integer::create(7);
        const Scene* scene = manager->createScene(CCBSceneManager::getSceneFilePath(c.screen), "", given);
        ASSERT_TRUE(scene) << c.screen;
        auto* screen = scene->child<CCBSceneLayer>(CCBSceneManager::ROOT_TAG);
        EXPECT_EQ(c.notice ? "CCBSceneInventoryOver.ccbi" : c.screen, screen->getSceneName()) << c.boxMax;
        // A screen that opens receives the 7 it was given. A redirected one gets the notice number
        // in its place, which tells the inventory screen why it was opened.
        EXPECT_EQ(c.notice ? c.notice : 7, as<Integer>(screen->getSceneParameter())->value()) << c.screen;
    }
}

TEST_F(Scenes, TheQuestMapMayOpenOnItsAreas)
{
    QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString("{}");
    addLayout("CCBSceneQuest.ccbi");
    // Mode 1 replaces just the plain entry timeline. An entry with a name of its own, such as
    // "SceneFromStory", is kept, and the name chosen is read from the scene's user object.
    const struct {
        int mode;
        const char *timeline, *expected;
    } cases[] = {{0, "SceneIn", "SceneIn"}, {1, "SceneIn", "SceneInArea"}, {1, "SceneFromStory", "SceneFromStory"},
        {1, "SceneFromFriendHelp", "SceneFromFriendHelp"}};
    for (const auto& c : cases) {
        CCBSceneQuest::m_nStartViewMode = c.mode;
        const Scene* scene =
            manager->createScene(CCBSceneManager::getSceneFilePath("CCBSceneQuest.ccbi"), c.timeline, nullptr);
        EXPECT_EQ(c.expected, as<String>(scene->userObject())->text());
    }
}

TEST_F(Scenes, AScreenStartsWithItsEntryTimelineAndAMissingOneChangesNothing)
{
    addLayout("CCBSceneShop.ccbi");
    manager->openScene("CCBSceneShop.ccbi", CCB_TIMELINE_SCENEIN);
    stage.frames(2);
    const Ref<Node> shop = manager->getSceneNode();
    ASSERT_TRUE(shop);
    EXPECT_EQ(CCB_TIMELINE_SCENEIN, Timelines::of(shop)->running());

    // Neither call may touch the stack when the file is missing: the shop stays in place, and the
    // failed push adds no second scene.
    manager->openScene("missing.ccbi");
    manager->pushScene("missing.ccbi");
    stage.frames(2);
    EXPECT_EQ(shop, manager->getSceneNode());
    EXPECT_EQ(1, Director::shared().sceneCount());
}
