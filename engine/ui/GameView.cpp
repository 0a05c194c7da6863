#include "engine/ui/GameView.h"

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
#include "engine/text/TextRenderer.h"

#include <mutex>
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
    Application::start();
}

// ---- Comings and goings

// An app that pauses and resumes on another thread than the GL thread. The frame takes these calls even while the loop
// stands still, where posted work waits.
struct Passage {
    std::mutex mutex;
    std::vector<void (*)()> calls;

    static Passage& get()
    {
        static Passage& passage = *new Passage;
        return passage;
    }

    std::vector<void (*)()> take()
    {
        const std::lock_guard lock(mutex);
        return std::exchange(calls, {});
    }
};

template <void (*call)()>
static void arrive(JNIEnv*, jclass)
{
    if (isGlThread()) {
        call();
        return;
    }
    Passage& passage = Passage::get();
    const std::lock_guard lock(passage.mutex);
    passage.calls.push_back(call);
}

void frame()
{
    claimGlThread();
    for (void (*const call)() : Passage::get().take())
        call();
    Director::shared().frame();
}

// The platform may keep the end of a touch to itself when another app takes the screen.
void pause()
{
    TouchDispatcher::shared().cancelAll();
    if (Application* application = Application::shared())
        application->background();
    settings::flush();
}

void resume()
{
    if (Application* application = Application::shared())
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
    textRenderer::purge();
    files::purgePaths();
}

// ---- Called by the platform

static void touchOf(int phase, int finger, float x, float y)
{
    if (phase >= 0 && phase <= static_cast<int>(TouchPhase::cancelled))
        touch(static_cast<TouchPhase>(phase), finger, x, y);
}

// The thread that brings the surface and the frames is the GL thread, whichever it was before.
static void surfaceHere(JNIEnv*, jclass, jint width, jint height)
{
    surface(width, height);
}

static void frameHere(JNIEnv*, jclass)
{
    frame();
}

static void rootsHere(JNIEnv* environment, jclass, jstring assets, jstring privateDirectory)
{
    roots(java::text(environment, assets), java::text(environment, privateDirectory));
}

[[maybe_unused]] static const bool registered = [] {
    const auto address = [](auto* function) { return reinterpret_cast<void*>(function); };
    java::addNatives({"GameView",
        {{"roots", "(SS)V", address(rootsHere)}, {"surface", "(II)V", address(surfaceHere)},
            {"frame", "()V", address(frameHere)}, {"pause", "()V", address(arrive<pause>)},
            {"resume", "()V", address(arrive<resume>)}, java::native<touchOf>("touch"), java::native<back>("back")}});
    return true;
}();

}
