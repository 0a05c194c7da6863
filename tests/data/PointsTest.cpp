/*
 * Checks how points grow back with time and how long they still need. A stored number of points
 * and the time at which it was counted are kept apart, and a getter works out the present number
 * from both and the server clock. The fixture replaces the device clock with one that moves by
 * hand, so each result can be calculated exactly.
 */
#include "common/QNCommon.h"
#include "engine/core/Clock.h"
#include "framework/QNSaveDataManager.h"

#include <gtest/gtest.h>

static constexpr int64_t HEAL = 1'400'000'000;

// A store whose points were counted at HEAL, with the server clock `seconds` later.
class Points : public testing::Test {
protected:
    Points()
    {
        engine::setClock(&m_clock);
        save->loadSaveDataFromJsonString(R"({"player": {"staminaMax": 50, "battle_pointMax": 5, "orbMax": 3}})");
    }
    // The engine holds a pointer to m_clock, which ends with the fixture.
    ~Points() override { engine::setClock(nullptr); }

    void countedBefore(int64_t seconds)
    {
        QNCommon::setServerClock(HEAL + seconds);
        QNCommon::setStaminaHealClock(HEAL);
        QNCommon::setBattlePointHealClock(HEAL);
        QNCommon::setOrbHealClock(HEAL);
    }

    engine::SteppedClock m_clock{500'000};
    QNSaveDataManager* save = QNSaveDataManager::sharedSaveDataManager();
};

TEST_F(Points, GrowByOneEachIntervalUpToTheMaximum)
{
    // Stamina grows by one every 300 seconds. 1250 seconds make 4 points with 50 seconds over, so
    // 14 points and 250 seconds to wait. A server clock 100 seconds before the count adds nothing
    // and lengthens the wait to 400.
    const struct {
        int64_t seconds;
        int points, remaining;
    } cases[] = {{1250, 14, 250}, {1500, 15, 300}, {12000, 50, 300}, {-100, 10, 400}};
    for (const auto& c : cases) {
        countedBefore(c.seconds);
        // Setting the points does not restart their clock, so the time since HEAL still counts.
        save->setStamina(10);
        EXPECT_EQ(c.points, save->getStamina()) << c.seconds;
        EXPECT_EQ(c.remaining, save->getStaminaUpRemainTime()) << c.seconds;
    }
    save->setStamina(60);
    countedBefore(0);
    EXPECT_EQ(50, save->getStamina());
}

TEST_F(Points, EachKindHasAClockOfItsOwn)
{
    countedBefore(0);
    save->setStamina(0);
    save->setBattlePoint(0);
    save->setOrb(0);
    // 21600 / 300 would give 72 stamina, cut to the maximum of 50. Orbs have reached 2 of 3, so
    // they grow more slowly.
    QNCommon::setServerClock(HEAL + 21600);
    EXPECT_EQ(50, save->getStamina());
    EXPECT_EQ(5, save->getBattlePoint());
    EXPECT_EQ(2, save->getOrb());
    QNCommon::setOrbHealClock(HEAL + 21600);
    EXPECT_EQ(0, save->getOrb());
    EXPECT_EQ(5, save->getBattlePoint());
    // Counts from the given 0 points and the given time instead of the stored ones: 1600 seconds
    // make one point.
    EXPECT_EQ(1, save->getBattlePointForFixing2(0, HEAL + 20000));
}

TEST_F(Points, TimeUntilFullCountsFromTheLastChange)
{
    countedBefore(0);
    ElapsedTimePts points;
    points.initialize(300);
    points.setMaxPts(10);
    points.setPts(7);
    m_clock.step(100);
    // Three points are missing, 3 * 300 = 900 seconds, of which 100 have passed. The result is in
    // seconds despite the name.
    EXPECT_EQ(800, points.getFullRecvMSecLeft());
    EXPECT_EQ(HEAL + 900, points.getFullRecvDate());
    points.setPts(10);
    EXPECT_EQ(0, points.getFullRecvMSecLeft());
}

TEST_F(Points, TheServerClockGoesOnWithTheDevice)
{
    QNCommon::setServerClock(1'000'000);
    m_clock.step(60);
    EXPECT_EQ(1'000'060, QNCommon::getServerClock());
    m_clock.setWallMilliseconds(0);
    EXPECT_EQ(1'000'000, QNCommon::getServerClock()) << "the device's clock has gone back";
    // A server time of 0 switches back to the device's own time.
    QNCommon::setServerClock(0);
    EXPECT_EQ(QNCommon::getUnixTime(), QNCommon::getServerClock());
}
