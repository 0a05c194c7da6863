/*
 * Bends a progress from 0 to 1 along the chosen curve; for a positive rate only backOut leaves
 * that range.
 */
#include "engine/action/Easing.h"

#include <cmath>

namespace engine {

static float backOut(float progress)
{
    constexpr float OVERSHOOT = 1.70158f;
    const float rest = progress - 1;
    // At 0.5 this gives 1 - 0.338 + 0.425 = 1.088, past the goal; at 1 both terms vanish.
    return 1 + (OVERSHOOT + 1) * rest * rest * rest + OVERSHOOT * rest * rest;
}

// Four parabolas, each with its lowest point at `centre`.
static float bounceOut(float progress)
{
    const struct {
        float end, centre, height;
    } bounces[] = {{4 / 11.0f, 0, 0}, {8 / 11.0f, 6 / 11.0f, 3 / 4.0f}, {10 / 11.0f, 9 / 11.0f, 15 / 16.0f},
        {1, 21 / 22.0f, 63 / 64.0f}};
    for (const auto& bounce : bounces) {
        const float way = progress - bounce.centre;
        // The first range that holds the progress wins, so the ends must rise; neighbouring
        // parabolas meet at height 1.
        if (progress <= bounce.end)
            return 7.5625f * way * way + bounce.height;
    }
    return 1;
}

float ease(Easing easing, float progress, float rate)
{
    switch (easing) {
    case Easing::none:
        return progress < 1 ? 0 : 1;
    case Easing::linear:
        return progress;
    case Easing::in:
        return std::pow(progress, rate);
    case Easing::out:
        return std::pow(progress, 1 / rate);
    case Easing::inOut:
        // With rate 2, 0.25 gives 0.125 and 0.75 gives 0.875: the second half mirrors the first.
        return progress < 0.5f ? std::pow(2 * progress, rate) / 2 : 1 - std::pow(2 - 2 * progress, rate) / 2;
    case Easing::backOut:
        return backOut(progress);
    case Easing::bounceOut:
        return bounceOut(progress);
    }
    return progress;
}

}
