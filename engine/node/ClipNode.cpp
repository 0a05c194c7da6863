/*
 * Draws its children through the shape of a stencil node. The stencil is itself a child, so
 * visit() shows it only for the shape pass and hides it again before Node::visit() draws the rest.
 */
#include "engine/node/Shapes.h"

namespace engine {

ClipNode* ClipNode::create(Node* stencil)
{
    auto* node = engine::create<ClipNode>();
    node->setStencil(stencil);
    return node;
}

void ClipNode::setStencil(Node* stencil)
{
    removeChild(m_stencil);
    m_stencil = stencil;
    if (stencil)
        addChild(stencil);
}

void ClipNode::visit()
{
    // Without a stencil that is still its own child, nothing is drawn at all.
    if (!isVisible() || !m_stencil || m_stencil->parent() != this)
        return;
    Renderer& renderer = Renderer::shared();
    updateDrawTransform();
    renderer.beginStencil();
    m_stencil->setVisible(true);
    m_stencil->visit();
    m_stencil->setVisible(false); // Its shape counts, not its picture.
    renderer.useStencil();
    Node::visit();
    renderer.popStencil();
}

}
