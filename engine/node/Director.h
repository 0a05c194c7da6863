#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Image.h"
#include "engine/math/Geometry.h"

#include <functional>
#include <vector>

namespace engine {

class Node;
class Texture;

// Where a frame gets its touches, keys and text from.
class InputSource {
public:
    virtual ~InputSource() = default;
    virtual void deliver() = 0;                // everything that arrived, in order
    virtual void forget() = 0;                 // all touches in progress, without a callback
    virtual void setBlocked(bool blocked) = 0; // while blocked, what arrives is dropped
    virtual void abandon() = 0;                // everybody who listens: the scenes go without their exit hooks
};

// The frame loop and the stack of scenes.
//
// A frame runs posted work, input, actions and timelines, updates and timers, the pending scene change, drawing, the
// pool. One scene change is pending at a time: a later request takes the place of the first. At the change the old
// scene exits, on a replace it is cleaned up and released, the new one becomes runningScene() and enters.
class Director {
public:
    static constexpr float LONGEST_FRAME = 0.1f;

    static Director& shared();

    void frame();
    // An hour away counts as one frame interval.
    void stopLoop();
    void startLoop();
    bool isLoopRunning() const { return m_looping; }

    void run(Node* scene);                        // the first one; any node will do
    void replace(Node* scene, float fade = 0);    // the top of the stack
    void replaceAll(Node* scene, float fade = 0); // the whole stack
    void push(Node* scene);
    void pop();
    void popToRoot();
    Node* runningScene() const { return m_running; }
    int sceneCount() const { return static_cast<int>(m_stack.size()); }
    bool isFading() const { return m_fade > 0; }

    Size size() const; // the design area, W × H

    void setTimeScale(float scale) { m_timeScale = scale; }
    float frameInterval() const { return m_interval; }
    void setFrameInterval(float seconds) { m_interval = seconds; }
    long framesDrawn() const { return m_frames; }

    enum class Projection { flat, deep };
    void setProjection(Projection projection) { m_projection = projection; }

    void setInput(InputSource* input) { m_input = input; }
    // Called at the end of drawing, before the picture is shown: the desktop's panels.
    void setAfterDraw(std::function<void()> call) { m_afterDraw = std::move(call); }
    // Frames without a spectator leave out the GL calls, on which a software renderer spends most of its time.
    void setWatched(bool watched) { m_watched = watched; }
    Image* picture(); // what a spectator would see now; null without a GL context

    void contextLost();     // everything of the old GL context is forgotten
    void contextRestored(); // shaders, textures, "event_come_to_foreground", GL defaults

    // Releases all scenes, the running one with its exit hook; the end of the program.
    void end();
    // Forgets all scenes without any hook, as when the process is killed; for tests that start again.
    void abandon();

private:
    enum class Change { none, replace, replaceAll, push, pop, popToRoot };

    void request(Change change, Node* scene = nullptr, float fade = 0);
    void dropNext();
    void changeScene();
    static size_t keptScenes(Change change, size_t present);
    void releaseScenes(size_t kept);
    float frameTime();
    Matrix4 projectionMatrix() const;
    void draw(bool watched);
    void drawScene();

    void beginFade(float seconds);
    void stepFade(float seconds);
    void endFade();
    void drawFade();

    std::vector<Ref<Node>> m_stack;
    Ref<Node> m_running, m_next;
    Change m_change = Change::none;
    float m_nextFade = 0;

    // The old scene's last picture, darkening over the new scene.
    Ref<Texture> m_fadePicture; // null without a GL context
    float m_fade = 0;
    double m_fadeElapsed = 0;

    bool m_looping = true, m_firstFrame = true, m_watched = true;
    double m_last = 0;
    float m_timeScale = 1, m_interval = 1.0f / 60;
    long m_frames = 0;
    Projection m_projection = Projection::flat;
    InputSource* m_input = nullptr;
    std::function<void()> m_afterDraw;
};

}
