#pragma once

#include "engine/core/Object.h"

class PuzzleManager;

// Holds the engine of the running battle.
class PuzzleInstance {
public:
    static PuzzleManager* createPuzzle();           // the held one when there is one
    static PuzzleManager* getInstance();            // null outside a battle
    static void setInstance(PuzzleManager* battle); // takes the place of one that was held
    static void releaseInstance();

private:
    static inline engine::Ref<PuzzleManager> m_instance;
};
