#pragma once

// What must be settled before a battle exists.
class PuzzleCommon {
public:
    // Draws the seeds of the next battle: one for each wave, one for the board.
    static void makePuzzleRandomSeed();
};
