/*
 * Adapts the friend list for writing letters: the base builds everything first, then these
 * overrides add to it or undo a mark.
 */
#include "ccb/parts/friend/CCBScenePartsListFriendsSendMail.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"

LAYOUT_CLASS(CCBScenePartsListFriendsSendMail);

void CCBScenePartsListFriendsSendMail::createAllCell()
{
    CCBScenePartsListFriendList::createAllCell();
    // Negative, so 22 points below the next row's place.
    addNote("※個人情報や、公序良俗に反したコメントの\n書き込みはお控えください｡", -22);
}

void CCBScenePartsListFriendsSendMail::fillRow(CCBScenePartsButtonFriend& row, const engine::Dictionary& player)
{
    CCBScenePartsListFriendList::fillRow(row, player);
    row.setNew(false);
}
