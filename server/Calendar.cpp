/*
 * Works out when quests and campaigns are open, by the days and hours of Japan. today() turns a
 * moment into the period of its day, and the openings of timed quests, the campaigns and
 * isQuestOpen() build on it. Times are seconds since 1970: JAPAN is added to reach the local day
 * and taken off again for the result.
 */
#include "server/Calendar.h"

#include "protocol/Quests.h"

#include <ctime>

namespace server {

int64_t beginningOfGameDay(int64_t day)
{
    return day * DAY + GAME_DAY_BEGINS - JAPAN;
}

int64_t keptDay(JsonObject& object, const char* name, int64_t today)
{
    // With today 100, a kept 101 stays and 102 becomes 100.
    if (number(object, name) > today + 1)
        object[name] = json(today);
    return number(object, name);
}

std::string timeInJapan(int64_t time, const char* format)
{
    const time_t shifted = time + JAPAN;
    tm fields;
    char text[32];
    // The time is shifted already, so gmtime_r keeps the server's own time zone out of it. The
    // array's size also bounds the result: a text that does not fit comes out empty.
    return {text, std::strftime(text, sizeof text, format, gmtime_r(&shifted, &fields))};
}

std::optional<Period> today(int64_t days, int64_t now, int64_t fromHour, int64_t untilHour)
{
    if (!isOpenOn(weekdayInJapan(now), days))
        return std::nullopt;
    // Shifting before the division rounds down to midnight in Japan rather than in UTC.
    const int64_t midnight = (now + JAPAN) / DAY * DAY - JAPAN;
    // The end is inclusive: until hour 24 means 23:59:59.
    return Period{midnight + fromHour * HOUR, midnight + untilHour * HOUR - 1};
}

static std::optional<Period> openingOn(const JsonObject& quest, int64_t moment)
{
    return today(number(quest, "day"), moment, number(quest, "from"), number(quest, "until"));
}

Period lastOpening(const JsonObject& quest, int64_t now)
{
    // Going back from today, the first opening that has begun is the latest. Day 7 is needed for a
    // quest of one weekday: on Monday at 10, with an opening at 20, the last one was a week ago.
    for (int64_t daysAgo = 0; daysAgo <= 7; ++daysAgo) {
        if (const auto opening = openingOn(quest, now - daysAgo * DAY); opening && opening->from <= now)
            return *opening;
    }
    return {};
}

std::optional<Period> todaysOpening(const JsonObject& quest, int64_t now)
{
    const Period last = lastOpening(quest, now);
    // An opening may run past midnight: from 22 until 26 lasts to 01:59:59, so yesterday's can
    // still be running. Otherwise today's is given, be it over or still to come.
    return now <= last.until ? last : openingOn(quest, now);
}

int64_t campaignOf(const World::Table& campaigns, int64_t now, const std::string& questId)
{
    for (const auto& [id, campaign] : campaigns) {
        if (member<std::string>(campaign, "quest_id") == questId && today(number(campaign, "day"), now))
            return number(campaign, "type");
    }
    return NO_CAMPAIGN;
}

static bool isTimedQuestOpen(const World& world, const std::string& questId, int64_t now)
{
    for (const auto& [id, quest] : world.table("timed_quest")) {
        // lastOpening() has begun by its own condition, so only the end is tested.
        if (member<std::string>(quest, "serialid") == questId && now <= lastOpening(quest, now).until)
            return true;
    }
    return false;
}

bool isQuestOpen(const World& world, const User& user, const std::string& questId, int64_t now)
{
    const JsonObject& quest = world.quest(questId);
    if (quest.empty())
        return false;
    // Written so that texts compare like times.
    const std::string clock = timeInJapan(now, "%Y/%m/%d %H:%M:%S");
    const std::string &start = member<std::string>(quest, "start_time"), &end = member<std::string>(quest, "end_time");
    if ((isNamed(start) && clock < start) || (isNamed(end) && clock > end))
        return false;

    // The dates above come first, so a key does not open a quest whose "end_time" has passed.
    switch (number(quest, "release")) {
    case RELEASE_ON_WEEKDAYS:
        return today(number(quest, "release_value"), now).has_value();
    case RELEASE_AT_TIMES:
        return isTimedQuestOpen(world, questId, now);
    case RELEASE_WITH_KEY:
        return now <= number(member<JsonObject>(user.state, OPENED_QUESTS), questId);
    default:
        return true;
    }
}

}
