#pragma once

#include "ccb/obj/base/CountRun.h"
#include "engine/node/Label.h"
#include "util/Delegating.h"

#include <string>

class CCBCountNumObj;

class CCBCountNumObjDelegate {
public:
    virtual ~CCBCountNumObjDelegate() = default;
    virtual void CCBCountUpNumObjCountUpEnd(CCBCountNumObj* sender) {} // it may start the next count
};

// A number that counts up in a given time, with words around it and a ticking sound.
class CCBCountNumObj : public engine::BitmapLabel, public Delegating<CCBCountNumObjDelegate> {
public:
    enum CountNumFormatType { FORMAT_PLAIN = 0, FORMAT_THOUSANDS = 1 };

    static CCBCountNumObj* create();

    void setActionAddNumber(int add, float seconds); // from the last target, also while a count runs
    void setActionNumber(int number);                // at once
    void setNumber(int number);
    void clear();

    void setFormatType(CountNumFormatType type);
    void setFirstLabel(const std::string& text) { m_firstLabel = text; }
    void setLastLabel(const std::string& text) { m_lastLabel = text; }
    void setCountSe(const std::string& name) { m_countSe = name; }
    void setCountSeFl(bool on) { m_countSeOn = on; }

    // The state itself; the setters draw nothing.
    virtual int getNNumber() const { return m_count.shown; }
    virtual void setNNumber(int number) { m_count.shown = number; }
    virtual int getNStartNum() const { return m_count.start; }
    virtual void setNStartNum(int number) { m_count.start = number; }
    virtual int getNAddNum() const { return m_count.added; }
    virtual void setNAddNum(int number) { m_count.added = number; }

    void enter() override;
    void exit() override; // forgets the delegate

private:
    void countUp(float seconds);
    void tick(float seconds);

    CountRun m_count;
    CountNumFormatType m_format = FORMAT_PLAIN;
    std::string m_firstLabel, m_lastLabel;
    std::string m_countSe = "se/se_01003";
    bool m_countSeOn = false;
    float m_untilTick = 0; // seconds
};
