#pragma once

class PuzzleManager;
class UnitManager;

// The script of the two tutorial battles: messages, guided drags, and what the player may touch meanwhile.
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

    void queueFallUnits(UnitManager& board); // the drops that a tutorial battle deals
    bool checkTutorialStep(Event event);     // true when the tutorial took it
    void updateTutorial(float seconds);
    bool getTutorialStop() const { return m_stop; }         // a message waits; the steps stand still
    bool getTutorialProgress() const { return m_progress; } // the last guided drag was right
    int getTutorialStep() const { return m_step; }
    bool isTutorial1AttackBoss() const; // the boss is hit whatever the target
    bool isMemberStatusAble() const;    // a long press opens a member's status

private:
    PuzzleManager& m_battle;
    int m_step = 0;
    int m_message = 0; // the last one shown, from 1
    int m_move = 0;    // the current guided drag
    bool m_stop = false, m_progress = false;
};
