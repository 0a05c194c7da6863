#pragma once

#include "master/MasterSkillBase.h"
#include "protocol/Ids.h"

#include <array>
#include <string>

// Rows of the master data that the battle is built from. Fields carry the names of their keys; numbered keys are
// arrays. Missing ids are the text "null". Rates are integers in which 100000 means 100 %.

struct MasterEnemyData {
    struct Skill {
        std::string id;
        int conditions = 0;
        int rate = 0;
    };

    std::string name;
    std::string base_id; // the card it looks like
    int attack_turn = 0;
    int hp = 0;
    int atk = 0;
    int def = 0;
    int exp = 0;
    int drop_coin = 0;
    std::string drop_treasure;
    std::string drop_character;
    std::string drop_item;
    int drop_level = 0;
    std::string boss_voice;
    std::array<Skill, 5> skill;
    int conditions = 0; // stays 0 for enemies of character quests
    std::string attack_voice = NO_ID;
};
using MasterSpecialEnemyData = MasterEnemyData;
using MasterAdvanceEnemyData = MasterEnemyData;

// The enemies of one battle. Each area names a group of patterns for each of its battles.
struct MasterBattlePattenData {
    struct Enemy {
        std::string id; // empty or "null": nobody stands here
        int character_drop = 0;
        int item_drop = 0;
        int treasure_drop = 0;
    };

    int group = 0;
    int probability = 0; // within the group
    int placement = 0;
    std::string boss_voice_id;
    int character_drop_total = 0;
    int item_drop_total = 0;
    int treasure_drop_total = 0;
    std::array<Enemy, 5> enemy;
};
using MasterSpecialBattlePattenData = MasterBattlePattenData;
using MasterAdvanceBattlePattenData = MasterBattlePattenData;

struct MasterEnemySkillData : MasterSkillBase {
    int production_id = 0;
    int region_1 = 0;
    int region_2 = 0;
    int value_2 = 0;
    std::string production_id_2;
    std::string skill_voice = NO_ID;
};

struct MasterQuestTreasureData {
    int coin = 0;
};

// The music of a range of battles, counted from 1.
struct MasterBgmSetData {
    int first_battle = -1;
    int last_battle = -1;
    std::string bgm;
};

struct MasterDirectSetData {
    std::array<std::string, 10> direct_id;
};

struct MasterDirectData {
    int direct_no = 0;
    int timing_no = 0;
    int factor_1 = 0;
    int factor_2 = 0;
};
