#pragma once

#include "engine/draw/Renderer.h"
#include "engine/node/Node.h"

#include <span>

namespace engine {

// Shows its children inside the stencil node's shape. Can be nested.
class ClipNode : public Node {
public:
    static ClipNode* create(Node* stencil = nullptr);

    void setStencil(Node* stencil);
    Node* stencil() const { return m_stencil; }
    void enter() override;
    void exit() override;
    void visit() override;

private:
    Ref<Node> m_stencil;
};

// Plain shapes, drawn in order of adding. Negative coordinates are fine.
class DrawNode : public Node {
public:
    static DrawNode* create();

    void polygon(std::span<const Point> corners, ColourAlpha fill, float borderWidth = 0, ColourAlpha border = {});
    void line(Point from, Point to, float radius, ColourAlpha colour);
    void clear() { m_corners.clear(); }
    void draw() override;

private:
    std::vector<Vertex> m_corners; // three for each triangle
};

}
