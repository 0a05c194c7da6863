/*
 * Shadows the bindings of the GL context and skips calls that would change nothing. Each setter
 * compares with s_bound, records the new value and then calls GL. This holds only while all
 * binding goes through here; after foreign GL calls, invalidate() must come before the next
 * setter. Without a context the setters record nothing either.
 */
#include "engine/draw/GlState.h"

#include "engine/core/Threads.h"

#include <GLES2/gl2.h>
#include <atomic>

namespace engine::glState {

namespace {

    constexpr unsigned UNKNOWN = ~0u;
    constexpr unsigned ATTRIBUTES = 3;

    // What the context has bound, as far as it is known.
    struct Bound {
        unsigned program = UNKNOWN, texture = UNKNOWN, attributes = UNKNOWN;
        Blend blend{UNKNOWN, UNKNOWN};
    };

    bool s_ready = false;
    Bound s_bound;
    // Atomic because other threads may ask for it; the rest of the state has no such protection
    // and belongs to the GL thread.
    std::atomic<int> s_maxTextureSize{4096};

}

bool ready()
{
    return s_ready;
}

void contextAppeared()
{
    checkGlThread();
    s_ready = true;
    // A new context has none of the old bindings, so nothing remembered may suppress a call.
    invalidate();
    int size = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &size);
    // If GL gives no answer, the earlier value stays. It also outlives the context.
    if (size > 0)
        s_maxTextureSize = size;
}

void contextGone()
{
    // From here on deletions do nothing, so a late one cannot hit an object of the same name in
    // the next context.
    s_ready = false;
    invalidate();
}

void invalidate()
{
    s_bound = {};
}

int maxTextureSize()
{
    return s_maxTextureSize;
}

void useProgram(unsigned program)
{
    if (!s_ready || s_bound.program == program)
        return;
    s_bound.program = program;
    glUseProgram(program);
}

void bindTexture(unsigned texture)
{
    if (!s_ready || s_bound.texture == texture)
        return;
    s_bound.texture = texture;
    // Only unit 0 is used, which is why one remembered texture is enough.
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);
}

void setBlend(Blend blend)
{
    if (!s_ready || s_bound.blend == blend)
        return;
    s_bound.blend = blend;
    glBlendFunc(blend.source, blend.destination);
}

void enableAttributes(unsigned mask)
{
    if (!s_ready || s_bound.attributes == mask)
        return;
    s_bound.attributes = mask;
    // Attributes missing from the mask are switched off: mask 5 enables 0 and 2 and disables 1.
    for (unsigned attribute = 0; attribute < ATTRIBUTES; ++attribute)
        if (mask & 1u << attribute)
            glEnableVertexAttribArray(attribute);
        else
            glDisableVertexAttribArray(attribute);
}

// GL gives a deleted name out again, so a binding to it must not be taken for the new object's.
void deleteProgram(unsigned program)
{
    if (!s_ready || program == 0)
        return;
    if (s_bound.program == program)
        s_bound.program = UNKNOWN;
    glDeleteProgram(program);
}

void deleteTexture(unsigned texture)
{
    // 0 stands for no texture in GL, so an object that never got one can be passed on.
    if (!s_ready || texture == 0)
        return;
    if (s_bound.texture == texture)
        s_bound.texture = UNKNOWN;
    glDeleteTextures(1, &texture);
}

}
