#include "tests/screens/Game.h"

using namespace engine;

TEST_F(Game, AnswersARequest)
{
    TestScreen* const screen = open("CCBSceneShop");
    screen->send();
    frames(2);
    EXPECT_EQ(1, screen->accepted);
    EXPECT_TRUE(isUsable());
    server.refuse("test/call", 6);
    screen->send();
    frames(20);
    EXPECT_TRUE(sees("APが不足しているため、"));
    EXPECT_FALSE(isUsable());
    press("OK");
    EXPECT_EQ(2, screen->accepted);
    EXPECT_TRUE(isUsable());
}
