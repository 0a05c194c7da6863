#pragma once

#include "ccb/dialog/DialogObjDelegate.h"
#include "engine/input/Layer.h"

class DialogObj;
class QNHttpResponseData;

class CCBScenePartsListInviteDelegate {
public:
    virtual ~CCBScenePartsListInviteDelegate() = default;
    virtual void pressedLineButton() = 0;
    virtual void pressedTwitterButton() = 0;
};

// The page of the invitation screen: the player's code, what it brings, and two buttons to share it.
class CCBScenePartsListInvite : public engine::Layer, public DialogObjDelegate {
public:
    static CCBScenePartsListInvite* create();

    void setDelegate(CCBScenePartsListInviteDelegate* delegate) { m_delegate = delegate; }
    CCBScenePartsListInviteDelegate* getDelegate() const { return m_delegate; }
    void makeContent(const QNHttpResponseData* reply); // of "campaign/publish_invite_code"

    void pressedDialogButtonName(std::string name) override;

private:
    CCBScenePartsListInviteDelegate* m_delegate = nullptr;
    DialogObj* m_dialog = nullptr; // a child
};
