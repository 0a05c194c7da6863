/*
 * Offers three separate sources of random numbers: a seeded 48-bit sequence, a system source that
 * can be made repeatable, and a small generator with a state of its own.
 */
#include "engine/math/Random.h"

#include <atomic>
#include <cstdlib>

namespace engine {

static constexpr uint64_t MASK_48 = (uint64_t{1} << 48) - 1;
static uint64_t sequence = 0x1234ABCD330E; // before the first seed

void srand48(int64_t seed)
{
    // Only the low 32 bits of the seed survive the mask.
    sequence = ((static_cast<uint64_t>(seed) << 16) + 0x330E) & MASK_48;
}

int32_t lrand48()
{
    sequence = (sequence * 0x5DEECE66D + 11) & MASK_48;
    // Leaves the top 31 of 48 bits, so the result is never negative.
    return static_cast<int32_t>(sequence >> 17);
}

static std::atomic<uint64_t> systemSeed{0};

uint32_t systemRandom()
{
    // Seed 0 means the real system source.
    if (!systemSeed)
        return arc4random();
    uint64_t mixed = systemSeed += 0x9E3779B97F4A7C15;
    mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
    return static_cast<uint32_t>((mixed ^ (mixed >> 31)) >> 32);
}

void seedSystemRandom(uint64_t seed)
{
    systemSeed = seed;
}

// The state must not be 0, from which only 0 follows.
uint32_t EffectRandom::next()
{
    m_state ^= m_state << 13;
    m_state ^= m_state >> 17;
    m_state ^= m_state << 5;
    return m_state;
}

float EffectRandom::unit()
{
    // A float holds 24 bits exactly, so the result stays below 1.
    return static_cast<float>(next() >> 8) / (1 << 24);
}

float EffectRandom::around(float middle, float spread)
{
    return middle + spread * (2 * unit() - 1);
}

}
