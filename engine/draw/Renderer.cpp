/*
 * Quads from the draw methods pass through bind(), which sends what is waiting as soon as texture,
 * blend or shader differ, and collect in m_quads until flush() counts them and sendQuads() hands
 * them to GL. Clips and stencils are GL state that works at the moment of drawing, so their
 * methods flush first and change the state afterwards. A frame runs from beginFrame(), which
 * resets clips, stencils and the counter, to endFrame(), which sends the rest and publishes the
 * count. Programs and buffers live in Context, which belongs to one GL context; without it quads
 * are still gathered and counted but not sent.
 */
#include "engine/draw/Renderer.h"

#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/draw/View.h"

#include <GLES2/gl2.h>
#include <cmath>
#include <cstddef>

namespace engine {

namespace {

    // Indices have 16 bits.
    constexpr size_t MOST_QUADS_A_CALL = 65536 / 4;

    // Shared by all the fragment shaders below. It writes v_texCoord even for the plain colour
    // shader, which doesn't declare it; GLSL allows that.
    constexpr char VERTEX_SHADER[] = R"(
        uniform mat4 u_projection;
        attribute vec2 a_position;
        attribute vec4 a_color;
        attribute vec2 a_texCoord;
        varying vec4 v_color;
        varying vec2 v_texCoord;
        void main()
        {
            gl_Position = u_projection * vec4(a_position, 0.0, 1.0);
            v_color = a_color;
            v_texCoord = a_texCoord;
        })";

    // Large sheets need more than half precision.
    constexpr char FRAGMENT_PRECISION[] = R"(
        #ifdef GL_FRAGMENT_PRECISION_HIGH
        precision highp float;
        #else
        precision mediump float;
        #endif
        )";

    // In the order of Shader.
    constexpr const char* FRAGMENT_SHADERS[] = {
        R"(
        uniform sampler2D u_texture;
        varying vec4 v_color;
        varying vec2 v_texCoord;
        void main() { gl_FragColor = texture2D(u_texture, v_texCoord) * v_color; })",
        R"(
        varying vec4 v_color;
        void main() { gl_FragColor = v_color; })",
        R"(
        uniform sampler2D u_texture;
        varying vec4 v_color;
        varying vec2 v_texCoord;
        void main()
        {
            vec4 texel = texture2D(u_texture, v_texCoord);
            if (texel.a < 0.5)
                discard;
            gl_FragColor = texel * v_color;
        })",
    };

    // A uniform keeps its value inside its own program, so each program remembers for itself
    // whether it still has to be given the projection of this frame.
    struct Program {
        unsigned name = 0;
        int projection = 0;
        bool projectionStale = true;
    };

    // The strings are compiled as one source in the order given. That lets the precision come
    // before the fragment shader: GLSL ES has no default float precision there, and a float
    // declared earlier wouldn't compile.
    void attachShader(unsigned program, unsigned type, std::initializer_list<const char*> text)
    {
        const unsigned shader = glCreateShader(type);
        // The null in place of lengths means that each string ends at its zero byte.
        glShaderSource(shader, static_cast<int>(text.size()), text.begin(), nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
        glDeleteShader(shader); // Lives on in the program.
    }

    Program buildProgram(const char* fragmentShader)
    {
        Program program;
        program.name = glCreateProgram();
        attachShader(program.name, GL_VERTEX_SHADER, {VERTEX_SHADER});
        attachShader(program.name, GL_FRAGMENT_SHADER, {FRAGMENT_PRECISION, fragmentShader});
        // Locations count only from the next link, so they are bound before it. With the same
        // numbers in every program, setVertexFormat() needn't know which program is in use.
        glBindAttribLocation(program.name, ATTRIBUTE_POSITION, "a_position");
        glBindAttribLocation(program.name, ATTRIBUTE_COLOUR, "a_color");
        glBindAttribLocation(program.name, ATTRIBUTE_TEXTURE, "a_texCoord");
        glLinkProgram(program.name);
        // No compile status is asked for: a program with a shader that didn't compile doesn't link
        // either, so this one check reports both.
        int linked = 0;
        glGetProgramiv(program.name, GL_LINK_STATUS, &linked);
        if (!linked)
            log(LogLevel::error, "renderer", "a shader program can't be linked");
        // Uniform locations exist only after linking. Nothing here sets u_texture, which therefore
        // stays at its initial value, texture unit 0.
        program.projection = glGetUniformLocation(program.name, "u_projection");
        return program;
    }

    // The corners of all quads of a call, two triangles each.
    std::vector<uint16_t> quadIndices()
    {
        // Corners are numbered as in Quad, so 0, 1, 2 is the lower left triangle and 2, 1, 3 the
        // upper right one. The last quad starts at 65532 and ends with index 65535, the largest
        // that 16 bits hold.
        std::vector<uint16_t> indices;
        indices.reserve(MOST_QUADS_A_CALL * 6);
        for (size_t first = 0; first < MOST_QUADS_A_CALL * 4; first += 4)
            for (const int corner : {0, 1, 2, 2, 1, 3})
                indices.push_back(static_cast<uint16_t>(first + corner));
        return indices;
    }

    // Quads are painted in drawing order, so depth must not decide. Culling is off because a
    // mirroring transform reverses the direction of the corners and such quads would vanish.
    void setDefaults()
    {
        const Rect area = View::shared().viewport();
        glViewport(static_cast<int>(area.minX()), static_cast<int>(area.minY()), static_cast<int>(area.size.width),
            static_cast<int>(area.size.height));
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        glEnable(GL_BLEND);
    }

    // OpenGL ES 2 can't add a base to the indices of a call. Instead the attributes start further
    // on in the buffer, so that index 0 means the first corner of firstQuad.
    void setVertexFormat(size_t firstQuad)
    {
        // While a buffer is bound to GL_ARRAY_BUFFER, GL takes these pointers as byte offsets into
        // it, not as addresses.
        const auto at = [&](size_t member) { return reinterpret_cast<const void*>(firstQuad * sizeof(Quad) + member); };
        glVertexAttribPointer(ATTRIBUTE_POSITION, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, x)));
        // GL_TRUE scales the bytes to 0 to 1, so 255 reaches the shader as 1.0.
        glVertexAttribPointer(
            ATTRIBUTE_COLOUR, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, colour)));
        glVertexAttribPointer(ATTRIBUTE_TEXTURE, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, u)));
    }

}

// What has to be made again for every GL context. The constructor calls GL and needs a current
// context. There is no destructor that deletes names, so dropping a Context after its GL context
// was lost touches nothing in the new one.
struct Renderer::Context {
    Program programs[std::size(FRAGMENT_SHADERS)];
    unsigned vertices = 0, indices = 0;

    Context()
    {
        for (size_t i = 0; i < std::size(programs); ++i)
            programs[i] = buildProgram(FRAGMENT_SHADERS[i]);
        glGenBuffers(1, &vertices);
        glGenBuffers(1, &indices);
        // The indices are the same for any quads, so they are uploaded once here and only the
        // vertices change from flush to flush.
        const std::vector<uint16_t> corners = quadIndices();
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof corners[0]),
            corners.data(), GL_STATIC_DRAW);
    }
};

// Defined here and not in the header because destroying the unique_ptr needs the whole Context
// type.
Renderer::Renderer() = default;
Renderer::~Renderer() = default;

Renderer& Renderer::shared()
{
    static Renderer renderer;
    return renderer;
}

// beginFrame() calls this only while there is no Context. When one GL context replaces another,
// m_context is still set, so this must be called from outside.
void Renderer::restore()
{
    // The old context's names went with it.
    m_context = glState::ready() ? std::make_unique<Context>() : nullptr;
}

void Renderer::beginFrame(const Matrix4& projection, bool watched)
{
    checkGlThread();
    m_projection = projection;
    m_watched = watched;
    m_clips.clear();
    m_stencils = 0;
    m_formingStencil = false;
    m_drawCalls = 0;
    if (!glState::ready())
        return;
    if (!m_context)
        restore();
    // The projection may have changed. Each program gets it when it is next used, and those that
    // stay idle cost no GL call.
    for (Program& program : m_context->programs)
        program.projectionStale = true;
    setDefaults();
    // m_clips is empty by now, so this turns the scissor test off. Like the colour mask below, it
    // has to come before glClear(), which both would limit.
    applyClip();
    glDisable(GL_STENCIL_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    if (!watched)
        return;
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void Renderer::endFrame()
{
    flush();
    // Lets go of the last texture, so that the renderer doesn't keep it alive between frames.
    m_texture = nullptr;
    m_lastDrawCalls = m_drawCalls;
}

void Renderer::bind(Texture* texture, Blend blend, Shader shader)
{
    // The stencil test works on whole pixels: without the discard, the transparent parts of a
    // picture would count as part of the shape. The swap comes before the comparison, so that
    // pictures in one stencil still share a call.
    if (m_formingStencil && shader == Shader::picture)
        shader = Shader::pictureAlphaTest;
    if (m_texture == texture && m_blend == blend && m_shader == shader)
        return;
    // The waiting quads belong to the old texture, blend and shader, so they must go out before
    // the members change.
    flush();
    m_texture = texture;
    m_blend = blend;
    m_shader = shader;
}

void Renderer::draw(const Quad& quad, Texture* texture, Blend blend, Shader shader)
{
    bind(texture, blend, shader);
    m_quads.push_back(quad);
}

void Renderer::draw(std::span<const Quad> quads, Texture* texture, Blend blend, Shader shader)
{
    bind(texture, blend, shader);
    m_quads.insert(m_quads.end(), quads.begin(), quads.end());
}

void Renderer::draw(std::span<const Quad> quads, const Affine& transform, Texture* texture, Blend blend)
{
    bind(texture, blend, Shader::picture);
    // The corners are transformed here on the CPU, so quads of differently placed nodes can share
    // one draw call.
    for (const Quad& quad : quads)
        m_quads.push_back({quad.bottomLeft.placed(transform), quad.bottomRight.placed(transform),
            quad.topLeft.placed(transform), quad.topRight.placed(transform)});
}

// Each triangle is a quad whose last two corners meet, so that shapes share a draw call with plain quads.
void Renderer::drawTriangles(std::span<const Vertex> corners, Blend blend)
{
    bind(nullptr, blend, Shader::colour);
    // Corners left over at the end are ignored: 7 corners give two triangles.
    for (size_t i = 0; i + 3 <= corners.size(); i += 3)
        m_quads.push_back({corners[i], corners[i + 1], corners[i + 2], corners[i + 2]});
}

void Renderer::flush()
{
    if (m_quads.empty())
        return;
    // Rounds up: 16384 quads are one call, 16385 are two. Counted before the check below, so that
    // unwatched frames report the same number.
    m_drawCalls += static_cast<int>((m_quads.size() + MOST_QUADS_A_CALL - 1) / MOST_QUADS_A_CALL);
    if (m_watched && glState::ready() && m_context)
        sendQuads();
    m_quads.clear();
}

void Renderer::sendQuads()
{
    Program& program = m_context->programs[static_cast<int>(m_shader)];
    glState::useProgram(program.name);
    if (program.projectionStale) {
        glUniformMatrix4fv(program.projection, 1, GL_FALSE, m_projection.m);
        program.projectionStale = false;
    }
    // Quads of plain colour have no texture. The texture's name() may upload it right here, at its
    // first use.
    if (m_texture)
        glState::bindTexture(m_texture->name());
    glState::setBlend(m_blend);
    glState::enableAttributes(1 << ATTRIBUTE_POSITION | 1 << ATTRIBUTE_COLOUR | 1 << ATTRIBUTE_TEXTURE);

    glBindBuffer(GL_ARRAY_BUFFER, m_context->vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_context->indices);
    // New storage each time: nobody waits for what the last call still reads.
    glBufferData(
        GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_quads.size() * sizeof(Quad)), m_quads.data(), GL_STREAM_DRAW);
    // The index buffer covers 16384 quads, so 20000 go out as 16384 and then 3616, the second call
    // with 21696 indices. The order stays that of drawing.
    for (size_t first = 0; first < m_quads.size(); first += MOST_QUADS_A_CALL) {
        setVertexFormat(first);
        const size_t quads = std::min(m_quads.size() - first, MOST_QUADS_A_CALL);
        glDrawElements(GL_TRIANGLES, static_cast<int>(quads * 6), GL_UNSIGNED_SHORT, nullptr);
    }
}

void Renderer::beginOwnDrawing()
{
    flush();
    if (!glState::ready())
        return;
    // With no buffer bound, GL reads pointers as addresses in memory again. sendQuads() binds its
    // own buffers each time, so nothing has to be bound back.
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
}

void Renderer::countDrawCalls(int calls)
{
    m_drawCalls += calls;
    if (glState::ready())
        setDefaults();
}

void Renderer::pushClip(const Rect& area)
{
    flush();
    // The new area is cut by the one around it, so applyClip() needs only the last entry.
    m_clips.push_back(m_clips.empty() ? area : m_clips.back().intersection(area));
    applyClip();
}

void Renderer::popClip()
{
    flush();
    // Needs a matching pushClip() before it: pop_back() on an empty vector is undefined.
    m_clips.pop_back();
    applyClip();
}

void Renderer::applyClip()
{
    if (!glState::ready())
        return;
    if (m_clips.empty()) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    const View& view = View::shared();
    const Rect& clip = m_clips.back();
    // Edges are rounded, not widths, so that clips which touch in the design area also touch in
    // pixels. At scale 1.5 and origin 0, a clip from 1 to 3 covers pixels 2 to 5, and its
    // neighbour from 3 starts at 5.
    const auto pixel = [](float design, float scale, float origin) {
        return static_cast<int>(std::lround(design * scale + origin));
    };
    const Point origin = view.viewport().origin;
    const int left = pixel(clip.minX(), view.scaleX(), origin.x), right = pixel(clip.maxX(), view.scaleX(), origin.x);
    const int bottom = pixel(clip.minY(), view.scaleY(), origin.y), top = pixel(clip.maxY(), view.scaleY(), origin.y);
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, right - left, top - bottom);
}

// A pixel's value is the number of open stencils that hold it; drawing goes where it is `value`.
void Renderer::applyStencil(int value, unsigned whereEqual, bool visible)
{
    if (!glState::ready())
        return;
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, value, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, whereEqual);
    glColorMask(visible, visible, visible, visible);
}

void Renderer::beginStencil()
{
    flush();
    // Tests for the old depth and raises matching pixels by one. The first stencil turns 0 into 1;
    // one nested in it turns 1 into 2, and only inside the first. A pixel hit twice no longer
    // matches the second time, so overlapping shapes count once.
    applyStencil(m_stencils++, GL_INCR, false);
    m_formingStencil = true;
}

void Renderer::useStencil()
{
    flush();
    // m_stencils already includes the new stencil, so only pixels inside all open ones match.
    applyStencil(m_stencils, GL_KEEP, true);
    m_formingStencil = false;
}

void Renderer::popStencil()
{
    flush();
    // Lowers the pixels of the innermost stencil to the value of the one around it: 2 becomes 1.
    // The colour mask is off, so the quad below changes only the stencil.
    applyStencil(m_stencils--, GL_DECR, false);
    const Size area = View::shared().designSize();
    Quad everything;
    everything.bottomRight.x = everything.topRight.x = area.width;
    everything.topLeft.y = everything.topRight.y = area.height;
    draw(everything, nullptr, BLEND_PREMULTIPLIED, Shader::colour);
    // Without this the quad would wait and be drawn with the state set next, visibly and without
    // lowering anything.
    flush();
    applyStencil(m_stencils, GL_KEEP, true);
    if (m_stencils == 0 && glState::ready())
        glDisable(GL_STENCIL_TEST);
}

Image* Renderer::readPixels()
{
    if (!glState::ready())
        return nullptr;
    // Quads still waiting belong to the picture too.
    flush();
    const Size frame = View::shared().frameSize();
    Image* image = Image::create(static_cast<int>(frame.width), static_cast<int>(frame.height), false);
    if (!image)
        return nullptr;
    const size_t width = image->width(), height = image->height();
    std::vector<uint8_t> pixels(width * height * 4); // From the lowest row up, with alpha: every context gives that.
    glReadPixels(0, 0, image->width(), image->height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    uint8_t* to = image->pixels();
    // GL's first row is the lowest, so the copy starts with the last row and drops the fourth byte
    // of each pixel. The test comes before the decrement takes effect, so the unsigned y ends
    // properly after row 0.
    for (size_t y = height; y-- > 0;)
        for (size_t x = 0; x < width; ++x, to += 3)
            std::copy_n(&pixels[(y * width + x) * 4], 3, to);
    return image;
}

}
