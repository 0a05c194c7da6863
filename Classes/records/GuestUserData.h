#pragma once

#include "save/SaveData.h"

#include <cstdint>
#include <string>

// A friend, a helper for a quest, or a player found by a search. Times are seconds since 1970.
struct GuestUserData {
    std::string userId;
    std::string name;
    int region = 0;
    int friendType = 0; // 0: not a friend
    int rank = 0;
    int favorite = 0;
    SaveCharacterData leader{.serialid = {}};
    int64_t friendActive = 0; // last seen
    int64_t registerTime = 0;
    int64_t finishTime = 0;
    int point = 0;
    int friendCount = 0;
    int friendMax = 0;
    int newFriend = 0;
};
