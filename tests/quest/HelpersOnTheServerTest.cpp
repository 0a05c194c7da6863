/*
 * Tests the server's rules for helpers and friendship by calling its handlers directly, without
 * the game's screens. Both players live on the same server, and each call names the one who makes
 * it, so a test can act for either side and look at the result from the other. What one call
 * changes is there for the next, which makes the order of calls part of each test.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "server/NewPlayer.h"
#include "server/Player.h"
#include "server/friend/Friends.h"
#include "tests/quest/SettingOut.h"

using server::JsonObject;

// The player, and a second one on his server.
class Helpers : public SettingOut {
public:
    Helpers()
    {
        server.act(me, [this](server::User&, const server::Call& call) {
            server::User& user = call.accounts.create("another device");
            server::newPlayer(user, call);
            other = user.id;
            return JsonObject();
        });
    }
    JsonObject call(const std::string& user, const std::string& path, const std::string& body = "{}")
    {
        JsonObject reply; // also when it is a refusal
        const auto answer = [&](server::User& caller, const server::Call& call) {
            return reply = server::allCalls().at(path)(caller, call);
        };
        server.act(user, answer, json::object(*json::parse(body)));
        return reply;
    }
    int ask(const std::string& user, const std::string& whom)
    {
        // A reply without a "result_code" counts as 1, the value for a request that went through.
        return json::integer(
            call(user, "friend/request", R"({"friend": {"usrId": ")" + whom + "\"}}"), "result_code", 1);
    }
    JsonObject offered(const std::string& user) { return json::object(call(user, "load/userfriendlist"), "userlist"); }
    JsonObject helpCount(const std::string& user)
    {
        return json::object(call(user, "load", R"({"cmd": ["helpcount"]})"), "helpcount");
    }
    void setOutWith(const std::string& helper, int isFriend)
    {
        // The body claims 9999 friend points and whatever friendship the test likes; the server
        // must go by its own records.
        call(me, "dungeon/start",
            R"({"dungeon": {"floor_id": "AR10000011", "quest_id": "QS1000001"}, "player": {"friendpt": 9999},)"
            R"( "help": {"usrId": ")"
                + helper + R"(", "friend": )" + std::to_string(isFriend) + "}}");
    }

    // Bases are built before members, so the game has been launched by the time this asks for the
    // id.
    const std::string me = QNCommon::getUserId();
    std::string other;
};

TEST_F(Helpers, TwoPlayersMeetAndAreFriendsOnceBothHaveAsked)
{
    ASSERT_TRUE(offered(me).contains(other));
    EXPECT_FALSE(offered(me).contains(me));
    // One request makes no friends yet: the flag stays 0 until the other side asks too. Asking
    // again gives 46, asking oneself 53, and an id that nobody has 54.
    EXPECT_EQ(1, ask(me, other));
    EXPECT_EQ(46, ask(me, other));
    EXPECT_EQ(0, json::integer(json::object(offered(me), other), "friend"));
    EXPECT_EQ(1, ask(other, me));
    EXPECT_EQ(1, json::integer(json::object(offered(me), other), "friend"));
    EXPECT_EQ(1, json::integer(json::object(offered(other), me), "friend"));
    EXPECT_EQ(53, ask(me, me));
    EXPECT_EQ(54, ask(me, "123"));
}

TEST_F(Helpers, ResidentsAcceptAtOnceButFiveStrangersAlwaysRemain)
{
    std::vector<server::Person> residents;
    server.act(me, [&](server::User& user, const server::Call& call) {
        residents = server::residents(call);
        // With room for 100, the limit cannot be what turns a resident down.
        server::Player(user, call.world, call.now).set("friendMax", 100);
        return JsonObject();
    });
    std::map<int, int> answers;
    for (const server::Person& resident : residents)
        ++answers[ask(me, resident.id)];
    EXPECT_EQ((std::map<int, int>{{1, 26}, {45, 6}}), answers);
    EXPECT_EQ(26 + 6 + 1, offered(me).size());

    // 26 residents are friends by now, so a limit of 26 is exactly full and one more request gives
    // 25.
    server.act(me, [](server::User& user, const server::Call& call) {
        server::Player(user, call.world, call.now).set("friendMax", 26);
        return JsonObject();
    });
    EXPECT_EQ(25, ask(me, other));
}

TEST_F(Helpers, EarnPointsOnBothSidesOnceADayWhateverTheBodyClaims)
{
    const int mine = json::integer(helpCount(me), "friendpt"), his = json::integer(helpCount(other), "friendpt");
    // Of these four only the first earns anything: 5 points for each side, although the body says
    // friend. The same helper again on that day, an unknown one and the player himself add
    // nothing.
    setOutWith(other, 1);
    setOutWith(other, 1);
    setOutWith("nobody", 0);
    setOutWith(me, 0);
    EXPECT_EQ(mine + 5, json::integer(helpCount(me), "friendpt"));
    EXPECT_EQ(0, json::integer(json::object(offered(me), other), "point"));
    // Kept in a variable because reading uses it up: the next reading reports 0 in "getpt".
    const JsonObject told = helpCount(other);
    EXPECT_EQ(1, json::integer(told, "other"));
    EXPECT_EQ(his + 5, json::integer(told, "friendpt"));
    EXPECT_EQ(0, json::integer(helpCount(other), "getpt"));

    ask(me, other);
    ask(other, me);
    // The server's time is set in milliseconds, the clock counts seconds. A day later the same
    // helper earns again, and now that both are friends he gets 10.
    server.setTime((QNCommon::getServerClock() + 24 * 3600) * 1000);
    setOutWith(other, 1);
    EXPECT_EQ(10, json::integer(helpCount(other), "getpt"));
}
