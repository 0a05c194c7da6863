#pragma once

#include "MasterCharacterData.h"
#include "puzzle/PuzzleNumbers.h"

#include <span>
#include <string>

class PuzzleManager;
class PuzzleMyChr;

// A member's active skill in use.
struct ActiveSkill {
    PuzzleMyChr& user;
    const MasterSkillData& data;
    std::string id;
    int variation; // of its production

    PuzzleManager& battle() const;
    int attribute() const; // the skill's, or the user's main one when it has none
    int atk(int rate) const;
    int heal(int rate) const;
};

// What the skills of one kind do. The tables below hold all kinds, a family in each file:
//
//   {1, always, [](const ActiveSkill& skill) { … }},
struct ActiveSkillKind {
    int kind;
    bool (*isAble)(const ActiveSkill& skill); // whether it would do anything now; changes nothing
    void (*act)(const ActiveSkill& skill);    // starts an effect of PuzzleSkillEffect, or ends the skill quickly

    static const ActiveSkillKind* find(int kind); // null for kinds that do nothing
};

inline bool always(const ActiveSkill&)
{
    return true;
}

std::span<const ActiveSkillKind> oneEnemySkills();
std::span<const ActiveSkillKind> allEnemiesSkills();
std::span<const ActiveSkillKind> dropChangeSkills();
std::span<const ActiveSkillKind> recoverSkills();
std::span<const ActiveSkillKind> boardSkills(); // time stop and new boards
std::span<const ActiveSkillKind> teamStateSkills();
std::span<const ActiveSkillKind> enemyStateSkills();
