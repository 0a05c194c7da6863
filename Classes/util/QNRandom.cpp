#include "util/QNRandom.h"

#include "engine/core/Clock.h"

int32_t QNRandom::s_seed = 0;

QNRandom::QNRandom()
{
    setSeed(engine::wallSeconds());
}

void QNRandom::setSeed(int64_t seed)
{
    s_seed = static_cast<int32_t>(seed & 0x7FFFFFFF);
}

int32_t QNRandom::next()
{
    return s_seed = after(s_seed);
}

int32_t QNRandom::after(int32_t seed)
{
    return static_cast<int32_t>((static_cast<uint32_t>(seed) * 1103515245u + 12345u) & 0x7FFFFFFF);
}
