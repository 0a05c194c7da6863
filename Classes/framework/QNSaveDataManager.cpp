/*
 * Keeps the whole save as one JSON object in memory and gives typed access to its blocks, such as
 * "player", "item" and "areas". Getters turn an entry into a record through read(), and setters
 * build a new entry with entryOf() and put it in place of the old one. The setters change only
 * this object in memory. A load replaces all of it at once.
 */
#include "framework/QNSaveDataManager.h"

#include "common/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "protocol/Limits.h"
#include "protocol/Points.h"
#include "save/SaveDataKeys.h"

#include <algorithm>

namespace {

// Empties the record, then fills it from the entry. False when there is none.
template <class Record, class Keys>
bool read(const picojson::object& block, const std::string& key, Record* record, Keys keys)
{
    *record = {};
    const auto entry = block.find(key);
    if (entry == block.end())
        return false;
    const json::Reader reader(json::object(entry->second));
    // The same Keys object runs here with a Reader and in entryOf() with a Writer, so each field
    // is loaded and stored under one key.
    keys(reader, *record);
    return true;
}

// A whole new entry: keys that the record does not carry are gone.
template <class Record, class Keys>
picojson::object entryOf(const Record& record, Keys keys)
{
    json::Writer writer;
    keys(writer, record);
    return writer.row();
}

// Collects the lowest free numbers: with "0000", "0001" and "0003" taken, a count of 3 gives 2, 4
// and 5. `ids` needs room for `count` numbers. Nothing is reserved, so a second call before the
// entries are stored gives the same ones.
void findEmptyIds(const picojson::object& block, int* ids, int count)
{
    for (int id = 0; count > 0; ++id) {
        if (block.contains(QNSaveDataManager::keyOf(id)))
            continue;
        *ids++ = id;
        --count;
    }
}

}

QNSaveDataManager* QNSaveDataManager::m_SharedSaveDataManager = nullptr;

QNSaveDataManager* QNSaveDataManager::sharedSaveDataManager()
{
    if (!m_SharedSaveDataManager)
        m_SharedSaveDataManager = new QNSaveDataManager();
    return m_SharedSaveDataManager;
}

void QNSaveDataManager::purgeSharedSaveDataManager()
{
    delete std::exchange(m_SharedSaveDataManager, nullptr);
}

QNSaveDataManager::QNSaveDataManager()
{
    m_staminaPts.initialize(STAMINA_INTERVAL);
    m_battlePointPts.initialize(BATTLE_POINT_INTERVAL);
    m_orbPts.initialize(ORB_INTERVAL);
}

std::string QNSaveDataManager::keyOf(int number)
{
    // 7 becomes "0007". Longer numbers are not cut, but from 10000 on the keys no longer sort by
    // number.
    return engine::format("%04d", number);
}

bool QNSaveDataManager::loadSaveDataFromJsonString(const std::string& text)
{
    if (auto document = json::parse(text); document && document->is<picojson::object>()) {
        // Blocks that the new text lacks are gone, not kept from the old save.
        m_saveData = std::move(document->get<picojson::object>());
        m_isLoaded = true;
    } else {
        engine::log(engine::LogLevel::error, "save", "the save data cannot be read; the old one stays");
    }
    return true;
}

const picojson::object& QNSaveDataManager::block(const char* name) const
{
    return json::object(m_saveData, name);
}

picojson::object& QNSaveDataManager::writableBlock(const char* name)
{
    // Adds the block when it is missing. A value of another type under this name is replaced by an
    // empty object, as get() below needs one.
    picojson::value& block = m_saveData[name];
    if (!block.is<picojson::object>())
        block.set(picojson::object());
    return block.get<picojson::object>();
}

bool QNSaveDataManager::getPlayerData(SavePlayerData* data) const
{
    // The player is a single entry at the top level, so the save itself serves as the block here.
    read(m_saveData, "player", data, SAVE_PLAYER_KEYS);
    // Tells whether there is a save at all, not whether it has a player; without that entry the
    // record is just empty.
    return !m_saveData.empty();
}

bool QNSaveDataManager::setPlayerData(const SavePlayerData* data)
{
    m_saveData["player"] = picojson::value(entryOf(*data, SAVE_PLAYER_KEYS));
    return true;
}

int QNSaveDataManager::getTeamCount() const
{
    return json::integer(block("player"), "team_cnt");
}

bool QNSaveDataManager::getCharacterData(const std::string& key, SaveCharacterData* data) const
{
    return read(block("character"), key, data, SAVE_CARD_KEYS);
}

bool QNSaveDataManager::setCharacterData(const std::string& key, const SaveCharacterData* data)
{
    writableBlock("character")[key] = picojson::value(entryOf(*data, SAVE_CARD_KEYS));
    return true;
}

void QNSaveDataManager::getEmptyCharacterInventoryIds(int* ids, int count) const
{
    findEmptyIds(block("character"), ids, count);
}

bool QNSaveDataManager::getItemData(const std::string& key, SaveItemData* data) const
{
    return read(block("item"), key, data, SAVE_ITEM_KEYS);
}

bool QNSaveDataManager::setItemData(const std::string& key, const SaveItemData* data)
{
    SaveItemData stack = *data;
    // The limit applies to a copy, so the caller's record keeps its own count. addItemData()
    // stores through here and is capped as well.
    stack.count = std::min(stack.count, LARGEST_STACK);
    writableBlock("item")[key] = picojson::value(entryOf(stack, SAVE_ITEM_KEYS));
    return true;
}

bool QNSaveDataManager::addItemData(const std::string& key, const SaveItemData* data)
{
    SaveItemData old;
    getItemData(key, &old);
    SaveItemData sum = *data;
    // Only the count is added up; the other fields come from the new data. With 30 stored and 5
    // added the entry gets 35, or LARGEST_STACK if that is less.
    sum.count += old.count;
    return setItemData(key, &sum);
}

void QNSaveDataManager::clearNewFlags(const char* blockName)
{
    for (auto& [key, entry] : writableBlock(blockName)) {
        // Changes the entries in place, so their other keys survive. Values that are not objects
        // are passed over, since get() would fail on them.
        if (entry.is<picojson::object>())
            entry.get<picojson::object>()["getnew"] = json::value(false);
    }
}

void QNSaveDataManager::getEmptyItemInventoryIds(int* ids, int count) const
{
    findEmptyIds(block("item"), ids, count);
}

bool QNSaveDataManager::getTeamData(const std::string& key, SaveTeamData* data) const
{
    return read(block("team"), key, data, SAVE_TEAM_KEYS);
}

bool QNSaveDataManager::setTeamData(const std::string& key, const SaveTeamData* data)
{
    writableBlock("team")[key] = picojson::value(entryOf(*data, SAVE_TEAM_KEYS));
    return true;
}

bool QNSaveDataManager::getAreaData(const std::string& id, SaveAreaData* data) const
{
    // Leaves the caller's record as it was, whereas the other entry getters empty it on a miss.
    if (!isContainsKeyFromAreas(id))
        return false;
    read(block("areas"), id, data, SAVE_AREA_KEYS);
    const picojson::array& missions = json::array(json::object(block("areas"), id), "mission");
    // Bounded by both sides: extra missions in the save are dropped, and places beyond a short
    // list stay as read() left them.
    for (size_t i = 0; i < std::min(missions.size(), data->mission.size()); ++i)
        data->mission[i] = json::text(missions[i]);
    return true;
}

bool QNSaveDataManager::setAreaData(const std::string& id, const SaveAreaData* data)
{
    picojson::array missions;
    for (const std::string& mission : data->mission) {
        // Empty places are not stored, so the rest move up: "a", "", "b" is saved as "a", "b" and
        // comes back in places 0 and 1.
        if (!mission.empty())
            missions.emplace_back(mission);
    }
    picojson::object entry = entryOf(*data, SAVE_AREA_KEYS);
    entry["mission"] = picojson::value(std::move(missions));
    writableBlock("areas")[id] = picojson::value(std::move(entry));
    return true;
}

bool QNSaveDataManager::getCharacterLibraryData(const std::string& id, SaveCharacterLibraryData* data) const
{
    // Cards and items share SAVE_LIBRARY_KEYS, so a key added there needs a field in both library
    // records.
    return read(block("charLibrary"), id, data, SAVE_LIBRARY_KEYS);
}

bool QNSaveDataManager::setCharacterLibraryData(const std::string& id, const SaveCharacterLibraryData* data)
{
    writableBlock("charLibrary")[id] = picojson::value(entryOf(*data, SAVE_LIBRARY_KEYS));
    return true;
}

bool QNSaveDataManager::getItemLibraryData(const std::string& id, SaveItemLibraryData* data) const
{
    return read(block("itemLibrary"), id, data, SAVE_LIBRARY_KEYS);
}

bool QNSaveDataManager::setItemLibraryData(const std::string& id, const SaveItemLibraryData* data)
{
    // setItemData() does not touch this block, so a caller that adds a new item has to record it
    // here too.
    writableBlock("itemLibrary")[id] = picojson::value(entryOf(*data, SAVE_LIBRARY_KEYS));
    return true;
}
