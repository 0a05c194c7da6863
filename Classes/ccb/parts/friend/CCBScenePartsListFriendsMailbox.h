#pragma once

#include "ccb/parts/friend/MailRows.h"
#include "ccb/parts/friend/RowList.h"
#include "util/Delegating.h"

#include <climits>

class CCBScenePartsListFriendsMailboxDelegate : public ThumbnailSpriteDelegate {
public:
    virtual void pressedListButton(CCBScenePartsListButton* row) = 0;
};

// The mails of one type, or the history of gifts, as CCBSceneFriendsMailbox holds them. Above the notices stands the
// button that takes all their gifts; it reports like a row.
class CCBScenePartsListFriendsMailbox : public RowList, public Delegating<CCBScenePartsListFriendsMailboxDelegate> {
public:
    static constexpr int HISTORY = 4; // beside the types of mail
    static constexpr int ALL_RECEIVE_TAG = INT_MAX;

    static CCBScenePartsListFriendsMailbox* create();
    CCBScenePartsListFriendsMailbox() : RowList(0) {}

    using RowList::reloadContainer;
    void reloadContainer(int type);
    int getCurrentMailListType() const { return m_currentMailListType; }
    int getPreMailListType() const { return m_preMailListType; }

    CCBScenePartsButtonMail* getButtonTag(int tag) const { return child<CCBScenePartsButtonMail>(tag); }
    int getMainIndexForMailID(const std::string& mailId) const; // its row's tag; -1 when it is not shown
    void readMail(int tag);
    void setProtectMail(int tag, int flag);
    void setButtonsTouchEnabled(bool on);

    void pressedListButton(CCBScenePartsListButton* row) override;

protected:
    ThumbnailSpriteDelegate* listener() const override { return m_delegate; }
    void contentMakeData() override;
    void createAllCell() override;

private:
    void createMailRow(int index);
    void createHistoryRow(int index);
    void createAllReceiveButton();
    ThumbnailSprite* createThumbnail(const engine::Dictionary* sender, int index);

    int m_currentMailListType = 0, m_preMailListType = 0;
};
