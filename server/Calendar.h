#pragma once

#include "protocol/Calendar.h"
#include "server/Accounts.h"
#include "server/World.h"

#include <optional>

namespace server {

// Seconds since 1970.
struct Period {
    int64_t from, until;
};

int64_t beginningOfGameDay(int64_t day);
// The game day that is kept there. One that lies further ahead than tomorrow was kept before the clock went back, and
// becomes today.
int64_t keptDay(JsonObject& object, const char* name, int64_t today);
std::string timeInJapan(int64_t time, const char* format); // as strftime writes it

// Today from hour to hour in Japan, when today is one of the days, see OpenDays.
std::optional<Period> today(int64_t days, int64_t now, int64_t fromHour = 0, int64_t untilHour = 24);

// Of a row of "timed_quest": the opening that has begun last, and the one that runs or is today's.
Period lastOpening(const JsonObject& quest, int64_t now);
std::optional<Period> todaysOpening(const JsonObject& quest, int64_t now);

// What a quest or a power-up brings on some days: the "type" of the table's row for today.
inline constexpr int64_t NO_CAMPAIGN = -1;
int64_t campaignOf(const World::Table& campaigns, int64_t now, const std::string& questId = {});

bool isQuestOpen(const World& world, const User& user, const std::string& questId, int64_t now);

// In the user's state, by quest id: until when a key holds it open.
inline constexpr char OPENED_QUESTS[] = "openedquests";

}
