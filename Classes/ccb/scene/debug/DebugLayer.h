#pragma once

#include "ccb/CCBSceneHandler.h"
#include "engine/input/Layer.h"

#include <initializer_list>

// The base of the developers' screens that have no header, no footer and no word with the server.
class DebugLayer : public engine::Layer, public CCBSceneHandler {
public:
    void enter() override;
    void exit() override;

protected:
    // Buttons "pressedNAME:" whose tools are no part of this build.
    static void bindInert(engine::LayoutBindings& layout, std::initializer_list<const char*> names);

private:
    void pressedInert(engine::Object*, unsigned) {}
};

// Shows nothing, frees the textures that nobody uses and logs those that stay.
class CCBSceneEmpty : public DebugLayer {
public:
    static CCBSceneEmpty* create();

    void enter() override;
};
