/*
 * Gives out the time through one replaceable clock: clock() answers with the one set by
 * setClock(), or else with the system's. Both kinds turn seconds into calendar fields and back
 * through the same two std::tm helpers. The system clock leaves the zone to the C library, while
 * the stepped one adds and subtracts a fixed offset itself.
 */
#include "engine/core/Clock.h"

#include <chrono>
#include <cmath>
#include <ctime>

namespace engine {

static LocalTime fromFields(const std::tm& fields)
{
    LocalTime time;
    // std::tm counts years from 1900 and months from 0, so November 2023 arrives as 123 and 10.
    time.year = fields.tm_year + 1900;
    time.month = fields.tm_mon + 1;
    time.day = fields.tm_mday;
    time.hour = fields.tm_hour;
    time.minute = fields.tm_min;
    time.second = fields.tm_sec;
    time.weekday = fields.tm_wday;
    return time;
}

static std::tm toFields(const LocalTime& time)
{
    std::tm fields{};
    fields.tm_year = time.year - 1900;
    fields.tm_mon = time.month - 1;
    fields.tm_mday = time.day;
    fields.tm_hour = time.hour;
    fields.tm_min = time.minute;
    fields.tm_sec = time.second;
    // A negative value lets mktime() find out for itself whether summer time holds at that moment.
    fields.tm_isdst = -1;
    return fields;
}

struct SystemClock : Clock {
    double now() override
    {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }

    int64_t wallMilliseconds() override
    {
        return std::chrono::duration_cast<std::chrono::milliseconds>(
            std::chrono::system_clock::now().time_since_epoch())
            .count();
    }

    LocalTime local(int64_t seconds) override
    {
        const std::time_t moment = seconds;
        std::tm fields{};
        localtime_r(&moment, &fields);
        LocalTime time = fromFields(fields);
        time.zone = fields.tm_zone ? fields.tm_zone : "";
        time.offset = static_cast<int>(fields.tm_gmtoff);
        time.daylightSaving = fields.tm_isdst > 0;
        return time;
    }

    int64_t fromLocal(const LocalTime& time) override
    {
        std::tm fields = toFields(time);
        return std::mktime(&fields);
    }
};

static std::atomic<Clock*> chosen = nullptr;

Clock& clock()
{
    static SystemClock system;
    // Read once, so that a setClock(nullptr) between the test and the use cannot lead to a null
    // reference.
    Clock* const other = chosen;
    return other ? *other : system;
}

void setClock(Clock* clock)
{
    chosen = clock;
}

SteppedClock::SteppedClock(int64_t wallMilliseconds, int zoneOffset) : m_wall(wallMilliseconds), m_offset(zoneOffset) {}

void SteppedClock::step(double seconds)
{
    m_now += seconds;
    m_wallFraction += seconds * 1000;
    // Only whole milliseconds move on: two steps of 0.0166 s add 16 and then 17, leaving about 0.2
    // for the next.
    const double whole = std::floor(m_wallFraction);
    m_wall += static_cast<int64_t>(whole);
    m_wallFraction -= whole;
}

void SteppedClock::setZone(std::string name, int offset)
{
    m_zone = std::move(name);
    m_offset = offset;
}

LocalTime SteppedClock::local(int64_t seconds)
{
    // Read as UTC, the shifted moment shows the local fields: second 0 with offset 32400 becomes
    // 09:00.
    const std::time_t shifted = seconds + m_offset;
    std::tm fields{};
    gmtime_r(&shifted, &fields);
    LocalTime time = fromFields(fields);
    time.zone = m_zone;
    time.offset = m_offset;
    return time;
}

int64_t SteppedClock::fromLocal(const LocalTime& time)
{
    std::tm fields = toFields(time);
    return timegm(&fields) - m_offset;
}

}
