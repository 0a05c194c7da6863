/*
 * Runs the game's scene code on a simulated phone against a server in the same process, with one
 * small generated layout in place of every scene file. The Game constructor sets up files,
 * loaders, server answers and a signed-up player. After that, open() writes the layout under a
 * scene's name and lets the scene manager load it as a TestScreen. The screen sends test/call and
 * counts what the base class makes of each reply, and tests read those counts. frames() drives it
 * all: it moves the stage on and hands its clock to the server.
 */
#include "tests/screens/Game.h"

#include "ccb/CCBCustomClassLoaderLibrary.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"
#include "common/QNCommon.h"
#include "engine/core/Threads.h"
#include "engine/io/Settings.h"
#include "engine/layout/LayoutFile.h"
#include "engine/node/Director.h"
#include "engine/ui/Control.h"
#include "framework/QNHttpClient.h"
#include "framework/QNSaveDataManager.h"
#include "tests/support/Find.h"

using namespace engine;

static constexpr Point BUTTON{160, 20};
static constexpr int ANIMATION = 15; // frames in which a dialog opens or closes

// ---- The screen

void TestScreen::enter()
{
    CCBSceneLayer::enter();
    setAnimationManager(Timelines::of(this), this);
}

void TestScreen::bindLayout(LayoutBindings& layout)
{
    CCBSceneLayer::bindLayout(layout);
    // The same text, colon included, stands in testLayout() as the button's selector; that is what
    // joins a tap to pressedButton().
    layout.control("pressedButton:", &TestScreen::pressedButton);
}

void TestScreen::send(int mode, float delay)
{
    // Kept for received(), which runs later, and for the repeat after an error dialog.
    m_mode = mode;
    ++sent;
    httpRequest("test/call", {}, {this, &TestScreen::received}, delay);
}

void TestScreen::received(Node*, Object* response)
{
    QNHttpResponseData reply(response);
    // True means that the base has dealt with the reply, so its data is not applied. A reply
    // raises either stopped or accepted, not both.
    if (checkResponseErrorMode(&reply, m_mode)) {
        ++stopped;
        return;
    }
    ++accepted;
    updateServerData(&reply);
}

void TestScreen::pressedDialogButtonName(std::string name)
{
    // The base has the first say. A name it does not answer lands in left, and the error dialog's
    // OK then sends again, so a repeated request shows both in left and in sent.
    if (answerDialogButton(name))
        return;
    left.push_back(name);
    if (name == "http_errdig_ok")
        send(m_mode);
}

// ---- Its layout

static LayoutProperty number(const char* name, LayoutValue::Type type, std::vector<float> numbers)
{
    return {name, {.type = type, .numbers = std::move(numbers)}};
}

static Bytes testLayout()
{
    LayoutFile file;
    file.timelines = {{.name = "SceneIn", .follower = "SceneIdle", .duration = 0.1f},
        {.name = "SceneIdle", .duration = 0.1f}, {.name = "SceneOut", .duration = 0.1f}};
    // Must equal the name registered with the loader library in Game's constructor.
    file.root.className = "TestScreen";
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
    return file.write();
}

// ---- The game

namespace {

// Lives on the constructor's stack, so the sign-up reply has to arrive during the frames run
// there.
struct Newcomer : Object {
    void signedUp(Node*, Object* response) { QNCommon::setUserId(QNHttpResponseData(response).getUserID()); }
};

}

Game::Game()
{
    const char* const content = std::getenv("CONTENT");
    files::setRoots({std::string(content ? content : "") + "/", roots.privateDirectory});
    // The private directory comes first; layOut() writes there.
    files::setSearchPaths({roots.privateDirectory, "Published-Android/"});
    files::setResolutionFolders({"resources-iphonehd/", "resources-auto/"});
    files::purgePaths();
    settings::reload();
    CCBEdgeToEdge::initDeviceResolutionSize();
    CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()->registerCustomClassLoader();
    LoaderLibrary::shared().add("TestScreen", engine::create<LayoutClassLoader<TestScreen, LayerLoader>>());

    CONNECT_SERVER_DOMAIN = server.address() + "/";
    server.answer("test/call", [](server::User&, const server::Call&) { return server::JsonObject(); });
    QNCommon::calcUUID();
    Newcomer newcomer;
    QNHttpClient::sharedQNHttpClient()->request("tool/signup", {}, {&newcomer, &Newcomer::signedUp});
    frames(2);
    // Scenes that the game can open by itself, for example from an error dialog, need their layout
    // beforehand.
    for (const char* name : {"CCBSceneTitle", "CCBSceneLoading", "CCBSceneHome", "CCBSceneFriendsSearch",
             "CCBSceneAssetsDownload", "CCBSceneQuest"})
        layOut(name);
    QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(R"({"player":{"tutorial":90}})");
}

Game::~Game()
{
    // Members are destroyed after this body, so the director ends while stage and server still
    // exist.
    Director::shared().end();
}

void Game::layOut(const std::string& name)
{
    roots.put(roots.privateDirectory + CCBSceneManager::getSceneFilePath(name + ".ccbi"), testLayout());
}

TestScreen* Game::open(const std::string& name, const std::string& timeline)
{
    layOut(name);
    CCBSceneManager::sharedCCBSceneManager()->openScene(name + ".ccbi", timeline);
    frames(1);
    return screen();
}

TestScreen* Game::screen() const
{
    const Node* const scene = stage.scene();
    return scene->children().empty() ? nullptr : as<TestScreen>(scene->children().front());
}

void Game::frames(int count)
{
    for (int i = 0; i < count; ++i) {
        stage.frames();
        // Comes before the wait, because the new time may release replies that the server held
        // back.
        server.setTime(stage.clock().wallMilliseconds());
        EXPECT_TRUE(settleBackground([this] { return server.heldReplies(); }));
    }
}

bool Game::sees(const std::string& text) const
{
    return findText(stage.scene(), text);
}

void Game::press(const std::string& text)
{
    frames(ANIMATION);
    const Node* const label = findText(stage.scene(), text);
    // A missing label ends only press(); the calling test goes on.
    ASSERT_TRUE(label) << text;
    fingers.tap(label);
    frames(ANIMATION);
}

bool Game::isUsable()
{
    TestScreen* const now = screen();
    // Compared with the counts after one tap and one back key: both must rise by exactly one.
    const int presses = now->presses, backs = now->backs;
    fingers.tap(BUTTON);
    TouchDispatcher::shared().back();
    frames(1);
    return now->presses == presses + 1 && now->backs == backs + 1;
}
