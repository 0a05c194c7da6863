/*
 * Drives the program frame by frame and keeps the stack of scenes. frame() takes in posted work
 * and input, steps the fade, the actions and the scheduler, and only then changes the scene and
 * draws. Calls such as push() or replace() merely note one request, which changeScene() carries
 * out near the end of the frame. With a fade, the old scene is kept as a picture that drawFade()
 * lays over the new one, and input stays blocked until stepFade() ends it.
 */
#include "engine/node/Director.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/NotificationCentre.h"
#include "engine/core/Scheduler.h"
#include "engine/core/Threads.h"
#include "engine/draw/GlState.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/draw/View.h"
#include "engine/node/Action.h"
#include "engine/node/Node.h"

#include <algorithm>
#include <numbers>
#include <utility>

namespace engine {

// Never destroyed: the program ends it in its own order, with end().
Director& Director::shared()
{
    static Director& director = *new Director;
    return director;
}

void Director::frame()
{
    checkGlThread();
    if (!m_looping)
        return;
    const float seconds = frameTime() * m_timeScale;

    Scheduler::shared().beginFrame();
    runPosted();
    if (m_input)
        m_input->deliver();
    stepFade(seconds);
    ActionList::shared().tick(seconds);
    Scheduler::shared().tick(seconds);
    // After all steps of the frame, so that no scene is taken down while its own action or timer
    // is running.
    changeScene();
    draw(m_watched);
    drainPool();
    ++m_frames;
}

float Director::frameTime()
{
    const double now = clock().now();
    const auto passed = static_cast<float>(now - m_last);
    m_last = now;
    // After a start, m_last may be long out of date, so the first frame counts as one interval.
    // Later ones are held between 0 and LONGEST_FRAME, before the time scale is applied.
    if (std::exchange(m_firstFrame, false))
        return m_interval;
    return std::clamp(passed, 0.0f, LONGEST_FRAME);
}

void Director::stopLoop()
{
    m_looping = false;
}

void Director::startLoop()
{
    if (m_looping)
        return;
    m_looping = true;
    m_firstFrame = true;
}

void Director::run(Node* scene)
{
    request(Change::replaceAll, scene);
}

void Director::replace(Node* scene, float fade)
{
    request(Change::replace, scene, fade);
}

void Director::replaceAll(Node* scene, float fade)
{
    request(Change::replaceAll, scene, fade);
}

void Director::push(Node* scene)
{
    request(Change::push, scene);
}

void Director::pop()
{
    request(Change::pop);
}

void Director::popToRoot()
{
    request(Change::popToRoot);
}

void Director::request(Change change, Node* scene, float fade)
{
    checkGlThread();
    if (!scene && change != Change::pop && change != Change::popToRoot) {
        log(LogLevel::error, "director", "no scene to change to");
        return;
    }
    if (m_change != Change::none)
        log(LogLevel::warning, "director", "a second scene change in one frame takes the place of the first");
    // The same scene asked for twice must not be cleaned up, for it is still going to enter.
    if (m_next != scene)
        dropNext();
    m_change = change;
    m_next = scene;
    m_nextFade = fade;
}

// It never enters, but its actions may hold it.
void Director::dropNext()
{
    // m_next is emptied first, so a request made during cleanUp() does not find the old scene
    // there.
    if (const Ref<Node> next = std::exchange(m_next, nullptr))
        next->cleanUp();
}

// How many scenes of the stack stay below the one that comes.
size_t Director::keptScenes(Change change, size_t present)
{
    // Of three scenes, push keeps 3, replace and pop 2, popToRoot 1 and replaceAll none.
    switch (change) {
    case Change::push:
        return present;
    case Change::popToRoot:
        return std::min<size_t>(present, 1);
    case Change::replace:
    case Change::pop:
        return present > 0 ? present - 1 : 0;
    default:
        return 0;
    }
}

void Director::changeScene()
{
    // Taken out before any scene is called: what exit() or enter() asks for is a new request, for
    // the next frame.
    const Change change = std::exchange(m_change, Change::none);
    const Ref<Node> next = std::exchange(m_next, nullptr);
    const size_t kept = keptScenes(change, m_stack.size());
    if (change == Change::none)
        return;
    // A pop with one scene left would keep none, and a popToRoot at the root would drop none. Both
    // leave the running scene as it is.
    if (!next && (kept == 0 || kept == m_stack.size())) {
        log(LogLevel::warning, "director", "there is no scene to go back to");
        return;
    }

    if (m_input)
        m_input->forget();
    // Must come before exit(), because it draws the old scene once more.
    beginFade(m_nextFade);
    if (m_running)
        m_running->exit();
    releaseScenes(kept);
    if (next)
        m_stack.push_back(next);
    m_running = m_stack.back();
    const Ref<Node> scene = m_running;
    scene->enter();
    // With a fade, entered() waits for stepFade(). It is also left out if the scene went off the
    // stage during its own enter().
    if (!isFading() && scene->isOnStage())
        scene->entered();
}

// All above the lowest `kept`, from the top.
void Director::releaseScenes(size_t kept)
{
    // Cleared first, so that m_running never points to a scene that is already released.
    m_running = nullptr;
    while (m_stack.size() > kept) {
        m_stack.back()->cleanUp();
        m_stack.pop_back();
    }
}

void Director::end()
{
    if (m_running)
        m_running->exit();
    abandon();
}

// Drops everything without telling the running scene to exit(); end() does that beforehand.
void Director::abandon()
{
    if (m_input)
        m_input->abandon();
    m_change = Change::none;
    dropNext();
    releaseScenes(0);
    endFade();
    m_timeScale = 1;
    m_firstFrame = true;
}

Size Director::size() const
{
    return View::shared().designSize();
}

Matrix4 Director::projectionMatrix() const
{
    const auto [width, height] = size();
    if (m_projection == Projection::flat)
        return Matrix4::orthographic(0, width, 0, height, -1024, 1024);

    // The design area fills the view at z 0.
    constexpr float FIELD_OF_VIEW = 60;
    // A height of 640 gives 320 * 1.732, about 554, so the near plane lies at about 55 and the far
    // one at 5543.
    const float distance = height / 2 * std::numbers::sqrt3_v<float>; // height / 2 / tan(30°)
    return Matrix4::perspective(FIELD_OF_VIEW, width / height, distance / 10, distance * 10)
           * Matrix4::translation(-width / 2, -height / 2, -distance);
}

void Director::draw(bool watched)
{
    Renderer& renderer = Renderer::shared();
    renderer.beginFrame(projectionMatrix(), watched);
    drawScene();
    renderer.endFrame();
    if (m_afterDraw)
        m_afterDraw();
}

Image* Director::picture()
{
    checkGlThread();
    // Draws a frame of its own to read from, so m_afterDraw is called here too.
    draw(true);
    return Renderer::shared().readPixels();
}

void Director::drawScene()
{
    if (m_running)
        m_running->visit();
    drawFade();
}

void Director::beginFade(float seconds)
{
    // What the surface holds after its last picture was shown is not defined, so the old scene is drawn once more.
    Ref<Texture> picture;
    if (seconds > 0 && glState::ready()) {
        Renderer& renderer = Renderer::shared();
        renderer.beginFrame(projectionMatrix());
        drawScene();
        // What is queued must reach the surface before it is read.
        renderer.flush();
        const DefaultFormatScope format(PixelFormat::rgba8888);
        picture = Texture::create(renderer.readPixels());
    }
    // Replaced only now: if an earlier fade was still going, drawScene() above needed its picture,
    // and the new picture holds both.
    m_fadePicture = picture;
    m_fade = seconds;
    m_fadeElapsed = 0;
    if (m_input)
        m_input->setBlocked(isFading());
}

void Director::endFade()
{
    m_fadePicture = nullptr;
    m_fade = 0;
    if (m_input)
        m_input->setBlocked(false);
}

void Director::stepFade(float seconds)
{
    if (!isFading())
        return;
    m_fadeElapsed += seconds;
    // The tolerance lets a fade of 0.5 s end when the frames add up to 0.4999999.
    if (m_fadeElapsed + TIME_TOLERANCE < m_fade)
        return;
    // Before entered(), so that the scene finds input open again and no fade under way.
    endFade();
    const Ref<Node> scene(m_running);
    scene->entered();
}

// The old picture gets dark in the first half of the time, the dark goes in the second.
void Director::drawFade()
{
    if (!isFading() || !m_fadePicture)
        return;
    // At a quarter of the time, light is 127 and cover 255: the old picture at half brightness
    // hides the new scene. At three quarters, light is 0 and cover 127: half-transparent black.
    const float part = static_cast<float>(m_fadeElapsed) / m_fade;
    const auto light = static_cast<uint8_t>(255 * std::max(0.0f, 1 - 2 * part));
    const auto cover = static_cast<uint8_t>(255 * std::min(1.0f, 2 - 2 * part));
    const ColourAlpha colour{light, light, light, cover};

    // The picture shows the whole surface, the design area is a part of it.
    const View& view = View::shared();
    const auto [width, height] = size();
    const Rect area = view.viewport();
    const Size surface = view.frameSize();
    // A viewport from 100 to 900 on a surface 1000 wide takes the picture from 0.1 to 0.9. Upwards
    // the share is taken from 1, as the picture's rows count from the top.
    const float left = area.minX() / surface.width, right = area.maxX() / surface.width;
    const float bottom = 1 - area.minY() / surface.height, top = 1 - area.maxY() / surface.height;
    const Quad quad{{0, 0, colour, left, bottom}, {width, 0, colour, right, bottom}, {0, height, colour, left, top},
        {width, height, colour, right, top}};
    Renderer::shared().draw(quad, m_fadePicture, BLEND_PREMULTIPLIED);
}

void Director::contextLost()
{
    glState::contextGone();
    Texture::forgetAll();
}

void Director::contextRestored()
{
    contextLost(); // The old context may have gone without a word.
    glState::contextAppeared();
    Renderer::shared().restore();
    Texture::restoreAll();
    // Last, so that listeners find the renderer and the textures restored.
    NotificationCentre::shared().post("event_come_to_foreground");
}

}
