#pragma once

#include <cstdint>

// A generator of the battle with a seed of its own: 0 to 2^31 - 1, by the same rule as QNRandom.
class PuzzleRandom {
public:
    PuzzleRandom() = default;
    explicit PuzzleRandom(int64_t seed) { setSeed(seed); }
    virtual ~PuzzleRandom() = default;

    void setSeed(int64_t seed) { m_seed = seed & 0x7FFFFFFF; }
    int32_t getSeed() const { return static_cast<int32_t>(m_seed); } // -1 until seeded
    int32_t next();

private:
    int64_t m_seed = -1;
};
