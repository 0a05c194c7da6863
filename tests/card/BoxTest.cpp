/*
 * Plays the box, the sale and the status screen with taps and drags, and compares what they show
 * with the save and with the server's answers. Most tests open a screen by a script, touch cards
 * through the helpers of Box, and then look at labels, grid or save. Some open the status screen
 * with a parameter of their own or load just one of its pages. Near the end, requests are sent
 * that no button would make, and the usual ones are put through troubles.
 */
#include "tests/card/Box.h"
#include "ccb/CCBSceneManager.h"
#include "ccb/parts/card/StatusPages.h"
#include "ccb/scene/card/CCBSceneStatus.h"
#include "engine/sound/Sound.h"

using namespace engine;

// ---- The grid

TEST_F(Box, DressesOnlyWhatIsInTheWindowAndTakesNoDragForATap)
{
    // Forty more cards push place 40 below the window, where nothing should have been built yet.
    ASSERT_TRUE(play("grant card 火の子だんご 40\n open CCBSceneWarriorBox"));
    const std::vector<ThumbnailSprite*> list = grid()->getThumbnailList();
    ASSERT_EQ(player().boxMax, std::ssize(list));
    // Places count from 0, so the one at the number of owned things is the first empty one. The
    // list is filled up with such places to boxMax.
    EXPECT_EQ(THUMBNAIL_KIND_EMPTY, list[save().getInventoryTotalNum()]->m_kind);
    EXPECT_TRUE(list.front()->isVisible());
    EXPECT_FALSE(list[40]->getIsThubnailSpriteCreated());

    // The finger goes down on a card and moves far enough to scroll. The favourite button belongs
    // to the pop-up, so seeing it would mean that the drag had counted as a tap.
    ASSERT_TRUE(play("drag 47 110 47 370 0.4\n wait 2"));
    EXPECT_FALSE(sees("お気に入り登録"));
    EXPECT_FALSE(list.front()->isVisible());
    EXPECT_TRUE(list[40]->isVisible());
    ASSERT_TRUE(play("tap 195 400\n wait 0.5"));
    EXPECT_FALSE(sees("お気に入り登録")) << "the title bar covers that card";
}

TEST_F(Box, GivesInputBackWhenTheSortDialogHasClosed)
{
    save().getSaveOptionData()->listArrangement = 1;
    ASSERT_TRUE(play("open CCBSceneWarriorBox\n tap pressedSort:\n tap dialog_sort_item"));
    save().getSaveOptionData()->listArrangement = 0;
    EXPECT_TRUE(grid()->getThumbnailList().front()->getIsItem());
    // The dialog is still open here, so the screen beneath must be deaf.
    EXPECT_FALSE(screenAs<FooterScreen>()->takesInput());
    // Closes the dialog once by its button and once by the back key. The last tap works only if
    // the screen has got its input back.
    EXPECT_TRUE(play(
        "tap dialog_sort_close\n tap pressedSort:\n wait 0.5\n back\n tap pressedBack:\n wait screen CCBSceneWarrior"));
}

TEST_F(Box, ThePopUpShowsTheCardsFigures)
{
    static constexpr int SHADOW = 4;
    const CharacterParameter usual = ownedCard(SHADOW);
    // A material without a skill, a card one level below its top, and the same card at its top.
    // The last two differ by a single level, so they pin down where colour and skill label change.
    const struct {
        int id, level, skillLevel;
        const char *title, *skillLevelNode; // null without a skill
        Colour levelColour;
    } cases[] = {
        {MATERIAL, 3, 0, "火の子だんご", nullptr, WHITE},
        {SHADOW, usual.getLvMax() - 1, 1, "のっぽの影ぼうし", "_ccbLabelSkillLv", WHITE},
        {SHADOW, usual.getLvMax(), usual.getSkillLvMax(), "のっぽの影ぼうし", "_ccbLabelSkillLvMax", ccLimitBreakLv},
    };
    for (const auto& c : cases) {
        // The save fills a record of the test's own, so the changed levels count only once it has
        // been set again.
        SaveCharacterData record;
        save().getCharacterDataFromInventoryId(c.id, &record);
        record.lv = c.level;
        record.skill_lv = c.skillLevel;
        save().setCharacterDataFromInventoryId(c.id, &record);
        ASSERT_TRUE(play("open CCBSceneWarriorBox"));
        ASSERT_TRUE(touch(card(c.id)));

        // Read after the change, so the figures expected are those of the new level.
        const CharacterParameter shown = ownedCard(c.id);
        EXPECT_EQ(c.title, label("_ccbLabelName"));
        EXPECT_EQ(std::to_string(c.level), label("_ccbLabelLv"));
        EXPECT_EQ(c.levelColour, as<Tinted>(member("_ccbLabelLv"))->getColor());
        EXPECT_EQ(std::to_string(shown.getHp()), label("_ccbLabelHp"));
        EXPECT_EQ(std::to_string(shown.getAtk()), label("_ccbLabelAtk"));
        EXPECT_EQ(std::to_string(shown.getHeal()), label("_ccbLabelHeal"));
        // Both labels are looked at each time: the named one must be visible and the other hidden.
        // With null both must be hidden.
        for (const std::string name : {"_ccbLabelSkillLv", "_ccbLabelSkillLvMax"})
            EXPECT_EQ(c.skillLevelNode && name == c.skillLevelNode, member(name)->isVisible()) << name;
    }
}

// ---- Favourites

TEST_F(Box, MarksFavouritesWhichAreNotForSale)
{
    ASSERT_TRUE(play("open CCBSceneWarriorBox"));
    ASSERT_TRUE(touch(card(FREE)));
    ASSERT_TRUE(play("tap お気に入り登録\n wait 0.5"));
    ASSERT_TRUE(touch(item(0)));
    ASSERT_TRUE(play("tap お気に入り登録\n wait 0.5\n expect synced"));
    EXPECT_TRUE(card(FREE)->mark(ThumbnailMark::favourite)->isVisible());
    EXPECT_EQ(0, as<Tinted>(item(0)->mark(ThumbnailMark::sparkle))->getOpacity()) << "until its frames play";

    // The sale leaves out favourites and team members. Item 1 has no mark and is still offered, so
    // items as such are not missing.
    ASSERT_TRUE(play("open CCBSceneWarriorSell"));
    EXPECT_EQ(nullptr, card(FREE));
    EXPECT_EQ(nullptr, item(0));
    EXPECT_EQ(nullptr, card(1)) << "it is in a team";
    EXPECT_NE(nullptr, item(1));

    ASSERT_TRUE(play("open CCBSceneWarriorBox"));
    ASSERT_TRUE(touch(card(FREE)));
    ASSERT_TRUE(play("tap お気に入り解除\n wait 0.5\n expect synced"));
    EXPECT_FALSE(card(FREE)->getFavorite());
}

// ---- The status screen

TEST_F(Box, IsAsItWasAfterAVisitToTheStatusScreen)
{
    ASSERT_TRUE(play("open CCBSceneWarriorBox"));
    // Kept only to compare addresses: the same grid afterwards means that the screen was not built
    // anew.
    const auto* const before = grid();
    ASSERT_TRUE(touch(card(FREE)));
    // The first back closes the enlarged picture only; the status screen has to stay.
    ASSERT_TRUE(
        play("tap pressedButtonMiddle:\n wait screen CCBSceneStatus\n tap pressedCard:\n wait 0.5\n back\n wait 0.5"));
    EXPECT_EQ(SCENE_STATUS, screen()) << "only the picture is shown";
    ASSERT_TRUE(play("tap 160 100\n wait 0.5\n back\n wait screen CCBSceneWarriorBox\n wait 0.5"));
    EXPECT_EQ(before, grid());
    // The visit has also taken the card's mark as new.
    EXPECT_FALSE(card(FREE)->getGetNew());
    ASSERT_TRUE(play("tap 閉じる\n wait 0.5"));
    // Empties the record of sounds, so that the check below hears only what the touch of card 1
    // sets off.
    sound::takePlayed();
    ASSERT_TRUE(touch(card(1)));
    EXPECT_EQ(SCENE_STATUS, screen()) << "a member of a team has no pop-up";
    EXPECT_THAT(sound::takePlayed(), testing::Not(testing::Contains("effect se/se_00001.ogg")));
}

// Four kinds of parameter, one after the other: a record, a serial id, an inventory number and an
// event reward.
TEST_F(Box, TheStatusScreenShowsWhatItsParameterNames)
{
    const auto show = [&](Dictionary* parameter) {
        CCBSceneManager::sharedCCBSceneManager()->openScene(SCENE_STATUS, {}, parameter);
        frames(30);
    };
    SaveCharacterData record;
    save().getCharacterDataFromInventoryId(0, &record);
    // The record is never put back into the save, so level 12 can reach the screen only through
    // the parameter.
    record.lv = 12;
    record.limit_break = 2;
    show(CCBSceneStatus::createParameterFromCharaData(&record, SCENE_WARRIOR, nullptr));
    EXPECT_EQ("12", label("chara_levelNow"));
    EXPECT_EQ(0, member("_ccbSpriteLevelBlue")->scaleX()) << "its experience is that of a lower level";
    // Two breaks light the second mark but not the third.
    EXPECT_TRUE(member("limit2")->isVisible());
    EXPECT_FALSE(member("limit3")->isVisible());
    EXPECT_THAT(label("chara_content"), testing::Not(testing::StartsWith("ーー")));

    // A serial id names a kind of card and not an owned one, so level 1 is shown although the
    // record above says 12.
    show(CCBSceneStatus::createParameterFromSerialId(record.serialid, SCENE_WARRIOR, false, nullptr));
    EXPECT_EQ("1", label("chara_levelNow"));
    EXPECT_THAT(label("chara_content"), testing::StartsWith("ーー"));
    EXPECT_TRUE(member("_ccbPage2")->isVisible());

    // He has no card 999. The screen must open with an empty bar and still let him go back.
    show(CCBSceneStatus::createParameterFromInventoryId(999, SCENE_WARRIOR, nullptr));
    EXPECT_EQ(0, member("_ccbSpriteLevelBlue")->scaleX());
    EXPECT_TRUE(play("tap pressedBack:\n wait screen CCBSceneWarrior"));

    // A reward is left by a tap, so the back button gives way to the sign for it.
    show(CCBSceneStatus::createParameterEventRewardFromSerialId(record.serialid, SCENE_GACHA, nullptr));
    EXPECT_FALSE(member("chara_back")->isVisible());
    EXPECT_TRUE(member("_ccbTapSign")->isVisible());
}

TEST_F(Box, AStoryIsOfferedOnceTheAreaBeforeItIsCleared)
{
    auto* const page =
        as<CCBScenePartsStatus3>(CCBSceneManager::readCCBFromFile("interface/sceneparts/CCBScenePartsStatus3.ccbi"));
    std::vector<QuestData::AreaListData> areas(3);
    // State 2 is cleared, 1 is not. Story 2 follows areas[0] and is offered; story 3 follows
    // areas[1] and is not, even though areas[2] is cleared.
    areas[0].state = areas[2].state = 2;
    areas[1].state = 1;
    page->setAreas(areas, nullptr);
    EXPECT_TRUE(findMember(page, "_story2")->isVisible());
    EXPECT_FALSE(findMember(page, "chara_story2")->isVisible()) << "there is no such story";
    EXPECT_FALSE(findMember(page, "_story3")->isVisible());
}

TEST_F(Box, AStoryLeadsBackToItsPageAndThatToTheBox)
{
    ASSERT_TRUE(play("grant card 大河の守り手カワセ 1\n grant area AA10100100 1\n open CCBSceneWarriorBox"));
    const auto* const before = grid();
    // Holding a card goes straight to its status screen, and the two drags then turn to the third
    // page.
    ASSERT_TRUE(hold(card(GRANTED)));
    ASSERT_TRUE(play("wait 0.5\n drag 280 100 40 100 0.3\n wait 0.6\n drag 280 100 40 100 0.3\n wait 0.6"));
    // Done twice, because the screen reached by coming back must be able to start the story again.
    for (int time = 0; time < 2; ++time) {
        ASSERT_TRUE(play("tap chara_story1\n wait screen CCBSceneScenario\n reach CCBSceneStatus\n wait 0.5"));
        EXPECT_TRUE(member("_ccbPage3Mark2")->isVisible());
    }
    ASSERT_TRUE(play("back\n wait screen CCBSceneWarriorBox\n wait 0.5"));
    EXPECT_EQ(before, grid());
    EXPECT_TRUE(screenAs<FooterScreen>()->takesInput());
}

// ---- Selling

TEST_F(Box, ASaleBringsWhatTheScreenPromised)
{
    ASSERT_TRUE(play("grant card シロガネ 1\n open CCBSceneWarriorSell"));
    const SavePlayerData before = player();
    // FREE is touched twice, and the second touch takes it back. Two cards remain, and the two
    // items below make the count 4.
    for (const int id : {MATERIAL, FREE, GRANTED, FREE})
        ASSERT_TRUE(touch(card(id)));
    ASSERT_TRUE(touch(item(0)));
    // One plus raises the amount from 1 to 2, which leaves 1 of the stack of 3.
    ASSERT_TRUE(play("tap pressedPlus:\n tap _ccbOkButton\n wait 0.5"));
    ASSERT_TRUE(touch(item(1)));
    // Holding plus runs up to the whole stack, so item 1 must be gone after the sale.
    ASSERT_TRUE(play("hold pressedPlus: 2\n tap _ccbOkButton\n wait 0.5"));
    EXPECT_EQ("4/10", label("_ccbLabelSelectCnt"));
    // Read before the sale, since the labels start again from nothing after it.
    const int coins = std::stoi(label("_ccbLabelGetCoin")), rings = std::stoi(label("_ccbLabelGetRing"));
    // Without any rings the comparison of rings below would prove nothing.
    EXPECT_GT(rings, 0);

    // The warning is declined the first time and accepted the second, so a refusal must leave the
    // picks as they were.
    ASSERT_TRUE(
        play("tap pressedOK:\n tap warning_no\n tap pressedOK:\n tap warning_yes\n tap yes\n wait 1\n expect synced"));
    EXPECT_EQ(before.coin + coins, player().coin);
    EXPECT_EQ(before.ring + rings, player().ring);
    EXPECT_EQ("0/10", label("_ccbLabelSelectCnt"));
    EXPECT_EQ(nullptr, card(GRANTED));
    EXPECT_NE(nullptr, card(FREE));
    EXPECT_EQ(1, item(0)->getHavingNumber());
    EXPECT_EQ(nullptr, item(1));
}

TEST_F(Box, TheSameSaleOutOfOneStackIsMadeTwice)
{
    ASSERT_TRUE(play("open CCBSceneWarriorSell"));
    // The stack holds 3, so the sales leave 2 and then 1. Both ask for the same thing, and the
    // second must not pass for a repeat of the first.
    for (const int left : {2, 1}) {
        ASSERT_TRUE(touch(item(0)));
        ASSERT_TRUE(play("tap _ccbOkButton\n tap pressedOK:\n tap yes\n wait 1\n expect synced"));
        EXPECT_EQ(left, item(0)->getHavingNumber());
    }
}

TEST_F(Box, TheEleventhPickIsRefused)
{
    ASSERT_TRUE(play("grant card 火の子だんご 8\n open CCBSceneWarriorSell"));
    // Touching an item would open the dialog for its amount and get in the way of the next touch.
    // The list is fetched after sorting, or the places would be the old ones.
    grid()->sortList(SortTarget::heal); // items last
    const std::vector<ThumbnailSprite*> list = grid()->getThumbnailList();
    for (int place = 0; place < 11; ++place)
        ASSERT_TRUE(touch(list[place]));
    EXPECT_EQ("10/10", label("_ccbLabelSelectCnt"));
    ASSERT_TRUE(play("tap pressedClear:"));
    EXPECT_EQ("0", label("_ccbLabelGetCoin"));
}

TEST_F(Box, TheServerRefusesAllOfWhatItCannotDoWhole)
{
    ASSERT_TRUE(play("open CCBSceneWarriorBox"));
    // Makes card 7 a favourite, which one of the sales below relies on.
    ASSERT_TRUE(touch(card(FREE)));
    ASSERT_TRUE(play("tap お気に入り登録\n wait 0.5"));
    // In order: nothing at all, an unknown card beside a good one, the same card twice, a team
    // member, the favourite, a number in place of a string, 4 out of a stack of 3, and a negative
    // amount.
    for (const char* sale : {R"({})", R"({"character": ["0005", "0099"]})", R"({"character": ["0005", "0005"]})",
             R"({"character": ["0001"]})", R"({"character": ["0007"]})", R"({"character": [5]})",
             R"({"character": ["0005"], "stack_item": {"0000": 4}})", R"({"stack_item": {"0000": -1}})"})
        EXPECT_EQ(3, send("box/sell", format(R"({"sell": %s})", sale))) << sale;
    EXPECT_EQ(3, send("box/favorite", R"({"favorite": {"character": {"0005": "1", "0099": "1"}}})"));
    // Card 5 was part of several refused sales. Had one been carried out in part, game and server
    // would now differ.
    EXPECT_TRUE(play("expect synced"));
}

TEST_F(Box, SurvivesEveryTroubleOfItsRequests)
{
    // Both scripts tap the fixed place 47 346 and need an item there, so items have to come first.
    save().getSaveOptionData()->sortTarget = SortTarget::itemsFirst;
    save().saveOptionData();
    survivesTroubles(
        {.lines = "open CCBSceneWarriorSell\n tap 47 346\n tap _ccbOkButton\n tap pressedOK:\n tap yes\n wait 1",
            .paths = {"box/sell"},
            .before = "grant item 芽ぐみの精 1"});
    survivesTroubles({.lines = "open CCBSceneWarriorBox\n tap 47 346\n tap pressedItemButtonTop:\n wait 1",
        .paths = {"box/favorite"}});
}

// ---- Too full

TEST_F(Box, TooFullItStandsBeforeTheQuestMapAndOffersASale)
{
    // He starts with 11 things, so 51 more make the 62 of the text, two above his limit of 60.
    ASSERT_TRUE(play(
        "grant card 火の子だんご 51\n open CCBSceneWarrior\n tap pressedQuest:\n wait screen CCBSceneInventoryOver\n"
        "wait text \"現在所持数 62 / 60\"\n tap BoxOver_Sell\n wait screen CCBSceneWarriorSell"));
}
