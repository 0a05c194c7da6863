/*
 * Runs the app's purchases against a simulated store and game server: a sale waits in the store,
 * moves into a queue in the settings, goes to payment_android/finish and leaves the queue once the
 * server has settled it. The fixture keeps what outlives the process in one World and records its
 * successive states, so that a test can end the process at a recorded moment and start again from
 * there. Other tests hold, refuse or damage one step and look at the queue, the stored gems and
 * the dialogs.
 */
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/io/Settings.h"
#include "engine/java/Java.h"
#include "engine/java/Services.h"
#include "engine/node/Director.h"
#include "framework/QNHttpClient.h"
#include "framework/QNMasterDataManager.h"
#include "framework/QNSaveDataManager.h"
#include "save/StoredPlayer.h"
#include "tests/base/Game.h"
#include "tests/support/Errors.h"
#include "util/Crypt.h"

#include <functional>
#include <mutex>
#include <set>

using namespace engine;
using testing::ElementsAre;

namespace {

struct Sale {
    // The last comma parts a receipt: "r1,s1" reaches the server as payment_key "r1" and
    // original_reciept "s1".
    std::string product, receipt;
    friend bool operator==(const Sale&, const Sale&) = default;
};

// What a kill of the app leaves as it is: the device's settings, the platform's store and the game server.
struct World {
    std::optional<Bytes> settings;
    std::vector<Sale> sales;       // that the store keeps until the app has taken them
    std::set<std::string> credits; // receipts that the server has given gems for
    friend bool operator==(const World&, const World&) = default;
};

class Purchases : public Game {
protected:
    Purchases()
    {
        // The second store id is in capitals while the sales spell it "gems.large", so a sale
        // finds its product only if case is ignored. The request then carries the spelling of this
        // table.
        QNMasterDataManager::sharedMasterDataManager()->loadMasterData(R"({"user": {"product_data_android": {
            "a": {"name": "small", "store_product_id": "gems.small", "volume": 10, "free_volume": 2, "price": 120},
            "b": {"name": "large", "store_product_id": "GEMS.LARGE", "volume": 100, "free_volume": 40, "price": 900}
        }}})");
        answer("getNotificationCount", [this](auto&) { return static_cast<int32_t>(world.sales.size()); });
        answer("getNotification", [this](auto& index) { return world.sales.at(number(index)).product; });
        answer("getTransactionNotification", [this](auto& index) { return world.sales.at(number(index)).receipt; });
        answer("removeNotification", [this](auto& index) {
            // Later sales move down by one place, so an index that was read before a removal names
            // another sale afterwards.
            world.sales.erase(world.sales.begin() + number(index));
            return java::Value();
        });
        answer("urlEncode", [](auto& text) { return encoded(java::answerAs<std::string>(text.at(0))); });
        server.answer("payment_android/finish", [this](auto&, const server::Call& call) {
            // Held to the end, so that the credit and the moment recorded for it belong together.
            // A std::mutex must not be locked twice by one thread, hence remember() below and not
            // look().
            const std::lock_guard guard(lock);
            finished = call.body;
            const std::string& receipt = server::member<std::string>(json::object(call.body, "payment"), "payment_key");
            // After a kill the same receipt may come again. insert() then reports false and the
            // reply is 57, which lets the app drop the entry without a second credit.
            const bool isNew = world.credits.insert(receipt).second;
            remember(); // The reply may be lost on its way.
            return isNew ? server::JsonObject() : server::refusal(57);
        });
        server.answer("load", [](auto&, auto&) {
            // No sale in these tests adds up to 77, so a stone count of 77 proves that the
            // reloaded document was taken over.
            const picojson::object player{{"tutorial", json::value(90)}, {"stone", json::value(77)}};
            return server::JsonObject{
                {"savedata", picojson::value(picojson::object{{"player", picojson::value(player)}})}};
        });
    }

    void TearDown() override
    {
        Game::TearDown();
        frames(1); // Nothing may reach the answers above any more.
    }

    void answer(const char* method, std::function<java::Value(const std::vector<java::Value>&)> call)
    {
        // Records the World on both sides of the store's call: a removal gives one moment with the
        // sale and one without it. The lambda copies call, since the parameter is gone by the time
        // the app asks.
        java::replaceMethod("CallLocal", method, [=, this](const std::vector<java::Value>& arguments) {
            look();
            const java::Value result = call(arguments);
            look();
            return result;
        });
    }
    static int number(const std::vector<java::Value>& arguments) { return java::answerAs<int32_t>(arguments.at(0)); }
    static std::string encoded(std::string text)
    {
        // The queue joins its receipts with commas, so a comma within one would split the entry in
        // two.
        QNCommon::strReplace(text, ",", "%2C");
        return text;
    }

    std::string settingsFile() const { return files::writableDirectory() + "settings.plist"; }

    // Keeps what a kill would leave at this moment.
    void look()
    {
        const std::lock_guard guard(lock);
        remember();
    }
    void remember() // under the lock
    {
        // Taken from the file and not from the settings in memory, because a kill leaves just what
        // has been written.
        world.settings = files::read(settingsFile());
        // Drops only repetitions in a row. A state that returns later is a moment of its own.
        if (moments.empty() || moments.back() != world)
            moments.push_back(world);
    }

    // The process ends here and the player starts the game again.
    void killAndStartAt(const World& moment)
    {
        // The old scenes and the HTTP client go before the settings are exchanged, so that they do
        // not run on with those of the new start. settings::reload() has to follow the change of
        // the file.
        Director::shared().abandon();
        QNHttpClient::purgeSharedQNHttpClient();
        std::filesystem::remove(settingsFile());
        // A moment from before the first write has no settings, and the file then stays removed.
        if (moment.settings)
            TemporaryRoots::put(settingsFile(), *moment.settings);
        settings::reload();
        world = moment;
        Director::shared().run(Scene::create());
        frames(1);
        open("CCBSceneLoading");
    }

    // As the loading and home screens do it, until nothing waits.
    void finishAll()
    {
        for (int rounds = 0; screen()->paymentTransactionCheck(); ++rounds) {
            // Ends the helper when the queue does not empty, as the loop would otherwise run for
            // ever.
            ASSERT_LT(rounds, 3);
            EXPECT_LE(settings::integer("HANDLERS"), 2) << "each is there once";
            // Looks after each frame, so that writes between the store's calls are recorded too.
            for (int frame = 0; frame < 30; ++frame) {
                frames(1);
                look();
            }
            press("OK");
            frames(40); // the fade
        }
    }

    World world;
    std::vector<World> moments;
    picojson::object finished; // the last request
    // Held while moments grows and while the server's answer changes finished and the credits.
    std::mutex lock;
};

}

TEST_F(Purchases, SurviveAKillBetweenAnyTwoSteps)
{
    world.sales = {{"gems.small", "r1,s1"}, {"gems.large", "r2,s2"}};
    open("CCBSceneLoading");
    finishAll();
    // A copy, because the replays below go on adding to moments and a loop over that would chase
    // its own end.
    const std::vector<World> kills = moments;
    // Without a lower bound a recording that failed would leave the loop empty and the test green.
    EXPECT_GE(kills.size(), 8u);
    for (size_t i = 0; i < kills.size(); ++i) {
        SCOPED_TRACE(i);
        killAndStartAt(kills[i]);
        finishAll();
        EXPECT_THAT(world.credits, ElementsAre("r1", "r2"));
        EXPECT_TRUE(world.sales.empty());
        // The default of -1 tells a stored 0 from a key that was never written.
        EXPECT_EQ(0, settings::integer("HANDLERS", -1));
    }
}

TEST_F(Purchases, WaitInTheSettingsInOrderOfArrival)
{
    // With the reply held back nothing leaves the queue, so the sales of both screens are in it
    // together.
    server.hold("payment_android/finish");
    world.sales = {{"gems.small", "data,with comma,s1"}, {"gems.large", "no comma"}};
    EXPECT_TRUE(open("CCBSceneLoading")->paymentTransactionCheck());
    world.sales = {{"gems.small", "r3,s3"}};
    open("CCBSceneHome")->paymentTransactionCheck();

    // "data,with comma,s1" is cut at its last comma, and the comma that remains in the first part
    // is encoded. "no comma" has no second part, which leaves the gap in "s1,,s3".
    const std::string products = "gems.small,gems.large,gems.small", receipts = "data%2Cwith comma,no comma,r3";
    EXPECT_EQ(3, settings::integer("HANDLERS"));
    EXPECT_EQ(products, settings::text("HANDLER"));
    EXPECT_EQ(receipts, settings::text("TPEICER"));
    EXPECT_EQ("s1,,s3", settings::text("XTPEICER"));
    // The digest covers the joined products followed by the joined receipts, as they are stored.
    EXPECT_EQ(Crypt().getSHA1(products + receipts), settings::text("EXCEPTIONS"));
    server.release("payment_android/finish");
}

TEST_F(Purchases, TellTheServerWhatWasBought)
{
    // Discards the calls made so far, so that the count at the end begins here.
    Services::shared().takeCalls();
    world.sales = {{"gems.large", "r1,s1"}};
    open("CCBSceneLoading")->setAgeGroup(3);
    finishAll();
    EXPECT_EQ(R"({"agegroup":3,"original_reciept":"s1","payment_key":"r1","payment_money":900,)"
              R"("product_key":"GEMS.LARGE"})",
        finished["payment"].serialize());
    // Of the volume of 100, the 40 free ones are reported apart, which leaves 60.
    EXPECT_EQ(R"({"addfstone":40,"addstone":60})", finished["player"].serialize());
    EXPECT_EQ(77, storedPlayer().stone);
    EXPECT_THAT(Services::shared().takeCalls(), testing::SizeIs(4));
}

// Only success takes a transaction out of the queue, and the two codes with which the server turns it down for good.
TEST_F(Purchases, StayInTheQueueUntilTheServerHasAnsweredForThem)
{
    for (const int code : {0, 25, 45, 48, 56, 60, 77, 90}) {
        SCOPED_TRACE(code);
        // The rounds share the receipt r1. If it were still credited, the request sent by the OK
        // would get 57 instead of success.
        world.credits.clear();
        world.sales = {{"gems.small", "r1,s1"}};
        // Refuses one request; the one that the OK sends gets the fixture's usual answer.
        server.refuse("payment_android/finish", code);
        TestScreen* const home = open("CCBSceneHome");
        home->paymentTransactionCheck();
        frames(3);
        EXPECT_EQ(1, settings::integer("HANDLERS"));
        EXPECT_FALSE(isUsable());
        press("OK");
        frames(3);
        EXPECT_TRUE(home->left.empty()) << "the screen has nothing to repeat";
        EXPECT_TRUE(sees("ダイヤを10個購入しました。"));
        EXPECT_EQ(0, settings::integer("HANDLERS"));
    }
    for (const int code : {55, 57}) {
        SCOPED_TRACE(code);
        world.sales = {{"gems.small", "r1,s1"}};
        server.refuse("payment_android/finish", code);
        open("CCBSceneHome")->paymentTransactionCheck();
        frames(3);
        EXPECT_EQ(0, settings::integer("HANDLERS"));
        EXPECT_TRUE(sees("エラーが発生しました。\n購入処理を完了させるため、\n通信環境を確認してください。"));
        press("OK");
        frames(40);
        EXPECT_EQ("CCBSceneLoading.ccbi", screen()->getSceneName()) << "which reads everything again";
        EXPECT_TRUE(isUsable());
    }
}

TEST_F(Purchases, ShowTheirGemsWhateverBecomesOfTheReload)
{
    // A maintenance begins: the gems are counted here.
    world.sales = {{"gems.large", "r1,s1"}};
    server.refuse("load", 40);
    open("CCBSceneHome")->paymentTransactionCheck();
    frames(5);
    EXPECT_TRUE(sees("ダイヤを100個購入しました。"));
    // The sale's volume, and not the 77 that a successful load would have brought.
    EXPECT_EQ(100, storedPlayer().stone);
    press("OK");
    frames(40);

    // A damaged or empty reply is asked for again, and the old document stays.
    server.cut("load");
    // Two bad replies in a row: the first load is cut, and the one that the OK sends finds no
    // savedata. The next answer has a document, and an empty player is enough for it to be
    // accepted.
    server.answer("load", [](auto&, auto&) { return server::JsonObject(); });
    world.sales = {{"gems.small", "r2,s2"}};
    screen()->paymentTransactionCheck();
    frames(5);
    press("OK");
    EXPECT_FALSE(sees("ダイヤを10個購入しました。"));
    EXPECT_EQ(100, storedPlayer().stone);
    server.answer("load", [](auto&, auto&) {
        const picojson::object document{{"player", picojson::value(picojson::object())}};
        return server::JsonObject{{"savedata", picojson::value(document)}};
    });
    press("OK");
    EXPECT_TRUE(sees("ダイヤを10個購入しました。"));
}

TEST_F(Purchases, ADamagedQueueHoldsNobodyUp)
{
    const auto keep = [](int count, const char* products, const char* receipts) {
        settings::set("HANDLERS", count);
        settings::set("HANDLER", products);
        settings::set("TPEICER", receipts);
        settings::set("XTPEICER", "s");
    };
    open("CCBSceneHome");
    // Two entries are counted and there are two receipts but one product, so index 1 has nothing
    // to name what was bought.
    keep(2, "gems.small", "r1,r2");
    EXPECT_TRUE(screen()->processPurchased(0)) << "the one that is whole";
    EXPECT_FALSE(screen()->processPurchased(1));
    EXPECT_THAT(takeErrors(), testing::SizeIs(1));
    frames(3);
    // The damaged entry is gone along with the one that was settled.
    EXPECT_EQ(0, settings::integer("HANDLERS"));

    keep(1, "", "");
    EXPECT_FALSE(screen()->processPurchased(0));
    EXPECT_THAT(takeErrors(), testing::SizeIs(1));

    // keep() leaves EXCEPTIONS alone, so the stored digest does not cover "stolen". The check
    // drops that entry, and the sale still in the store becomes the whole queue.
    keep(1, "gems.small", "stolen");
    world.sales = {{"gems.small", "r3,s3"}};
    screen()->paymentTransactionCheck();
    EXPECT_EQ("r3", settings::text("TPEICER"));
    EXPECT_THAT(takeErrors(), testing::SizeIs(1));
}

TEST_F(Purchases, AreNotRepeatedByLaterErrors)
{
    for (const int code : {1, 55}) {
        world.sales = {{"gems.small", "r1,s1"}};
        if (code != 1)
            server.refuse("payment_android/finish", code);
        TestScreen* const shop = open("CCBSceneShopGemPurchase");
        shop->paymentTransactionCheck();
        frames(5);
        shop->closePurchasedDialog();
        // Emptied so that a payment sent again by the OK below would show up here.
        finished.clear();
        shop->openRowErrorDialog();
        press("OK");
        EXPECT_THAT(shop->left, ElementsAre("http_errdig_ok"));
        EXPECT_TRUE(finished.empty());
    }
}

TEST_F(Purchases, BeginWithTheAgeOfThePlayer)
{
    TestScreen* const shop = open("CCBSceneShopGem");
    shop->openConfirmAgeDialog(0);
    press("16歳未満");
    EXPECT_EQ(DigType::age, shop->getAgeDigType());
    shop->closeAgeDialog();
    shop->openParentAgreeDialog(0);
    press("はい");
    EXPECT_EQ(DigType::parentAgree, shop->getAgeDigType());
    shop->closeAgeDialog();
    frames(20);
    EXPECT_THAT(shop->left, ElementsAre("under_16", "parent_agree_yes"));
    EXPECT_TRUE(isUsable());
}
