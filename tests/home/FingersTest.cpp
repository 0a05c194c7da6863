/*
 * Interrupts touches half-way and checks that the screens still work. One test lifts a held finger
 * only after the way to another screen has begun; the others break off a swipe, by cancelling it
 * or by leaving and coming back, and then use the page.
 */
#include "ccb/parts/base/RoundPager.h"
#include "desktop/play/Finder.h"
#include "tests/quest/SettingOut.h"

using namespace engine;

// What a careless hand does: a second finger, and a swipe that is cut off.
class Fumbling : public SettingOut {
protected:
    static constexpr int SECOND = 1;

    // The finger stays down until the test calls fingers.up(SECOND); its own index keeps it apart
    // from the finger used without one.
    void hold(const char* target) { fingers.down(Fingers::middle(finder::named(target)), SECOND); }
};

TEST_F(Fumbling, AButtonThatIsHeldWhileItsScreenLeavesIsNotPressed)
{
    const struct {
        const char *opens, *held, *leaves, *next;
    } cases[] = {
        {"open CCBSceneStatus", "_ccbCardButton", "tap pressedBack:", "CCBSceneMypage"},
        {"open CCBSceneStatus", "_ccbCardButton", "back", "CCBSceneMypage"},
        {"open CCBSceneEtcAdvice\n tap バトル\n wait timeline SceneChangeOut",
            "pressedBack:", "tap pressedVersus:", "CCBSceneMypage"},
        {"home", "pressedNoti:", "tap pressedEtc:", "CCBSceneEtc"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.held) + " on the way to " + c.next);
        ASSERT_TRUE(play(c.opens));
        hold(c.held);
        ASSERT_TRUE(play(c.leaves));
        // Lifted while the screen is on its way out. If the release still pressed the button, the
        // way could end elsewhere than at c.next.
        fingers.up(SECOND);
        EXPECT_TRUE(play(std::string("wait screen ") + c.next + " 5"));
    }
}

TEST_F(Fumbling, PagesAreUsableAfterASwipeThatWasCutOff)
{
    const struct {
        const char* opens;
        Point finger;
        float way;
        const char* usable;
    } cases[] = {
        {"open CCBSceneQuest", {160, 240}, 60, "tap \"家の前の原っぱ\"\n wait timeline SceneIdleArea"},
        {"open CCBSceneQuestStartCheck", {160, 250}, 60,
            "tap pressedChallenge:\n wait screen CCBSceneQuestStartAreaStory"},
    };
    for (const auto& c : cases) {
        for (const bool isCalledAway : {true, false}) {
            SCOPED_TRACE(std::string(c.opens) + (isCalledAway ? " left" : " cancelled"));
            ASSERT_TRUE(play(c.opens));
            fingers.down(c.finger);
            frames(2);
            fingers.move(c.finger + Point{c.way, 0});
            frames(2);
            // Neither branch lifts the finger with up, so the pages must settle without it before
            // they are tapped below.
            if (isCalledAway)
                leaveAndComeBack(1);
            else
                fingers.cancel();
            EXPECT_TRUE(play(std::string("wait 0.5\n") + c.usable + " 5"));
        }
    }
}

TEST_F(Fumbling, TheBannersTurnOnAfterASwipeThatWasCutOff)
{
    static constexpr Point BANNER{170, 140}, SWIPE{-130, 0};
    static constexpr int TURN = 10 * 60; // frames

    RoundPager* banners = nullptr;
    // Keeps the last RoundPager among the shown nodes; other nodes leave the pointer as it is.
    finder::forEachShown([&](Node* node) { banners = as<RoundPager>(node) ? as<RoundPager>(node) : banners; });
    ASSERT_TRUE(banners);
    const int shown = banners->shown();
    fingers.down(BANNER);
    frames(2);
    fingers.move(BANNER + SWIPE);
    frames(2);
    // Asked anew at each use, as the current page may change. The swipe fades the banner below
    // 255; coming back must restore its opacity and the page, and after TURN frames the banners
    // must have moved on by themselves.
    const auto opacity = [&] { return as<BannerLayer>(banners->getPage(banners->getCurrentScreen()))->getOpacity(); };
    EXPECT_LT(opacity(), 255);
    leaveAndComeBack(1);
    frames(1);
    EXPECT_EQ(255, opacity());
    EXPECT_EQ(shown, banners->shown());
    frames(TURN);
    EXPECT_NE(shown, banners->shown());
}
