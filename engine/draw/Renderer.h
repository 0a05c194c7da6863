#pragma once

#include "engine/core/Object.h"
#include "engine/draw/GlState.h"
#include "engine/draw/Texture.h"
#include "engine/math/Geometry.h"

#include <memory>
#include <span>
#include <vector>

namespace engine {

struct Vertex {
    float x = 0, y = 0; // design area
    ColourAlpha colour;
    float u = 0, v = 0;

    Vertex placed(const Affine& transform) const
    {
        const Point place = transform.apply({x, y});
        return {place.x, place.y, colour, u, v};
    }
};

// Corners in the order bottom left, bottom right, top left, top right.
struct Quad {
    Vertex bottomLeft, bottomRight, topLeft, topRight;
};

// Gathers quads that share texture, shader and blend function and draws them together, in drawing order.
class Renderer {
public:
    static Renderer& shared();

    // What nobody watches is gathered and counted but leaves the surface alone.
    void beginFrame(const Matrix4& projection, bool watched = true);
    void endFrame();

    void draw(const Quad& quad, Texture* texture, Blend blend, Shader shader = Shader::picture);
    void draw(std::span<const Quad> quads, Texture* texture, Blend blend, Shader shader = Shader::picture);
    // Corners that a transform takes to the design area.
    void draw(std::span<const Quad> quads, const Affine& transform, Texture* texture, Blend blend);
    void drawTriangles(std::span<const Vertex> corners, Blend blend); // plain colour, three corners each
    void flush();

    // Around a node's own GL calls: pending quads go out and no buffer is bound, so that client-side arrays work.
    // countDrawCalls() ends it and puts viewport, culling and depth test back.
    void beginOwnDrawing();
    void countDrawCalls(int calls);

    // Only what lies inside the rectangle (design area) and inside the ones around it is drawn.
    void pushClip(const Rect& area);
    void popClip();
    // What is drawn between begin and use forms the stencil, pictures where they are more than half opaque; then
    // drawing is bounded by it until pop. Can be nested.
    void beginStencil();
    void useStencil();
    void popStencil();

    const Matrix4& projection() const { return m_projection; }
    int drawCalls() const { return m_lastDrawCalls; } // of the last whole frame

    // Shaders and buffers of the new context.
    void restore();
    Image* readPixels(); // the surface as it is now, rows from the top; null without a context

private:
    struct Context;

    Renderer();
    ~Renderer();
    void bind(Texture* texture, Blend blend, Shader shader);
    void sendQuads();
    void applyClip();
    void applyStencil(int value, unsigned whereEqual, bool visible);

    Matrix4 m_projection;
    std::unique_ptr<Context> m_context; // what restore() made in the GL context

    // Gathered, and how they are to be drawn.
    std::vector<Quad> m_quads;
    Ref<Texture> m_texture;
    Blend m_blend;
    Shader m_shader = Shader::picture;

    std::vector<Rect> m_clips; // each one already cut by those around it
    int m_stencils = 0;
    bool m_formingStencil = false, m_watched = true;
    int m_drawCalls = 0, m_lastDrawCalls = 0;
};

}
