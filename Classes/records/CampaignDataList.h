#pragma once

#include <cstdint>
#include <picojson.h>
#include <string>
#include <vector>

struct CampaignData {
    int64_t start = 0;
    int64_t end = 0;
    std::string questId; // empty for power-up campaigns
    int type = 0;
};

// Running and coming campaigns of quests and of powering up. The checks answer the type of the first one that holds the
// time, both ends included, and its end; -1 for none.
class CampaignDataList {
public:
    static inline std::vector<CampaignData> questCampaignDataList;
    static inline std::vector<CampaignData> powerUpCampaignDataList;

    static void parseQuestCampaignData(const picojson::array& campaigns);
    static void parsePowerUpCampaignData(const picojson::array& campaigns);
    static void clearQuestList() { questCampaignDataList.clear(); }
    static void clearPowerUpList() { powerUpCampaignDataList.clear(); }
    static int checkQuestCampaignType(const std::string& questId, int64_t time, int64_t* end = nullptr);
    static int checkPowerUpCampaignType(int64_t time, int64_t* end = nullptr);
};
