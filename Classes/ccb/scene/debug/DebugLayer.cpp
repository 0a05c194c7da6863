/*
 * Gives the debug screens their timelines for as long as they are shown, and a way to bind buttons
 * that do nothing.
 */
#include "ccb/scene/debug/DebugLayer.h"

#include "ccb/LayoutClass.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"

using namespace engine;

LAYOUT_CLASS(CCBSceneEmpty);

void DebugLayer::enter()
{
    Layer::enter();
    setAnimationManager(Timelines::of(this), this);
}

void DebugLayer::exit()
{
    // Undoes enter() in reverse order, so the manager goes before the layer itself leaves.
    releaseAnimationManager();
    Layer::exit();
}

void DebugLayer::bindInert(LayoutBindings& layout, std::initializer_list<const char*> names)
{
    // The name "Reset" binds "pressedReset:".
    for (const char* name : names)
        layout.control(format("pressed%s:", name), &DebugLayer::pressedInert);
}

void CCBSceneEmpty::enter()
{
    DebugLayer::enter();
    // Removing first means that the log lists only what is still in use.
    TextureCache::shared().removeUnused();
    TextureCache::shared().writeToLog();
}
