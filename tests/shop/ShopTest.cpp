/*
 * Buys room, teams, stamina and cards, and checks what they cost on the phone and on the server.
 * The tests of the limits stand on both sides of each border, and requests sent without the
 * screens show that the server refuses what the screens would not offer. The tests of troubles
 * repeat a purchase while its call goes wrong. A new player has ten gems, from which the expected
 * numbers follow.
 */
#include "tests/shop/Shopper.h"

using namespace engine;

namespace {

class Shop : public Shopper {
protected:
    // On both sides.
    void give(const std::string& value, int number)
    {
        // Changed on the server first and then loaded, since the phone takes its numbers from
        // there.
        setOnServer(value, number);
        reload();
    }
};

TEST_F(Shop, OffersEndAtTheirLimits)
{
    // The box grows by 5 up to 350: from 345 that just fits, from 346 it would make 351. Teams
    // grow by one up to 10.
    const struct {
        const char *value, *screen;
        int number;
        const char* text;
    } cases[] = {
        {"boxMax", "CCBSceneShopExpansionBox", 345, "5枠拡張できます。"},
        {"boxMax", "CCBSceneShopExpansionBox", 346, "拡張はできません。"},
        {"team_cnt", "CCBSceneShopExpansionDeck", 9, "1枠拡張できます。"},
        {"team_cnt", "CCBSceneShopExpansionDeck", 10, "拡張はできません。"},
    };
    for (const auto& c : cases) {
        give(c.value, c.number);
        EXPECT_TRUE(play(format("open %s\n wait words %s\n back\n wait screen CCBSceneShop", c.screen, c.text)));
    }
    // The last cases have left both values at their limits, so the server has to refuse although
    // the price of one gem is right.
    EXPECT_EQ(RESULT_BAD_REQUEST, resultOf("box/box_extend", R"({"player": {"stone": 9}})"));
    EXPECT_EQ(RESULT_BAD_REQUEST, resultOf("box/team_extend", R"({"player": {"stone": 9}})"));
}

TEST_F(Shop, WithoutGemsLeadsToTheGemShop)
{
    give("stone", 0);
    // Watched to show that the game itself notices the empty purse and sends nothing.
    const auto sent = watch("box/box_extend");
    EXPECT_TRUE(play("open CCBSceneShopExpansionBox\n tap 拡張する\n wait words ダイヤが足りません。\n"
                     "tap boxShopGoGemShop_ok\n wait screen CCBSceneShopGem\n wait words 年齢確認"));
    EXPECT_TRUE(sent->empty());
}

TEST_F(Shop, StaminaThatFilledUpMeanwhileCostsNothing)
{
    // The stamina is one short when the screen opens and full when the button is tapped. The game
    // must look again at the tap and not rely on what it saw on opening.
    EXPECT_TRUE(play("grant stamina 19\n open CCBSceneShopStaminaHeal\n wait words APを全回復\n grant stamina 20\n"
                     "tap 回復する\n wait words APが最大なので\n expect synced"));
    EXPECT_EQ(10, player().stone);
}

TEST_F(Shop, TheServerRefillsOnlyWhatIsMissingAndTakesOneGemForARepeat)
{
    // The number is what the player claims to have left afterwards: 9 of 10 pays one gem, and 10
    // would pay nothing.
    const auto refill = [&](const char* kind, int left, const char* more = "") {
        return resultOf(format("update/%s_heal", kind), format(R"({"player": {"stone": %d}%s})", left, more));
    };
    EXPECT_EQ(RESULT_ENOUGH_STAMINA, refill("stamina", 9));
    EXPECT_EQ(RESULT_ENOUGH_ORBS, refill("orb", 9));
    ASSERT_TRUE(play("grant stamina 5"));
    // 5 points are enough for a quest that costs 5, so there is nothing to refill; a cost of 6
    // below is the first that allows it.
    EXPECT_EQ(RESULT_ENOUGH_STAMINA, refill("stamina", 9, R"(, "stamina_cost": 5)"));
    EXPECT_EQ(RESULT_NO_QUEST_FOR_STAMINA, refill("stamina", 9, R"(, "quest_id": "LOCKED")"));
    EXPECT_EQ(RESULT_BAD_REQUEST, refill("stamina", 10)) << "for nothing";
    EXPECT_EQ(10, onServer("stone"));

    EXPECT_EQ(1, refill("stamina", 9, R"(, "stamina_cost": 6)"));
    // The same request again, as after a lost reply. It succeeds, but the purse stays at 9 instead
    // of falling to 8.
    EXPECT_EQ(1, refill("stamina", 9, R"(, "stamina_cost": 6)"));
    EXPECT_EQ(9, onServer("stone"));
    EXPECT_EQ(20, onServer("stamina"));
}

TEST_F(Shop, RoomAndStaminaSurviveTroubles)
{
    survivesTroubles({"open CCBSceneShopExpansionBox\n tap 拡張する\n tap boxShopExpansionSuccess_ok",
        {"box/box_extend"}, "grant gems 1"});
    // A refill is refused when nothing is missing, so a walk needs low stamina as well as a gem.
    survivesTroubles({"open CCBSceneShopStaminaHeal\n tap 回復する\n tap buttonStaminaHealSuccess",
        {"update/stamina_heal"}, "grant gems 1\n grant stamina 1"});
}

TEST_F(Shop, AnotherTeamSurvivesTroubles)
{
    give("team_cnt", 1); // Every walk that reaches the server adds one, and ten are the most.
    survivesTroubles({"open CCBSceneShopExpansionDeck\n tap 拡張する\n tap teamShopExpansionSuccess_ok",
        {"box/team_extend"}, "grant gems 1"});
}

// ---- Rings (the button of the first card lies at 216, 256)

TEST_F(Shop, ExactlyThePriceBuysACardOnce)
{
    // Counted beforehand, because the player already owns cards.
    const int cards = save().getCharacterDataNum();
    const auto sent = watch("campaign/exchange_ring");
    ASSERT_TRUE(play("grant rings 120\n open CCBSceneRing"));
    // The second tap on the same card finds 0 rings left. It must send nothing, which the single
    // call below confirms.
    EXPECT_TRUE(play("tap 216 256\n wait words リング120個で\n tap ringTradeSuccess_ok\n wait 1\n"
                     "tap 216 256\n wait 1\n expect synced"));
    EXPECT_EQ(1u, sent->size());
    EXPECT_EQ(0, player().ring);
    EXPECT_EQ(cards + 1, save().getCharacterDataNum());
    // The server refuses it as well when it is asked directly.
    EXPECT_EQ(RESULT_BAD_REQUEST, resultOf("campaign/exchange_ring", R"({"item_no": "02", "player": {"ring": 0}})"));
}

TEST_F(Shop, ATradeSurvivesTroubles)
{
    survivesTroubles({"open CCBSceneRing\n tap 216 256\n tap ringTradeSuccess_ok\n expect synced",
        {"campaign/exchange_ring"}, "grant rings 240"});
}

}
