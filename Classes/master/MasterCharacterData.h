#pragma once

#include "master/MasterSkillBase.h"
#include "protocol/Ids.h"

#include <array>
#include <string>
#include <vector>

// Rows of the master data about cards, their skills and growth, and items. Fields carry the names of their keys;
// numbered keys are arrays. Missing ids are the text "null". Rates are integers in which 100000 means 100 %.
//
// `region` is an attribute mask: bits 0x01 to 0x10 for the main, 0x20 to 0x200 for the sub-attribute.

inline constexpr int HIGHEST_RARITY = 6; // of a card; the lowest is 0

// A card, keyed by its serial id ("CH21200000").
struct MasterCharacterData {
    int no = 0; // the order in the library
    int library_flag = 0;
    int enemy_only = 0;
    int category = 0;
    std::string name;
    std::string crown_word;
    std::string hiragana;
    int rarity = 0;
    int max_rarity = 0;
    int type_1 = 0; // the weapon, or MATERIAL_CARD
    int type_2 = 0;
    int grow_type = 0;
    int cost = 0;
    int region = 0;
    int size = 0;
    int gauge = 0;
    int price = 0;
    int exp = 0;
    int skill_exp = 0;
    int hp_grow_type = 0;
    int atk_grow_type = 0;
    int heal_grow_type = 0;
    int max_level = 0; // before limit breaks
    std::string skill_id;
    std::string leader_skill_id;
    int default_hp = 0;
    int default_atk = 0;
    int default_heal = 0;
    int max_hp = 0;
    int max_atk = 0;
    int max_heal = 0;
    std::string text;
    int offset_position_x = 0;
    int offset_position_y = 0;
    std::string voice;
    std::string composition_voice;
    std::string greet_voice;
    std::string get_item;
    std::string group; // cards of one group count as the same character
    int state_type = -1;
    std::string words;
    std::string skill_words;
};

struct MasterSkillData : MasterSkillBase {
    std::string production_id;
    int region = 0;
    int region_1 = 0;
    int region_2 = 0;
    int region_3 = 0;
    int region_set = 0; // main-attribute bits of all three
    int value_2 = 0;
    int value_3 = 0;
    int hit_effect = 0;
    std::string skill_id = NO_ID;
};

struct MasterLeaderSkillData : MasterSkillBase {
    std::string production_id;
    int category = 0;
    int region = 0;
    int region_set = 0; // main-attribute bits of all five regions
    int type_set = 0;   // getCharacterTypeBit() of all seven types
    int magnification_3 = 0;
    int value_2 = 1;
    std::string skill_voice_set_id = NO_ID;
    int region_sum = 0; // like the set, but a region named twice counts twice
    std::string skill_id = NO_ID;
};

struct MasterItemData {
    int no = 0;
    std::string name;
    std::string hiragana;
    int week = 0;
    int rarity = 0;
    int price = 0;
    std::string text;
    std::string get_text;
    int direct = 0;
};

// What a card evolves into, and from which materials.
struct MasterCompositionData {
    std::string name;
    std::array<std::string, 4> material;
    std::string evo_character_id;
};
using MasterUltimateCompositionData = MasterCompositionData;

struct MasterLimitBreakData {
    std::string id;
    int limit_break_flag = 0;
    int hp_up_value = 0; // gained with each level above the card's maximum
    int atk_up_value = 0;
    int heal_up_value = 0;
    int limit_count = 0;
};

struct MasterLimitBreakCostData {
    int rarity = 0;
    std::array<int, 4> stage_cost{};
};

// Experience for levels above the maximum: one column for each rarity from 0 on.
struct MasterLimitBreakExpData {
    int number = 0;
    std::array<int, 8> exp_table{};
};

struct MasterVoiceSetData {
    std::string category;
    std::array<std::string, 10> cut_voice;
    std::string skill_voice_1;
    std::string win_voice_1;
    std::string lose_voice_1;
};

struct MasterSkillVoiceSetData {
    std::array<std::string, 10> voice;
};

struct MasterProductionData {
    int type = 0;
    int variation = 0;
};

// The leader skill that takes another's place in one quest.
struct MasterLeaderDataForSpecificQuest {
    std::string leader_skill_id = NO_ID;
    std::string quest_id = NO_ID;
    std::string value_2 = NO_ID;
};

// Skills of which one is drawn by weight.
struct MasterRandomSkillTableElment {
    int no = 0;
    std::string value_1;
    int ratio = 0;
};

struct MasterRandomSkillTable {
    std::string id;
    std::vector<MasterRandomSkillTableElment> elements;
};

// No table feeds finishing moves.
struct MasterFinisherData {
    int kind = 0;
    int effect_rate = 0;
    int bonus = 0;
};
