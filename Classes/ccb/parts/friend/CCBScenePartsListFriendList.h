#pragma once

#include "ccb/parts/friend/PlayerList.h"
#include "util/Delegating.h"

class CCBScenePartsListFriendListDelegate : public ThumbnailSpriteDelegate {
public:
    virtual void selectFriendList(CCBScenePartsListButton* row) = 0;
};

// The friends of FriendList, with their last play and a mark on the new ones.
class CCBScenePartsListFriendList : public PlayerList, public Delegating<CCBScenePartsListFriendListDelegate> {
public:
    static CCBScenePartsListFriendList* create();
    CCBScenePartsListFriendList();

    void pressedListButton(CCBScenePartsListButton* row) override;

protected:
    ThumbnailSpriteDelegate* listener() const override { return m_delegate; }
    void contentMakeData() override;
    void fillRow(CCBScenePartsButtonFriend& row, const engine::Dictionary& player) override;
};
