/*
 * Plays the login roulette against the test server: spin, retry for a gem, double-up, and the
 * payout at the end. Scripts are put together from the short pieces below, each ending with a line
 * break so that they can be joined. begin moves on by a day, opens the wheel and notes the gems,
 * and the later sums start from that number. Data holds what the server drew, so the tests compare
 * the wheel and the balance with it instead of expecting a certain prize.
 */
#include "ccb/obj/home/CCBLoginBonusRouletteObj.h"
#include "engine/core/Text.h"
#include "records/LoginBonusRouletteData.h"
#include "tests/phone/Playing.h"
#include "tests/support/Find.h"

using namespace engine;
using Data = LoginBonusRouletteData;

namespace {

const std::string TAP = "wait 0.6\n tap 2 300\n";
const std::string SKIPPED = "wait 0.5\n tap pressedStart:\n tap pressedSkip:\n wait 0.5\n";
const std::string NO = "wait 0.5\n tap pressedNo:\n";
// Paying takes two confirmations, the offer itself and then the dialog about the gems.
const std::string PAY = "wait 0.5\n tap pressedYes:\n tap ButtonNameYes\n";

class Roulette : public Playing {
public:
    // On the next day, up to the first spin.
    void begin()
    {
        // A new day makes the roulette due again, so a test can call this more than once.
        stage.clock().step(24 * 3600);
        ASSERT_TRUE(play("open CCBSceneHome\n wait screen CCBSceneLoginBonusRoulette\n" + TAP + TAP + TAP));
        // Taken anew for each game, since earlier rounds of a loop have already changed the
        // balance.
        gemsBefore = player().stone;
    }
    // The needle stands at the top, so the number that is highest on the screen is the one it
    // points to. Textures are compared by identity, and the check for null keeps a number without
    // a picture from matching a picture that is not in the cache.
    bool needleShows(const std::string& picture)
    {
        const Sprite* highest = nullptr;
        for (int field = 1; field <= 8; ++field) {
            const auto* const number = findMember<Sprite>(stage.scene(), format("ccbSpriteResultNum%d", field));
            if (!highest || Fingers::middle(number).y > Fingers::middle(highest).y)
                highest = number;
        }
        return highest->texture() && highest->texture() == TextureCache::shared().find(picture);
    }

    int gemsBefore = 0;
};

}

TEST_F(Roulette, EveryTimelineRestsOnItsKey)
{
    begin();
    auto* const wheel = findMember<CCBLoginBonusRouletteObj>(stage.scene(), "ccbLoginBonusRouletteObj");
    // Without its listener the end of a timeline no longer moves the scene on, and the next one
    // can run on the same wheel.
    wheel->getAnimationManager()->setListener(nullptr);
    for (const auto& [key, prize] : Data::rewards) {
        // The four ways are all pairs of the two arguments: 0 and 1 with true, 2 and 3 with false.
        for (const int way : {0, 1, 2, 3}) {
            const std::string timeline = CCBLoginBonusRouletteObj::getRouletteSpinSequenceName(key, way % 2, way < 2);
            wheel->getAnimationManager()->run(timeline);
            while (!wheel->getAnimationManager()->running().empty())
                frames(1);
            const int count = static_cast<int>(prize.get("count").get<double>());
            // The number is filled up to three digits, so a prize of 5 looks for roulette_005.png.
            EXPECT_TRUE(needleShows(format("images/bonus/roulette_%03d.png", count))) << timeline;
        }
    }
    // A key without a prize falls back to this timeline.
    EXPECT_EQ("Roulette2", CCBLoginBonusRouletteObj::getRouletteSpinSequenceName("", 1, false));
}

TEST_F(Roulette, StopsOnWhatTheServerDrewThroughARetryAndADoubleUp)
{
    begin();
    ASSERT_TRUE(play("wait 0.5\n tap pressedStart:\n wait timeline SceneResult"));
    EXPECT_TRUE(needleShows(format("images/bonus/roulette_%03d.png", Data::rewardNum)));
    ASSERT_TRUE(play(TAP + PAY + SKIPPED));
    EXPECT_TRUE(needleShows(format("images/bonus/roulette_%03d.png", Data::rewardNum)));
    ASSERT_TRUE(play(TAP + TAP + PAY + SKIPPED));
    EXPECT_TRUE(needleShows(format("images/bonus/roulette_wup_%02d.png", Data::doubleUpTimes)));
    ASSERT_TRUE(play(TAP + TAP + "wait screen CCBSceneLoginBonus\n expect synced"));
    // The retry costs one gem and the double-up two. With a prize of 5 doubled, the player ends 3
    // - 10, that is 7 gems, above the start.
    EXPECT_EQ(gemsBefore - 3 + Data::rewardNum * Data::doubleUpTimes, player().stone);
}

TEST_F(Roulette, WhoCannotPayKeepsHisPrize)
{
    begin();
    // Both offers are accepted and both end in an error. The balance then consists of the prize
    // alone.
    setOnServer("stone", 0);
    ASSERT_TRUE(play(SKIPPED + TAP + PAY + "tap http_errdig_ok\n" + TAP + PAY + "tap http_errdig_ok\n" + TAP
                     + "wait screen CCBSceneLoginBonus\n expect synced"));
    EXPECT_EQ(Data::rewardNum, player().stone);
}

TEST_F(Roulette, AGameLeftOverFromYesterdayDoesNotCostTodays)
{
    begin();
    // The first day's game is left open, so two games are waiting now.
    begin();
    const std::string plainGame = SKIPPED + TAP + NO + TAP + NO + TAP;
    // After one plain game Home leads to the roulette once more, and only after the second does it
    // go on to the news.
    ASSERT_TRUE(play(plainGame + "home\n open CCBSceneHome\n wait screen CCBSceneLoginBonusRoulette\n" + TAP + TAP + TAP
                     + plainGame + "home\n open CCBSceneHome\n wait screen CCBScenePopUpInformation\n expect synced"));
}

// The player steps back from a paid retry of which he never heard, and so ends the game with the key that he had.
TEST_F(Roulette, ARetrysReplyDoesNotPassForThePayment)
{
    begin();
    const std::string body = "{'session_key': '" + Data::sessionKey + "'}";
    ASSERT_EQ(RESULT_SUCCESS, resultOf("roulette/retry", body));
    // The same key again, as from a phone that missed the reply, gets the same success.
    EXPECT_EQ(RESULT_SUCCESS, resultOf("roulette/retry", body));
    // The retry has replaced the key, so the old one can no longer end the game.
    EXPECT_EQ(RESULT_NOT_POSSIBLE, resultOf("roulette/finish", body));
}

TEST_F(Roulette, ARetryIsPaidOnceOrNotAtAllWhateverBecomesOfItsReply)
{
    for (const Trouble& trouble : troublesAndKill()) {
        SCOPED_TRACE(trouble.name);
        begin();
        ASSERT_TRUE(play(SKIPPED + TAP));
        ASSERT_TRUE(getsHomeThrough(trouble, "roulette/retry", PAY + "wait 1"));
        // A refused retry costs nothing. After any other trouble it is paid exactly once, however
        // often it was sent.
        const int price = trouble.isRefusal() ? 0 : 1;
        // The prize is read only now, because a retry that went through has drawn a new one.
        EXPECT_EQ(gemsBefore - price + Data::rewardNum, player().stone);
    }
}

TEST_F(Roulette, ThePrizeArrivesOnceWhateverBecomesOfThePlainFinish)
{
    for (const Trouble& trouble : troublesAndKill()) {
        SCOPED_TRACE(trouble.name);
        begin();
        // Kept before the trouble begins, as getting home may load the records anew.
        const int prize = Data::rewardNum;
        ASSERT_TRUE(play(SKIPPED + TAP + NO + TAP + NO));
        ASSERT_TRUE(getsHomeThrough(trouble, "roulette/finish", TAP + "wait 1"));
        EXPECT_EQ(gemsBefore + prize, player().stone);
    }
}

TEST_F(Roulette, TroublesOfTheDoubleUpAndTheCountsCostNothing)
{
    // The last script sets up each round: a pause of 86400 seconds is one day, and the game is
    // then played up to the offer to double.
    survivesTroubles({PAY + "reach CCBSceneLoginBonus", {"roulette/finish", "load/getnewcount"},
        "pause 86400\n open CCBSceneHome\n wait screen CCBSceneLoginBonusRoulette\n" + TAP + TAP + TAP + SKIPPED + TAP
            + NO + TAP});
}
