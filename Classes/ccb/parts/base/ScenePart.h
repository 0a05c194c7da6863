#pragma once

#include "ccb/CCBSceneHandler.h"

// The base of the parts that run timelines of their own.
class ScenePart : public engine::Node, public CCBSceneHandler {
public:
    void enter() override;
    void exit() override;
};
