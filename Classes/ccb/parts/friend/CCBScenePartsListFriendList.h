#pragma once

#include "ccb/parts/friend/PlayerList.h"

class CCBScenePartsListFriendListDelegate : public ThumbnailSpriteDelegate {
public:
    virtual void selectFriendList(CCBScenePartsListButton* row) = 0;
};

// The friends of FriendList, with their last play and a mark on the new ones.
class CCBScenePartsListFriendList : public PlayerList {
public:
    static CCBScenePartsListFriendList* create();
    CCBScenePartsListFriendList();

    void setDelegate(CCBScenePartsListFriendListDelegate* delegate) { m_delegate = delegate; }
    CCBScenePartsListFriendListDelegate* getDelegate() const { return m_delegate; }

    void pressedListButton(CCBScenePartsListButton* row) override;
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;

protected:
    void contentMakeData() override;
    void fillRow(CCBScenePartsButtonFriend& row, const engine::Dictionary& player) override;

private:
    CCBScenePartsListFriendListDelegate* m_delegate = nullptr;
};
