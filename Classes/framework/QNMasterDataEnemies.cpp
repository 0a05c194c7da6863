/*
 * Reads enemies, battle patterns, enemy skills and staging data from master rows, and chooses what
 * a battle uses. Its fill() overloads copy columns into structs, with numbered column groups
 * gathered into arrays. A battle starts from a group number: a weighted draw gives a pattern id,
 * the pattern names its enemies by id, and those ids lead to the enemy rows. Normal, advanced and
 * special battles follow the same steps on separate tables, so an id must be looked up in the
 * family it was drawn from.
 */
#include "common/QNCommon.h"
#include "framework/MasterTables.h"
#include "protocol/Ids.h"

#include <cstdio>

void fill(const MasterRow& row, MasterEnemyData& enemy)
{
    row("name", enemy.name);
    row("base_id", enemy.base_id);
    row("attack_turn", enemy.attack_turn);
    row("hp", enemy.hp);
    row("atk", enemy.atk);
    row("def", enemy.def);
    row("exp", enemy.exp);
    row("drop_coin", enemy.drop_coin);
    row("drop_treasure", enemy.drop_treasure);
    row("drop_character", enemy.drop_character);
    row("drop_item", enemy.drop_item);
    row("drop_level", enemy.drop_level);
    row("boss_voice", enemy.boss_voice);
    for (size_t i = 0; i < enemy.skill.size(); ++i) {
        // Columns count from 01 while the array counts from 0, so skill[0] comes from skill_id_01,
        // skill_conditions_01 and skill_rate_01.
        const std::string slot = engine::format("_%02zu", i + 1);
        row("skill_id" + slot, enemy.skill[i].id);
        row("skill_conditions" + slot, enemy.skill[i].conditions);
        row("skill_rate" + slot, enemy.skill[i].rate);
    }
    row("conditions", enemy.conditions);
    row("attack_voice", enemy.attack_voice);
}

void fill(const MasterRow& row, MasterBattlePattenData& pattern)
{
    row("group", pattern.group);
    row("probability", pattern.probability);
    row("placement", pattern.placement);
    row("boss_voice_id", pattern.boss_voice_id);
    row("character_drop_total", pattern.character_drop_total);
    row("item_drop_total", pattern.item_drop_total);
    row("treasure_drop_total", pattern.treasure_drop_total);
    for (size_t i = 0; i < pattern.enemy.size(); ++i) {
        // One suffix ties an enemy to its drops: enemy[2] takes enemy_03 together with
        // character_drop_03, item_drop_03 and treasure_drop_03.
        const std::string slot = engine::format("_%02zu", i + 1);
        row("enemy" + slot, pattern.enemy[i].id);
        row("character_drop" + slot, pattern.enemy[i].character_drop);
        row("item_drop" + slot, pattern.enemy[i].item_drop);
        row("treasure_drop" + slot, pattern.enemy[i].treasure_drop);
    }
}

void fill(const MasterRow& row, MasterEnemySkillData& skill)
{
    // The cast picks the overload for the columns shared by all skills; without it this function
    // would call itself without end.
    fill(row, static_cast<MasterSkillBase&>(skill));
    row("production_id", skill.production_id);
    row("region_1", skill.region_1);
    row("region_2", skill.region_2);
    row("value_2", skill.value_2);
    row("production_id_2", skill.production_id_2);
    row("skill_voice", skill.skill_voice);
}

void fill(const MasterRow& row, MasterQuestTreasureData& treasure)
{
    row("coin", treasure.coin);
}

void fill(const MasterRow& row, MasterDirectSetData& set)
{
    row("direct_id_%d", set.direct_id);
}

void fill(const MasterRow& row, MasterDirectData& direct)
{
    row("direct_no", direct.direct_no);
    row("timing_no", direct.timing_no);
    row("factor_1", direct.factor_1);
    row("factor_2", direct.factor_2);
}

bool QNMasterDataManager::getEnemyData(const std::string& id, MasterEnemyData* data) const
{
    return m_tables->enemies.get(id, data);
}

bool QNMasterDataManager::getAdvancedEnemyData(const std::string& id, MasterAdvanceEnemyData* data) const
{
    return m_tables->advancedEnemies.get(id, data);
}

bool QNMasterDataManager::getSpecialEnemyData(const std::string& id, MasterSpecialEnemyData* data) const
{
    return m_tables->specialEnemies.get(id, data);
}

bool QNMasterDataManager::getBattlePatternData(const std::string& id, MasterBattlePattenData* data) const
{
    return m_tables->patterns.get(id, data);
}

bool QNMasterDataManager::getAdvancedBattlePatternData(const std::string& id, MasterAdvanceBattlePattenData* data) const
{
    return m_tables->advancedPatterns.get(id, data);
}

bool QNMasterDataManager::getSpecialBattlePatternData(const std::string& id, MasterSpecialBattlePattenData* data) const
{
    return m_tables->specialPatterns.get(id, data);
}

// A draw of 0 picks the first row of the group, whatever its weight: replayed battles rely on it.
static bool selectPattern(const MasterTable<MasterBattlePattenData>& table, int group, std::string* id)
{
    // Drawn once per call and before the rows are read, even if the group turns out to have none.
    const int draw = QNCommon::getRandValue(0, 99999);
    int sum = 0;
    for (const auto& [key, entry] : table.rows()) {
        const picojson::object& row = json::object(entry);
        if (json::integer(row, "group") != group)
            continue;
        // Weights add up in row order until they reach the draw. With weights 30000 and 70000, a
        // draw of 30000 stops at the first row, while 30001 goes on to the sum 100000 and takes
        // the second. Reordering the rows therefore changes what a given draw picks.
        sum += json::integer(row, "probability");
        if (sum >= draw) {
            *id = key;
            break;
        }
    }
    // True does not mean that a row was picked: for a group without rows, or with weights that sum
    // to less than the draw, *id keeps what the caller put there.
    return true;
}

bool QNMasterDataManager::randSelectBattlePatternData(int group, std::string* id) const
{
    return selectPattern(m_tables->patterns, group, id);
}

bool QNMasterDataManager::randSelectAdvancedBattlePatternData(int group, std::string* id) const
{
    return selectPattern(m_tables->advancedPatterns, group, id);
}

bool QNMasterDataManager::randSelectSpecialBattlePatternData(int group, std::string* id) const
{
    return selectPattern(m_tables->specialPatterns, group, id);
}

// Lists the normal patterns of a group as JSON, keyed by pattern id, with the id and name of the
// enemy in each filled slot. A pattern without named enemies still appears, with an empty object.
picojson::object QNMasterDataManager::getBattlePatternDataFromGroupId(int group) const
{
    picojson::object patterns;
    for (const auto& [id, row] : m_tables->patterns.rows()) {
        // The id comes from the rows of this same table, so the result is used without a null
        // test.
        const MasterBattlePattenData& pattern = *m_tables->patterns.find(id);
        if (pattern.group != group)
            continue;
        picojson::object slots;
        for (size_t i = 0; i < pattern.enemy.size(); ++i) {
            const std::string& enemyId = pattern.enemy[i].id;
            if (!isNamed(enemyId))
                continue;
            // Made anew for each slot, so an enemy id that is not found cannot take over the name
            // from the slot before.
            MasterEnemyData enemy;
            getEnemyData(enemyId, &enemy);
            // The key keeps the slot's position and leaves gaps: enemies in the first and third
            // slots give enemy_01 and enemy_03.
            slots[engine::format("enemy_%02zu", i + 1)] = picojson::value(
                picojson::object{{"enemy_id", picojson::value(enemyId)}, {"name", picojson::value(enemy.name)}});
        }
        patterns[id] = picojson::value(std::move(slots));
    }
    return patterns;
}

bool QNMasterDataManager::getEnemySkillData(const std::string& id, MasterEnemySkillData* data) const
{
    // The label passed here differs from the method's name, which matters when searching the code
    // for it.
    return getOrAlert(m_tables->enemySkills, id, data, "getQuestEnemySkillData");
}

bool QNMasterDataManager::getTreasureData(const std::string& id, MasterQuestTreasureData* data) const
{
    return m_tables->treasures.get(id, data);
}

bool QNMasterDataManager::getEnemyProductionData(const std::string& id, MasterProductionData* data) const
{
    return m_tables->enemyProductions.get(id, data);
}

bool QNMasterDataManager::getBgmSetData(const std::string& areaId, int battle, MasterBgmSetData* data) const
{
    for (const auto& [key, entry] : m_tables->bgmSets) {
        const picojson::object& row = json::object(entry);
        int first, last; // written as "3-5"
        // first and last hold no value until sscanf has read both, so its count is tested before
        // first. A lone "4" yields one number and is skipped; a single battle has to be written
        // "4-4".
        if (std::sscanf(json::text(row, "battle_count").c_str(), "%d-%d", &first, &last) != 2 || first < 0)
            continue;
        // Both ends belong to the range, so "3-5" covers battles 3, 4 and 5. Where ranges of an
        // area overlap, the first row wins; with no match, *data stays as it was.
        if (json::text(row, "id") == areaId && first <= battle && battle <= last) {
            *data = {first, last, json::text(row, "bgm")};
            return true;
        }
    }
    return false;
}

bool QNMasterDataManager::getDirectSetData(const std::string& id, MasterDirectSetData* data) const
{
    return getOrAlert(m_tables->directSets, id, data, "getDirectSetData");
}

bool QNMasterDataManager::getDirectData(const std::string& id, MasterDirectData* data) const
{
    return getOrAlert(m_tables->directs, id, data, "getDirectData");
}
