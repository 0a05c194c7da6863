/*
 * Holds the random sources to their promises: the seeded generator gives fixed numbers, the system
 * source repeats after the same seed, and effect numbers stay within their range and fill it. The
 * first two keep their state outside the tests, so each test seeds before it compares.
 */
#include "engine/math/Random.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;

TEST(Random, TheSequenceOfASeedIsTheSameOnEveryHost)
{
    engine::srand48(1);
    // If either of these draws shared state with lrand48, the second number would change.
    EffectRandom().next();
    EXPECT_EQ(89400484, engine::lrand48());
    systemRandom();
    EXPECT_EQ(976015093, engine::lrand48());

    // Seeds count with their lower 32 bits, so a negative number and a time of the far future are seeds like any other.
    const struct {
        int64_t seed;
        int32_t first, second;
    } cases[] = {{0, 366850414, 1610402240}, {-5, 1754100061, 487370682}, {1'700'000'000, 1937735662, 2070459968},
        {5'000'000'000, 1071101550, 2079255232}};
    for (const auto& c : cases) {
        engine::srand48(c.seed);
        EXPECT_EQ(c.first, engine::lrand48()) << "seed " << c.seed;
        EXPECT_EQ(c.second, engine::lrand48()) << "seed " << c.seed;
    }
}

TEST(Random, SystemNumbersRepeatOnlyWhenSeeded)
{
    seedSystemRandom(7);
    const uint32_t first = systemRandom(), second = systemRandom();
    EXPECT_NE(first, second);
    seedSystemRandom(7);
    EXPECT_EQ(first, systemRandom());
    seedSystemRandom(0);
    EXPECT_FALSE(first == systemRandom() && second == systemRandom());
}

TEST(Random, EffectNumbersFillTheirRange)
{
    EffectRandom random(3);
    float low = 100, high = 0;
    for (int i = 0; i < 10000; ++i) {
        const float value = random.around(10, 2);
        low = std::min(low, value);
        high = std::max(high, value);
    }
    // Were the draws even, about 25 of the 10000 would fall into the last 0.01 at either end,
    // since the range is 4 wide.
    EXPECT_NEAR(8, low, 0.01);
    EXPECT_NEAR(12, high, 0.01);
    EXPECT_GE(low, 8);
    EXPECT_LE(high, 12);
}
