/*
 * Opens my page over and over, with the saved team, the mail count, the event times or the banners
 * arranged beforehand. The records are static and outlive a screen, so each test sets what it
 * depends on before it calls openMypage. The outcome is read from the pictures and buttons on the
 * stage, from the screen that is reached next, or from the calls that went to Java.
 */
#include "ccb/scene/home/CCBSceneMypage.h"
#include "engine/java/Java.h"
#include "framework/QNSaveDataManager.h"
#include "records/BadgeData.h"
#include "records/EventQuestInfo.h"
#include "records/MypageData.h"
#include "tests/home/Home.h"
#include "tests/support/Find.h"

using namespace engine;

static constexpr char MYPAGE[] = "CCBSceneMypage.ccbi";
static constexpr int TURN = 7 * 60; // frames until the banners turn by themselves, with the first half of the fade

TEST_F(Home, MyPageShowsTheTeamInTurn)
{
    QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
    SaveTeamData team;
    save->getTeamDataFromSlotId(0, &team);
    // Empties one place of the team, which the turn then has to skip.
    team.member2 = -1;
    save->setTeamDataFromSlotId(0, &team);

    // The picture changes with each opening, and the leader comes back between any two other
    // members.
    for (const int member : {team.leader, team.member1, team.leader, team.member3, team.leader}) {
        openMypage();
        SaveCharacterData card;
        save->getCharacterDataFromInventoryId(member, &card);
        // The first two characters of the serialid are dropped: CH11200001 gives
        // ch_11200001_main.png.
        EXPECT_TRUE(shows("_ccbSpriteCha", "character/main/ch_" + card.serialid.substr(2) + "_main.png")) << member;
    }
}

TEST_F(Home, MyPageTellsOfMailsAndOfTheRunningEvent)
{
    const int64_t now = stage.clock().wallMilliseconds() / 1000;
    // The badge has two digits, so 7 becomes 07 and 120 stops at 99. When both events run, the
    // contest shows its button and the tower's stays hidden.
    const struct {
        int mails;
        const char* badge;
        bool contest, tower, showsContest, showsTower;
    } cases[] = {
        {0, "", false, false, false, false},
        {7, "07", false, true, false, true},
        {120, "99", true, true, true, false},
    };
    for (const auto& c : cases) {
        BadgeData::setNewMailCount(c.mails);
        // Both events began 1000 seconds ago, so the end time alone decides: 1000 seconds ahead is
        // running, 10 seconds back is over.
        EventQuestInfo::startTime = TowerQuestInfo::startTime = now - 1000;
        EventQuestInfo::endTime = now + (c.contest ? 1000 : -10);
        TowerQuestInfo::endTime = now + (c.tower ? 1000 : -10);
        openMypage();
        EXPECT_EQ(c.mails > 0, shows("m_ccbMailCount", std::string("images/count/cnt_") + c.badge + ".png"));
        EXPECT_EQ(c.showsContest, findMember(stage.scene(), "m_ccbRankingButton")->isVisible());
        EXPECT_EQ(c.showsTower, findMember(stage.scene(), "m_ccbTowerButton")->isVisible());
    }
}

TEST_F(Home, MyPageLeavesOnce)
{
    static constexpr Point GACHA_TAB{187, 27};

    openMypage();
    for (const char* name : {"CCBSceneGacha.ccbi", "CCBSceneEtc.ccbi", "CCBSceneQuest.ccbi"})
        standIn(name);
    fingers.tap(GACHA_TAB);
    // The tap has already begun to leave for the gacha, so this second destination must be
    // ignored.
    screenAs<CCBSceneMypage>()->setSceneOut("CCBSceneEtc.ccbi");
    EXPECT_TRUE(reaches("CCBSceneGacha.ccbi"));

    // A page opened anew must be free to leave again.
    openMypage();
    tap("m_ccbQuestButton");
    EXPECT_TRUE(reaches("CCBSceneQuest.ccbi"));
}

// Replaces the whole static list. The banners differ only in their action, so a tap on one tells
// which of them was in front.
static void setBanners(const std::vector<int>& actions)
{
    MypageBannerList::clear();
    for (const int action : actions)
        MypageBannerList::mypageBannerList.push_back({.asort = action, .image = "banner_news.png", .url = "http://a/"});
}

TEST_F(Home, BannersTurnRoundAndRound)
{
    static constexpr Point BANNER{107, 140}, SWIPE{120, 0};

    // Action 1 launches the address, 3 leads to the gacha and 6 to the warriors. The swipe to the
    // right goes from 1 back over the end to 6, and the turn by itself brings 1 again. The later
    // swipe to the left then shows 3.
    setBanners({1, 3, 6});
    standIn("CCBSceneGacha.ccbi");
    standIn("CCBSceneWarrior.ccbi");
    openMypage();
    // Over the end of the strip and back.
    fingers.drag(BANNER, BANNER + SWIPE, 0.3);
    frames(60);
    frames(TURN + 120);
    // Throws away the calls made so far, so that only those of the tap are collected.
    java::takeCalls();
    fingers.tap(BANNER);
    std::vector<std::string> pages;
    for (const java::Call& call : java::takeCalls()) {
        if (call.method == "launchUrl")
            pages.push_back(java::answerAs<std::string>(call.arguments.at(0)));
    }
    EXPECT_THAT(pages, testing::ElementsAre("http://a/"));

    fingers.drag(BANNER, BANNER - SWIPE, 0.3);
    frames(60);
    fingers.tap(BANNER);
    EXPECT_TRUE(reaches("CCBSceneGacha.ccbi"));

    // One banner has nowhere to go.
    setBanners({6});
    openMypage();
    fingers.drag(BANNER, BANNER - SWIPE, 0.3);
    // Long enough for two turns, after which the single banner must still be in front.
    frames(2 * TURN);
    fingers.tap(BANNER);
    EXPECT_TRUE(reaches("CCBSceneWarrior.ccbi"));
}

TEST_F(Home, NoticesOpenAlsoAfterAFailureAndLeadBack)
{
    openMypage();
    // Has to be arranged before the tap that sends the request.
    server.fail("load/information");
    tap("m_ccbNotiButton");
    press("OK");
    EXPECT_TRUE(reaches("CCBSceneInformation.ccbi"));
    EXPECT_TRUE(sees("お知らせ"));
    press("戻る");
    EXPECT_TRUE(reaches(MYPAGE));
}
