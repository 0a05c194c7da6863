/*
 * Puts requests straight to the server and checks the rules of the events over days and weeks:
 * when they are open, what a win brings, how players rank and how rewards are paid. Wins and
 * claims change the state, and later replies, read by dotted paths, show the result. Time moves
 * only in steps on the stage's clock, so a whole round can pass at once. Prizes of a finished
 * round are looked for after a load, since that request pays them.
 */
#include "common/Json.h"
#include "server/event/Events.h"
#include "server/friend/Mail.h"
#include "tests/event/Contender.h"

#include <set>

using server::JsonObject;

namespace {

class EventServer : public Contender {
protected:
    // Only for the server, and without a frame of the game.
    void pass(double seconds) { stage.clock().step(seconds); }

    // In the mails with these words, after a "load".
    std::vector<server::Gift> giftsByMail(const std::string& words)
    {
        ask("load", R"({"cmd": ["savedata"]})");
        std::vector<server::Gift> gifts;
        actOnServer([&](server::User& user, const server::Call& call) {
            for (const auto& [id, mail] : mailsOf(user, call.now)) {
                if (json::text(json::object(mail), "text").find(words) != std::string::npos)
                    std::ranges::copy(server::giftsIn(json::object(mail)), std::back_inserter(gifts));
            }
        });
        return gifts;
    }
};

TEST_F(EventServer, EveryDayHasAnEventAndEveryWeekAllThree)
{
    std::set<std::string> met;
    // The clock moves on after each turn of the loop, so the first check is made on the starting
    // day and all seven weekdays are met.
    for (int day = 0; day < 7; ++day, pass(DAY)) {
        const JsonObject reply = ask("load", R"({"cmd": ["guerrilladata", "runningterm", "towerterm"]})");
        EXPECT_FALSE(json::array(reply, "guerrilladata").empty()) << day;
        for (const server::Json& quest : json::array(reply, "guerrilladata"))
            met.insert(json::text(json::object(quest), "serialid"));
        // The load must carry the term exactly on the days when the event's own request reports
        // the state 1.
        EXPECT_EQ(reply.contains("runningterm"), numberAt(ask("running/info"), "state") == 1) << day;
        EXPECT_EQ(reply.contains("towerterm"), numberAt(ask("tower/info"), "state") == 1) << day;
    }
    EXPECT_EQ(3u, met.size());
}

TEST_F(EventServer, TheSecondWinBeginsHalfAnHourOfDoublePoints)
{
    const auto isFever = [&] {
        // Asks about the latest win, so it has to be called after win has counted up the key.
        const std::string body = R"({"quest_id": "SQ4310001", "session_key": ")" + std::to_string(m_wins) + "\"}";
        return numberAt(ask("running/is_fever_time", body), "is_fever");
    };
    // The second win begins the fever but still gets 100 itself. A win 1790 seconds later lies
    // within the 1800 and gets 200; 20 seconds more make 1810, and the points are single again.
    // The win during the fever does not count towards the next one, which therefore begins with
    // the fifth win and not the fourth.
    const struct {
        double after;
        int points, beginsFever;
    } wins[] = {{0, 100, 0}, {0, 100, 1}, {1790, 200, 0}, {20, 100, 0}, {0, 100, 1}};
    for (const auto& each : wins) {
        pass(each.after);
        EXPECT_EQ(each.points, numberAt(win(CONTEST_AREA), "event_point")) << m_wins;
        EXPECT_EQ(each.beginsFever, isFever()) << m_wins;
        // Asking must not use up the answer, as a phone may repeat the request.
        EXPECT_EQ(each.beginsFever, isFever()) << "asked again";
    }
}

TEST_F(EventServer, PointsLiftThePlayerAmongTheResidents)
{
    EXPECT_EQ(-1, numberAt(ask("running/info"), "ranking.rank"));
    EXPECT_EQ(45, numberAt(win(CONTEST_AREA, 3), "turn_bonus_point"));
    const int64_t before = numberAt(ask("running/info"), "ranking.rank");
    for (int i = 0; i < 5; ++i)
        win(CONTEST_AREA);
    const JsonObject info = ask("running/info");
    const int64_t rank = numberAt(info, "ranking.rank");
    EXPECT_LT(rank, before);
    // Each win brings 120. The first adds 45 for its three turns, which makes 165; the second
    // begins the fever, so the other four of the five count double, 1245 in all.
    EXPECT_EQ(165 + 120 + 4 * 240, numberAt(info, "player.event_point"));
    EXPECT_EQ(numberAt(info, "player.event_point"),
        numberAt(ask("running/toprank"), "myrank." + std::to_string(rank) + ".point"));
}

TEST_F(EventServer, ARewardIsGivenWhenReachedAndOnceARound)
{
    // The id may come as a number or as text.
    const std::string coins = R"({"reward_id": 11})", key = R"({"reward_id": "2"})";
    const int64_t before = onServer("coin");
    // Both claims are refused as long as nothing has been won.
    EXPECT_EQ(RESULT_BAD_REQUEST, resultOf("running/read_reward", coins));
    EXPECT_EQ(RESULT_BAD_REQUEST, resultOf("running/read_hero_reward", key));
    win(CONTEST_AREA);
    const int64_t keys = numberAt(ask("running/read_hero_reward", key), "reward.after_ticket.SQ4110001.count");
    EXPECT_GE(keys, 1);
    // The repeated claim is answered like the first, but the coins rise by 3000 only once.
    for (int time = 0; time < 2; ++time)
        EXPECT_EQ(before + 3000, numberAt(ask("running/read_reward", coins), "player.coin"));

    pass(DAY);
    EXPECT_EQ(RESULT_EVENT_OVER, resultOf("running/read_reward", coins));
    // With the day before, this makes seven: the next round is open, its points start afresh, and
    // the knight's rank stays.
    pass(6 * DAY);
    const JsonObject info = ask("running/info");
    EXPECT_EQ(-1, numberAt(info, "player.event_point"));
    EXPECT_EQ(2, numberAt(info, "player.hero_rank"));
    win(CONTEST_AREA);
    // The contest's reward can be earned again in the new round, hence 2 × 3000. The knight's
    // reward cannot: its count of keys stays the same.
    EXPECT_EQ(before + 6000, numberAt(ask("running/read_reward", coins), "player.coin"));
    EXPECT_EQ(keys, numberAt(ask("running/read_hero_reward", key), "reward.after_ticket.SQ4110001.count"));
}

TEST_F(EventServer, TheFinalPlaceIsPaidByOneMail)
{
    const auto prizes = [&] { return giftsByMail("最終順位は1位").size(); };
    for (int i = 0; i < 25; ++i)
        win("SA43100300");
    EXPECT_EQ(0u, prizes());
    // Eight days lead past the end of the round. Asking twice shows that a second load does not
    // pay the prize again.
    pass(8 * DAY);
    EXPECT_EQ(3u, prizes());
    EXPECT_EQ(3u, prizes());
}

// For a start of the program with another time, say.
TEST_F(EventServer, AClockThatWasWrongForAWhileTakesNoPointsAndNoPrize)
{
    for (int i = 0; i < 25; ++i)
        win("SA43100300");
    const int64_t points = numberAt(ask("running/info"), "area_level_reward.3.point");
    // Plays a round a year ahead and lets it end a week later. The clock then goes back by the sum
    // of both steps, 53 weeks, to where it was.
    pass(52 * 7 * DAY);
    win(CONTEST_AREA);
    pass(7 * DAY);
    ask("load", R"({"cmd": ["savedata"]})"); // pays for both rounds
    stage.clock().setWallMilliseconds(stage.clock().wallMilliseconds() - static_cast<int64_t>(53 * 7 * DAY * 1000));

    EXPECT_EQ(points, numberAt(ask("running/info"), "area_level_reward.3.point"));
    // Mails from the wrong time may still be there, so only the growth by three gifts is checked.
    const size_t paid = giftsByMail("最終順位は1位").size();
    pass(8 * DAY);
    EXPECT_EQ(paid + 3, giftsByMail("最終順位は1位").size());
}

TEST_F(EventServer, PlayersRankAmongEachOtherUntilTheRoundEnds)
{
    for (int i = 0; i < 25; ++i)
        win("SA43100300");
    std::string rival;
    actOnServer([&](server::User& user, const server::Call& call) {
        server::User& twin = call.accounts.create("another phone");
        // The copied state gives the second player the same points, so both share the first place
        // until one of them wins again.
        twin.state = user.state;
        rival = twin.id;
    });
    const auto places = [&] {
        const JsonObject other = ask("running/info", "{}", rival);
        return std::vector{numberAt(ask("running/info"), "ranking.rank"), numberAt(other, "ranking.rank")};
    };
    EXPECT_EQ((std::vector<int64_t>{1, 1}), places());
    win(CONTEST_AREA);
    EXPECT_EQ((std::vector<int64_t>{1, 2}), places());
    const JsonObject top = ask("running/toprank");
    // The wins before have already begun a fever and no time has passed, so this one brings 2 ×
    // 120.
    EXPECT_EQ(numberAt(top, "toprank.1.point"), numberAt(top, "toprank.2.point") + 240);

    pass(DAY);
    // A win after the end must add nothing: the points stay at those of the table fetched before.
    win(CONTEST_AREA);
    EXPECT_EQ(numberAt(top, "toprank.1.point"), numberAt(ask("running/info"), "player.event_point"));
}

TEST_F(EventServer, APrizeThatItsStackCannotHoldGoesByMail)
{
    for (int i = 0; i < 3; ++i)
        win(CONTEST_AREA);
    actOnServer([](server::User& user, const server::Call& call) {
        server::Player player(user, call);
        const std::string item = json::text(call.world.row("contest_reward", "13"), "prize");
        // Fills the stack until there is room for just one more, which is too little for the
        // prize.
        player.addItem(item, player.roomForItem(item) - 1);
    });
    // The repeated claim also succeeds but must not write a second mail.
    for (int time = 0; time < 2; ++time)
        EXPECT_EQ(RESULT_SUCCESS, resultOf("running/read_reward", R"({"reward_id": 13})"));
    const std::vector<server::Gift> gifts = giftsByMail("イベント報酬");
    ASSERT_EQ(1u, gifts.size());
    EXPECT_EQ(2, gifts[0].count);
}

TEST_F(EventServer, TheTowerGivesEachDistanceOnceAndSellsWithinPointsAndLimits)
{
    pass(DAY);
    const int64_t before = onServer("coin");
    // One climb passes two rewards at once; the reply joins their texts with a line break and
    // holds a character besides the coins.
    const JsonObject passedTwo = json::object(win(LONGEST_CLIMB), "tower_distance_reward");
    EXPECT_EQ("火の子だんごと\n資金×5000", json::text(passedTwo, "text"));
    EXPECT_EQ(1u, json::object(passedTwo, "character").size());
    EXPECT_FALSE(win(TOWER_AREA).contains("tower_distance_reward"));
    EXPECT_EQ(before + 5000, onServer("coin"));
    EXPECT_EQ(10, numberAt(ask("tower/info"), "player.next_distance"));

    // The points carry over from one exchange to the next, so the order counts. The repeat sends
    // the same received_num as the first and is not charged again, while a count of 1 asks for
    // another and meets the limit. Reward 1 then costs 20, from 120 to 100, and reward 4 takes
    // exactly the 100 that are left.
    const struct {
        const char *body, *what;
        int left; // -1: refused
    } exchanges[] = {
        {R"({"reward_id": 3, "received_num": 0})", "the first", 120},
        {R"({"reward_id": 3, "received_num": 0})", "a repeat", 120},
        {R"({"reward_id": 3, "received_num": 1})", "sold out", -1},
        {R"({"reward_id": 5, "received_num": 0})", "too dear", -1},
        {R"({"reward_id": 99})", "unknown", -1},
        {R"({"reward_id": 1})", "without a count", 100},
        {R"({"reward_id": 4, "received_num": 0})", "exactly the price", 0},
    };
    for (const auto& each : exchanges)
        EXPECT_EQ(each.left, numberAt(ask("tower/point_exchange", each.body), "player.event_point")) << each.what;
}

}
