#pragma once

#include <cstdint>

// The game's one shared pseudo-random sequence, 0 to 2^31 - 1. The battle seeds it again to replay a known sequence.
// Instances carry no state of their own.
class QNRandom {
public:
    QNRandom(); // seeds with the time
    explicit QNRandom(int64_t seed) { setSeed(seed); }

    static void setSeed(int64_t seed); // its top bit is dropped
    static int32_t getSeed() { return s_seed; }
    static int32_t next();
    static int32_t after(int32_t seed); // the rule of the sequence, for generators with a seed of their own

private:
    static int32_t s_seed;
};
