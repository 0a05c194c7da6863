#pragma once

#include "engine/math/Geometry.h"

class PuzzleEnemyChr;

enum class Weapon { bow, sword, spear, magic, strike };

Weapon weaponOf(int armyType);

// Where an attack goes on the field.
struct Aim {
    Weapon weapon;
    int attribute;               // from 0
    const PuzzleEnemyChr* enemy; // null for the whole wave

    engine::Point goal() const; // of the member that runs there, or of its projectile
    engine::Point hit() const;  // of the effect
};
