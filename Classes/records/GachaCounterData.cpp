/*
 * Keeps the counters of the beginner, step and serial gachas and the cards of the ring exchange in
 * static members. Reading the layouts overwrites them, and a draw of the step gacha can renew part
 * of its counters. A counted gacha is on offer while the server clock is before its end time.
 */
#include "records/GachaCounterData.h"

#include "common/Json.h"
#include "common/QNCommon.h"

// An end time of -1 lies in the past, so a gacha of which nothing is known is not on offer. The
// end second itself no longer counts.
static bool isBefore(int64_t end)
{
    return QNCommon::getServerClock() < end;
}

void GachaBeginnerData::setBeginnerData(int newCount, int newNextStone, int64_t newEndTime)
{
    count = newCount;
    next_stone = newNextStone;
    end_time = newEndTime;
}

bool GachaBeginnerData::isBeginnerGacha()
{
    return isBefore(end_time);
}

void GachaStepData::setLoadStepData(int newCount, int newDrawCount, int newNextStone, int newStepMaxCount,
    const std::string& newStepText, const std::string& newLayoutId, int64_t newEndTime)
{
    setStepData(newCount, newDrawCount, newNextStone, newStepText);
    step_max_count = newStepMaxCount;
    layout_id = newLayoutId;
    end_time = newEndTime;
}

// Leaves step_max_count, layout_id and end_time as setLoadStepData() set them.
void GachaStepData::setStepData(int newCount, int newDrawCount, int newNextStone, const std::string& newStepText)
{
    count = newCount;
    draw_count = newDrawCount;
    next_stone = newNextStone;
    step_text = newStepText;
}

bool GachaStepData::isStepGacha()
{
    return isBefore(end_time);
}

void GachaSerialData::setSerialData(int newCount, int newNextStone, int64_t newEndTime)
{
    count = newCount;
    next_stone = newNextStone;
    end_time = newEndTime;
}

bool GachaSerialData::isSerialGacha()
{
    return isBefore(end_time);
}

void RingData::parse(const picojson::object& config)
{
    // A second layout replaces the cards of the first. They come in text order of their keys, "10"
    // before "9".
    cardList.clear();
    for (const auto& [key, value] : json::object(config, "item")) {
        const picojson::object& card = json::object(value);
        cardList.push_back(
            {key, json::text(card, "serialid"), json::integer(card, "ring_num"), json::integer(card, "view_type")});
    }
}

void RingData::clear()
{
    layoutId.clear();
    cardList.clear();
}
