#include "server/Calendar.h"

#include <ctime>

namespace server {

static constexpr int64_t JAPAN = 9 * HOUR;
static constexpr int64_t DAY_BEGINS = 4 * HOUR;
static constexpr int THURSDAY = 4; // 1970 began on one
static constexpr int SUNDAY = 0, SATURDAY = 6;
enum { EVERY_DAY = 0, SUNDAYS = 7, WEEKENDS = 8 };

int64_t gameDay(int64_t now)
{
    return (now + JAPAN - DAY_BEGINS) / DAY;
}

int64_t beginningOfGameDay(int64_t day)
{
    return day * DAY + DAY_BEGINS - JAPAN;
}

int64_t keptDay(JsonObject& object, const char* name, int64_t today)
{
    if (number(object, name) > today + 1)
        object[name] = json(today);
    return number(object, name);
}

int weekday(int64_t now)
{
    return static_cast<int>((now + JAPAN) / DAY + THURSDAY) % 7;
}

std::string timeInJapan(int64_t time, const char* format)
{
    const time_t shifted = time + JAPAN;
    tm fields;
    char text[32];
    return {text, std::strftime(text, sizeof text, format, gmtime_r(&shifted, &fields))};
}

static bool isOn(int64_t days, int weekday)
{
    switch (days) {
    case EVERY_DAY:
        return true;
    case SUNDAYS:
        return weekday == SUNDAY;
    case WEEKENDS:
        return weekday == SUNDAY || weekday == SATURDAY;
    default:
        return weekday == days;
    }
}

std::optional<Period> today(int64_t days, int64_t now, int64_t fromHour, int64_t untilHour)
{
    if (!isOn(days, weekday(now)))
        return std::nullopt;
    const int64_t midnight = (now + JAPAN) / DAY * DAY - JAPAN;
    return Period{midnight + fromHour * HOUR, midnight + untilHour * HOUR - 1};
}

static std::optional<Period> openingOn(const JsonObject& quest, int64_t moment)
{
    return today(number(quest, "day"), moment, number(quest, "from"), number(quest, "until"));
}

Period lastOpening(const JsonObject& quest, int64_t now)
{
    for (int64_t daysAgo = 0; daysAgo <= 7; ++daysAgo) {
        if (const auto opening = openingOn(quest, now - daysAgo * DAY); opening && opening->from <= now)
            return *opening;
    }
    return {};
}

std::optional<Period> todaysOpening(const JsonObject& quest, int64_t now)
{
    const Period last = lastOpening(quest, now);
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
        if (member<std::string>(quest, "serialid") == questId && now <= lastOpening(quest, now).until)
            return true;
    }
    return false;
}

bool isQuestOpen(const World& world, const User& user, const std::string& questId, int64_t now)
{
    enum { WEEKDAYS = 0, TIMED = 1, WITH_KEY = 2 };

    const JsonObject& quest = world.quest(questId);
    if (quest.empty())
        return false;
    // Written so that texts compare like times.
    const std::string clock = timeInJapan(now, "%Y/%m/%d %H:%M:%S");
    const std::string &start = member<std::string>(quest, "start_time"), &end = member<std::string>(quest, "end_time");
    if ((isNamed(start) && clock < start) || (isNamed(end) && clock > end))
        return false;

    switch (number(quest, "release")) {
    case WEEKDAYS:
        return today(number(quest, "release_value"), now).has_value();
    case TIMED:
        return isTimedQuestOpen(world, questId, now);
    case WITH_KEY:
        return now <= number(member<JsonObject>(user.state, OPENED_QUESTS), questId);
    default:
        return true;
    }
}

}
