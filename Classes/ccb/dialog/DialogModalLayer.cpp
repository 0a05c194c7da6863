/*
 * Holds dialogs under one common tag and claims touches while m_bActive is set.
 */
#include "ccb/dialog/DialogModalLayer.h"

#include "engine/core/Log.h"

using namespace engine;

DialogModalLayer* DialogModalLayer::create()
{
    return engine::create<DialogModalLayer>();
}

void DialogModalLayer::addChild(Node* node)
{
    addChild(node, Z_TOP);
}

void DialogModalLayer::addChild(Node* node, int z)
{
    // The qualified call goes straight to the base; an unqualified one would end in the override
    // below, which adds nothing.
    Layer::addChild(node, z, CHILD_TAG);
}

void DialogModalLayer::addChild(Node*, int, int)
{
    logFailedBinding(CodePlace::current());
}

void DialogModalLayer::enter()
{
    Layer::enter();
    setOneTouchMode(true);
    setTouchPriority(PRIORITY_MODAL_LAYER);
    setTouchEnabled(true);
}

bool DialogModalLayer::touchBegan(Touch*)
{
    return m_bActive;
}
