/*
 * Brings the whole game up against a local server and plays a player who answers whatever stands
 * in his way. The constructor lays out the files, the empty home screen and the server addresses
 * before it calls launch(), because the game is to find them there from its first moment. Waiting
 * is done by counting frames through frames(), while leaveAndComeBack() moves the clock without
 * drawing. After kill() the server, the stage and the files are still there, so launch() can
 * follow it.
 */
#include "tests/phone/Road.h"

#include "ccb/CCBSceneManager.h"
#include "common/QNCommon.h"
#include "engine/draw/View.h"
#include "engine/io/Settings.h"
#include "engine/layout/LayoutFile.h"
#include "engine/node/Director.h"
#include "engine/ui/Button.h"
#include "framework/QNHttpClient.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "puzzle/PuzzleInstance.h"
#include "tests/support/Content.h"
#include "tests/support/Find.h"

using namespace engine;

// The server's files, as links in that folder.
static std::string withoutLargeArchives(const std::string& folder)
{
    namespace fs = std::filesystem;
    // In bytes. An archive of exactly this size is left out too.
    static constexpr size_t LARGE = 500'000;

    fs::create_directories(folder + "/assets");
    // The assets folder is passed over because it now exists as a real folder; a link to the whole
    // of it would bring the large archives back.
    for (const fs::path& entry : fs::directory_iterator(inContent("served"))) {
        if (entry.filename() != "assets")
            fs::create_symlink(entry, folder / entry.filename());
    }
    for (const fs::path& archive : fs::directory_iterator(inContent("served/assets"))) {
        if (fs::file_size(archive) < LARGE)
            fs::create_symlink(archive, fs::path(folder) / "assets" / archive.filename());
    }
    return folder;
}

Road::Road(bool tutorial, bool largeArchives)
    : server{
        {roots.folder + "server", largeArchives ? inContent("served") : withoutLargeArchives(roots.folder + "served"),
            0, inContent("world.json"), tutorial, 1}}
{
    stage.setHeld([this] { return server.heldReplies(); });
    View::shared().setFrameSize({640, 960});
    files::setRoots({inContent(), roots.privateDirectory});
    standIn(HOME); // the end of the road, whatever happens there
    CONNECT_SERVER_DOMAIN = server.address() + "/";
    ASSETS_DOWNLOAD_ULR = ASSETS_MASTER_ULR = "http://" + server.address() + "/dl/";
    launch();
}

Road::~Road()
{
    Director::shared().end();
    PuzzleInstance::releaseInstance();
    QNSaveDataManager::purgeSharedSaveDataManager(); // The next player has none yet.
}

void Road::launch()
{
    settings::reload();
    m_app = std::make_unique<AppDelegate>();
    // A failed assertion returns from this function only, so the constructor or test that called
    // it goes on.
    ASSERT_TRUE(m_app->launch());
    frames(1);
}

void Road::kill()
{
    QNHttpClient::purgeSharedQNHttpClient();
    Director::shared().abandon();
    QNCommon::waitThread(); // A kill in the middle of an archive has a test of its own.
    QNCommon::clearUserId();
    QNCommon::setServerClock(-1);
    PuzzleInstance::releaseInstance();
    QNSaveDataManager::purgeSharedSaveDataManager();
    QNMasterDataManager::purgeSharedMasterDataManager();
}

void Road::leaveAndComeBack(double seconds)
{
    TouchDispatcher::shared().cancelAll(); // as the platform's pause does
    m_app->background();
    stage.clock().step(seconds);
    m_app->foreground();
}

void Road::frames(int count)
{
    stage.frames(count);
}

std::shared_ptr<const std::vector<server::JsonObject>> Road::watch(const std::string& path)
{
    // The handler and the caller share the list, so it lives as long as either needs it. The usual
    // handler still does its work after the body is noted, which leaves the server's behaviour
    // unchanged.
    const auto bodies = std::make_shared<std::vector<server::JsonObject>>();
    const server::Handler usual = server::allCalls().at(path);
    server.answer(path, [=](server::User& user, const server::Call& call) {
        bodies->push_back(call.body);
        return usual(user, call);
    });
    return bodies;
}

void Road::standIn(const std::string& name)
{
    LayoutFile file;
    file.root.className = "CCBScenelayer";
    file.root.kind = "Layer";
    roots.put(roots.privateDirectory + CCBSceneManager::getSceneFilePath(name), file.write());
}

Node* Road::root() const
{
    // A scene without children is returned itself, so front() is not asked of an empty list.
    Node* const scene = stage.scene();
    // The first screen of a launch stands without a scene around it.
    return as<CCBSceneLayer>(scene) || scene->children().empty() ? scene : scene->children().front().get();
}

std::string Road::screen() const
{
    // Empty when the root is no CCBSceneLayer; the loops that wait for a name then simply go on.
    const auto* const screen = screenAs<const CCBSceneLayer>();
    return screen ? screen->getSceneName() : "";
}

bool Road::sees(const std::string& text) const
{
    return findText(stage.scene(), text);
}

// Looks after every single frame and gives up after 3600. Unlike arrives() it answers no dialog,
// so one that blocks the way uses up the whole count.
bool Road::reaches(const std::string& name)
{
    static constexpr int LONGEST = 60 * 60;

    for (int passed = 0; passed < LONGEST && screen() != name; ++passed)
        frames(1);
    return screen() == name;
}

void Road::press(const std::string& text)
{
    static constexpr int ANIMATION = 45;

    frames(ANIMATION);
    const Node* const label = findText(stage.scene(), text);
    ASSERT_TRUE(label) << text << " on " << screen();
    fingers.tap(label);
    frames(ANIMATION);
}

// Home counts as an arrival even when another screen was asked for, so true does not prove that
// `there` was reached. The player acts once in 15 frames: 75 seconds are 4500 frames, or at most
// 300 answers.
bool Road::arrives(int seconds, const std::string& there)
{
    static constexpr int STEP = 15, SECOND = 60; // frames

    const auto isThere = [&] { return screen() == there || screen() == HOME; };
    for (int passed = 0; passed < seconds * SECOND && !isThere(); passed += STEP) {
        frames(STEP);
        answer();
    }
    return isThere();
}

void Road::answer()
{
    static constexpr char ERROR[] = "通信に失敗しました。\n通信環境の良いところで通信を行ってください。　";

    const bool isError = sees(ERROR);
    // Counts a dialog when it appears, not each time it is seen: one that stands through three
    // calls adds 1.
    errors += isError && !m_seesError;
    m_seesError = isError;
    for (const char* text : {"OK", "同意する", "新しくはじめる"}) {
        if (const Node* const label = findText(stage.scene(), text)) {
            fingers.tap(label);
            return;
        }
    }
    if (const Node* const picture = findMember(stage.scene(), "_ccbMenuItemStart"))
        fingers.tap(picture);
}
