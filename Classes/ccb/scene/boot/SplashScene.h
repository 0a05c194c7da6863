#pragma once

#include "engine/input/Layer.h"
#include "engine/node/Scene.h"

// An emblem on white for a moment before the title. The game starts without it.
class SplashScene : public engine::ColourLayer {
public:
    static engine::Scene* scene();
    SplashScene();

private:
    void showTitle(float);
};
