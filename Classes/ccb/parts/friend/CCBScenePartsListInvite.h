#pragma once

#include "ccb/dialog/DialogObjDelegate.h"
#include "engine/input/Layer.h"
#include "util/Delegating.h"

class DialogObj;
class QNHttpResponseData;

class CCBScenePartsListInviteDelegate {
public:
    virtual ~CCBScenePartsListInviteDelegate() = default;
    virtual void pressedLineButton() = 0;
    virtual void pressedTwitterButton() = 0;
};

// The page of the invitation screen: the player's code, what it brings, and two buttons to share it.
class CCBScenePartsListInvite : public engine::Layer,
                                public DialogObjDelegate,
                                public Delegating<CCBScenePartsListInviteDelegate> {
public:
    static CCBScenePartsListInvite* create();

    void makeContent(const QNHttpResponseData* reply); // of "campaign/publish_invite_code"

    void pressedDialogButtonName(std::string name) override;

private:
    DialogObj* m_dialog = nullptr; // a child
};
