#include "engine/core/Log.h"
#include "engine/node/Sprite.h"

namespace engine {

BatchNode* BatchNode::create(std::string_view file, int capacity)
{
    return create(TextureCache::shared().load(file), capacity);
}

BatchNode* BatchNode::create(Texture* texture, int capacity)
{
    if (!texture)
        return nullptr;
    auto* batch = engine::create<BatchNode>();
    batch->m_texture = texture;
    batch->m_blend = blendFor(texture);
    batch->reserveChildren(capacity);
    return batch;
}

void BatchNode::setBlend(Blend blend)
{
    m_blend = blend;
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
