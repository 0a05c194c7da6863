#include "common/QNCommon.h"
#include "engine/math/Random.h"
#include "util/QNRandom.h"

// How many numbers lie from a to b; 1 when there are none, so that the answer is a.
static int64_t countOf(int a, int b)
{
    return b >= a ? int64_t{b} - a + 1 : 1;
}

int QNCommon::getRandValue(int a, int b)
{
    return static_cast<int>(a + QNRandom::next() % countOf(a, b));
}

int QNCommon::getRandValueArc4(int a, int b)
{
    return static_cast<int>(a + engine::systemRandom() % countOf(a, b));
}

void QNCommon::setRandomSeed(int64_t seed)
{
    engine::srand48(seed);
}

int QNCommon::getRandom(int a, int b)
{
    return static_cast<int>(a + engine::lrand48() % countOf(a, b));
}
