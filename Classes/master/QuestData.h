#pragma once

#include <cstdint>
#include <string>
#include <vector>

class QNHttpResponseData;
namespace engine {
class Array;
}

// The quests that the player may choose from, built from the progress in the save document and the master data.
class QuestData {
public:
    struct AreaListData {
        std::string id;
        int state = 0;     // 0 new, 2 cleared
        int stepAnime = 0; // 1 when no unlock animation is to be played
        int cnt = 0;
        std::string name;
        int stamina = 0;
        int battle = 0; // battles
        int missionState = 0;
    };

    struct QuestListData {
        std::string id;
        int state = 0; // 0 an area is new, 1 in progress, 2 cleared
        int stepAnime = 0;
        std::string name;
        std::string locationId;
        std::string stepAnimeAreaId; // whose animation stands for the quest's; empty for none
        std::vector<AreaListData> areaList;
        int64_t completeDate = -1; // closing time
        bool completeDateFlag = false;
        int64_t campCompleteDate = 0; // end of the running campaign
        int campCompleteType = -1;
        int releaseState = 0; // see QNCommon::releaseQuestId()
        int missionState = 0;
        int sortPriority = 0;
    };
    using QuestList = std::vector<QuestListData>;

    // `maxChapter` receives the highest chapter that the player has an area of.
    static void createNormalData(QuestList& list, int chapter, int* maxChapter = nullptr);
    static void createCharacterData(QuestList& list, bool includeAll);
    static void createSpecialData(QuestList& list);
    static void getNormalQuestProgress(int& chapter, bool& allCleared);

    // Dictionaries for the screens. `markShown` records the unlock animations as shown.
    static engine::Array* getAreaContentData(QuestList& list, bool markShown); // of the quest DungeonSelect::questId
    static engine::Array* getMapContentData(QuestList& list, bool markShown, bool withScenario);

    static int getStoryType(const std::string& questId);
    static bool isTicketQuest(const std::string& questId);            // a key opens it for a while
    static bool isExistFirstScenarioFile(const std::string& areaId);  // the story before the battle
    static bool isExistSecondScenarioFile(const std::string& areaId); // and after it

    static std::string findCharacterIdByQuestId(const std::string& questId); // the card of a character quest
    static bool getQuestListDataByCharacterId(const std::string& characterId, QuestListData& quest);
    static void releaseCharacterQuestArea(const std::string& areaId);
    static void releaseCharacterQuestArea(const QNHttpResponseData* reply); // every area that the reply names
};
