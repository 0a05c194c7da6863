#pragma once

#include "ccb/obj/debug/CustomShaderProgram.h"
#include "engine/draw/GlState.h"
#include "engine/draw/Texture.h"
#include "engine/node/Node.h"

// A way in three dimensions that rolls towards the viewer like the top of a barrel: a ground, a backdrop, and a row of
// models on either side. It draws into a viewport of its own, wherever the node stands.
class Dungeon : public engine::Node {
public:
    enum eModelType { GROUND, BACKDROP, LEFT, RIGHT, MODELS };
    struct Files {
        const char *model = nullptr, *texture = nullptr; // What can't be read is not drawn.
    };

    static Dungeon* create(Files ground, Files backdrop, int count, Files left, Files right); // so many in each row
    Dungeon(Files ground, Files backdrop, int count, Files left, Files right);
    ~Dungeon() override;

    void reinit();                                     // in a new GL context
    void setView(int x, int y, int width, int height); // pixels of the surface
    void advance(float amount);                        // 100 is a step of the rows' path; 1600 the ground's texture
    void shake(float dx, float dy) { m_program->moveCameraPosition(dx, dy, 0); }
    void returnCameraPosition() { m_program->returnCameraPosition(); }

    float phase() const { return m_phase; }
    float textureOffset() const { return m_vOffset; }

    void draw() override;

private:
    struct Slot {
        Model model;
        engine::Ref<engine::Texture> texture;
    };

    void loadModel(eModelType type, Files files);
    void drawModel(eModelType type, Vector3D place, float scale = 1);

    std::array<Slot, MODELS> m_slots;
    engine::Ref<CustomShaderProgram> m_program;
    std::array<int, 4> m_viewport{};
    int m_count;
    float m_step, m_phase = 0; // along the path, in its points: between two copies, and of the first one
    float m_travel = 0, m_vOffset = 0;
};

// Draws every face with the program and the texture that are in use.
void qnDraw3DModel(const Model& model, Vector3D place, float scale, float du, float dv);
