/*
 * Tells from the server clock whether the chosen ranking or tower event is open, and keeps what
 * its entrance needs.
 */
#include "records/EventQuestInfo.h"

#include "common/QNCommon.h"

static bool isNowWithin(int64_t start, int64_t end)
{
    const int64_t now = QNCommon::getServerClock();
    // A negative start or end closes the event; both end seconds still belong to it.
    return start >= 0 && end >= 0 && start <= now && now <= end;
}

void EventQuestInfo::clear()
{
    rank = 1;
    ranking = pt = 0;
    rankPt = rewardCnt = {};
    globalRewardCnt = 0;
    arrivalClassId = -1;
}

bool EventQuestInfo::isOpen()
{
    return isNowWithin(startTime, endTime);
}

void EventQuestInfo::setEventTopParam(int type, const std::string& questId)
{
    // The parameters hide the static fields of the same name, so the class name is needed to reach
    // the fields.
    EventQuestInfo::type = type;
    EventQuestInfo::questId = questId;
}

bool TowerQuestInfo::isOpen()
{
    return isNowWithin(startTime, endTime);
}

void TowerQuestInfo::setTowerTopParam(int type, const std::string& questId)
{
    TowerQuestInfo::type = type;
    TowerQuestInfo::questId = questId;
}
