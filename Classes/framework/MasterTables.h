/*
 * Gives typed access to the master document, a JSON tree of sections, tables and rows. Tables owns
 * the document and sets up one MasterTable for each typed table, which refers to its rows without
 * copying them. A lookup goes from an id to the row, through the fill function for that record
 * type, and into a cache that answers later lookups. getOrAlert adds a message to the player where
 * a missing row is an error. Everything here points into the document, so it must live as long as
 * the tables.
 */
#pragma once

#include "common/Json.h"
#include "engine/core/Text.h"
#include "framework/QNMasterDataManager.h"

#include <array>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

// One row of a table.
class MasterRow : public json::Reader {
public:
    using Reader::Reader;
    using Reader::operator();

    // Keys numbered from 1, such as "group_%02d".
    template <class T, size_t N>
    void operator()(const char* format, std::array<T, N>& fields) const
    {
        // Keys count from 1 but the array from 0: with three fields, "group_%02d" reads group_01
        // to group_03 into fields[0] to fields[2]. The number is cast because the format expects
        // an int.
        for (size_t i = 0; i < N; ++i)
            (*this)(engine::format(format, static_cast<int>(i + 1)), fields[i]);
    }
};

// How each record is read.
void fill(const MasterRow& row, MasterUserRankExpData& rank);
// MasterTable::find picks one of these by the record's type, so a table with a new record type
// needs its own fill.
void fill(const MasterRow& row, MasterProductData& product);
void fill(const MasterRow& row, MasterCharacterData& card);
void fill(const MasterRow& row, MasterSkillBase& skill);
void fill(const MasterRow& row, MasterSkillData& skill);
void fill(const MasterRow& row, MasterLeaderSkillData& skill);
void fill(const MasterRow& row, MasterItemData& item);
void fill(const MasterRow& row, MasterCompositionData& recipe);
void fill(const MasterRow& row, MasterLimitBreakData& data);
void fill(const MasterRow& row, MasterLimitBreakCostData& cost);
void fill(const MasterRow& row, MasterLimitBreakExpData& exp);
void fill(const MasterRow& row, MasterVoiceSetData& voices);
void fill(const MasterRow& row, MasterSkillVoiceSetData& voices);
void fill(const MasterRow& row, MasterProductionData& production);
void fill(const MasterRow& row, MasterQuestData& quest);
void fill(const MasterRow& row, MasterAreaData& area);
void fill(const MasterRow& row, MasterAreaConditionsData& conditions);
void fill(const MasterRow& row, MasterRankReleaseAreaData& release);
void fill(const MasterRow& row, MasterQuestReleaseAreaData& release);
void fill(const MasterRow& row, MasterEnemyData& enemy);
void fill(const MasterRow& row, MasterBattlePattenData& pattern);
void fill(const MasterRow& row, MasterEnemySkillData& skill);
void fill(const MasterRow& row, MasterQuestTreasureData& treasure);
void fill(const MasterRow& row, MasterDirectSetData& set);
void fill(const MasterRow& row, MasterDirectData& direct);

// A table with the records that were made from its rows so far: a screen full of cards reads each row once.
template <class Record>
class MasterTable {
public:
    // The rows are kept by reference, so the section must outlive the table.
    MasterTable(const picojson::object& section, const char* name) : m_rows(json::object(section, name)) {}

    const picojson::object& rows() const { return m_rows; }
    int size() const { return static_cast<int>(m_rows.size()); }
    // Null when missing; stays where it is.
    const Record* find(const std::string& id) const
    {
        // The cache is asked first, so a row is converted at its first lookup only, and later
        // changes to the row would not be seen.
        if (const auto known = m_records.find(id); known != m_records.end())
            return &known->second;
        const auto row = m_rows.find(id);
        if (row == m_rows.end())
            return nullptr;
        // The new entry is filled in place. An unordered_map doesn't move its elements when it
        // grows, so pointers handed out earlier stay good.
        Record& record = m_records[id];
        fill(MasterRow(json::object(row->second)), record);
        return &record;
    }
    bool get(const std::string& id, Record* record) const
    {
        // The caller gets a copy that it may change freely. When the id is missing, its record is
        // left as it was.
        const Record* found = find(id);
        if (found)
            *record = *found;
        return found;
    }
    bool getAt(int index, Record* record) const // in key order
    {
        // The index is checked before the walk, since stepping past the end is undefined. Keys are
        // ordered as text, so "10" comes before "2", and each call walks from the beginning, which
        // makes a loop over a large table slow.
        return index >= 0 && index < size() && get(std::next(m_rows.begin(), index)->first, record);
    }

private:
    const picojson::object& m_rows;
    // Mutable because find is const and still adds records. Lookups therefore write, and two
    // threads must not use one table at the same time without a lock.
    mutable std::unordered_map<std::string, Record> m_records;
};

// The document and its tables.
struct QNMasterDataManager::Tables {
    // In this initializer the name means the parameter, which is moved into the member. The
    // initializers of the fields below refer to the member.
    explicit Tables(picojson::value document = {}) : document(std::move(document)) {}

    // Must stay the first field: members are set up in the order they are declared, and all the
    // references below point into this value. It is const, so a new document needs a new Tables
    // object.
    const picojson::value document;
    // The root comes before the sections for the same reason, and the sections before the tables
    // that are built from them.
    const picojson::object &root = json::object(document), &metadata = json::object(root, "metadata"),
                           &character = json::object(root, "character"), &scenario = json::object(root, "scenario"),
                           &user = json::object(root, "user");

    MasterTable<MasterUserRankExpData> ranks{user, "user_rank_exp"};
    MasterTable<MasterProductData> products{user, "product_data_android"};

    MasterTable<MasterCharacterData> cards{character, "character_data"};
    MasterTable<MasterSkillData> skills{character, "skill_data"};
    MasterTable<MasterLeaderSkillData> leaderSkills{character, "leader_skill_data"};
    MasterTable<MasterItemData> items{character, "item_data"};
    MasterTable<MasterCompositionData> compositions{character, "composition"};
    // Has the same record type as the table before it but its own rows and cache, so an id found
    // in one need not be in the other.
    MasterTable<MasterCompositionData> ultimateCompositions{character, "ultimate_composition"};
    MasterTable<MasterLimitBreakData> limitBreaks{character, "limit_break_data"};
    MasterTable<MasterLimitBreakCostData> limitBreakCosts{character, "limit_break_cost_data"};
    MasterTable<MasterLimitBreakExpData> limitBreakExps{character, "limit_break_exp_data"};
    MasterTable<MasterVoiceSetData> voiceSets{character, "voice_set_data"};
    MasterTable<MasterSkillVoiceSetData> skillVoiceSets{character, "skill_voice_set_data"};
    MasterTable<MasterProductionData> productions{character, "production_data"};
    // Kept as raw JSON without a record type, so whoever uses it reads the fields directly and
    // nothing is cached.
    const picojson::object& strangeData = json::object(character, "strange_data");

    // Quests, areas, enemies and battle patterns each come in three tables of one record type. The
    // caller must pick the table that fits, as an id is looked up in that one alone.
    MasterTable<MasterQuestData> quests{scenario, "quest_data"};
    MasterTable<MasterQuestData> advancedQuests{scenario, "advanced_quest_data"};
    MasterTable<MasterQuestData> specialQuests{scenario, "special_quest_data"};
    MasterTable<MasterAreaData> areas{scenario, "area_data"};
    MasterTable<MasterAreaData> advancedAreas{scenario, "advanced_area_data"};
    MasterTable<MasterAreaData> specialAreas{scenario, "special_area_data"};
    MasterTable<MasterAreaConditionsData> areaConditions{scenario, "area_conditions_data"};
    MasterTable<MasterRankReleaseAreaData> rankReleaseAreas{scenario, "rank_release_area"};
    MasterTable<MasterQuestReleaseAreaData> questReleaseAreas{scenario, "quest_release_area"};

    MasterTable<MasterEnemyData> enemies{scenario, "enemy_data"};
    MasterTable<MasterEnemyData> advancedEnemies{scenario, "advanced_enemy_data"};
    MasterTable<MasterEnemyData> specialEnemies{scenario, "special_enemy_data"};
    MasterTable<MasterBattlePattenData> patterns{scenario, "battle_pattern"};
    MasterTable<MasterBattlePattenData> advancedPatterns{scenario, "advanced_battle_pattern"};
    MasterTable<MasterBattlePattenData> specialPatterns{scenario, "special_battle_pattern"};
    MasterTable<MasterEnemySkillData> enemySkills{scenario, "enemy_skill_data"};
    MasterTable<MasterQuestTreasureData> treasures{scenario, "treasure_data"};
    MasterTable<MasterProductionData> enemyProductions{scenario, "enemy_production_data"};
    // Raw JSON as well, like strangeData.
    const picojson::object& bgmSets = json::object(scenario, "bgm_set_data");
    MasterTable<MasterDirectSetData> directSets{scenario, "direct_set_data"};
    MasterTable<MasterDirectData> directs{scenario, "direct_data"};

    // Cards in the order of their numbers, one for each; made on first use.
    std::vector<std::pair<int, std::string>> library;
};

// Shows the player the id of a row that must be there, so that he can tell the makers. "null" means none.
void alertMissingRow(const std::string& id, const char* lookup);

template <class Record>
bool getOrAlert(const MasterTable<Record>& table, const std::string& id, Record* record, const char* lookup)
{
    // On failure the record is untouched and the player sees a message, but the code goes on, so
    // the caller still has to test the answer.
    const bool found = table.get(id, record);
    if (!found)
        alertMissingRow(id, lookup);
    return found;
}
