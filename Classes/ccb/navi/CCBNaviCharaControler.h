#pragma once

#include "ccb/navi/NaviWindow.h"
#include "util/Delegating.h"

#include <string>

class CCBNaviCharaControler;
class CCBNaviCharactor;
class DialogObj;
class DialogObjDelegate;

class CCBNaviCharaControlerDelegate {
public:
    virtual ~CCBNaviCharaControlerDelegate() = default;
    virtual void completeNaviCharaControlerClose(CCBNaviCharaControler* sender) {}
};

// The navigator with a message. A screen makes it once, shows a message after the other as the OK button reports, and
// closes it.
class CCBNaviCharaControler : public NaviWindow, public Delegating<CCBNaviCharaControlerDelegate> {
public:
    static CCBNaviCharaControler* create();
    // Hidden until open(). Null when the layout is missing. The dialog may be null.
    static CCBNaviCharaControler* naviWithFrameNode(
        engine::Node* parent, DialogObj* dialog, int face, bool showBackground);
    // With a text and an OK button, which reports this name to the delegate.
    static CCBNaviCharaControler* tutorialNaviWithFrameNode(
        engine::Node* parent, DialogObjDelegate* delegate, const std::string& buttonName);

    // Opens the navigator, or changes the message in place. The key tells the screen which message shows.
    void setMessage(const std::string& text, int face, int messageKey);
    int getMessageKey() const { return m_messageKey; } // -1 before the first
    void setFaceType(int face);
    void setBgNodeVisible(bool visible);
    void standAt(float y); // of her message's middle, which is otherwise the screen's
    void open() override;

    virtual engine::Node* getCcbBgNode() const { return m_ccbBgNode; }
    virtual void setCcbBgNode(engine::Node* node) { m_ccbBgNode = node; }

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void hasClosed() override;

private:
    engine::Ref<engine::Node> m_ccbDialogNode, m_ccbCharacterNode, m_ccbBgNode;
    engine::Ref<DialogObj> m_dialog;
    engine::Ref<CCBNaviCharactor> m_character;
    int m_messageKey = -1;
};
