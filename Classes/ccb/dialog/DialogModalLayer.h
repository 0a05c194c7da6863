#pragma once

#include "engine/input/Layer.h"

// Lies under modal dialogs. While it is active it takes every touch that their buttons left.
class DialogModalLayer : public engine::Layer {
public:
    static constexpr int CHILD_TAG = 14330265;

    static DialogModalLayer* create();

    // Dialogs come to the top. An explicit tag is refused.
    void addChild(engine::Node* node) override;
    void addChild(engine::Node* node, int z) override;
    void addChild(engine::Node* node, int z, int tag) override;

    void enter() override;
    bool touchBegan(engine::Touch* touch) override;

    bool m_bActive = false;
};
