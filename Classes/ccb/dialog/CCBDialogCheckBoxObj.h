#pragma once

#include "ccb/dialog/DialogControlObj.h"
#include "engine/node/Sprite.h"
#include "util/Delegating.h"

class CCBDialogCheckBoxObj;

class CCBDialogCheckBoxObjDelegate {
public:
    virtual ~CCBDialogCheckBoxObjDelegate() = default;
    virtual void pressedDialogCheckBox(CCBDialogCheckBoxObj* box) = 0; // its state has changed already
};

// A check box of a dialog. It is ticked while its check mark shows.
class CCBDialogCheckBoxObj : public DialogControlObj, public Delegating<CCBDialogCheckBoxObjDelegate> {
public:
    static CCBDialogCheckBoxObj* create();
    static CCBDialogCheckBoxObj* readObjFile(const std::string& file); // null when the layout is missing

    void setCheck(bool on) { m_ccbCheckMark->setVisible(on); }
    bool getChack() const { return m_ccbCheckMark->isVisible(); }
    engine::Rect getCheckBoxRect() const { return {m_ccbBoxNode->position(), m_ccbBoxNode->contentSize()}; }
    void setDisenable(bool disabled);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedButton(engine::Object* sender, unsigned event);

    engine::Ref<engine::Sprite> m_ccbCheckMark;
    engine::Ref<engine::Node> m_ccbBoxNode;
};
