#include "common/QNCommon.h"
#include "engine/core/Clock.h"
#include "framework/QNMasterDataManager.h"
#include "protocol/Calendar.h"
#include "protocol/Quests.h"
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

// Until when a quest stays open that opens on these days.
static int64_t endOfOpenDays(int openDays, int64_t now)
{
    const int days = openDays == WEEKENDS && weekdayInJapan(now) == SATURDAY ? 2 : 1;
    return QNCommon::getlastDate(now + JAPAN, days) - JAPAN;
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

    if (quest.release == RELEASE_ON_WEEKDAYS && quest.release_value != EVERY_DAY) {
        if (!isOpenOn(weekdayInJapan(now), quest.release_value))
            return QUEST_CLOSED;
        closing = endOfOpenDays(quest.release_value, now);
    } else if (quest.release == RELEASE_AT_TIMES) {
        const GuerrillaQuestData* period = findOpen(GuerrillaQuestList::guerrillaList, questId, now);
        if (!period)
            return QUEST_CLOSED;
        closing = period->end;
    } else if (quest.release == RELEASE_WITH_KEY) {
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
