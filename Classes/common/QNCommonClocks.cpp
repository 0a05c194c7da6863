#include "common/Durations.h"
#include "common/QNCommon.h"
#include "engine/core/Clock.h"
#include "framework/QNMasterDataManager.h"
#include "records/GuerrillaQuestList.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

int64_t QNCommon::getUnixTime()
{
    return engine::wallSeconds();
}

double QNCommon::getTimeMilliSeconds()
{
    return static_cast<double>(engine::clock().wallMilliseconds());
}

int64_t QNCommon::getlastDate(int64_t time, int days)
{
    return (time / DAY + days) * DAY - 1;
}

std::optional<int64_t> QNCommon::parseJapanTime(const std::string& text)
{
    using namespace std::chrono;
    int y, m, d, hour, minute, second;
    if (std::sscanf(text.c_str(), "%d/%d/%d %d:%d:%d", &y, &m, &d, &hour, &minute, &second) != 6)
        return std::nullopt;
    const sys_days date = year(y) / month(m) / day(d);
    return date.time_since_epoch().count() * DAY + hour * HOUR + minute * MINUTE + second - JAPAN;
}

// Whether a weekday quest is open at `now`, and until when. Values 1 to 7 are Monday to Sunday, 8 is the weekend.
static bool isOpenOnWeekday(int value, int64_t now, int64_t& end)
{
    static constexpr int SUNDAY = 0, SATURDAY = 6, SUNDAYS = 7, WEEKENDS = 8;

    const int64_t japan = now + JAPAN;
    const int weekday = static_cast<int>((japan / DAY + 4) % 7); // 1970 began on a Thursday
    const bool open = value == WEEKENDS  ? weekday == SATURDAY || weekday == SUNDAY
                      : value == SUNDAYS ? weekday == SUNDAY
                                         : weekday == value;
    const int days = value == WEEKENDS && weekday == SATURDAY ? 2 : 1;
    end = QNCommon::getlastDate(japan, days) - JAPAN;
    return open;
}

static const GuerrillaQuestData* findOpen(
    const std::vector<GuerrillaQuestData>& quests, const std::string& id, int64_t now)
{
    const auto open = [&](const GuerrillaQuestData& quest) { return quest.serialId == id && quest.holds(now); };
    const auto found = std::find_if(quests.begin(), quests.end(), open);
    return found == quests.end() ? nullptr : &*found;
}

int QNCommon::releaseQuestId(const std::string& questId, int64_t* end)
{
    enum Release { WEEKDAY = 0, LIMITED_TIME = 1, TICKET = 2 };

    int64_t unused;
    int64_t& closing = end ? *end : unused;

    MasterQuestCommonData quest;
    if (QNMasterDataManager::getQuestCommonData(questId, &quest) == QNMasterDataManager::QUEST_NONE)
        return QUEST_CLOSED;

    const int64_t now = getServerClock();
    if (now < parseJapanTime(quest.start_time).value_or(now))
        return QUEST_CLOSED;
    if (const auto last = parseJapanTime(quest.end_time)) {
        if (now > *last)
            return QUEST_CLOSED;
        closing = *last;
    }

    if (quest.release == WEEKDAY && quest.release_value != 0) {
        int64_t dayEnd;
        if (!isOpenOnWeekday(quest.release_value, now, dayEnd))
            return QUEST_CLOSED;
        closing = dayEnd;
    } else if (quest.release == LIMITED_TIME) {
        const GuerrillaQuestData* period = findOpen(GuerrillaQuestList::guerrillaList, questId, now);
        if (!period)
            return QUEST_CLOSED;
        closing = period->end;
    } else if (quest.release == TICKET) {
        const GuerrillaQuestData* period = findOpen(GuerrillaTicketQuestList::guerrillaTicketList, questId, now);
        closing = period ? period->end : 0;
        return period ? QUEST_OPEN : QUEST_NEEDS_TICKET;
    }
    return QUEST_OPEN;
}

std::string QNCommon::getLastPlayTimeStr(int64_t from, int64_t to, std::string& number, std::string& unit)
{
    const int64_t minutes = std::max<int64_t>(to - from, 0) / 60;
    int64_t count = minutes / 60;
    unit = "時間前";
    if (minutes < 60) {
        count = minutes;
        unit = "分前";
    } else if (minutes >= 24 * 60) {
        count = minutes / (24 * 60);
        unit = "日前";
    }
    number = std::to_string(count);
    return "最終プレイ " + number + unit;
}
