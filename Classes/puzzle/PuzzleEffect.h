#pragma once

#include "engine/core/Object.h"
#include "engine/math/Geometry.h"

// By which the effects and layouts of attributes are numbered: from 0, which also stands for none.
int attributeIndex(int region);

// An effect that holds the turn while it runs, or whose end the battle acts on. effectParts() says what each shows.
class PuzzleEffect : public engine::Object {
public:
    enum Type {
        RECOVERY_DROP = 0, // flies to the HP bar
        MEMBER_TO_ENEMY = 1,
        RECOVER_NORMAL = 8,
        RECOVER_SMALL = 9,
        RECOVER_BIG = 10,
        COIN = 12,
        ORB = 13,
        ARROW = 23,
        ENEMY_ATTACK = 24,
        MAGICIAN = 25,
        SHINOBI = 26,
        SPEAR = 27,
        SWORD = 28,
        HIT = 40,     // + 5 × weapon type + attribute index
        HIT_ALL = 75, // too
    };

    explicit PuzzleEffect(int type) : m_type(type) {}

    int getType() const { return m_type; }
    bool isEnemyHitFromUnit() const; // the hit of a member's soldier on one enemy

    // The view calls it; the battle acts in its next update.
    void setEnded() { m_ended = true; }
    bool isEnded() const { return m_ended; }

    int enemy = -1;     // where it shows; -1 where its type says
    engine::Point from; // of a flying drop
    int cnt = 0;        // drops of a recovery group
    int cnt2 = 0;       // its combo number

private:
    int m_type;
    bool m_ended = false;
};
