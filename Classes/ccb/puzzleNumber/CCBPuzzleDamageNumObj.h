#pragma once

#include "ccb/obj/battle/PuzzleWidget.h"
#include "engine/node/Label.h"
#include "util/Delegating.h"

class CCBPuzzleDamageNumObj;

class CCBPuzzleDamageNumObjDelegate {
public:
    virtual ~CCBPuzzleDamageNumObjDelegate() = default;
    virtual void CCBPazuleDamageNumObjCountUpEnd(CCBPuzzleDamageNumObj* number) {}
};

// A number that counts up smoothly.
class CCBPuzzleDamageNumObj : public PuzzleWidgetOf<CCBPuzzleDamageNumObj>,
                              public Delegating<CCBPuzzleDamageNumObjDelegate> {
public:
    void setNumber(int number);                        // only the text
    void setActionNumber(int number);                  // at once; reports nothing
    void setActionAddNumber(int added, float seconds); // to where the last count was going; an addition of 0 counts too
    void clear();
    void setColor(engine::Colour colour) { m_label->setColor(colour); }
    void setFirstLabel(std::string text) { m_first = std::move(text); }
    void setLastLabel(std::string text) { m_last = std::move(text); }
    void setPlusShowFlag(bool show) { m_plus = show; }
    engine::BitmapLabel* getBMPFontObj() const { return m_label; }

    void update(float seconds) override; // only while it counts

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<engine::BitmapLabel> m_label;
    std::string m_first, m_last; // around the digits
    int m_start = 0, m_target = 0;
    float m_elapsed = 0, m_seconds = 0;
    bool m_plus = false;
};

// The same in the colour of an attribute, with a timeline around it.
class CCBPuzzleDamageAnimObj : public PuzzleWidgetOf<CCBPuzzleDamageAnimObj> {
public:
    void setNumber(int number) { m_number->setNumber(number); }
    void setColor(engine::Colour colour) { m_number->setColor(colour); }
    void clear() { m_number->clear(); }
    void setAttribute(int region); // smaller for a sub-attribute
    void setActionAddNumber(int added);
    void setOut();
    void setDelegate(CCBPuzzleDamageNumObjDelegate* delegate) { m_number->setDelegate(delegate); }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<CCBPuzzleDamageNumObj> m_number;
};
