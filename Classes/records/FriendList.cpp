/*
 * Holds two static lists of users, friends and quest helpers, fills them from one server reply and
 * edits them by user id. FriendListManager::reload() hands each list its part of the reply and
 * notes the time, from which isUpdate() tells when to ask again. A removed friend has to leave
 * both lists, which deleteFriendFromUserID() sees to, while a favourite switch works on one list
 * at a time.
 */
#include "records/FriendList.h"

#include "common/QNCommon.h"
#include "framework/QNHttpResponseData.h"
#include "protocol/Calendar.h"

#include <algorithm>

static auto find(std::vector<GuestUserData>& list, const std::string& userId)
{
    return std::find_if(list.begin(), list.end(), [&](const GuestUserData& user) { return user.userId == userId; });
}

static void switchFavorite(std::vector<GuestUserData>& list, const std::string& userId)
{
    if (const auto user = find(list, userId); user != list.end())
        user->favorite = !user->favorite;
}

static void erase(std::vector<GuestUserData>& list, const std::string& userId)
{
    if (const auto user = find(list, userId); user != list.end())
        list.erase(user);
}

void FriendList::reload(const picojson::object& users)
{
    friendlist.clear();
    QNCommon::parseGuestUserData(friendlist, users);
}

void FriendList::offAllNewFlag()
{
    for (GuestUserData& user : friendlist)
        user.newFriend = 0;
}

void FriendList::switchFavoriteUserId(const std::string& userId)
{
    switchFavorite(friendlist, userId);
}

void FriendList::deleteUserId(const std::string& userId)
{
    erase(friendlist, userId);
}

void FriendHelpList::reload(const picojson::object& users)
{
    guestList.clear();
    QNCommon::parseGuestUserData(guestList, users);
    shuffle();
}

void FriendHelpList::shuffle()
{
    // Swaps each place, from the last down, with one drawn from 0 up to it. The cast to int
    // matters for an empty list: last starts at -1 and the loop does not run, where an unsigned
    // size would wrap round.
    for (int last = static_cast<int>(guestList.size()) - 1; last > 0; --last)
        std::swap(guestList[last], guestList[QNCommon::getRandValueArc4(0, last)]);
}

void FriendHelpList::switchFavoriteUserId(const std::string& userId)
{
    switchFavorite(guestList, userId);
}

void FriendHelpList::deleteUserId(const std::string& userId)
{
    erase(guestList, userId);
}

int FriendHelpList::getJointStruggleCount()
{
    return static_cast<int>(std::count_if(
        guestList.begin(), guestList.end(), [](const GuestUserData& user) { return user.friendType == 0; }));
}

bool FriendHelpList::isFrined(const std::string& userId)
{
    const auto user = find(guestList, userId);
    return user != guestList.end() && user->friendType != 0;
}

void FriendHelpList::deleteFriend()
{
    std::erase_if(guestList, [](const GuestUserData& user) { return user.friendType != 0; });
}

void FriendListManager::reload(int64_t now, const QNHttpResponseData* reply)
{
    lastReloadTime = now;
    picojson::object users;
    // A list whose key is absent from the reply stays as it was.
    if (reply->getObject(users, "userlist"))
        FriendHelpList::reload(users);
    if (reply->getObject(users, "friendlist"))
        FriendList::reload(users);
    reloadButtonEnableAtTime = reply->getIntegerObject("update_interval");
}

bool FriendListManager::isUpdate()
{
    // A time of 0, as at the start and after timerClear(), forces a reload.
    return lastReloadTime == 0 || QNCommon::getServerClock() > lastReloadTime + HOUR;
}

void FriendListManager::clear()
{
    timerClear();
    FriendList::friendlist.clear();
    FriendHelpList::guestList.clear();
}

void FriendListManager::deleteFriendFromUserID(const std::string& userId)
{
    FriendList::deleteUserId(userId);
    // A guest with this id but friendType 0 stays in the list.
    if (FriendHelpList::isFrined(userId))
        FriendHelpList::deleteUserId(userId);
}
