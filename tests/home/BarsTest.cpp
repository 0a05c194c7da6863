/*
 * Tests the header, the footer and the loading picture on my page, which the Bars constructor
 * opens. Header tests write a player into the save data with setPlayer, let frames pass for the
 * display to follow, and read labels and gauges back by member name. Footer tests call the footer
 * itself or tap its tabs, and listen through the shared NotificationCentre.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/obj/base/CCBGaugeBarObj.h"
#include "ccb/parts/base/CCBScenePartsFooter.h"
#include "ccb/parts/base/CCBScenePartsHeader.h"
#include "ccb/parts/quest/CCBScenePartsLoading.h"
#include "common/QNCommon.h"
#include "engine/core/NotificationCentre.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Label.h"
#include "framework/QNSaveDataManager.h"
#include "records/BadgeData.h"
#include "tests/home/Home.h"
#include "tests/support/Find.h"

using namespace engine;

// The header and the footer, as my page has them.
class Bars : public Home {
protected:
    Bars() { openMypage(); }

    std::string text(const std::string& member) const { return findMember<Label>(stage.scene(), member)->text(); }
    // The black sprite covers what the gauge lacks, so 0 means full and 100 empty.
    int missing(const std::string& gauge) const
    {
        return findMember<CCBGaugeBarObj>(stage.scene(), "_ccbSprite" + gauge + "Black")->getNPercent();
    }
    bool isShown(const std::string& member) const { return findMember(stage.scene(), member)->isVisible(); }

    // The points of now; what they counted from is the present.
    void setPlayer(void (*change)(SavePlayerData& player))
    {
        QNSaveDataManager* const save = QNSaveDataManager::sharedSaveDataManager();
        SavePlayerData player;
        // The stored record is read first, so fields that the change leaves alone keep their
        // values.
        save->getPlayerData(&player);
        change(player);
        save->setPlayerData(&player);
        save->setStamina(player.stamina);
        save->setBattlePoint(player.battle_point);
        // The heal clocks count in seconds. The battle clock starts 600 seconds back, so that a
        // point is already partly healed.
        const int64_t now = stage.clock().wallMilliseconds() / 1000;
        QNCommon::setStaminaHealClock(now);
        QNCommon::setBattlePointHealClock(now - 600);
    }
};

TEST_F(Bars, TheHeaderShowsThePlayerAndWhatHeLacks)
{
    setPlayer([](SavePlayerData& player) {
        player.name = "ナギ";
        player.coin = 1234567;
        player.rank = 1; // takes 35
        player.exp = 7;
        player.stamina = 15;
        player.staminaMax = 20;
        player.battle_point = 1;
        player.battle_pointMax = 3;
    });
    frames(60);
    EXPECT_EQ("ナギ", text("_ccbLabelUsrName"));
    EXPECT_EQ("1,234,567", text("_ccbLabelMoney"));
    // Of the 35 that rank 1 takes 7 are there; the other 28 are 80 percent.
    EXPECT_EQ(80, missing("Exp"));
    EXPECT_EQ("15/20", text("_ccbLabelStamina"));
    EXPECT_EQ("4", text("_ccbLabelHealTimeMin"));
    EXPECT_EQ(25, missing("Stamina"));
    EXPECT_EQ("9", text("_ccbLabelBpTimeMin"));
    EXPECT_EQ(100, missing("Bp3"));
    // One point is full, so Bp2 is the one that heals. 600 seconds fill half of it, which makes
    // 1200 for a point; after another second of frames a little under 10 minutes remain, shown as
    // 9 above.
    EXPECT_NEAR(50, missing("Bp2"), 1);
    EXPECT_EQ(0, missing("Bp1"));

    // Nothing is known of the limits.
    setPlayer([](SavePlayerData& player) { player.staminaMax = player.battle_pointMax = player.rank = 0; });
    frames(60);
    // A limit of 0 gives no ratio: the gauges then lack nothing, and the heal times are hidden.
    for (const char* gauge : {"Exp", "Stamina", "Bp1", "Bp2", "Bp3"})
        EXPECT_EQ(0, missing(gauge)) << gauge;
    EXPECT_FALSE(isShown("_ccbLabelHealTimeNode") || isShown("_ccbSpriteHealTime") || isShown("_ccbLabelBpTimeNode"));
}

TEST_F(Bars, GaugesRunToTheirNewValueAndGoOnOnTheNextScreen)
{
    setPlayer([](SavePlayerData& player) {
        player.stamina = 0;
        player.staminaMax = 20;
    });
    frames(15);
    // A quarter of a second in, the gauge is still between its ends. The next page must take up
    // near this value instead of starting over or jumping to 100.
    const int underway = missing("Stamina");
    EXPECT_GT(underway, 20);
    EXPECT_LT(underway, 80);
    CCBSceneManager::sharedCCBSceneManager()->openScene("CCBSceneMypage.ccbi");
    frames(2);
    EXPECT_NEAR(underway, missing("Stamina"), 15);
    frames(60);
    EXPECT_EQ(100, missing("Stamina"));
}

TEST_F(Bars, TheHeaderCanStandStillForTheResultOfAQuest)
{
    SavePlayerData before;
    QNSaveDataManager::sharedSaveDataManager()->getPlayerData(&before);
    // Both calls are static and concern the class, not one header. The gems stay at the fixed copy
    // while the name still follows the save data; turning updates on again brings the new gems
    // with the next frame.
    CCBScenePartsHeader::setNowPlayerUpdate(false);
    CCBScenePartsHeader::setFixingPlayerData(before, 0);
    const std::string gems = text("_ccbLabelGem");
    setPlayer([](SavePlayerData& player) {
        player.stone += 5;
        player.name = "別名";
    });
    frames(1);
    EXPECT_EQ(gems, text("_ccbLabelGem"));
    EXPECT_EQ("別名", text("_ccbLabelUsrName"));
    CCBScenePartsHeader::setNowPlayerUpdate(true);
    frames(1);
    EXPECT_NE(gems, text("_ccbLabelGem"));
}

TEST_F(Bars, AFingerOnTheHeaderShowsTheWayToTheNextRank)
{
    const auto isOpen = [&] {
        const auto* const dialog = as<const DialogObj>(findClass(findMember(stage.scene(), "_ccbHeader"), "DialogObj"));
        return dialog && dialog->isOpen();
    };
    for (const bool cancelled : {false, true}) {
        fingers.down({20, 460});
        frames(20);
        EXPECT_TRUE(isOpen());
        const Node* const dialog = findClass(stage.scene(), "DialogObj");
        // The dialog's origin is taken as its middle, so half its size gives the edges, which must
        // stay within the left and upper borders of the screen.
        EXPECT_GE(dialog->toWorld({}).x - dialog->contentSize().width / 2, 0);
        EXPECT_LE(dialog->toWorld({}).y + dialog->contentSize().height / 2, 480);
        if (cancelled)
            fingers.cancel();
        else
            fingers.up();
        frames(20);
        EXPECT_FALSE(isOpen());
    }
}

// ---- The footer

TEST_F(Bars, TheFooterCountsWhatIsNew)
{
    auto* const footer = findMember<CCBScenePartsFooter>(stage.scene(), "_ccbFooter");
    footer->setMailCount(5);
    // Above 99 the picture for 99 is used; a count of 0, below, leaves its node without a child.
    footer->setGachaCount(150);
    footer->setNewCharacterCount(0);
    EXPECT_TRUE(shows("_ccbNodeFriendCount", "images/count/cnt_05.png"));
    EXPECT_TRUE(shows("_ccbNodeGachaCount", "images/count/cnt_99.png"));
    EXPECT_EQ(0, findMember(stage.scene(), "_ccbNodeNewCharaCount")->childCount());
}

TEST_F(Bars, TheFooterPostsItsTabsUnlessSomethingForbidsIt)
{
    static constexpr Point QUEST_TAB{80, 27}, MYPAGE_TAB{27, 27};
    struct Observer : Object {
        void hear(Object* file) { heard += as<String>(file)->text() + " "; }
        std::string heard;
    };
    const Ref<Observer> observer = engine::create<Observer>();
    auto* const footer = findMember<CCBScenePartsFooter>(stage.scene(), "_ccbFooter");
    // The screen's own observers go, so that the posts reach the test without the screen acting on
    // them.
    NotificationCentre::shared().removeAll(screenAs<CCBSceneLayer>());
    NotificationCentre::shared().add({observer.get(), &Observer::hear}, PRESSED_FOOTER_MENU);
    standIn("CCBSceneQuest.ccbi");

    // Four taps that must stay silent, each for one reason: the tab of the page already open,
    // scene control off, menu items off, and tutorial step 10. A block is lifted before the next
    // is set, so a silent tap points to one cause.
    fingers.tap(MYPAGE_TAB);
    footer->setSceneControlEnable(false);
    fingers.tap(QUEST_TAB);
    footer->setSceneControlEnable(true);
    footer->setMenuItemEnabled(false);
    fingers.tap(QUEST_TAB);
    footer->setMenuItemEnabled(true);
    screenAs<CCBSceneLayer>()->setTutorialStep(10);
    fingers.tap(QUEST_TAB);
    EXPECT_EQ("", observer->heard);
    screenAs<CCBSceneLayer>()->setTutorialStep(90);
    fingers.tap(QUEST_TAB);
    EXPECT_EQ("CCBSceneQuest.ccbi ", observer->heard);
    frames(1);
    EXPECT_EQ("SceneChange00", Timelines::of(footer)->running());
}

TEST_F(Bars, AFooterForgetsItsObserverWhenItGoes)
{
    struct Observer : Object {
        void hear(Object*) { ++heard; }
        int heard = 0;
    };
    const Ref<Observer> observer = engine::create<Observer>();
    {
        const Ref<CCBScenePartsFooter> footer = engine::create<CCBScenePartsFooter>();
        footer->registerObserver({observer.get(), &Observer::hear});
        // Registering the same observer again must not double the calls: one post makes heard 1,
        // not 2.
        footer->registerObserver({observer.get(), &Observer::hear});
        NotificationCentre::shared().post(PRESSED_FOOTER_MENU);
        EXPECT_EQ(1, observer->heard);
    }
    // The block has dropped its Ref to the footer, and a frame passes before the second post;
    // heard stays 1 only if the registration went with the footer.
    frames(1);
    NotificationCentre::shared().post(PRESSED_FOOTER_MENU);
    EXPECT_EQ(1, observer->heard);
}

TEST_F(Bars, NewsRunThroughTheirWindow)
{
    const Node* const window = findMember(stage.scene(), "_ccbMarqueeNode");
    const auto strip = [&] { return findClass(window, "ClipNode")->children().back().get(); };
    auto* const footer = findMember<CCBScenePartsFooter>(stage.scene(), "_ccbFooter");
    footer->setMarqueeText("MQ004811");
    footer->setMarqueeText("MQ004811");
    EXPECT_EQ(1, strip()->childCount());
    frames(90);
    // The strip still stands at 10 after 90 frames; 240 more bring it past 0 to the left.
    EXPECT_EQ(10, strip()->x());
    frames(240);
    EXPECT_LT(strip()->x(), 0);
}

// ---- The picture before a battle

TEST_F(Bars, TheLoadingPictureShowsTheChosenCardOrTwoHeroesInTurn)
{
    const Ref<Node> part = LayoutReader::read("interface/sceneparts/CCBScenePartsLoading.ccbi");
    const auto name = [&](const char* chosen) {
        // Set before the part enters the stage, because the name is read right after that.
        // Removing the part lets the next call add it again.
        CCBScenePartsLoading::s_serialId = chosen;
        stage.add(part);
        const std::string shown = findMember<Label>(part, "_ccbLabelName")->text();
        part->removeFromParent();
        return shown;
    };
    EXPECT_EQ("川辺の見習いカワセ", name("CH11200001"));
    // Initialisers in one declaration run from left to right, so first is the earlier showing. The
    // third call must give first again: the two take turns.
    const std::string first = name(""), second = name("");
    EXPECT_NE(first, second);
    EXPECT_EQ(first, name(""));
}
