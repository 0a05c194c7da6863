#include "engine/core/Log.h"
#include "engine/node/Shapes.h"

#include <utility>

namespace engine {

ClipNode* ClipNode::create(Node* stencil)
{
    auto* node = engine::create<ClipNode>();
    node->setStencil(stencil);
    return node;
}

ClipNode::~ClipNode()
{
    if (m_stencil)
        m_stencil->m_parent = nullptr;
}

// The stencil stands in this node as a child does, but is not among the children.
void ClipNode::setStencil(Node* stencil)
{
    if (stencil == m_stencil)
        return;
    if (stencil && stencil->parent()) {
        log(LogLevel::warning, "node", "a stencil that has a parent already is ignored");
        return;
    }
    if (const Ref<Node> old = std::exchange(m_stencil, stencil)) {
        if (old->isOnStage())
            old->exit();
        old->cleanUp();
        old->m_parent = nullptr;
    }
    if (!stencil)
        return;
    stencil->m_parent = this;
    if (isOnStage())
        stencil->enter();
}

void ClipNode::enter()
{
    Node::enter();
    if (m_stencil)
        m_stencil->enter();
}

void ClipNode::exit()
{
    if (m_stencil)
        m_stencil->exit();
    Node::exit();
}

void ClipNode::cleanUp()
{
    Node::cleanUp();
    if (m_stencil)
        m_stencil->cleanUp();
}

void ClipNode::visit()
{
    if (!isVisible() || !m_stencil)
        return;
    Renderer& renderer = Renderer::shared();
    renderer.beginStencil();
    updateDrawTransform();
    m_stencil->visit();
    renderer.useStencil();
    Node::visit();
    renderer.popStencil();
}

}
