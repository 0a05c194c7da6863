/*
 * Gathers what a gacha draw gave from the server's reply and writes it into the save store. A
 * screen calls initGachaState() first, then parseReply(), then writeSaveDataManager(). Parsing
 * appends to static lists, so results of an earlier draw must be cleared before. Library states
 * are matched to the parsed cards and items by serial id, and a flag keeps the cards and stacks
 * from being stored twice.
 */
#include "records/GachaResultData.h"

#include "common/Json.h"
#include "save/Rewards.h"
#include "save/StoredPlayer.h"

#include <algorithm>
#include <cstdlib>

void GachaResultData::initGachaState(int type, int count, int stage)
{
    clear();
    // clear() leaves this list alone, so it is emptied here.
    itemDeleteInventry.clear();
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
    // Opens the way for the next writeSaveDataManager().
    safetyFlag = false;
}

void GachaResultData::parseReply(const picojson::object& reply)
{
    const picojson::object& bonus = json::object(reply, "gachaBonus");
    parseCharacterData(characterDataList, json::object(reply, "character"));
    parseCharacterData(additionCharacterDataList, json::object(bonus, "character"));
    // Must be read before the items, which are put in its order.
    itemInventry = json::array(reply, "item_index");
    parseItemData(itemDataList, json::object(reply, "item"), itemInventry, true);
    parseItemData(itemSaveAddDataList, json::object(reply, "item_save"), itemInventry, false);
    itemDeleteInventry = json::array(reply, "item_lost_inventory");
    // The libraries come last because their states are set on records already in the lists.
    parseLibraryData(json::object(reply, "charLibrary"), true);
    parseLibraryData(json::object(bonus, "charLibrary"), true);
    parseLibraryData(json::object(reply, "itemLibrary"), false);
}

void GachaResultData::parseCharacterData(std::vector<GachaCharacterData>& list, const picojson::object& cards)
{
    for (const auto& [key, entry] : cards) {
        // The key of an entry is its inventory id. Text that is no number gives 0.
        list.push_back({cardOfReply(json::object(entry)), std::atoi(key.c_str())});
        list.back().limit_break = 0;
    }
}

void GachaResultData::parseItemData(
    std::vector<GachaItemData>& list, const picojson::object& items, const picojson::array& index, bool byIndex)
{
    const auto add = [&](const std::string& key, const picojson::value& entry) {
        list.push_back({itemOfReply(json::object(entry)), std::atoi(key.c_str())});
    };
    if (!byIndex) {
        for (const auto& [key, entry] : items)
            add(key, entry);
        return;
    }
    // The index decides order and number: for "7", "3", "7" the list gets item 7 twice, with item
    // 3 between. Keys without an entry are skipped. Without the index, items come in text order,
    // "10" before "9".
    for (const picojson::value& key : index) {
        if (const auto entry = items.find(json::text(key)); entry != items.end())
            add(entry->first, entry->second);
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
    for (const auto& [serialId, entry] : states) {
        const int state = json::integer(json::object(entry), "state");
        if (cards) {
            // Both calls are made before the results are joined with ||, which would otherwise
            // skip the gifts once a drawn card matched.
            const bool drawn = setLibraryState(characterDataList, serialId, state);
            const bool given = setLibraryState(additionCharacterDataList, serialId, state);
            const SaveCharacterLibraryData library{state};
            if (drawn || given)
                saveStore().setCharacterLibraryData(serialId, &library);
        } else {
            setLibraryState(itemDataList, serialId, state);
            const SaveItemLibraryData library{state};
            // Only an item that is also among the stacks to be stored gets its library entry
            // saved; the state in itemDataList alone does not lead to that.
            if (setLibraryState(itemSaveAddDataList, serialId, state))
                saveStore().setItemLibraryData(serialId, &library);
        }
    }
}

void GachaResultData::writeSaveDataManager()
{
    if (safetyFlag)
        return;
    for (const auto* list : {&characterDataList, &additionCharacterDataList}) {
        for (const GachaCharacterData& card : *list)
            saveStore().setCharacterDataFromInventoryId(card.inventoryId, &card);
    }
    // The stacks are stored and not itemDataList, which lists the single items drawn.
    for (const GachaItemData& item : itemSaveAddDataList)
        saveStore().setItemDataFromInventoryId(item.inventoryId, &item);
    saveStore().serialize();
    // Set only after everything is handed over, so further calls do nothing until clear().
    safetyFlag = true;
}
