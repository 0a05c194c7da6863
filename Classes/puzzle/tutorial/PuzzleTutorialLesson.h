#pragma once

#include "puzzle/board/UnitTile.h"
#include "puzzle/tutorial/PuzzleTutorial.h"

#include <span>

// What one of the two tutorial battles teaches.
struct PuzzleTutorialLesson {
    struct Message {
        int face; // of the navigator
        const char* text;
    };
    // A drag along a straight line. Its arrow shows where it goes.
    struct Drag {
        UnitTile from, to;
        int arrow; // below 0: none
    };

    // A step waits for its event, and for more if it names a test. Then it acts, and the lesson goes on.
    enum Then {
        GO_ON,
        SPEAK, // the next message
        CHECK, // whether the drag was the right one; otherwise the player tries it again
    };
    struct Step {
        unsigned events; // bits, see on()
        Then then;
        void (*act)(PuzzleManager& battle, PuzzleTutorial& tutorial) = nullptr;
        bool (*isDue)(const PuzzleManager& battle) = nullptr;
    };

    std::span<const Step> steps;
    std::span<const Message> messages;
    std::span<const Drag> drags;
    // The colours that fall, in the order in which each column takes them: the first five rows from above, then one
    // after the other. Drags and drops belong together: tests play them.
    std::span<const int[UnitTile::COLUMNS]> falls;

    static const PuzzleTutorialLesson& of(int tutorialNo); // 1 or 2
};
