/*
 * Looks up quests and areas, each kept in an ordinary, an advanced and a special table, and the
 * conditions and release rules of areas. Typed lookups go through a table's get(), while the quest
 * functions that need the raw JSON row go through findRow(). The common lookups let the id choose
 * the table by means of the tests in QNCommon. All of it reads the tables of the last load and
 * changes none of them.
 */
#include "common/QNCommon.h"
#include "framework/MasterTables.h"

void fill(const MasterRow& row, MasterQuestData& quest)
{
    row("name", quest.name);
    row("type", quest.type);
    row("story_type", quest.story_type);
    row("location_id", quest.location_id);
    row("release", quest.release);
    row("release_value", quest.release_value);
    row("start_time", quest.start_time);
    row("end_time", quest.end_time);
    row("quest_difficulty", quest.quest_difficulty);
    row("sort_priority", quest.sort_priority);
    row("event_id", quest.event_id);
}

void fill(const MasterRow& row, MasterAreaData& area)
{
    row("quest_id", area.quest_id);
    row("name", area.name);
    row("area_bg_id", area.area_bg_id);
    row("stamina_cost", area.stamina_cost);
    row("battle_count", area.battle_count);
    row("plus_drop", area.plus_drop);
    row("area_conditions", area.area_conditions);
    row("conditions_text", area.conditions_text);
    row("direct_set_id", area.direct_set_id);
    row("gi_bt_balance", area.gi_bt_balance);
    row("go_bt_balance", area.go_bt_balance);
    row("syo_bt_balance", area.syo_bt_balance);
    row("ka_bt_balance", area.ka_bt_balance);
    row("gu_bt_balance", area.gu_bt_balance);
    // A key with a number pattern stands for a run of keys, one for each element of the field. The
    // pattern must match the document's spelling: this one pads to two digits, as in "group_03",
    // while "icon_%d" below gives "icon_3".
    row("group_%02d", area.group);
    row("release_area_id", area.release_area_id);
    row("goal_flag", area.goal_flag);
    row("clear_volume", area.clear_volume);
    row("start_text", area.start_text);
    row("end_text", area.end_text);
    row("area_bgm", area.area_bgm);
    row("boss_bgm", area.boss_bgm);
    row("area_difficulty", area.area_difficulty);
    row("unit_probability", area.unit_probability);
    row("unit_probability_conditions", area.unit_probability_conditions);
}

void fill(const MasterRow& row, MasterAreaConditionsData& conditions)
{
    row("level", conditions.level);
    row("level_text", conditions.level_text);
    row("bar_icon_%d", conditions.bar_icon);
    row("icon_%d", conditions.icon);
    row("text_%d", conditions.text);
}

void fill(const MasterRow& row, MasterRankReleaseAreaData& release)
{
    row("release_rank", release.release_rank);
    row("area_id", release.area_id);
    row("reward", release.reward);
    row("reward_volume", release.reward_volume);
}

void fill(const MasterRow& row, MasterQuestReleaseAreaData& release)
{
    row("area_id", release.area_id);
    row("unlock_type", release.unlock_type);
    row("release_text", release.release_text);
    row("lock_text", release.lock_text);
    row("conditions_%d", release.conditions);
    row("reward", release.reward);
    row("reward_volume", release.reward_volume);
}

// Gives the row inside the table, not a copy, so the pointer must not be kept past the next load.
// The parameter type also means that the ordinary, advanced and special quest tables must go on
// sharing the record MasterQuestData.
static const picojson::object* findRow(const MasterTable<MasterQuestData>& table, const std::string& id)
{
    const auto row = table.rows().find(id);
    return row == table.rows().end() ? nullptr : &json::object(row->second);
}

static bool copyRow(const MasterTable<MasterQuestData>& table, const std::string& id, picojson::object& copy)
{
    const picojson::object* row = findRow(table, id);
    // The caller gets a copy of its own that outlives a reload. On a miss its object is left
    // alone, and the null pointer turns into false below.
    if (row)
        copy = *row;
    return row;
}

template <class Record>
static void appendIds(const MasterTable<Record>& table, std::vector<std::string>& ids)
{
    // The ids arrive in ascending order, since a picojson object is a sorted map. Ids already in
    // the vector stay in front of them.
    for (const auto& [id, row] : table.rows())
        ids.push_back(id);
}

bool QNMasterDataManager::getQuestData(const std::string& id, MasterQuestData* data) const
{
    if (!m_tables->quests.get(id, data))
        return false;
    // An ordinary quest reports 0 whatever its row says, while getAdvancedQuestData() passes the
    // record on unchanged. getQuestCommonData() skips this step as well, so the two lookups can
    // differ in this field for the same quest.
    data->sort_priority = 0;
    return true;
}

bool QNMasterDataManager::getAdvancedQuestData(const std::string& id, MasterQuestData* data) const
{
    return m_tables->advancedQuests.get(id, data);
}

bool QNMasterDataManager::getSpecialQuestData(const std::string& id, MasterSpecialQuestData* data) const
{
    const picojson::object* row = findRow(m_tables->specialQuests, id);
    // Writes straight into the caller's record, key by key. A field whose key the row lacks keeps
    // what the caller had in it, so a record that is used again should be reset first.
    if (row)
        setQuestCommonData(*row, data);
    return row;
}

int QNMasterDataManager::getQuestCommonData(const std::string& id, MasterQuestCommonData* data)
{
    // The function is static and has no manager of its own, so it always reads the shared one,
    // creating it if need be.
    const Tables& tables = *sharedMasterDataManager()->m_tables;
    const bool special = QNCommon::isSpecialQuestId(id), advanced = QNCommon::isAdvancedQuestId(id);
    // The special test comes first and wins if an id should pass both. An id that passes neither
    // is looked up among the ordinary quests.
    const auto* row = findRow(special ? tables.specialQuests : advanced ? tables.advancedQuests : tables.quests, id);
    if (!row)
        return QUEST_NONE;

    // Must come before the test of data->type below, which reads what this has just filled in.
    setQuestCommonData(*row, data);
    // Towers share the special table with events, and only the row's type tells them apart: type 5
    // gives QUEST_TOWER, any other, such as 3, gives QUEST_EVENT. For the other two tables the id
    // alone decides and the type is not looked at.
    if (special)
        return data->type == QUEST_TOWER ? QUEST_TOWER : QUEST_EVENT;
    return advanced ? QUEST_CHARACTER : QUEST_NORMAL;
}

bool QNMasterDataManager::getQuestDataObject(const std::string& id, picojson::object& row) const
{
    return copyRow(m_tables->quests, id, row);
}

bool QNMasterDataManager::getAdvancedQuestDataObject(const std::string& id, picojson::object& row) const
{
    return copyRow(m_tables->advancedQuests, id, row);
}

bool QNMasterDataManager::getSpecialQuestDataObject(const std::string& id, picojson::object& row) const
{
    return copyRow(m_tables->specialQuests, id, row);
}

void QNMasterDataManager::setQuestCommonData(const picojson::object& row, MasterQuestCommonData* data)
{
    fill(MasterRow(row), *data);
}

const picojson::object& QNMasterDataManager::getQuestDatas() const
{
    // This is the live map of the table, not a copy. Take what is needed before the next load
    // replaces the tables.
    return m_tables->quests.rows();
}

const picojson::object& QNMasterDataManager::getAdvancedQuestDatas() const
{
    return m_tables->advancedQuests.rows();
}

void QNMasterDataManager::getSpecialQuestIds(std::vector<std::string>& ids) const
{
    appendIds(m_tables->specialQuests, ids);
}

bool QNMasterDataManager::getAreaData(const std::string& id, MasterAreaData* data) const
{
    return m_tables->areas.get(id, data);
}

bool QNMasterDataManager::getAdvancedAreaData(const std::string& id, MasterAreaData* data) const
{
    return m_tables->advancedAreas.get(id, data);
}

bool QNMasterDataManager::getSpecialAreaData(const std::string& id, MasterSpecialAreaData* data) const
{
    return m_tables->specialAreas.get(id, data);
}

bool QNMasterDataManager::getAreaCommonData(const std::string& id, MasterAreaData* data) const
{
    if (QNCommon::isAdvancedAreaId(id))
        return getAdvancedAreaData(id, data);
    // The same pointer goes to the special lookup, so MasterSpecialAreaData has to stay the same
    // type as MasterAreaData or a base of it. Ids that pass neither test fall through to the
    // ordinary areas.
    return QNCommon::isSpecialAreaId(id) ? getSpecialAreaData(id, data) : getAreaData(id, data);
}

const picojson::object& QNMasterDataManager::getAreaDatas() const
{
    return m_tables->areas.rows();
}

const picojson::object& QNMasterDataManager::getAdvancedAreaDatas() const
{
    return m_tables->advancedAreas.rows();
}

const picojson::object& QNMasterDataManager::getSpecialAreaDatas() const
{
    return m_tables->specialAreas.rows();
}

void QNMasterDataManager::getSpecialAreaIds(std::vector<std::string>& ids) const
{
    appendIds(m_tables->specialAreas, ids);
}

bool QNMasterDataManager::getAreaConditionsData(const std::string& areaId, MasterAreaConditionsData* data) const
{
    return m_tables->areaConditions.get(areaId, data);
}

bool QNMasterDataManager::getRankReleaseAreaData(const std::string& id, MasterRankReleaseAreaData* data) const
{
    return m_tables->rankReleaseAreas.get(id, data);
}

bool QNMasterDataManager::getRankReleaseAreaData(int number, MasterRankReleaseAreaData* data) const
{
    // Builds the row's key from its number: 7 becomes "RR000007". The zeros also make the keys
    // sort in the order of their numbers, on which getNextRankReleaseAreaData() depends.
    return getRankReleaseAreaData(engine::format("RR%06d", number), data);
}

bool QNMasterDataManager::getNextRankReleaseAreaData(int rank, MasterRankReleaseAreaData* data) const
{
    // Goes through the rows in key order and stops at the first match, so it finds the nearest
    // release only while release_rank rises along with the keys. With releases at ranks 5, 10 and
    // 20, rank 10 passes over the first two, as its own rank does not count, and gets the one at
    // 20.
    for (const auto& [id, row] : m_tables->rankReleaseAreas.rows()) {
        if (m_tables->rankReleaseAreas.find(id)->release_rank > rank)
            return getRankReleaseAreaData(id, data);
    }
    // No release lies above this rank; the caller's record has not been touched.
    return false;
}

bool QNMasterDataManager::getQuestReleaseAreaData(const std::string& id, MasterQuestReleaseAreaData* data) const
{
    return m_tables->questReleaseAreas.get(id, data);
}

const picojson::object& QNMasterDataManager::getQuestReleaseAreaDatas() const
{
    return m_tables->questReleaseAreas.rows();
}
