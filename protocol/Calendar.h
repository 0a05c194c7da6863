#pragma once

#include <cstdint>

// In seconds, as the server's clock counts.
inline constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
inline constexpr int64_t JAPAN = 9 * HOUR;           // ahead of UTC
inline constexpr int64_t GAME_DAY_BEGINS = 4 * HOUR; // in Japan

constexpr int64_t gameDay(int64_t time)
{
    return (time + JAPAN - GAME_DAY_BEGINS) / DAY;
}

inline constexpr int SUNDAY = 0, SATURDAY = 6;

constexpr int weekdayInJapan(int64_t time)
{
    return static_cast<int>(((time + JAPAN) / DAY + 4) % 7); // 1970 began on a Thursday
}

// The days of a quest or a campaign, as the world's tables number them. 1 to 6 are Monday to Saturday.
enum OpenDays { EVERY_DAY = 0, SUNDAYS = 7, WEEKENDS = 8 };

constexpr bool isOpenOn(int weekday, int64_t days)
{
    switch (days) {
    case EVERY_DAY:
        return true;
    case SUNDAYS:
        return weekday == SUNDAY;
    case WEEKENDS:
        return weekday == SUNDAY || weekday == SATURDAY;
    default:
        return weekday == days;
    }
}
