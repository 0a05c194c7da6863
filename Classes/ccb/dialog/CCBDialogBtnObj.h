#pragma once

#include "ccb/dialog/DialogControlObj.h"
#include "util/Delegating.h"

class CCBDialogBtnObj;

class CCBDialogBtnObjDelegate {
public:
    virtual ~CCBDialogBtnObjDelegate() = default;
    virtual void pressedDialogButton(CCBDialogBtnObj* button) = 0;
};

// A button of a dialog, read from one of its layouts.
class CCBDialogBtnObj : public DialogControlObj, public Delegating<CCBDialogBtnObjDelegate> {
public:
    static CCBDialogBtnObj* create();
    static CCBDialogBtnObj* readObjFile(const std::string& file); // null when the layout is missing

    virtual engine::BitmapLabel* getCcbLabelObj() const { return m_ccbLabelObj; }
    virtual void setCcbLabelObj(engine::BitmapLabel* label) { m_ccbLabelObj = label; }
    void setAddChildObj(engine::Node* badge) { addChild(badge); }

    void setDisenable(bool disabled);
    // Marks the choice in force: white, highlighted and not pressable; the other choice is grey and pressable.
    void setDisenableColorReverse(bool reverse);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedButton(engine::Object* sender, unsigned event);
};
