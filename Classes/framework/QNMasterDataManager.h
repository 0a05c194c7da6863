#pragma once

#include "master/MasterCharacterData.h"
#include "master/MasterEnemyData.h"
#include "master/MasterQuestData.h"
#include "master/MasterUserData.h"
#include "protocol/Growth.h"
#include "protocol/Ids.h"

#include <memory>
#include <picojson.h>
#include <string>
#include <string_view>
#include <vector>

// All static tables of the game, loaded once at the start. A lookup takes a row's key and fills a record; false means
// that the table has no such row and leaves the record as it is. Whole tables map row keys to row objects, in ascending
// order of the keys.
class QNMasterDataManager {
public:
    static QNMasterDataManager* sharedMasterDataManager();
    static void purgeSharedMasterDataManager();
    ~QNMasterDataManager();

    // The text of "master.bin", see json::unpack(). False: it is damaged, and the old data stays.
    bool loadMasterData(std::string_view json);
    bool loadMasterDataFromJsonString(std::string_view json) { return loadMasterData(json); }
    void loadMasterDataFromFile(); // "data/master.json", for development

    // The document, players and shop
    bool getMetaData(MasterMetaData* data) const;
    bool getUserRankExpData(const std::string& id, MasterUserRankExpData* data) const;
    int getUserRankExpDataNum() const; // also the highest rank
    bool getProductData(const std::string& id, MasterProductData* data) const;
    int getProducts(std::vector<MasterProductData>& products) const; // appends all; their number afterwards

    // Cards
    bool getCharacterData(const std::string& id, MasterCharacterData* data) const;
    // By place in the library order, from 0; `id` receives the card's key.
    bool getCharacterDataFromIndex(int index, MasterCharacterData* data, std::string& id) const;
    const picojson::object& getCharacterDatas() const;
    int getCharacterDataSize() const;
    static bool isSameGroupCharacterData(const MasterCharacterData* a, const MasterCharacterData* b);
    static bool isMaterialCharacter(const MasterCharacterData* card) { return card->type_1 == MATERIAL_CARD; }
    static bool isSkillUpMaterialCharacter(const MasterCharacterData* card);
    static bool isLimitBreakMaterialCharacter(const MasterCharacterData* card);
    static int getCharacterTypeBit(int type) { return type >= 0 && type <= 6 ? 1 << type : 0; }
    bool getCompositionData(const std::string& id, MasterCompositionData* data) const;
    bool getUltimateCompositionData(const std::string& id, MasterUltimateCompositionData* data) const;
    bool getLimitBreakData(const std::string& id, MasterLimitBreakData* data) const;
    bool getLimitBreakCostData(int rarity, MasterLimitBreakCostData* data) const;
    bool getLimitBreakExpData(int number, MasterLimitBreakExpData* data) const;
    bool getVoiceSetData(const std::string& id, MasterVoiceSetData* data) const;

    // Skills. The …FromIndex forms count rows in key order from 0.
    bool getSkillData(const std::string& id, MasterSkillData* data) const;
    bool getSkillDataFromIndex(int index, MasterSkillData* data) const;
    bool getLeaderSkillData(const std::string& id, MasterLeaderSkillData* data) const;
    bool getLeaderSkillDataFromIndex(int index, MasterLeaderSkillData* data) const;
    // The leader skill that replaces this one in this quest; false fills the record with "null".
    bool getLeaderSkillForSpecificQuest(
        const std::string& leaderSkillId, const std::string& questId, MasterLeaderDataForSpecificQuest* data) const;
    bool getRandomSkillData(const std::string& id, MasterRandomSkillTable* table) const;
    bool getSkillVoiceSetData(const std::string& id, MasterSkillVoiceSetData* data) const;
    bool getProductionData(const std::string& id, MasterProductionData* data) const;
    bool getFinisherData(int type, int level, MasterFinisherData* data) const { return false; }

    // Items
    bool getItemData(const std::string& id, MasterItemData* data) const;
    const picojson::object& getItemDatas() const;

    // Quests
    bool getQuestData(const std::string& id, MasterQuestData* data) const;
    bool getAdvancedQuestData(const std::string& id, MasterQuestData* data) const;
    bool getSpecialQuestData(const std::string& id, MasterSpecialQuestData* data) const;
    enum QuestFamily { QUEST_NONE = -1, QUEST_NORMAL = 0, QUEST_CHARACTER = 1, QUEST_EVENT = 2, QUEST_TOWER = 5 };
    // The quest in the table that its id names, and which family that is.
    static int getQuestCommonData(const std::string& id, MasterQuestCommonData* data);
    bool getQuestDataObject(const std::string& id, picojson::object& row) const;
    bool getAdvancedQuestDataObject(const std::string& id, picojson::object& row) const;
    bool getSpecialQuestDataObject(const std::string& id, picojson::object& row) const;
    static void setQuestCommonData(const picojson::object& row, MasterQuestCommonData* data); // the keys that are there
    const picojson::object& getQuestDatas() const;
    const picojson::object& getAdvancedQuestDatas() const;
    void getSpecialQuestIds(std::vector<std::string>& ids) const; // appends

    // Areas
    bool getAreaData(const std::string& id, MasterAreaData* data) const;
    bool getAdvancedAreaData(const std::string& id, MasterAreaData* data) const;
    bool getSpecialAreaData(const std::string& id, MasterSpecialAreaData* data) const;
    bool getAreaCommonData(const std::string& id, MasterAreaData* data) const; // in the table that its id names
    const picojson::object& getAreaDatas() const;
    const picojson::object& getAdvancedAreaDatas() const;
    const picojson::object& getSpecialAreaDatas() const;
    void getSpecialAreaIds(std::vector<std::string>& ids) const; // appends
    bool getAreaConditionsData(const std::string& areaId, MasterAreaConditionsData* data) const;
    bool getRankReleaseAreaData(const std::string& id, MasterRankReleaseAreaData* data) const;
    bool getRankReleaseAreaData(int number, MasterRankReleaseAreaData* data) const;
    bool getNextRankReleaseAreaData(int rank, MasterRankReleaseAreaData* data) const; // the first above this rank
    bool getQuestReleaseAreaData(const std::string& id, MasterQuestReleaseAreaData* data) const;
    const picojson::object& getQuestReleaseAreaDatas() const;

    // Missions: no table feeds them
    bool getMissionData(int id, MasterMissionData* data) const { return false; }
    bool getMissionGroupData(const std::string& id, MasterMissionGroupData* data) const { return false; }
    bool getMissionGroupData(const std::string& id, int number, MasterMissionGroupData* data) const { return false; }
    bool getMissionRewardData(const std::string& id, MasterMissionRewardData* data) const { return false; }
    bool getMissionRewardDataFromMissionId(const std::string& id, MasterMissionRewardData* data) const { return false; }
    std::string getMissionId(const std::string& id, int number) const { return NO_ID; }

    // Battles
    bool getEnemyData(const std::string& id, MasterEnemyData* data) const;
    bool getAdvancedEnemyData(const std::string& id, MasterAdvanceEnemyData* data) const;
    bool getSpecialEnemyData(const std::string& id, MasterSpecialEnemyData* data) const;
    bool getBattlePatternData(const std::string& id, MasterBattlePattenData* data) const;
    bool getAdvancedBattlePatternData(const std::string& id, MasterAdvanceBattlePattenData* data) const;
    bool getSpecialBattlePatternData(const std::string& id, MasterSpecialBattlePattenData* data) const;
    // A pattern of the group by weight, drawn from the shared sequence. `id` stays as it is when none is picked.
    bool randSelectBattlePatternData(int group, std::string* id) const;
    bool randSelectAdvancedBattlePatternData(int group, std::string* id) const;
    bool randSelectSpecialBattlePatternData(int group, std::string* id) const;
    // For the enemy viewer: pattern id → slot ("enemy_01") → "enemy_id" and "name".
    picojson::object getBattlePatternDataFromGroupId(int group) const;
    bool getEnemySkillData(const std::string& id, MasterEnemySkillData* data) const;
    bool getTreasureData(const std::string& id, MasterQuestTreasureData* data) const;
    bool getEnemyProductionData(const std::string& id, MasterProductionData* data) const;
    bool getBgmSetData(const std::string& areaId, int battle, MasterBgmSetData* data) const;
    bool getDirectSetData(const std::string& id, MasterDirectSetData* data) const;
    bool getDirectData(const std::string& id, MasterDirectData* data) const;

    // The records themselves, for formulas that only read a field; null when missing, gone with the next load.
    const MasterCharacterData* findCharacter(const std::string& id) const;
    const MasterSkillData* findSkill(const std::string& id) const;
    const MasterLeaderSkillData* findLeaderSkill(const std::string& id) const;
    const MasterLimitBreakData* findLimitBreak(const std::string& id) const;

private:
    QNMasterDataManager();

    static QNMasterDataManager* m_SharedMasterDataManager;

    struct Tables;
    std::unique_ptr<Tables> m_tables;
};
