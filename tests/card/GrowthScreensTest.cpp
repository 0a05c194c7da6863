/*
 * Plays power-up, limit break and awakening, from the list of cards through the presentation to
 * the result. Cards are put on the server with give(), and reload() must follow before the game
 * knows them. The screens hand the choice and the result on in static members such as
 * CCBScenePowerUp::m_compositeData, so a test can fill these and start at a later screen.
 * Expectations are read from the lists, the texts on the screen, those static members and the
 * save. Three tests at the end repeat a whole request under troubles.
 */
#include "ccb/CCBSceneManager.h"
#include "ccb/obj/card/growth/CCBPowerUpCampaignObj.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/card/CCBScenePartsPopCompStatus.h"
#include "ccb/scene/card/CardGridScreen.h"
#include "ccb/scene/card/growth/CCBSceneEvolution.h"
#include "ccb/scene/card/growth/CCBSceneLimitBreak.h"
#include "ccb/scene/card/growth/CCBScenePowerUp.h"
#include "desktop/play/Finder.h"
#include "engine/core/Text.h"
#include "save/StoredPlayer.h"
#include "tests/card/Growing.h"
#include "tests/support/Find.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

class GrowthScreens : public Growing {
protected:
    CCBScenePartsThumbnailListView* grid() const { return screenAs<CardGridScreen>()->getScrollView(); }
    // In the order of the grid, so a test can compare the sorting as well as the contents.
    std::vector<int> listed() const
    {
        std::vector<int> cards;
        for (const ThumbnailSprite* card : grid()->getThumbnailList())
            cards.push_back(card->getInventoryId());
        return cards;
    }
    // A failed ASSERT leaves only this helper. The test goes on after it and fails at the end.
    void tapCard(int number)
    {
        ASSERT_TRUE(grid()->findCard(number)) << number;
        const Point place = finder::middle(grid()->findCard(number));
        ASSERT_TRUE(play(format("tap %.0f %.0f\n wait 0.4", place.x, place.y)));
    }
    // What a presentation shows of its counts.
    std::vector<std::string> counts() const
    {
        std::vector<std::string> shown = finder::texts();
        for (const char* member :
            {"_ccbGaugeBarExp", "_ccbGaugeBarSkill", "_ccbIconA", "_ccbIconB", "_ccbIconC", "_ccbIconD"}) {
            // Not every stage has all of these nodes, so missing ones are passed over. Scales
            // become text with two decimals, so two runs can be compared as lists of strings.
            if (const Node* node = findMember(finder::screenRoot(), member))
                shown.push_back(format("%s %.2f", member, node->scaleX()));
        }
        return shown;
    }
    int step() const { return screenAs<CCBSceneLayer>()->getTutorialStep(); }
};

TEST_F(GrowthScreens, ListsOfferOnlyWhatCanBeUsed)
{
    // 25 is the top level of this card before any break. Card 11 differs by being a favourite,
    // card 12 by having had all four breaks.
    give(10, RIVER_GUARD, 25);
    give(11, RIVER_GUARD, 1, {{"favorite", 1}});
    give(12, RIVER_GUARD, 1, {{"limit_break", 4}});
    give(13, SCROLL);
    reload();

    CCBScenePowerUp::m_compositeData = {.base = 12};
    ASSERT_TRUE(play("open CCBScenePowerUpMatSelect"));
    // Missing are the team 0 to 3, the favourite 11 and the base 12 itself.
    EXPECT_THAT(listed(), UnorderedElementsAre(4, 5, 6, 7, 10, 13));
    CCBScenePowerUp::m_compositeData = {.base = 10};
    ASSERT_TRUE(play("home\n open CCBScenePowerUpMatSelect"));
    // Card 12 is the same unit and 13 a scroll; the rest would give experience only.
    EXPECT_THAT(listed(), UnorderedElementsAre(12, 13)) << "at its top level only the skill can grow";

    ASSERT_TRUE(play("open CCBSceneLimitBreakBaseSelect"));
    // Card 12 has no break left. As a base, a favourite or a team member is allowed.
    EXPECT_THAT(listed(), UnorderedElementsAre(1, 10, 11));
    tapCard(10);
    ASSERT_TRUE(play("tap pressedButtonTop:\n wait screen CCBSceneLimitBreakMatSelect"));
    // As material they are not: 11 is a favourite and 1 is in the team, so only 12 remains.
    EXPECT_THAT(listed(), ElementsAre(12));

    ASSERT_TRUE(play("open CCBSceneEvolutionBaseSelect"));
    // Neither level, favourite, team nor breaks keep a card off this list; a card that is not
    // ready is stopped on the next screen.
    EXPECT_THAT(listed(), UnorderedElementsAre(1, 7, 10, 11, 12));
}

TEST_F(GrowthScreens, TheAwakeningListKeepsItsOrderInBothViews)
{
    give(10, RIVER_GUARD, 1, {{"favorite", 1}});
    give(11, RIVER_LANCER);
    reload();
    // Starts in one view; pressedChange then switches to the other, which must neither sort again
    // nor lose the sign of the sorting.
    save().getSaveOptionData()->listArrangement = 1;
    ASSERT_TRUE(play("open CCBSceneEvolutionBaseSelect\n tap pressedSort:\n tap dialog_sort_rarity\n"
                     "tap dialog_sort_close\n wait 0.5"));
    const std::vector<int> byRarity = listed();
    ASSERT_TRUE(play("tap pressedChange:\n wait 0.5"));
    EXPECT_EQ(byRarity, listed());
    EXPECT_TRUE(finder::named("_ccbSpriteSortRarity"));
}

TEST_F(GrowthScreens, PicksKeepTheirOrderAndStopAtTheBreaksThatAreLeft)
{
    // Two of four breaks are used, so two materials at most can be picked.
    give(10, RIVER_GUARD, 1, {{"limit_break", 2}});
    for (const int charm : {11, 12, 13})
        give(charm, CHARM);
    reload();
    CCBSceneLimitBreak::m_limitbreakData = {.base = 10};
    ASSERT_TRUE(play("open CCBSceneLimitBreakMatSelectNEW"));
    // 13 and 11 are picked, and 12 is refused because both breaks are taken. The second tap on 13
    // takes it back, which makes room for 12. So 11 comes before 12.
    for (const int charm : {13, 11, 12, 13, 12})
        tapCard(charm);
    EXPECT_THAT(CCBSceneLimitBreak::m_limitbreakData.materials, ElementsAre(11, 12));
    EXPECT_TRUE(sees("22000")) << "the third and the fourth break";

    // Going on to the next screen and back must not lose the picks or their order.
    ASSERT_TRUE(play("tap pressedOK:\n wait screen CCBSceneLimitBreakNEW\n tap pressedBack:\n wait screen "
                     "CCBSceneLimitBreakMatSelect"));
    EXPECT_THAT(CCBSceneLimitBreak::m_limitbreakData.materials, ElementsAre(11, 12));
}

TEST_F(GrowthScreens, WarningsComeBeforeTheRequestAndGiveTheScreenBack)
{
    // Level 24 is one short of what awakening needs, for the last case.
    give(10, RIVER_GUARD, 24);
    give(11, RIVER_GUARD);
    give(12, RIVER_LANCER, 1, {{"limit_break", 1}});
    give(13, RIVER_GUARD, 1, {{"limit_break", 1}});
    // The huge atkPlus drives the price above his 9,000,000 coins.
    give(14, ARCHER, 1, {{"atkPlus", 99999}});
    reload();
    // Each case names a screen, the button that should be stopped, the choice made before, a part
    // of the warning and the answer that closes it. In order: the same unit as material, a rare
    // one, too little money, a material with breaks of its own, a rare one without effect, and a
    // level too low.
    const struct {
        const char *screen, *press;
        CompositeData chosen;
        const char *text, *answer;
    } cases[] = {
        {SCENE_POWER_UP, "pressedPowerUp:", {10, {11}}, "同じユニットが素材に含まれています", "no"},
        {SCENE_POWER_UP, "pressedPowerUp:", {10, {12}}, "レア以上のユニットが素材に含まれています", "no"},
        {SCENE_POWER_UP, "pressedPowerUp:", {14, {11}}, "必要な資金が足りないため", "attention_ok"},
        {SCENE_LIMIT_BREAK_NEW, "pressedNext:", {10, {13}}, "限界突破回数は", "no"},
        {SCENE_LIMIT_BREAK_NEW, "pressedNext:", {10, {12}}, "限界突破数は", "mat_ratiry_high_and_none_effect_no"},
        {SCENE_EVOLUTION, "pressedNext:", {.base = 10}, "Lvを25にする必要があります", "ok"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        // All three screens get the choice, so a case need not say which of them reads it.
        CCBScenePowerUp::m_compositeData = CCBSceneLimitBreak::m_limitbreakData = c.chosen;
        CCBSceneEvolution::m_evomat = c.chosen.base;
        ASSERT_TRUE(play(format("home\n open %s\n tap %s\n wait 1", c.screen, c.press)));
        EXPECT_THAT(finder::texts(), testing::Contains(testing::HasSubstr(c.text)));
        ASSERT_TRUE(play(format("tap %s\n wait 1", c.answer)));
        // After the answer he must still be where he pressed, with the buttons working again.
        EXPECT_EQ(c.screen, screen());
        EXPECT_TRUE(screenAs<FooterScreen>()->takesInput());
    }
}

TEST_F(GrowthScreens, ASkippedPresentationEndsAsAWatchedOne)
{
    // From level 1 to 4 are the 3 levels of the first text, and from skill level 1 to 3 the 2 of
    // the other. Breaks go from 1 to 4, and at 10 levels each these are the 30 in the second
    // stage's text.
    SaveCharacterData before{.serialid = RIVER_GUARD, .lv = 1, .skill_lv = 1, .limit_break = 1}, after = before;
    after.lv = 4;
    // 40 beyond the start of level 4, so that the gauge must stop partway and a wrong end would
    // show.
    after.exp = GrowthScale::levelOf(cardOf(before)).begins[4] + 40;
    after.skill_lv = 3;
    after.skill_exp = GrowthScale::skillOf(cardOf(before)).begins[3] + 30;
    after.limit_break = 4;
    // Both stages read their own static result, and one chain of assignments fills the two alike.
    CCBScenePowerUp::m_compositeResultData =
        CCBSceneLimitBreak::m_limitbreakResultData = {before, after, {before, before, before}};

    for (const auto& [stage, line] : {std::pair{"interface/powerup/CCBScenePowerUpStage.ccbi", "Lvが 3 上昇した！"},
             {"interface/limitbreak/CCBSceneLimitBreakStage.ccbi", "限界突破して\n最大Lvが 30 上昇した！"}}) {
        CCBSceneManager::sharedCCBSceneManager()->openSceneByFullPath(stage);
        // Left alone for 720 frames, the presentation runs to its end. What it shows then is the
        // measure for every skipped run.
        frames(12 * 60);
        const std::vector<std::string> watched = counts();
        EXPECT_TRUE(sees(line));
        EXPECT_TRUE(sees("スキルLvが 2 上昇した！"));

        // In the flight, in the banner, while a gauge runs, at a new level, and later.
        for (const double moment : {0.2, 2.5, 3.8, 4.2, 4.6, 5.4}) {
            // Opened anew for each moment, since a stage that has already been skipped could not
            // be skipped again.
            CCBSceneManager::sharedCCBSceneManager()->openSceneByFullPath(stage);
            ASSERT_TRUE(play(format("wait %f\n tap 160 300", moment)));
            frames(10 * 60);
            EXPECT_EQ(watched, counts()) << stage << " at " << moment;
        }
    }
}

TEST_F(GrowthScreens, APowerUpTellsItsLuckAndWhatHasGrownAndWhenNothingMoreCan)
{
    // The success number decides which banner and which sign must appear. Only the third dumpling
    // is strong enough to bring the card to its top level.
    static constexpr struct {
        int success;
        const char *banner, *sign;
        int food; // the level of the dumpling
        bool isFullyGrown;
    } CASES[] = {
        {1, "_ccbPartsSuccess", "_ccbNodeSuccess", 1, false},
        {2, "_ccbPartsBigSuccess", "_ccbNodeSuccessS", 1, false},
        {3, "_ccbPartsSuperSuccess", "_ccbNodeSuccessSs", 25, true},
    };
    const auto isShown = [](const char* member) { return findMember(finder::screenRoot(), member)->isVisible(); };
    // Puts a member's name together: "Dst", "Hp" and "1" give _ccbLabelDstHp1.
    const auto text = [](const char* side, const char* value, const char* which = "") {
        return findMember<Label>(finder::screenRoot(), format("_ccbLabel%s%s%s", side, value, which))->text();
    };
    // The skill is already at its top, so only the level can stop or allow another power-up.
    give(10, RIVER_GUARD, 20, {{"skill_lv", cardOf({.serialid = RIVER_GUARD}).getSkillLvMax()}});
    for (const auto& c : CASES) {
        SCOPED_TRACE(c.success);
        // The usual handler still does the work, and only the success number in its reply is
        // replaced. Card and coins are therefore real, while luck is fixed.
        server.answer("box/powerup_ex", [success = c.success, usual = server::allCalls().at("box/powerup_ex")](
                                            server::User& user, const auto& call) {
            server::JsonObject reply = usual(user, call);
            reply["success"] = server::json(success);
            return reply;
        });
        // The power-up eats card 11, so each turn needs a new one.
        give(11, DUMPLING, c.food);
        reload();
        // Taken before the request, because ownedCard(10) reads the save, which the reply changes.
        const CharacterParameter before = ownedCard(10);
        CCBScenePowerUp::m_compositeData = {10, {11}};
        ASSERT_TRUE(play("open CCBScenePowerUp\n tap pressedPowerUp:\n wait screen CCBScenePowerUpStage\n wait 2.2"));
        // All three banners are checked each time, so one left visible by mistake is found too.
        for (const auto& other : CASES)
            EXPECT_EQ(other.success == c.success, isShown(other.banner)) << other.banner;
        ASSERT_TRUE(play("reach CCBScenePowerUpResult\n wait 0.5"));
        for (const auto& other : CASES)
            EXPECT_EQ(other.success == c.success, isShown(other.sign)) << other.sign;

        const CharacterParameter after = ownedCard(10);
        const std::tuple<const char*, int, int> values[] = {{"Lv", before.getLv(), after.getLv()},
            {"Hp", before.getHp(), after.getHp()}, {"Atk", before.getAtk(), after.getAtk()},
            {"Heal", before.getHeal(), after.getHeal()}};
        for (const auto& [value, from, to] : values) {
            EXPECT_EQ(std::to_string(from), text("Src", value));
            EXPECT_EQ(std::to_string(to), text("Dst", value, "1"));
            // The arrow belongs to values that have risen; one that stayed the same must not have
            // it.
            EXPECT_EQ(to > from, isShown(format("_ccbNode%sUpArrow", value).c_str())) << value;
        }
        ASSERT_TRUE(play("tap pressedContinue:\n wait 0.5"));
        EXPECT_EQ(c.isFullyGrown, sees("このユニットは\nこれ以上Lvを上げることができません。"));
        // While the card can still grow, continuing leads back to the power-up screen with it. At
        // the top level a message comes up instead, and he stays at the result.
        EXPECT_EQ(c.isFullyGrown ? SCENE_POWER_UP_RESULT : SCENE_POWER_UP, screen());
    }
    EXPECT_TRUE(play("tap ok\n tap pressedOther:\n wait screen CCBScenePowerUpBaseSelect"));
}

TEST_F(GrowthScreens, AReplyWithoutCardAndCoinsTakesNothingAway)
{
    answerWith("box/limitbreak", "{}");
    give(10, RIVER_GUARD);
    reload();
    // Card 1 is the base and 10 its material.
    CCBSceneLimitBreak::m_limitbreakData = {1, {10}};
    ASSERT_TRUE(play("open CCBSceneLimitBreakNEW\n tap pressedNext:\n wait screen CCBSceneLimitBreakStage\n"
                     "reach CCBSceneLimitBreakResult\n expect synced"));
    // Card 1 is at level 5. A reply without a card must leave that level standing and not be read
    // as an empty card.
    EXPECT_EQ(5, CCBSceneLimitBreak::m_limitbreakResultData.after.lv);
}

TEST_F(GrowthScreens, TheTutorialLeadsThroughAPowerUpAndAnAwakening)
{
    // One level below the 25 that awakening asks for, so the one power-up of the lesson is enough
    // to go on to it.
    give(1, RIVER_GUARD, 24);
    give(3, DUMPLING, 25);
    changeOnServer([](server::Player& player) {
        // Team members are not offered as material, so card 3 has to leave the teams. -1 marks an
        // empty place.
        for (auto& [slot, team] : player.block(server::TEAMS))
            team.get<server::JsonObject>()["member3"] = server::json(-1);
        player.set("tutorial", 25);
    });
    reload();
    screenAs<CCBSceneLayer>()->setTutorialStep(LESSON_POWER_UP); // as the unit menu does
    ASSERT_TRUE(play("open CCBScenePowerUpBaseSelect\n wait 1\n tap tutorialButton\n wait 1"));
    // The lesson accepts only its own card: touching 2 must not bring up the button, touching 1
    // must.
    tapCard(2);
    EXPECT_FALSE(finder::named("pressedButtonTop:"));
    tapCard(1);
    ASSERT_TRUE(play("tap pressedButtonTop:\n wait screen CCBScenePowerUp\n wait 1.5\n tap tutorialButton\n wait 1\n"
                     "tap pressedSelect:\n wait screen CCBScenePowerUpMatSelect\n wait 1"));
    // Card 5 is not the lesson's food and is ignored. The second tap on 3 would normally take it
    // back, but here it must stay picked.
    for (const int card : {5, 3, 3})
        tapCard(card);
    EXPECT_THAT(CCBScenePowerUp::m_compositeData.materials, ElementsAre(3));
    ASSERT_TRUE(
        play("tap pressedOK:\n tap pressedPowerUp:\n wait screen CCBScenePowerUpStage\n reach CCBScenePowerUpResult\n"
             "wait 1.5\n tap tutorialButton\n wait 1\n tap tutorialButton\n wait 2"));
    EXPECT_EQ(LESSON_AWAKENING, step());

    screenAs<CCBSceneLayer>()->setTutorialStep(LESSON_CHOOSE_SLEEPER); // as the unit menu does
    ASSERT_TRUE(play("open CCBSceneEvolutionBaseSelect\n wait 1\n tap tutorialButton\n wait 1"));
    tapCard(1);
    ASSERT_TRUE(play("tap pressedButtonTop:\n wait screen CCBSceneEvolution\n wait 1.5\n tap tutorialButton\n wait 1\n"
                     "tap pressedNext:\n wait screen CCBSceneEvolutionStage\n reach CCBSceneEvolutionBaseSelect\n wait "
                     "1.5\n expect synced"));
    EXPECT_EQ(LESSON_AWAKENED, step());
    EXPECT_THAT(finder::texts(), testing::Contains(testing::HasSubstr("覚醒成功です！")));
}

TEST_F(GrowthScreens, AnAwakeningThatMakesATeamTooDearLeadsToThatTeam)
{
    give(1, RIVER_GUARD, 25);
    give(7, DUMPLING); // so that nobody else could awaken
    // The limit becomes exactly what the first team costs now, so an awakened card that costs more
    // breaks it.
    changeOnServer([](server::Player& player) {
        player.set("totalCost", player.costOf(server::part(player.block(server::TEAMS), "0000")));
    });
    reload();
    CCBSceneEvolution::m_evomat = 1;
    ASSERT_TRUE(play("open CCBSceneEvolution\n tap pressedNext:\n wait screen CCBSceneEvolutionStage\n tap ok\n"
                     "wait screen CCBSceneEvolutionBaseSelect\n wait 1"));
    EXPECT_TRUE(sees("再度部隊編成をしてください。"));
    ASSERT_TRUE(play("tap ok\n wait screen CCBSceneTeam\n wait 1"));
    EXPECT_FALSE(sees("再度部隊編成をしてください。")) << "once is enough";

    // Now nobody can awaken, and with a limit of 1 the team is too dear as well. Two messages
    // would be due, and only the one about the team may appear.
    give(1, DUMPLING);
    setOnServer("totalCost", 1);
    reload();
    CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_EVOLUTION_BASE_SELECT);
    frames(60);
    // Without an empty list the missing message below would prove nothing.
    ASSERT_THAT(listed(), testing::IsEmpty());
    EXPECT_FALSE(sees("覚醒できるユニットがいません。")) << "it would lie under the warning";
    EXPECT_TRUE(play("back\n wait screen CCBSceneTeam"));
}

TEST_F(GrowthScreens, TheCampaignsBannerCountsTheUnitThatHasBegun)
{
    CCBPowerUpCampaignObj* const banner = CCBPowerUpCampaignObj::addTo(finder::screenRoot());
    banner->onCampaingType(3);
    // The unit that has begun counts as a whole one. 86400 seconds are one full day and so show 2;
    // 86399 are 23 full hours and show 24; 3599 are 59 full minutes and show 60. At 0 nothing is
    // added, and the banner answers that it is over.
    const struct {
        int left;
        const char *number, *unit;
    } cases[] = {{86400, " 2", "m_ccbDay"}, {86399, "24", "m_ccbHour"}, {3599, "60", "m_ccbMin"}, {0, "0", "m_ccbMin"}};
    for (const auto& c : cases) {
        EXPECT_EQ(c.left > 0, banner->updateCampaingTime(QNCommon::getServerClock() + c.left));
        EXPECT_TRUE(findText(banner, c.number)) << c.left;
        EXPECT_TRUE(findMember(banner, c.unit)->isVisible()) << c.left;
    }
}

TEST_F(GrowthScreens, TheComparisonMarksWhatRisesAndFalls)
{
    auto* const popUp = as<CCBScenePartsPopCompStatus>(
        CCBSceneManager::readCCBFromFile("interface/sceneparts/CCBScenePartsPopCompStatus.ccbi"));
    // Answers the visible marks as one string, so that a mark too many fails the comparison just
    // as a missing one does.
    const auto marks = [&](int candidate, int current) {
        popUp->setParameter(candidate, current);
        std::string shown;
        for (const char* value : {"Lv", "SkillLv", "Hp"}) {
            for (const char* mark : {"Up", "Dw", "Eq"})
                shown += findMember(popUp, format("_ccbSprite%s%s", value, mark))->isVisible()
                             ? format("%s%s ", value, mark)
                             : "";
        }
        return shown;
    };
    // -1 stands for no current card, against which everything rises.
    EXPECT_EQ("LvUp SkillLvUp HpUp ", marks(1, -1));
    EXPECT_EQ("LvDw SkillLvDw HpDw ", marks(5, 1));
    // Equal values get the Eq mark, but a skill level that neither card has gets no mark at all.
    EXPECT_EQ("LvEq HpEq ", marks(5, 6)) << "neither has a skill";
}

// ---- Troubles

TEST_F(GrowthScreens, PlacesWithDamagedPicturesStayBlank)
{
    // Frame, empty place and dummy icon as well as the icons of cards 0 to 7, so both the place
    // and its contents are hit.
    std::vector<std::string> pictures{"images/parts/thmb_official.png", "images/parts/thmb_empty.png", DUMMY_ICON};
    for (int card = 0; card < 8; ++card)
        pictures.push_back(cardPicture(storedCard(card).serialid, "icon"));
    // The damaged files go into the private directory, where they are found in place of the
    // shipped ones.
    for (const std::string& picture : pictures)
        roots.put(roots.privateDirectory + "data/200/" + picture, "damaged");
    // Paths already looked up would still lead to the good pictures.
    files::purgePaths();
    // Nothing is said about looks; the mailbox and the card list only have to open and still be
    // usable.
    EXPECT_TRUE(play(R"(
        grant mail 70
        open CCBSceneFriendsMailbox
        wait text "一括受け取り"
        open CCBScenePowerUpBaseSelect
        tap 121 346
        wait 0.4
        tap pressedButtonTop:
        wait screen CCBScenePowerUp
        wait 0.5)"));
}

TEST_F(GrowthScreens, APowerUpSurvivesEveryTrouble)
{
    // The first script is the one that sends the requests, then come their paths, and last the way
    // to the starting point. Picks are cleared before the material is tapped, since a tap on a
    // card that is still picked would take it back.
    survivesTroubles({"tap pressedPowerUp:\n wait 7", {"tool/checkalive", "box/powerup_ex"},
        "grant card ひだまり 1\n open CCBScenePowerUpBaseSelect\n tap 47 346\n wait 0.4\n tap pressedButtonTop:\n"
        "tap pressedSelect:\n tap pressedClear:\n tap 47 346\n tap pressedOK:\n wait screen CCBScenePowerUp"});
}

TEST_F(GrowthScreens, ALimitBreakSurvivesEveryTrouble)
{
    // The way there ends with the warning already open, so its answer is what sends the request.
    survivesTroubles({"tap mat_ratiry_high_yes\n wait 7", {"box/limitbreak"},
        "grant card 水のお守り 1\n open CCBSceneLimitBreakBaseSelect\n tap 47 346\n wait 0.4\n tap pressedButtonTop:\n"
        "tap pressedClear:\n tap 47 346\n tap pressedOK:\n tap pressedNext:\n wait 1"});
}

TEST_F(GrowthScreens, AnAwakeningSurvivesEveryTrouble)
{
    // A round that succeeds changes its card for good, so ten are ready at the level that
    // awakening needs.
    for (int number = 10; number < 20; ++number)
        give(number, FIRE_NOVICE, 25);
    survivesTroubles({"tap pressedNext:\n wait 7", {"box/evolution"},
        "grant item 火の子精霊 1\n grant item 芽ぐみの精 1\n open CCBSceneEvolutionBaseSelect\n pick 火消しの卵ホムラ\n"
        "tap pressedButtonTop:\n wait screen CCBSceneEvolution"});
}
