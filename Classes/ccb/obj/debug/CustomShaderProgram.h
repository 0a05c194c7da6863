#pragma once

#include "ccb/obj/debug/Model.h"
#include "engine/core/Object.h"
#include "engine/math/Geometry.h"

#include <unordered_map>

extern const char VERTEX_SHADER_SRC[], FRAG_SHADER_SRC[]; // a texture on the camera's picture

engine::Matrix4 SetLookAt(Vector3D eye, Vector3D at, Vector3D up);

// A shader program with a camera of its own, which uploads a uniform only when it has changed. Its owner initialises
// it, adds attributes, links it and updates the uniforms; before each drawing he uses it and sets the built-in ones.
class CustomShaderProgram : public engine::Object {
public:
    static constexpr float DEPTH = 100; // the eye stands so much farther along z than it is told, and so must models

    struct Camera {
        Vector3D eye, at, up;
    };

    ~CustomShaderProgram() override;

    // These answer true whatever has happened; failures go to the log, and isUsable() tells of them.
    bool initWithVertexShaderByteArray(const char* vertexText, const char* fragmentText); // null for none
    bool initWithVertexShaderFilename(std::string_view vertexFile, std::string_view fragmentFile);
    void addAttribute(const char* name, unsigned index);
    bool link();
    void updateUniforms();
    bool isUsable() const { return m_isLinked; }
    void reset(); // forgets what a lost context has taken with it

    void use();
    void setUniformsForBuiltins();
    int getUniformLocation(const char* name) const; // -1 when the program has none

    // True when the location holds other bytes than these, and is taken to hold these from now on.
    bool updateUniformLocation(int location, const void* data, size_t length);
    void setUniformLocationWith1i(int location, int value);
    void setUniformLocationWith1f(int location, float x);
    void setUniformLocationWith2f(int location, float x, float y);
    void setUniformLocationWith3f(int location, float x, float y, float z);
    void setUniformLocationWith4f(int location, float x, float y, float z, float w);
    void setUniformLocationWith2fv(int location, const float* values, int count);
    void setUniformLocationWith3fv(int location, const float* values, int count);
    void setUniformLocationWith4fv(int location, const float* values, int count);
    void setUniformLocationWithMatrix4fv(int location, const float* values, int count);

    // The camera
    void setEyePosition(float x, float y, float z) { m_camera.eye = {x, y, z + DEPTH}; }
    void setAtPosition(float x, float y, float z) { m_camera.at = {x, y, z}; }
    void setEyeAxis(float x, float y, float z) { m_camera.up = {x, y, z}; }
    void moveEyePosition(float dx, float dy, float dz);
    void moveAtPosition(float dx, float dy, float dz);
    void moveCameraPosition(float dx, float dy, float dz);
    void holdCameraPosition() { m_heldCamera = m_camera; }
    void returnCameraPosition() { m_camera = m_heldCamera; }
    void setProjection(float angle, float aspect, float near, float far); // the angle: half the width, in radians
    const Camera& camera() const { return m_camera; }
    const engine::Matrix4& projection() const { return m_projection; }

    // For a shader with "u_Translation". The built-in ones have none, so it is kept and never uploaded.
    void setPosition(float x, float y, float z);

    // Empty when there is nothing to say. The shaders are gone once the program is linked.
    std::string vertexShaderLog() const;
    std::string fragmentShaderLog() const;
    std::string programLog() const;
    std::string description() const;

private:
    enum Uniform { P_MATRIX, MV_MATRIX, MVP_MATRIX, TIME, SIN_TIME, COS_TIME, RANDOM, TEXTURE, UNIFORMS };

    bool compileShader(unsigned* name, unsigned type, const char* text);

    unsigned m_program = 0, m_vertexShader = 0, m_fragmentShader = 0;
    bool m_isLinked = false, m_usesTime = false;
    std::array<int, UNIFORMS> m_locations{};
    std::unordered_map<int, std::string> m_uploaded; // bytes, by location
    Camera m_camera, m_heldCamera;
    engine::Matrix4 m_projection{{}};
    std::array<float, 4> m_translation{};
    int m_translationLocation = 0;
};
