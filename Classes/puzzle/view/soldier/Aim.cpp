/*
 * Works out where an attack runs or flies to and where its effect shows, for one enemy or for the
 * whole wave. goal() and hit() call each other, but goal() asks hit() only with an enemy and hit()
 * asks goal() only without one. Keep that split, or they recurse without end.
 */
#include "puzzle/view/soldier/Aim.h"

#include "puzzle/board/UnitTile.h"
#include "puzzle/enemy/PuzzleEnemyChr.h"

using engine::Point;

static constexpr Point BEFORE_WAVE{210, 367};

Weapon weaponOf(int armyType)
{
    using enum Weapon;
    static constexpr Weapon WEAPONS[] = {bow, sword, spear, spear, magic, magic, strike};
    // Types outside the table, negative ones too, fall back to the sword.
    return armyType >= 0 && armyType < static_cast<int>(std::size(WEAPONS)) ? WEAPONS[armyType] : sword;
}

static Point spellOnWave(int attribute)
{
    // The height is 367 - 40 = 327 for UNIT_KAN and 287 for the others.
    return {130, BEFORE_WAVE.y - (attribute == UNIT_KAN ? 40 : 80)};
}

// Spells of water and light break from the ground.
static bool strikesFeet(const Aim& aim)
{
    return aim.weapon == Weapon::magic && (aim.attribute == UNIT_GI || aim.attribute == UNIT_GUN);
}

Point Aim::goal() const
{
    static constexpr Point CHEST{0, 35.625f}, AT_ARMS_LENGTH{75, 20};

    if (!enemy)
        return weapon == Weapon::magic ? spellOnWave(attribute) : BEFORE_WAVE;
    if (weapon == Weapon::bow || strikesFeet(*this))
        return hit();
    // Magic goes to the chest itself; a runner stops 75 to the side and 20 higher.
    return enemy->home() + CHEST + (weapon == Weapon::magic ? Point{} : AT_ARMS_LENGTH);
}

Point Aim::hit() const
{
    if (enemy)
        return strikesFeet(*this) ? enemy->home() : enemy->figure().targetPos();
    return weapon == Weapon::sword ? Point{150, BEFORE_WAVE.y - 35} : goal();
}
