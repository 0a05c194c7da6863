#pragma once

#include "ccb/parts/friend/CCBScenePartsListFriendList.h"

using CCBScenePartsListFriendsSendMailDelegate = CCBScenePartsListFriendListDelegate;

// The friends as addressees: none is marked as new, and a second note says what a letter should not hold.
class CCBScenePartsListFriendsSendMail : public CCBScenePartsListFriendList {
public:
    static CCBScenePartsListFriendsSendMail* create();

protected:
    void createAllCell() override;
    void fillRow(CCBScenePartsButtonFriend& row, const engine::Dictionary& player) override;
};
