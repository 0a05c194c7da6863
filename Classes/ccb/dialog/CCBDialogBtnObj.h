#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"

#include <string>

class CCBDialogBtnObj;

class CCBDialogBtnObjDelegate {
public:
    virtual ~CCBDialogBtnObjDelegate() = default;
    virtual void pressedDialogButton(CCBDialogBtnObj* button) = 0;
};

// A button of a dialog, read from one of its layouts.
class CCBDialogBtnObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBDialogBtnObj* create();
    static CCBDialogBtnObj* readObjFile(const std::string& file); // null when the layout is missing

    void setDelegate(CCBDialogBtnObjDelegate* delegate) { m_delegate = delegate; }
    CCBDialogBtnObjDelegate* getDelegate() const { return m_delegate; }
    const std::string& getName() const { return m_name; }
    void setName(std::string name) { m_name = std::move(name); }

    void setString(const std::string& text);
    void setStringColor(engine::Colour colour);
    void setFontScale(float scale);
    void setAddChildObj(engine::Node* badge);
    engine::Button* getButtonObj() const { return m_ccbButtonObj; }
    virtual engine::BitmapLabel* getCcbLabelObj() const { return m_ccbLabelObj; }
    virtual void setCcbLabelObj(engine::BitmapLabel* label) { m_ccbLabelObj = label; }

    void setDisenable(bool disabled);
    // Marks the choice in force: white, highlighted and not pressable; the other choice is grey and pressable.
    void setDisenableColorReverse(bool reverse);
    void setFadeTo(int from, int to, float seconds);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedButton(engine::Object* sender, unsigned event);

    CCBDialogBtnObjDelegate* m_delegate = nullptr;
    engine::Ref<engine::Button> m_ccbButtonObj;
    engine::Ref<engine::BitmapLabel> m_ccbLabelObj;
    std::string m_name;
};
