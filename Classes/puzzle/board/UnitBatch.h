#pragma once

#include "engine/node/Sprite.h"

// A batch and a sprite for drops. Each keeps one delegate node alive.

class UnitBatchNode : public engine::BatchNode {
public:
    static UnitBatchNode* create(std::string_view file, int capacity); // null when the picture is missing

    void setDelegate(engine::Node* delegate) { m_delegate = delegate; }

private:
    engine::Ref<engine::Node> m_delegate;
};

class UnitBatchSprite : public engine::Sprite {
public:
    static UnitBatchSprite* createWithSpriteFrame(engine::SpriteFrame* frame); // null without a frame

    void setDelegate(engine::Node* delegate) { m_delegate = delegate; }

private:
    engine::Ref<engine::Node> m_delegate;
};
