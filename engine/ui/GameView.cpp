#include "engine/ui/GameView.h"

#include "engine/core/Mailbox.h"
#include "engine/core/Threads.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/GlState.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/java/Java.h"
#include "engine/net/HttpClient.h"
#include "engine/node/Application.h"
#include "engine/node/Director.h"
#include "engine/text/BitmapFont.h"

#include <utility>
#include <vector>

namespace engine::gameView {

void roots(const std::string& assets, const std::string& privateDirectory)
{
    files::setRoots({assets, privateDirectory});
}

void surface(int width, int height)
{
    claimGlThread();
    if (Application::shared()) {
        Director::shared().contextRestored();
        return;
    }
    View::shared().setFrameSize({static_cast<float>(width), static_cast<float>(height)});
    glState::contextAppeared();
    Renderer::shared().restore();
    Director::shared().startLoop();
    Application::start();
}

// ---- Comings and goings

// Pauses and resumes that arrived on another thread. Posted work would wait for the loop that they are to start.
static Mailbox& comingsAndGoings()
{
    static Mailbox& mailbox = *new Mailbox;
    return mailbox;
}

void frame()
{
    claimGlThread();
    comingsAndGoings().run();
    Director::shared().frame();
}

void pause()
{
    if (!isGlThread()) {
        comingsAndGoings().add(pause);
        return;
    }
    // The platform may keep the end of a touch to itself when another app takes the screen.
    TouchDispatcher::shared().cancelAll();
    if (Application* application = Application::shared())
        application->background();
    settings::flush();
}

void resume()
{
    if (!isGlThread())
        comingsAndGoings().add(resume);
    else if (Application* application = Application::shared())
        application->foreground();
}

void touch(TouchPhase phase, int finger, float x, float y)
{
    TouchDispatcher::shared().touch(phase, finger, {x, y});
}

void back()
{
    TouchDispatcher::shared().back();
}

// ---- The end

static std::vector<std::function<void()>>& workerEnds()
{
    static std::vector<std::function<void()>> ends;
    return ends;
}

void atEnd(std::function<void()> endWorkers)
{
    workerEnds().push_back(std::move(endWorkers));
}

void end()
{
    Director::shared().stopLoop();
    Director::shared().end();
    for (const auto& endWorkers : std::exchange(workerEnds(), {}))
        endWorkers();
    HttpClient::shared().shutdown();
    dropPosted();
    drainPool();
    Application::end();

    FrameCache::shared().removeAll();
    TextureCache::shared().removeAll();
    BitmapFont::purge();
    files::purgePaths(); // also closes the fonts and drops the parsed layouts
}

// ---- Called by the platform

static void touchOf(int phase, int finger, float x, float y)
{
    if (phase >= 0 && phase <= static_cast<int>(TouchPhase::cancelled))
        touch(static_cast<TouchPhase>(phase), finger, x, y);
}

// These run on the thread that calls: the one that brings the surface and the frames is the GL thread.
static void rootsHere(JNIEnv* environment, jclass, jstring assets, jstring privateDirectory)
{
    roots(java::text(environment, assets), java::text(environment, privateDirectory));
}

static void surfaceHere(JNIEnv*, jclass, jint width, jint height)
{
    surface(width, height);
}

template <void (*call)()>
static void callHere(JNIEnv*, jclass)
{
    call();
}

[[maybe_unused]] static const bool registered = [] {
    const auto address = [](auto* function) { return reinterpret_cast<void*>(function); };
    java::addNatives({"GameView",
        {{"roots", "(SS)V", address(rootsHere)}, {"surface", "(II)V", address(surfaceHere)},
            {"frame", "()V", address(callHere<frame>)}, {"pause", "()V", address(callHere<pause>)},
            {"resume", "()V", address(callHere<resume>)}, java::native<touchOf>("touch"), java::native<back>("back")}});
    return true;
}();

}
