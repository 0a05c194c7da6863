#pragma once

#include "engine/draw/Renderer.h"
#include "engine/node/Node.h"

#include <span>

namespace engine {

// Shows its children inside the shape of one of them, the stencil; without one, not at all. Can be nested.
class ClipNode : public Node {
public:
    static ClipNode* create(Node* stencil = nullptr);

    void setStencil(Node* stencil);
    Node* stencil() const { return m_stencil; }
    void visit() override;

private:
    Ref<Node> m_stencil;
};

// Plain shapes, drawn in order of adding. Negative coordinates are fine.
class DrawNode : public Node {
public:
    static DrawNode* create();

    // Without dents. The border lies half inside, half outside.
    void polygon(std::span<const Point> corners, ColourAlpha fill, float borderWidth = 0, ColourAlpha border = {});
    void line(Point from, Point to, float radius, ColourAlpha colour); // with round ends
    void clear() { m_corners.clear(); }
    void draw() override;

private:
    void fill(std::span<const Point> corners, ColourAlpha colour);

    std::vector<Vertex> m_corners; // three for each triangle
};

}
