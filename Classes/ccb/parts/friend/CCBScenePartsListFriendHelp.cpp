/*
 * Lists who can help in the next battle and keeps the friends' countdowns running.
 * contentMakeData() filters the guests into dictionaries, fillRow() dresses each row from its
 * dictionary, and myUpdate() later reads the same dictionaries again to renew the countdowns.
 * Touch is held in the list and copied to the buttons.
 */
#include "ccb/parts/friend/CCBScenePartsListFriendHelp.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/friend/CCBScenePartsButtonFriend.h"
#include "ccb/scene/quest/CCBSceneQuestFriendHelp.h"
#include "common/QNCommon.h"
#include "records/DungeonSelect.h"
#include "records/FriendList.h"
#include "util/CCTime_t.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListFriendHelp);

CCBScenePartsListFriendHelp::CCBScenePartsListFriendHelp()
    : PlayerList(110, "※通信のタイミングによって、フレンドリストと\n内容が異なる場合があります。")
{}

static bool helpsAnotherTeam(const GuestUserData& user)
{
    return CCBSceneQuestFriendHelp::g_bMatchLessFlag
           && DungeonSelect::isMatchLessOtherTeam(CCBSceneQuestFriendHelp::g_nTeamIndex, user.userId);
}

void CCBScenePartsListFriendHelp::contentMakeData()
{
    static constexpr int MOST_GUESTS = 5;

    const int64_t now = QNCommon::getServerClock();
    int guests = 0;
    for (const GuestUserData& user : FriendHelpList::guestList) {
        const bool isFriend = user.friendType != 0;
        // A friend is left out once the finish time has passed, while one that ends right now
        // still counts. Guests stop at five, but the loop goes on, since friends may follow.
        if ((isFriend ? user.finishTime < now : guests == MOST_GUESTS) || helpsAnotherTeam(user))
            continue;
        // Counted only after the checks above, so a guest busy with another team uses up no place:
        // of seven guests whose second is busy, the first and the third to sixth are listed.
        guests += !isFriend;
        Dictionary* const helper = addEntry(QNCommon::convertGuestUserData(user));
        helper->set("friend", user.friendType);
        helper->set("friendpt", user.point);
    }
}

static void showCountdown(CCBScenePartsButtonFriend& row, const Dictionary& helper)
{
    if (helper.integer("friend") != 0)
        row.setFinishTime(helper.get<CCTime_t>("finish_time")->value());
}

void CCBScenePartsListFriendHelp::fillRow(CCBScenePartsButtonFriend& row, const Dictionary& helper)
{
    row.setHelperMarks(helper.integer("friend") != 0, helper.integer("friendpt") != 0);
    row.m_ccbButton->setTouchEnabled(isTouchEnabled());
    showCountdown(row, helper);
}

void CCBScenePartsListFriendHelp::myUpdate(float)
{
    const int64_t now = QNCommon::getServerClock();
    // Stores the new second and compares the old one, so the labels are rewritten only when the
    // server's clock has moved, not on each call.
    if (std::exchange(m_shownTime, now) == now)
        return;
    for (CCBScenePartsButtonFriend* const row : rows<CCBScenePartsButtonFriend>())
        showCountdown(*row, *row->getUserInfo());
}

void CCBScenePartsListFriendHelp::setDebug(bool)
{
    for (CCBScenePartsButtonFriend* const row : rows<CCBScenePartsButtonFriend>())
        row->setVisible(m_isDebug || row->tag() < 7);
    m_isDebug = !m_isDebug;
}

void CCBScenePartsListFriendHelp::setTouchEnabled(bool on)
{
    PlayerList::setTouchEnabled(on);
    setButtonsTouchEnabled(on);
}

void CCBScenePartsListFriendHelp::pressedListButton(CCBScenePartsListButton* row)
{
    // listener() is null while touch is off or no delegate is set, so this one test covers both.
    if (listener())
        m_delegate->selectFriendHelp(row->getUserInfo(), row->getUserTag());
}
