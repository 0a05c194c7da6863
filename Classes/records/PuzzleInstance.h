#pragma once

#include "engine/core/Object.h"

class PuzzleManager;

// Holds the engine of the running battle.
class PuzzleInstance {
public:
    static PuzzleManager* createPuzzle(); // the held one when there is one
    static PuzzleManager* getInstance();  // null outside a battle
    static void releaseInstance();

private:
    static inline engine::Ref<PuzzleManager> m_instance;
};
