#pragma once

#include <cstdint>
#include <picojson.h>
#include <string>
#include <vector>

// A period in which a quest is open. -1 leaves an end open.
struct GuerrillaQuestData {
    int64_t start = 0;
    int64_t end = 0;
    std::string serialId;

    bool holds(int64_t time) const { return (start == -1 || start <= time) && (end == -1 || time <= end); }
};

// Quests that are open for a limited time.
class GuerrillaQuestList {
public:
    static inline std::vector<GuerrillaQuestData> guerrillaList;

    static void parseGuerrillaData(const picojson::array& quests);
    static void clear() { guerrillaList.clear(); }
};

// Quests that the player has opened with a ticket.
class GuerrillaTicketQuestList {
public:
    static inline std::vector<GuerrillaQuestData> guerrillaTicketList;

    static void parseGuerrillaTicketData(const picojson::array& quests);
    static void updateGuerrillaTicketData(const std::string& serialId, int64_t start, int64_t end);
    static void clear() { guerrillaTicketList.clear(); }
};

struct QuestTicketData {
    int count = 0;
    std::string serialId; // the quest
};

// The tickets that the player holds.
class QuestTicketDataList {
public:
    static inline std::vector<QuestTicketData> questTicketList;

    static void parseQuestTicketData(const picojson::object& tickets);
    static int getQuestTicketCount(const std::string& serialId);
    static void setQuestTicketCount(const std::string& serialId, int count);
    static void updateCounts(const picojson::object& tickets); // of those that it names
    static void clear() { questTicketList.clear(); }
};
