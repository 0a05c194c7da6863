#pragma once

#include <array>
#include <string>

// Rows of the master data about quests, areas and what unlocks them. Fields carry the names of their keys; numbered
// keys are arrays. There are three families: normal quests ("QS", areas "AR"), character quests ("AQ", "AA"), which the
// tables call advanced, and event quests ("SQ", "SA"), which they call special.

struct MasterQuestData {
    std::string name;
    int type = 0;       // 2 event, 3 without continue, 4 three teams, 5 tower
    int story_type = 0; // the chapter
    std::string location_id;
    int release = 0; // the rule by which it opens, see QNCommon::releaseQuestId()
    int release_value = 0;
    std::string start_time; // "%Y/%m/%d %H:%M:%S" in Japan, or "null"
    std::string end_time;
    int quest_difficulty = 0;
    int sort_priority = 0; // of character quests
    std::string event_id;  // of event quests
};
using MasterSpecialQuestData = MasterQuestData;
using MasterQuestCommonData = MasterQuestData;

struct MasterAreaData {
    std::string quest_id;
    std::string name;
    std::string area_bg_id;
    int stamina_cost = 0;
    int battle_count = 0;
    int plus_drop = 0;
    int area_conditions = 0;
    std::string conditions_text; // of event areas
    std::string direct_set_id;
    std::string gi_bt_balance;
    std::string go_bt_balance;
    std::string syo_bt_balance;
    std::string ka_bt_balance;
    std::string gu_bt_balance;
    std::array<int, 10> group{}; // the battle-pattern group of each battle
    std::string release_area_id;
    int goal_flag = 0;      // 1: clearing it clears the quest
    int clear_volume = 0;   // it closes after so many clears; -1 never
    std::string start_text; // "null" where the area may have a story of its own before the battle
    std::string end_text;   // and after it
    std::string area_bgm;
    std::string boss_bgm;
    int area_difficulty = 0;
    int unit_probability = 0;
    int unit_probability_conditions = 0;
};
using MasterSpecialAreaData = MasterAreaData;

// What the player is told before entering an area, keyed by its id.
struct MasterAreaConditionsData {
    int level = 0; // below 0: none
    std::string level_text;
    std::array<int, 3> bar_icon{};
    std::array<int, 4> icon{};
    std::array<std::string, 3> text;
};

struct MasterRankReleaseAreaData {
    int release_rank = 0;
    std::string area_id;
    std::string reward;
    int reward_volume = 0;
};

struct MasterQuestReleaseAreaData {
    std::string area_id;
    int unlock_type = 0;
    std::string release_text;
    std::string lock_text;
    std::array<std::string, 3> conditions;
    std::string reward;
    int reward_volume = 0;
};

// The master data has no mission tables.
struct MasterMissionData {};
struct MasterMissionGroupData {};
struct MasterMissionRewardData {};
