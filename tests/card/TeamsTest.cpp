/*
 * Plays the team screens by scripted taps and checks both the team that is saved and the requests
 * that are sent. Changes stay in the game while the screens are open and go to the server on the
 * way back to the menu, so a test opens the screen, picks places and cards, leaves, and reads
 * savedTeam() after that. Places count from the leader at 0, and -1 is an empty one. Some tests
 * set the save or the player first, which must happen before the screen opens.
 */
#include "ccb/CCBFontNames.h"
#include "ccb/scene/card/CCBSceneTeam.h"
#include "save/CharacterParameter.h"
#include "tests/card/Box.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class Teams : public Box {
protected:
    testing::AssertionResult openTeams()
    {
        return play("open CCBSceneWarrior\n tap 部隊編成\n wait screen CCBSceneTeam\n wait 0.5");
    }
    testing::AssertionResult leave() { return play("tap pressedBack:\n wait screen CCBSceneWarrior\n expect synced"); }
    testing::AssertionResult choose(int inventoryId)
    {
        // The button is pressed only if the card could be touched; otherwise the failed touch is
        // the result.
        const testing::AssertionResult tapped = touch(card(inventoryId));
        return tapped ? play("tap pressedButtonTop:\n wait 1") : tapped;
    }
};

}

TEST_F(Teams, OnePlaceTakesANewCardSwapsOrIsEmptiedAndAllIsSavedOnce)
{
    // Begun before the screen opens, so that a request sent too early would be noticed.
    const auto sent = watch("box/changeparty");
    ASSERT_TRUE(play("grant card 川辺の見習いカワセ 1"));
    ASSERT_TRUE(openTeams());
    ASSERT_TRUE(tapPlace(2));
    EXPECT_EQ(nullptr, card(MATERIAL));
    // The granted card cannot join beside its like, but it may take the place of its like, as
    // place 1 shows below.
    EXPECT_TRUE(card(GRANTED)->getUnselected()) << "its like is in the team";
    ASSERT_TRUE(choose(FREE));
    ASSERT_TRUE(tapPlace(1));
    EXPECT_FALSE(card(GRANTED)->getUnselected()) << "its like is what it replaces";
    // Card 0 leads the team, so choosing it for place 1 swaps the two and makes card 1 the leader.
    ASSERT_TRUE(choose(0));
    ASSERT_TRUE(tapPlace(3));
    // The first thumbnail is no card: it empties the place.
    ASSERT_TRUE(touch(grid()->getThumbnailList().front()));
    ASSERT_TRUE(play("wait 0.5"));

    ASSERT_TRUE(tapPlace(3));
    // Card 1 leads since the swap and place 3 is empty, so moving it there would leave the team
    // without a leader.
    ASSERT_TRUE(choose(1));
    EXPECT_TRUE(sees("リーダーを外すことはできません。"));
    ASSERT_TRUE(play("back\n wait screen CCBSceneTeam\n wait 0.5") && tapPlace(3) && choose(1));
    // Closes the refusal by its own button this time, then goes through the status screen and
    // back, which must not lose the changes or send them.
    ASSERT_TRUE(
        play("tap LeaderNon\n wait 0.5\n back\n wait 1\n hold 61 314 0.4\n wait screen CCBSceneStatus\n wait 0.5\n"
             "back\n wait screen CCBSceneTeam"));
    EXPECT_TRUE(sent->empty());
    ASSERT_TRUE(leave());
    EXPECT_EQ(1, sent->size());
    EXPECT_THAT(savedTeam(), ElementsAre(1, 0, FREE, -1, -1));
}

TEST_F(Teams, TheWholeTeamIsKeptOnlyByOkAndOnlyWithALeader)
{
    ASSERT_TRUE(openTeams());
    ASSERT_TRUE(play("tap 一括編成\n wait screen CCBSceneTeamSelectAll\n wait 0.5"));
    EXPECT_TRUE(card(FREE)->getUnselected()) << "the team is full";
    // Touching a member takes it out, and the free place makes the other cards selectable again.
    ASSERT_TRUE(touch(member("_ccbNodeMember1Pos")));
    EXPECT_FALSE(card(FREE)->getUnselected());
    ASSERT_TRUE(play("back\n tap changeOK\n wait screen CCBSceneTeam"));
    // Leaving by back and confirming drops the change, so the member that was taken out is there
    // again.
    EXPECT_EQ(1, LocalTeams::shownTeam().member1);

    ASSERT_TRUE(play("tap 一括編成\n wait screen CCBSceneTeamSelectAll\n wait 0.5"));
    // On this screen the first thumbnail empties the whole team, so the OK that follows is refused
    // for want of a leader.
    ASSERT_TRUE(touch(grid()->getThumbnailList().front()));
    ASSERT_TRUE(play("tap pressedOK:\n tap LeaderNon\n wait 0.5"));
    // The first card touched becomes the leader, the next one member1.
    ASSERT_TRUE(touch(card(FREE)));
    ASSERT_TRUE(touch(card(2)));
    ASSERT_TRUE(play("tap pressedOK:\n wait screen CCBSceneTeam"));
    ASSERT_TRUE(leave());
    EXPECT_THAT(savedTeam(), ElementsAre(FREE, 2, -1, -1, -1));
}

TEST_F(Teams, PagesGoRoundAndTheShownTeamBecomesTheOneInUse)
{
    const auto sent = watch("box/changeparty");
    ASSERT_TRUE(openTeams());
    // One page back and one forward by the drag ends at the team it began with, so there is
    // nothing to send.
    ASSERT_TRUE(play("tap pressedPrevTeam:\n wait 1\n drag 260 200 40 200 0.3\n wait 1\n tap pressedBack:\n wait 1"));
    EXPECT_TRUE(sent->empty());
    const SaveTeamData nobody;
    // Empties the last team, which is the one that the step back from the first team reaches.
    save().setTeamDataFromSlotId(player().team_cnt - 1, &nobody);
    ASSERT_TRUE(openTeams());
    ASSERT_TRUE(play("tap pressedPrevTeam:\n wait 1"));
    ASSERT_TRUE(leave());
    EXPECT_EQ(player().team_cnt - 1, player().teamSlot);
    // Card 0 is put in as the leader of the team that was empty.
    EXPECT_EQ(0, savedTeam(player().teamSlot).front()) << "it had no leader";
}

TEST_F(Teams, ATeamThatCostsTooMuchMustBeMendedFirst)
{
    changePlayer(&SavePlayerData::totalCost, 11);
    changePlayer(&SavePlayerData::teamSlot, 2);
    ASSERT_TRUE(openTeams());
    // Neither pressing back nor the tap at 240, 27 may leave the screen while the team costs more
    // than 11.
    ASSERT_TRUE(play(
        "tap ok\n wait 1\n tap pressedBack:\n tap ok\n wait 1\n tap 240 27\n wait 1\n expect screen CCBSceneTeam"));
    EXPECT_EQ(0, LocalTeams::m_nSlot);
    ASSERT_TRUE(tapPlace(3));
    // Without the card in place 3 the team is cheap enough, and the same back button works.
    ASSERT_TRUE(touch(grid()->getThumbnailList().front()));
    EXPECT_TRUE(play("wait 0.5\n tap pressedBack:\n wait screen CCBSceneWarrior"));
}

TEST_F(Teams, ThePanelShowsWhatTheTeamHasAndWhatItCosts)
{
    static constexpr std::pair<int, const char*> ATTACKS[] = {{GRANTED, "_ccbLabelAtkGi"}, {0, "_ccbLabelAtkGo"},
        {2, "_ccbLabelAtkSyoku"}, {3, "_ccbLabelAtkGun"}, {4, "_ccbLabelAtkKan"}};
    ASSERT_TRUE(play("grant card 浜の力自慢ナギ 1"));
    const SaveTeamData team{GRANTED, 0, 2, 3, 4};
    save().setTeamData(&team);
    int cost = 0, hp = 0, heal = 0;
    for (const auto& [id, label] : ATTACKS) {
        SaveCharacterData record;
        save().getCharacterDataFromInventoryId(id, &record);
        // The level follows from the inventory id: card 0 gets 6, card 2 gets 10 and card 4 gets
        // 14.
        record.lv = 6 + 2 * id; // so that no two attack alike
        save().setCharacterDataFromInventoryId(id, &record);
        // Read after the record is stored, so that the sums use the new level.
        const CharacterParameter card = ownedCard(id);
        cost += card.getCost();
        hp += card.getHp();
        heal += card.getHeal();
    }

    const auto label = [&](const char* name) {
        // The page text "1/n" picks out the first team's panel, and the label is looked for under
        // the same parent.
        const Node* const page = findText(stage.scene(), format("1/%d", player().team_cnt));
        return findMember<Label>(page->parent(), name);
    };
    // A team that costs exactly the limit is still fine; one point less turns the label to the
    // warning colour.
    for (const int limit : {cost, cost - 1}) {
        changePlayer(&SavePlayerData::totalCost, limit);
        ASSERT_TRUE(openTeams());
        EXPECT_EQ(format("%d/%d", cost, limit), label("_ccbLabelTotalCost")->text());
        EXPECT_EQ(cost > limit ? INK_WARNING : WHITE, as<Tinted>(label("_ccbLabelTotalCost"))->getColor());
    }
    for (const auto& [id, name] : ATTACKS)
        EXPECT_EQ(std::to_string(ownedCard(id).getAtk()), label(name)->text()) << name;
    EXPECT_EQ(std::to_string(hp), label("_ccbLabelTotalHp")->text());
    EXPECT_EQ(std::to_string(heal), label("_ccbLabelHeal")->text());
    EXPECT_EQ("朝稽古", label("_ccbLabelSkillName")->text()) << "which the leader's own skill stands for here";
}

TEST_F(Teams, TheLessonLeadsTheFingerFromTheMenuToTheSavedTeam)
{
    // The server and the game's save get the same three cards, so that the one thing to change is
    // the place the lesson fills.
    ASSERT_EQ(1, send("box/changeparty", R"({"select_party": "0000", "changeparty": {"0000":
        {"leader": 0, "member1": 1, "member2": 2, "member3": -1, "member4": -1}}})"));
    const SaveTeamData three{0, 1, 2};
    save().setTeamData(&three);
    changePlayer(&SavePlayerData::tutorial, 80);
    const auto sent = watch("box/changeparty");

    ASSERT_TRUE(openTeams());
    ASSERT_TRUE(play("tap tutorialButton\n wait 1"));
    // The lesson lets no other place be chosen, so this tap must leave the screen as it is.
    ASSERT_TRUE(tapPlace(1));
    EXPECT_EQ(SCENE_TEAM, screen());
    ASSERT_TRUE(tapPlace(3));
    // Touching or holding another card must have no effect either; the lesson waits for card 4.
    ASSERT_TRUE(touch(card(FREE)));
    ASSERT_TRUE(hold(card(FREE)));
    ASSERT_TRUE(choose(4));
    ASSERT_TRUE(play("tap tutorialButton\n tap pressedBack:\n wait screen CCBSceneWarrior"));
    EXPECT_EQ(25, player().tutorial);
    // The lesson's new step travels in the same request as the team.
    EXPECT_EQ(25, json::integer(sent->at(0), "tutorial"));
    EXPECT_THAT(savedTeam(), ElementsAre(0, 1, 2, 4, -1));
}

TEST_F(Teams, TheServerTakesOnlyWhatTheScreensOfferAndKeepsTheVoice)
{
    ASSERT_TRUE(play("grant card 川辺の見習いカワセ 1"));
    // The text in more follows member4 directly, so it must bring its own comma.
    const auto team = [&](int leader, int member, const char* more = "") {
        return send("box/changeparty", format(R"({"select_party": "0000", "changeparty": {"0000":
            {"leader": %d, "member1": %d, "member2": -1, "member3": -1, "member4": -1 %s}}})",
                                           leader, member, more));
    };
    // In turn: no leader, the same card twice, a card that is not owned, a material, and two cards
    // that are alike.
    for (const auto& [leader, member] : {std::pair{-1, 1}, {0, 0}, {0, 99}, {0, MATERIAL}, {1, GRANTED}})
        EXPECT_EQ(3, team(leader, member)) << leader << " and " << member;
    EXPECT_TRUE(play("expect synced"));

    EXPECT_EQ(1, team(0, 1, R"(, "voice": 1)"));
    // This request names no voice, and the one set before must remain.
    EXPECT_EQ(1, team(0, 2));
    restart();
    ASSERT_TRUE(play("home"));
    SaveTeamData kept;
    save().getTeamData(&kept);
    EXPECT_EQ(2, kept.member1);
    EXPECT_EQ(1, kept.voice);
}

TEST_F(Teams, SurviveEveryTroubleOfTheirRequest)
{
    // Turning to the next team gives the way back something to send.
    survivesTroubles(
        {.lines = "open CCBSceneWarrior\n tap 部隊編成\n tap pressedNextTeam:\n wait 0.6\n tap pressedBack:\n"
                  "wait screen CCBSceneWarrior",
            .paths = {"box/changeparty"}});
}
