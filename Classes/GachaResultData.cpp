/*
 * Carries the result of one gacha draw from the server's reply to the save data. initGachaState()
 * empties everything and notes the draw, the parse methods append to the lists, and
 * parseLibraryData() then marks records that are already in them. writeSaveDataManager() comes
 * last and copies the lists to the save once per draw. Library states parsed before the cards and
 * items would find no record to mark.
 */
#include "GachaResultData.h"

#include "common/Json.h"
#include "framework/QNSaveDataManager.h"

#include <algorithm>
#include <cstdlib>

void GachaResultData::initGachaState(int type, int count, int stage)
{
    // Must come first, since clear() resets the type and count that are set below. The stage is
    // not reset there and keeps its value until the next draw.
    clear();
    GachaResultData::type = type;
    GachaResultData::count = count;
    GachaResultData::stage = stage;
}

void GachaResultData::clear()
{
    type = -1;
    count = 0;
    characterDataList.clear();
    additionCharacterDataList.clear();
    itemDataList.clear();
    itemSaveAddDataList.clear();
    itemInventry.clear();
    // Lets writeSaveDataManager() write again for the next draw.
    safetyFlag = false;
}

void GachaResultData::parseCharacterData(std::vector<GachaCharacterData>& list, const picojson::object& cards)
{
    // The object's key is the inventory id as text. Cards are appended, so a second call adds to
    // the list instead of replacing it.
    for (const auto& [key, entry] : cards) {
        const json::Reader read(json::object(entry));
        // The reference holds for this round only, as the next emplace_back() may move the list's
        // storage.
        GachaCharacterData& card = list.emplace_back();
        card.inventoryId = std::atoi(key.c_str());
        read("serialid", card.serialid);
        read("lv", card.lv);
        read("exp", card.exp);
        read("skill_lv", card.skill_lv);
        read("skill_exp", card.skill_exp);
        read("hpPlus", card.hpPlus);
        read("atkPlus", card.atkPlus);
        read("healPlus", card.healPlus);
        read("gettime", card.gettime);
        read("favorite", card.favorite);
        read("getnew", card.getnew);
    }
}

static GachaItemData readItem(const std::string& key, const picojson::object& row)
{
    GachaItemData item;
    item.inventoryId = std::atoi(key.c_str());
    const json::Reader read(row);
    read("serialid", item.serialid);
    read("gettime", item.gettime);
    read("favorite", item.favorite);
    read("getnew", item.getnew);
    read("count", item.count);
    return item;
}

void GachaResultData::parseItemData(
    std::vector<GachaItemData>& list, const picojson::object& items, const picojson::array& index, bool byIndex)
{
    // Without the index the items come in the object's key order, which is by text, so "10" stands
    // before "9".
    if (!byIndex) {
        for (const auto& [key, entry] : items)
            list.push_back(readItem(key, json::object(entry)));
        return;
    }
    // The index sets the order: ["12", "7"] gives 12 and then 7. Keys that the items lack are
    // skipped, and a key listed twice gives two entries.
    for (const picojson::value& key : index) {
        if (json::has(items, json::text(key)))
            list.push_back(readItem(json::text(key), json::object(items, json::text(key))));
    }
}

// The first record of this serial id takes the state. False when there is none.
template <class Record>
static bool setLibraryState(std::vector<Record>& list, const std::string& serialId, int state)
{
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const Record& record) { return record.serialid == serialId; });
    if (found == list.end())
        return false;
    found->libraryState = state;
    return true;
}

void GachaResultData::parseLibraryData(const picojson::object& states, bool cards)
{
    QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
    for (const auto& [serialId, entry] : states) {
        const int state = json::integer(json::object(entry), "state");
        if (cards) {
            // Both lists are searched before the test below. Joined in one || expression, a hit in
            // the first would skip the second and leave its record without the state.
            const bool drawn = setLibraryState(characterDataList, serialId, state);
            const bool given = setLibraryState(additionCharacterDataList, serialId, state);
            const SaveCharacterLibraryData library{state};
            if (drawn || given)
                save->setCharacterLibraryData(serialId, &library);
        } else {
            // This list gets the state too, but only a hit in itemSaveAddDataList reaches the
            // save, the same list that writeSaveDataManager() writes.
            setLibraryState(itemDataList, serialId, state);
            const SaveItemLibraryData library{state};
            if (setLibraryState(itemSaveAddDataList, serialId, state))
                save->setItemLibraryData(serialId, &library);
        }
    }
}

void GachaResultData::writeSaveDataManager()
{
    // A repeated call for the same draw does nothing until clear() resets the flag.
    if (safetyFlag)
        return;
    QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
    for (const auto* list : {&characterDataList, &additionCharacterDataList}) {
        for (const GachaCharacterData& card : *list) {
            // Filled by position, so the values must keep the order of the record's fields. The
            // flags arrive as numbers, and anything but 0 counts as true.
            const SaveCharacterData record{card.serialid, card.lv, card.exp, card.skill_lv, card.skill_exp, card.hpPlus,
                card.atkPlus, card.healPlus, card.favorite != 0, card.getnew != 0, card.gettime, 0};
            save->setCharacterDataFromInventoryId(card.inventoryId, &record);
        }
    }
    for (const GachaItemData& item : itemSaveAddDataList) {
        const SaveItemData record{item.serialid, item.favorite != 0, item.getnew != 0, item.gettime, item.count};
        save->setItemDataFromInventoryId(item.inventoryId, &record);
    }
    // Once after all records, instead of once for each.
    save->serialize();
    safetyFlag = true;
}
