#pragma once

#include "ccb/obj/battle/PuzzleWidget.h"
#include "engine/node/Label.h"

class CCBPuzzleDamageNumObj;

class CCBPuzzleDamageNumObjDelegate {
public:
    virtual ~CCBPuzzleDamageNumObjDelegate() = default;
    virtual void CCBPazuleDamageNumObjCountUpEnd(CCBPuzzleDamageNumObj* number) {}
};

// A number that counts up smoothly.
class CCBPuzzleDamageNumObj : public PuzzleWidgetOf<CCBPuzzleDamageNumObj> {
public:
    void setNumber(int number);
    void setActionNumber(int number); // at once; reports nothing
    void setActionAddNumber(int added, float seconds);
    void clear();
    void setColor(engine::Colour colour);
    void setPlusShowFlag(bool show) { m_plus = show; }
    engine::BitmapLabel* getBMPFontObj() const { return m_label; }
    void setDelegate(CCBPuzzleDamageNumObjDelegate* delegate) { m_delegate = delegate; }

    void enter() override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void count(float seconds);

    engine::Ref<engine::BitmapLabel> m_label;
    CCBPuzzleDamageNumObjDelegate* m_delegate = nullptr;
    int m_shown = 0, m_start = 0, m_target = 0, m_added = 0;
    float m_elapsed = 0, m_seconds = 0;
    bool m_counting = false; // an addition of 0 counts too
    bool m_plus = false;
};

// The same in the colour of an attribute, with a timeline around it.
class CCBPuzzleDamageAnimObj : public PuzzleWidgetOf<CCBPuzzleDamageAnimObj> {
public:
    void setAttribute(int region); // smaller for a sub-attribute
    void setActionAddNumber(int added);
    void setOut();
    void clear();
    void setColor(engine::Colour colour);
    void setDelegate(CCBPuzzleDamageNumObjDelegate* delegate); // of the number

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    engine::Ref<CCBPuzzleDamageNumObj> m_number;
};
