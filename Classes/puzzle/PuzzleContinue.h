#pragma once

class PuzzleManager;

// A lost battle: whether the player goes on, and what that brings back.
class PuzzleContinue {
public:
    enum Answer { PENDING = 0, CONTINUE = 1, SHOP = 2, GIVE_UP = 3 };

    explicit PuzzleContinue(PuzzleManager& battle) : m_battle(battle) {}

    Answer getContinueFlag() const { return m_answer; }
    void setContinueFlag(Answer answer) { m_answer = answer; }

    // Once it is paid
    void continueMyTeamRecover();
    void continueUnitManagerRecover();
    void successDungeonRetry();       // the next defeat is a new one
    void continueGame(bool keepSeed); // a new board
    void resetMyTeamAbnormalStateFromEnemySkill();

private:
    PuzzleManager& m_battle;
    Answer m_answer = PENDING;
};
