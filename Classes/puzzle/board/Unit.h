#pragma once

#include "engine/layout/LayoutHooks.h"
#include "engine/math/Geometry.h"
#include "puzzle/board/UnitTile.h"
#include "puzzle/view/figure/UnitFigure.h"

class UnitManager;

// One drop of the board. The one under the finger changes places with every drop that it passes.
//
// One drag runs at a time on the whole board; the static members tell of it.
class Unit : public engine::TimelineListener {
public:
    enum State {
        IDLE = 0,
        HELD = 1,
        SWAPPING = 2,
        FALLING = 3,
        FLASHING = 4, // before it is deleted
        CHANGING = 7, // its colour, by a skill
        CHANGED = 8,  // the new colour is due
    };

    Unit(UnitManager& board, int colour, UnitTile tile);
    ~Unit() override;
    Unit(const Unit&) = delete;
    Unit& operator=(const Unit&) = delete;

    int getColor() const { return m_colour; } // UNIT_NONE while it is off the board
    UnitTile getTile() const { return m_tile; }
    State getState() const { return m_state; }
    bool isOnBoard() const { return m_colour != UNIT_NONE; }
    UnitTile getTargetTile() const { return m_swapTarget; } // where a running swap ends
    bool isSwapping() const { return m_state == SWAPPING; }

    void changeUnitColor(int colour);              // at once
    void changeIn(int colour);                     // with the end of its animation
    void unitChangeForUnitChangeSkill(int colour); // with its animation
    void setEnhanceStatus(bool enhanced);
    void clearEnhance() { m_enhanced = false; } // so that the next status starts its animation again
    void setPersonalTouchEnable(bool able) { m_touchable = able; }
    void setIsUnitChange(bool changed) { m_changedBySkill = changed; } // by the running one
    bool getIsUnitChange() const { return m_changedBySkill; }
    void setIsBannedRecover(bool banned, bool withMarker = false);
    bool getIsBannedRecover() const { return m_banned; }

    // The finger, in points of the board's layer. Moves and the end go to the dragged drop, whoever got them.
    void touchBegin(engine::Point finger);
    static void touchMove(engine::Point finger);
    static void touchEnd(engine::Point finger);
    void touchEndProcess(); // ends its drag, also when the time is up

    void initDelete();
    void initFallWithTilePos(UnitTile to, float seconds);
    void addNewFallUnit(UnitTile from, UnitTile to, int colour, float seconds, bool enhanced);
    void setTile(UnitTile tile) { m_tile = tile; }      // counts there while it still falls
    void initFall(bool runWaitTimeline, float seconds); // onto its own tile, as the board of a new battle
    void screenOut();                                   // the body falls off, the drop is free

    void setWaitAnimation();
    void setWalkAnimation();
    void setSurpriseAnimation();
    void setGameClearAnim(int number); // below 0: any
    void gameOverFall();
    void setVisible(bool visible);

    void myUpdate(float seconds);
    void completedAnimationSequenceNamed(std::string_view timeline) override;

    // The drag
    static void initStaticParam(); // none runs, none is allowed
    static void setTouchAbleFlag(bool able) { m_touchAbleFlag = able; }
    static bool getTouchAbleFlag() { return m_touchAbleFlag; }
    static bool getTouchStartFlag() { return m_touchStartUnit; }
    static Unit* getTouchStartUnit() { return m_touchStartUnit; }
    static int getTouchUnitColor() { return m_touchStartUnit ? m_touchStartUnit->m_colour : UNIT_NONE; }
    static UnitTile getTouchEndTilePos() { return m_touchEndTilePos; } // of the last one
    static void setTouchOneActionEnd(bool ended) { m_touchOneActionEnd = ended; }
    static bool getTouchOneActionEnd() { return m_touchOneActionEnd; }  // one that moved has ended
    static void setTouchFree(bool free) { m_touchFree = free; }         // as often as the player likes, without a timer
    static void setOneTileMove(bool single) { m_oneTileMove = single; } // no jumps, no diagonals
    static void setLightCCBMode(bool light) { m_lightCCBMode = light; } // fewer animations
    static bool getLightCCBMode() { return m_lightCCBMode; }

    static engine::Point centreOf(UnitTile tile); // in the board's layer
    static engine::Point getUnitOffset();         // of the board's lower left corner

private:
    void touchMoveProcess(engine::Point finger);
    void changePlaces(UnitTile way); // with the drop next to it
    void startSwap(UnitTile target, bool dragged);
    void updateSwap();
    void finishSwap();
    void startFall(engine::Point from, UnitTile to, float seconds);
    void updateFall(float seconds);
    void settle();
    void leaveBoard();
    void playVariant(const char* format, int count);

    UnitManager& m_board;
    engine::Ref<UnitFigure> m_figure;
    int m_colour;
    UnitTile m_tile;
    State m_state = IDLE;
    bool m_touchable = true;
    bool m_enhanced = false;
    bool m_banned = false;

    // The drag
    UnitTile m_lastTouchTile; // the finger's
    bool m_moved = false;     // off its first tile

    // A swap
    UnitTile m_swapTarget;
    int m_swapAngle = 0; // degrees of its half circle
    bool m_swapDragged = false;

    // A fall
    engine::Point m_fallFrom;
    UnitTile m_fallTo;
    float m_fallElapsed = 0, m_fallSeconds = 0;
    int m_fallDelay = 0; // frames
    bool m_waitAfterFall = false;

    bool m_flashed = false;         // deletion: the flash is over
    int m_changeColour = UNIT_NONE; // of a skill
    bool m_changedBySkill = false;

    static inline bool m_touchAbleFlag = false, m_touchOneActionEnd = false, m_touchFree = false;
    static inline bool m_oneTileMove = false, m_lightCCBMode = false;
    static inline Unit* m_touchStartUnit = nullptr; // kept by its board
    static inline UnitTile m_touchEndTilePos;
};
