#pragma once

// A whole number on its way to a target, for widgets that count. The next run goes on from the target of the one
// before, also while that one still runs.
struct CountRun {
    int shown = 0;
    int start = 0, target = 0, added = 0;
    float elapsed = 0, duration = 0; // seconds
    bool running = false;            // also while nothing is added, so that each run ends once

    void runTo(int newTarget, float seconds);
    void rest(int number);
    bool step(float seconds); // true when the target is reached
};
