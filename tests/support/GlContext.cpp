#include "tests/support/GlContext.h"

#include "engine/draw/FrameCache.h"
#include "engine/draw/View.h"
#include "engine/node/Director.h"
#include "engine/text/BitmapFont.h"

#include <SDL.h>

using namespace engine;

GlContext::GlContext(Size pixels)
{
    SDL_SetMainReady();
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // The driver stays loaded: the leak checker takes what an unloaded one kept for leaks.
    static const bool loaded = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
    if (!loaded)
        return;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    m_window =
        SDL_CreateWindow("", 0, 0, static_cast<int>(pixels.width), static_cast<int>(pixels.height), SDL_WINDOW_OPENGL);
    if (!m_window)
        return;
    View::shared().setFrameSize(pixels);
    View::shared().setDesignSize(pixels.width / 2, pixels.height / 2);
    View::shared().setContentScale(2);
    renew();
}

GlContext::~GlContext()
{
    // Each test begins with empty caches: what nobody uses would have to come back in the next context.
    FrameCache::shared().removeAll();
    BitmapFont::purge();
    TextureCache::shared().removeAll();
    if (m_context)
        lose();
    if (m_window)
        SDL_DestroyWindow(static_cast<SDL_Window*>(m_window));
    View::shared() = {};
}

void GlContext::lose()
{
    SDL_GL_DeleteContext(m_context);
    m_context = nullptr;
    Director::shared().contextLost();
}

void GlContext::renew()
{
    m_context = SDL_GL_CreateContext(static_cast<SDL_Window*>(m_window));
    if (m_context)
        Director::shared().contextRestored();
}
