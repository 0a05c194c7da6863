#pragma once

#include "master/MasterCharacterData.h"

#include <span>
#include <string>

class PuzzleEnemyTeam;
class PuzzleManager;
class PuzzleMyChr;
class PuzzleMyHpBar;
class PuzzleMyTeam;
class PuzzleSkillEffect;

// A member's active skill in use, with its rows of master data.
struct ActiveSkill {
    ActiveSkill(PuzzleMyChr& user, const std::string& id);

    bool isAble() const; // whether it would do anything now
    void act() const;    // only when it is able to

    PuzzleManager& battle() const;
    PuzzleMyTeam& team() const;
    PuzzleMyHpBar& hpBar() const;
    PuzzleEnemyTeam& enemies() const;
    PuzzleSkillEffect& effect() const;

    int attribute() const;      // the skill's, or the user's main one when it has none
    int attack(int rate) const; // a part of the user's

    PuzzleMyChr& user;
    std::string id;
    MasterSkillData data;
    MasterProductionData production;
};

// What the skills of one kind do. The tables below hold all kinds by the numbers of master data, a family in each file:
//
//   {24, isNobodyPoisoned, poison},
struct ActiveSkillKind {
    enum { RANDOM = 66, RECOVER_EVERY_TURN = 77, CURE_AND_MORE = 86 }; // kinds that members know

    int kind;
    bool (*isAble)(const ActiveSkill& skill); // changes nothing
    void (*act)(const ActiveSkill& skill);    // see PuzzleSkillEffect for effects that take time

    static const ActiveSkillKind* find(int kind); // null for kinds that do nothing
};

std::span<const ActiveSkillKind> oneEnemySkills();
std::span<const ActiveSkillKind> allEnemiesSkills();
std::span<const ActiveSkillKind> dropChangeSkills();
std::span<const ActiveSkillKind> boardSkills(); // time stop and new boards
std::span<const ActiveSkillKind> recoverSkills();
std::span<const ActiveSkillKind> teamStateSkills();
std::span<const ActiveSkillKind> enemyStateSkills();

// For the tables
bool always(const ActiveSkill& skill);
int byAttack(const ActiveSkill& skill); // how much: a part of the user's attack
int byValue(const ActiveSkill& skill);  // or a number
