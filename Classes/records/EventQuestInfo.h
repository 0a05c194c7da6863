#pragma once

#include <array>
#include <cstdint>
#include <string>

inline constexpr const char* EventQuestClassName[] = {"初級", "中級", "上級"};

// What has led to the entrance of an event.
enum EventRoad { FROM_MAP = 0, FROM_QUEST = 1, FROM_RESULT = 2, FROM_OTHER_MENU = 3 };

// The ranking event that the player has chosen. Times are server seconds, points -1 when the reply has none.
class EventQuestInfo {
public:
    static inline int type = FROM_QUEST; // an EventRoad
    static inline std::string questId;
    static inline int rank = 1; // the player's class
    static inline int ranking = 0;
    static inline int pt = 0;
    static inline std::array<int, 3> rankPt{};    // by class
    static inline std::array<int, 3> rewardCnt{}; // rewards waiting, by class; -1 hides the class
    static inline int globalRewardCnt = 0;
    static inline int64_t startTime = 0, endTime = 0;
    static inline int64_t feverEndTime = 0;
    static inline int arrivalClassId = -1;

    static void clear(); // the player's standing
    static bool isOpen();
    static void setEventTopParam(int type, const std::string& questId);
};

// The tower event that the player has chosen.
class TowerQuestInfo {
public:
    static inline int type = FROM_QUEST;
    static inline std::string questId;
    static inline int rank = 1;
    static inline int ranking = 0;
    static inline int64_t pt = 0;
    static inline std::array<int, 3> rankPt{};
    static inline std::array<int, 3> rewardCnt{};
    static inline int globalRewardCnt = 0;
    static inline int64_t startTime = 0, endTime = 0;
    static inline int64_t feverEndTime = 0;
    static inline int arrivalClassId = -1;
    static inline int64_t distance = 0, next_distance = 0; // reached, and to the next reward

    static bool isOpen();
    static void setTowerTopParam(int type, const std::string& questId);
};
