#pragma once

#include "protocol/Calendar.h"

// What a countdown shows: a unit that has begun counts as a whole one, and one that has ended shows 0 minutes.
struct RemainingTime {
    int number;
    const char* unit;
};

inline RemainingTime remainingTime(int64_t seconds)
{
    if (seconds <= 0)
        return {0, "分"};
    if (seconds < HOUR)
        return {static_cast<int>(seconds / MINUTE + 1), "分"};
    if (seconds < DAY)
        return {static_cast<int>(seconds / HOUR + 1), "時間"};
    return {static_cast<int>(seconds / DAY + 1), "日"};
}
