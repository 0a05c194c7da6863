/*
 * Brings the game up and carries it through leaving and returning. launch() runs in a fixed order:
 * screen fit, search paths and layout classes first, then options and sound, then the first
 * screen, because each later step reads files or settings that the earlier ones prepare.
 * background() and foreground() mirror each other around the engine's loop and sound, and both ask
 * runningScreen() which layer to tell.
 */
#include "AppDelegate.h"

#include "ccb/CCBCustomClassLoaderLibrary.h"
#include "ccb/CCBEdgeToEdge.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/CCBSceneNames.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "ccb/scene/boot/CCBSceneAssetsDownload.h"
#include "common/QNCommon.h"
#include "engine/core/Clock.h"
#include "engine/draw/Texture.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/java/Java.h"
#include "engine/java/Services.h"
#include "engine/layout/Timelines.h"
#include "engine/node/Director.h"
#include "engine/sound/Sound.h"
#include "engine/ui/GameView.h"
#include "framework/QNHttpClient.h"
#include "framework/QNResourceManager.h"
#include "framework/QNSaveDataManager.h"
#include "framework/VKResourceManager.h"
#include "util/QNRandom.h"

using namespace engine;

// movieEnded() in the native entries sets this when the platform reports the end of the movie.
bool g_playedMovieFinish = false;

AppDelegate::~AppDelegate()
{
    sound::shutdown();
}

void AppDelegate::setKeepScreenFlag(bool keep)
{
    // "(Z)V" is the JNI signature for one boolean and no result. It has to match the Java method,
    // as a mismatch shows only at run time.
    java::callJava("CallLocal", "setKeepScreenFlag", "(Z)V", keep);
}

// ---- The launch

// Downloads come before what the app was shipped with.
static std::vector<std::string> searchPaths()
{
    static constexpr const char* FOLDERS[] = {"", "data", "data/100", "data/000", "data/200", "data/210", "data/211",
        "data/220", "data/230", "data/300", "files", "filse/data/100", "filse/data/000", "filse/data/200",
        "filse/data/210", "filse/data/220", "filse/data/300", "data/800", "data/900", "filse/data/800",
        "filse/data/900"};
    // Covers "" to "data/300". A folder inserted among these must raise the count; one added after
    // them is looked for in the cache alone.
    static constexpr int PACKAGED_FOLDERS = 10; // the first ones

    std::vector<std::string> paths{"html", QNCommon::getCachePath()};
    // The names are joined without a slash, so the cache path has to end in one.
    for (const char* folder : FOLDERS)
        paths.push_back(QNCommon::getCachePath() + folder);
    for (int i = 0; i < PACKAGED_FOLDERS; ++i)
        paths.push_back(std::string("Published-Android/") + FOLDERS[i]);
    return paths;
}

static void fitScreen()
{
    // The fitted size has to exist before the view takes it as its design size. Hiding the status
    // bar afterwards works the size out again without taking anything off, so the two still agree.
    CCBEdgeToEdge::initDeviceResolutionSize();
    Director::shared().setProjection(Director::Projection::flat);
    const Size fitted = CCBEdgeToEdge::getDeviceResolutionSize();
    View::shared().setDesignSize(fitted.width, fitted.height);
    CCBEdgeToEdge::setStatusBarVisible(false);
}

static void endWorkers()
{
    // The HTTP client goes last, after the wait for the threads.
    VKResourceManager::destroyInstance();
    CCBSceneAssetsDownload::purgeSharedQNAssetsManager();
    QNCommon::waitThread();
    QNHttpClient::purgeSharedQNHttpClient();
}

static bool runFirstScreen()
{
    // A device without a user id gets the agreement first. launch() loads the user key data before
    // it comes here.
    const bool isNewDevice = QNCommon::getUserId().empty();
    const std::string name = isNewDevice ? SCENE_AGREEMENT : SCENE_BOOT;
    // Read directly instead of through createScene(), so no box rule applies and no entry timeline
    // is named.
    Node* const root = CCBSceneManager::readCCBFromFile(CCBSceneManager::getSceneFilePath(name));
    if (!root)
        return false;
    if (auto* const screen = as<CCBSceneLayer>(root))
        screen->setSceneName(name);
    Director::shared().run(root);
    return true;
}

bool AppDelegate::launch()
{
    // Registered first, so the workers are ended even when a later step makes the launch return
    // false.
    gameView::atEnd(endWorkers);
    Services::shared().promotion().debugMode(false);
    startStoreHandler();
    QNRandom::setSeed(wallSeconds());

    fitScreen();
    files::setSearchPaths(searchPaths());
    View::shared().setContentScale(2);
    files::setResolutionFolders({"resources-iphonehd/", "resources-auto/"});
    files::setMissingFileNotice(false);
    Director::shared().setFrameInterval(1.0f / 60);
    CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()->registerCustomClassLoader();
    // Timelines in layouts only name their sounds; this hands each name to the game's own sound
    // manager.
    Timelines::setSoundHook(
        [](const std::string& sound) { QNResourceManager::sharedSoundManager()->playEffectSe(sound); });

    QNResourceManager::sharedSoundManager()->preloadSystemEffect();
    QNSaveDataManager::sharedSaveDataManager()->loadOptionData();
    QNCommon::loadUserKeyData();
    // Follows loadOptionData(), so the stored options are there when the sound is set up.
    QNResourceManager::sharedSoundManager()->settingSound();
    // 16 bits a pixel instead of 32 halve the memory of a texture, at the price of coarser
    // colours. Set before the first screen loads its pictures.
    Texture::setDefaultFormat(PixelFormat::rgba4444);
    if (!runFirstScreen())
        return false;

    Services::shared().measurement().conversion("quorvelline://");
    Services::shared().measurement().appStart();
    Services::shared().promotion().appStart();
    return true;
}

// ---- Leaving and coming back

// The first screen of a launch stands without a scene around it.
static CCBSceneLayer* runningScreen()
{
    Node* const scene = Director::shared().runningScene();
    if (!scene || scene->children().empty())
        return nullptr;
    // createScene() puts the layout's root first under the scene. When that child is no screen
    // layer, the running node itself is tried.
    auto* const screen = as<CCBSceneLayer>(scene->children().front());
    return screen ? screen : as<CCBSceneLayer>(scene);
}

void AppDelegate::background()
{
    // The loop stops before the sound pauses and the screen is told last, so no frame runs in
    // between.
    Director::shared().stopLoop();
    sound::pauseMusic();
    sound::pauseAll();
    if (CCBSceneLayer* const screen = runningScreen())
        screen->onApplicationPause();
}

void AppDelegate::foreground()
{
    Director::shared().startLoop();
    sound::resumeMusic();
    sound::resumeAll();
    // Each return to the foreground is reported as a start, just as the launch is.
    Services::shared().measurement().appStart();
    Services::shared().promotion().appStart();
    if (CCBSceneLayer* const screen = runningScreen())
        screen->onApplicationResume();
}
