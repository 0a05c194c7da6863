#pragma once

#include "records/GuestUserData.h"

#include <cstdint>
#include <picojson.h>
#include <string>
#include <vector>

class QNHttpResponseData;

// The player's friends, as the server listed them last.
class FriendList {
public:
    static inline std::vector<GuestUserData> friendlist;

    static void reload(const picojson::object& users);
    static const std::vector<GuestUserData>& getFriendlist() { return friendlist; }
    static void offAllNewFlag();
    static void switchFavoriteUserId(const std::string& userId);
    static void deleteUserId(const std::string& userId);
};

// Who may join a quest: friends and other players, in random order.
class FriendHelpList {
public:
    static inline std::vector<GuestUserData> guestList;

    static void reload(const picojson::object& users);
    static void shuffle();
    static void switchFavoriteUserId(const std::string& userId);
    static void deleteUserId(const std::string& userId);
    static int getJointStruggleCount(); // players who are no friends
    static bool isFrined(const std::string& userId);
    static void deleteFriend(); // all friends
};

// Knows when the two lists must be asked for again.
class FriendListManager {
public:
    static inline int64_t lastReloadTime = 0;       // server clock; 0 never
    static inline int reloadButtonEnableAtTime = 0; // seconds for which the reload button rests

    static void reload(int64_t now, const QNHttpResponseData* reply); // to "load/userfriendlist"
    static bool isUpdate();                                           // true when the lists are too old
    static void timerClear() { lastReloadTime = 0; }
    static void clear();
    static void deleteFriendFromUserID(const std::string& userId);
};
