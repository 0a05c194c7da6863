/*
 * Follows the purchase of gems from the question of the age to the number in the purse. The
 * phone's store answers as storeAnswer says, and sold counts its sales, so a test can compare what
 * was paid for with what arrived. Some tests play the screens, others send requests to the server
 * directly, to show that it judges for itself. The player starts with ten gems, and the product
 * used most brings six.
 */
#include "common/QNCommon.h"
#include "tests/shop/Shopper.h"

using namespace engine;

namespace {

class Gems : public Shopper {
protected:
    static std::string choose(const char* age, const char* price)
    {
        // Adults are not asked for a parent's consent, so their script has an empty line there.
        const char* const consent = std::string_view(age) == "adult" ? "" : "tap parent_agree_yes";
        return format("open CCBSceneShopGem\n tap %s\n %s\n wait 1\n tap %s\n", age, consent, price);
    }
    static std::string receipt(const char* order, const char* signature, const char* product = "0006")
    {
        // The signature comes first in the text, although it is the second parameter. The payment
        // key is JSON inside a JSON string, hence the escaped quotes. The 999 gems claimed here
        // must have no effect: the server goes by the product.
        return format(R"({"player": {"addstone": 999}, "payment": {"original_reciept": "%s",
            "payment_key": "{\"orderId\":\"%s\",\"productId\":\"quorvelline.gem.%s\"}"}})",
            signature, order, product);
    }
};

TEST_F(Gems, EachAnswerOfTheStoreHasItsDialog)
{
    const struct {
        int answer;
        const char *text, *button, *screen;
    } cases[] = {
        {CANCELLED_BY_STORE, "購入がキャンセルされました。", "buttonGemPurchaseCancel", "CCBSceneShop"},
        {CANCELLED_BY_PLAYER, "購入をキャンセルしました。", "buttonGemPurchaseCancel", "CCBSceneShop"},
        {PURCHASED, "ダイヤを6個購入しました。", "purchased_ok", "CCBSceneShop"},
        {PURCHASE_FAILED, "ダイヤを購入しないでください。", "buttonGemPurchaseError", "CCBSceneLoading"},
    };
    // The last case ends at the loading screen, but the next one opens the gem shop itself and so
    // does not depend on it.
    for (const auto& c : cases) {
        storeAnswer = c.answer;
        EXPECT_TRUE(play(
            choose("adult", "¥600") + format("wait words %s\n tap %s\n wait screen %s", c.text, c.button, c.screen)));
    }
    // Only one of the four answers is a sale: 10 + 6 = 16.
    EXPECT_EQ(16, player().stone);
}

TEST_F(Gems, AnEarlierPurchaseIsFinishedWithTheNext)
{
    // A sale from before, still waiting at the store. It is handed over first, and then the new
    // one: 10 + 13 + 6 = 29.
    sell("quorvelline.gem.0013");
    EXPECT_TRUE(play(choose("adult", "¥600") + "wait words ダイヤを13個\n tap purchased_ok\n wait words ダイヤを6個\n"
                     + "tap purchased_ok\n wait screen CCBSceneShop\n expect synced"));
    EXPECT_EQ(29, player().stone);
}

TEST_F(Gems, ThePurseHoldsSevenDigits)
{
    // The grant makes 9999994, and six more would be 10000000, one digit too many. With one gem
    // less the same purchase just fits: 9999993 + 6 = 9999999.
    EXPECT_TRUE(play("grant gems 9999984\n" + choose("adult", "¥600") + "wait words 上限を超えてしまうため\n"
                     + "tap buttonGemPurchaseFull\n wait screen CCBSceneShop\n grant gems -1\n"
                     + choose("adult", "¥600") + "tap purchased_ok"));
    EXPECT_EQ(9'999'999, player().stone);
}

TEST_F(Gems, MinorsSpendUpToTheirMonthlyLimit)
{
    const struct {
        const char* age;
        int group, spent;
        // The price of 600 is added to what was spent. 4400 makes 5000 and passes while 4401 does
        // not; for the older group the border lies at 20000 in the same way.
        bool mayBuy;
    } cases[] = {{"under_16", 1, 4400, true}, {"under_16", 1, 4401, false}, {"under_19", 2, 19400, true},
        {"under_19", 2, 19401, false}, {"adult", 3, 900000, true}};
    // Cancelling keeps a permitted purchase from adding gems or spending, so that the cases stay
    // independent.
    storeAnswer = CANCELLED_BY_PLAYER;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.spent);
        setOnServer("sum_of_moeny", c.spent);
        ASSERT_TRUE(play("grant coins 0\n" + choose(c.age, "¥600") + "wait 2"));
        EXPECT_EQ(c.mayBuy ? SCENE_SHOP_GEM_PURCHASE : SCENE_SHOP_GEM, screen());
        const std::string start = format(
            R"({"payment": {"product_key": "quorvelline.gem.0006", "payment_money": 600, "agegroup": %d}})", c.group);
        // The same question put to the server without the screens; both sides have to agree on the
        // limit.
        EXPECT_EQ(c.mayBuy, resultOf("payment_android/start", start) == RESULT_SUCCESS);
    }
    EXPECT_TRUE(play("open CCBSceneShopGem\n tap under_16\n tap parent_agree_no\n wait screen CCBSceneShop"));
}

TEST_F(Gems, WhatWasSpentCountsUntilTheMonthEndsInJapan)
{
    // Midnight in Japan, which is 15:00 UTC on the last day of February.
    static constexpr int64_t FIRST_OF_MARCH_2031 = 1930057200;

    const auto spentAt = [&](int64_t time) {
        // The server's clock runs in milliseconds.
        server.setTime(time * 1000);
        ask("load", R"({"cmd": ["savedata"]})");
        return onServer("sum_of_moeny");
    };
    spentAt(FIRST_OF_MARCH_2031 - 100);
    ASSERT_EQ(RESULT_SUCCESS, resultOf("payment_android/finish", receipt("a", "signature-a")));
    // The last second of February still counts the 600 spent; one second later the sum starts
    // again at 0.
    EXPECT_EQ(600, spentAt(FIRST_OF_MARCH_2031 - 1));
    EXPECT_EQ(0, spentAt(FIRST_OF_MARCH_2031));
}

TEST_F(Gems, ASignedReceiptIsWorthItsProductOnceAndToOnePlayer)
{
    // A signature that belongs to another order, then one whose product was changed after signing:
    // both are refused.
    EXPECT_EQ(RESULT_FALSE_RECEIPT, resultOf("payment_android/finish", receipt("a", "signature-b")));
    EXPECT_EQ(RESULT_FALSE_RECEIPT, resultOf("payment_android/finish", receipt("a", "signature-a", "9999")));
    EXPECT_EQ(1, resultOf("payment_android/finish", receipt("a", "signature-a")));
    // The repeat is answered like the first, so a game that missed the reply can finish, but the
    // gems are added once: 10 + 6 = 16.
    EXPECT_EQ(1, resultOf("payment_android/finish", receipt("a", "signature-a")));
    EXPECT_EQ(16, onServer("stone"));

    EXPECT_EQ(RESULT_RECEIPT_USED, resultOf("payment_android/finish", receipt("a", "signature-a"), addNeighbour()));
}

TEST_F(Gems, ArriveExactlyOnceWhateverHappensToAReply)
{
    survivesTroubles({choose("adult", "¥600") + "tap purchased_ok\n wait screen CCBSceneShop",
        {"payment_android/start", "payment_android/finish", "load"}});
    // The number of purchases depends on how the troubles fall, so the purse is measured against
    // what the store really sold.
    EXPECT_EQ(10 + 6 * sold, player().stone);
}

TEST_F(Gems, ArriveExactlyOnceWheneverTheGameIsKilled)
{
    // The times are spread over the course of a purchase, so that the kill falls before, between
    // and after its steps.
    for (const char* seconds : {"0.3", "0.5", "0.8", "0.85", "0.9", "1.5"}) {
        ASSERT_TRUE(play(choose("adult", "¥600") + "wait " + seconds));
        restart();
        ASSERT_TRUE(play("home\n expect synced"));
        EXPECT_EQ(10 + 6 * sold, player().stone) << "killed after " << seconds;
    }
    // Makes sure that the kills did not simply come too early: at least five of the six tries must
    // have reached the sale.
    EXPECT_GE(sold, 5);
}

}
