#pragma once

#include "save/SaveData.h"

#include <picojson.h>
#include <vector>

struct GachaCharacterData : SaveCharacterData {
    int inventoryId = 0;
    int libraryState = 0;
};

struct GachaItemData : SaveItemData {
    int inventoryId = 0;
    int libraryState = 0;
};

// What the last draw gave. The gacha screens fill it from the reply and write it into the save document, once.
class GachaResultData {
public:
    static inline int type = -1; // -1 without a draw
    static inline int count = 0;
    static inline int stage = 0;
    static inline bool safetyFlag = false; // already written
    static inline std::vector<GachaCharacterData> characterDataList;
    static inline std::vector<GachaCharacterData> additionCharacterDataList; // gifts
    static inline std::vector<GachaItemData> itemDataList;
    static inline std::vector<GachaItemData> itemSaveAddDataList; // stacks as they are to be stored
    static inline picojson::array itemInventry;
    static inline picojson::array itemDeleteInventry;

    static void initGachaState(int type, int count, int stage);
    static void clear();
    static void parseReply(const picojson::object& reply); // of a draw: all of the below
    static void parseCharacterData(std::vector<GachaCharacterData>& list, const picojson::object& cards);
    // In the order of the index, or in key order.
    static void parseItemData(
        std::vector<GachaItemData>& list, const picojson::object& items, const picojson::array& index, bool byIndex);
    static void parseLibraryData(const picojson::object& states, bool cards);
    static void writeSaveDataManager();
};

// The rates that the gacha's rate screen shows.
class GachaParcentData {
public:
    static inline picojson::object dataObject;

    static void clear() { dataObject.clear(); }
};
