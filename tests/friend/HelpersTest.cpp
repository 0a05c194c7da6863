/*
 * Checks the server's rules for friends and helpers by sending it calls as either of two players,
 * without touching a screen. The request helpers take the id of the player who asks, so a test can
 * act for one and then look through the other's eyes. Result code 1 stands for success and the
 * other codes for particular refusals.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "server/friend/Friends.h"
#include "tests/phone/Playing.h"

using server::JsonObject;

// The player, and a second one on his server.
class Helpers : public Playing {
public:
    int request(const std::string& user, const std::string& whom)
    {
        return resultOf("friend/request", "{'friend': {'usrId': '" + whom + "'}}", user);
    }
    JsonObject offered(const std::string& user)
    {
        return json::object(ask("load/userfriendlist", "{}", user), "userlist");
    }
    JsonObject helpCount(const std::string& user)
    {
        return json::object(ask("load", "{'cmd': ['helpcount']}", user), "helpcount");
    }
    void setOutWith(const std::string& helper, int isFriend)
    {
        ask("dungeon/start",
            R"({"dungeon": {"floor_id": "AR10000011", "quest_id": "QS1000001"}, "player": {"friendpt": 9999},)"
            R"( "help": {"usrId": ")"
                + helper + R"(", "friend": )" + std::to_string(isFriend) + "}}");
    }

    const std::string me = QNCommon::getUserId(), other = addNeighbour();
};

TEST_F(Helpers, TwoPlayersMeetAndAreFriendsOnceBothHaveAsked)
{
    ASSERT_TRUE(offered(me).contains(other));
    EXPECT_FALSE(offered(me).contains(me));
    EXPECT_EQ(1, request(me, other));
    // Asking twice is refused and changes nothing; the friendship begins when the other side asks
    // too, and then shows in both lists.
    EXPECT_EQ(46, request(me, other));
    EXPECT_EQ(0, json::integer(json::object(offered(me), other), "friend"));
    EXPECT_EQ(1, request(other, me));
    EXPECT_EQ(1, json::integer(json::object(offered(me), other), "friend"));
    EXPECT_EQ(1, json::integer(json::object(offered(other), me), "friend"));
    // Asking oneself and asking an unknown id have codes of their own.
    EXPECT_EQ(53, request(me, me));
    EXPECT_EQ(54, request(me, "123"));
}

TEST_F(Helpers, ResidentsAcceptAtOnceButFiveStrangersAlwaysRemain)
{
    std::vector<server::Person> residents;
    actOnServer([&](server::User& user, const server::Call& call) {
        residents = server::residents(call);
        // Raised well above the number of residents, so that his own limit does not stop him
        // before theirs is seen.
        server::Player(user, call).set("friendMax", 100);
    });
    std::map<int, int> answers;
    for (const server::Person& resident : residents)
        ++answers[request(me, resident.id)];
    EXPECT_EQ((std::map<int, int>{{1, 26}, {45, 6}}), answers);
    EXPECT_EQ(26 + 6 + 1, offered(me).size());

    // He has 26 friends by now, so this limit is exactly reached and the next request is refused
    // for his own full list.
    setOnServer("friendMax", 26);
    EXPECT_EQ(25, request(me, other));
}

TEST_F(Helpers, EarnPointsOnBothSidesOnceADayWhateverTheBodyClaims)
{
    const int mine = json::integer(helpCount(me), "friendpt"), his = json::integer(helpCount(other), "friendpt");
    // The body claims a friendship and 9999 points, but the two are not friends yet. Two starts
    // with the same helper earn 5 once, and an unknown helper or oneself earns nothing.
    setOutWith(other, 1);
    setOutWith(other, 1);
    setOutWith("nobody", 0);
    setOutWith(me, 0);
    EXPECT_EQ(mine + 5, json::integer(helpCount(me), "friendpt"));
    EXPECT_EQ(0, json::integer(json::object(offered(me), other), "point"));
    const JsonObject told = helpCount(other);
    EXPECT_EQ(1, json::integer(told, "other"));
    EXPECT_EQ(his + 5, json::integer(told, "friendpt"));
    EXPECT_EQ(0, json::integer(helpCount(other), "getpt"));

    request(me, other);
    request(other, me);
    // The server's clock counts seconds and setTime takes milliseconds. A day later the same
    // helper earns again, now 10 as a friend.
    server.setTime((QNCommon::getServerClock() + 24 * 3600) * 1000);
    setOutWith(other, 1);
    EXPECT_EQ(10, json::integer(helpCount(other), "getpt"));
}
