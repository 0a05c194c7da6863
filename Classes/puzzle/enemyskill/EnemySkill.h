#pragma once

#include "master/MasterEnemyData.h"

#include <span>

class PuzzleEnemyChr;
class PuzzleManager;
class PuzzleMyTeam;

// An enemy's skill in use.
struct EnemySkill {
    PuzzleEnemyChr& user;
    const MasterEnemySkillData& data;

    PuzzleManager& battle() const;
    PuzzleMyTeam& team() const; // the player's
    void hit(int damage) const; // the player's team, at once
};

// What the enemy skills of one kind do.
struct EnemySkillKind {
    // Kinds that are asked for outside the tables
    enum { BIND = 11, CHARGED_ATTACK = 16, CONCERTED_ATTACK = 18, BAN_RECOVER = 19 };

    int kind;
    bool (*isEffective)(const EnemySkill& skill); // refused when it would do nothing; null: never refused
    void (*act)(const EnemySkill& skill);         // once for each hit; null: it only shows itself

    static const EnemySkillKind* find(int kind); // null: it only shows itself
};

std::span<const EnemySkillKind> hittingEnemySkills();
std::span<const EnemySkillKind> strengtheningEnemySkills(); // the enemy itself
std::span<const EnemySkillKind> hinderingEnemySkills();     // the player's team and board
