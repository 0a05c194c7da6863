#pragma once

#include "ccb/parts/friend/PlayerList.h"
#include "util/Delegating.h"

class CCBScenePartsListFriendHelpDelegate : public ThumbnailSpriteDelegate {
public:
    virtual void selectFriendHelp(engine::Dictionary* helper, int tag) = 0;
};

// Who may join the next battle: the friends of FriendHelpList whose help is still open, and five guests. Each is a
// dictionary as DungeonSelect takes it. Nothing is reported while its touch is off.
class CCBScenePartsListFriendHelp : public PlayerList, public Delegating<CCBScenePartsListFriendHelpDelegate> {
public:
    static CCBScenePartsListFriendHelp* create();
    CCBScenePartsListFriendHelp();

    void setTouchEnabled(bool on) override;
    void myUpdate(float seconds); // the friends' countdowns
    void setDebug(bool);          // shows seven rows, and the next time all

    void pressedListButton(CCBScenePartsListButton* row) override;

protected:
    ThumbnailSpriteDelegate* listener() const override { return isTouchEnabled() ? m_delegate : nullptr; }
    void contentMakeData() override;
    void fillRow(CCBScenePartsButtonFriend& row, const engine::Dictionary& helper) override;

private:
    int64_t m_shownTime = 0; // of the server's clock, that the countdowns stand at
    bool m_isDebug = false;
};
