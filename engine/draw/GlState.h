#pragma once

#include "engine/math/Geometry.h"

namespace engine {

struct Blend {
    unsigned source = 1, destination = 0x0303; // GL_ONE, GL_ONE_MINUS_SRC_ALPHA

    friend bool operator==(Blend, Blend) = default;
};
inline constexpr Blend BLEND_PREMULTIPLIED{1, 0x0303};
inline constexpr Blend BLEND_STRAIGHT{0x0302, 0x0303};
inline constexpr Blend BLEND_ADD{1, 1};

// Attribute places of every program.
enum Attribute : unsigned { ATTRIBUTE_POSITION = 0, ATTRIBUTE_COLOUR = 1, ATTRIBUTE_TEXTURE = 2 };

// What is bound in the GL context, so that nothing is bound twice. Programs and textures are deleted through it.
// Without a context (tests, tools, a lost surface) every call does nothing, and objects are made when one appears.
namespace glState {

    bool ready();
    void contextAppeared(); // reads the limits; on the GL thread, with the context current
    void contextGone();     // names of the old context are forgotten, not deleted
    void invalidate();      // somebody else may have bound things

    int maxTextureSize(); // from any thread; 4096 before a context
    void useProgram(unsigned program);
    void bindTexture(unsigned texture);
    void setBlend(Blend blend);
    void enableAttributes(unsigned mask); // 1 << Attribute, …
    void deleteProgram(unsigned program);
    void deleteTexture(unsigned texture);

}

// The engine's own shader programs.
enum class Shader { picture, colour, pictureAlphaTest };

}
