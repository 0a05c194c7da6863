/*
 * Creates the batch and sprite nodes for drops; without a frame, no sprite is made at all.
 */
#include "puzzle/board/UnitBatch.h"

UnitBatchNode* UnitBatchNode::create(std::string_view file, int capacity)
{
    return engine::create<UnitBatchNode>(engine::TextureCache::shared().load(file), capacity);
}

UnitBatchSprite* UnitBatchSprite::createWithSpriteFrame(engine::SpriteFrame* frame)
{
    if (!frame)
        return nullptr;
    auto* sprite = engine::create<UnitBatchSprite>();
    sprite->setFrame(frame);
    return sprite;
}
