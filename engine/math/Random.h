#pragma once

#include <cstdint>

namespace engine {

// The process's one 48-bit sequence, the same on every host, because battles are replayed from seeds.
// The engine itself never draws from it. Game code writes engine:: before these names, never the C library's.
void srand48(int64_t seed);
int32_t lrand48(); // 0 to 2^31 - 1

// Unrepeatable numbers from the system, 0 to 2^32 - 1. Tests seed it; a seed of 0 goes back to the system.
uint32_t systemRandom();
void seedSystemRandom(uint64_t seed);

// A small generator for decoration: particles and the like each have one of their own.
class EffectRandom {
public:
    explicit EffectRandom(uint32_t seed = 1) : m_state(seed ? seed : 1) {}

    uint32_t next();
    float unit();                             // 0 to 1
    float around(float middle, float spread); // middle - spread to middle + spread

private:
    uint32_t m_state;
};

}
