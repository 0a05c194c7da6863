#pragma once

#include "common/NaviFace.h"
#include "puzzle/board/UnitTile.h"
#include "puzzle/tutorial/PuzzleTutorial.h"

#include <span>

// What one of the two tutorial battles teaches.
struct PuzzleTutorialLesson {
    // A step waits for one of its events, and for more if it names a test. Then it acts, offers its drag or lets the
    // navigator speak, and the lesson goes on. After a drag it does so only if that was the right one.
    struct Step {
        unsigned on; // bits of PuzzleTutorial::Event
        bool (*isDue)(const PuzzleManager& battle) = nullptr;
        void (*act)(PuzzleManager& battle, PuzzleTutorial& tutorial) = nullptr;
        GuidedDrag drag = {};
        int face = FACE_NORMAL; // a NaviFace; below 0: nobody speaks, and a plain dialog shows the text
        const char* says = nullptr;
    };

    std::span<const Step> steps;
    // The colours that fall, in the order in which each column takes them: the first five rows from above, then one
    // after the other. Drags and drops belong together: tests play them.
    std::span<const int[UnitTile::COLUMNS]> falls;

    static const PuzzleTutorialLesson& of(int tutorialNo); // 1 or 2
};
