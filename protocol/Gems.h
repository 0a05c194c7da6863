#pragma once

#include <cstdint>

// What is bought with gems, and what brings them.
inline constexpr int CONTINUE_PRICE = 1, REFILL_PRICE = 1, BOX_EXTENSION_PRICE = 1, TEAM_EXTENSION_PRICE = 1;
inline constexpr int FIRST_CLEAR_GEMS = 1, TUTORIAL_GEMS = 3;
inline constexpr int LAST_LESSON_GEMS = TUTORIAL_GEMS + 1; // for the tutorial's second battle

// The "agegroup" that the buyer of gems names, and how many yen it may spend in a month.
enum AgeGroup { AGE_UNKNOWN = 0, AGE_UNDER_16 = 1, AGE_UNDER_20 = 2, AGE_ADULT = 3 };

constexpr int64_t mostYenAMonth(int64_t ageGroup)
{
    return ageGroup == AGE_UNDER_16 ? 5000 : ageGroup == AGE_UNDER_20 ? 20'000 : INT64_MAX;
}
