/*
 * Computes where a moving value stands at a given moment. In the moves that take a start and a
 * duration, the elapsed time is put on a curve between two end values, and past the duration the
 * answer is exactly the target. The last function works from two earlier moments or from a cap
 * instead. Nothing is stored between calls, so the caller passes all the times anew.
 */
#include "common/QNCommon.h"

#include <algorithm>
#include <cmath>
#include <numbers>

static constexpr double PI = std::numbers::pi;

// The moves mix single and double precision as they always have: sprites must stand where they stood.

static bool isOver(float time, float duration)
{
    // A duration of 0 counts as over at once, which also keeps the curves from dividing by zero.
    return time > duration || duration == 0;
}

float QNCommon::getPosToPosMoveNormal(float start, float now, float duration, float from, float to)
{
    const float time = now - start;
    return isOver(time, duration) ? to : from + (to - from) * time / duration;
}

float QNCommon::getPosToPosMoveHigh(float start, float now, float duration, float from, float to)
{
    const float time = now - start;
    if (isOver(time, duration))
        return to;
    // Slow at first: from 0 to 80, half the time gives 80 * 0.125 = 10.
    return static_cast<float>(from + (to - from) * std::pow(time, 3.0) / std::pow(duration, 3.0));
}

float QNCommon::getPosToPosMoveEaseIn(float start, float now, float duration, float from, float to)
{
    const float time = now - start;
    if (isOver(time, duration))
        return to;
    return from + (to - from) * (1 - std::cos(static_cast<float>(time / duration * (PI / 2))));
}

float QNCommon::getPosToPosMoveEaseOut(float start, float now, float duration, float from, float to)
{
    const float time = now - start;
    if (isOver(time, duration))
        return to;
    return from + (to - from) * std::sin(static_cast<float>(time / duration * (PI / 2)));
}

float QNCommon::getPosToPosMoveEaseInOut(float start, float now, float duration, float from, float to)
{
    const float time = now - start;
    if (isOver(time, duration))
        return to;
    return static_cast<float>(from - (to - from) * 0.5 * (std::cos(static_cast<float>(time * PI / duration)) - 1));
}

float QNCommon::getPosToPosMoveFirst(float previous, float now, float last, float from, float to, float cap)
{
    if (cap != 0)
        return cap * now / std::max(last, now);
    // The new move lasts as long as the gap before it: with previous 10, last 30 and now 40 it is
    // halfway.
    const float span = last - previous;
    return span == 0 ? to : from + (to - from) * std::min(now - last, span) / span;
}
