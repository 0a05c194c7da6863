#pragma once

// A number on the screen that runs after an integer of the game. The owner binds it with init(), calls update() once a
// frame and draws getValueDraw().
class CntValue {
public:
    virtual ~CntValue() = default;

    virtual void init(const int* watched, float moveTime); // seconds; 0 jumps
    virtual bool update(float seconds);                    // false while the number rests
    virtual const int* getValueP() const { return m_watched; }
    virtual void setValueP(const int* watched) { m_watched = watched; }
    virtual int getValueDraw() const { return m_shown; }
    virtual void setValueDraw(int value) { m_shown = value; }
    virtual int getValueStartDraw() const { return m_start; }
    virtual void setValueStartDraw(int value) { m_start = value; }
    virtual int getValueTarget() const { return m_target; }
    virtual void setValueTarget(int value) { m_target = value; }
    virtual float getTime() const { return m_elapsed; }
    virtual void setTime(float seconds) { m_elapsed = seconds; }
    virtual float getMoveTime() const { return m_moveTime; }
    virtual void setMoveTime(float seconds) { m_moveTime = seconds; }

protected:
    void moveTo(int target); // from what is shown now
    bool step(float seconds);

private:
    const int* m_watched = nullptr; // the owner's
    int m_shown = 0;
    int m_start = 0;
    int m_target = 0;
    float m_elapsed = 0;
    float m_moveTime = 0;
};

// Shows a multiple of the integer. A change during a move holds the number for a moment before it moves on.
class CntValueScale : public CntValue {
public:
    using CntValue::init;
    void init(const int* watched, float moveTime, int scale);
    void resetTarget() { m_reread = true; } // the next update begins a new move
    bool update(float seconds) override;

private:
    int m_scale = 1;
    bool m_reread = false;
    float m_hold = 0;
    int m_changes = 0; // moves begun since the number last rested
};

// Moves longer or shorter with the size of the change.
class CntChangeValue : public CntValue {
public:
    using CntValue::init;
    void init(const int* watched, int lowBound, float timeAtLow, int highBound, float timeAtHigh);
    bool update(float seconds) override;

private:
    int m_lowBound = 0, m_highBound = 0;
    float m_timeAtLow = 0, m_timeAtHigh = 0;
};
