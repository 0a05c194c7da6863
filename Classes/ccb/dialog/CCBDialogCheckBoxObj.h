#pragma once

#include "ccb/dialog/DialogControlObj.h"
#include "engine/node/Sprite.h"

class CCBDialogCheckBoxObj;

class CCBDialogCheckBoxObjDelegate {
public:
    virtual ~CCBDialogCheckBoxObjDelegate() = default;
    virtual void pressedDialogCheckBox(CCBDialogCheckBoxObj* box) = 0; // its state has changed already
};

// A check box of a dialog. It is ticked while its check mark shows.
class CCBDialogCheckBoxObj : public DialogControlObj {
public:
    static CCBDialogCheckBoxObj* create();
    static CCBDialogCheckBoxObj* readObjFile(const std::string& file); // null when the layout is missing

    void setDelegate(CCBDialogCheckBoxObjDelegate* delegate) { m_delegate = delegate; }
    CCBDialogCheckBoxObjDelegate* getDelegate() const { return m_delegate; }

    void setCheck(bool on) { m_ccbCheckMark->setVisible(on); }
    bool getChack() const { return m_ccbCheckMark->isVisible(); }
    engine::Rect getCheckBoxRect() const { return {m_ccbBoxNode->position(), m_ccbBoxNode->contentSize()}; }
    void setDisenable(bool disabled);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedButton(engine::Object* sender, unsigned event);

    CCBDialogCheckBoxObjDelegate* m_delegate = nullptr;
    engine::Ref<engine::Sprite> m_ccbCheckMark;
    engine::Ref<engine::Node> m_ccbBoxNode;
};
