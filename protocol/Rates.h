#pragma once

// 100 % of the chances and rates in the world's tables.
inline constexpr int FULL_RATE = 100'000;
