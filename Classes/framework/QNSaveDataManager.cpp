#include "framework/QNSaveDataManager.h"

#include "common/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

#include <algorithm>

namespace {

constexpr int STAMINA_INTERVAL = 300, BATTLE_POINT_INTERVAL = 1200, ORB_INTERVAL = 10800; // seconds per point

// The keys of each record.
constexpr auto PLAYER = [](auto& visit, auto& player) {
    visit("usrId", player.usrId);
    visit("name", player.name);
    visit("region", player.region);
    visit("rank", player.rank);
    visit("exp", player.exp);
    visit("stamina", player.stamina);
    visit("staminaMax", player.staminaMax);
    visit("totalCost", player.totalCost);
    visit("coin", player.coin);
    visit("stone", player.stone);
    visit("teamSlot", player.teamSlot);
    visit("boxMax", player.boxMax);
    visit("friendPt", player.friendPt);
    visit("friendMax", player.friendMax);
    visit("tutorial", player.tutorial);
    visit("group", player.group);
    visit("sum_of_moeny", player.sum_of_moeny);
    visit("battle_point", player.battle_point);
    visit("battle_pointMax", player.battle_pointMax);
    visit("payment_total_flg", player.payment_total_flg);
    visit("install_time", player.install_time);
    visit("update_time", player.update_time);
    visit("review", player.review);
    visit("orb", player.orb);
    visit("orbMax", player.orbMax);
    visit("team_cnt", player.team_cnt);
    visit("ring", player.ring);
};
constexpr auto CARD = [](auto& visit, auto& card) {
    visit("serialid", card.serialid);
    visit("lv", card.lv);
    visit("exp", card.exp);
    visit("skill_lv", card.skill_lv);
    visit("skill_exp", card.skill_exp);
    visit("hpPlus", card.hpPlus);
    visit("atkPlus", card.atkPlus);
    visit("healPlus", card.healPlus);
    visit("favorite", card.favorite);
    visit("getnew", card.getnew);
    visit("gettime", card.gettime);
    visit("limit_break", card.limit_break);
};
constexpr auto ITEM = [](auto& visit, auto& item) {
    visit("serialid", item.serialid);
    visit("favorite", item.favorite);
    visit("getnew", item.getnew);
    visit("gettime", item.gettime);
    visit("count", item.count);
};
constexpr auto TEAM = [](auto& visit, auto& team) {
    visit("leader", team.leader);
    visit("member1", team.member1);
    visit("member2", team.member2);
    visit("member3", team.member3);
    visit("member4", team.member4);
    visit("voice", team.voice);
};
constexpr auto AREA = [](auto& visit, auto& area) {
    visit("state", area.state);
    visit("cnt", area.cnt);
    visit("stepAnime", area.stepAnime);
};
constexpr auto LIBRARY = [](auto& visit, auto& entry) { visit("state", entry.state); };

// Empties the record, then fills it from the entry. False when there is none.
template <class Record, class Keys>
bool read(const picojson::object& block, const std::string& key, Record* record, Keys keys)
{
    *record = {};
    const auto entry = block.find(key);
    if (entry == block.end())
        return false;
    const json::Reader reader(json::object(entry->second));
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

std::string inventoryKey(int id)
{
    return engine::format("%04d", id);
}

void findEmptyIds(const picojson::object& block, int* ids, int count)
{
    for (int id = 0; count > 0; ++id) {
        if (block.contains(inventoryKey(id)))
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

QNSaveDataManager::QNSaveDataManager()
{
    m_staminaPts.initialize(STAMINA_INTERVAL);
    m_battlePointPts.initialize(BATTLE_POINT_INTERVAL);
    m_orbPts.initialize(ORB_INTERVAL);
}

bool QNSaveDataManager::loadSaveDataFromJsonString(const std::string& text)
{
    if (auto document = json::parse(text); document && document->is<picojson::object>()) {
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
    picojson::value& block = m_saveData[name];
    if (!block.is<picojson::object>())
        block.set(picojson::object());
    return block.get<picojson::object>();
}

bool QNSaveDataManager::getPlayerData(SavePlayerData* data) const
{
    read(m_saveData, "player", data, PLAYER);
    return !m_saveData.empty();
}

bool QNSaveDataManager::setPlayerData(const SavePlayerData* data)
{
    m_saveData["player"] = picojson::value(entryOf(*data, PLAYER));
    return true;
}

int QNSaveDataManager::getTeamCount() const
{
    return json::integer(block("player"), "team_cnt");
}

bool QNSaveDataManager::getCharacterData(const std::string& key, SaveCharacterData* data) const
{
    return read(block("character"), key, data, CARD);
}

bool QNSaveDataManager::setCharacterData(const std::string& key, const SaveCharacterData* data)
{
    writableBlock("character")[key] = picojson::value(entryOf(*data, CARD));
    return true;
}

bool QNSaveDataManager::getCharacterDataFromInventoryId(int id, SaveCharacterData* data) const
{
    return getCharacterData(inventoryKey(id), data);
}

bool QNSaveDataManager::setCharacterDataFromInventoryId(int id, const SaveCharacterData* data)
{
    return setCharacterData(inventoryKey(id), data);
}

bool QNSaveDataManager::removeCharacterDataFromInventoryId(int id)
{
    return removeCharacterData(inventoryKey(id));
}

void QNSaveDataManager::clearNewFlagCharacterData()
{
    for (auto& [key, entry] : writableBlock("character")) {
        SaveCharacterData card;
        getCharacterData(key, &card);
        card.getnew = false;
        setCharacterData(key, &card);
    }
}

int QNSaveDataManager::getEmptyCharacterInventoryId() const
{
    int id;
    getEmptyCharacterInventoryIds(&id, 1);
    return id;
}

void QNSaveDataManager::getEmptyCharacterInventoryIds(int* ids, int count) const
{
    findEmptyIds(block("character"), ids, count);
}

bool QNSaveDataManager::getItemData(const std::string& key, SaveItemData* data) const
{
    return read(block("item"), key, data, ITEM);
}

bool QNSaveDataManager::setItemData(const std::string& key, const SaveItemData* data)
{
    SaveItemData stack = *data;
    stack.count = std::min(stack.count, SaveItemData::STACK_MAX);
    writableBlock("item")[key] = picojson::value(entryOf(stack, ITEM));
    return true;
}

bool QNSaveDataManager::addItemData(const std::string& key, const SaveItemData* data)
{
    SaveItemData old;
    getItemData(key, &old);
    SaveItemData sum = *data;
    sum.count += old.count;
    return setItemData(key, &sum);
}

bool QNSaveDataManager::getItemDataFromInventoryId(int id, SaveItemData* data) const
{
    return getItemData(inventoryKey(id), data);
}

bool QNSaveDataManager::setItemDataFromInventoryId(int id, const SaveItemData* data)
{
    return setItemData(inventoryKey(id), data);
}

bool QNSaveDataManager::addItemDataFromInventoryId(int id, const SaveItemData* data)
{
    return addItemData(inventoryKey(id), data);
}

bool QNSaveDataManager::removeItemDataFromInventoryId(int id)
{
    return removeItemData(inventoryKey(id));
}

void QNSaveDataManager::clearNewFlagItemData()
{
    for (auto& [key, entry] : writableBlock("item")) {
        SaveItemData item;
        getItemData(key, &item);
        item.getnew = false;
        setItemData(key, &item);
    }
}

int QNSaveDataManager::getEmptyItemInventoryId() const
{
    int id;
    getEmptyItemInventoryIds(&id, 1);
    return id;
}

void QNSaveDataManager::getEmptyItemInventoryIds(int* ids, int count) const
{
    findEmptyIds(block("item"), ids, count);
}

bool QNSaveDataManager::getTeamData(const std::string& key, SaveTeamData* data) const
{
    return read(block("team"), key, data, TEAM);
}

bool QNSaveDataManager::setTeamData(const std::string& key, const SaveTeamData* data)
{
    writableBlock("team")[key] = picojson::value(entryOf(*data, TEAM));
    return true;
}

bool QNSaveDataManager::getTeamDataFromSlotId(int slot, SaveTeamData* data) const
{
    return getTeamData(inventoryKey(slot), data);
}

bool QNSaveDataManager::setTeamDataFromSlotId(int slot, const SaveTeamData* data)
{
    return setTeamData(inventoryKey(slot), data);
}

bool QNSaveDataManager::getAreaData(const std::string& id, SaveAreaData* data) const
{
    if (!isContainsKeyFromAreas(id))
        return false;
    read(block("areas"), id, data, AREA);
    const picojson::array& missions = json::array(json::object(block("areas"), id), "mission");
    for (size_t i = 0; i < std::min(missions.size(), data->mission.size()); ++i)
        data->mission[i] = json::text(missions[i]);
    return true;
}

bool QNSaveDataManager::setAreaData(const std::string& id, const SaveAreaData* data)
{
    picojson::array missions;
    for (const std::string& mission : data->mission) {
        if (!mission.empty())
            missions.emplace_back(mission);
    }
    picojson::object entry = entryOf(*data, AREA);
    entry["mission"] = picojson::value(std::move(missions));
    writableBlock("areas")[id] = picojson::value(std::move(entry));
    return true;
}

bool QNSaveDataManager::getCharacterLibraryData(const std::string& id, SaveCharacterLibraryData* data) const
{
    return read(block("charLibrary"), id, data, LIBRARY);
}

bool QNSaveDataManager::setCharacterLibraryData(const std::string& id, const SaveCharacterLibraryData* data)
{
    writableBlock("charLibrary")[id] = picojson::value(entryOf(*data, LIBRARY));
    return true;
}

bool QNSaveDataManager::getItemLibraryData(const std::string& id, SaveItemLibraryData* data) const
{
    return read(block("itemLibrary"), id, data, LIBRARY);
}

bool QNSaveDataManager::setItemLibraryData(const std::string& id, const SaveItemLibraryData* data)
{
    writableBlock("itemLibrary")[id] = picojson::value(entryOf(*data, LIBRARY));
    return true;
}
