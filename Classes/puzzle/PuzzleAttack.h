#pragma once

#include "engine/math/Geometry.h"

#include <string>
#include <variant>
#include <vector>

// One hit that travels with somebody's attack. -1: unused.
struct PuzzleAttackParam {
    int attack = 0;
    int region = 0;        // one attribute bit
    int targetEnemyNo = 0; // the number of enemies for all
    int chrNo = 0;         // the member it belongs to
    int defenseDownPercent = -1;
    int attackDownPercent = -1;
    int attackDownTurn = -1;
};

// An attack of a member on the enemies.
struct PuzzleAttackOrder {
    int member = 0;
    int target = 0; // an enemy; the number of enemies for all
    int value = 0;
    int attri = 0; // one attribute bit
    bool ignoreDefence = false;
    int kind = 0;                         // the member's weapon type
    int count = 1;                        // above 1 a finisher of that level less 1
    std::vector<PuzzleAttackParam> extra; // further hits that arrive with it
    bool zeroAllowed = false;             // a hit may do no damage
    bool visualOnly = false;              // the soldier acts, and hits nobody
};

// What the other pop-ups bring to their goal.
struct PuzzleDropCharge { // a group of drops to a member
    int member = 0;
    int attri = 0; // one attribute bit, in sub form for the sub-attribute
    int drops = 0;
    int combo = 0; // 0 when it does not count
};
struct PuzzleItemGet { // the item of an enemy to the team
    std::string serialId;
    int enemy = 0;
};
struct PuzzleCardGet {
    int enemy = 0;
};
struct PuzzleCoinGet {
    int enemy = 0;
    int coins = 0;
};
using PuzzleCargo =
    std::variant<std::monostate, PuzzleAttackOrder, PuzzleDropCharge, PuzzleItemGet, PuzzleCardGet, PuzzleCoinGet>;

// A number that rises where a hit landed.
struct PuzzleHitNumber {
    int region = 0;      // of the attack: the number of the main or of the sub-attribute
    int enemyRegion = 0; // an advantage or disadvantage counts on from base to final
    engine::Point target;
    int base = 0;               // before the attributes
    int final = 0;              // the damage
    bool fromCarrier = false;   // one of several hits of one soldier: it starts at the member
    float delay = 0;            // seconds
    bool byRandomSkill = false; // coloured by the attack's attribute, whatever the member's
};
