#pragma once

#include <atomic>
#include <cstdint>
#include <string>

namespace engine {

// A moment in the device's time zone.
struct LocalTime {
    int year = 1970, month = 1, day = 1; // month and day count from 1
    int hour = 0, minute = 0, second = 0;
    int weekday = 4; // 0 Sunday
    std::string zone;
    int offset = 0; // seconds east of UTC
    bool daylightSaving = false;
};

// The only way to the time, from any thread. Tests and headless runs put a stepped clock in its place.
struct Clock {
    virtual ~Clock() = default;
    virtual double now() = 0;                        // steady seconds
    virtual int64_t wallMilliseconds() = 0;          // since 1970
    virtual LocalTime local(int64_t seconds) = 0;    // of seconds since 1970
    virtual int64_t fromLocal(const LocalTime&) = 0; // seconds since 1970; the zone is the device's
};

Clock& clock();
// Null goes back to the system's clock. The clock stays with its owner.
void setClock(Clock* clock);

inline int64_t wallSeconds()
{
    return clock().wallMilliseconds() / 1000;
}

// Stands still until it is stepped. Steady and wall time advance together; the wall time can also be set alone. One
// thread steps and sets it.
class SteppedClock : public Clock {
public:
    explicit SteppedClock(int64_t wallMilliseconds = 1'700'000'000'000, int zoneOffset = 9 * 3600);

    void step(double seconds);
    void setWallMilliseconds(int64_t milliseconds) { m_wall = milliseconds; }
    void setZone(std::string name, int offset);

    double now() override { return m_now; }
    int64_t wallMilliseconds() override { return m_wall; }
    LocalTime local(int64_t seconds) override;
    int64_t fromLocal(const LocalTime& time) override;

private:
    std::atomic<double> m_now = 0;
    double m_wallFraction = 0; // milliseconds not yet counted in m_wall
    std::atomic<int64_t> m_wall;
    std::string m_zone = "JST";
    int m_offset;
};

}
