/*
 * Follows requests in flight and the indicator that blocks the screen while they last. The tests
 * hold replies back, count frames and release them one by one, comparing the indicator with the
 * screen's count of open connections. They also cover the limit on simultaneous requests and a
 * reply that arrives while another screen lies on top.
 */
#include "ccb/CCBSceneManager.h"
#include "engine/node/Director.h"
#include "tests/base/Game.h"

using namespace engine;

static constexpr char INDICATOR[] = "　通信中　";
static constexpr int SECOND = 60;

TEST_F(Game, AQuickReplyShowsNoIndicator)
{
    TestScreen* const shop = open("CCBSceneShop");
    shop->send();
    frames(2 * SECOND);
    EXPECT_FALSE(sees(INDICATOR));
    EXPECT_EQ(0, shop->getConnectingRefCnt());
    EXPECT_TRUE(isUsable());
}

TEST_F(Game, OneIndicatorStaysForAllRequestsInFlight)
{
    TestScreen* const shop = open("CCBSceneShop");
    // Each hold() keeps back one reply, so two are needed for two requests.
    server.hold("test/call");
    server.hold("test/call");
    shop->send();
    frames(SECOND / 2);
    shop->send();
    // 50 frames after the first request and 20 after the second. The next wait makes them 80 and
    // 50, by which time the indicator must be there.
    frames(SECOND / 2 - 10);
    EXPECT_FALSE(sees(INDICATOR)) << "a second after the first";
    EXPECT_TRUE(isUsable());
    frames(SECOND / 2);
    EXPECT_TRUE(sees(INDICATOR));
    EXPECT_FALSE(isUsable());

    server.release("test/call");
    frames(SECOND);
    EXPECT_EQ(1, shop->accepted);
    EXPECT_TRUE(sees(INDICATOR));
    server.release("test/call");
    frames(SECOND);
    EXPECT_EQ(2, shop->accepted);
    EXPECT_FALSE(sees(INDICATOR));
    EXPECT_TRUE(isUsable());
}

TEST_F(Game, ARequestMayGoWithoutIndicator)
{
    TestScreen* const shop = open("CCBSceneShop");
    server.hold("test/call");
    // A delay of -1 keeps the indicator away however long the reply takes.
    shop->send(CCBSceneLayer::CHECK_NORMAL, -1);
    frames(2 * SECOND);
    EXPECT_FALSE(sees(INDICATOR));
    server.release("test/call");
    frames(2);
    EXPECT_EQ(0, shop->getConnectingRefCnt());
}

TEST_F(Game, ARequestTooManyIsSentWhenThePlayerAnswers)
{
    TestScreen* const shop = open("CCBSceneShop");
    // Four requests may be open at once. The fifth is not lost but waits behind the dialog, and
    // its OK sends it.
    for (int i = 0; i < 4; ++i) {
        server.hold("test/call");
        shop->send();
    }
    shop->send();
    frames(2);
    EXPECT_TRUE(sees("エラーコード -1 : 2"));
    for (int i = 0; i < 4; ++i)
        server.release("test/call");
    frames(2);
    EXPECT_EQ(4, shop->accepted);
    EXPECT_FALSE(isUsable());
    press("OK");
    EXPECT_EQ(5, shop->accepted);
    EXPECT_EQ(0, shop->getConnectingRefCnt());
    EXPECT_TRUE(isUsable());
}

TEST_F(Game, AScreenThatWasCoveredWaitsForNothing)
{
    TestScreen* const shop = open("CCBSceneShop");
    server.hold("test/call");
    shop->send(CCBSceneLayer::CHECK_NORMAL, 0);
    frames(SECOND);
    EXPECT_TRUE(sees(INDICATOR));
    CCBSceneManager::sharedCCBSceneManager()->pushScene("CCBSceneTitle.ccbi");
    frames(2);
    server.release("test/call");
    frames(2);
    Director::shared().pop();
    frames(SECOND);
    EXPECT_EQ(shop, screen());
    // Neither counter can be negative, so a sum of 0 means that the late reply reached neither.
    EXPECT_EQ(0, shop->accepted + shop->stopped);
    EXPECT_FALSE(sees(INDICATOR));
    EXPECT_TRUE(isUsable());
}
