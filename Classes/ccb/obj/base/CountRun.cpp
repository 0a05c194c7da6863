/*
 * Counts from one whole number to another as step() is fed the time passed.
 */
#include "ccb/obj/base/CountRun.h"

void CountRun::runTo(int newTarget, float seconds)
{
    shown = start = target;
    target = newTarget;
    added = target - start;
    elapsed = 0;
    duration = seconds;
    running = true;
}

// A run to the number that showed already still ends, at once.
void CountRun::rest(int number)
{
    running = running && added == 0;
    shown = start = target = number;
    added = 0;
    elapsed = duration = 0;
}

bool CountRun::step(float seconds)
{
    if (!running)
        return false;
    elapsed += seconds;
    running = elapsed < duration;
    // From 10 to 20 in 2 seconds, 1 second shows 15; the end takes the target itself, without
    // rounding.
    shown = running ? static_cast<int>(start + double{elapsed} / duration * added) : target;
    return !running;
}
