#pragma once

#include "ccb/obj/base/CountRun.h"
#include "engine/node/Sprite.h"
#include "util/Delegating.h"

class CCBGaugeBarObj;

class CCBGaugeBarObjDelegate {
public:
    virtual ~CCBGaugeBarObjDelegate() = default;
    virtual void CCBGaugeBarObjCountUpEnd(CCBGaugeBarObj* sender) {} // it may start the next run
};

// A bar whose width shows a percentage, at once or running to it.
class CCBGaugeBarObj : public engine::Sprite, public Delegating<CCBGaugeBarObjDelegate> {
public:
    static CCBGaugeBarObj* create();

    void setActionToPercent(int target, float seconds); // from the last target, also during a run
    void setActionAddPercent(int add, float seconds) { setActionToPercent(m_count.target + add, seconds); }
    void setActionPercent(int percent); // at once
    void setPercent(int percent);       // 100 at most
    void clear();

    virtual int getNPercent() const { return m_count.shown; }
    virtual void setNPercent(int percent) { m_count.shown = percent; } // draws nothing

    void enter() override;

private:
    void countUp(float seconds);

    CountRun m_count;
};
