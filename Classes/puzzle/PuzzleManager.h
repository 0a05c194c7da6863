#pragma once

#include "engine/core/Object.h"

// The engine of a battle.
class PuzzleManager : public engine::Object {
public:
    PuzzleManager();
    ~PuzzleManager() override;

    virtual void releaseBefore(); // lets go of everything while the battle can still be reached
};
