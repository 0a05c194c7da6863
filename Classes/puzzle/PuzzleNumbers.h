#pragma once

#include "protocol/Rates.h"

#include <cstdint>

// Rules that turn up in many numbers of the battle. Their precision decides the last point, so it is part of them.

// A part of a value
constexpr int rateOf(int64_t value, int64_t rate)
{
    return static_cast<int>(value * rate / FULL_RATE);
}

// One more when the first decimal is not 0. Who uses the value cuts the decimals off.
template <class Real>
constexpr Real raiseByDecimal(Real value)
{
    return static_cast<int64_t>(value * 10) % 10 > 0 ? value + 1 : value;
}

// A quarter more for each combo after the first.
constexpr float comboRate(int combo)
{
    return static_cast<float>(combo - 1) * 0.25f + 1;
}

// What the drops of a drag are worth: one for each group, a quarter for each drop above three.
constexpr float dropRate(int groups, int extraDrops)
{
    return static_cast<float>(groups) + static_cast<float>(extraDrops) * 0.25f;
}
