/*
 * Turns each friend of FriendList into an entry and shows it with its last play and its mark if
 * new, leaving no one out.
 */
#include "ccb/parts/friend/CCBScenePartsListFriendList.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "common/QNCommon.h"
#include "records/FriendList.h"
#include "util/CCTime_t.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListFriendList);

CCBScenePartsListFriendList::CCBScenePartsListFriendList()
    : PlayerList(134, "※通信のタイミングによって、援軍選択と\n内容が異なる場合があります。")
{}

void CCBScenePartsListFriendList::contentMakeData()
{
    for (const GuestUserData& user : FriendList::friendlist)
        addEntry(QNCommon::convertGuestUserData(user));
}

void CCBScenePartsListFriendList::fillRow(CCBScenePartsButtonFriend& row, const Dictionary& player)
{
    row.setNew(player.integer("newfriend") != 0);
    // Reads the stored time when the row is filled; nothing here renews it afterwards.
    row.setLastPlayTime(player.get<CCTime_t>("friend_active")->value());
}

void CCBScenePartsListFriendList::pressedListButton(CCBScenePartsListButton* row)
{
    if (m_delegate)
        m_delegate->selectFriendList(row);
}
