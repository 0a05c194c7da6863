#pragma once

#include <span>
#include <string>

// One part of an effect.
struct EffectStatus {
    enum Kind { PICTURE, PARTICLES, LAYOUT };
    enum Placement { OWN_PLACE, SECOND_POINT, THIRD_POINT };

    Kind kind;
    std::string file;
    float delay = 0; // seconds
    Placement placement = OWN_PLACE;
};

inline constexpr int EFFECT_TYPES = 145;

// What an effect of this type shows; nothing for an unknown one.
std::span<const EffectStatus> effectParts(int type);
