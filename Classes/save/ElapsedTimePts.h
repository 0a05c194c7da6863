#pragma once

#include <cstdint>

// Points that grow by one for each interval, up to a maximum. The server counts them; this carries its last count on
// with the server clock. Times are seconds since 1970. This one is the stamina counter.
class ElapsedTimePts {
public:
    virtual ~ElapsedTimePts() = default;

    virtual void initialize(int secondsPerPoint);
    virtual void setMaxPts(int points); // before each use
    virtual int getPts();
    virtual int getPtsForFixingPts(int points); // `points` counted at the heal time, grown to now
    virtual int getPtsUpRemainTime();           // seconds to the next point
    virtual int chkPts(int points);             // kept within 0 and the maximum
    virtual int getModifiedMaxPts();
    virtual void setPts(int points);
    virtual void setLastModDate(int64_t time); // below 0: now
    virtual void addPts(int points);
    virtual int64_t getLastModDate();
    virtual int64_t getFullRecvDate();
    virtual int64_t getFullRecvMSecLeft(); // seconds, whatever the name says
    // With a heal time that was kept from an earlier reply.
    virtual int getPtsForFixingPts2(int points, int64_t healTime);
    virtual int getPtsUpRemainTime2(int64_t healTime);

protected:
    virtual int64_t healTime() const;  // when the server counted
    virtual int64_t healClock() const; // the same clock, now

private:
    int interval = 1;
    int storedPts = 0;
    int maxPts = 0;
    int64_t lastModDate = -1;
};

class BpElapsedTimePts : public ElapsedTimePts {
protected:
    int64_t healTime() const override;
    int64_t healClock() const override;
};

class OrbElapsedTimePts : public ElapsedTimePts {
protected:
    int64_t healTime() const override;
    int64_t healClock() const override;
};
