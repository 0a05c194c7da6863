#pragma once

#include <array>
#include <cstdint>
#include <string>

inline constexpr const char* EventQuestClassName[] = {"初級", "中級", "上級"};

// The ranking event that the player has chosen. Times are server seconds, points -1 when the reply has none.
class EventQuestInfo {
public:
    static int type; // of the event's top screen: 1 quest, 2 result
    static std::string questId;
    static int rank; // the player's class
    static int ranking;
    static int pt;
    static std::array<int, 3> rankPt;    // by class
    static std::array<int, 3> rewardCnt; // rewards waiting, by class; -1 hides the class
    static int globalRewardCnt;
    static int64_t startTime, endTime;
    static int64_t feverEndTime;
    static int arrivalClassId;

    static void clear(); // all but the period
    static bool isOpen();
    static void setEventTopParam(int type, const std::string& questId);
};

// The tower event that the player has chosen.
class TowerQuestInfo {
public:
    static int type;
    static std::string questId;
    static int rank;
    static int ranking;
    static int64_t pt;
    static std::array<int, 3> rankPt;
    static std::array<int, 3> rewardCnt;
    static int globalRewardCnt;
    static int64_t startTime, endTime;
    static int64_t feverEndTime;
    static int arrivalClassId;
    static int64_t distance, next_distance; // reached, and to the next reward

    static bool isOpen();
    static void setTowerTopParam(int type, const std::string& questId);
};
