/*
 * Shows a picture of fixed size in a window whose size may differ. After open(), a frame is drawn
 * between begin() and show(): the first directs drawing to a framebuffer of the picture's size,
 * the second scales that into the middle of the window. Headless there is no such framebuffer, and
 * show() does nothing. toPicture() reverses the scaling for places in the window.
 */
#include "desktop/Window.h"

#include "engine/core/Log.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <algorithm>
#include <string_view>

using namespace engine;

static constexpr char TITLE[] = "Quorvelline";
static constexpr int STENCIL_BITS = 8;

static bool report(const char* what)
{
    // SDL_GetError tells of the latest error, so report() has to follow the failed call directly.
    // Its false lets the caller return it as its own result.
    log(LogLevel::error, "window", "%s: %s", what, SDL_GetError());
    return false;
}

// Without a display the drivers that show nothing are left, which only serve who has asked for them.
static bool isUnseen()
{
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    // A hint, set by open() for headless or given in the environment, means that somebody chose
    // the driver.
    return !SDL_GetHint(SDL_HINT_VIDEODRIVER) && (driver == "offscreen" || driver == "dummy");
}

Window::~Window()
{
    // The context goes before its window, and the window before the video subsystem it came from.
    // Either pointer is null if open() stopped early.
    if (m_context)
        SDL_GL_DeleteContext(m_context);
    if (m_window)
        SDL_DestroyWindow(m_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::open(int width, int height, bool headless)
{
    m_width = width;
    m_height = height;
    m_headless = headless;
    SDL_SetMainReady();
    if (headless) {
        // SDL picks a driver while it initialises the subsystem, so the hints have to be there
        // before.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    }
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return report("no display");
    if (isUnseen()) {
        log(LogLevel::error, "window", "no display; --headless plays without one");
        return false;
    }

    // These count for windows and contexts made afterwards, so they come before SDL_CreateWindow.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, STENCIL_BITS);
    m_window = SDL_CreateWindow(
        TITLE, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    return m_window ? makeContext() : report("no window");
}

bool Window::makeContext()
{
    m_context = SDL_GL_CreateContext(m_window);
    if (!m_context)
        return report("no OpenGL ES 2.0");
    if (!m_headless) {
        // The interval belongs to the context, so a new one needs it again. Headless, frames don't
        // wait for a display.
        SDL_GL_SetSwapInterval(1);
        makeCanvas();
    }
    return true;
}

void Window::loseContext()
{
    // Textures, shaders and buffers go with the old context. makeContext() restores the canvas,
    // but not what the game had loaded.
    SDL_GL_DeleteContext(m_context);
    makeContext();
}

void Window::setNote(const std::string& note)
{
    SDL_SetWindowTitle(m_window, note.empty() ? TITLE : (std::string(TITLE) + " (" + note + ")").c_str());
}

// The picture's own framebuffer. It goes with its context.
void Window::makeCanvas()
{
    unsigned picture = 0, depth = 0;
    glGenTextures(1, &picture);
    glBindTexture(GL_TEXTURE_2D, picture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, m_width, m_height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    // The texture has a single level, while the default filter expects mipmaps.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, m_width, m_height);

    glGenFramebuffers(1, &m_canvas);
    glBindFramebuffer(GL_FRAMEBUFFER, m_canvas);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
}

void Window::begin()
{
    // show() leaves the window's own framebuffer bound for drawing, so this is due before the next
    // frame. It binds the canvas for reading too, and from there show() copies.
    if (!m_headless)
        glBindFramebuffer(GL_FRAMEBUFFER, m_canvas);
}

void Window::show()
{
    if (m_headless)
        return;
    const Rect area = shownArea();
    // A scissor left on by the game would cut both the clearing, which blackens the bars beside
    // the picture, and the copy.
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glBlitFramebuffer(0, 0, m_width, m_height, static_cast<int>(area.minX()), static_cast<int>(area.minY()),
        static_cast<int>(area.maxX()), static_cast<int>(area.maxY()), GL_COLOR_BUFFER_BIT, GL_LINEAR);
    SDL_GL_SwapWindow(m_window);
}

// Whole and centred.
Rect Window::shownArea() const
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(m_window, &width, &height);
    // The smaller ratio makes both sides fit: a picture of 640 by 960 in 1280 by 960 pixels gets
    // scale 1 and begins at x 320.
    const float scale = std::min(static_cast<float>(width) / m_width, static_cast<float>(height) / m_height);
    const Size size{m_width * scale, m_height * scale};
    return {{(width - size.width) / 2, (height - size.height) / 2}, size};
}

Point Window::toPicture(int x, int y) const
{
    int width = 0, height = 0, drawnWidth = 0;
    SDL_GetWindowSize(m_window, &width, &height);
    SDL_GL_GetDrawableSize(m_window, &drawnWidth, nullptr);
    const float density = static_cast<float>(drawnWidth) / width;
    const Rect area = shownArea(); // centred, so that it lies alike from the top
    const float scale = m_width / area.size.width;
    // In that example, with density 1, x 320 becomes 0 and x 640 becomes 320. Places on the bars
    // come out below 0 or beyond the picture, as nothing is clamped.
    return {(x * density - area.minX()) * scale, (y * density - area.minY()) * scale};
}
