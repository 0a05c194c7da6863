#pragma once

#include "MasterCharacterData.h"
#include "puzzle/PuzzleNumbers.h"

#include <span>
#include <string>

class PuzzleEnemyTeam;
class PuzzleManager;
class PuzzleMyChr;
class PuzzleMyHpBar;
class PuzzleMyTeam;
class PuzzleSkillEffect;

// A member's active skill in use.
struct ActiveSkill {
    PuzzleMyChr& user;
    const MasterSkillData& data;
    std::string id;
    int type, variation; // of its production

    PuzzleManager& battle() const;
    PuzzleMyTeam& team() const;
    PuzzleMyHpBar& hpBar() const;
    PuzzleEnemyTeam& enemies() const;
    PuzzleSkillEffect& effect() const;

    int attribute() const;    // the skill's, or the user's main one when it has none
    int atk(int rate) const;  // of the user's card
    int heal(int rate) const; // too
};

// What the skills of one kind do. The tables below hold all kinds, a family in each file:
//
//   {2, always, [](const ActiveSkill& skill) { … }},
struct ActiveSkillKind {
    enum { RANDOM = 66, RECOVER_EVERY_TURN = 77, CURE_AND_MORE = 86 }; // kinds that members know

    int kind;
    bool (*isAble)(const ActiveSkill& skill); // whether it would do anything now; changes nothing
    void (*act)(const ActiveSkill& skill);    // see PuzzleSkillEffect for effects that take time

    static const ActiveSkillKind* find(int kind); // null for kinds that do nothing
    static bool isAbleNow(const ActiveSkill& skill);
};

inline bool always(const ActiveSkill&)
{
    return true;
}

std::span<const ActiveSkillKind> oneEnemySkills();
std::span<const ActiveSkillKind> allEnemiesSkills();
std::span<const ActiveSkillKind> dropChangeSkills();
std::span<const ActiveSkillKind> boardSkills(); // time stop and new boards
std::span<const ActiveSkillKind> recoverSkills();
std::span<const ActiveSkillKind> teamStateSkills();
std::span<const ActiveSkillKind> enemyStateSkills();
