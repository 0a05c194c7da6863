#pragma once

#include <string>

// What the skills of cards, leaders and enemies have in common.
struct MasterSkillBase {
    std::string name;
    std::string text;
    std::string display;
    int kind = 0;
    int composition_kind = 0;
    int type_1 = 0;
    int type_2 = 0;
    int use_turn = 0;
    int max_level = 0;
    int skill_grow_type = 0;
    int turn = 0;
    int conditions = 0;
    int magnification_1 = 0;
    int magnification_2 = 0;
    int value = 0;
};
