#pragma once

#include "server/World.h"

#include <optional>

namespace server {

// Seconds since 1970.
struct Period {
    int64_t from, until;
};

// Presents come once a game day, which begins at 04:00 in Japan.
int64_t gameDay(int64_t now);
int64_t beginningOfGameDay(int64_t day);
int weekday(int64_t now); // in Japan, 0 is Sunday

// Today from hour to hour in Japan, when today is one of the days that `days` means: 0 all, 1 to 6 Monday to Saturday,
// 7 Sunday, 8 the weekend.
std::optional<Period> today(int64_t days, int64_t now, int64_t fromHour = 0, int64_t untilHour = 24);

// Of a row of "timed_quest": the opening that has begun last, and the one that runs or is today's.
Period lastOpening(const JsonObject& quest, int64_t now);
std::optional<Period> todaysOpening(const JsonObject& quest, int64_t now);

// What a quest brings on some days.
enum Campaign { NO_CAMPAIGN = -1, MORE_CARDS = 0, MOST_CARDS = 1, HALF_STAMINA = 2, TWICE_COINS = 3 };
int64_t campaignOf(const World& world, const std::string& questId, int64_t now);
bool isQuestOpen(const World& world, const User& user, const std::string& questId, int64_t now);

// In the user's state, by quest id: how many keys he has for it, and until when one holds it open.
inline constexpr char TICKETS[] = "tickets", OPENED_QUESTS[] = "openedquests";

}
