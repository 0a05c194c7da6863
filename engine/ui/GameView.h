#pragma once

#include "engine/input/TouchDispatcher.h"

#include <functional>
#include <string>

namespace engine {

// What the platform's view tells the game: the surface, frames, touches and the app's comings and goings. GL thread.
namespace gameView {

    void roots(const std::string& assets, const std::string& privateDirectory);
    // The first call launches the game; later ones restore a lost context.
    void surface(int width, int height);
    void frame();
    // From any thread, also while the loop stands still.
    void pause();  // background handler, settings flushed
    void resume(); // foreground handler; then the work that was posted meanwhile
    void touch(TouchPhase phase, int finger, float x, float y); // pixels, y down
    void back();
    // The end of the program: scenes, workers, the application, caches, in that order.
    void end();
    // Whoever has threads of its own ends and joins them here.
    void atEnd(std::function<void()> endWorkers);

}

}
