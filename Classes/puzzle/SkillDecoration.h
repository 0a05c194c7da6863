#pragma once

// What an enemy's skill shows of itself, by the type and variation of its production. -1: does not matter.
struct SkillDecoration {
    enum Type {
        RECOVER = 4,
        COUNTDOWN = 6, // variation 6 shorter, 11 longer
        BIND = 7,
        GRAVITY = 8,
        ATTACK_UP = 9, // variation 9 for some turns, 10 stacking
        CHARGED_ATTACK = 10,
        SHIELD = 11,
        CONCERTED_ATTACK = 12,
        BANNED_RECOVER = 13,
        DEFENCE_UP = 14,
    };

    int enemy = -1;
    int type = -1;
    int variation = -1;
};
