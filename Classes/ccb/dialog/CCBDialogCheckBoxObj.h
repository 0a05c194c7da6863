#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Label.h"
#include "engine/ui/Button.h"

#include <string>

class CCBDialogCheckBoxObj;

class CCBDialogCheckBoxObjDelegate {
public:
    virtual ~CCBDialogCheckBoxObjDelegate() = default;
    virtual void pressedDialogCheckBox(CCBDialogCheckBoxObj* box) = 0; // its state has changed already
};

// A check box of a dialog. It is ticked while its check mark shows.
class CCBDialogCheckBoxObj : public engine::Node, public engine::LayoutBound {
public:
    static CCBDialogCheckBoxObj* create();
    static CCBDialogCheckBoxObj* readObjFile(const std::string& file); // null when the layout is missing

    void setDelegate(CCBDialogCheckBoxObjDelegate* delegate) { m_delegate = delegate; }
    CCBDialogCheckBoxObjDelegate* getDelegate() const { return m_delegate; }
    const std::string& getName() const { return m_name; }
    void setName(std::string name) { m_name = std::move(name); }

    void setCheck(bool on);
    bool getChack() const;
    engine::Rect getCheckBoxRect() const;

    void setString(const std::string& text);
    void setStringColor(engine::Colour colour);
    void setFontScale(float scale);
    engine::Button* getButtonObj() const { return m_ccbButtonObj; }
    void setDisenable(bool disabled);
    void setFadeTo(int from, int to, float seconds);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedButton(engine::Object* sender, unsigned event);

    CCBDialogCheckBoxObjDelegate* m_delegate = nullptr;
    engine::Ref<engine::Button> m_ccbButtonObj;
    engine::Ref<engine::Sprite> m_ccbCheckMark;
    engine::Ref<engine::Node> m_ccbBoxNode;
    engine::Ref<engine::BitmapLabel> m_ccbLabelObj;
    std::string m_name;
};
