#pragma once

#include "puzzle/board/UnitTile.h"

#include <vector>

class PuzzleManager;
class UnitManager;

// A drag along a straight line. Its arrow shows where it goes.
struct GuidedDrag {
    UnitTile from, to;
    int arrow = -1; // a PuzzleView::MoveArrow; none where the player only touches the drop
};

// Leads the player through the two tutorial battles: messages, guided drags, and what may be touched meanwhile. What
// they teach stands in PuzzleTutorialLesson.cpp.
class PuzzleTutorial {
public:
    enum Event {
        WAVE_START = 0,
        FIRST_TURN = 1, // of a wave
        MESSAGE_READ = 2,
        PLAYER_TURN = 3, // every frame of it
        DRAG_ENDED = 4,
        ATTACKS_OVER = 5,
        ENEMIES_OVER = 6,
        TURN_END = 7,
    };

    explicit PuzzleTutorial(PuzzleManager& battle) : m_battle(battle) {}

    void queueFallUnits(UnitManager& board);
    bool checkTutorialStep(Event event); // true when a message or a guided drag took it
    void updateTutorial(float seconds);
    bool getTutorialStop() const { return m_stop; }         // a message waits; the steps stand still
    bool getTutorialProgress() const { return m_progress; } // the last guided drag was right
    int getTutorialStep() const { return m_step; }
    bool isTutorial1AttackBoss() const;                              // the boss is hit whatever the target
    bool isMemberStatusAble() const;                                 // a long press opens a member's status
    const std::vector<UnitTile>& guidedWay() const { return m_way; } // empty while the player drags as he likes

    // For the lessons and the skill that deals a guided board
    void guideDrag(const GuidedDrag& drag); // no other is possible
    void endDrag();
    void forbidDrags();

private:
    bool checkDrag();
    void speak(const char* text, int face);

    PuzzleManager& m_battle;
    int m_step = 0; // the next one
    GuidedDrag m_drag;
    std::vector<UnitTile> m_way;
    bool m_stop = false, m_progress = false;
};
