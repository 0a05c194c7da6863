#pragma once

#include "engine/math/Geometry.h"

#include <string>

struct SDL_Window;

// A window with an OpenGL ES 2.0 context for a picture of fixed size, or the same without a display. A resized window
// scales the picture.
class Window {
public:
    Window() = default;
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // False, with a log line, when there is no display or no such context.
    bool open(int width, int height, bool headless);
    void loseContext();                    // and makes a new one
    void setNote(const std::string& note); // in its title

    void begin(); // what is drawn now belongs to the picture
    void show();

    // From the window's own coordinates to pixels of the picture, both with y down.
    engine::Point toPicture(int x, int y) const;

private:
    bool makeContext();
    void makeCanvas();
    engine::Rect shownArea() const; // pixels of the window, y up

    SDL_Window* m_window = nullptr;
    void* m_context = nullptr;
    int m_width = 0, m_height = 0;
    bool m_headless = false;
    unsigned m_canvas = 0; // where the picture is drawn before it is scaled; 0 headless
};
