/*
 * Draws a scene in perspective with a shader program and a camera of its own. The constructor
 * loads the models and calls reinit(), which builds the program and places the camera; setView()
 * gives the viewport, which is empty until then. advance() turns distance into two values, the
 * shift of the ground's texture and the phase of the rows along PATH, and draw() reads both. The
 * order of the calls in draw() decides what covers what.
 */
#include "ccb/obj/debug/Dungeon.h"

#include "engine/core/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"

#include <GLES2/gl2.h>
#include <cmath>
#include <numbers>

using namespace engine;

// Where the rows stand, from behind the horizon to below the viewer.
static constexpr struct {
    float y, z;
} PATH[] = {{0, -4.024f}, {0.638f, -3.901f}, {1.254f, -3.536f}, {1.769f, -2.943f}, {2.141f, -2.146f}, {2.408f, -1.174f},
    {2.606f, 0.065f}, {2.728f, 1.139f}, {2.77f, 2.39f}, {2.728f, 3.641f}, {2.606f, 4.844f}, {2.408f, 5.953f},
    {2.141f, 6.925f}, {1.796f, 7.723f}, {1.251f, 8.316f}, {0.638f, 8.681f}, {0, 8.804f}};
static constexpr int PATH_POINTS = std::size(PATH);
static constexpr float ROW_X = 1.6f, HORIZON = 9; // the point of the path from which the ground hides nothing

Dungeon* Dungeon::create(Files ground, Files backdrop, int count, Files left, Files right)
{
    return engine::create<Dungeon>(ground, backdrop, count, left, right);
}

// The copies share the 17 points of PATH evenly, so 10 of them stand 1.7 points apart. A count of
// 0 gives a step of 0 instead of a division by zero.
Dungeon::Dungeon(Files ground, Files backdrop, int count, Files left, Files right)
    : m_program(engine::create<CustomShaderProgram>()),
      m_count(count),
      m_step(count > 0 ? static_cast<float>(PATH_POINTS) / count : 0)
{
    setAnchor({-0.5f, -0.5f});
    {
        // rgb565 has no alpha channel. The scope ends before the rows are loaded, so they are not
        // bound to it.
        const DefaultFormatScope opaque(PixelFormat::rgb565);
        loadModel(GROUND, ground);
        loadModel(BACKDROP, backdrop);
    }
    loadModel(LEFT, left);
    loadModel(RIGHT, right);
    reinit();
}

Dungeon::~Dungeon()
{
    for (const Slot& slot : m_slots) {
        if (slot.texture)
            TextureCache::shared().remove(slot.texture.get());
    }
}

void Dungeon::loadModel(eModelType type, Files files)
{
    if (!files.model)
        return;
    Slot& slot = m_slots[type];
    // An unreadable file becomes an empty text, which lacks the header and so fails like a
    // malformed one. The texture then stays null, and drawModel() skips such a slot.
    if (!qnParse3DModelAsXFILE(files::read(files.model).value_or(""), &slot.model)) {
        log(LogLevel::error, "model", "%s can't be read", files.model);
        return;
    }
    slot.texture = files.texture ? TextureCache::shared().load(files.texture) : nullptr;
    if (slot.texture) {
        slot.texture->setSmooth(true);
        // m_vOffset moves the ground's v by up to 1, past the edge of the texture.
        slot.texture->setRepeat(true);
    }
}

void Dungeon::reinit()
{
    m_program->initWithVertexShaderByteArray(VERTEX_SHADER_SRC, FRAG_SHADER_SRC);
    // OpenGL applies attribute bindings at the next linking, so they must come before link().
    m_program->addAttribute("a_position", ATTRIBUTE_POSITION);
    m_program->addAttribute("a_color", ATTRIBUTE_COLOUR);
    m_program->addAttribute("a_texCoord", ATTRIBUTE_TEXTURE);
    m_program->link();
    m_program->updateUniforms();
    m_program->setEyePosition(0, 2.8f, 9);
    m_program->setAtPosition(0, 2.8f, 0);
    m_program->setEyeAxis(0, 1, 0);
    // Comes after the three setters, because it copies the camera as it stands;
    // returnCameraPosition() goes back to this copy after shake().
    m_program->holdCameraPosition();
}

void Dungeon::setView(int x, int y, int width, int height)
{
    m_viewport = {x, y, width, height};
    const int aspect = height != 0 ? width / height : 0; // whole: models are made for the picture that this gives
    m_program->setProjection(std::numbers::pi_v<float> / 8, static_cast<float>(aspect), 0.1f, 10000);
}

void Dungeon::advance(float amount)
{
    static constexpr float TEXTURE_LENGTH = 1600, POINT_DISTANCE = 100;

    m_travel += amount;
    if (m_travel > TEXTURE_LENGTH)
        m_travel -= TEXTURE_LENGTH;
    const float v = m_travel / TEXTURE_LENGTH;
    m_vOffset = v > 1 ? v - 1 : v < 0 ? 1 : v;

    // At a full step each copy stands where the next one stood, so the phase can start again at 0
    // unnoticed. With a step of 1.7, a phase of 1.6 and an amount of 20 give 1.8, hence 0. Moving
    // backwards wraps to the full step.
    const float phase = m_phase + amount / POINT_DISTANCE;
    m_phase = phase > m_step ? 0 : phase < 0 ? m_step : phase;
}

// ---- Drawing. There is no depth test: what is farther comes first.

void Dungeon::draw()
{
    if (!glState::ready() || !m_program->isUsable())
        return;
    Renderer::shared().beginOwnDrawing();
    glViewport(m_viewport[0], m_viewport[1], m_viewport[2], m_viewport[3]);
    m_program->use();
    m_program->setUniformsForBuiltins();
    glState::setBlend(BLEND_STRAIGHT);
    glEnable(GL_CULL_FACE);

    // At z -6 it lies behind the first point of PATH, at z -4.024.
    drawModel(BACKDROP, {0, 2.95f, -6}, 2);
    bool hasGround = false;
    for (int copy = 0; copy < m_count; ++copy) {
        const float along = copy * m_step + m_phase;
        // The ground goes in once, before the first copy past the horizon, and so covers the
        // copies drawn earlier. With a step of 1.7 and a phase of 0, copies 0 to 5 reach 8.5 and
        // are drawn before it; copy 6, at 10.2, comes after.
        if (along > HORIZON && !std::exchange(hasGround, true))
            drawModel(GROUND, {});
        const int point = static_cast<int>(along);
        // The interpolation needs a following point, so a copy at 16 or beyond is left out.
        if (point + 1 >= PATH_POINTS)
            continue;
        const float y = std::lerp(PATH[point].y, PATH[point + 1].y, along - point);
        const float z = std::lerp(PATH[point].z, PATH[point + 1].z, along - point);
        drawModel(LEFT, {-ROW_X, y, z});
        drawModel(RIGHT, {ROW_X, y, z});
    }
    // No copy came past the horizon, as when the count is 0.
    if (!hasGround)
        drawModel(GROUND, {});
    Renderer::shared().countDrawCalls(1);
}

void Dungeon::drawModel(eModelType type, Vector3D place, float scale)
{
    const Slot& slot = m_slots[type];
    if (!slot.texture)
        return;
    glCullFace(type == GROUND ? GL_BACK : GL_FRONT);
    m_program->setPosition(0, 0, 0); // The corners themselves are moved.
    glState::bindTexture(slot.texture->name());
    // The eye was moved by the same DEPTH, so the distance between them is unchanged.
    place.z += CustomShaderProgram::DEPTH;
    qnDraw3DModel(slot.model, place, scale, 0, type == GROUND ? m_vOffset : 0);
}

void qnDraw3DModel(const Model& model, Vector3D place, float scale, float du, float dv)
{
    struct Corner {
        float x, y, z, u, v;
    };
    glState::enableAttributes(1 << ATTRIBUTE_POSITION | 1 << ATTRIBUTE_TEXTURE);
    std::vector<Corner> strip;
    for (const Frame& frame : model.frames) {
        for (const Face& face : frame.mesh.faces) {
            strip.clear();
            for (const int corner : face) {
                const auto [x, y, z] = frame.mesh.vertices[corner];
                const auto [u, v] = frame.mesh.textureCoords[corner];
                strip.push_back({x * scale + place.x, y * scale + place.y, z * scale + place.z, u + du, v + dv});
            }
            if (strip.empty())
                continue;
            // The pointers lead into strip itself, which must stay untouched until glDrawArrays()
            // has read it. They are set anew for each face, since refilling the vector may move
            // its memory.
            glVertexAttribPointer(ATTRIBUTE_POSITION, 3, GL_FLOAT, GL_FALSE, sizeof(Corner), &strip[0].x);
            glVertexAttribPointer(ATTRIBUTE_TEXTURE, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), &strip[0].u);
            glDrawArrays(GL_TRIANGLE_STRIP, 0, static_cast<GLsizei>(strip.size()));
        }
    }
}
