#pragma once

#include "save/ElapsedTimePts.h"
#include "save/SaveData.h"
#include "save/SaveOptionData.h"

#include <cstdint>
#include <picojson.h>
#include <string>

// The player's save document in memory, with the regenerating points and the options.
//
// The document is the server's: each "load" reply replaces it whole. Screens mirror into it what the server has applied
// already. Cards, items and teams are keyed by their number as "%04d"; the …FromInventoryId and …FromSlotId forms take
// the number. Getters answer false for an absent entry, with the record emptied.
class QNSaveDataManager {
public:
    static QNSaveDataManager* sharedSaveDataManager();
    static void purgeSharedSaveDataManager();
    static std::string keyOf(int number); // of a card, an item or a team

    bool loadSaveDataFromJsonString(const std::string& text); // true whatever the text; a damaged one changes nothing
    bool loadSaveDataFromFile() { return true; }
    std::string serialize() { return {}; } // the commit point after a change; nothing is kept on the device
    bool isLoaded() const { return m_isLoaded; }

    // The player
    void initPlayerData(SavePlayerData* data) const { *data = {}; }
    bool getPlayerData(SavePlayerData* data) const; // false when nothing is loaded
    bool setPlayerData(const SavePlayerData* data);
    int getTeamCount() const;

    // Owned cards
    void initCharacterData(SaveCharacterData* data) const { *data = {}; }
    void copyCharacterData(SaveCharacterData* to, const SaveCharacterData* from) const { *to = *from; }
    bool getCharacterData(const std::string& key, SaveCharacterData* data) const;
    bool setCharacterData(const std::string& key, const SaveCharacterData* data);
    bool removeCharacterData(const std::string& key) { return writableBlock("character").erase(key) > 0; }
    bool getCharacterDataFromInventoryId(int id, SaveCharacterData* data) const
    {
        return getCharacterData(keyOf(id), data);
    }
    bool setCharacterDataFromInventoryId(int id, const SaveCharacterData* data)
    {
        return setCharacterData(keyOf(id), data);
    }
    bool removeCharacterDataFromInventoryId(int id) { return removeCharacterData(keyOf(id)); }
    bool isContainsKeyFromCharacter(const std::string& key) const { return block("character").contains(key); }
    int getCharacterDataNum() const { return static_cast<int>(block("character").size()); }
    // By key. Copy it before adding or removing cards on the way.
    const picojson::object& getCharacterDatas() const { return block("character"); }
    void clearNewFlagCharacterData() { clearNewFlags("character"); }
    // The lowest free one
    int getEmptyCharacterInventoryId() const
    {
        int id;
        getEmptyCharacterInventoryIds(&id, 1);
        return id;
    }
    void getEmptyCharacterInventoryIds(int* ids, int count) const;

    // Owned items
    void initItemData(SaveItemData* data) const { *data = {}; }
    bool getItemData(const std::string& key, SaveItemData* data) const;
    bool setItemData(const std::string& key, const SaveItemData* data);
    bool addItemData(const std::string& key, const SaveItemData* data); // to the stack that is there
    bool removeItemData(const std::string& key) { return writableBlock("item").erase(key) > 0; }
    bool getItemDataFromInventoryId(int id, SaveItemData* data) const { return getItemData(keyOf(id), data); }
    bool setItemDataFromInventoryId(int id, const SaveItemData* data) { return setItemData(keyOf(id), data); }
    bool addItemDataFromInventoryId(int id, const SaveItemData* data) { return addItemData(keyOf(id), data); }
    bool removeItemDataFromInventoryId(int id) { return removeItemData(keyOf(id)); }
    bool isContainsKeyFromItem(const std::string& key) const { return block("item").contains(key); }
    int getItemDataNum() const { return static_cast<int>(block("item").size()); }
    const picojson::object& getItemDatas() const { return block("item"); }
    void clearNewFlagItemData() { clearNewFlags("item"); }
    int getEmptyItemInventoryId() const
    {
        int id;
        getEmptyItemInventoryIds(&id, 1);
        return id;
    }
    void getEmptyItemInventoryIds(int* ids, int count) const;
    int getInventoryTotalNum() const { return getCharacterDataNum() + getItemDataNum(); }

    // Teams; without a key the first one
    void initTeamData(SaveTeamData* data) const { *data = {}; }
    bool getTeamData(const std::string& key, SaveTeamData* data) const;
    bool setTeamData(const std::string& key, const SaveTeamData* data);
    bool getTeamData(SaveTeamData* data) const { return getTeamData("0000", data); }
    bool setTeamData(const SaveTeamData* data) { return setTeamData("0000", data); }
    bool getTeamDataFromSlotId(int slot, SaveTeamData* data) const { return getTeamData(keyOf(slot), data); }
    bool setTeamDataFromSlotId(int slot, const SaveTeamData* data) { return setTeamData(keyOf(slot), data); }

    // Areas
    void initAreaData(SaveAreaData* data) const { *data = {}; }
    bool getAreaData(const std::string& id, SaveAreaData* data) const; // false leaves the record as it is
    bool setAreaData(const std::string& id, const SaveAreaData* data);
    bool removeAreaData(const std::string& id) { return writableBlock("areas").erase(id) > 0; }
    bool isContainsKeyFromAreas(const std::string& id) const { return block("areas").contains(id); }
    int getAreaDataNum() const { return static_cast<int>(block("areas").size()); }
    const picojson::object& getAreaDatas() const { return block("areas"); }
    void addClearMissonIdToAreaData(const std::string& id, const std::string& missionId) {} // there are no missions
    int getMissonStateToAreaId(const std::string& id) const { return 0; }

    // Libraries, by serial id
    bool getCharacterLibraryData(const std::string& id, SaveCharacterLibraryData* data) const;
    bool setCharacterLibraryData(const std::string& id, const SaveCharacterLibraryData* data);
    bool removeCharacterLibraryData(const std::string& id) { return writableBlock("charLibrary").erase(id) > 0; }
    bool isContainsKeyFromCharacterLibrary(const std::string& id) const { return block("charLibrary").contains(id); }
    int getCharacterLibraryDataNum() const { return static_cast<int>(block("charLibrary").size()); }
    const picojson::object& getCharacterLibraryDatas() const { return block("charLibrary"); }
    bool getItemLibraryData(const std::string& id, SaveItemLibraryData* data) const;
    bool setItemLibraryData(const std::string& id, const SaveItemLibraryData* data);
    bool removeItemLibraryData(const std::string& id) { return writableBlock("itemLibrary").erase(id) > 0; }
    bool isContainsKeyFromItemLibrary(const std::string& id) const { return block("itemLibrary").contains(id); }
    int getItemLibraryDataNum() const { return static_cast<int>(block("itemLibrary").size()); }
    const picojson::object& getItemLibraryDatas() const { return block("itemLibrary"); }

    // Regenerating points. "ForFixing" grows a value counted at the last heal time, or at the given one, to now;
    // remaining times are seconds to the next point.
    int getStamina();
    void setStamina(int points);
    int getStaminaForFixing(int points);
    int getStaminaUpRemainTime();
    int getBattlePoint();
    void setBattlePoint(int points);
    int getBattlePointForFixing(int points);
    int getBattlePointForFixing2(int points, int64_t healTime);
    int getBattlePointUpRemainTime();
    int getBattlePointUpRemainTime2(int64_t healTime);
    int getOrb();
    void setOrb(int points);
    int getOrbForFixing(int points);
    int getOrbForFixing2(int points, int64_t healTime);
    int getOrbUpRemainTime();
    int getOrbUpRemainTime2(int64_t healTime);

    // Options. Change them through the pointer, then save.
    enum OptionFileResult { OPTION_READ = 0, OPTION_NO_FILE = 1, OPTION_DAMAGED = 2, OPTION_WRONG_SIZE = 3 };
    SaveOptionData* getSaveOptionData() { return &m_optionData; }
    void setDefaultOptionData(SaveOptionData* data) const;
    int loadOptionData(); // deletes a damaged file
    bool saveOptionData();
    int getOptionDataFromLocalStrage(SaveOptionData* data) const;
    bool setOptionDataFromLocalStrage(SaveOptionData* data) const;
    bool deleteOptionDataFromLocalStrage() const;
    void checkOptionDataValue(SaveOptionData* data) const;

private:
    QNSaveDataManager();

    const picojson::object& block(const char* name) const; // empty when the document lacks it
    picojson::object& writableBlock(const char* name);
    void clearNewFlags(const char* blockName);

    static QNSaveDataManager* m_SharedSaveDataManager;

    picojson::object m_saveData;
    bool m_isLoaded = false;
    ElapsedTimePts m_staminaPts;
    BpElapsedTimePts m_battlePointPts;
    OrbElapsedTimePts m_orbPts;
    SaveOptionData m_optionData;
};
