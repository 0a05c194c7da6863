#pragma once

#include "engine/core/Values.h"
#include "protocol/Rates.h"
#include "records/PuzzleServerData.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

// What the next battle is. The quest screens fill it, the battle and the result screen read it.
//
// A guest is a dictionary with "userId", "name", "region", "rank", "friend" (1 for a friend), "friendpt",
// "friend_active" and "leader", the card: "serialid", "lv", "skill_lv", "exp", "hpPlus", "atkPlus", "healPlus",
// "favorite", "limit_break".
class DungeonSelect {
public:
    static inline std::string sessionKey;
    static inline std::string questId;
    static inline std::string areaId;
    static inline engine::Ref<engine::Dictionary> geustData; // null without a guest
    static inline int tutorialNo = 0;                        // of the tutorial battle; 0 outside the tutorial
    static inline std::vector<int> stageRandomSeed;          // one for each wave
    static inline int unitRandomSeed = 0;                    // deals the board
    static inline bool bootLocalSave = false;                // resumed from the battle save at the start
    static inline engine::Ref<PuzzleServerData> puzzleServerData =
        engine::Ref<PuzzleServerData>::adopt(new PuzzleServerData());
    static inline bool requestPlayFirstScenario = false;  // the area's story before the battle
    static inline bool requestPlaySecondScenario = false; // and after it
    static inline std::array<engine::Ref<engine::Dictionary>, 3> matchlessTeamsGuestsData; // of a three-team quest
    static inline int campaignType = -1;                                                   // -1 for none
    static inline int getCoinPer = FULL_RATE; // rates of drops, set by reflectCampaignParam()
    static inline int getChrDropPer = FULL_RATE;

    static void setCampaign(int type) { campaignType = type; }
    static void reflectCampaignParam();
    // Empties ids, key, guests, seeds and rates; the rest stays.
    static void clear();
    static bool isTutorial();
    static bool isSpecial();  // an event quest
    static bool isAdvanced(); // a character quest

    static engine::Dictionary* getMatchLessGuestData(int team); // null for another team than 0 to 2
    static void setMatchLessGuestData(int team, engine::Dictionary* guest);
    static int getTotalGetFriendPtFromMatchLessGuest();
    static int getTotalGetFriendPtByFriend(int* count); // from friends only; `count` receives their number
    static bool isMatchLessOtherTeam(int team, const std::string& userId); // already the guest of another team
};
