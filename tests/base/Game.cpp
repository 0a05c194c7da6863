/*
 * Sets up the world in which the tests run the game: private folders, small generated layouts, a
 * local server and a player who has signed up on it. The constructor first settles where files are
 * found, then where the server is, and signs up last, since that needs both. After that open
 * brings up a screen, frames lets time and replies pass, and press and isUsable act on the screen
 * as a finger would.
 */
#include "tests/base/Game.h"

#include "ccb/CCBSceneManager.h"
#include "common/QNCommon.h"
#include "engine/io/Settings.h"
#include "engine/layout/LayoutFile.h"
#include "engine/node/Director.h"
#include "engine/ui/Control.h"
#include "framework/QNHttpClient.h"
#include "framework/QNSaveDataManager.h"
#include "tests/phone/Shipped.h"
#include "tests/support/Find.h"

using namespace engine;

// Shared by the layout, which puts the button here, and isUsable, which taps here.
static constexpr Point BUTTON{160, 20};
static constexpr int ANIMATION = 15; // frames in which a dialog opens or closes

// ---- The layout of every screen

static LayoutProperty number(const char* name, LayoutValue::Type type, std::vector<float> numbers)
{
    return {name, {.type = type, .numbers = std::move(numbers)}};
}

// Writes a layout whose root is made as className, a class that has to be known through learn by
// the time the screen opens. The caller's nodes follow the two that each layout has.
static Bytes testLayout(const char* className, std::vector<LayoutNode> nodes)
{
    LayoutFile file;
    // SceneIn runs on into SceneIdle by itself.
    file.timelines = {{.name = "SceneIn", .follower = "SceneIdle", .duration = 0.1f},
        {.name = "SceneIdle", .duration = 0.1f}, {.name = "SceneOut", .duration = 0.1f}};
    file.root.className = className;
    file.root.kind = "Layer";
    file.root.properties = {number("size", LayoutValue::Type::place, {320, 480})};
    file.root.children = {
        {.className = "CCBEdgeToEdge",
            .member = "_ccbEtoENode",
            .properties = {number("place", LayoutValue::Type::place, {0, 0}),
                number("anchor", LayoutValue::Type::numbers, {0.5f, 0})}},
        {.kind = "Button",
            .properties = {number("place", LayoutValue::Type::place, {BUTTON.x, BUTTON.y}),
                number("size", LayoutValue::Type::place, {80, 30}),
                {"press",
                    {.type = LayoutValue::Type::selector, .integer = TOUCH_UP_INSIDE, .text = "pressedButton:"}}}},
    };
    std::move(nodes.begin(), nodes.end(), std::back_inserter(file.root.children));
    return file.write();
}

// ---- The game

namespace {

struct Newcomer : Object {
    void signedUp(Node*, Object* response) { QNCommon::setUserId(QNHttpResponseData(response).getUserID()); }
};

}

Game::Game()
{
    stage.setHeld([this] { return server.heldReplies(); });
    files::setRoots({inContent(), roots.privateDirectory});
    // The private folder comes first, so a layout written there hides a shipped one of the same
    // path.
    files::setSearchPaths({roots.privateDirectory, "Published-Android/"});
    files::setResolutionFolders({"resources-iphonehd/", "resources-auto/"});
    files::purgePaths();
    settings::reload();
    prepareLayouts();
    learn<TestScreen>("TestScreen");

    CONNECT_SERVER_DOMAIN = server.address() + "/";
    // The request that ScreenOn sends; an empty object is enough for it.
    server.answer("test/call", [](server::User&, const server::Call&) { return server::JsonObject(); });
    QNCommon::calcUUID();
    // Lives on the stack and receives the reply, which therefore has to arrive before the
    // constructor ends. The frames below give it time.
    Newcomer newcomer;
    QNHttpClient::sharedQNHttpClient()->request("tool/signup", {}, {&newcomer, &Newcomer::signedUp});
    frames(2);
    // Clock and flag are static and could still hold what an earlier test left.
    QNCommon::setServerClock(wallSeconds());
    CCBSceneLayer::setDateChanged(false);
    for (const char* name : {"CCBSceneTitle", "CCBSceneLoading", "CCBSceneHome", "CCBSceneFriendsSearch",
             "CCBSceneAssetsDownload", "CCBSceneQuest"})
        layOut(name);
    QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(R"({"player":{"tutorial":90}})");
}

Game::~Game()
{
    // The Director outlives the test. Ending it here, before the members are destroyed, lets it
    // finish while server and fingers still exist.
    Director::shared().end();
}

void Game::layOut(const std::string& name, const char* className, std::vector<LayoutNode> nodes)
{
    roots.put(roots.privateDirectory + CCBSceneManager::getSceneFilePath(name + ".ccbi"),
        testLayout(className, std::move(nodes)));
    // The file is new, so paths looked up before it was written must not be used any longer.
    files::purgePaths();
}

TestScreen* Game::open(const std::string& name, const std::string& timeline)
{
    // A layout that a test has put here with a class of its own is kept, not replaced by a
    // TestScreen.
    if (!QNCommon::isFileExist(CCBSceneManager::getSceneFilePath(name + ".ccbi"))) // The game's own stays out.
        layOut(name);
    CCBSceneManager::sharedCCBSceneManager()->openScene(name + ".ccbi", timeline);
    frames(1);
    // Null when the layout names a class that is no TestScreen; such a test asks screen for its
    // own class.
    return screen();
}

void Game::frames(int count)
{
    stage.frames(count);
}

bool Game::sees(const std::string& text) const
{
    return findText(stage.scene(), text);
}

void Game::press(const std::string& text)
{
    // Waits until the dialog has opened, and after the tap until it has closed. A missing text
    // ends only this method, not the test that called it.
    frames(ANIMATION);
    const Node* const label = findText(stage.scene(), text);
    ASSERT_TRUE(label) << text;
    fingers.tap(label);
    frames(ANIMATION);
}

bool Game::isUsable()
{
    Record* const now = screen<Record>();
    // Both counts must rise by exactly one: a dialog left on top would swallow the tap, and a
    // doubled handler would count two. The call itself changes the counts.
    const int presses = now->presses, backs = now->backs;
    fingers.tap(BUTTON);
    TouchDispatcher::shared().back();
    frames(1);
    return now->presses == presses + 1 && now->backs == backs + 1;
}
