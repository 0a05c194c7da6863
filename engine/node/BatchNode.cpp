/*
 * Keeps sprites of one texture together under one blend. addChild() turns away all but sprites of
 * that texture and gives each the batch's blend, and setBlend() passes a later change on to those
 * already in.
 */
#include "engine/core/Log.h"
#include "engine/node/Sprite.h"

namespace engine {

BatchNode* BatchNode::create(std::string_view file, int capacity)
{
    return create(TextureCache::shared().load(file), capacity);
}

BatchNode* BatchNode::create(Texture* texture, int capacity)
{
    return engine::create<BatchNode>(texture, capacity);
}

bool BatchNode::init(Texture* texture, int capacity)
{
    // A picture that did not load arrives here as null.
    if (!texture)
        return false;
    m_texture = texture;
    m_blend = blendFor(texture);
    reserveChildren(capacity);
    return true;
}

void BatchNode::setBlend(Blend blend)
{
    m_blend = blend;
    // The cast is not checked: it counts on addChild() letting only sprites in.
    for (const Ref<Node>& child : children())
        as<Sprite>(child)->setBlend(blend);
}

void BatchNode::addChild(Node* node, int z, int tag)
{
    auto* sprite = as<Sprite>(node);
    if (!sprite || sprite->texture() != m_texture) {
        log(LogLevel::warning, "node", "only sprites of its own picture go into a batch");
        return;
    }
    sprite->setBlend(m_blend);
    Node::addChild(sprite, z, tag);
}

}
