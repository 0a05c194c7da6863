/*
 * Compiles a vertex and a fragment shader into one GL program and feeds it uniforms. The order is
 * init with texts or files, addAttribute(), link(), updateUniforms(), and then use() and
 * setUniformsForBuiltins() for drawing. Init and link() return true even when a shader fails: the
 * failure is logged, and m_isLinked tells the later calls whether there is a program to work with.
 * Uniform values pass through updateUniformLocation(), which remembers the last bytes for each
 * location and skips repeats. The camera and projection methods only store numbers, which
 * setUniformsForBuiltins() sends as matrices.
 */
#include "ccb/obj/debug/CustomShaderProgram.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/draw/GlState.h"
#include "engine/io/Files.h"
#include "engine/math/Random.h"
#include "engine/node/Director.h"

#include <GLES2/gl2.h>
#include <cmath>

using namespace engine;

// CC_MVPMatrix needs no declaration here, because compileShader() puts PREAMBLE in front.
const char VERTEX_SHADER_SRC[] = R"(
attribute vec4 a_position;
attribute vec2 a_texCoord;
#ifdef GL_ES
varying mediump vec2 v_texCoord;
#else
varying vec2 v_texCoord;
#endif
void main()
{
    gl_Position = CC_MVPMatrix * a_position;
    v_texCoord = a_texCoord;
}
)";

// CC_Texture0 is not in PREAMBLE, so a fragment shader has to declare it.
const char FRAG_SHADER_SRC[] = R"(
#ifdef GL_ES
precision lowp float;
#endif
varying vec2 v_texCoord;
uniform sampler2D CC_Texture0;
void main()
{
    gl_FragColor = texture2D(CC_Texture0, v_texCoord);
}
)";

// Goes before both kinds of shader. A uniform that the program does not use gets the location -1,
// and its uploads are skipped.
static constexpr char PREAMBLE[] = R"(uniform mat4 CC_PMatrix;
uniform mat4 CC_MVMatrix;
uniform mat4 CC_MVPMatrix;
uniform vec4 CC_Time;
uniform vec4 CC_SinTime;
uniform vec4 CC_CosTime;
uniform vec4 CC_Random01;
//CC INCLUDES END

)";

// ---- Building

CustomShaderProgram::~CustomShaderProgram()
{
    if (m_program)
        glState::deleteProgram(m_program);
}

bool CustomShaderProgram::initWithVertexShaderByteArray(const char* vertexText, const char* fragmentText)
{
    // Forgets names, locations and sent values, but deletes nothing in GL.
    reset();
    // Without GL m_program stays 0, and addAttribute() and link() then skip their work.
    if (!glState::ready())
        return true;
    m_program = glCreateProgram();
    // A null text leaves the stage out. A shader that does not compile is attached all the same,
    // and the failure shows again in link().
    if (vertexText && !compileShader(&m_vertexShader, GL_VERTEX_SHADER, vertexText))
        log(LogLevel::error, "shader", "the vertex shader does not compile: %s", vertexShaderLog().c_str());
    if (fragmentText && !compileShader(&m_fragmentShader, GL_FRAGMENT_SHADER, fragmentText))
        log(LogLevel::error, "shader", "the fragment shader does not compile: %s", fragmentShaderLog().c_str());
    for (const unsigned shader : {m_vertexShader, m_fragmentShader}) {
        if (shader)
            glAttachShader(m_program, shader);
    }
    return true;
}

bool CustomShaderProgram::initWithVertexShaderFilename(std::string_view vertexFile, std::string_view fragmentFile)
{
    const std::optional<Bytes> vertex = files::read(vertexFile), fragment = files::read(fragmentFile);
    // A file that cannot be read becomes a null text, which leaves its stage out.
    return initWithVertexShaderByteArray(vertex ? vertex->c_str() : nullptr, fragment ? fragment->c_str() : nullptr);
}

bool CustomShaderProgram::compileShader(unsigned* name, unsigned type, const char* text)
{
    // GL joins the parts in this order. As the precision line comes first, the text cannot carry a
    // #version directive, which has to precede all other code.
    const char* const parts[] = {
        type == GL_VERTEX_SHADER ? "precision highp float;\n" : "precision mediump float;\n", PREAMBLE, text};
    *name = glCreateShader(type);
    glShaderSource(*name, std::size(parts), parts, nullptr);
    glCompileShader(*name);
    GLint status = GL_FALSE;
    glGetShaderiv(*name, GL_COMPILE_STATUS, &status);
    return status == GL_TRUE;
}

void CustomShaderProgram::addAttribute(const char* name, unsigned index)
{
    // GL applies the binding at the next link, so this has to come before link().
    if (m_program)
        glBindAttribLocation(m_program, index, name);
}

bool CustomShaderProgram::link()
{
    if (!m_program)
        return true;
    glLinkProgram(m_program);
    GLint status = GL_FALSE;
    glGetProgramiv(m_program, GL_LINK_STATUS, &status);
    m_isLinked = status == GL_TRUE;
    if (!m_isLinked)
        log(LogLevel::error, "shader", "the program does not link: %s", programLog().c_str());
    // GL keeps attached shaders alive as long as the program needs them, and ignores the name 0.
    // With the names cleared, the shader logs are empty from here on.
    glDeleteShader(std::exchange(m_vertexShader, 0));
    glDeleteShader(std::exchange(m_fragmentShader, 0));
    return true;
}

int CustomShaderProgram::getUniformLocation(const char* name) const
{
    return m_isLinked ? glGetUniformLocation(m_program, name) : -1;
}

// Must run between link() and setUniformsForBuiltins(): until then the locations are 0, which GL
// can take for a real uniform.
void CustomShaderProgram::updateUniforms()
{
    static constexpr const char* NAMES[UNIFORMS] = {"CC_PMatrix", "CC_MVMatrix", "CC_MVPMatrix", "CC_Time",
        "CC_SinTime", "CC_CosTime", "CC_Random01", "CC_Texture0"};

    for (int uniform = 0; uniform < UNIFORMS; ++uniform)
        m_locations[uniform] = getUniformLocation(NAMES[uniform]);
    m_usesTime = m_locations[TIME] != -1 || m_locations[SIN_TIME] != -1 || m_locations[COS_TIME] != -1;
    // glUniform calls write to the program in use, so it must be this one before the sampler is
    // set to texture unit 0.
    use();
    setUniformLocationWith1i(m_locations[TEXTURE], 0);
}

void CustomShaderProgram::use()
{
    if (m_isLinked)
        glState::useProgram(m_program);
}

void CustomShaderProgram::reset()
{
    m_program = m_vertexShader = m_fragmentShader = 0;
    m_isLinked = false;
    m_locations = {};
    m_uploaded.clear();
}

// ---- Uniforms

bool CustomShaderProgram::updateUniformLocation(int location, const void* data, size_t length)
{
    if (location < 0)
        return false;
    const std::string_view bytes(static_cast<const char*>(data), length);
    // The bytes are noted before the caller sends them, so use() has to come before the setters.
    // Were another program in use, the value would not arrive here and its repeat would be
    // skipped. GL keeps uniform values with their program, so the notes stay valid while others
    // draw.
    const auto [held, isNew] = m_uploaded.try_emplace(location);
    if (!isNew && held->second == bytes)
        return false;
    held->second = bytes;
    return true;
}

void CustomShaderProgram::setUniformLocationWith1i(int location, int value)
{
    if (updateUniformLocation(location, &value, sizeof value))
        glUniform1i(location, value);
}

void CustomShaderProgram::setUniformLocationWith1f(int location, float x)
{
    if (updateUniformLocation(location, &x, sizeof x))
        glUniform1f(location, x);
}

void CustomShaderProgram::setUniformLocationWith2f(int location, float x, float y)
{
    // The array lives to the end of this statement, by which time GL has its own copy.
    setUniformLocationWith2fv(location, std::array{x, y}.data(), 1);
}

void CustomShaderProgram::setUniformLocationWith3f(int location, float x, float y, float z)
{
    setUniformLocationWith3fv(location, std::array{x, y, z}.data(), 1);
}

void CustomShaderProgram::setUniformLocationWith4f(int location, float x, float y, float z, float w)
{
    setUniformLocationWith4fv(location, std::array{x, y, z, w}.data(), 1);
}

void CustomShaderProgram::setUniformLocationWith2fv(int location, const float* values, int count)
{
    // count is in vectors, not floats: three of them make 24 bytes to compare.
    if (updateUniformLocation(location, values, sizeof(float[2]) * count))
        glUniform2fv(location, count, values);
}

void CustomShaderProgram::setUniformLocationWith3fv(int location, const float* values, int count)
{
    if (updateUniformLocation(location, values, sizeof(float[3]) * count))
        glUniform3fv(location, count, values);
}

void CustomShaderProgram::setUniformLocationWith4fv(int location, const float* values, int count)
{
    if (updateUniformLocation(location, values, sizeof(float[4]) * count))
        glUniform4fv(location, count, values);
}

void CustomShaderProgram::setUniformLocationWithMatrix4fv(int location, const float* values, int count)
{
    // Column by column, 64 bytes a matrix. OpenGL ES 2 accepts only GL_FALSE for the transposing.
    if (updateUniformLocation(location, values, sizeof(float[16]) * count))
        glUniformMatrix4fv(location, count, GL_FALSE, values);
}

void CustomShaderProgram::setUniformsForBuiltins()
{
    if (!m_isLinked)
        return;
    const Matrix4 view = SetLookAt(m_camera.eye, m_camera.at, m_camera.up);
    setUniformLocationWithMatrix4fv(m_locations[P_MATRIX], m_projection.m, 1);
    setUniformLocationWithMatrix4fv(m_locations[MV_MATRIX], view.m, 1);
    // The view is applied first, then the projection. There is no model matrix, so vertices count
    // as world coordinates.
    setUniformLocationWithMatrix4fv(m_locations[MVP_MATRIX], (m_projection * view).m, 1);
    if (m_usesTime) {
        // Time counts drawn frames, so it stands still while none are drawn. With t = 2, CC_Time
        // is 0.2, 2, 4 and 8.
        const float t = Director::shared().framesDrawn() * Director::shared().frameInterval();
        setUniformLocationWith4f(m_locations[TIME], t / 10, t, t * 2, t * 4);
        setUniformLocationWith4f(m_locations[SIN_TIME], t / 8, t / 4, t / 2, std::sin(t));
        setUniformLocationWith4f(m_locations[COS_TIME], t / 8, t / 4, t / 2, std::cos(t));
    }
    if (m_locations[RANDOM] != -1) {
        std::array<float, 4> random;
        // Shifting a 32-bit number by 8 leaves at most 16777215, which a float holds exactly.
        // Scaled by 2 to the power of -24 it runs from 0 to just under 1.
        for (float& value : random)
            value = std::ldexp(static_cast<float>(systemRandom() >> 8), -24); // as many bits as stay below 1
        setUniformLocationWith4fv(m_locations[RANDOM], random.data(), 1);
    }
}

// ---- The camera

Matrix4 SetLookAt(Vector3D eye, Vector3D at, Vector3D up)
{
    return Matrix4::lookAt({eye.x, eye.y, eye.z}, {at.x, at.y, at.z}, {up.x, up.y, up.z});
}

void CustomShaderProgram::moveEyePosition(float dx, float dy, float dz)
{
    // The target stays where it is, so the view turns as the eye moves.
    m_camera.eye = {m_camera.eye.x + dx, m_camera.eye.y + dy, m_camera.eye.z + dz};
}

void CustomShaderProgram::moveAtPosition(float dx, float dy, float dz)
{
    m_camera.at = {m_camera.at.x + dx, m_camera.at.y + dy, m_camera.at.z + dz};
}

// Moving both by the same amount keeps the direction of view.
void CustomShaderProgram::moveCameraPosition(float dx, float dy, float dz)
{
    moveEyePosition(dx, dy, dz);
    moveAtPosition(dx, dy, dz);
}

void CustomShaderProgram::setProjection(float angle, float aspect, float near, float far)
{
    static constexpr float HEIGHT_FACTOR = 1.4545f;

    // angle is in radians and spans half the width of the view, so it has to lie between 0 and a
    // quarter turn.
    const float halfWidth = near * std::tan(angle);
    // near cancels out inside atan2. With angle 0.5 and aspect 1, the half angle upwards is 0.5 *
    // 1.4545 * 0.5, about 0.364, so m[0] becomes about 1.83 and m[5] about 2.63.
    const float halfHeight = near * std::tan(0.5f * HEIGHT_FACTOR * std::atan2(halfWidth, aspect * near));
    m_projection = {{}};
    m_projection.m[0] = near / halfWidth;
    m_projection.m[5] = near / halfHeight;
    // Depth ends up between -1 and 1, for which near and far must differ. With near 1 and far 3,
    // m[10] is -2 and m[14] is -3: a point at z = -3 gets depth 3 and w 3, which makes 1.
    m_projection.m[10] = -(far + near) / (far - near);
    m_projection.m[11] = -1;
    m_projection.m[14] = -2 * near * far / (far - near);
}

void CustomShaderProgram::setPosition(float x, float y, float z)
{
    // Looked up at each call, and -1 while the program is not linked.
    m_translationLocation = getUniformLocation("u_Translation");
    m_translation = {x, y, z, 0};
}

// ---- What it says of itself

static std::string logForOpenGLObject(
    unsigned object, decltype(glGetShaderiv) getLength, decltype(glGetShaderInfoLog) getLog)
{
    GLint length = 0;
    // The name 0 leaves the length at 0 and so gives an empty text.
    if (object)
        getLength(object, GL_INFO_LOG_LENGTH, &length);
    if (length <= 0)
        return {};
    std::string text(length, '\0');
    // The length asked for counts the closing zero, the one written back does not: "error" needs
    // 6, then gives 5, and the text is cut to that.
    getLog(object, length, &length, text.data());
    return text.substr(0, length);
}

std::string CustomShaderProgram::vertexShaderLog() const
{
    return logForOpenGLObject(m_vertexShader, glGetShaderiv, glGetShaderInfoLog);
}

std::string CustomShaderProgram::fragmentShaderLog() const
{
    return logForOpenGLObject(m_fragmentShader, glGetShaderiv, glGetShaderInfoLog);
}

std::string CustomShaderProgram::programLog() const
{
    return logForOpenGLObject(m_program, glGetProgramiv, glGetProgramInfoLog);
}

std::string CustomShaderProgram::description() const
{
    // Prints only the low 32 bits of the address. After link() both shader names read 0.
    return format("<CustomShaderProgram = %08X | Program = %u, VertexShader = %u, FragmentShader = %u>",
        static_cast<unsigned>(reinterpret_cast<uintptr_t>(this)), m_program, m_vertexShader, m_fragmentShader);
}
