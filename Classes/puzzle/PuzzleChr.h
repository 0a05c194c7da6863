#pragma once

#include "common/Property.h"
#include "engine/math/Geometry.h"

// What members and enemies have in common.
class PuzzleChr {
public:
    virtual ~PuzzleChr() = default;

    virtual engine::Rect rectForMonsSprite() const { return {}; } // where a finger touches it
    bool isInRectMonsSprite(engine::Point point) const;           // the edges belong to it

    void setSkillPoison(int damage, int flag);
    bool isSkillPoison() const { return getSkillPoisonFlag() != 0; }

    PROPERTY(int, RestSkillTurn);
    PROPERTY(int, SkillPoisonDamage);
    PROPERTY(int, SkillPoisonFlag); // 1 or 2: which icon shows it
    PROPERTY(bool, UseAbleSkill);   // charged
    PROPERTY(bool, RestSkillTurnReduceFlag, true);
    PROPERTY(float, WaitTime);    // seconds
    PROPERTY(bool, IsFlag, true); // present
    PROPERTY(int, MonsIndex, -1);
    PROPERTY(int, State);
    PROPERTY(int, SubState);
};
