#pragma once

#include "puzzle/board/UnitManager.h"

class PuzzleEnemyTeam;
class PuzzleManager;
class PuzzleMyHpBar;
class PuzzleMyTeam;
class PuzzleView;

// Leads a battle from step to step: waves, the player's drags, the groups one by one, the attack, the enemies' answer,
// and so on until it is won or lost. Each step does its work, then waits or names the next one.
//
// The battle screen derives from it and adds the steps that talk to the player and the server.
class PuzzleSteps {
public:
    enum Step {
        START = 0,
        LOAD_WAVE = 1,
        WAIT_FOR_WAVE = 2,
        SHOW_WAVE = 3,
        RUN_TO_WAVE = 4,
        ENEMIES_ENTER = 5,
        BEGIN_TURN = 6,
        PLAYER_TURN = 7,
        BEGIN_GROUPS = 9,
        DELETE_GROUP = 10,
        CHARGE = 11, // with the group's drops
        PAUSE = 12,  // between groups
        REFILL = 13,
        FALL = 14,
        BEGIN_ATTACK = 15,
        COUNT_COMBO = 16,
        COUNTING_COMBO = 17,
        COUNT_LEADERS = 18,
        COUNTING_LEADERS = 19,
        PREPARE_ATTACK = 20,
        ATTACK = 21,
        ATTACKING = 23,
        HAND_OUT_RECOVERY = 24,
        AFTER_ATTACK = 25,
        PURSUING = 26,
        POISON = 27,
        BEGIN_ENEMIES = 28,
        ENEMIES = 29,
        AFTER_ENEMIES = 30,
        REWARDS = 31,
        TREASURE = 32,
        CARD = 33,
        ITEM = 35,
        END_TURN = 37,
        END_WAVE = 38,
        LOSE_DECK = 39,
        SWAP_DECK = 40,
        NEXT_DECK = 41,
        DECK_BANNER = 42,
        WIN = 43,
        CHEER = 44,
        SHOW_VICTORY = 45,
        NEXT_TURN = 46,
        LOSE = 47,
        SHOW_DEFEAT = 48,

        // The screen's
        LOST = 49,
        ASK_TO_CONTINUE = 50,
        GEM_SHOP = 51,
        GIVE_UP = 58,
        RETRY = 60,
        CONTINUED = 62,
        NEW_BOARD = 63, // after a continue
        WON = 64,
        FINISHED = 66,  // the server knows of the victory
        SUSPENDED = 69, // until a reply, a button or a timer names the next step
    };

    explicit PuzzleSteps(PuzzleManager& battle) : m_battle(battle) {}
    virtual ~PuzzleSteps() = default;

    void movePazzleAction(float seconds); // once a frame
    int getStep() const { return m_step; }
    void setStep(int step) { m_step = step; }

protected:
    // The steps from LOST on, except NEW_BOARD.
    virtual void screenStep(float seconds) {}

    PuzzleManager& m_battle;

private:
    // What a step answers: it stays, the next one begins in the next frame, or at once.
    enum Pace { WAIT, NEXT_FRAME, AT_ONCE };
    Pace next(Step step) { return m_step = step, NEXT_FRAME; }
    Pace at(Step step) { return m_step = step, AT_ONCE; }
    Pace runStep(float seconds);

    Pace start();
    Pace loadWave();
    Pace showWave();
    Pace runToWave();
    Pace enemiesEnter();
    Pace beginTurn();
    Pace playerTurn(float seconds);
    Pace beginGroups();
    Pace deleteGroup();
    Pace charge();
    Pace refill();
    Pace beginAttack();
    Pace countCombo();
    Pace countingCombo();
    Pace countLeaders();
    Pace prepareAttack();
    Pace attack();
    Pace handOutRecovery();
    Pace afterAttack();
    Pace poison();
    Pace beginEnemies();
    Pace enemies(float seconds);
    Pace rewards();
    Pace nextTurn();
    Pace endWave();
    Pace loseDeck();
    Pace swapDeck();
    Pace showVictory();
    Pace lose();

    bool isPast(float time, float seconds); // of the step's timer
    void markStrongDrops();
    bool isAttackStill() const;

    PuzzleMyTeam& team() const;
    PuzzleMyHpBar& bar() const;
    PuzzleEnemyTeam& wave() const;
    UnitManager& board() const;
    PuzzleView& view() const;

    int m_step = START;
    float m_timer = 0;
    float m_flinch = 0;            // until the screen flashes
    UnitGroup m_group;             // the last one deleted
    int m_countedCombo = 0;        // up to which the attack has been counted
    bool m_enemiesEntered = false; // of this wave; their turn's beginning is done with it
    bool m_appearanceSkill = false;
    bool m_turnBegun = false;
    bool m_attackStarted = false;
};
