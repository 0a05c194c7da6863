/*
 * Checks odds and prices against the shipped world.json, first on Pool and the tables alone, then
 * through requests for a single player. The pool tests need no fixture; the GachaServer tests work
 * on the player that Drawing brings and read the replies of the server. Requests within such a
 * test share his state, so their order matters.
 */
#include "engine/core/Text.h"
#include "records/FriendGacha.h"
#include "server/Player.h"
#include "server/gacha/Gacha.h"
#include "server/gacha/Pool.h"
#include "tests/gacha/Drawing.h"
#include "tests/support/Content.h"

#include <cmath>
#include <set>

using engine::format;
using namespace server;

static const World& world()
{
    static const World shipped(inContent("world.json"));
    return shipped;
}

TEST(GachaPools, AHundredThousandDrawsAgreeWithTheRatesOnThePage)
{
    static constexpr double DRAWS = 100'000;

    for (const char* id : {"friend", "rare_01", "tutorial"}) {
        const Pool pool(world(), member<std::string>(world().row("gacha", id), "pool"));
        const std::string page = PageFamily::all().at("information/gacha_rate")(world(), id);
        // The fixed seed repeats the same draws in each run, so the comparison below does not fail
        // now and then by chance.
        std::mt19937 random(1);
        std::map<std::string, int> drawn;
        for (int i = 0; i < DRAWS; ++i)
            ++drawn[pool.draw(random).name];

        // Counted by name, so equal sizes mean that each prize came up at least once and that no
        // two share a name.
        ASSERT_EQ(pool.prizes().size(), drawn.size()) << id;
        for (const auto& [name, count] : drawn) {
            const size_t line = page.find("<dd>" + name + " ");
            ASSERT_NE(page.npos, line) << name;
            // The number starts 5 characters and the name's length after the match: four for the
            // dd tag, one for the space. It is a percentage, and stod stops where the number ends.
            const double chance = std::stod(page.substr(line + 5 + name.size())) / 100;
            // The standard deviation of a count is at most the root of its expected value. At 1
            // percent 1000 are expected, and 4 * 31.6 + 5 allows about 131 either way; the 5 keeps
            // some room for rare prizes.
            EXPECT_NEAR(chance * DRAWS, count, 4 * std::sqrt(chance * DRAWS) + 5) << id << " " << name;
        }
    }
}

TEST(GachaPools, EachIsWholeAndEveryGachaHasItsPoolAndItsBanner)
{
    std::map<std::string, int64_t> shares;
    for (const auto& [id, row] : world().table("gacha_share"))
        shares[member<std::string>(row, "pool")] += number(row, "share");
    for (const auto& [pool, sum] : shares)
        EXPECT_EQ(10000, sum) << pool;

    for (const auto& [id, row] : world().table("gacha")) {
        const std::string& kind = member<std::string>(row, "kind");
        // Equality tests both directions: a ring must not name a pool that has shares, and the
        // other kinds must.
        EXPECT_EQ(kind != "ring", shares.contains(member<std::string>(row, "pool"))) << id;
        const std::string archive = inContent("served/dl/gacha_" + id + ".zip");
        EXPECT_EQ(kind != "ticket" && kind != "tutorial", QNCommon::isFileExistByFullPath(archive)) << id;
    }
}

TEST(GachaPools, TheGameKnowsWhatADrawForFriendPointsCosts)
{
    EXPECT_EQ(number(world().row("gacha", "friend"), "price"), FRIEND_GACHA_PRICE);
}

using GachaServer = Drawing;

TEST_F(GachaServer, DecidesPricesAndCardsItself)
{
    // Also the default when a reply holds no gems, as after a refusal; missing card objects then
    // count as 0.
    static constexpr int REFUSED = -1;
    const struct {
        const char* body;
        int gemsLeft;
        size_t cards = 0, gifts = 0;
    } draws[] = {
        {R"({"gacha": "rare", "gacha_id": "rare_01", "count": 1, "player": {"stone": 999}})", 195, 1},
        {R"({"gacha": "rare_n", "gacha_id": "rare_01", "count": 11})", REFUSED},
        {R"({"gacha": "rare_n", "gacha_id": "rare_11", "count": 11})", 145, 11, 1},
        {R"({"gacha": "rare", "gacha_id": "friend", "count": 1})", REFUSED},
        {R"({"gacha": "friend", "count": -1})", REFUSED},
        {R"({"gacha": "friend", "count": 4})", REFUSED},
        {R"({"gacha": "ticket", "count": 1})", REFUSED},
        {R"({"gacha": "tutorial", "count": 1})", REFUSED},
        {R"({"gacha": 7, "count": "many"})", REFUSED},
        {R"({"gacha": "serial", "count": 1})", REFUSED},
        {R"({"gacha": "beginner", "count": 1, "triggertime": 1})", 144, 1},
        {R"({"gacha": "beginner", "count": 1, "triggertime": 1})", 144, 1}, // the same request again
        {R"({"gacha": "beginner", "count": 1, "triggertime": 2})", 142, 1},
        {R"({"gacha": "beginner", "count": 1, "triggertime": 3})", 139, 1},
        {R"({"gacha": "beginner", "count": 1, "triggertime": 4})", REFUSED},
        {R"({"gacha": "step", "gacha_id": "step", "count": 10})", REFUSED},
        {R"({"gacha": "step", "gacha_id": "step", "count": 2})", 131, 2},
        {R"({"gacha": "step", "gacha_id": "step", "count": 5})", 111, 5},
        {R"({"gacha": "step", "gacha_id": "step", "count": 10})", 71, 10},
        {R"({"gacha": "step", "gacha_id": "step", "count": 2})", REFUSED},
        {R"({"gacha": "rare_n", "gacha_id": "rare_22", "count": 22})", REFUSED},
    };
    haveGems(200);
    havePoints(799);
    // The rows continue one another, and a price is the difference to the gems before: 200 - 5 =
    // 195, then 50 for eleven cards. The repeated triggertime 1 brings a card again but leaves
    // 144, so it is charged once. The steps cost 8, 20 and 40 and must come as 2, 5 and 10 cards.
    for (const auto& [body, gemsLeft, cards, gifts] : draws) {
        const JsonObject reply = ask("gacha/exec", body);
        EXPECT_EQ(gemsLeft, json::integer(json::object(reply, "player"), "stone", REFUSED)) << body;
        EXPECT_EQ(cards, json::object(reply, "character").size()) << body;
        EXPECT_EQ(gifts, json::object(json::object(reply, "gachaBonus"), "character").size()) << body;
    }
}

TEST_F(GachaServer, TheStepsBeginAnewInEverySeasonAlsoInAnEarlierOne)
{
    static constexpr int64_t DAY = 86'400'000; // milliseconds

    haveGems(100);
    // Read once, so that 28 and -28 both count from the start. Within a season 5 cards would be
    // next after 2, so a repeated 2 succeeds only if the steps begin anew.
    const int64_t now = stage.clock().wallMilliseconds();
    for (const int days : {0, 28, -28}) {
        stage.clock().setWallMilliseconds(now + days * DAY);
        EXPECT_EQ(RESULT_SUCCESS, resultOf("gacha/exec", R"({"gacha": "step", "gacha_id": "step", "count": 2})"))
            << days;
    }
}

TEST_F(GachaServer, TicketsAndSerialDrawsAreUsedUp)
{
    setOnServer("tutorial", ::LESSON_DRAWN);
    EXPECT_NE(RESULT_SUCCESS, resultOf("goods/usegoods", R"({"goods_id": 1})"))
        << "the lessons know their cards by place";
    setOnServer("tutorial", ::LESSONS_DONE);
    EXPECT_EQ(RESULT_SUCCESS, resultOf("goods/usegoods", R"({"goods_id": 1})"));
    EXPECT_NE(RESULT_SUCCESS, resultOf("goods/usegoods", R"({"goods_id": 1})"));
    EXPECT_FALSE(json::has(json::object(ask("goods/getall", "{}"), "goodslist"), "1"));
    EXPECT_NE(RESULT_SUCCESS, resultOf("goods/usegoods", R"({"goods_id": 2})")) << "a quest's key";

    ASSERT_TRUE(play("grant goods 3 1\n grant serial-draws 3"));
    EXPECT_EQ(10, json::object(ask("goods/usegoods", R"({"goods_id": 3})"), "character").size());
    EXPECT_NE(RESULT_SUCCESS, resultOf("gacha/exec", R"({"gacha": "serial_n", "count": 4})"));
    // The refused request for 4 has taken nothing: 3 granted less 2 leaves 1.
    EXPECT_EQ(1,
        json::integer(json::object(ask("gacha/exec", R"({"gacha": "serial_n", "count": 2})"), "serial_info"), "count"));
}
