#pragma once

#include <cstdint>

// In seconds, as the server's clock counts.
inline constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
inline constexpr int64_t JAPAN = 9 * HOUR; // ahead of UTC
